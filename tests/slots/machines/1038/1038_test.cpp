/*
 * Handwritten answers are fed to machine 1038 to check the middle reel's wilds, the statue's
 * multiplier and the wheel bonus. Harbour enters, plays one answer and stops at ResultStartState,
 * so a test can look at the result before its presentation and then run on to later states.
 * Balances are compared at the end, when the wins have been added.
 */
#include "slots/machines/1038/slot_machine_1038.h"

#include "slots/machines/1038/displays_1038.h"
#include "slots/machines/1038/statue_1038.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1038 {
namespace {

MACHINE_CASE(1038)

// Plays an answer whose middle reel shows these ids from the top.
struct Harbour : SlotRig<SlotMachine1038> {
  Harbour(std::array<int, 5> middle, std::string_view rest) : SlotRig(1038) {
    Enter();
    std::string syms;
    // Each of the five rows gets its id on the third of five reels; the comma after the last row
    // is then removed.
    for (int id : middle) syms += Format("1,2,{0},3,4,", id);
    syms.pop_back();
    Spin(Format(R"({"syms":[{0}],{1}})", syms, rest), "ResultStartState");
  }
};

TEST(Machine1038, NudgesFillTheMiddleReelAndSetTheStatuesMultiplier) {
  struct Case {
    std::array<int, 5> middle;
    const char* rest;
    int multiplier, wilds;
  };
  // The second extra plus one is the multiplier, so 2 gives 3 and 4 gives 5; a huge value stays at
  // 5, and 0 brings neither nudge nor statue. On a reel that is already full it comes from the
  // pay, 10 here, and without a pay there is none.
  for (Case c : {Case{{13, 13, 13, 5, 6}, R"("extras":[-1,2])", 3, 5},
                 {{5, 6, 5, 6, 13}, R"("extras":[1,4])", 5, 5},
                 {{5, 6, 5, 6, 13}, R"("extras":[1,2000000000])", 5, 5},
                 {{5, 6, 5, 6, 13}, R"("extras":[1,0])", 0, 1},
                 {{13, 13, 13, 13, 13}, R"("pays":[{"line":1,"pay":10}])", 10, 5},
                 {{13, 13, 13, 13, 13}, R"("pays":[])", 0, 5}}) {
    SCOPED_TRACE(c.rest);
    Harbour rig(c.middle, c.rest);
    EXPECT_EQ(rig->reelGroupHelper->GetCountBySymbolID("13"), c.wilds);
    EXPECT_EQ(rig->sol->IsActivated(), c.multiplier > 0);
    if (c.multiplier > 0) EXPECT_TRUE(rig.app.Shows(Format("wild x{0}", c.multiplier)));
    rig.RunUntil("IdleState");
    rig->StartSpin();
    rig.RunUntil("SpinStartState");
    EXPECT_FALSE(rig->reelGroup->GetReel(2)->GetMainSymbol(0)->GetVisualDelegate());
  }
}

TEST(Machine1038, TheStatueComesUnlitEachTime) {
  MachinePlayer player({.id = 1038});
  ASSERT_TRUE(player.Enter());
  Ref<StatueOfLiberty1038> statue = player.Machine<SlotMachine1038>()->sol;
  // Two wins in a row, because a lit look left by the first would show at the start of the second.
  for (int win = 1; win <= 2; ++win) {
    player.Begin("nudge");
    ASSERT_TRUE(player.PlayUntil(
        [&] { return player.Machine()->CurrentState == SlotMachineState::RESULT_START; }));
    EXPECT_NE(statue->DelegateSymbol()->GetVisual().visualType, SymbolVisualType::Hit) << win;
    ASSERT_TRUE(player.Finish());
  }
}

TEST(Machine1038, LevelUpsCostNoSpinAndJackpotsAddNoMultiple) {
  Harbour rig({1, 2, 3, 4, 5}, R"("extras":[3,7,4,1,0],"earn":3300,"pays":[
      {"feature":1,"pay":800},{"feature":1,"pay":2000,"jp":3},{"feature":1,"pay":500}])");
  EXPECT_EQ(rig->wheelSpinCount, 3);
  std::vector<int> levels;
  for (const WheelSpinData& spin : rig->wheelSpinDatas) levels.push_back(spin.level);
  // Five turns of the wheel are stored, yet three count as spins, one for each pay; the other two
  // are level-ups.
  EXPECT_EQ(levels, (std::vector{1, 2, 2, 3, 2}));
  for (const char* words : {"Minor jackpot!", "Last spin"}) ASSERT_TRUE(rig.app.Sees(words, 120));
  ASSERT_TRUE(rig.app.Until([&] { return rig.states.back() == "WheelEndState"; }, 120));
  EXPECT_EQ(rig->hud->CurrentWheelScore, 3300);
  // 800 + 500 = 1300 is 13 times a bet of 100; the jackpot's 2000 is in the score but not in here.
  EXPECT_EQ(rig->hud->CurrentMultiplier, 13);
  rig.RunUntil("IdleState");
  EXPECT_EQ(rig.balance, 900 + 3300);
}

TEST(Machine1038, AWheelAnswerWithOddStopsAndTooFewPaysIsStillPaid) {
  Harbour rig({1, 2, 3, 4, 5}, R"("extras":[99,3,1],"earn":200,"pays":[{"feature":1,"pay":200}])");
  EXPECT_EQ(rig->wheelSpinCount, 1);
  ASSERT_TRUE(rig.app.Until([&] { return rig.states.back() == "IdleState"; }, 120));
  EXPECT_EQ(rig.balance, 1100);
}

}  // namespace
}  // namespace slots::s1038
