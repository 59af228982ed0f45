/*
 * Times tweens and animators on an App that is stepped by hand. Objects are made before the timed
 * loops, so the first and last cases time frames alone, while the middle one also times the start
 * of its tweens.
 */
#include <benchmark/benchmark.h>

#include "bench/quiet_run.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"

namespace engine {
namespace {

// What 1,000 running tweens add to a frame.
void BM_Tweens(benchmark::State& state) {
  App app(Quiet());
  for (int i = 0; i < 1000; ++i) {
    auto object = SceneObject::Create("object");
    // Odd objects move and even ones scale, 500 of each kind.
    if (i % 2)
      Tween::LocalMove(object, {100, 50}, 1).SetLoops(-1, LoopKind::Yoyo);
    else
      Tween::Scale(object, 2, 1).SetLoops(-1, LoopKind::Yoyo).SetEase(Ease::InOutSine);
  }
  for (auto _ : state) app.Step(1.0 / 60);
}
BENCHMARK(BM_Tweens)->Unit(benchmark::kMicrosecond);

void BM_StartTween(benchmark::State& state) {
  App app(Quiet());
  auto object = SceneObject::Create("object");
  int done = 0;
  for (auto _ : state) {
    for (int i = 0; i < 1000; ++i)
      Tween::LocalMoveX(object, 1, 0.001).OnComplete([&done] { ++done; });
    // One step of 0.01 s is ten times the length of a tween, so a batch can end before the next
    // starts and tweens do not pile up.
    app.Step(0.01);
  }
  // Each iteration starts 1,000 tweens, so the rate is in tweens, not batches.
  state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK(BM_StartTween);

// 1,000 animators, each in a looping state with a clip event and three transitions to try.
void BM_Animators(benchmark::State& state) {
  App app(Quiet());
  AnimatorController controller;
  controller.Read(
      "Idle length 1 loop | Hit -> Hit | Level>3 -> Hit | Out Level=2 -> Hit\n"
      "event 0.5 Blink\n"
      "Hit | end -> Idle\n");
  for (int i = 0; i < 1000; ++i)
    SceneObject::Create("object")->AddComponent<Animator>()->SetController(controller);
  for (auto _ : state) app.Step(1.0 / 60);
}
BENCHMARK(BM_Animators)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
