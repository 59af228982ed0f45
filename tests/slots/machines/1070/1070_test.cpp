/*
 * Checks the free spins of machine 1070 and the sounds of its jackpot symbols. The first test
 * plays a whole scripted round and stops on the way to look at reels and popups. The second spins
 * handmade grids on a fresh rig each time and listens until the results begin.
 */
#include "slots/machines/1070/slot_machine_1070.h"

#include "slots/machines/support/machine_case.h"

namespace slots::s1070 {
namespace {

MACHINE_CASE(1070)

TEST(Machine1070, FreeSpinsBeginWithThePresetAndEndInTheOwnPopup) {
  MachinePlayer player({.id = 1070});
  ASSERT_TRUE(player.Enter());
  Ref<SlotMachine1070> machine = player.Machine<SlotMachine1070>();
  player.Begin("free");
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentReelMode == ReelMode::Free; }));
  // The preset has to be on the reels as soon as the mode changes, before the first free spin
  // turns them.
  for (int reel = 0; reel < 3; ++reel)
    EXPECT_EQ(machine->reelGroup->GetReel(reel)->GetMainSymbol(1)->id, "1");
  EXPECT_EQ(machine->extraReel->GetMainSymbol(1)->id, "16");
  EXPECT_TRUE(player.app.Shows("10 free spins!"));
  ASSERT_TRUE(
      player.PlayUntil([] { return PopupSystem::Instance().IsOpen("ResultWinPopup1070"); }));
  ASSERT_TRUE(player.Finish());
  EXPECT_TRUE(player.app.Shows("Pot: level 1 of 6"));
}

TEST(Machine1070, JackpotSymbolsSoundWhileEveryReelSoFarShowsOne) {
  struct Case {
    std::string middleRow;
    int sounds;
  };
  // The row is read from the left and the first reel without a 1 ends the sounds. In 1,2,1 the
  // third reel therefore stays silent although it has the symbol.
  for (const Case& c : {Case{"1,1,2", 2}, {"1,2,1", 1}, {"2,1,1", 0}}) {
    SCOPED_TRACE(c.middleRow);
    SlotRig<SlotMachine1070> rig(1070);
    // Each strip contains both 3,1,4 and 3,2,4, so either middle symbol can stop between the 3
    // above and the 4 below.
    rig.enter = R"({"slotid":"1070","bets":[100],"paylines":[56],
                    "reels":["3,1,4,3,2,4","3,1,4,3,2,4","3,1,4,3,2,4","10,9,12,9"]})";
    rig.Enter();
    rig.answers = {Format(R"({"syms":[3,3,3,{0},4,4,4],"extras":[10,9,12,0]})", c.middleRow)};
    rig->StartSpin();
    // A sound plays over many frames, so the set keeps its index once however often it is seen.
    std::set<size_t> heard;
    ASSERT_TRUE(rig.app.Until([&] {
      for (size_t i = 0; i < rig->jackpotSFX.size(); ++i)
        if (rig->jackpotSFX[i]->IsInPlay()) heard.insert(i);
      return rig->CurrentState == "ResultStartState";
    }));
    EXPECT_EQ(std::ssize(heard), c.sounds);
  }
}

}  // namespace
}  // namespace slots::s1070
