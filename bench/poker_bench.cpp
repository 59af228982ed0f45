/*
 * Times whole poker hands for three games, and the calculation of odds by itself. The hands run
 * against a practice dealer until its handsPlayed changes.
 */
#include <benchmark/benchmark.h>

#include "tables/poker/games/percent_calculator.h"
#include "tables/poker/poker_app.h"

namespace client {
namespace {

// Whole hands against two computers, client and operator together, in frames of a quarter second.
void BM_PokerHand(benchmark::State& state) {
  PokerApp run;
  if (!run.Enter(run.At(static_cast<int>(state.range(0))))) return state.SkipWithError("no table");
  const auto dealer = run.Dealer();
  for (auto _ : state) {
    // Both balances are refilled before each hand, in proportion to the stake, so that losses do
    // not add up over a long run.
    run.Me().account.coin = run.Me().account.money = 100'000 * dealer->setup.channel.stake;
    for (const int played = dealer->handsPlayed; dealer->handsPlayed == played;) {
      run.PlayAlong();
      run.app->Step(0.25);
    }
    // Emptied after each hand, so that the log does not grow with the number of iterations.
    run.log.clear();
  }
  if (dealer->missedReports > 0) state.SkipWithError("the client has missed a report");
  // kIsRate divides by the time taken, which gives hands per second.
  state.counters["hands"] =
      benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(BM_PokerHand)
    ->Arg(GAME_CODE_POKER)
    ->Arg(GAME_CODE_NEWPOKER)
    ->Arg(GAME_CODE_BADUKI)
    ->Unit(benchmark::kMillisecond);

// Five cards to come of 45: 1,221,759 hands.
void BM_PokerOdds(benchmark::State& state) {
  for (auto _ : state) {
    // The seven cards named here leave 45 of 52.
    HandOdds odds({51, 50, 3}, {0, 1, 2, 20}, 1, 8);
    odds.StartScore();
    benchmark::DoNotOptimize(odds.percentGrade);
  }
}
BENCHMARK(BM_PokerOdds)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace client
