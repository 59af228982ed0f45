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
  for (int reel = 0; reel < 3; ++reel)
    EXPECT_EQ(machine->reelGroup->GetReel(reel)->GetMainSymbol(1)->id, "1");
  EXPECT_EQ(machine->extraReel->GetMainSymbol(1)->id, "16");
  EXPECT_TRUE(player.app.Shows("10 free spins!"));
  ASSERT_TRUE(
      player.PlayUntil([] { return PopupSystem::Instance().IsOpen("ResultWinPopup1070"); }));
  ASSERT_TRUE(player.Finish());
  EXPECT_TRUE(player.app.Shows("Pot: level 1 of 6"));
}

}  // namespace
}  // namespace slots::s1070
