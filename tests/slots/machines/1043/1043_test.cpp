/*
 * Covers machine 1043: the piggies collected on the base reels, the link game with its running win
 * value, and the locked jackpots. The rig tests write the server's answers by hand and must
 * complete the entry text before calling Enter. The tests at the end use a simulated player and
 * find their moments by the texts on the screen. Grids are listed row by row with five cells to a
 * row, and a link game has one reel for each cell.
 */
#include "engine/ui/text.h"
#include "slots/machines/1043/link_feature_1043.h"
#include "slots/machines/1043/slot_machine_1043.h"
#include "slots/machines/1043/slot_ui_1043.h"
#include "slots/machines/support/machine_case.h"
#include "slots/machines/support/odd_extras.h"

namespace slots::s1043 {
namespace {

MACHINE_CASE(1043, .avoid = {"Unlock"})

class Machine1043Test : public testing::Test {
 protected:
  SlotRig<SlotMachine1043> rig{1043};

  // Runs before each test body, which may still add fields of its own, since entering is left to
  // the test. The order matters: both texts are used when the rig enters.
  Machine1043Test() {
    rig.bet = R"({"bet":100,"progs":[50000,40000,30000,20000,10000]})";
    rig.enter.insert(1, R"("benefit_ranges":[1,1,2,2],)");
  }
  // Looks through the states recorded so far, so a state that has already passed counts as well.
  bool Entered(std::string_view state) { return std::ranges::count(rig.states, state) > 0; }
  float StopInterval(int cell) { return rig->linkFeature->linkReelGroup->GetStopInterval(cell); }
};

TEST_F(Machine1043Test, CollectPayComesBeforeDirectJackpotAndHoldsTheWonAmountUntilItsPopup) {
  rig.Enter();
  // The first fifteen extras belong to the cells: the piggies in cells 0 and 5 carry 12345 and
  // 500. The two pays, 655 and 12345, add up to the 13000 earned.
  rig.Spin(R"({"earn":13000,"progs":[50000,40000,30000,20000,10000],
      "syms":[24,1,2,3,4, 24,2,3,4,9, 2,3,4,5,6],"extras":[12345,0,0,0,0,500,0,0,0,0,0,0,0,0,0,0,1],
      "pays":[{"pay":655,"feature":2},{"pay":12345,"feature":1}]})",
           "BaseCollectState");
  // While the win is pending the jackpot shows the amount won, not the 10000 it has been reset to
  // in progs. That figure may appear only after the popup.
  EXPECT_EQ(rig->slotUI->GetWinjackpotCoins(4), 12345);
  Ref<Text> amount = rig->slotUI->jackpotPopupCoinTexts[3];
  EXPECT_TRUE(rig.app.Until([&] { return amount->text == "12,345"; }));
  rig.RunUntil("IdleState");
  EXPECT_EQ(rig->slotUI->GetWinjackpotCoins(4), 10000);
  EXPECT_EQ(amount->text, "500");  // each popup shows what its own piggy pays
  EXPECT_FALSE(Entered("BaseJackpotState") || Entered("ResultStartState"));
  EXPECT_EQ(rig->Info->SpinResult.GetFeatureWinInfo(1)->paylineHitLength, 3);
  EXPECT_EQ(rig.balance, 1000 - 100 + 13000);
  PlayWithExtras(rig, "24,1,2,3,4, 1,2,3,4,9, 2,3,4,5,6", "7");
}

TEST_F(Machine1043Test, ResumedGameRebuildsItsCountersAndFullColumnsPassTheirTimeOn) {
  // Columns 0 and 2 are full. The two 13s count 10 each and the three 14s count 20 each, which
  // gives the 80 that the 12 in cell 6 must show as well.
  rig.enter.insert(1, R"("link_respin":2,"link_respin_cnt":3,
      "syms":[13,1,14,2,3, 13,12,14,2,3, 23,1,14,2,3],)");
  // Lengthens the last list of the entry text by ten empty strips, so that its five become
  // fifteen, one for each cell of the link game.
  rig.enter.insert(rig.enter.rfind(']'), R"(,"","","","","","","","","","")");
  rig.Enter();
  EXPECT_EQ(rig->slotUI->nextWinValue, 2 * 10 + 3 * 20);
  EXPECT_EQ(rig->linkFeature->linkReelGroup->GetReel(6)->GetMainSymbol(0, true)->Value(), "80");
  // Only free cells are listed, column by column. Cell 6 is held, so column 1 has just 1 and 11,
  // and the full columns have none.
  EXPECT_EQ(rig->linkFeature->spinOrderList, (std::vector{1, 11, 3, 8, 13, 4, 9, 14}));
  EXPECT_FLOAT_EQ(StopInterval(1), 1.45f);
  EXPECT_FLOAT_EQ(StopInterval(3), 0.9f);
  EXPECT_FLOAT_EQ(StopInterval(4), 0.45f);

  ASSERT_TRUE(rig.app.Until([&] { return rig->CurrentState == "SpinStartState"; }));
  // Hands the answer to the running spin directly. With one respin left afterwards, the interval
  // of cell 1 must grow from 1.45 to 2.
  rig->StopSpin(Answer<SpinData>(
      R"({"link_respin":1,"link_respin_cnt":4,"syms":[13,1,14,2,3, 13,12,14,2,3, 23,1,14,2,3]})"));
  rig.RunUntil("SpinStartState");
  EXPECT_FLOAT_EQ(StopInterval(1), 2) << "the last respin";
}

