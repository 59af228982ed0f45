/*
 * Follows the joined reels and the walking wilds of machine 1019 through named deals, on a machine
 * that the fixture has already entered. The joined reels are read from the ids of a column and
 * from the lines between the reels. The wilds are recorded by a listener at each stop, because
 * they have moved on by the time a deal is over.
 */
#include "slots/machines/1019/slot_machine_1019.h"

#include "engine/text/text.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1019 {
namespace {

MACHINE_CASE(1019)

using Machine1019Test = EnteredMachineTest<SlotMachine1019, 1019>;

TEST_F(Machine1019Test, ABlockLandsOnBigSymbolsAndPartsAgain) {
  auto column = [&](int reel) {
    std::string ids;
    // Counts 3 down to 0, because row 0 is at the bottom and the ids are wanted from the top.
    for (int row = 4; row-- > 0;)
      ids += machine->reelGroup->GetReel(reel)->GetMainSymbol(row)->id + " ";
    return ids;
  };
  auto lines = [&] {
    std::string shown;
    // A dot is a line that is switched off, between two joined reels: "||.||" joins the second and
    // the third.
    for (const Ref<DisplayToggle>& line : machine->reelLines) shown += line->IsOn() ? '|' : '.';
    return shown;
  };

  ASSERT_TRUE(player.Play("two"));
  EXPECT_EQ(column(1), "6 26 5 25 ");
  EXPECT_EQ(lines(), "||.||");

  player.Begin("three");
  // The lines go one after the other: this is the moment when reels 1 and 2 are joined and reel 3
  // isn't yet.
  ASSERT_TRUE(player.PlayUntil([&] { return lines() == "|.|||"; }));
  EXPECT_TRUE(player.app.Shows("The laser joins the reels 1 to 3"));
  ASSERT_TRUE(player.Finish());
  EXPECT_EQ(column(0), "38 7 7 37 ");
  EXPECT_EQ(lines(), "|..||");

  ASSERT_TRUE(player.Play("lose"));
  EXPECT_EQ(lines(), "|||||");
  EXPECT_EQ(text::Join(VisibleSymbolIds(*machine->reelGroup), ","),
            LudraExtensions::ToEachString(player.Game().LastSpin().syms));
}

TEST_F(Machine1019Test, WildsWalkToTheLeftAndNewOnesStickAfterTheResult) {
  Ref<ReelGroup> reels = machine->reelGroup;
  std::vector<std::string> sticky;  // the cells, whenever the reels have stopped
  machine->OnStateChange.Add([&](const std::string& state) {
    // The listener must be added before the deal, or the first stops would be missed.
    if (state != "SpinEndState") return;
    sticky.emplace_back();
    // A cell counts as sticky when the two lookups return different symbols, that is when
    // something lies over the reel's own symbol.
    for (int cell = 0; cell < 20; ++cell)
      if (SymbolAtCell(*reels, cell, true) != SymbolAtCell(*reels, cell))
        sticky.back() += Format("{0} ", cell);
  });
  ASSERT_TRUE(player.Play("free"));
  EXPECT_FALSE(player.app.Shows("10f"));
  ASSERT_TRUE(player.Play("lose"));
  // With five cells to a row, 6 and 18 walk to 5 and 17. Then 5 leaves at the left edge, 17 goes
  // to 16 and a new wild appears on 3; last come 2 and 15. The empty ends are the spin that won
  // and the losing one.
  EXPECT_EQ(sticky, (std::vector<std::string>{"", "6 18 ", "5 17 ", "3 16 ", "2 15 ", ""}));
}

}  // namespace
}  // namespace slots::s1019
