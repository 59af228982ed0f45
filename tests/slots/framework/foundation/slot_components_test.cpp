// Small components that layouts carry and machines use.
#include <gmock/gmock.h>

#include "engine/animation/animation_clip.h"
#include "engine/animation/animator.h"
#include "engine/animation/skeleton.h"
#include "engine/core/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/line.h"
#include "engine/ui/renderer.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "slots/framework/foundation/display/animation_event_helper.h"
#include "slots/framework/foundation/display/animator_parser.h"
#include "slots/framework/foundation/display/bounds_synchronizer.h"
#include "slots/framework/foundation/display/line_2d_renderer.h"
#include "slots/framework/foundation/display/spine_player.h"
#include "slots/framework/foundation/display/toggles.h"
#include "slots/framework/foundation/routine_group.h"
#include "slots/framework/foundation/screen_system.h"
#include "slots/framework/foundation/simple_timer.h"
#include "slots/framework/ui/layout/resolution_transform.h"
#include "slots/framework/ui/toggle_controls.h"
#include "slots/framework/ui/ui_road.h"
#include "test_app.h"

namespace slots {
namespace {

using ::testing::ElementsAre;

// Each routine writes its letter when it begins, and a large one when it ends.
struct SlotQueue : ::testing::Test {
  TestApp app;
  Ref<Graphic> host = SceneObject::Create("Host")->AddComponent<Graphic>();
  // The group belongs to its host: while the host is inactive, nothing in it starts.
  Coroutines queue{host};
  std::string log;

