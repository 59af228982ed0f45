/*
 * Builds small wheels from lists of weights and checks how they divide the circle, spin, stop and
 * stand still when disabled. Make replaces the wheel under test, and the app's clock then drives
 * it through Spin and Stop. Angles are read from the object itself, so the checks cover what would
 * be seen.
 */
#include "slots/framework/machine/wheel.h"

#include "engine/text/format.h"
#include "test_app.h"

namespace slots {
namespace {

class WheelTest : public testing::Test {
 protected:
  void Make(std::vector<float> weights) {
    auto object = SceneObject::Create("Wheel");
    // Inactive until the items are in, so that the wheel first becomes active with its weights in
    // place.
    object->SetActive(false);
    wheel = object->AddComponent<Wheel>();
    for (float weight : weights) wheel->items.push_back({.weight = weight});
    object->SetActive(true);
  }
  float Angle() { return wheel->object->LocalAngles().z; }

  TestApp app;
  Ref<Wheel> wheel;
};

TEST_F(WheelTest, SegmentsShareItByTheirWeights) {
  Make({0.5f, 3});  // the first counts as 1
  // Weights 1 and 3 get 90 and 270 degrees. At rest the angle is the segment's centre plus 90: 90
  // gives 180, and -90 gives a full turn.
  EXPECT_FLOAT_EQ(wheel->items[0].centerAngle, -90);
  EXPECT_FLOAT_EQ(wheel->items[0].endAngle, -45);
  EXPECT_FLOAT_EQ(wheel->items[1].centerAngle, 90);
  wheel->GoTo(0);
  EXPECT_FLOAT_EQ(Angle(), 360);
  wheel->GoTo(7);  // the last
  EXPECT_FLOAT_EQ(Angle(), 180);
}

TEST_F(WheelTest, ItComesToRestOnTheSegmentThatWins) {
  for (auto direction : {Wheel::Direction::Left, Wheel::Direction::Right})
    for (int segment = 0; segment < 4; ++segment) {
      SCOPED_TRACE(Format("{0} {1}", direction, segment));
      Make({1, 1, 1, 1});
      wheel->direction = direction;
      int stops = 0;
      // Adding 100 would expose this callback in the final count of 1.
      wheel->Stop(1, [&] { stops += 100; });  // it does not turn
      wheel->Spin(5);
      app.Run(2);
      EXPECT_FLOAT_EQ(std::abs(wheel->currentSpeed), 800);  // no faster
      wheel->GoTo(1);
      wheel->Stop(segment, [&] { ++stops; });
      wheel->Spin(0.1f);  // too late
      double begun = Clock::Game();
      EXPECT_TRUE(app.Until([&] { return stops > 0; }));
      EXPECT_NEAR(Clock::Game() - begun, 2.25, 0.25);  // up to a turn, and two more in 2 s
      EXPECT_FLOAT_EQ(std::fmod(Angle(), 360.f), static_cast<float>(segment * 90));
      app.Run(1);
      EXPECT_EQ(stops, 1);
      EXPECT_EQ(wheel->currentState, Wheel::State::IdleState);
    }
}

// Only one loop turns it after it has been switched off and on.
TEST_F(WheelTest, SwitchedOffItStands) {
  Make({1, 1});
  wheel->Spin(1);
  app.Run(1);
  wheel->SetEnabled(false);
  float angle = Angle();
  app.Run(1);
  EXPECT_EQ(Angle(), angle);
  wheel->SetEnabled(true);
  WheelVariation variation;
  variation.speed = 0.01f;
  variation.accelerateTime = 0;
  wheel->Spin(variation);
  app.Step(2);
  angle = Angle();
  app.Run(1);
  // 0.01 of the full speed of 800 is 8 degrees a second; a second loop would double it.
  EXPECT_NEAR(Angle() - angle, 8, 0.2);
}

}  // namespace
}  // namespace slots
