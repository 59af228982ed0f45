/*
 * Checks that a respin of machine 1006 turns only the outer two of its three reels, while the
 * middle one is held with its symbol lit.
 */
#include "slots/machines/1006/slot_machine_1006.h"

#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1006 {
namespace {

MACHINE_CASE(1006)

TEST(Machine1006, ARespinHoldsTheMiddleReelWithItsSevenLit) {
  MachinePlayer player({.id = 1006});
  ASSERT_TRUE(player.Enter());
  auto machine = player.Machine<SlotMachine1006>();
  auto spins = [&](int reel) { return machine->reelGroup->GetReel(reel)->IsSpinning(); };

  player.Begin("respin");
  ASSERT_TRUE(player.PlayUntil([&] { return machine->respinReel->IsActive() && spins(0); }));
  EXPECT_FALSE(spins(1));
  EXPECT_TRUE(spins(2));
  EXPECT_TRUE(player.app.Shows("*7*"));
  ASSERT_TRUE(player.Finish());
  EXPECT_FALSE(machine->respinReel->IsActive());

  player.Begin("lose");
  // The hold has to end with the respin: in the next round the middle reel turns again.
  ASSERT_TRUE(player.PlayUntil([&] { return spins(0); }));
  EXPECT_TRUE(spins(1));
}

}  // namespace
}  // namespace slots::s1006
