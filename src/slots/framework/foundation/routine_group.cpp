#include "slots/framework/foundation/routine_group.h"

#include <algorithm>

namespace slots {

struct Coroutines::ChildRoutine {
  Routine routine;
  std::function<Routine()> routineFunc;  // in place of the routine
  bool isDone = false;
};

struct Coroutines::State {
  Ref<Component> host;
  std::vector<std::shared_ptr<ChildRoutine>> children;
  std::function<void()> onComplete;
  RoutineHandle process;
  std::vector<RoutineHandle> parallel;  // the children that a parallel run has started
  // Changes when a run ends. A child may clear or restart its group, and the process that ran the
  // child must then leave the group alone.
  int run = 0;
  bool starting = false;  // in the first step of the process, which has no handle yet
  bool wasStarted = false;

  void EndRun() {
    ++run;
    starting = false;
    process = {};
    parallel.clear();
  }
  void Done() {
    EndRun();
    if (auto call = std::exchange(onComplete, {})) call();
  }
};

namespace {

struct CachedGroups {
  std::vector<std::pair<Ref<Component>, Coroutines>> groups;
};

Routine CallAsRoutine(std::function<void()> callback) {
  if (callback) callback();
  co_return;
}

}  // namespace

Coroutines::Coroutines(Ref<Component> host) : state_(std::make_shared<State>()) {
  state_->host = host;
}

Coroutines Coroutines::CreateCoroutines(Ref<Component> host) {
  for (const auto& [cachedHost, group] : RunState<CachedGroups>().groups)
    if (cachedHost == host) return group;
  return Coroutines(host);
}

Coroutines& Coroutines::Cache() {
  auto& groups = RunState<CachedGroups>().groups;
  std::erase_if(groups,
                [&](const auto& each) { return !each.first || each.first == state_->host; });
  groups.emplace_back(state_->host, *this);
  return *this;
}

Coroutines& Coroutines::AddChild(Routine routine, std::function<Routine()> routineFunc) {
  state_->children.push_back(
      std::make_shared<ChildRoutine>(ChildRoutine{std::move(routine), std::move(routineFunc)}));
  return *this;
}
Coroutines& Coroutines::Add(Routine routine) { return AddChild(std::move(routine), {}); }
Coroutines& Coroutines::Add(std::function<void()> callback) {
  return Add(CallAsRoutine(std::move(callback)));
}
Coroutines& Coroutines::OnComplete(std::function<void()> onComplete) {
  state_->onComplete = std::move(onComplete);
  return *this;
}

Coroutines& Coroutines::Sequence() {
  Start(RunInSequence, "게임 오브젝트기 비활성화 되어 있어 실행하지 못했습니다.");
  return *this;
}
Coroutines& Coroutines::Parallel(std::function<void()> onComplete) {
  OnComplete(std::move(onComplete));
  Start(RunInParallel, "게임 오브젝트가 비활성화 되어 있어 실행하지 못했습니다.");
  return *this;
}

void Coroutines::Start(Process process, const char* inactiveWarning) {
  if (IsRunning()) return;
  std::shared_ptr<State> state = state_;  // a child may replace the handle that this is
  if (!state->host || !state->host->IsActive()) {
    if (state->children.empty()) return;
    LogWarning(inactiveWarning);
    return Clear();
  }
  state->starting = state->wasStarted = true;
  int run = state->run;
  RoutineHandle started = state->host->StartRoutine(process(state));
  if (state->run != run) return started.Stop();  // it has finished already, or was cleared
  state->starting = false;
  state->process = started;
}

Routine Coroutines::RunChild(std::shared_ptr<ChildRoutine> child) {
  child->isDone = false;
  try {
    Routine routine = child->routineFunc ? child->routineFunc() : std::move(child->routine);
    co_await std::move(routine);
  } catch (...) {
    LogCurrentException("Coroutines");
  }
  child->isDone = true;
}

Routine Coroutines::RunInSequence(std::shared_ptr<State> state) {
  int run = state->run;
  // Also when the host ends the sequence: children that never ran would keep its memory alive.
  struct DropChildren {
    State& state;
    int run;
    ~DropChildren() {
      if (state.run == run) state.children.clear();
    }
  } dropChildren{*state, run};
  for (size_t i = 0; i < state->children.size(); ++i) {
    co_await RunChild(state->children[i]);
    if (state->run != run) co_return;
  }
  state->children.clear();
  state->Done();
}

Routine Coroutines::RunInParallel(std::shared_ptr<State> state) {
  int run = state->run;
  for (size_t i = 0, count = state->children.size(); i < count; ++i) {
    RoutineHandle child = state->host->StartRoutine(RunChild(state->children[i]));
    if (state->run != run) co_return child.Stop();
    state->parallel.push_back(child);
  }
  co_await While([&] { return std::ranges::any_of(state->parallel, &RoutineHandle::IsRunning); });
  state->Done();
}

void Coroutines::Clear() {
  std::vector<RoutineHandle> running = std::move(state_->parallel);
  running.push_back(state_->process);
  state_->EndRun();
  state_->wasStarted = true;
  state_->children.clear();
  for (const RoutineHandle& each : running) each.Stop();
}

bool Coroutines::IsRunning() const { return state_->starting || state_->process; }
bool Coroutines::IsAnyRoutineRunning() const {
  return !std::ranges::all_of(state_->children, &ChildRoutine::isDone);
}
bool Coroutines::keepWaiting() const { return !state_->wasStarted || IsRunning(); }

}  // namespace slots
