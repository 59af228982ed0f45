/*
 * Runs child routines on a host, one after the other or all at once, and lets callers wait for the
 * end. Copies of a group share one State, and copies of a child share one Work. Start launches a
 * process routine that drives the children and ends in State::Done, while Clear ends it from
 * outside. As a child may clear or restart its own group, the process compares State::run with the
 * number it began with before it goes on to the next child.
 */
#include "slots/framework/foundation/routine_group.h"

namespace slots {

// --- a child

struct Coroutines::ChildRoutine::Work {
  Ref<Component> host;
  Routine routine;
  std::function<Routine()> routineFunc;  // in place of the routine
  RoutineHandle started;
  bool isDone = false;
};

Coroutines::ChildRoutine::ChildRoutine(Ref<Component> host, Routine routine)
    : work_(std::make_shared<Work>(Work{.host = host, .routine = std::move(routine)})) {}
Coroutines::ChildRoutine::ChildRoutine(Ref<Component> host, std::function<Routine()> routineFunc)
    : work_(std::make_shared<Work>(Work{.host = host, .routineFunc = std::move(routineFunc)})) {}

Coroutines::ChildRoutine& Coroutines::ChildRoutine::Start() {
  work_->started = work_->host->StartRoutine(Run(work_));
  return *this;
}
void Coroutines::ChildRoutine::Stop() {
  // Set by hand, because a stopped routine does not reach the end of Run and waiters would hang.
  work_->isDone = true;
  std::exchange(work_->started, {}).Stop();
}
bool Coroutines::ChildRoutine::keepWaiting() const { return !work_->isDone; }

Routine Coroutines::ChildRoutine::Run(std::shared_ptr<Work> work) {
  // A child made from a function can start again after it was done, so the flag has to be lowered
  // for new waiters.
  work->isDone = false;
  try {
    Routine routine = work->routineFunc ? work->routineFunc() : std::move(work->routine);
    co_await std::move(routine);
  } catch (...) {
    // The exception ends here, so isDone is still set and a sequence goes on with its next child.
    LogCurrentException("Coroutines");
  }
  work->isDone = true;
}

// --- the group

struct Coroutines::State {
  Ref<Component> host;
  std::vector<ChildRoutine> children;
  std::function<void()> onComplete;
  RoutineHandle process;
  std::vector<RoutineHandle> parallel;  // the children that a parallel run has started
  // Changes when a run ends. A child may clear or restart its group, and the process that ran the
  // child must then leave the group alone.
  int run = 0;
  bool starting = false;  // in the first step of the process, which has no handle yet
  bool wasStarted = false;

  // Forgets the handles without stopping them, since a process that finishes calls this from
  // inside itself.
  void EndRun() {
    ++run;
    starting = false;
    process = {};
    parallel.clear();
  }
  void Done() {
    EndRun();
    // The run is over and the callback taken out before the call, so the callback may set another
    // one and start the group again.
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
  // Drops entries whose host is gone, and the host's former group, which leaves one entry per
  // host.
  std::erase_if(groups,
                [&](const auto& each) { return !each.first || each.first == state_->host; });
  groups.emplace_back(state_->host, *this);
  return *this;
}

Coroutines& Coroutines::AddFunction(std::function<Routine()> routineFunc) {
  state_->children.emplace_back(state_->host, std::move(routineFunc));
  return *this;
}
Coroutines& Coroutines::Add(Routine routine) {
  state_->children.emplace_back(state_->host, std::move(routine));
  return *this;
}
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
  // Replaces a callback set through OnComplete, even when the argument is empty.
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
  // If run went from 3 to 4 during the first step, the fields may already belong to a newer run,
  // so they are left as they are.
  if (state->run != run) return started.Stop();  // it has finished already, or was cleared
  state->starting = false;
  state->process = started;
}

Routine Coroutines::RunInSequence(std::shared_ptr<State> state) {
  int run = state->run;
  // Also when the host ends the sequence: children that never ran would keep its memory alive.
  struct DropChildren {
    State& state;
    int run;
    ~DropChildren() {
      // Another number means that Clear or Done has ended this run, and the children may be those
      // of the next.
      if (state.run == run) state.children.clear();
    }
  } dropChildren{*state, run};
  // Goes by index and reads the size on each pass, as a running child may add others and make the
  // vector move.
  for (size_t i = 0; i < state->children.size(); ++i) {
    co_await ChildRoutine::Run(state->children[i].work_);
    if (state->run != run) co_return;
  }
  // Comes before Done, because onComplete may fill the group again and those children must stay.
  state->children.clear();
  state->Done();
}

Routine Coroutines::RunInParallel(std::shared_ptr<State> state) {
  int run = state->run;
  for (size_t i = 0, count = state->children.size(); i < count; ++i) {
    ChildRoutine child = state->children[i];  // a copy, as it may clear the group
    child.Start();
    // The handle is not in parallel yet, so Clear could not stop this child.
    if (state->run != run) co_return child.Stop();
    state->parallel.push_back(child.work_->started);
  }
  co_await While([&] { return std::ranges::any_of(state->parallel, &RoutineHandle::IsRunning); });
  state->Done();
}

void Coroutines::Clear() {
  // The handles are taken before EndRun forgets them. onComplete is not touched and stays for a
  // later run.
  std::vector<RoutineHandle> running = std::move(state_->parallel);
  running.push_back(state_->process);
  state_->EndRun();
  // Releases whoever waits for a group that is cleared before it ever ran.
  state_->wasStarted = true;
  state_->children.clear();
  for (const RoutineHandle& each : running) each.Stop();
}

bool Coroutines::IsRunning() const { return state_->starting || state_->process; }
bool Coroutines::IsAnyRoutineRunning() const {
  return std::ranges::any_of(state_->children, &ChildRoutine::keepWaiting);
}
bool Coroutines::keepWaiting() const { return !state_->wasStarted || IsRunning(); }

}  // namespace slots
