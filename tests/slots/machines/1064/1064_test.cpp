/*
 * Checks a machine whose pots open a pick game for a jackpot, alone, beside a line win or within
 * free spins that unlock rows. PotRig scripts one such spin and stops when the pick game is open;
 * the test then clicks the coins and follows the jackpot, the states and the balance to the end.
 * The fixture tests play named rounds instead and watch the locks, popups and totals. The draw of
 * the coins is tested by itself, since it needs no machine.
 */
#include "slots/machines/1064/slot_machine_1064.h"

#include "slots/machines/1064/displays_1064.h"
#include "slots/machines/1064/free_feature_1064.h"
#include "slots/machines/1064/pick_feature_1064.h"
#include "slots/machines/support/machine_case.h"
#include "slots/machines/support/odd_extras.h"

namespace slots::s1064 {
namespace {

using Kind = SlotMachine1064::FeatureKind;
using Words = std::vector<std::string>;

MACHINE_CASE(1064, .asksInAuto = {{"OnPickFeature", "he picks coins"}})

using Machine1064Test = EnteredMachineTest<SlotMachine1064, 1064>;

struct PotRig : SlotRig<SlotMachine1064> {
  PotRig() : SlotRig(1064) {
    bet = R"({"bet":100,"progs":[90000,9000,5000,900,500]})";
    Enter();
  }

