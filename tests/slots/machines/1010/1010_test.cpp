/*
 * Checks the golden clock of machine 1010, which runs through an hour and sets the mode: Golden
 * from 40:00, Super from 50:00, Normal again on the hour. The extras carry the time in
 * milliseconds, the scatters that count and the lit reel. The first test drives the clock alone,
 * the others through spins.
 */
#include "slots/machines/1010/slot_machine_1010.h"

#include "slots/machines/1010/golden_reel_effect.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1010 {
namespace {

MACHINE_CASE(1010)

TEST(Machine1010, ScattersAddMinutesUpToTheNextPeriod) {
  struct Case {
    int64_t start;
    int scatters;
    std::string_view shown;
    GoldenMode mode;
  };
  // In the second case 39:59.5 plus three minutes would be 42:59.5, but the time stops where the
  // golden period starts. 49:30 plus one stops at 50:00 likewise. The end of the hour is no such
  // stop: 59:30 plus one runs on to 00:30.
  const Case cases[] = {{600'000, 2, "12:00", GoldenMode::Normal},
                        {2'399'500, 3, "40:00", GoldenMode::Golden},
                        {2'970'000, 1, "50:00", GoldenMode::Super},
                        {3'570'000, 1, "00:30", GoldenMode::Normal},
                        {3'540'000, 1, "00:00", GoldenMode::Normal}};
  TestApp app;
  auto time = SceneObject::Create("Time")->AddComponent<GoldenTime1010>();
  for (const Case& each : cases) {
    SCOPED_TRACE(each.start);
    time->Init(each.start, 0.1f);
    time->AddScatterTime(GoldenMode::Normal, 60'000);  // counts for nothing in a pause
    time->Resume();
    for (int i = 0; i < each.scatters; ++i) time->AddScatterTime(GoldenMode::Normal, 60'000);
    EXPECT_EQ(GoldenTime1010::ConveretDigitalTime(time->currentSecond), each.shown);
    EXPECT_EQ(time->GetCurrentMode(), each.mode);
  }
}

class Machine1010Test : public testing::Test {
 protected:
  SlotRig<SlotMachine1010> rig{1010};

  Machine1010Test() { rig.Enter(); }
  void Spin(std::string_view extras, std::string_view until) {
    rig.Spin(Format(R"({"extras":[{0}],"syms":[11,1,1,10,1, 2,11,2,10,2, 3,3,11,10,3]})", extras),
             until);
  }
  double Minutes() { return static_cast<double>(rig->goldenTime->currentMilliSeconds) / 60'000; }
};

TEST_F(Machine1010Test, MinutesInFlightAreNotCountedTwiceAndTheClockPausesWithoutSpins) {
  Spin("600000,2", "IdleState");  // two of the three scatters count
  // The 12 minutes of this answer include the two that are still on their way. The clock stays at
  // 10 until they land and then shows 12, not 14.
  Spin("720000,0", "SpinStopState");
  EXPECT_NEAR(Minutes(), 10, 0.2);
  rig.RunUntil("IdleState");
  EXPECT_NEAR(Minutes(), 12, 0.2);

  // Of these 90 seconds the clock runs for only one minute.
  rig.app.Run(90);
  EXPECT_NEAR(Minutes(), 13, 0.2);
  EXPECT_TRUE(rig.app.Shows("paused"));
}

TEST_F(Machine1010Test, AnAnswerWithoutExtrasLeavesTheTimeAndLightsNoReel) {
  Spin("2400000,0,3", "IdleState");
  rig.Spin(R"({"syms":[1,1,1,1,1, 2,2,2,2,2, 3,3,3,3,3]})");
  EXPECT_NEAR(Minutes(), 40, 0.5);
  EXPECT_EQ(rig->goldenReelEffect->currentReelIndex, 3);
}

TEST_F(Machine1010Test, InGoldenTimeTheLitReelStopsFirst) {
  std::string order;
  rig->reelGroup->OnStateStart.Add([&](int reel, ReelState state, Ref<BaseReel>) {
    if (state == ReelState::Slowdown) order += std::to_string(reel);
  });
  // Reel 3 comes first only at 40:00. At 10:00, and for -1 or 9, which are no reels, the order is
  // from left to right.
  for (auto [extras, expected] : {std::pair{"600000,0,3", "01234"},
                                  {"2400000,0,3", "30124"},
                                  {"2400000,0,-1", "01234"},
                                  {"2400000,0,9", "01234"}}) {
    order.clear();
    Spin(extras, "IdleState");
    EXPECT_EQ(order, expected) << extras;
  }
  EXPECT_EQ(rig->goldenReelEffect->currentReelIndex, 3);
  EXPECT_TRUE(rig.app.Shows("golden time"));
}

}  // namespace
}  // namespace slots::s1010