TEST_F(Machine1043Test, ResultCountsACellThatHoldsNoPiggyAndSurvivesTooFewExtras) {
  rig.Enter();
  std::string syms = R"("syms":[13,13,13,1,2, 13,13,13,2,3, 1,2,3,4,5]})";
  // The last answer has four extras instead of fifteen. The 40 belongs to cell 3, which holds a
  // plain 1 and no piggy, yet the result must count it: 60 + 40 = 100.
  rig.answers = {
      R"({"link_respin":1,"next_reels":["","","","","","","","","","","","","","",""],)" + syms,
      R"({"link_respin":0,"link_respin_cnt":1,"earn":100,"extras":[60,0,0,40],
          "pays":[{"pay":100,"jp":-1,"feature":3}],
          "next_reels":["1,2,3","1,2,3","1,2,3","1,2,3","1,2,3"],)" +
          syms};
  rig->StartSpin();
  ASSERT_TRUE(rig.app.Until([&] { return Entered("LinkRespinEndState"); }, 300));
  rig.RunUntil("IdleState");
  EXPECT_EQ(GetNumber(rig->linkFeature->resultWinText), 100);
  EXPECT_EQ(rig.balance, 1000);
}

TEST_F(Machine1043Test, IntroWaitsForTheHoldButton) {
  rig.Enter();
  rig->holdType = HoldType::On;
  rig.Spin(R"({"link_respin":3,"syms":[13,13,13,1,2, 13,13,13,2,3, 1,2,3,4,5],
      "next_reels":["1,13","","","","","","","","","","","","","",""]})",
           "LinkRespinStartState");
  // However long the wait, the intro must not move on by itself: the mode is still Regular until
  // the button is clicked. After that the six piggies count 10 each, hence 60.
  rig.app.Run(20);
  ASSERT_TRUE(rig->holdButton->object->IsActive());
  EXPECT_EQ(rig->CurrentReelMode, ReelMode::Regular);
  rig->holdButton->onClick();
  rig.RunUntil("ResultEndState");
  EXPECT_EQ(rig->CurrentReelMode, ReelMode::LinkRespin);
  EXPECT_EQ(rig->slotUI->nextWinValue, 60);
}

TEST_F(Machine1043Test, TapOnALockedJackpotAsksForItsLowestBetUnlessTheReelsSpin) {
  rig.Enter();
  std::vector<int64_t> asked;
  rig->OnTotalBetRequest.Add([&](int64_t bet) { asked.push_back(bet); });
  // Of these four taps only two ask for a bet, first 200 and then 500. The tap on grade 4 during
  // the spin must add no third request.
  for (int grade : {0, 1, 4, 5}) rig->slotUI->OnJackpotButtonClicked(grade);
  rig->StartSpin();
  rig.app.Run(0.5);
  rig->slotUI->OnJackpotButtonClicked(4);
  EXPECT_EQ(asked, (std::vector<int64_t>{200, 500}));
}

TEST(Machine1043, GoldPiggyTakesTheValuesSoFarAndTheResultAddsUpTheCells) {
  MachinePlayer player({.id = 1043, .avoid = {"Unlock"}});
  ASSERT_TRUE(player.Enter());
  player.Begin("link");
  // The text gives the symbol's id and its value: the 12 has taken 190.
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("12:190"); }));
  EXPECT_TRUE(player.app.Shows("Respins left: 3"));
  ASSERT_TRUE(player.Finish());
  auto machine = player.Machine<SlotMachine1043>();
  EXPECT_EQ(GetNumber(machine->linkFeature->resultWinText), machine->Info->TotalWinCoins);
}

TEST(Machine1043, OnlyLockedJackpotsOfferToBeUnlocked) {
  MachinePlayer player({.id = 1043});
  ASSERT_TRUE(player.Enter());
  // Grade 2 is among the three open jackpots, so this tap leads to the general notice. Offers to
  // unlock may then appear for the other two alone.
  player.Machine<SlotMachine1043>()->slotUI->OnJackpotButtonClicked(2);
  ASSERT_TRUE(player.app.Sees("Jackpots unlocked: 3 of 5"));
  player.app.Run(1);
  EXPECT_FALSE(player.app.Shows("Unlock minor") || player.app.Shows("Unlock major"));
  EXPECT_TRUE(player.app.Shows("Unlock mega") && player.app.Shows("Unlock grand"));
}

TEST(Machine1043, GoodSignalOfAStartWithEightPiggiesForcesTheStop) {
  MachinePlayer player({.id = 1043, .avoid = {"Unlock"}});
  ASSERT_TRUE(player.Enter());
  auto machine = player.Machine<SlotMachine1043>();
  // Makes the signal certain; it has to be set before the spin begins. ignoreInterval, checked
  // after the message, shows that the reels no longer wait for one another.
  machine->goodSignalProbability = 1;
  player.Begin("full");
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Something good is coming!"); }));
  ASSERT_TRUE(player.PlayUntil([&] { return machine->reelGroup->ignoreInterval; }));
  EXPECT_TRUE(player.Finish());
}

}  // namespace
}  // namespace slots::s1043
