/*
 * Tests an animator whose states, transitions, clips and layers are described in a small text.
 * Most tests hand such a text to Use, change parameters or call Play, and then let Steps advance
 * the virtual clock. A Listener on the same object writes down what it is told, and Steps returns
 * these notes and empties them, so each expectation covers only what happened since the last call.
 * Other tests do without a controller, share one among copies, or destroy things in the middle of
 * a call.
 */
#include "engine/animation/animator.h"

#include <gtest/gtest.h>

#include "engine/ui/image.h"

namespace engine {
namespace {

// Writes down what an animator tells its object.
class Listener : public Component {
  COMPONENT(Listener, Component)
 public:
  std::string steps;
  std::function<void(std::string_view)> react;

  void Note(const std::string& what) {
    // Written before react runs, because react may change the animator or destroy this very
    // object, and the note has to come first in the record.
    steps += what + " ";
    if (react) react(what);
  }
  void OnStateEnter(const AnimatorStateInfo& info) { Note("+" + std::string(info.Name())); }
  void OnStateExit(const AnimatorStateInfo& info) { Note("-" + std::string(info.Name())); }
  // Tenths are kept as a whole number, so an event's 2.3 is noted as 23.
  void Number(float number) { Note(std::to_string(static_cast<int>(number * 10))); }
  // Takes the event itself instead of one argument, and so sees its text and its number together.
  void Whole(const AnimationEvent& event) {
    Note(event.stringParameter + "=" + std::to_string(event.intParameter));
  }
};
FIELDS(Listener)
METHODS(Listener, Note, OnStateEnter, OnStateExit, Number, Whole)

class Replay : public StateBehaviour {
  COMPONENT(Replay, StateBehaviour)
 public:
  double at = 0;
  std::string text;
  // Once in every pass of a loop, by playing the state again one pass earlier.
  void OnStateUpdate(Animator& animator, const AnimatorStateInfo& info, int layer) override {
    // Going back one pass puts the time below at again, so the next note is a full pass away. With
    // at 0.5, a time of 0.55 becomes -0.45 and must run up to 0.5 once more.
    if (info.normalizedTime < at) return;
    animator.object->SendMessage("Note", text);
    animator.Play(info.FullPath(), layer, info.normalizedTime - 1);
  }
};
FIELDS(Replay, at, text)

class ParentCallback : public Component, public IStateMachineCallback {
  COMPONENT(ParentCallback, Component)
 public:
  std::string steps;
  void OnStateEnter(const AnimatorStateInfo& info) override { steps += "+" + info.FullPath(); }
  void OnStateExit(const AnimatorStateInfo& info) override { steps += "-" + info.FullPath(); }
};
FIELDS(ParentCallback)

class AnimatorTest : public testing::Test {
 protected:
  App app{{.seed = 1, .virtualTime = true, .quiet = true}};
  AnimatorController controller;
  Ref<SceneObject> object = SceneObject::Create("A");
  Ref<Listener> listener = object->AddComponent<Listener>();
  Ref<Animator> animator = object->AddComponent<Animator>();
  std::vector<std::string> errors;

