/*
 * Checks the gift of machine 1011, which the extras bring. In free spins they name a symbol that
 * the santa turns wild, cell after cell; in a regular spin they open a popup with gifts to pick
 * from, which holds up the result until it is closed.
 */
#include "slots/machines/1011/slot_machine_1011.h"

#include "engine/text/text.h"
#include "slots/machines/1011/pick_gift.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1011 {
namespace {

MACHINE_CASE(1011)

TEST(Machine1011, TheSantaTurnsTheGiftWildFromTheLeftAndFromBelowAlsoOnTheLastFreeSpin) {
  SlotRig<SlotMachine1011> rig(1011);
  rig.Enter();
  auto grid = [&] { return text::Join(VisibleSymbolIds(*rig->reelGroup), " "); };
  rig.answers = {
      R"({"free_start":true,"free_total":1,"free_remained":1,"extras":[6],"syms":[6,1,1,1,10, 2,2,6,2,2, 6,3,3,3,3]})",
      R"({"free_total":1,"free_remained":0,"extras":[6],"syms":[6,1,1,1,10, 2,2,6,2,2, 6,3,3,3,3]})"};
  rig->StartSpin();
  rig.RunUntil("ResultStartState");
  EXPECT_EQ(grid(), "6 1 1 1 10 2 2 6 2 2 6 3 3 3 3");  // not in the spin that wins the free spins

  rig.RunUntil("SpinEndState");
  EXPECT_TRUE(rig.app.Shows("Santa's gift: symbol 6"));
  // Symbol 6 lies at the top and the bottom of the first reel and in the middle of the third. The
  // cells turn 0.3 seconds apart: bottom left, top left, then the third reel.
  rig.app.Run(1.15);
  EXPECT_EQ(grid(), "6 1 1 1 10 2 2 6 2 2 9 3 3 3 3");
  rig.app.Run(0.3);
  EXPECT_EQ(grid(), "9 1 1 1 10 2 2 6 2 2 9 3 3 3 3");
  rig.app.Run(0.3);
  EXPECT_EQ(grid(), "9 1 1 1 10 2 2 9 2 2 9 3 3 3 3");
  rig.RunUntil("FreespinEndState");
  EXPECT_FALSE(rig.app.Shows("Pick a gift"));

  rig.RunUntil("IdleState");
  rig.answers = {R"({"extras":[6]})", R"({})"};
  rig->StartSpin();
  EXPECT_TRUE(rig.app.Sees("Pick a gift", 20));
  rig.RunUntil("IdleState");
  rig->StartSpin();
  rig.RunUntil("IdleState");
  EXPECT_FALSE(rig.app.Shows("Pick a gift"));  // an answer without extras brings none
}

TEST(Machine1011, ClosingTheGiftLetsTheResultGoOn) {
  MachinePlayer player({.id = 1011});
  ASSERT_TRUE(player.Enter());
  player.Begin("gift");
  ASSERT_TRUE(player.app.Sees("Pick a gift"));
  player.app.Press("Gift2");
  player.app.Run(3);
  EXPECT_TRUE(player.app.Shows(StringUtils::ToComma(5 * player.Game().TotalBet())));
  // The prize is five times the total bet. Picking it is not enough to move on; HitState follows
  // once it is collected.
  EXPECT_EQ(player.states.back(), "ResultStartState");
  player.app.Press("Collect");
  EXPECT_TRUE(player.app.Until([&] { return player.HasEntered("HitState"); }, 1));
  EXPECT_TRUE(player.Finish());
}

}  // namespace
}  // namespace slots::s1011
