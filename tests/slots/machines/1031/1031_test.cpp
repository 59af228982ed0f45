/*
 * Covers machine 1031, whose link game locks coins, chains them and pays them. Scripted rounds
 * check what is paid and in which order, the chain is drawn straight from lists of locked cells,
 * and rigs with handmade extras check jackpot amounts and respins. Cells are numbered row by row
 * from 0 to 14, and well-formed extras begin with one bit for each starting coin: 224 = 32 + 64 +
 * 128 is cells 5, 6 and 7.
 */
#include <gmock/gmock.h>

#include "engine/ui/renderer.h"
#include "slots/machines/1031/chain_controller_1031.h"
#include "slots/machines/1031/slot_machine_1031.h"
#include "slots/machines/support/machine_case.h"
#include "slots/machines/support/odd_extras.h"

namespace slots::s1031 {
namespace {

MACHINE_CASE(1031)

using testing::ElementsAre;

using Machine1031Test = EnteredMachineTest<SlotMachine1031, 1031>;

TEST_F(Machine1031Test, OnlyChainedCoinsPayAfterTheJackpots) {
  player.Begin("link");
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentReelType() == ReelType::Link; }));
  EXPECT_EQ(machine->coinManager->CellBeforeSlide(7), 8);
  std::vector<int64_t> paid;
  Object listener;
  machine->OnWinCoins.Add(&listener,
                          [&](int64_t coins, float, WinGrade, bool) { paid.push_back(coins); });
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "LinkFeatureStateEnd"; }));
  // The coins after the jackpot add up to 3 + 2 + 2 + 1 = 8 bets, so what the feature pays beyond
  // them is the mini jackpot.
  int64_t mini = machine->Info->SpinResult.WinCoinsFeature - 8 * bet;
  EXPECT_THAT(paid, ElementsAre(mini, 3 * bet, 2 * bet, 2 * bet, bet));
}

TEST_F(Machine1031Test, ChainRunsAroundTheFirstGroupAndItsHoles) {
  auto chain = machine->linkFeature->GetComponent<ChainController1031>();
  chain->object->SetActive(true);
  // An expected number is the points of one line, one for each cell edge it follows. The ring
  // around cell 6 has 12 outer edges and 4 around its hole; cells 0 and 4 do not touch, so just
  // the first is outlined.
  const std::pair<std::vector<int>, std::vector<size_t>> cases[] = {
      {{}, {}},
      {{0, 4}, {4}},
      {{0, 1, 2, 5, 7, 10, 11, 12}, {12, 4}},
      {{0, 1, 2, 3, 4, 5, 9, 10, 11, 12, 13, 14}, {16, 8}},
      {{0, 1, 2, 3, 4, 5, 7, 9, 10, 11, 12, 13, 14}, {16, 4, 4}}};
  for (const auto& [locks, expected] : cases) {
    Forget(chain->DrawLine(locks));
    std::vector<size_t> points;
    for (Ref<LineRenderer> line : chain->activeRenderer) points.push_back(line->positions.size());
    EXPECT_EQ(points, expected);
    player.app.Run(2);
  }
}

TEST(Machine1031ExtrasTest, PlaysOnAfterOddExtras) {
  SlotRig<SlotMachine1031> rig(1031);
  rig.Enter();
  for (std::string_view extras :
       {"", "224,0", "-1, 0,5,1,0,-1,1", "32768, 0,99,1,0,3,1, 0,-1,1,0,9,1",
        "224, 1,0,1,-1,-7,1, 1,0,1,1,-1,1, 50,1,1,2,0,1"})
    PlayWithExtras(rig, "1,1,1,1,1, 12,12,2,12,2, 3,3,3,3,3", extras);
}

TEST(Machine1031ExtrasTest, EachCoinPaysItsOwnAmountOfTheSameJackpot) {
  SlotRig<SlotMachine1031> rig(1031);
  rig.Enter();
  PlayWithExtras(rig, "1,1,1,1,1, 12,12,12,2,2, 3,3,3,3,3",
                 "224, 0,5,700,0,3,1, 0,6,500,0,3,1, 0,7,1,0,-1,1");
  std::vector<std::string> wins;
  std::ranges::copy_if(rig.events, std::back_inserter(wins),
                       [](const std::string& event) { return event.starts_with("win "); });
  EXPECT_THAT(wins, testing::IsSupersetOf({"win 700 None", "win 500 None"}));
}

TEST(Machine1031ExtrasTest, CoinOfTheFifteenthRespinBringsBackThreeMore) {
  SlotRig<SlotMachine1031> rig(1031);
  rig.Enter();
  std::string extras = "7, 0,0,1,0,-1,1, 0,1,1,0,-1,1, 0,2,1,0,-1,1";
  // A coin lands on every third respin from 3 to 18, on cells 3 to 8, so the count is brought back
  // before it runs out. Its bit is 1 << cell, as 8 for cell 3.
  for (int respin = 3, cell = 3; respin <= 18; respin += 3, ++cell)
    extras += Format(", {0},{1},0,{2},-1,1", respin, cell, 1 << cell);
  size_t locks = 0;
  rig->OnStateChange.Add([&](const std::string& state) {
    if (state == "LinkFeatureStateEnd") locks = rig->coinManager->coinLockPosList.size();
  });
  PlayWithExtras(rig, "12,12,12,1,1, 2,2,2,2,2, 3,3,3,3,3", extras);
  // Three starting coins and six later ones; the ninth lands on respin 18, past the fifteenth.
  EXPECT_EQ(locks, 9u);
}

}  // namespace
}  // namespace slots::s1031
