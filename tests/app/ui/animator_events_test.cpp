/*
 * Checks what animations set off: messages, parameters, sounds, fades, routines that wait for
 * them, and the step sequences and sliding panels of the interface. The fixture builds a root that
 * hears messages and a child that carries the animator, so a message has to travel up the tree or
 * through a target list to be heard. Tests describe a controller as text, let frames pass and then
 * compare the recorded messages, parameters or positions.
 */
#include "app/ui/animator_events.h"

#include "app/ui/sequence.h"
#include "engine/content/audio.h"
#include "engine/text/format.h"
#include "engine/ui/renderer.h"
#include "engine/ui/text.h"
#include "test_app.h"

namespace client {
namespace {

// Hears the messages of animations.
class Hearer : public Component {
  COMPONENT(Hearer, Component)
 public:
  // Messages are appended in the order they arrive, so one comparison covers which came, how often
  // and in what order.
  std::string heard;
  void Done() { heard += "Done "; }
  void Level(float value) { heard += "Level" + std::to_string(static_cast<int>(value)) + " "; }
};
FIELDS(Hearer)
METHODS(Hearer, Done, Level)

class AnimatorEventsTest : public testing::Test {
 protected:
  TestApp app;
  AnimatorController controller;
  Ref<SceneObject> root = SceneObject::Create("Root");
  Ref<SceneObject> object = SceneObject::Create("Animated", root);
  Ref<Hearer> hearer = root->AddComponent<Hearer>();
  Ref<Animator> animator = object->AddComponent<Animator>();

