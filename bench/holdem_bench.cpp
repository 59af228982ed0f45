#include <benchmark/benchmark.h>

#include "app/hub/managers.h"
#include "app/popups/popup.h"
#include "tables/holdem/holdem_app.h"

namespace client {
namespace {

// Whole hands against two computers, client and operator together, in frames of a quarter second.
void BM_HoldemHand(benchmark::State& state) {
  HoldemApp run;
  if (!run.Sit()) return state.SkipWithError("no table");
  const auto dealer = run.Dealer();
  for (auto _ : state) {
    run.Me().account.coin = 100'000'000;
    for (const int played = dealer->handsPlayed; dealer->handsPlayed == played;) {
      Managers::Popup().ProcessBackButton();  // the notice of a new day would cover the buttons
      run.CheckOrCall();
      run.app->Step(0.25);
    }
    run.log.clear();
  }
  if (dealer->missedReports > 0) state.SkipWithError("the client has missed a report");
  state.counters["hands"] =
      benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(BM_HoldemHand)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace client
