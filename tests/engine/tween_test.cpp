/*
 * Steps tweens by virtual time and checks when they begin, what they report and when waiting code
 * goes on. App::Step drives it all, so positions and callbacks are looked at only between steps.
 */
#include "engine/animation/tween.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

class TweenTest : public testing::Test {
 protected:
  App app{{.seed = 1, .virtualTime = true, .quiet = true}};
  Ref<SceneObject> object = SceneObject::Create("A");
  std::string steps;
  auto Note(std::string what) {
    return [this, what] { steps += what + " "; };
  }
  float X() { return object->LocalPosition().x; }
};

TEST_F(TweenTest, RunsFromWhatItFindsAfterItsDelay) {
  Tween tween = Tween::LocalMoveX(object, 10, 1).SetDelay(0.5).SetEase(Ease::Linear);
  tween.OnStart(Note("start")).OnUpdate(Note("step")).OnComplete(Note("end"));
  // Moved after the tween was made but before its delay ends, so it runs from 6 and not from 0. At
  // 1.0 seconds half of its time is over: 6 + 4 / 2 = 8.
  object->SetLocalPosition({6, 3});
  app.Step(0.4);
  EXPECT_EQ(steps, "");
  app.Step(0.6);
  EXPECT_FLOAT_EQ(X(), 8);
  EXPECT_EQ(object->LocalPosition().y, 3);
  app.Step(0.5);
  EXPECT_EQ(X(), 10);
  EXPECT_FALSE(tween.IsActive());
  EXPECT_EQ(steps, "start step step end ");
}

TEST_F(TweenTest, IsDoneForWhoWaitsAsLong) {
  static constexpr double kTime = 0.3;
  struct Waiter {
    static Routine Run(Ref<SceneObject> object, float* seen) {
      Tween::LocalMoveX(object, 1, kTime);
      co_await Seconds(kTime);
      *seen = object->LocalPosition().x;
    }
    static Routine Await(Tween tween, int64_t* frame) {
      co_await tween;
      *frame = Clock::Frame();
    }
  };
  // Most of these frames don't divide 0.3 evenly. The loop ends at the first value seen, so a
  // routine resumed before the tween's last step would report less than 1.
  for (double frame : {1 / 60.0, 1 / 30.0, 0.1, 0.07}) {
    object->SetLocalPosition({});
    float seen = 0;
    Forget(Waiter::Run(object, &seen));
    while (seen == 0) app.Step(frame);
    EXPECT_EQ(seen, 1) << frame;
  }
  int64_t ended = 0;
  Forget(Waiter::Await(Tween::LocalMoveX(object, 1, 0.1), &ended));
  app.Step(0.1);
  EXPECT_EQ(ended, Clock::Frame());
}

}  // namespace
}  // namespace engine
