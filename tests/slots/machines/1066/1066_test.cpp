/*
 * Feeds machine 1066 with handwritten answers and checks its pots, hit zone, sticky bear and the
 * texts that tell of them. Each test builds a Bears rig from the fields of the enter answer and,
 * where it spins, a queue of spin answers. It then runs to a named state and reads the machine
 * there. Positions in the extras count from 1 with 0 for none, while the machine's own positions
 * count from 0.
 */
#include "slots/machines/1066/slot_machine_1066.h"

#include "slots/machines/1066/displays_1066.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1066 {
namespace {

MACHINE_CASE(1066)

struct Bears : SlotRig<SlotMachine1066> {
  // Both the queue and the enter answer must be in place before Enter(), which reads the latter.
  // The nine equal strips give each cell of the 3 by 3 grid its own reel.
  explicit Bears(std::string_view fields, std::deque<std::string> next = {}) : SlotRig(1066) {
    answers = std::move(next);
    std::vector<std::string> strips(9, R"("1,2,3,11")");
    enter = Format(R"({"slotid":"1066","bets":[100],"paylines":[56],"reels":[{0}],{1}})",
                   LudraExtensions::ToEachString(strips), fields);
    Enter();
  }
};

TEST(Machine1066, APotRisesWithItsLastBeadUnlessItIsReserved) {
  // The reserved pot goes into index 4 of the extras. The beads of the nine cells start at index
  // 13 as bits, 1 for purple and 4 for blue, so indexes 14 and 19 put purple on the cells 1 and 6,
  // and index 16 puts blue on 3.
  for (int reserved : {NONE, PURPLE_POT}) {
    // Purple beads on the cells 1 and 6, and blue ones on 3.
    Bears rig(R"("respin":1,"extras":[1,1,1])",
              {Format(R"({"syms":[1,11,2,11,3,1,11,2,3],"respin":1,
                              "extras":[2,5,2,0,{0},0,0,0,0,0,0,0,0,0,1,0,4,0,0,1,0,0]})",
                      reserved)});
    // A limit of -1 lies below anything that can be drawn, whereas 0 could still hit in a draw
    // that includes its limit.
    rig->upgradePotPercent = -1;
    rig.RunUntil("ResultEndState");
    // Reels stop column by column, so cell 6 in the first column comes before cell 1 in the
    // second. The trail from cell 1 is the last.
    EXPECT_TRUE(rig->IsLastTrail(PURPLE_POT, 1));
    EXPECT_FALSE(rig->IsLastTrail(PURPLE_POT, 6));
    EXPECT_EQ(rig->purplePotStep, reserved ? 1 : 2);
    // The answer says 5 for green, yet the pot stays at 1, since only an arriving bead makes it
    // take the new step.
    EXPECT_EQ(rig->greenPotStep, 1);  // no bead of its colour came
    EXPECT_EQ(rig->bluePotStep, 2);
  }
}

TEST(Machine1066, ComingBackToABonusRestoresItsFeaturesAndHoldsTheirReels) {
  Bears rig(R"("free_total":5,"free_remained":2,"respin":1,"extras":[0,0,0,5,0,0,3,7,40,0,90])");
  EXPECT_EQ(std::ranges::count(rig.states, "ResultEndState"), 1);
  EXPECT_EQ(rig->potType, BLUE_PURPLE_POT);
  EXPECT_EQ(rig->hitZone->hitZonePos, 2);
  EXPECT_EQ(GetNumber(rig->respinWinPanel->winCoinText), 40);
  ASSERT_TRUE(rig.app.Until([&] { return !rig->spinOrderList.empty(); }));
  // The full order is 0, 3, 6, 1, 4, 7, 2, 5, 8. Reels 4 and 6 are missing because they hold their
  // symbols.
  EXPECT_EQ(rig->spinOrderList, (std::vector{0, 3, 1, 7, 2, 5, 8}));
  EXPECT_EQ(rig->reelGroup->GetReel(4)->GetMainSymbol(0)->id, "12");
  EXPECT_EQ(rig->reelGroup->GetReel(6)->GetMainSymbol(0)->id, "13");
  // The 40 already won is shown but not paid again on entering.
  EXPECT_EQ(rig.balance, 1000);
}

