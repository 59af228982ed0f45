/*
 * Times the basic work of the engine: frames with many components, copies of an object tree,
 * routines and messages by name. The cases share Mover, whose frame update is one addition, so
 * that the engine's own cost outweighs it.
 */
#include <benchmark/benchmark.h>

#include "bench/quiet_run.h"
namespace engine {
namespace {

class Mover : public Component {
  COMPONENT(Mover, Component)
 public:
  float speed = 1;
  Ref<Mover> next;
  std::string label = "mover";

  // Ends without waiting, so callers time only the making and finishing of a routine.
  Routine Nested() { co_return; }
  Routine Sleeper() {
    // At 1/60 s a frame, one wait lasts 60,000 frames.
    for (;;) co_await Seconds(1000);
  }

 protected:
  void OnFrame() override { speed += Clock::Delta(); }
};
FIELDS(Mover, speed, next, label)
METHODS(Mover, Nested)

// 10,000 active objects that update, 1,000 sleeping routines.
void BM_Frame(benchmark::State& state) {
  App app(Quiet());
  for (int i = 0; i < 10'000; ++i) {
    auto mover = SceneObject::Create("mover")->AddComponent<Mover>();
    if (i % 10 == 0) mover->StartRoutine(mover->Sleeper());
  }
  for (auto _ : state) app.Step(1.0 / 60);
}
BENCHMARK(BM_Frame)->Unit(benchmark::kMicrosecond);

// A template of 50 objects with a component each, made and destroyed.
void BM_Instantiate(benchmark::State& state) {
  App app(Quiet());
  auto original = SceneObject::Create("template");
  Ref<Mover> last = original->AddComponent<Mover>();
  // Parts 1 to 6 form a chain below the root; part 7 hangs from the root again and starts the next
  // chain, up to part 49.
  for (int i = 1; i < 50; ++i) {
    auto mover =
        SceneObject::Create("part", i % 7 ? last->object : original)->AddComponent<Mover>();
    // Gives the template references between its own parts, beside those from parent to child.
    mover->next = last;
    last = mover;
  }
  int made = 0;
  for (auto _ : state) {
    Instantiate(original)->DestroyNow();
    // Runs once in 64 copies, inside the timed loop, so its cost is spread over them.
    if (++made % 64 == 0) World::Current().FreeStep();
  }
}
BENCHMARK(BM_Instantiate)->Unit(benchmark::kMicrosecond);

// The timed loop sits inside a routine because co_await is only allowed there.
Routine AwaitMany(Ref<Mover> mover, benchmark::State& state) {
  for (auto _ : state) co_await mover->Nested();
}
void BM_NestedRoutine(benchmark::State& state) {
  App app(Quiet());
  // The app is not stepped here, so the loop has to run to its end within this call.
  Forget(AwaitMany(SceneObject::Create("mover")->AddComponent<Mover>(), state));
}
BENCHMARK(BM_NestedRoutine);

void BM_StartRoutine(benchmark::State& state) {
  App app(Quiet());
  auto mover = SceneObject::Create("mover")->AddComponent<Mover>();
  for (auto _ : state) mover->StartRoutine(mover->Nested());
}
BENCHMARK(BM_StartRoutine);

void BM_SendMessage(benchmark::State& state) {
  App app(Quiet());
  auto object = SceneObject::Create("mover");
  object->AddComponent<Mover>();
  // The name must be one that METHODS lists for Mover.
  for (auto _ : state) object->SendMessage("Nested");
}
BENCHMARK(BM_SendMessage);

}  // namespace
}  // namespace engine
