/*
 * Follows the sticky wilds of machine 1004 through its free spins: they grow in number, outlast
 * leaving and entering the machine, and are gone when the free spins are over. Stickies writes
 * them as reel/row:symbol, so one string compares the whole grid.
 */
#include "slots/machines/1004/slot_machine_1004.h"

#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1004 {
namespace {

MACHINE_CASE(1004)

std::string Stickies(ReelGroup& reels) {
  std::string shown;
  for (SymbolPosition cell : CellsFromBottom(reels))
    if (reels.GetReel(cell.reelIndex)->IsStickyMainSymbol(cell.mainIndex))
      shown +=
          Format("{0}/{1}:{2} ", cell.reelIndex, cell.mainIndex, SymbolIn(reels, cell, true)->id);
  return shown;
}

TEST(Machine1004, ScattersStayAsWildsUntilTheFreeSpinsEnd) {
  MachinePlayer player({.id = 1004});
  ASSERT_TRUE(player.Enter());
  auto reach = [&](int freeSpin, std::string_view state) {
    return player.PlayUntil([&] {
      return player.Machine()->GetCurrentFreeSpinIndex() == freeSpin &&
             player.Machine()->CurrentState == state;
    });
  };
  // Asked anew on each call, since the test leaves and enters the machine in between.
  auto reels = [&]() -> ReelGroup& { return *player.Machine()->reelGroup; };

  player.Begin("free");
  ASSERT_TRUE(reach(2, "SpinEndState"));
  EXPECT_EQ(Stickies(reels()), "0/2:11 2/1:11 4/0:11 ");
  // Cell 3 is the top of the fourth reel, written 3/2 by Stickies: still a plain 9 here, a sticky
  // 12 by the end of the result.
  EXPECT_EQ(SymbolAtCell(reels(), 3)->id, "9");
  EXPECT_FALSE(SymbolAtCell(reels(), 0)->isWild);  // a filler under the sticky one

  const std::string five = "0/2:11 1/1:12 2/1:11 3/2:12 4/0:11 ";
  ASSERT_TRUE(reach(2, "ResultEndState"));
  EXPECT_EQ(Stickies(reels()), five);
  ASSERT_TRUE(player.Leave() && player.Enter());
  ASSERT_TRUE(reach(3, "SpinEndState"));
  EXPECT_EQ(player.Machine<SlotMachine1004>()->reelEffect->type, ReelEffectType::NONE);
  EXPECT_EQ(Stickies(reels()), five);

  ASSERT_TRUE(player.Finish());
  EXPECT_EQ(Stickies(reels()), "");
}

}  // namespace
}  // namespace slots::s1004