TEST(Machine1066, TheBearInTheHitZoneShowsItsPayOnlyWhenItHasOne) {
  auto spin = [](int remained, std::string_view rest) {
    return Format(R"({"syms":[1,2,11,1,2,3,1,2,3],"free_total":5,"free_remained":{0},{1}})",
                  remained, rest);
  };
  // Index 6 puts the hit zone on cell 3, where both grids have a bear. Both answers carry 300 at
  // index 10, but only the first has an entry in pays, and only that one may be told. Its 5 at
  // index 15 is purple plus blue for that bear.
  Bears rig(
      R"("free_total":5,"free_remained":3,"extras":[0,0,0,1,0,0,3])",
      {spin(2, R"("pays":[{"feature":1,"pay":300}],"extras":[0,0,0,1,0,0,3,0,0,0,300,0,0,0,0,5])"),
       spin(1, R"("extras":[0,0,0,1,0,0,3,0,0,0,300])")});
  rig.RunUntil("HitState");
  EXPECT_TRUE(rig.app.Shows("The bear in the hit zone pays 300"));
  EXPECT_TRUE(rig.app.Shows("A bear brings beads: purple, blue"));
  rig.RunUntil("SpinEndState");
  rig.RunUntil("ResultEndState");
  EXPECT_FALSE(rig.app.Shows("The bear in the hit zone pays"));
  EXPECT_FALSE(rig.app.Shows("A bear brings beads"));
}

TEST(Machine1066, TheLastFreeSpinStillTellsItsBonus) {
  // The answer has no remaining spins and its bonus type is already 0, so the text has to come
  // from what the machine knew before the spin.
  Bears rig(R"("free_total":5,"free_remained":1,"extras":[0,0,0,5,0,0,3,7])",
            {R"({"syms":[1,2,3,1,2,3,13,2,3],"free_total":5,"extras":[0,0,0,0,0,0,3,7]})"});
  rig.RunUntil("SpinEndState");
  EXPECT_TRUE(rig.app.Shows("hit zone on cell 3") && rig.app.Shows("sticky bear on cell 7"));
  rig.RunUntil("IdleState");
  EXPECT_FALSE(rig.app.Shows("Pot bonus"));
}

TEST(Machine1066, AReservedPotIsEmptyOnceItHasFired) {
  Bears rig(R"("extras":[4,0,0])",
            {R"({"syms":[1,2,3,1,2,3,1,2,3],"free_start":true,"free_total":3,"free_remained":3,
                 "extras":[0,0,0,1,0,1,3]})"});
  EXPECT_TRUE(rig.app.Shows("purple 4"));
  rig->StartSpin();
  rig.RunUntil("ResultEndState");
  EXPECT_TRUE(rig.app.Shows("purple 0"));
}

TEST(Machine1066, AStickyBearThatIsStillLeavingSparesTheNextOne) {
  Bears rig(R"("extras":[0,0,0])");
  Ref<StickyBear1066> sticky = rig->stickyBear;
  // The three routines start without a frame between them, so the removal of the first bear is
  // still under way when the second is made. It must not take the new one along. Position 7
  // becomes reel 6.
  sticky->StartRoutine(sticky->MakeStickyBear(7));
  sticky->StartRoutine(sticky->EndFeatrue());
  sticky->StartRoutine(sticky->MakeStickyBear(7));
  rig.app.Run(2);
  EXPECT_EQ(sticky->stickyBearPos, 6);
  EXPECT_EQ(rig->reelGroup->GetReel(6)->GetMainSymbol(0)->id, "13");
}

TEST(Machine1066, ABonusWithoutAWinGivesUpItsStickyBear) {
  Bears rig(R"("free_total":5,"free_remained":1,"extras":[0,0,0,4,0,0,0,7])",
            {R"({"syms":[1,2,3,1,2,3,13,2,3],"free_total":5,"extras":[0,0,0,0,0,0,0,7]})"});
  rig.RunUntil("FreespinEndState");
  // The sticky symbol 13 has to turn back into the plain bear 11, and this may take some frames
  // after the state is entered.
  EXPECT_TRUE(rig.app.Until([&] { return rig->reelGroup->GetReel(6)->ContainsMainSymbol("11"); }));
}

}  // namespace
}  // namespace slots::s1066
