/*
 * Covers the gauge, the map stages and the free spins of machine 1017. The gauge tests put a saved
 * state into the enter answer of a rig and so begin just before or just after a stage, while the
 * others let a simulated player reach the chests and the free spins through named deals. Several
 * checks look at what must be restored afterwards: auto spin, the gauge, the screen under the map
 * and the music.
 */
#include <gmock/gmock.h>

#include "engine/ui/input.h"
#include "engine/ui/text.h"
#include "slots/machines/1017/map_feature_popup_1017.h"
#include "slots/machines/1017/pick_bonus_1017.h"
#include "slots/machines/1017/slot_machine_1017.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1017 {
namespace {

MACHINE_CASE(1017, .avoid = {"bonusButton"})  // the map would cover the spin button

TEST(Machine1017, AFullGaugePausesAutoSpinUnlessThePlayerEndsItAndPlaysTheLastStage) {
  for (bool playerStops : {false, true}) {
    SlotRig<SlotMachine1017> rig(1017);
    // Goes in right behind the opening brace; the text ends with a comma because the other fields
    // follow it.
    rig.enter.insert(1, R"("extras":[19,0,119],)");
    rig.Enter();
    // The slider stands 10 ahead of the gauge, so 119 reads 129. Once full it runs 5 beyond the
    // end: 10 + 120 + 5 is 135.
    EXPECT_EQ(rig->bonusSlider->Value(), 10 + 119);
    // The 2 is an index into the four amounts behind it, 9000, 800, 300 and 100, and so names the
    // 300 that is also the earn.
    rig.answers = {R"({"earn":300,"syms":[12,1,1,1,1, 2,2,2,2,2, 3,3,3,3,3],
        "pays":[{"ori":300,"pay":300,"feature":1}],"extras":[0,1,0,0,0,0, 2, 9000,800,300,100]})"};
    rig->MachineUI->OnAutoCountButtonClick(-1);
    rig.RunUntil("BonusMaxState");
    EXPECT_FALSE(rig->autoSpin);
    rig.app.Run(2.5);
    EXPECT_EQ(rig->bonusSlider->Value(), 10 + 120 + 5);
    for (auto words : {"Map: stage 20 of 20", "Major 300 (3/3)", "Jackpot!"})
      ASSERT_TRUE(rig.app.Sees(words, 60));
    // Auto spin is already off during the pause, so this press has to cancel its return.
    if (playerStops) rig->MachineUI->OnAutoSpinButtonClick();
    rig.RunUntil("ResultEndState");
    EXPECT_EQ(rig->autoSpin, !playerStops);
    EXPECT_EQ(rig->bonusSlider->Value(), 0);
    EXPECT_EQ(rig.balance, 1000 - 100 + 300);
  }
}

TEST(Machine1017, EntersWithAnEmptyGaugeAfterAStage) {
  SlotRig<SlotMachine1017> rig(1017);
  rig.enter.insert(1, R"("extras":[3,2,0],)");
  rig.Enter();
  EXPECT_TRUE(rig.app.Shows("Gauge 0/120"));
}

TEST(Machine1017, TheChosenChestShowsTheWin) {
  MachinePlayer player(OptionsOf1017());
  ASSERT_TRUE(player.Enter());
  auto machine = player.Machine<SlotMachine1017>();
  Ref<PickBonusNormal1017> chests = machine->mapFeaturePopup->normalResultPopup;
  player.Begin("chests");
  ASSERT_TRUE(player.PlayUntil([&] { return chests->object->IsActive(); }));
  chests->OnClickedPickBtn(1);
  chests->OnClickedPickBtn(2);  // too late
  // Chest 1 was clicked first and shows the win of 8 bets; the 4 and the 12 go to the chests left
  // closed, 0 and 2.
  for (size_t i = 0; int bets : {4, 8, 12})
    EXPECT_EQ(chests->pickButtonText[i++]->text,
              StringUtils::ToGeneralKMB(bets * machine->GetCurrentTotalBet()));
  ASSERT_TRUE(player.Finish());

  // The map closes by its prompt as well as by a plain tap on the screen. The second round also
  // shows that it opens again after being closed.
  for (bool onPrompt : {true, false}) {
    player.app.Press("Map");
    player.app.Run(1);
    EXPECT_TRUE(player.app.Shows("Map: stage 2 of 20"));
    EXPECT_THAT(player.app.ScreenInWords(), testing::HasSubstr("Slot machine (behind)"));
    if (onPrompt)
      player.app.Press("Touch to close the map");
    else
      Input::Current().Tap({200, 400});
    player.app.Run(1);
    EXPECT_FALSE(player.app.Shows("Map: stage")) << onPrompt;
    EXPECT_THAT(player.app.ScreenInWords(),
                testing::Not(testing::HasSubstr("Slot machine (behind)")));
  }
}

TEST(Machine1017, WildsFillTheirReelsInFreeSpins) {
  MachinePlayer player(OptionsOf1017());
  ASSERT_TRUE(player.Enter());
  Ref<ReelGroup> reels = player.Machine()->reelGroup;
  player.Begin("free");
  ASSERT_TRUE(player.PlayUntil([&] { return player.Machine()->CurrentState == "HitNormalState"; }));
  // Columns 1 and 3 must show the id 11 in all three rows, and the other columns in none.
  for (int column = 0; column < 5; ++column)
    for (int row = 0; row < 3; ++row)
      EXPECT_EQ(reels->GetReel(column)->GetMainSymbol(row)->id == "11", column == 1 || column == 3);
  Ref<BaseReel> wild = reels->GetReel(1);
  // One symbol draws the whole filled reel: main symbol 0 leaves its looks to main symbol 2.
  EXPECT_EQ(wild->GetMainSymbol(0)->GetVisualDelegate(), wild->GetMainSymbol(2));
  EXPECT_TRUE(player.Finish());
  auto machine = player.Machine<SlotMachine1017>();
  EXPECT_TRUE(machine->normalBGM->IsInPlay() && !machine->freeBGM->IsInPlay());
}

}  // namespace
}  // namespace slots::s1017
