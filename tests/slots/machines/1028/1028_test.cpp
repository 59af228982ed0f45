/*
 * Machine 1028 is played through its link, nudge and expand rounds, and the symbols on the grid
 * are compared with fixed ids and amounts. The link board is read at the end state of the link
 * game, the nudge and expand results after their round is done. The last test deals odd extras and
 * expects an error to be reported.
 */
#include <gmock/gmock.h>

#include "slots/framework/reels/symbols/symbol.h"
#include "slots/machines/1028/slot_machine_1028.h"
#include "slots/machines/support/machine_case.h"
#include "slots/machines/support/odd_extras.h"

namespace slots::s1028 {
namespace {

MACHINE_CASE(1028)

using testing::ElementsAre;

using Machine1028Test = EnteredMachineTest<SlotMachine1028, 1028>;

TEST_F(Machine1028Test, LanternsAbsorbCoinsAndEachOtherInTurn) {
  player.Begin("link");
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "LinkFeatureEndState"; }));
  std::vector<std::string> values;
  // In this order the lanterns hold 8, 16 and 32 bets, twice as much at each step.
  for (int cell : {14, 3, 7})
    values.push_back(BoardSymbol(*machine->linkFeature->linkReelGroup, cell)->Value());
  EXPECT_THAT(values, ElementsAre(std::to_string(8 * bet), std::to_string(16 * bet),
                                  std::to_string(32 * bet)));
}

TEST_F(Machine1028Test, WildsFillTheirReel) {
  auto column = [&](int index) {
    std::vector<std::string> ids = VisibleSymbolIds(*machine->reelGroup);
    // Ids run row by row with five in a row, so a step of 5 stays on the same reel.
    return std::vector{ids[index], ids[index + 5], ids[index + 10]};
  };
  ASSERT_TRUE(player.Play("nudge"));
  EXPECT_THAT(column(1), ElementsAre("100", "100", "16"));
  for (int row = 0; row < 3; ++row) EXPECT_FALSE(machine->wildCollector->CanCollect(1, row)) << row;
  ASSERT_TRUE(player.Play("expand"));
  EXPECT_THAT(column(2), ElementsAre("15", "18", "15"));
}

TEST(Machine1028ExtrasTest, PlaysOnAfterOddExtras) {
  SlotRig<SlotMachine1028> rig(1028);
  rig.Enter();
  for (std::string_view extras :
       {"", "3", "99,0,7", "0,0,1, 2,1000000,1,-9,0,0,0,0,0,0", "0,0,4, -1,9", "0,0,2, 0,12,0",
        "0,0,2, 0,12,-1,5, 0,13,1,5, 1,7,2,5, 1,14,99,5, 1,14,3,5, 1,13,3,5"})
    PlayWithExtras(rig, "12,1,1,1,12, 12,2,2,12,2, 12,3,12,3,3", extras);
  EXPECT_TRUE(
      rig.app.TookError("null linksymbol"));  // a lantern is dealt to a cell that shows none
}

}  // namespace
}  // namespace slots::s1028
