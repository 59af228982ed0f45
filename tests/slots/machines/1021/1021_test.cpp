/*
 * Tests the free spins of machine 1021 from both sides: on screen, where golden buffaloes turn
 * symbols into buffaloes and a series can be bought, and directly in the practice game that deals
 * the spins. The screen tests use an entered machine and wait for states or counts, since bets and
 * purchases take time to go through. The long test needs no screen and works out the wins again
 * from the symbols.
 */
#include "slots/machines/1021/slot_machine_1021.h"

#include "engine/text/text.h"
#include "practice/operator.h"
#include "practice/slots/slot_dealer.h"
#include "slots/framework/ui/buy_feature_ui.h"
#include "slots/host/slot_game_player.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1021 {
namespace {

MACHINE_CASE(1021)

using Machine1021Test = EnteredMachineTest<SlotMachine1021, 1021>;

TEST_F(Machine1021Test, EveryFourthGoldenBuffaloConvertsOneMoreKind) {
  // Asks for the index and the state together, because the result state comes up in each spin of
  // the series.
  auto reachResultOf = [&](int freeSpin) {
    return player.PlayUntil([&] {
      return player.Machine()->GetCurrentFreeSpinIndex() == freeSpin &&
             player.Machine()->CurrentState == "ResultEndState";
    });
  };
  auto middleRow = [&] {
    std::vector<std::string> ids = VisibleSymbolIds(*player.Machine()->reelGroup);
    // Takes the cells 5 to 8, the first four of the middle row.
    return text::Join({ids.begin() + 5, ids.begin() + 9}, " ");
  };

  player.Begin("free");
  ASSERT_TRUE(reachResultOf(1));
  EXPECT_TRUE(player.app.Shows("Golden buffaloes: 3 of 4, panels: 0 of 4"));
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Symbol 10 turns into buffaloes"); }));
  ASSERT_TRUE(reachResultOf(2));
  EXPECT_FALSE(player.app.Shows("turns into"));
  // One full panel turns 10 into 11, while the 9 stays until the second panel is full.
  EXPECT_EQ(middleRow(), "11 11 11 9");

  // Leaves in the middle of the series: the count of 5 must come back as one panel and 1 of 4, and
  // the next spins must go on from there.
  ASSERT_TRUE(player.Leave() && player.Enter());
  player.app.Run(0.2);
  EXPECT_TRUE(player.app.Shows("Golden buffaloes: 1 of 4, panels: 1 of 4"));
  ASSERT_TRUE(reachResultOf(3));
  EXPECT_EQ(middleRow(), "11 11 11 11");
}

TEST_F(Machine1021Test, FreeSpinsCanBeBought) {
  auto offer = machine->object->GetComponentInChildren<BuyFeatureUI>();
  auto chooseBet = [&](int index) {
    int64_t totalBet = machine->Info->GetTotalBet(index);
    machine->DispatchTotalBetRequest(totalBet);
    // The new bet isn't in force when the request returns, so the price and the buttons may be
    // read only after this wait.
    EXPECT_TRUE(player.app.Until([&] { return machine->GetCurrentTotalBet() == totalBet; }, 5));
    player.app.Run(0.5);
  };
  chooseBet(0);
  EXPECT_TRUE(offer->betUpButton->IsActive() && !offer->purchaseButton->IsActive());
  chooseBet(1);
  // Sent without waiting, so that the press below falls into the time when the bet is still
  // changing. No popup may open then.
  machine->DispatchTotalBetRequest(machine->Info->GetTotalBet(2));
  player.app.Press(offer->purchaseButton);  // at a price that is about to change
  player.app.Run(1);
  EXPECT_FALSE(World::Current().FindComponent<BuyFeaturePopup>());
  chooseBet(1);
  int64_t price = machine->Info->BuyFeaturePrice;
  int64_t before = machine->Info->coins;
  // Tries one coin too few, the exact price, which is enough, and last the old balance, which also
  // restores it for the check after the purchase.
  for (int64_t coins : {price - 1, price, before}) {
    machine->SetCoins(coins);
    offer->UpdateState();
    player.app.Run(0.5);
    EXPECT_EQ(offer->moreCoinButton->IsActive(), coins < price) << coins;
  }
  const std::string inChips =
      Format("({0} chips)", client::SlotGamePlayer::OnPopupPrice(price / 1000));
  EXPECT_TRUE(player.app.Shows(inChips));
  player.app.Press(offer->purchaseButton);
  player.app.Run(1);
  EXPECT_TRUE(player.app.Shows(inChips));
  player.app.Press(World::Current().FindComponent<BuyFeaturePopup>()->purchaseButton);
  ASSERT_TRUE(player.PlayUntil([&] { return machine->Info->IsFreespin; }));
  EXPECT_EQ(machine->Info->coins, before - price);
  // Waits until the series is well under way, so that the strips are those of the free spins and
  // not of the spin before.
  ASSERT_TRUE(player.PlayUntil([&] { return machine->Info->FreespinCurrentCount == 3; }));
  EXPECT_EQ(machine->reelGroup->GetReel(0)->reelStrip.Length(),
            std::ssize(text::Split(machine->Info->GetReelsAt(0)[0], ",")))
      << "the reels turn through other strips than those of these spins";
  ASSERT_TRUE(player.PlayUntil(
      [&] { return !machine->Info->IsFreespin && machine->CurrentState == "IdleState"; }));
  player.app.Run(0.5);
  EXPECT_TRUE(offer->purchaseButton->IsActive());
  EXPECT_TRUE(player.Finish());  // and the balance is the operator's
}

TEST_F(Machine1021Test, BoughtFreeSpinsPayWhatTheyShowAndTheirPriceOnAverage) {
  constexpr int kRounds = 1000;
  client::practice::SlotGame& game = client::practice::SlotDealer::Current().Game(
      client::practice::Operator::Current().Player("somebody"), 1021);
  int64_t won = 0;
  // A round deals one bought series and plays it to its end. The loop tests at the bottom, because
  // the first spin is what starts the feature.
  for (int round = 0; round < kRounds; ++round) {
    game.DealNext("bought");
    do {
      const SpinData spin = game.Spin();
      client::practice::ReelSet::Grid shown = spin.syms;  // with what turns into buffaloes
      // Four golden buffaloes fill a panel and the division drops the rest: 3 gives none, 5 gives
      // one, 8 gives two.
      const int64_t panels = spin.extras->at(0) / 4;
      for (int& symbol : shown)
        if (symbol == 12 || (panels > 0 && symbol == 10) || (panels > 1 && symbol == 9))
          symbol = 11;
      int64_t worth = 0;
      for (const Pay& pay : game.Reels().Wins(shown, game.TotalBet())) worth += pay.pay;
      ASSERT_EQ(spin.earn, worth) << testing::PrintToString(spin.syms);
      won += spin.earn;
    } while (game.IsInFeature());
  }
  // Compares the average win of a series, in total bets, with 80. The whole-number division drops
  // less than one bet over the 1000 rounds, which doesn't matter at a tolerance of 8.
  EXPECT_NEAR(static_cast<double>(won / game.TotalBet()) / kRounds, 80, 8);
}

TEST_F(Machine1021Test, TheScattersComeBackAfterTheFreeSpins) {
  ASSERT_TRUE(player.Play("stampede"));
  Ref<ReelGroup> reels = machine->reelGroup;
  // These are the cells of the scatters that won the series; the grid from before it has to be
  // back, not that of the last free spin.
  for (int cell : {0, 7, 14}) EXPECT_EQ(SymbolAtCell(*reels, cell)->id, "13");
  // The reels must also have returned to their resting place, give or take a rounding error.
  EXPECT_NEAR(reels->object->LocalPosition().Length(), 0, 0.01);
  EXPECT_FALSE(player.app.Shows("Golden buffaloes"));
  EXPECT_TRUE(machine->regularBGM->IsInPlay());
}

}  // namespace
}  // namespace slots::s1021
