#include <benchmark/benchmark.h>

#include "tables/baccarat/baccarat_app.h"

namespace client {
namespace {

// Whole rounds with two computers, client and operator, at so many frames a second of game time.
void BM_BaccaratHand(benchmark::State& state) {
  BaccaratApp run;
  if (!run.Sits()) return state.SkipWithError("the table was not reached");
  std::shared_ptr<practice::Table> table = run.Table();
  const double frame = 1.0 / static_cast<double>(state.range(0));
  for (auto _ : state) {
    bool hasBet = false;
    for (int hand = table->handsPlayed; table->handsPlayed == hand; run.app->Step(frame))
      if (BaccaratApp::Offers(baccarat::kBanker) && !std::exchange(hasBet, true))
        BaccaratApp::Root().OnButtonBet(baccarat::kBanker);
  }
  if (table->missedReports > 0) state.SkipWithError("the client missed a report");
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(BM_BaccaratHand)->Arg(60)->Arg(10)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace client
