/*
 * Checks how machines 1069 and 1043 judge the same grids of stacked symbols. One table holds the
 * grids with the expected outcome for each machine, and ExpectStacks runs it for the given id
 * against the given column of expectations. Both ids run through the class of 1043, so the
 * difference comes from how 1069 is set up or overrides it.
 */
#include "slots/machines/1069/slot_machine_1069.h"

#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1069 {
namespace {

MACHINE_CASE(1069, .avoid = {"Unlock"})

// What a machine makes of a grid: "chance" for the super stack, "signal" for the good signal.
struct StackCase {
  std::array<int, 5> columns;  // the symbol that fills each; 0: mixed symbols
  std::string on1043, on1069;
};
// The machines part where the fifth reel matters: 8, 8, 7, 8, 8 gives 1069 its chance but 1043
// only the signal.
const StackCase kStackCases[] = {
    {{8, 8, 8, 0, 0}, "signal", ""},
    {{41, 41, 41, 0, 0}, "signal", ""},
    {{8, 8, 8, 8, 0}, "chance signal", "chance signal"},
    {{8, 8, 8, 8, 41}, "chance signal", "signal"},
    {{8, 8, 7, 8, 8}, "signal", "chance signal"},
    {{7, 8, 8, 8, 8}, "", ""},
    {{7, 41, 7, 41, 0}, "signal", "signal"},
    {{5, 5, 5, 5, 0}, "signal", ""},
    {{2, 2, 2, 2, 2}, "", "signal"},
};

void ExpectStacks(int id, std::string StackCase::* expected) {
  SlotRig<s1043::SlotMachine1043> rig(id);
  rig.Enter();
  // With a probability of 1 the signal depends on the grid alone.
  rig->goodSignalProbability = 1;
  for (const StackCase& each : kStackCases) {
    std::vector<int> syms;
    // The grid is built row by row. A mixed column gets the row number, so it reads 1, 2, 3 and
    // can't pass for a stack.
    for (int row = 1; row <= 3; ++row)
      for (int symbol : each.columns) syms.push_back(symbol == 0 ? row : symbol);
    rig->CheckSuperStackChance(syms);
    // HasGoodSignal takes no grid and relies on the call to CheckSuperStackChance before it.
    std::string found = std::string(rig->isSuperStackChance ? "chance " : "") +
                        (rig->HasGoodSignal() ? "signal" : "");
    EXPECT_EQ(found, each.*expected) << SlotMachineInfo::GetPrettySyms(syms, 5);
  }
}

TEST(Machine1069, JudgesStacksOverFiveReels) { ExpectStacks(1069, &StackCase::on1069); }
TEST(Machine1069, Machine1043JudgesThemOverFour) { ExpectStacks(1043, &StackCase::on1043); }

}  // namespace
}  // namespace slots::s1069
