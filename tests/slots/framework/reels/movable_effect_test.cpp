/*
 * Tests an object's flight along a line or an arc, and the effect that joins a start effect, such
 * a flight and an end effect into one timed play. The flight tests read position and scale part of
 * the way and after the arrival. MovableRig builds a single preset with known delays and logs each
 * reported state with its time, so a whole play can be compared as one string. Other tests stop
 * the play, start it twice or wait for it in a routine.
 */
#include "slots/framework/reels/effects/movable_effect.h"

#include "engine/text/format.h"
#include "test_app.h"

namespace slots {
namespace {

Ref<CurveMovement> MakeFlying(float bend) {
  auto flying = SceneObject::Create("Flying")->AddComponent<CurveMovement>();
  flying->duration = 1;
  // Equal bounds fix the bend, so the path can be computed beforehand.
  flying->min = flying->max = bend;
  return flying;
}

TEST(CurveMovementTest, FliesAlongAnArc) {
  // The heights are those of a circle through both ends of a path 4 long. For 0.5 the centre lies
  // 5 from the middle of the path: sqrt(2 * 2 + 5 * 5) - 5 = 0.385. For 0.9 it lies 1 away:
  // sqrt(5) - 1 = 1.236. A half circle has its centre on the path and rises by its radius, 2.
  struct Case {
    float min, max, y;  // half-way
    CurveMovement::MovementType type = CurveMovement::MovementType::Curve;
  } cases[] = {{0.5f, 0.5f, 0.385f},
               {-0.5f, -0.5f, -0.385f},
               {0.9f, 0.9f, 1.236f},
               {0.9f, -1, 1.236f},  // the lower bound counts
               {-5, -5, -2},        // clamped: a half circle
               {0.9f, 0.9f, 0, CurveMovement::MovementType::Linear}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.min);
    TestApp app;
    app.Run(1);  // even frames
    Ref<CurveMovement> flying = MakeFlying(each.min);
    flying->max = each.max;
    flying->movementType = each.type;
    flying->useScale = true;
    flying->startScale = {2, 2, 2};
    flying->object->SetPosition({0, 0, 3});
    int arrived = 0;
    flying->Move({4, 0, 9}, [&] { ++arrived; });
    EXPECT_EQ(flying->object->LocalScale(), (Vec3{2, 2, 2}));
    EXPECT_EQ(flying->CurrentTargetPosition, (Vec3{4, 0, 3}));  // it keeps its depth
    app.Run(0.5);
    Vec3 at = flying->object->Position();
    EXPECT_NEAR(at.x, 2, 0.1);
    EXPECT_NEAR(std::abs(at.y), std::abs(each.y), 0.02);
    // With the centre on the straight path neither side is distinguished, so for the half circle
    // the height is checked but not its side.
    if (each.min > -1) EXPECT_EQ(at.y < 0, each.y < 0);
    // The scale runs from startScale 2 to 1 over the flight, which makes 1.5 half-way.
    EXPECT_NEAR(flying->object->LocalScale().x, 1.5, 0.03);
    EXPECT_EQ(arrived, 0);
    app.Run(0.6);
    EXPECT_EQ(arrived, 1);
    EXPECT_NEAR((flying->object->Position() - Vec3{4, 0, 3}).Length(), 0, 1e-4);
    EXPECT_EQ(flying->object->LocalScale(), (Vec3{1, 1, 1}));
  }
}

TEST(CurveMovementTest, ANewFlightEndsTheOldOne) {
  TestApp app;
  app.Run(1);
  Ref<CurveMovement> flying = MakeFlying(0.5f);
  std::string heard;
  flying->Move({4, 0}, [&] { heard += "first "; });
  app.Run(0.5);
  // The new flight starts where the old one was, about x = 2, and the first callback is dropped.
  flying->LocalMove({0, 1}, [&] { heard += "second "; });
  EXPECT_NEAR(flying->CurrentStartPosition.x, 2, 0.1);
  app.Run(1.1);
  EXPECT_EQ(heard, "second ");
  flying->Move({4, 0}, [&] { heard += "third "; });
  // Stopping a flight drops its callback, unlike MovableEffect::Stop, which still reports
  // completion.
  flying->Stop();
  app.Run(2);
  EXPECT_EQ(heard, "second ");
}

struct MovableRig {
  TestApp app;
  Ref<MovableEffect> effect;
  Ref<SceneObject> start, end, flying;
  std::string heard;