  void SetUp() override {
    // Errors are collected so that a test can compare them; other log lines are dropped.
    app.OnLog.Add([this](LogLevel level, const std::string& text) {
      if (level == LogLevel::Error) errors.push_back(text);
    });
  }
  void Use(std::string_view text) {
    controller.Read(text);
    animator->SetController(controller);
  }
  std::string Steps(double seconds = 0.1) {
    app.Step(seconds);
    return std::exchange(listener->steps, "");
  }
};

TEST_F(AnimatorTest, TakesOneTransitionAStep) {
  // Both conditions of MainInit hold, and the one written first wins. GoNext is not used up by
  // that: it stays set through GameRestore, whose bare arrow still takes a step of its own, until
  // MainReady spends it. Entering MainReady clears IsRestore, and leaving MainStart sets Level to
  // 3.
  Use(R"(
    MainInit          | IsRestore -> GameRestore | GoNext -> MainReady
    GameRestore       | -> MainReady
    MainReady enter IsRestore=0 | GoNext -> MainStart
    MainStart exit Level=3 | NotEnough -> MainReady | after 1.0 -> MainInit
  )");
  animator->SetTrigger("GoNext");
  animator->SetBool("IsRestore", true);
  EXPECT_EQ(Steps(), "+MainInit ");
  EXPECT_EQ(Steps(), "-MainInit +GameRestore ");
  EXPECT_EQ(Steps(), "-GameRestore +MainReady ");
  EXPECT_FALSE(animator->GetBool("IsRestore"));
  EXPECT_EQ(Steps(), "-MainReady +MainStart ");  // the trigger was still set
  EXPECT_FALSE(animator->GetBool("GoNext"));
  // MainStart was entered at the end of the step before, so its time begins at 0: it is 0.9 now
  // and reaches the 1.0 of its transition in the next step.
  EXPECT_EQ(Steps(0.9), "");
  EXPECT_EQ(Steps(0.1), "-MainStart +MainInit ");
  EXPECT_EQ(animator->GetInteger("Level"), 3);
}

TEST_F(AnimatorTest, ATriggerSetWhileEnteringActsInTheNextStep) {
  Use("A | Go -> B\nB | Go -> A");
  listener->react = [&](std::string_view what) {
    if (what[0] == '+') animator->SetTrigger("Go");
  };
  EXPECT_EQ(Steps(), "+A ");
  EXPECT_EQ(Steps(), "-A +B ");
  EXPECT_EQ(Steps(), "-B +A ");
  // Entering A has set the trigger again; taken back before the next step, it leads nowhere.
  animator->ResetTrigger("Go");
  EXPECT_EQ(Steps(), "");
}

TEST_F(AnimatorTest, TriesConditions) {
  Use(R"(
    Idle | Level=2 !Off -> Two | Level>4 -> High | Level<0 -> Low
    Two
    High length 0.5 | end -> Idle
    Low
    any | Hit -> Two | Home=1 -> Idle
  )");
  // SetFloat serves for every parameter here, including Off, which the text tests as a flag, and
  // Home, which it compares with 1.
  auto next = [&](std::string_view parameter, double value) {
    animator->SetFloat(parameter, value);
    Steps();
    return std::string(animator->CurrentState().Name());
  };
  EXPECT_EQ(next("Off", 1), "Idle");
  // The conditions of one arrow must all hold: Level is 2, but Off is still 1.
  EXPECT_EQ(next("Level", 2), "Idle");
  EXPECT_EQ(next("Off", 0), "Two");
  EXPECT_EQ(next("Home", 1), "Idle");
  // Home is still 1, but Idle is already the current state, so the arrow from any is passed over
  // and Idle's own Level<0 decides.
  EXPECT_EQ(next("Level", -1), "Low");
  EXPECT_EQ(next("Level", 5), "Idle");
  // From any state into itself only by a trigger: here it would never get further.
  EXPECT_EQ(next("Level", 5), "High");
  // With Home at 0 nothing draws the animator out of High, which then stays until its length of
  // 0.5 is over.
  EXPECT_EQ(next("Home", 0), "High");
  Steps(0.5);
  animator->SetTrigger("Hit");
  Steps();
  animator->SetTrigger("Hit");
  EXPECT_EQ(Steps(), "-Two +Two ");
}

TEST_F(AnimatorTest, NamesTheLineThatIsWrong) {
  struct {
    std::string_view text, error;
  } cases[] = {
      {"A\nB | Go -> C", "line 2: there is no state C"},
      {"A | Go B", "line 1: a transition needs an arrow and a state"},
      {"A | Go -> A B", "line 1: \"B\" is not understood here"},
      {"A length soon", "line 1: \"soon\" is no number"},
      {"A length -1", "line 1: a time can't be negative"},
      {"A | Go> -> A", "line 1: \"\" is no number"},
      {"A\n\n// A is there\nA", "line 4: there is a state A already"},
      {"A clip X", "line 1: there is no clip X"},
      {"event 1 Close", "line 1: this needs a clip or a state above it"},
      {"A\nevent 1", "line 2: here the method's name is missing"},
      {"A\ndrive localPosition.x", "line 2: a property needs keys: time=value"},
      {"A\ndrive localPosition.x 1", "line 2: \"1\" is no key: time=value"},
      {"A length 1\nevent 2 Close", "line 2: the clip has ended by then"},
      {"A\nbehaviour Listener", "line 2: there is no state behaviour Listener"},
      {"A\nbehaviour Replay when=1", "line 2: Replay has no field when"},
      {"A enter | -> A", "line 1: a parameter is missing"},
      {"A \"B", "line 1: a quote is not closed"},
  };
  for (const auto& c : cases) {
    // A new controller for each text, so that nothing read before an error reaches the next case.
    AnimatorController wrong;
    try {
      wrong.Read(c.text);
      ADD_FAILURE() << c.text;
    } catch (const AnimatorTextError& error) {
      // The expected text is a string_view, so this compares characters and not pointers.
      EXPECT_EQ(error.what(), c.error);
    }
  }
}

TEST_F(AnimatorTest, ClipsCallMethods) {
  Use(R"(
    Spin length 1 loop
      event 0 Note start
      event 0.5 Number 2.3
      event 0.5 Whole "Free Spin" 7
      event 1 Note 33
      event 1 Missing
  )");
  // An event at 0 is called in the step that enters the state, after the note of the entry.
  EXPECT_EQ(Steps(0.4), "+Spin start ");
  EXPECT_EQ(Steps(0.1), "23 Free Spin=7 ");
  // The time runs from 0.5 to 2.1. At 1 the pass ends with 33 and the next begins with start, at
  // 1.5 come both middle events in the order of the text, and at 2 the end and the beginning
  // follow again. Missing is reached twice on the way, hence two errors.
  EXPECT_EQ(Steps(1.6), "33 start 23 Free Spin=7 33 start ");
  EXPECT_EQ(errors, std::vector<std::string>(2, "A: no receiver for Missing"));
  // An event that code adds is there for all who share the clip.
  auto second = Instantiate(object);
  animator->Clips()[0]->AddEvent({.functionName = "Note", .time = 0.2, .stringParameter = "late"});
  // Only the copy runs on, so the late event below is called on an object other than the one whose
  // animator added it.
  object->SetActive(false);
  app.Step(0.3);
  EXPECT_EQ(second->GetComponent<Listener>()->steps, "+Spin start late ");
  // Only what lies behind the place where it begins.
  second->GetComponent<Listener>()->steps.clear();
  second->GetComponent<Animator>()->Play("Spin", 0, 0.9);
  // From 0.9 to 1.05: the events at 0, 0.2 and 0.5 of the first pass are not made up for, and
  // playing the current state again notes no new entry.
  app.Step(0.15);
  EXPECT_EQ(second->GetComponent<Listener>()->steps, "33 start ");
}

TEST_F(AnimatorTest, ClipsDriveValues) {
  // Made as a child of object, because the paths in the text begin at the animator's object: Gauge
  // is the child, Image its component, and the rest the field.
  auto image = SceneObject::Create("Gauge", object)->AddComponent<Image>();
  Use(R"(
    Fill length 1 | end -> Out
      drive Gauge/Image.fillAmount 0=0 1=1
      drive Gauge/Image.color.a 0.5=1 1=0
      drive Gauge/Image.preserveAspect 0=0 0.5=1
      drive localPosition.y 0=10 1=20
    Out length 0.5
      drive active 0=1 0.5=0
      event 0.5 Note closed
  )");
  app.Step(0.25);
  EXPECT_FLOAT_EQ(image->fillAmount, 0.25f);
  // Before its first key a property has that key's value, so alpha stays 1 until 0.5. At 0.75 it
  // is halfway down to 0.
  EXPECT_FLOAT_EQ(image->color.a, 1);
  // A flag isn't blended: between its keys at 0 and 0.5 it keeps the earlier value.
  EXPECT_FALSE(image->preserveAspect);
  EXPECT_FLOAT_EQ(object->LocalPosition().y, 12.5f);
  app.Step(0.5);
  EXPECT_FLOAT_EQ(image->color.a, 0.5f);
  EXPECT_TRUE(image->preserveAspect);
  // Reaches the end of Fill and enters Out. The notes of that are dropped, so that the next line
  // sees Out alone.
  Steps(0.25);
  // The event and the key that turns the object off lie at the same time, and the event is still
  // called.
  EXPECT_EQ(Steps(0.5), "closed ");
  EXPECT_FALSE(object->IsActiveSelf());
  object->SetActive(true);
  // keepStateOnDisable isn't set here, so an object that was off starts over in the first state.
  EXPECT_EQ(Steps(), "+Fill ");
}

TEST_F(AnimatorTest, MayKeepItsStateWhileItsObjectIsInactive) {
  Use("Closed | Go -> Open\nOpen length 1 | Back -> Closed");
  animator->keepStateOnDisable = true;
  EXPECT_EQ(Steps(), "+Closed ");
  animator->SetTrigger("Go");
  EXPECT_EQ(Steps(), "-Closed +Open ");
  Steps(0.5);
  animator->SetInteger("Level", 3);
  double reached = animator->CurrentState().normalizedTime;
  object->SetActive(false);
  // These two seconds would carry Open past its length of 1 if time went on for an inactive
  // object.
  app.Step(2.0);
  object->SetActive(true);
  EXPECT_DOUBLE_EQ(animator->CurrentState().normalizedTime, reached);
  EXPECT_EQ(animator->GetInteger("Level"), 3);
  // Open was never left, so coming back notes no second entry.
  EXPECT_EQ(Steps(), "");
  animator->SetTrigger("Back");
  EXPECT_EQ(Steps(), "-Open +Closed ");
}

Routine Await(Ref<Animator> animator, bool* ended) {
  // The routine writes through ended when it resumes, so the flag must live until then.
  co_await WaitForEnd(animator);
  *ended = true;
}

TEST_F(AnimatorTest, PlaysWhatIsNotDescribed) {
  animator->Play("Notice_In", -1, 0);
  // Play needs no controller and no known name. The state is current at once, but the listener
  // hears of it only in the next step.
  EXPECT_TRUE(animator->CurrentState().IsName("Notice_In"));
  bool ended = false;
  Forget(Await(animator, &ended));
  EXPECT_FALSE(ended);
  EXPECT_EQ(Steps(0.09), "+Notice_In ");
  EXPECT_FALSE(ended);
  Steps(0.02);
  Steps(0.01);
  EXPECT_TRUE(ended);
  EXPECT_GT(animator->CurrentState().normalizedTime, 1);
  // Without a time the current state goes on; with one it begins again.
  animator->Play("Notice_In");
  EXPECT_GT(animator->CurrentState().normalizedTime, 1);
  animator->Play("Notice_In", 0, 0);
  EXPECT_EQ(animator->CurrentState().normalizedTime, 0);
  // Beginning again is no new entry, so nothing is noted.
  EXPECT_EQ(Steps(), "");

  // Playing on a layer that isn't there yet adds it and leaves layer 0 alone.
  animator->Play("EffectIdle", 1);
  EXPECT_EQ(animator->LayerCount(), 2);
  EXPECT_TRUE(animator->CurrentState(1).IsName("EffectIdle"));
  EXPECT_TRUE(animator->CurrentState(0).IsName("Notice_In"));
  // A parameter that no text describes can be set and read, yet HasParameter goes on denying it.
  EXPECT_FALSE(animator->HasParameter("rot"));
  animator->SetBool("rot", true);
  EXPECT_TRUE(animator->GetBool("rot"));
  EXPECT_FALSE(animator->HasParameter("rot"));

  // Nothing to wait for.
  for (auto stop :
       {+[](Animator& a) { a.SetEnabled(false); }, +[](Animator& a) { a.object->SetActive(false); },
        +[](Animator& a) { a.object->DestroyNow(); }}) {
    animator->SetEnabled(true);
    animator->Play("Notice_In", 0, 0);
    ended = false;
    stop(*animator);
    Forget(Await(animator, &ended));
    // No step has been made since Await began: it must not wait for an animator that is disabled,
    // inactive or gone.
    EXPECT_TRUE(ended);
  }
}

TEST_F(AnimatorTest, LayersAndGroups) {
  Use(R"(
    Idle
    Link.Open length 2
    Free.Open
    layer Effects
    EffectIdle
    EffectPlay length 1 loop
  )");
  animator->Play("Free.Open");
  // States written before the first layer line belong to Base Layer. IsName takes the last part of
  // a name alone, but a group given with it must match.
  EXPECT_EQ(animator->CurrentState().FullPath(), "Base Layer.Free.Open");
  EXPECT_TRUE(animator->CurrentState().IsName("Open"));
  EXPECT_FALSE(animator->CurrentState().IsName("Link.Open"));
  animator->Play("Base Layer.Link.Open", 0, 0.5);
  EXPECT_EQ(animator->CurrentState().normalizedTime, 0.5);
  // No layer is given; the state is found by its name in layer 1.
  animator->CrossFade("EffectPlay", 0.2);
  EXPECT_TRUE(animator->CurrentState(1).loop);
  EXPECT_TRUE(animator->IsInTransition(1));
  EXPECT_FALSE(animator->IsInTransition(0));
  // Free.Open was replaced by Link.Open before any step, so only one Open is noted.
  EXPECT_EQ(Steps(0.3), "+Open +EffectPlay ");
  EXPECT_FALSE(animator->IsInTransition(1));
  animator->speed = 0;
  Steps(0.3);
  EXPECT_NEAR(animator->CurrentState(1).normalizedTime, 0.3, 1e-5);
  animator->Update(1);  // at its own speed
  EXPECT_NEAR(animator->CurrentState(1).normalizedTime, 0.3, 1e-5);
  animator->speed = 2;
  animator->Update(1);
  // Speed 2 makes one second count as two, and normalizedTime goes on counting whole passes: 0.3
  // becomes 2.3.
  EXPECT_NEAR(animator->CurrentState(1).normalizedTime, 2.3, 1e-5);
}

TEST_F(AnimatorTest, TellsBehavioursAndParents) {
  auto parent = SceneObject::Create("Parent");
  auto callback = parent->AddComponent<ParentCallback>();
  object->SetParent(parent);
  Use(R"(
    Wave length 1 loop | Out -> End
      behaviour Replay at=0.5 text="half way"
    End
  )");
  // Wave stands at 0.25, then at 0.55, where Replay notes its text and sets it back to -0.45.
  // Another 0.9 leads to 0.45, still too early, and 0.1 more to 0.55.
  EXPECT_EQ(Steps(0.25), "+Wave ");
  EXPECT_EQ(Steps(0.3), "half way ");
  EXPECT_EQ(Steps(0.9), "");
  EXPECT_EQ(Steps(0.1), "half way ");
  animator->SetTrigger("Out");
  Steps();
  // Replay played Wave again twice, but moving within a state is neither an exit nor an entry for
  // the parent.
  EXPECT_EQ(callback->steps, "+Base Layer.Wave-Base Layer.Wave+Base Layer.End");
}

TEST_F(AnimatorTest, OutlivesItsController) {
  auto shortLived = std::make_unique<AnimatorController>();
  shortLived->Read("A\nB\nC\n event 0.1 Note event");
  animator->SetController(*shortLived);
  animator->Play("C");
  AnimatorStateInfo info = animator->CurrentState();
  listener->react = [&](std::string_view what) {
    // Destroys the controller while the animator is in the middle of calling an event of one of
    // its clips.
    if (what == "event") shortLived.reset();
  };
  EXPECT_EQ(Steps(), "+C event ");
  // Without its controller the animator still enters a state, but one with an empty name. The info
  // taken earlier has lost its name as well.
  EXPECT_EQ(Steps(), "+ ");
  EXPECT_FALSE(info.IsName("C"));
}

// A method that the animator calls may destroy it, stop it or change its state.
TEST_F(AnimatorTest, SurvivesWhatItsCallsDo) {
  Use(R"(
    A length 0.2 | end -> B
      event 0.1 Note event
      drive localPosition.x 0=0 0.2=1
    B
    layer Second
    C
  )");
  // Each case names the note that sets it off, what is done then, and all notes of three steps of
  // 0.1. Layer 0 enters and calls its events before layer 1 does, so +C is missing where the
  // animator ends at the event of A.
  struct {
    std::string_view when;
    std::function<void(Animator&)> act;
    std::string_view steps;
  } cases[] = {
      {"+A", [](Animator& a) { a.object->SetActive(false); }, "+A "},
      {"+A", [](Animator& a) { a.Play("B"); }, "+A +C -A +B "},
      {"event", [](Animator& a) { a.Rebind(); }, "+A event +A event +C -A +B "},
      {"event", [](Animator& a) { a.DestroyNow(); }, "+A event "},
      {"-A", [](Animator& a) { a.Play("C"); }, "+A event +C -A +B "},
      {"-A", [](Animator& a) { a.Play("A", 0, 0); }, "+A event +C -A +A event "},
      {"-A", [](Animator& a) { a.object->DestroyNow(); }, "+A event +C -A "},
  };
  for (const auto& c : cases) {
    // The copies begin in A, even though object itself has moved on during the earlier cases.
    auto copy = Instantiate(object);
    auto told = copy->GetComponent<Listener>();
    Ref<Animator> its = copy->GetComponent<Animator>();
    std::string steps;
    told->react = [&, done = false](std::string_view what) mutable {
      steps += std::string(what) + " ";
      // Acts only the first time. Otherwise Rebind would answer every event with a new beginning,
      // and A would never reach its end.
      if (what == c.when && !std::exchange(done, true)) c.act(*its);
    };
    for (int i = 0; i < 3; ++i) app.Step(0.1);
    EXPECT_EQ(steps, c.steps) << c.when << &c - cases;
    // Some cases have destroyed the copy already, which leaves the Ref empty.
    if (copy) copy->DestroyNow();
  }
}

}  // namespace
}  // namespace engine
