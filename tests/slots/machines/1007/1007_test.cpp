/*
 * Checks when the extra reel of machine 1007 joins in: not in a blank round, but after a triple,
 * in a state of its own that comes before the round is finished.
 */
#include "slots/machines/1007/slot_machine_1007.h"

#include "slots/framework/reels/vertical_reel.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1007 {
namespace {

MACHINE_CASE(1007)

TEST(Machine1007, TheExtraReelSpinsToItsSymbolBeforeTheResult) {
  MachinePlayer player({.id = 1007});
  ASSERT_TRUE(player.Enter() && player.Play("blank"));
  EXPECT_FALSE(player.HasEntered("ExReelSpinState"));
  auto machine = player.Machine<SlotMachine1007>();

  player.Begin("triple");
  ASSERT_TRUE(player.PlayUntil([&] { return player.HasEntered("ExReelSpinState"); }));
  double start = Clock::Game();
  EXPECT_EQ(SymbolAtCell(*machine->reelGroup, 4)->GetVisual().visualType, SymbolVisualType::Etc1);
  EXPECT_TRUE(player.app.Shows("Extra reel: dark"));
  ASSERT_TRUE(player.PlayUntil([&] { return machine->exReel->IsBusy(); }));
  // The extra reel waits for two seconds after its state has begun before it moves.
  EXPECT_NEAR(Clock::Game() - start, 2, 0.1);

  ASSERT_TRUE(player.Finish());
  EXPECT_TRUE(player.app.Shows("Extra reel: 3"));
  // The symbol on which it stopped is shown as part of the win.
  EXPECT_EQ(machine->exReel->GetMainSymbol(0)->GetVisual().visualType, SymbolVisualType::Hit);
}

}  // namespace
}  // namespace slots::s1007