  // Wins the major jackpot of 5,000 with two upgrades of 300, after which it is worth 4,000.
  void SpinPot(int lineWin, std::string_view more = {}) {
    // Without a line win the jackpot is the only pay; otherwise this entry is appended to the same
    // array.
    std::string line =
        lineWin ? Format(R"(,{0}"pay":{1},"line":1,"mul":1{2})", "{", lineWin, "}") : "";
    // The five values at the end of the extras are the upgrade amounts by grade, in the order of
    // the jackpots. The major is third and gets 300, so the pay is 5000 + 2 * 300 = 5600.
    answers = {R"({"progs":[90000,9000,4000,900,500],"extras":[0,0,0,0,0,0,0,2,1,10,20,300,40,50],
        "pays":[{"pay":5600,"jp":2,"mul":1,"feature":1})" +
               line + "]" + std::string(more) + "}"};
    states.clear();
    machine->StartSpin();
    EXPECT_TRUE(app.Until([&] { return machine->CurrentFeature() == Kind::Pick; }));
  }
  void PickAll() {
    auto pick = machine->featureObject[2]->GetComponent<PickFeature1064>();
    // Clicks all coins, also those left after the third match, so these late clicks must not
    // change the result.
    for (const Ref<PickCoin1064>& coin : pick->pickCoins) coin->OnClickCoin(coin);
  }
  Words StatesOfResult() const {
    // Needs a ResultStartState in the list, as the copy begins one place behind the first one
    // found.
    return {std::ranges::find(states, "ResultStartState") + 1, states.end()};
  }
};

TEST(Machine1064, OnlyTheAwardedGradeCanComeThreeTimes) {
  TestApp app;
  // Fifty rounds cover each of the five grades with 0 to 4 upgrades, every pair twice.
  for (int round = 0; round < 50; ++round) {
    int awarded = round % 5, upgrades = round / 10;
    auto queue = PickFeature1064::DrawQueue(awarded, upgrades);
    ASSERT_EQ(queue.size(), 15u);
    std::map<int, int> counts;
    int upgraded = 0;
    // Coins are taken as a player would pick them, until the awarded grade has come three times.
    // Up to then no other grade may have come more than twice, or the game would end on the wrong
    // jackpot.
    for (; counts[awarded] < 3; queue.pop_front()) {
      auto [grade, upgrade] = queue.front();
      EXPECT_LE(++counts[grade], grade == awarded ? 3 : 2);
      upgraded += grade == awarded && upgrade;
    }
    // Only the three coins of the awarded grade can carry an upgrade, so a request for 4 gives 3.
    EXPECT_EQ(upgraded, std::min(upgrades, 3));
  }
}

TEST(Machine1064, PicksAddTheUpgradesToTheShownJackpot) {
  PotRig rig;
  rig.SpinPot(0);
  // The answer has already brought the value after the win, 4000. The old one must stay on display
  // until the picks have added the upgrades and the win has been shown.
  EXPECT_EQ(rig->cachedJackpotCoins[2], 5000);
  rig.PickAll();
  EXPECT_EQ(rig->cachedJackpotCoins[2], 5600);
  EXPECT_TRUE(
      rig.app.Until([&] { return rig.app.Shows("5,600") && rig.app.Shows("Major jackpot"); }));
  EXPECT_TRUE(rig.app.Shows("with upgrades"));
  rig.RunUntil("IdleState");
  EXPECT_EQ(rig->cachedJackpotCoins[2], 4000);
  EXPECT_EQ(rig->CurrentFeature(), Kind::Idle);
}

TEST(Machine1064, StatesOfAPotWin) {
  struct Case {
    int lineWin;
    std::string more;
    Words states;
  };
  // A line win is shown before the pick game and a large one takes the state for big wins. Free
  // spins won in the same spin start only after the pick game has ended.
  for (const Case& each : std::vector<Case>{
           {0, "", {"OnPickFeature", "ResultEndState", "IdleState"}},
           {50, "", {"HitState", "HitNormalState", "OnPickFeature", "ResultEndState", "IdleState"}},
           {5000,
            "",
            {"HitState", "HitBigwinState", "OnPickFeature", "ResultEndState", "IdleState"}},
           {0,
            R"(,"free_start":true,"free_total":2,"free_remained":2)",
            {"OnPickFeature", "ResultEndState", "ScatterState", "FreespinStartState",
             "ResultEndState", "IdleState", "SpinStartState"}}}) {
    PotRig rig;
    rig.SpinPot(each.lineWin, each.more);
    rig.PickAll();
    rig.RunUntil("IdleState");
    EXPECT_EQ(rig.StatesOfResult(), each.states);
    // With a line win of 50 this is 1000 - 100 + 5600 + 50 = 6550, so the jackpot and the line are
    // each credited once.
    EXPECT_EQ(rig.balance, 1000 - 100 + 5600 + each.lineWin);
  }
}

TEST_F(Machine1064Test, PotsWithinFreeSpinsLeaveTheLocksAndTheEndIntact) {
  player.Begin("potsInFree");
  // The second free spin, which follows a pick game, lands one unlock symbol.
  ASSERT_TRUE(
      player.PlayUntil([&] { return std::ranges::count(player.states, "SpinEndState") == 3; }));
  EXPECT_TRUE(player.app.Shows("Row 1 is locked: 9 more"));
  EXPECT_TRUE(player.app.Shows("Row 5 is locked: 1 more"));
  std::vector<int64_t> popups;
  int64_t potWin = 0;
  machine->OnBigWinOpened.Add([&](int64_t coins, WinGrade) { popups.push_back(coins); });
  machine->OnWinCoins.Add([&](int64_t coins, float, WinGrade, bool) {
    // Each pick game overwrites the value, so the last one is compared below.
    if (machine->CurrentState == "OnPickFeature") potWin = coins;
  });
  ASSERT_TRUE(player.Finish());
  EXPECT_EQ(std::ranges::count(player.states, "ExtraspinState"), 1);
  // The popup with the total of the free game must open exactly once. A pot win is smaller than
  // that total and must not take its place.
  EXPECT_EQ(std::ranges::count(popups, machine->Info->TotalWinCoins), 1);
  EXPECT_EQ(potWin, machine->Info->SpinResult.WinCoinsTotal);
  EXPECT_LT(potWin, machine->Info->TotalWinCoins);
  EXPECT_EQ(machine->CurrentFeature(), Kind::Idle);
  EXPECT_EQ(machine->MainMachine()->reelGroup(), machine->reelGroup);
}

TEST_F(Machine1064Test, TwoUnlockSymbolsOnOneReelCountTwice) {
  player.Begin("free");
  ASSERT_TRUE(
      player.PlayUntil([&] { return std::ranges::count(player.states, "SpinEndState") == 2; }));
  // Both symbols are on one reel; counting reels instead of symbols would leave the rows with one
  // more to go.
  EXPECT_TRUE(player.app.Shows("Row 4 is locked: 2 more"));
  EXPECT_FALSE(player.app.Shows("Row 5 is locked"));
}

TEST(Machine1064, OddExtrasDoNotStopIt) {
  PotRig rig;
  // The third list has a negative number, and a 9 where SpinPot sends 2 upgrades. The last one is
  // 9 throughout, which is beyond the five grades.
  for (std::string_view extras : {"", "1,2,3", "0,0,0,0,0,0,-4,9,1", "9,9,9,9,9,9,9,9,9,9,9,9,9,9"})
    PlayWithExtras(rig, "1,1,1,1,10,2,2,2,2,2,3,3,3,3,3", extras);
}

}  // namespace
}  // namespace slots::s1064