  // Letters must be lower case for the shift to capitals. The log is held by reference, so it has
  // to outlive the routine. With 0 frames both letters are written without a wait between them.
  static Routine Write(std::string& log, char name, int frames) {
    log += name;
    for (; frames > 0; --frames) co_await NextFrame();
    log += static_cast<char>(name - 'a' + 'A');
  }
  Coroutines& Add(char name, int frames) { return queue.Add(Write(log, name, frames)); }
  std::function<void()> Note(char name) {
    return [this, name] { log += name; };
  }
};

// The callback belongs to the whole group, not to the child it was added after: "c" joins while
// the sequence runs, and the dot still comes after "C". Calling Sequence a second time does not
// start the children again.
TEST_F(SlotQueue, RunsOneAfterTheOther) {
  Add('a', 2);
  Add('b', 0).OnComplete([this] {  // it may be filled again from its end
    log += '.';
    Add('d', 0).Sequence();
  });
  queue.Sequence().Sequence();
  EXPECT_TRUE(queue.IsRunning());
  Add('c', 1);
  app.Step(5);
  EXPECT_EQ(log, "aAbBcC.dD");
  EXPECT_FALSE(queue.IsRunning());
}

// All begin in the order they were added, "ab", and end by their length: "B" after one frame, "A"
// after three. The child that throws ends alone; its error is reported to the app, and the others
// and the callback go on.
TEST_F(SlotQueue, RunsAllAtOnce) {
  Add('a', 3);
  Add('b', 1);
  queue.Add([] { throw std::runtime_error("one that fails"); });
  queue.Parallel(Note('.'));
  app.Step(5);
  EXPECT_EQ(log, "abBA.");
  EXPECT_TRUE(app.TookError("one that fails"));
}

TEST_F(SlotQueue, EndsWithoutItsCallWhenItIsClearedOrItsHostIsOff) {
  // The routine writes "a" at once and is cleared before its first frame is over, so neither "A"
  // nor the dot follows.
  Add('a', 2).OnComplete(Note('.')).Sequence();
  queue.Clear();
  // Clearing from within a child drops the children after it, so "x" is never written.
  queue.Add([this] { queue.Clear(); }).Add(Note('x')).Sequence();
  host->object->SetActive(false);
  // With the host inactive the group is dropped rather than kept for later. That is why "b" does
  // not appear when the host is active again.
  Add('b', 0).Sequence();
  host->object->SetActive(true);
  // The dot is the callback set at the top of this test: Clear removes the children but leaves the
  // callback in place.
  queue.Sequence();
  app.Step(5);
  EXPECT_EQ(log, "a.");  // of the last one, which had nothing to do
}

// A function stays in the group and makes a new routine for each run. A routine given as an object
// can run only once, so the second run has "aA" without "b".
TEST_F(SlotQueue, RoutineFunctionsRunAnewEachTime) {
  queue.Add([this] { return Write(log, 'a', 1); });
  Add('b', 1);
  for (int run = 0; run < 2; ++run) {
    queue.Parallel(Note('.'));
    EXPECT_TRUE(queue.IsAnyRoutineRunning());
    app.Step(3);
    EXPECT_FALSE(queue.keepWaiting());
  }
  EXPECT_EQ(log, "abAB.aA.");
}

TEST_F(SlotQueue, AChildRunsAndStopsByItself) {
  Coroutines::ChildRoutine child(host, [this] { return Write(log, 'a', 2); });
  // Stop comes before the first frame is over, which leaves a single "a". Starting again calls the
  // function anew and gives "aA".
  child.Start().Stop();
  EXPECT_FALSE(child.keepWaiting());
  EXPECT_TRUE(child.Start().keepWaiting());
  app.Step(5);
  EXPECT_EQ(log, "aaA");
  EXPECT_FALSE(child.keepWaiting());
}

TEST_F(SlotQueue, AChildThatClearsItsGroupEndsItWithoutTheCallback) {
  for (bool inParallel : {false, true})
    for (int framesBefore : {0, 2}) {
      // The routine gets a copy of the group, and the copy acts on the same children as the queue
      // itself. The lambda captures nothing, so its routine does not depend on how long the lambda
      // lives.
      auto clear = [](Coroutines group, int frames) -> Routine {
        for (; frames > 0; --frames) co_await NextFrame();
        group.Clear();
      };
      queue.Add(clear(queue, framesBefore));
      // Covers both ways of running, with the clearing done at once, while the group is still
      // being started, and after two frames.
      inParallel ? queue.Parallel(Note('.')) : queue.OnComplete(Note('.')).Sequence();
      app.Step(5);
      EXPECT_EQ(log, "");
      EXPECT_FALSE(queue.IsRunning());
    }
}

TEST_F(SlotQueue, CreateWithChildrenTakesOverTheCachedGroup) {
  // Cache leaves the group to be found by the next Create on this host. That stops what was still
  // running, so "A" never comes although there are frames enough for it.
  Add('a', 9).Cache().Sequence();
  auto await = [](Ref<Component> host, std::string& log) -> Routine {
    // The awaiting routine goes on only when both children have ended: "C" after one frame, "B"
    // after two, and then the dot.
    co_await Coroutines::Create(host, Write(log, 'b', 2), Write(log, 'c', 1)).Parallel();
    log += '.';
  };
  Forget(await(host, log));
  app.Step(20);
  EXPECT_EQ(log, "abcCB.");
}

// Fail with a negative code still completes the wait as a success. A later Fail without arguments
// sets an error but does not raise the event again, and after Ready the wait has that error and is
// waiting at the same time.
TEST(SlotWait, OnlyAPositiveCodeOrAMessageIsAnError) {
  TestApp app;
  CustomYield::WaitForComplete wait;
  int calls = 0;
  wait.OnCompleteEvent.Add([&](auto&) { ++calls; });
  wait.Fail(-5);
  EXPECT_TRUE(wait.IsSuccess());
  wait.Fail();
  wait.Ready();
  EXPECT_TRUE(wait.HasError() && wait.keepWaiting());
  EXPECT_EQ(calls, 1);
}

TEST(SlotTimer, TellsWhatIsLeftAndHoldsInAPause) {
  TestApp app;
  Ref<SceneObject> object = SceneObject::Create("Timer");
  // Kept inactive until playOnEnable is off, since adding the component to an active object would
  // enable it first.
  object->SetActive(false);
  auto timer = object->AddComponent<SimpleTimer>();
  timer->playOnEnable = false;
  object->SetActive(true);
  std::vector<float> left;
  int stops = 0;
  timer->onValueChange.Add([&](float value) { left.push_back(value); });
  timer->onStop.Add([&] { ++stops; });

  timer->Call("Play", 0.05f);  // as content does
  // Play doesn't tell the full time at once; the first value comes with the next frame.
  EXPECT_THAT(left, ElementsAre());
  app.Step();
  timer->Pause();
  app.Step(10);
  EXPECT_EQ(left.size(), 2u);  // the frame had begun
  // Play on a paused timer goes on with what was left and ignores the 9. The rest of the 0.05
  // seconds is over within five frames, with one last value of 0.
  timer->Play(9);
  app.Step(5);
  EXPECT_EQ(left.size(), 3u);
  EXPECT_EQ(left.back(), 0);
  EXPECT_EQ(stops, 1);

  timer->Play(1);
  // Replay starts over with the new time and does not count as a stop.
  timer->Replay(0.5f);
  EXPECT_EQ(stops, 1);
  app.Run(0.6);
  EXPECT_EQ(stops, 2);
  // With this set, disabling the object ends the timer without the stop event.
  timer->ignoreStopEventOnDisable = true;
  timer->Play();
  object->SetActive(false);
  EXPECT_FALSE(timer->IsPlay);
  EXPECT_EQ(stops, 2);
}

TEST(SlotSpine, PlaysWhenEnabledAndAgainAfterItsPause) {
  TestApp app;
  Ref<SceneObject> object = SceneObject::Create("Spine");
  object->SetActive(false);
  // The player cannot find its skeleton when it is created, so it has to look for it later.
  auto player = object->AddComponent<SpinePlayer>();  // created before its skeleton
  auto skeleton = object->AddComponent<SkeletonAnimation>();
  player->animationName = "Win";
  player->loop = true;
  player->loopInterval = 1;
  int starts = 0;
  skeleton->OnAnimationStart.Add([&](Ref<TrackEntry>) { ++starts; });
  object->SetActive(true);
  app.Run(0.5);
  ASSERT_TRUE(skeleton->Current());
  EXPECT_EQ(skeleton->Current()->animation, "Win");
  app.Run(2);
  // In 2.5 seconds an interval of 1 second leaves room for three starts.
  EXPECT_EQ(starts, 3);

  player->loop = player->resetOnEnable = false;
  // The delay holds back the new animation only; the old one stays current until it is over.
  player->delay = 0.5f;
  player->Play("Lose");
  EXPECT_EQ(skeleton->Current()->animation, "Win");
  app.Run(0.6);
  EXPECT_EQ(skeleton->Current()->animation, "Lose");
}

TEST(SlotToggle, FadesAndThenSwitchesOff) {
  TestApp app;
  Ref<SceneObject> object = SceneObject::Create("Toggle");
  auto line = SceneObject::Create("Line", object)->AddComponent<SpriteRenderer>();
  object->SetActive(false);
  auto toggle = object->AddComponent<DisplayToggle>();
  toggle->displayType = DisplayToggle::DisplayType::SpriteColor;
  toggle->spriteColorToggleItem.targetObject = line;
  toggle->spriteColorToggleItem.offColor.a = 0;
  object->SetActive(true);
  // The first state is applied without a fade, so a layout does not flash when it is opened.
  EXPECT_FALSE(line->IsEnabled());  // at once

  toggle->SetIsOn(true);
  EXPECT_TRUE(line->IsEnabled());
  app.Run(0.15);
  // The wide tolerance only tells that the fade is under way, somewhere between 0.1 and 0.9.
  EXPECT_NEAR(line->color.a, 0.5, 0.4);
  // Turned back halfway. The renderer must stay enabled while the colour fades out, and is
  // switched off only at the end, between 0.2 and 0.4 seconds later.
  toggle->SetOn(false);
  app.Run(0.2);
  EXPECT_TRUE(line->IsEnabled());
  app.Run(0.2);
  EXPECT_FALSE(line->IsEnabled());
}

TEST(SlotToggle, TheOtherButtonComesWhenTheAnimationIsOver) {
  TestApp app;
  Ref<SceneObject> object = SceneObject::Create("Toggle");
  object->SetActive(false);
  auto toggle = object->AddComponent<ButtonToggle>();
  toggle->visibleToggle = object->AddComponent<GameObjectVisibleToggle>();
  // Makes a button whose press animation lasts half a second. The two buttons sit on objects of
  // their own, so that one can be hidden while the other is shown.
  auto button = [&](const char* name) {
    auto item = SceneObject::Create(name, object)->AddComponent<ButtonToggleItem>();
    auto press = item->object->AddComponent<AnimatorParser>();
    press->animator = item->object->AddComponent<Animator>();
    press->animation = MakeAsset<AnimationClip>();
    press->animation->length = 0.5;
    item->pressAnim = press;
    return item;
  };
  toggle->onButton = button("On");
  toggle->offButton = button("Off");
  toggle->visibleToggle->onTarget = toggle->onButton->object;
  toggle->visibleToggle->offTarget = toggle->offButton->object;
  std::vector<bool> values;
  toggle->OnValueChanged.Add([&](bool value) { values.push_back(value); });
  object->SetActive(true);
  // Brings the objects in line with the starting value: the off button is shown, the on button
  // hidden.
  toggle->ChangeVisible();

  PointerEvent event;
  // The value changes and is told at once, but the buttons change places only after the press
  // animation: not yet at 0.45 seconds, but by 0.6.
  toggle->offButton->OnPointerDown(event);
  EXPECT_THAT(values, ElementsAre(true));
  EXPECT_FALSE(toggle->onButton->object->IsActive());
  app.Run(0.45);
  EXPECT_TRUE(toggle->offButton->object->IsActive());
  app.Run(0.15);
  EXPECT_TRUE(toggle->onButton->object->IsActive());
  EXPECT_FALSE(toggle->offButton->object->IsActive());

  toggle->onButton->OnPointerDown(event);
  // Turns the value back while the press animation still runs. The swap waiting for that animation
  // must not win over later calls: the last UpdateValue shows the off button at once. Each of the
  // three changes is told.
  toggle->UpdateValue(true, true);  // back before it is over
  app.Run(0.45);
  toggle->UpdateValue(false, false);
  EXPECT_TRUE(toggle->offButton->object->IsActive());
  EXPECT_THAT(values, ElementsAre(true, false, true, false));
}

TEST(SlotToggle, APressSlidesTheSlider) {
  TestApp app;
  Ref<SceneObject> canvas = SceneObject::Create("Canvas");
  canvas->AddComponent<Canvas>();
  Ref<SceneObject> object = SceneObject::Create("Toggle", canvas);
  object->SetSize({100, 20});
  object->AddComponent<Graphic>();
  auto slider = object->AddComponent<Slider>();
  slider->maxValue = 2;
  auto toggle = object->AddComponent<SliderToggle>();
  // The slider sits on the same object as the toggle and would take the press as a new position.
  // The toggle instead slides it from 0 to its maxValue of 2 over less than 0.3 seconds.
  app.Press(toggle);
  EXPECT_TRUE(toggle->IsOn);
  EXPECT_EQ(slider->Value(), 0);  // not where the finger is
  app.Run(0.1);
  EXPECT_GT(slider->Value(), 1);
  app.Run(0.2);
  EXPECT_EQ(slider->Value(), 2);
  // Called this way, the slider jumps to its end without sliding.
  toggle->UpdateValue(false, false, true);
  EXPECT_EQ(slider->Value(), 0);
}

TEST(SlotToggle, SnapshotsBringObjectsBack) {
  TestApp app;
  Ref<SceneObject> object = SceneObject::Create("Free"), one = SceneObject::Create("One");
  auto toggle = object->AddComponent<Toggle>();
  auto snapshot = object->AddComponent<GameObjectVisibleSnapshot>();
  // The first entry shows its object while the toggle is off and hides it while it is on. The
  // empty second entry has no object and must be passed over.
  snapshot->snapshots = {{one, VisibleState::On, VisibleState::Off}, {}};
  toggle->SetIsOn(true);
  EXPECT_FALSE(one->IsActive());
  toggle->SetIsOn(false);
  EXPECT_TRUE(one->IsActive());
  auto byName = SceneObject::Create("All")->AddComponent<GameObjectVisibleSnapshotToggle>();
  byName->targetSnapshots = {snapshot};
  // Snapshots are found by the name of their object. No target is called "Bonus", so the snapshot
  // stays off, while "Free" turns it on and hides the object again.
  byName->TurnOnByNameInMultiple("Bonus");
  EXPECT_FALSE(snapshot->IsOn());
  byName->TurnOnByNameInMultiple("Free");
  EXPECT_FALSE(one->IsActive());
}

TEST(SlotAnimationEvents, PlayStepsAndCallContent) {
  TestApp app;
  auto helper = SceneObject::Create("Helper")->AddComponent<AnimationEventHelper>();
  Ref<SceneObject> light = SceneObject::Create("Light");
  auto spine = SceneObject::Create("Spine")->AddComponent<SkeletonAnimation>();
  spine->object->SetActive(false);
  helper->steps.resize(3);
  helper->steps[0].activeObject = light;
  helper->steps[2] = {.type = AnimationEventHelper::AnimationStepType::Spine,
                      .spine = spine,
                      .spineAnimName = "Win"};
  std::vector<std::string> warnings;
  app->OnLog.Add([&](LogLevel level, const std::string& text) {
    if (level == LogLevel::Warning) warnings.push_back(text);
  });
  // Step numbers are brought into the range of the list: -1 plays step 0 and 7 plays step 2. Step
  // 1 was left empty and only logs a warning.
  helper->Call("PlayStep", -1);
  EXPECT_FALSE(light->IsActive());
  helper->Call("PlayStep", 1);
  EXPECT_THAT(warnings, ElementsAre("1 step not working. Target is null"));
  helper->Call("PlayStep", 7);
  // The step activates the object of the skeleton before it plays, as it was inactive until now.
  ASSERT_TRUE(spine->IsActive());
  EXPECT_EQ(spine->Current()->animation, "Win");
  helper->DeactivateAll();
  EXPECT_FALSE(spine->IsActive());

  std::string called;
  helper->customs.resize(2);
  helper->customs[0].id = "a";
  helper->customs[1].id = "b";
  for (auto& custom : helper->customs)
    custom.action.Add([&called, id = custom.id] { called += id; });
  for (int i = 0; i < 3; ++i) helper->InvokeNextCustomEvent();
  // Only two events exist. The third call for the next one and this index 9 add a single "b"
  // between them.
  helper->InvokeCustomEvent(9);
  helper->InvokeCustomEventTrigger("a");
  helper->InvokeCustomEventTrigger("c");
  // Switching the object off sets the order back, so the next event is "a" again. The unknown id
  // "c" above adds nothing.
  helper->DeactivateSelf();
  helper->object->SetActive(true);
  helper->InvokeNextCustomEvent();
  EXPECT_EQ(called, "abbaa");
}

TEST(SlotLine, IsARibbonAlongItsPoints) {
  TestApp app;
  auto line = SceneObject::Create("Line")->AddComponent<Line2DRenderer>();
  app.Step();
  EXPECT_EQ(line->meshRenderer->GetBounds().size, Vec3(2, 1));  // what it shows without points

  line->points = {{{0, 0}, 0.5f}, {{1, 0}, 0.5f}, {{2, 0}, 0.5f}};
  line->colorTint = {1, 0, 0, 1};
  app.Step();
  // The same mesh is filled again when the points change, so this reference also shows the later
  // states.
  const Mesh& mesh = *line->meshFilter->mesh;
  // Each piece between two points has four vertices of its own, so the middle point appears twice
  // and three points give 8. The 0.5 of a point is half the width, measured to either side.
  EXPECT_THAT(mesh.vertices, ElementsAre(Vec3(0, .5f), Vec3(0, -.5f), Vec3(1, .5f), Vec3(1, -.5f),
                                         Vec3(1, .5f), Vec3(1, -.5f), Vec3(2, .5f), Vec3(2, -.5f)));
  EXPECT_THAT(mesh.subMeshes[0], ElementsAre(0, 2, 1, 2, 3, 1, 4, 6, 5, 6, 7, 5));
  // The first part runs along the line and goes past 1, up to 2 at the last point. The second is 0
  // on the lower edge and 1 on the upper.
  EXPECT_EQ(mesh.uv[5], (Vec2{1, 0}));
  EXPECT_EQ(mesh.uv[6], (Vec2{2, 1}));
  EXPECT_EQ(mesh.colors.size(), 8u);
  EXPECT_EQ(mesh.colors[7], line->colorTint);

  line->points[2].pos = {1, 1};  // a corner, seen from the moved object
  line->useWorldSpace = line->useStraightTangent = true;
  line->object->SetLocalPosition({10, 0});
  app.Step();
  // The object stands at x = 10, so the world point 1 lies at -9 as seen from it. At the corner
  // the ribbon is cut along the diagonal, which moves the upper vertex by 0.5 * sqrt(0.5), about
  // 0.354, to the left.
  EXPECT_NEAR(mesh.vertices[2].x, -9 - 0.5 * std::sqrt(0.5), 1e-5);
  // Both pieces meet in the same corner, without a gap or an overlap.
  EXPECT_EQ(mesh.vertices[2], mesh.vertices[4]);
  // One point makes no ribbon, and the mesh keeps the 8 vertices it had.
  line->points.resize(1);
  app.Step();
  EXPECT_EQ(mesh.vertices.size(), 8u);
}

TEST(SlotBounds, KeepsOneAsWideAsTheOther) {
  TestApp app;
  auto sprite = [](float width) {
    auto made = SceneObject::Create("Sprite")->AddComponent<SpriteRenderer>();
    made->sprite = MakeAsset<Sprite>();
    made->size = Vec2{width, 1};
    return made;
  };
  auto bounds = SceneObject::Create("Bounds")->AddComponent<BoundsSynchronizer>();
  bounds->syncWidth = BoundsSynchronizer::SyncType::Update;
  bounds->source = sprite(2);
  bounds->target = sprite(1);
  bounds->source->object->SetLocalScale({1.5f, 5, 1});
  app.Step();
  // The source is 2 wide at a scale of 1.5, so 3 in all, and the target of width 1 needs a scale
  // of 3. A target of width 4 needs 3 / 4 = 0.75.
  EXPECT_EQ(bounds->target->object->LocalScale(), Vec3(3, 1, 0));
  bounds->target = sprite(4);
  app.Step();
  EXPECT_EQ(bounds->target->object->LocalScale(), Vec3(0.75f, 1, 0));
  bounds->SyncAll();
  // The height is set to sync only on demand: it stayed 1 through the frames, and SyncAll brings
  // it to the 5 of the source.
  EXPECT_EQ(bounds->target->object->LocalScale(), Vec3(0.75f, 5, 0));
}

TEST(SlotResolution, PlacesByTheShapeOfTheScreen) {
  TestApp app;
  Ref<SceneObject> object = SceneObject::Create("Reels");
  SceneObject::Create("Child", object);
  auto layout = object->AddComponent<ResolutionTransform>();
  auto scaleAt = [&](int width, int height) {
    Screen::Current().width = width;
    Screen::Current().height = height;
    layout->UpdateElement(false);
    return object->LocalScale().x;
  };
  EXPECT_EQ(scaleAt(2400, 1080), 1);  // nothing to compare with
  layout->referenceResolution = ResolutionType::L_16_9;
  // 2400 / 1080 is 2.222 and 16 / 9 is 1.778; the scale is the first divided by the second, 1.25.
  EXPECT_NEAR(scaleAt(2400, 1080), 1.25, 1e-3);

  using enum ComparisonType;
  // Wider than 16:9 takes the first preset, 4:3 or narrower the second. Exactly 16:9 matches
  // neither and keeps the scale of 1.
  layout->presets = {{{ResolutionType::L_16_9, Greater}, {}, {2, 2, 1}},
                     {{ResolutionType::L_4_3, LessOrEqual}, {}, {0.5f, 0.5f, 1}}};
  EXPECT_EQ(scaleAt(2400, 1080), 2);
  EXPECT_EQ(scaleAt(1920, 1080), 1);
  EXPECT_EQ(scaleAt(2048, 1536), 0.5f);
  layout->useInterpolation = true;
  // The aspect 1.6 lies 0.4 of the way from 16 / 9 to 4 / 3, so the scale is 0.4 of the way from 1
  // to 0.5, which is 0.8.
  EXPECT_NEAR(scaleAt(1600, 1000), 1 - 0.4 * 0.5, 1e-3);
  // A fixed size takes the place of the real screen: 1280 by 720 is 16:9, so the 4:3 preset no
  // longer matches.
  ResolutionBehaviour::SetFixedScreenSize(1280, 720);
  EXPECT_EQ(scaleAt(2048, 1536), 1);
}

TEST(SlotRoad, FillsLineByLine) {
  TestApp app;
  auto road = SceneObject::Create("Road")->AddComponent<UIRoad>();
  for (float x : {0.f, 100.f, 200.f, 300.f}) {
    Ref<SceneObject> node = SceneObject::Create("Node", road->object);
    node->SetLocalPosition({x, 0});
    road->roadList.push_back({node, {}});
  }
  // Only entries that have a line are listed: four nodes give three lines.
  auto filled = [&] {
    std::vector<float> ratios;
    for (const auto& info : road->roadList)
      if (info.line) ratios.push_back(info.line->endRatio);
    return ratios;
  };
  road->MoveTo(2);
  EXPECT_THAT(filled(), ElementsAre(1, 1, 0));
  EXPECT_EQ(road->roadList[2].line->points.back().position.x, 200);

  int ends = 0;
  road->MoveTo(1, 3, 0.5f, [&] { ++ends; });
  // The first move is dropped together with its callback, so just one end is counted.
  road->MoveTo(1, 3, 0.5f, [&] { ++ends; });  // in place of the first
  app.Run(0.25);
  // The 0.5 seconds are for one line, not for the whole way: after 0.25 the line into node 2 is
  // half full, and both lines are done after 1 second.
  EXPECT_NEAR(filled()[1], 0.5, 0.05);
  app.Run(0.8);
  EXPECT_THAT(filled(), ElementsAre(1, 1, 1));
  EXPECT_EQ(ends, 1);
  road->MoveTo(3, 1, 0.5f, [&] { ++ends; });  // there is no way back
  EXPECT_EQ(ends, 1);
}

TEST(SlotResolution, ScreensAreClassifiedByTheirAspect) {
  using enum ResolutionType;
  // 1334 / 750 is 1.7787 and 16 / 9 is 1.7778, so these two types lie very close together. Equal
  // sides count as landscape, and a width of 0 gives UNKNOWN.
  for (auto [width, height, type] :
       std::vector<std::tuple<float, float, ResolutionType>>{{1334, 750, L_IPHONE},
                                                             {1920, 1080, L_16_9},
                                                             {2400, 1080, L_IPHONE_X},
                                                             {9, 9, L_4_3},
                                                             {1080, 2400, P_IPHONE_X},
                                                             {720, 1280, P_16_9},
                                                             {1536, 2048, P_4_3},
                                                             {0, 9, UNKNOWN}})
    EXPECT_EQ(ResolutionBehaviour::GetResolutionType(width, height), type)
        << width << "x" << height;
  // The first type is compared with the one in the condition, by aspect: 16:9 is greater than 4:3.
  EXPECT_TRUE(ResolutionBehaviour::IsMatchedCondition(L_16_9, {L_4_3, ComparisonType::Greater}));
  EXPECT_FALSE(
      ResolutionBehaviour::IsMatchedCondition(L_16_9, {L_4_3, ComparisonType::LessOrEqual}));
}

}  // namespace
}  // namespace slots
