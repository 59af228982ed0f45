/*
 * Checks the dolphins of machine 1009, which jump from cell to cell and leave wilds behind. Cells
 * are numbered row by row from the top left, five to a row. The extras hold sets of cells as bits:
 * first where the dolphins lie, then a path for each.
 */
#include "slots/machines/1009/slot_machine_1009.h"

#include "engine/text/text.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1009 {
namespace {

MACHINE_CASE(1009)

std::string Grid(SlotMachine& machine) {
  return text::Join(VisibleSymbolIds(*machine.reelGroup, true), " ");
}

TEST(Machine1009, DolphinsLeaveWildsOnTheirPaths) {
  struct Case {
    std::string_view what, extras, grid;
    double seconds;
  };
  // 65 is 1 + 64, cells 0 and 6, where the 11s lie. 8320 is 128 + 8192, cells 7 and 13; 384 is 128
  // + 256, cells 7 and 8; 1024 is cell 10. The second dolphin goes first, so cell 7 is already
  // wild when the first one's turn comes.
  const Case cases[] = {
      {"one extra is no feature", "65", "11 1 1 1 1 2 11 2 2 2 3 3 3 3 3", 0},
      // The second dolphin jumps 1, 1 and 2 reels; the first skips cell 7, and jumps 3 and 2.
      {"a wild is skipped", "65,8320,384", "10 1 1 1 1 2 10 10 10 2 3 3 3 10 3", 2.5 + 2.901 + 2.5},
      // The second jumps 4 reels off the grid; the first down its own reel, and 5 reels off.
      {"odd and missing paths", "65,1024", "10 1 1 1 1 2 10 2 2 2 10 3 3 3 3", 2.5 + 1.5 + 2.534},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.what);
    SlotRig<SlotMachine1009> rig(1009);
    rig.Enter();
    rig.Spin(Format(R"({"syms":[11,1,1,1,1, 2,11,2,2,2, 3,3,3,3,3],"extras":[{0}]})", each.extras),
             "SpinEndState");
    double start = Clock::Game();
    rig.RunUntil("ResultStartState");
    EXPECT_NEAR(Clock::Game() - start, each.seconds, 0.3);
    EXPECT_EQ(Grid(*rig.machine), each.grid);
    // The dolphins must be gone again before the result starts.
    EXPECT_TRUE(rig->object->GetComponentsInChildren<SpineObject>().empty());

    rig.RunUntil("IdleState");
    rig.Spin(R"({"syms":[11,1,1,1,1, 2,11,2,2,2, 3,3,3,3,3]})",
             "ResultStartState");  // without extras
    EXPECT_EQ(Grid(*rig.machine), "11 1 1 1 1 2 11 2 2 2 3 3 3 3 3");
  }
}

TEST(Machine1009, DolphinsStayInFreeSpinsUntilTheyJump) {
  MachinePlayer player({.id = 1009});
  ASSERT_TRUE(player.Enter());
  Ref<SlotMachine> machine = player.Machine();
  std::vector<size_t> stickies;  // at the start of each result
  machine->OnStateChange.Add([&](const std::string& state) {
    if (state != "ResultStartState") return;
    stickies.push_back(0);
    for (BaseReel& reel : machine->reelGroup->Reels()) stickies.back() += reel.stickySymbols.size();
  });
  ASSERT_TRUE(player.Play("free") && player.Play("lose"));
  // A dolphin is held at the third and the sixth result and is gone by the one after.
  EXPECT_EQ(stickies, (std::vector<size_t>{0, 0, 1, 0, 0, 1, 0}));
}

}  // namespace
}  // namespace slots::s1009
