/*
 * Spins a slot machine without a server: when the machine enters SPIN_START, a routine supplies
 * the symbols one frame later. Each timed iteration starts a spin and steps the app until the
 * machine is idle again.
 */
#include <benchmark/benchmark.h>

#include "slots/framework/foundation/assets/slot_game_asset.h"
#include "slots/framework/framework.h"
#include "slots/framework/machine/buy_feature_options.h"
#include "slots/test_reels.h"

namespace slots {
namespace {

Routine Answer(Ref<SlotMachine> machine) {
  // Puts the answer into a later frame, so that StopSpin is not called from inside the state
  // change that asked for it.
  co_await NextFrame();
  SpinData answer;
  // Five equal symbols a row: five 1s, five 2s, five 3s, 15 in all.
  for (int row = 0; row < 3; ++row) answer.syms.insert(answer.syms.end(), 5, row + 1);
  machine->StopSpin(answer);
}

// Whole spins of a machine with five reels, each of some 2.5 s, frame by frame.
void BM_Spin(benchmark::State& state) {
  App app({.seed = 1, .virtualTime = true, .quiet = true});
  AssetBundle common{"slot_common", {}}, own{"slot_1012", {}};
  SlotGameAsset::Current() = {&common, &own, MakeAsset<SlotPreset>("SlotPreset")};
  Ref<SceneObject> object = SceneObject::Create("SlotMachine1012");
  Ref<SlotMachine> machine = object->AddComponent<SlotMachine>();
  // The reels are in place before Initialize is called.
  machine->reelGroup = MakeReels(object);
  EnterData enter;
  enter.bets = {100};
  enter.reels.assign(5, "1,2,3,4,5,6,1,3,5,2,4,6,1,4,2,5,3,6,2,1,3,4,6,5,1,2,3,4,5,6");
  machine->Initialize(enter, {.bet = 100}, 1, {}, HoldType::Off, MaxbetType::Coin, {});
  machine->OnStateChange.Add([machine](const std::string& entered) {
    if (entered == SlotMachineState::SPIN_START) Forget(Answer(machine));
  });
  auto runUntilIdle = [&] {
    // Steps once before it looks, so a machine that still reads IDLE is not taken for finished.
    do app.Step(1. / 60);
    while (machine->CurrentState != SlotMachineState::IDLE);
  };
  runUntilIdle();
  app.Step(1. / 60);
  int64_t frames = Clock::Frame();
  for (auto _ : state) {
    // Sets the balance back before each bet of 100, so a long run cannot use it up.
    machine->SetCoins(1000);
    machine->StartSpin();
    runUntilIdle();
  }
  state.counters["frames"] = static_cast<double>(Clock::Frame() - frames) / state.iterations();
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(BM_Spin)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace slots
