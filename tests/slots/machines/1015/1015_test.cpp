/*
 * Gives machine 1015 scripted spins and checks the reels while a feature or a win is on show. Both
 * tests run their cases on one rig, so a case also fails if the spin before it left something
 * behind.
 */
#include "slots/machines/1015/slot_machine_1015.h"

#include "engine/text/text.h"
#include "slots/machines/1015/effects.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1015 {
namespace {

MACHINE_CASE(1015)

TEST(Machine1015, ClonesShowTheSourceReelForOneSpin) {
  struct Case {
    std::string_view extras, frame, topRow;
  };
  // The first extra is the source and the others are its copies: 3,1,5 puts the 3 of the third
  // reel on reels 1 and 5. In 4,9,4,0,2 the second 4, the 9 and the 0 change nothing, which leaves
  // reel 2 as the one copy.
  const Case cases[] = {{"3,1,5", "Cloned reels: 1 3 5", "3 2 3 4 3"},
                        {"3", "", "1 2 3 4 1"},
                        {"4,9,4,0,2", "Cloned reels: 2 4", "1 4 3 4 1"}};
  SlotRig<SlotMachine1015> rig(1015);
  rig.Enter();
  for (const Case& each : cases) {
    SCOPED_TRACE(each.extras);
    rig.Spin(Format(R"({"extras":[{0}],"syms":[1,2,3,4,1, 2,3,4,5,2, 3,4,5,6,3]})", each.extras),
             "SpinStopState");
    rig.app.Run(0.6);
    // With no frame text expected, the check turns round: nothing with "Cloned" may show.
    EXPECT_EQ(rig.app.Shows(each.frame.empty() ? "Cloned" : each.frame), !each.frame.empty());
    rig.RunUntil("IdleState");
    std::vector<std::string> ids = VisibleSymbolIds(*rig->reelGroup);
    ids.resize(5);
    EXPECT_EQ(text::Join(ids, " "), each.topRow);
    EXPECT_FALSE(rig->reelGroup->IsReelSet(0) || rig->reelGroup->IsReelSet(1));
  }
}

TEST(Machine1015, WinningSymbolsGetDotsButNotInABigWin) {
  SlotRig<SlotMachine1015> rig(1015);
  rig.Enter();
  // The mask 992 is 32+64+128+256+512, five bits, hence five animators for the small pay.
  for (auto [pay, dots] : {std::pair{100, 5u}, {5000, 0u}}) {
    rig.Spin(Format(R"({"earn":{0},"pays":[{"line":1,"pos":992,"pay":{0}}]})", pay), "HitState");
    rig.app.Run(1);
    EXPECT_EQ(rig->reelGroup->object->GetComponentsInChildren<Animator>().size(), dots);
    rig.RunUntil("IdleState");
  }
}

}  // namespace
}  // namespace slots::s1015
