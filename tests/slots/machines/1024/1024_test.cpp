/*
 * Rounds of machine 1024 are played while listeners record payouts, strip changes and running
 * totals, and the tests compare what was recorded rather than just the final state. Listeners are
 * added before the part of the round they observe, since they miss what was sent earlier. Nudged
 * symbols are read back from the visible grid, and a separate rig plays odd extras.
 */
#include <gmock/gmock.h>

#include "slots/machines/1024/slot_machine_1024.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"
#include "slots/machines/support/odd_extras.h"

namespace slots::s1024 {
namespace {

MACHINE_CASE(1024)

using testing::ElementsAre;

using Machine1024Test = EnteredMachineTest<SlotMachine1024, 1024>;

TEST_F(Machine1024Test, LineWinsArePaidBeforeTheWheelAndTheFeatureAfterIt) {
  std::vector<int64_t> earned;
  Object listener;
  machine->OnEarnCoins.Add(&listener, [&](int64_t coins) { earned.push_back(coins); });
  ASSERT_TRUE(player.Play("nudge"));
  EXPECT_THAT(earned, ElementsAre(bet, 2 * bet));
  EXPECT_THAT(player.states, testing::Contains("WildSplashState"));
}

TEST_F(Machine1024Test, NudgesBringTheWholeScatterIn) {
  for (std::string round : {"nudge", "nudgeUp", "nudge"}) {
    ASSERT_TRUE(player.Play(round));
    // Ids come row by row for five reels, so 4, 9, 14 and 19 are the last reel from the first row
    // to the fourth.
    std::vector<std::string> ids = VisibleSymbolIds(*machine->reelGroup);
    EXPECT_THAT((std::vector{ids[4], ids[9], ids[14], ids[19]}),
                ElementsAre("13", "13", "13", "12"))
        << round;
  }
}

TEST_F(Machine1024Test, TheStripsThatTheWheelSpinAnnouncesServeTheFirstFreeSpin) {
  std::vector<std::string> changedIn;
  Object listener;
  machine->OnReelStripChanged.Add(&listener, [&] { changedIn.push_back(machine->CurrentState); });
  player.Begin("free");
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentReelMode == ReelMode::Free; }));
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "SpinStartState"; }));
  // The change must be recorded in ResultEndState, so the new strips are there before the first
  // free spin reaches SpinStartState.
  EXPECT_THAT(changedIn, testing::Contains("ResultEndState"));
  ASSERT_TRUE(player.Finish());
}

TEST_F(Machine1024Test, WheelOnTheLastFreeSpinPaysAllOfThem) {
  int64_t last = 0;
  Object listener;
  machine->OnEarnCoins.Add(&listener, [&](int64_t coins) { last = coins; });
  ASSERT_TRUE(player.Play("free"));
  // Each payout overwrites the one before, so this is the final one; it must hold at least 3 + 2 +
  // 20 = 25 bets.
  EXPECT_GE(last, (3 + 2 + 20) * bet);
}

TEST_F(Machine1024Test, CoinsAreCollectedByColumnAndThenMultiplied) {
  player.Begin("bingo");
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "BingoStateStart"; }));
  std::vector<int64_t> totals;
  Object listener;
  machine->OnTotalWinCoins.Add(&listener, [&](int64_t coins, float) {
    if (totals.empty() || totals.back() != coins / bet) totals.push_back(coins / bet);
  });
  ASSERT_TRUE(player.Finish());
  // The collected sums are 1, 2, 4 and 5 bets, then two doublings take 5 to 10 and 20.
  EXPECT_THAT(totals, ElementsAre(1, 2, 4, 5, 10, 20));
}

TEST(Machine1024ExtrasTest, PlaysOnAfterOddExtras) {
  SlotRig<SlotMachine1024> rig(1024);
  rig.Enter();
  for (std::string_view extras :
       {"", "0,0,-1", "0,0,0, 0,0", "0,0,0, 0,-1,5,0,0, 0,19,5,0,0, 1,4,5,0,0, 1,99,5,0,0",
        "0,0,0, 0,1,5,0,0, 1,2,5,0,0, 1,2,5,0,0, 50,3,5,0,0", "7,1000000,0"})
    PlayWithExtras(rig, "11,1,1,1,12, 2,2,2,2,12, 3,3,3,3,12, 4,4,4,4,12", extras);
}

}  // namespace
}  // namespace slots::s1024
