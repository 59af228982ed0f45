/*
 * Tests the link game of machine 1057: what it pays, the way back to the base game, how its reels
 * stop, and how it copes with odd extras. Named rounds are played up to a given state and the
 * machine is read there.
 */
#include <gmock/gmock.h>

#include "slots/machines/1057/slot_machine_1057.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"
#include "slots/machines/support/odd_extras.h"

namespace slots::s1057 {
namespace {

MACHINE_CASE(1057)

using testing::ElementsAre;

using Machine1057Test = EnteredMachineTest<SlotMachine1057, 1057>;

TEST_F(Machine1057Test, CollectsWhatTheServerPays) {
  for (auto [round, state] : {std::pair("link", "LinkFeatureEndState"),
                              {"grand", "LinkFeatureEndState"},
                              {"baseGrand", "BaseGradeJackpotEndState"}}) {
    player.Begin(round);
    ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == state; }));
    // Compared while the end state still holds, before Finish plays the round out.
    EXPECT_EQ(machine->ui->coinValue, machine->Info->SpinResult.WinCoinsFeature) << round;
    ASSERT_TRUE(player.Finish());
  }
}

TEST_F(Machine1057Test, ALinkGameLeadsBackToTheBaseGameIfTheFreeSpinsAreStillToCome) {
  player.Begin("linkThenFree");
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "ScatterState"; }));
  EXPECT_TRUE(machine->bgmRegular->IsInPlay() && !machine->bgmFree->IsInPlay());
  auto values = [&] {
    std::vector<std::string> shown;
    for (const Ref<Symbol>& symbol : MainSymbols(*machine->reelGroup))
      if (symbol->isLink) shown.push_back(symbol->Value());
    return shown;
  };
  std::vector<std::string> won = values();
  ASSERT_TRUE(player.Finish());
  EXPECT_EQ(values(), won);  // the coins that have paid are back with their amounts
}

TEST_F(Machine1057Test, FullColumnPassesItsIntervalOn) {
  player.Begin("link");
  ReelGroup& board = *machine->linkFeature->linkReelGroup;
  ASSERT_TRUE(player.PlayUntil([&] { return board.IsBusy(); }));
  // Column 1 has an interval of 1.3 and not the 0.3 of column 2, as it takes over the interval of
  // a full column.
  EXPECT_THAT((std::array{board.GetStopInterval(1), board.GetStopInterval(2)}),
              ElementsAre(testing::FloatEq(1.3f), testing::FloatEq(0.3f)));
}

TEST(Machine1057ExtrasTest, PlaysOnAfterOddExtras) {
  SlotRig<SlotMachine1057> rig(1057);
  rig.Enter();
  // The numbers come in fours. Among these are a list that breaks off inside a group and positions
  // that are negative or far too large. One rig plays them all, so each must leave it able to
  // spin.
  for (std::string_view extras :
       {"", "0,0,1", "0,-1,1,-1, 0,15,1,-1, 1,99,1,-1", "0,0,1,9, 0,4,1,-7",
        "1,0,1,-1, 1,1,1,-1, 1,1,2,-1, 50,2,1,-1", "0,99,500,0"})
    PlayWithExtras(rig, "10,1,1,1,10, 10,2,2,10,2, 10,3,10,3,3", extras);
}

}  // namespace
}  // namespace slots::s1057
