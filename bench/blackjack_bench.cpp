/*
 * Plays blackjack through the client's own buttons while a practice table deals. A timed iteration
 * lasts until the table's handsPlayed changes; in it the client bets once and answers its turns
 * with a stand.
 */
#include <benchmark/benchmark.h>

#include "tables/blackjack/blackjack_app.h"

namespace client {
namespace {

// Whole hands with two computers, client and operator, at so many frames a second of game time.
void BM_BlackjackHand(benchmark::State& state) {
  BlackjackApp run;
  if (!run.Sit()) return state.SkipWithError("the table was not reached");
  std::shared_ptr<practice::Table> table = run.Table();
  BlackjackGameSceneRoot& root = run.Root();
  const double frame = 1.0 / static_cast<double>(state.range(0));
  for (auto _ : state) {
    bool hasBet = false;
    for (int hand = table->handsPlayed; table->handsPlayed == hand; run.app->Step(frame)) {
      // The exchange is reached only once betting is open, so frames before that do not use up the
      // flag.
      if (root.IsBettingStart && !std::exchange(hasBet, true)) {
        root.MySeat()->OnClickMainBettingReq();
        root.OnClickStartBet();
      }
      if (root.IsMyTurn())
        root.handBettingRoot->GetHandBettingButton(blackjack::TBET_TYPE_STAND)->OnClick();
    }
  }
  // A missed report turns the whole run into an error, even if its hands came to an end.
  if (table->missedReports > 0) state.SkipWithError("the client missed a report");
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(BM_BlackjackHand)->Arg(60)->Arg(10)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace client