  MovableRig() {
    auto object = SceneObject::Create("Effect");
    // Kept inactive until the preset is complete.
    object->SetActive(false);
    effect = object->AddComponent<MovableEffect>();
    start = SceneObject::Create("Start", object);
    end = SceneObject::Create("End", object);
    Ref<CurveMovement> movement = MakeFlying(0.5f);
    flying = movement->object;
    flying->SetParent(object);
    movement->duration = 0.6f;
    // Played from time 0, this gives StartEffect at 0.5, Move at 0.5 + 0.2 = 0.7, EndEffect at 0.7
    // + 0.6 = 1.3 and completion at 1.3 + 1 = 2.3.
    effect->presets = {{.startDelay = 0.5f,
                        .startEffect = start,
                        .startEffectAutoDisable = true,
                        .moveDelay = 0.2f,
                        .movableEffect = movement,
                        .movableEffectAutoDisable = true,
                        .endDuration = 1,
                        .endEffect = end}};
    object->SetActive(true);
  }
  void Play() {
    effect->Play(
        {1, 1}, {5, 1}, [this] { Note("done"); }, [this](auto state) { Note(EnumName(state)); });
  }
  // In whole tenths of a second: each wait ends on a frame, a little after its time.
  void Note(std::string_view what) {
    // The 0.01 makes up for rounding: a clock at 0.69999 gives 6.9999 + 0.01, which still floors
    // to 7 and is logged as 0.7.
    heard += Format("{0} {1:0.0}, ", what, std::floor(Clock::Game() * 10 + 0.01) / 10);
  }
  std::string Shown() const {
    return std::string(start->IsActive() ? "s" : "") + (flying->IsActive() ? "f" : "") +
           (end->IsActive() ? "e" : "");
  }
};

TEST(MovableEffectTest, PlaysItsParts) {
  MovableRig rig;
  EXPECT_EQ(rig.Shown(), "");
  // The start delay is not included: 0.2 + 0.6 + 1 = 1.8.
  EXPECT_FLOAT_EQ(rig.effect->GetPreset()->TotalDuration(), 1.8f);
  rig.Play();
  rig.app.Run(0.6);
  EXPECT_EQ(rig.Shown(), "s");
  EXPECT_EQ(rig.start->Position(), (Vec3{1, 1}));
  // This call must be ignored; otherwise the log at the end would hold a second set of entries.
  rig.Play();  // it plays already
  EXPECT_EQ(rig.effect->GetPreset(1), nullptr);
  rig.app.Run(0.4);
  EXPECT_EQ(rig.Shown(), "f");
  rig.app.Run(0.6);
  EXPECT_EQ(rig.Shown(), "e");
  EXPECT_EQ(rig.end->Position(), (Vec3{5, 1}));
  // The end effect is hidden when the play is over, though the preset sets no auto-disable for it.
  rig.app.Run(2);
  EXPECT_EQ(rig.Shown(), "");
  EXPECT_EQ(rig.heard, "StartEffect 0.5, Move 0.7, EndEffect 1.3, done 2.3, ");
}

TEST(MovableEffectTest, EndsOnceHoweverItEnds) {
  for (int how = 0; how < 3; ++how) {
    MovableRig rig;
    rig.Play();
    // At 0.8 the flight is under way. All three ways must report completion at that moment and
    // once, with no EndEffect; Stop(true) differs in leaving the flying object visible.
    rig.app.Run(0.8);
    if (how == 0) rig.effect->SetEnabled(false);
    if (how == 1) rig.effect->Stop();
    if (how == 2) rig.effect->Stop(true);
    EXPECT_EQ(rig.Shown(), how == 2 ? "f" : "");
    rig.app.Run(3);
    EXPECT_EQ(rig.heard, "StartEffect 0.5, Move 0.7, done 0.8, ");
  }
}

TEST(MovableEffectTest, WaitsForItsEndButNotForARefusal) {
  MovableRig rig;
  RoutineHandle play = Forget(rig.effect->WaitForPlayComplete(Vec3{5, 1}));
  // A play is already running, so this wait is refused and ends at once instead of waiting for the
  // other.
  EXPECT_FALSE(Forget(rig.effect->WaitForPlayComplete(Vec3{5, 1})).IsRunning());
  rig.app.Run(2.2);
  EXPECT_TRUE(play.IsRunning());
  rig.app.Run(0.3);
  EXPECT_FALSE(play.IsRunning());
  // There is no preset 7, so there is nothing to wait for.
  EXPECT_FALSE(Forget(rig.effect->WaitForLocalPlayComplete(7, Vec3{5, 1})).IsRunning());
}

TEST(MovableEffectTest, AStateCallbackMayStopThePlay) {
  using State = MovableEffect::State;
  // The callback calls Stop while the effect is in the middle of reporting. After that no further
  // state may be reported, and completion must come exactly once, even when the stop happens
  // before Play has returned.
  for (State last : {State::StartEffect, State::Move, State::EndEffect}) {
    SCOPED_TRACE(EnumName(last));
    MovableRig rig;
    rig.effect->GetPreset()->startDelay = 0;  // the first report comes within Play
    int completed = 0;
    std::vector<State> reported;
    rig.effect->Play(
        {1, 1}, {5, 1}, [&] { ++completed; },
        [&](State state) {
          reported.push_back(state);
          if (state == last) rig.effect->Stop();
        });
    ASSERT_TRUE(rig.app.Until([&] { return completed > 0; }));
    EXPECT_EQ(rig.Shown(), "");
    rig.app.Run(3);
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(reported.back(), last);
  }
}

TEST(MovableEffectTest, WaitsEndInTheFrameOfTheArrival) {
  MovableRig rig;
  int reports = 0;
  RoutineHandle play = Forget(rig.effect->WaitForPlayComplete(
      0, Vec3{1, 1}, Vec3{5, 1}, [&](MovableEffect::State) { ++reports; }));
  // This has to come before the wait for an empty Shown, which would be met at once during the
  // start delay, when nothing is visible yet.
  ASSERT_TRUE(rig.app.Until([&] { return reports == 3; }));
  ASSERT_TRUE(rig.app.Until([&] { return rig.Shown().empty(); }));
  EXPECT_FALSE(play.IsRunning());

  Ref<CurveMovement> waited = MakeFlying(0), called = MakeFlying(0);
  bool arrived = false;
  // Both flights start in the same frame with equal durations, so the callback of one marks the
  // frame in which the wait for the other must have ended.
  called->Move({4, 0}, [&] { arrived = true; });
  RoutineHandle flight = Forget(waited->WaitForMoveComplete({4, 0}));
  ASSERT_TRUE(rig.app.Until([&] { return arrived; }));
  EXPECT_FALSE(flight.IsRunning());
}

TEST(MovableEffectTest, EqualPresetsKeepTheirOwnIndexes) {
  MovableRig rig;
  // The preset passed is the list's own element and is not added again. The copy below has equal
  // values but is another object, so it gets an index of its own.
  rig.effect->AddPreset(*rig.effect->GetPreset());
  EXPECT_EQ(rig.effect->presets.size(), 1u);
  MovableEffect::Preset copy = *rig.effect->GetPreset();
  rig.effect->AddPreset(copy);
  EXPECT_EQ(rig.effect->presets.size(), 2u);
  rig.effect->RemovePreset(*rig.effect->GetPreset(1));
  EXPECT_EQ(rig.effect->presets.size(), 1u);
}

}  // namespace
}  // namespace slots
