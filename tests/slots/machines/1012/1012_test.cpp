/*
 * Checks the choice of free spins on machine 1012, from the popup to the answer and into free
 * mode.
 */
#include "slots/machines/1012/slot_machine_1012.h"

#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1012 {
namespace {

MACHINE_CASE(1012)

TEST(Machine1012Test, FreeSpinsAreChosen) {
  SlotRig<SlotMachine1012> rig(1012);
  int chosen = -1;
  rig->OnChoice.Add([&](int index) {
    chosen = index;
    // Takes the server's part and answers the choice at once, with the 8 free spins that are
    // checked at the end.
    rig->Choice(Answer<ChoiceData>(R"({"free_total":8,"choice":1})"));
  });
  rig.Enter();
  rig.Spin(R"({"earn":0,"free_choice":1})", "ChoiceStartState");
  ASSERT_TRUE(rig.app.Sees("8 free spins"));
  rig.app.Press("8 free spins");
  rig.RunUntil("IdleState");
  EXPECT_EQ(chosen, 1);
  EXPECT_EQ(rig->CurrentReelMode, ReelMode::Free);
  EXPECT_EQ(rig->GetTotalFreeSpins(), 8);
}

}  // namespace
}  // namespace slots::s1012
