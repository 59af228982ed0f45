#include <benchmark/benchmark.h>

#include "tables/taisai/taisai_app.h"

namespace client::taisai {
namespace {

// Whole rounds with two computers, client and operator, at so many frames a second of game time.
void BM_TaisaiHand(benchmark::State& state) {
  TaisaiApp run;
  if (!run.Sits()) return state.SkipWithError("the table was not reached");
  std::shared_ptr<practice::Table> table = run.Table();
  const double frame = 1.0 / static_cast<double>(state.range(0));
  for (auto _ : state) {
    bool hasBet = false;
    for (int hand = table->handsPlayed; table->handsPlayed == hand; run.app->Step(frame))
      if (TaisaiApp::TakesBets() && !std::exchange(hasBet, true)) {
        Board().GetBettingPoint(TBET_TYPE_Small)->OnClickBettingPoint();
        Board().OnClickBettingComplete();
      }
  }
  if (table->missedReports > 0) state.SkipWithError("the client missed a report");
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(BM_TaisaiHand)->Arg(60)->Arg(10)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace client::taisai