  // The controller belongs to the fixture, so it lives as long as the animator that is given it
  // here.
  void Use(std::string_view text) {
    controller.Read(text);
    animator->SetController(controller);
  }
};

TEST_F(AnimatorEventsTest, ClipsCallByName) {
  Ref<AnimatorEventV3> receiver = object->AddComponent<AnimatorEventV3>();
  // The empty first entry is there to be skipped: the event with parameter 0 picks it and nothing
  // is heard, while parameter 1 picks the root and also arrives as the value, giving Level1.
  receiver->sendMessageTargetList = {{}, root};
  Use(R"(
    Play length 1
    event 0 SetBoolConditionToSelf "On" 1
    event 0 SetBoolConditionToSelf "Off" 2
    event 0 SetIntConditionToSelf "Count" 3
    event 0 SetIntConditionToSelf "" 3
    event 0 SendMessageToRoot "Done"
    event 0 SendMessageParamToTargetList "Level" 1
    event 0 SendMessageParamToTargetList "Level" 0
    event 0 SendMessageToTarget "Done"
  )");
  app.Step(2);
  // For a bool, 1 means true and 2 means false.
  EXPECT_TRUE(animator->GetBool("On"));
  EXPECT_FALSE(animator->GetBool("Off"));
  EXPECT_EQ(animator->GetInteger("Count"), 3);
  EXPECT_EQ(hearer->heard, "Done Level1 ");

  // A message nobody takes is logged as an error and does not throw. An index past the target list
  // does throw: the list has two entries, so 2 is out of range.
  receiver->SendMessageToRoot("Nothing");
  EXPECT_TRUE(app.TookError("no receiver for Nothing"));
  EXPECT_THROW(receiver->SendMessageParamToTargetList({.intParameter = 2}), std::out_of_range);
}

TEST_F(AnimatorEventsTest, LoopingSounds) {
  auto clip = [](std::string name) {
    Ref<AudioClip> made = MakeAsset<AudioClip>(std::move(name));
    // One second is shorter than the three seconds run between the two sounds, so the first clip
    // has to loop to be still playing.
    made->length = 1;
    return made;
  };
  Ref<AudioClip> first = clip("first"), second = clip("second");
  Ref<AnimatorEventV2> two = object->AddComponent<AnimatorEventV2>();
  Ref<AnimatorEventV3> three = object->AddComponent<AnimatorEventV3>();
  // Each receiver needs a source of its own, or the sounds of one would replace those of the
  // other.
  EXPECT_NE(two->audioSource, three->audioSource);
  for (AnimatorEventBase* each :
       {static_cast<AnimatorEventBase*>(two.Get()), static_cast<AnimatorEventBase*>(three.Get())}) {
    each->PlayLoopSound(first);
    app.Run(3);
    each->PlayLoopSound(second);
  }
  // The two kinds differ when a loop is already playing: V2 changes to the new clip, V3 keeps the
  // first until StopLoopSound, which also lets go of the clip.
  EXPECT_EQ(two->audioSource->clip, second);
  EXPECT_EQ(three->audioSource->clip, first);
  three->StopLoopSound();
  EXPECT_FALSE(three->audioSource->IsPlaying());
  EXPECT_FALSE(three->audioSource->clip);
}

TEST_F(AnimatorEventsTest, FadesEverythingBelow) {
  Ref<Text> text = SceneObject::Create("Text", object)->AddComponent<Text>();
  Ref<SpriteRenderer> sprite =
      SceneObject::Create("Sprite", object)->AddComponent<SpriteRenderer>();
  Ref<AnimatorEventV3> receiver = object->AddComponent<AnimatorEventV3>();
  // The controller leaves Idle only by fade_done, so reaching Gone proves that the end of the fade
  // set it.
  Use("Idle | fade_done -> Gone\nGone");
  receiver->FadeOut(1);
  app.Run(0.5);
  EXPECT_GT(text->color.a, 0);
  EXPECT_LT(text->color.a, 0.5f);
  app.Run(0.6);
  EXPECT_EQ(text->color.a, 0);
  // A sprite is faded through the color of its material, a text through its own color.
  EXPECT_EQ(sprite->GetMaterial()->color, (Color{1, 1, 1, 0}));
  EXPECT_TRUE(animator->CurrentState().IsName("Gone"));
  // A fade of zero length takes effect within the call, with no frame in between.
  receiver->FadeIn(0);
  EXPECT_EQ(text->color.a, 1);
}

TEST_F(AnimatorEventsTest, StatesSetParametersOnceAPass) {
  struct {
    const char* clip;
    // Two seconds hold four passes of a looping half-second clip, so the message comes four times.
    // Without the loop there is one pass and one message.
    const char* heard;
  } cases[] = {{"length 0.5", "Level7 "}, {"length 0.5 loop", "Level7 Level7 Level7 Level7 "}};
  for (auto& [clip, heard] : cases) {
    AnimatorController once;
    once.Read(Format(R"(
      Wait {0}
      behaviour StateParams when=Frame frame=0.5 type=SendMessage targetName=Root name=Level value=7
    )",
                     clip));
    animator->SetController(once);
    app.Run(2);
    EXPECT_EQ(std::exchange(hearer->heard, ""), heard) << clip;
    // The controller of this case goes out of scope next, so the animator is detached from it
    // first.
    animator->SetController({});
  }
}

TEST_F(AnimatorEventsTest, StatesSetParametersByTheirKind) {
  // Int values are cut toward zero, so 2.9 becomes 2 and -2.9 becomes -2. A bool is true for 0.5
  // already. Left waits for the exit from the state and still reads 0 while In is playing.
  Use(R"(
    In | Go -> Out
    behaviour StateParams type=Int name=Up value=2.9
    behaviour StateParams type=Int name=Down value=-2.9
    behaviour StateParams type=Bool name=Flag value=0.5
    behaviour StateParams when=Exit type=Float name=Left value=1.5
    Out
    behaviour DisableGameObject
  )");
  app.Step(2);
  EXPECT_EQ(animator->GetInteger("Up"), 2);
  EXPECT_EQ(animator->GetInteger("Down"), -2);
  EXPECT_TRUE(animator->GetBool("Flag"));
  EXPECT_EQ(animator->GetFloat("Left"), 0);
  animator->SetTrigger("Go");
  app.Step(2);
  EXPECT_FALSE(object->IsActive());
}

TEST_F(AnimatorEventsTest, TellsOfEveryClip) {
  Use("First length 0.2 | end -> Second\nSecond length 0.2");
  // The object stays off until the handlers are added, otherwise the start of the first clip could
  // pass unheard.
  object->SetActive(false);
  Ref<AnimationEventDispatcher> dispatcher = object->AddComponent<AnimationEventDispatcher>();
  object->AddComponent<AnimationEventDispatcher>();  // adds no events again
  std::string told;
  dispatcher->OnAnimationStart.Add([&](std::string clip) { told += "+" + clip; });
  dispatcher->OnAnimationComplete.Add([&](std::string clip) { told += "-" + clip; });
  object->SetActive(true);
  app.Run(1);
  EXPECT_EQ(told, "+First-First+Second-Second");
}

TEST_F(AnimatorEventsTest, RoutinesWaitForAnimators) {
  Use("Begin length 0.5 | end -> EndState\nEndState length 2");
  RoutineHandle state = Forget(WaitForAnimaterEndStateEnd(animator));
  // The empty entry in the list must not stop the routine from waiting for the real animator.
  RoutineHandle all = Forget(WaitForAnimatorsEnd({animator, {}}));
  RoutineHandle none = Forget(WaitForAnimatorsEnd({}));
  RoutineHandle missing = Forget(WaitForAnimaterEndStateEnd({}));
  // With nothing to wait for, both routines are over as soon as they are started.
  EXPECT_FALSE(none || missing);
  app.Run(0.4);
  EXPECT_TRUE(state && all);
  // At 0.7 seconds EndState has been running for about 0.2 of its 2 seconds, yet the routine is
  // done: it ends on arrival there, not when that clip ends.
  app.Run(0.3);
  EXPECT_FALSE(state);
}

// --- sequences ----------------------------------------------------------------------------------

TEST_F(AnimatorEventsTest, ASequenceWaitsBetweenItsSteps) {
  // Enabling starts the player, so the root is off while the steps are filled in.
  root->SetActive(false);
  Ref<UISequencePlayer> player = root->AddComponent<UISequencePlayer>();
  std::vector<double> at;
  player->uiSequence.resize(3);
  // A step's time is the wait after it. The first two steps are called at once and the third 1.5
  // seconds later, which is why one second shows two calls.
  player->uiSequence[1].time = 1.5;
  for (UISequence& step : player->uiSequence)
    step.onUISequence.Add([&] { at.push_back(Clock::Game()); });
  root->SetActive(true);
  EXPECT_TRUE(player->IsPlay());
  app.Run(1);
  ASSERT_EQ(at.size(), 2u);
  // Starting over drops the third step still pending from the first run. The three new calls make
  // 2 + 3 = 5; a leftover would make 6.
  player->Play();  // from the beginning
  app.Run(2);
  ASSERT_EQ(at.size(), 5u);
  EXPECT_NEAR(at[4] - at[3], 1.5, 0.03);
  EXPECT_FALSE(player->IsPlay());

  player->uiSequence.clear();
  player->Play();
  EXPECT_FALSE(player->IsPlay());
}

TEST_F(AnimatorEventsTest, ACopiedSequenceCallsItsOwnObjects) {
  Ref<UISequencePlayer> player = object->AddComponent<UISequencePlayer>();
  player->playOnEnable = false;
  player->uiSequence.resize(1);
  // The binding names the Hearer on the root. Copying the root's tree has to point it at the
  // copy's own Hearer, or the original would be called.
  player->uiSequence[0].onUISequence.bindings.push_back({hearer, "Done", {}});
  Ref<Hearer> copy = Instantiate(hearer);
  copy->object->GetComponentInChildren<UISequencePlayer>()->Play();
  EXPECT_EQ(copy->heard, "Done ");
  EXPECT_EQ(hearer->heard, "");
}

TEST_F(AnimatorEventsTest, APanelSlidesInAndOut) {
  Ref<UIStartEndEffect> panel = root->AddComponent<UIStartEndEffect>();
  panel->Startform = object;
  panel->fTime = 1;
  panel->Type = DIRECTION_TYPE::Type_Left;
  object->SetPosition({100, 50});
  // The first frame takes the present place as the shown one and puts the panel 1280 to the left
  // of it, at -1180.
  app.Step();
  EXPECT_EQ(object->Position(), Vec3(100 - 1280, 50));
  panel->SetEffect(true);
  app.Run(0.5);
  const float middle = object->Position().x;
  // Turning back halfway starts from where the panel is, so it must not jump at the call.
  panel->SetEffect(false);
  EXPECT_EQ(object->Position().x, middle);
  app.Run(1.1);
  EXPECT_EQ(object->Position().x, 100 - 1280);
  panel->SetEffect(true);
  app.Run(1.1);
  EXPECT_EQ(object->Position(), Vec3(100, 50));
}

}  // namespace
}  // namespace client
