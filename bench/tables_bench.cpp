/*
 * Times whole hands at five kinds of tables, and poker odds by themselves. Each case seats its
 * player and hands PlayHands a small function that presses the buttons; PlayHands owns the timed
 * loop, the check for missed reports and the count of hands. Seating is done before the loop and
 * is not timed.
 */
#include <benchmark/benchmark.h>

#include "app/hub/managers.h"
#include "app/popups/popup.h"
#include "tables/baccarat/baccarat_app.h"
#include "tables/blackjack/blackjack_app.h"
#include "tables/holdem/holdem_app.h"
#include "tables/poker/games/percent_calculator.h"
#include "tables/poker/poker_app.h"
#include "tables/taisai/taisai_app.h"

namespace client {
namespace {

// Plays whole hands with two computers, client and operator together. `act` is called before each
// frame, with a flag of its own that is false again when a hand begins.
void PlayHands(benchmark::State& state, TableApp& run, double frame, auto act) {
  // Must come after the player is seated; without a table the run ends as an error.
  const std::shared_ptr<practice::Table> table = run.Table();
  if (!table) return state.SkipWithError("the table was not reached");
  for (auto _ : state) {
    bool hasActed = false;
    // The table's count at the start is kept in hand, and frames run until the count differs. act
    // comes before the step, so a press can take effect in that same frame.
    for (int hand = table->handsPlayed; table->handsPlayed == hand; run.app->Step(frame))
      act(hasActed);
    // Cleared for each hand, or the log would grow with the run.
    run.log.clear();
  }
  if (table->missedReports > 0) state.SkipWithError("the client missed a report");
  state.SetItemsProcessed(state.iterations());
}

// The argument is the number of frames in a second of game time.
double FrameOf(const benchmark::State& state) { return 1.0 / static_cast<double>(state.range(0)); }

void BM_BaccaratHand(benchmark::State& state) {
  BaccaratApp run;
  if (!run.Sits()) return state.SkipWithError("the table was not reached");
  PlayHands(state, run, FrameOf(state), [](bool& hasBet) {
    // The order of the tests matters: while the bet is not on offer, the exchange is skipped and
    // the flag stays false for a later frame.
    if (BaccaratApp::Offers(baccarat::kBanker) && !std::exchange(hasBet, true))
      BaccaratApp::Root().OnButtonBet(baccarat::kBanker);
  });
}
BENCHMARK(BM_BaccaratHand)->Arg(60)->Arg(10)->Unit(benchmark::kMillisecond);

void BM_BlackjackHand(benchmark::State& state) {
  BlackjackApp run;
  if (!run.Sit()) return state.SkipWithError("the table was not reached");
  BlackjackGameSceneRoot& root = run.Root();
  // The bet needs the flag, as betting stays open for many frames. The stand has none and is
  // pressed in each frame in which it is the player's turn.
  PlayHands(state, run, FrameOf(state), [&](bool& hasBet) {
    if (root.IsBettingStart && !std::exchange(hasBet, true)) {
      root.MySeat()->OnClickMainBettingReq();
      root.OnClickStartBet();
    }
    if (root.IsMyTurn())
      root.handBettingRoot->GetHandBettingButton(blackjack::TBET_TYPE_STAND)->OnClick();
  });
}
BENCHMARK(BM_BlackjackHand)->Arg(60)->Arg(10)->Unit(benchmark::kMillisecond);

void BM_TaisaiHand(benchmark::State& state) {
  taisai::TaisaiApp run;
  if (!run.Sits()) return state.SkipWithError("the table was not reached");
  PlayHands(state, run, FrameOf(state), [](bool& hasBet) {
    // Leaves in two cases: bets are closed, which keeps the flag false, or the flag was already
    // true. The first open frame sets it and goes on to bet.
    if (!taisai::TaisaiApp::TakesBets() || std::exchange(hasBet, true)) return;
    // The point is chosen first and the bet completed after it.
    taisai::Board().GetBettingPoint(taisai::TBET_TYPE_Small)->OnClickBettingPoint();
    taisai::Board().OnClickBettingComplete();
  });
}
BENCHMARK(BM_TaisaiHand)->Arg(60)->Arg(10)->Unit(benchmark::kMillisecond);

void BM_HoldemHand(benchmark::State& state) {
  HoldemApp run;
  if (!run.Sit()) return state.SkipWithError("the table was not reached");
  // The flag here marks the refill of coins, which happens in the first frame of each hand; the
  // other calls are made in all frames.
  PlayHands(state, run, 0.25, [&](bool& hasMoney) {
    if (!std::exchange(hasMoney, true)) run.Me().account.coin = 100'000'000;
    Managers::Popup().ProcessBackButton();  // the notice of a new day would cover the buttons
    run.CheckOrCall();
  });
}
BENCHMARK(BM_HoldemHand)->Unit(benchmark::kMillisecond);

// The argument is the game and not a frame rate, so frames have a fixed length of a quarter
// second.
void BM_PokerHand(benchmark::State& state) {
  PokerApp run;
  if (!run.Enter(run.At(static_cast<int>(state.range(0)))))
    return state.SkipWithError("the table was not reached");
  PlayHands(state, run, 0.25, [&](bool& hasMoney) {
    // The refill follows the table's stake: at a stake of 100, both balances become 10,000,000.
    if (!std::exchange(hasMoney, true))
      run.Me().account.coin = run.Me().account.money = 100'000 * run.Dealer()->setup.channel.stake;
    run.PlayAlong();
  });
}
BENCHMARK(BM_PokerHand)
    ->Arg(GAME_CODE_POKER)
    ->Arg(GAME_CODE_NEWPOKER)
    ->Arg(GAME_CODE_BADUKI)
    ->Unit(benchmark::kMillisecond);

// Five cards to come of 45: 1,221,759 hands.
void BM_PokerOdds(benchmark::State& state) {
  for (auto _ : state) {
    // Built anew in each iteration, so no earlier result can be reused; DoNotOptimize keeps the
    // compiler from dropping the work.
    HandOdds odds({51, 50, 3}, {0, 1, 2, 20}, 1, 8);
    odds.StartScore();
    benchmark::DoNotOptimize(odds.percentGrade);
  }
}
BENCHMARK(BM_PokerOdds)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace client
