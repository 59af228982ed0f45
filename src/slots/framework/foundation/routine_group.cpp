#include "slots/framework/foundation/routine_group.h"

namespace slots {

namespace {
Routine Call(std::function<void()> call) {
  if (call) call();
  co_return;
}
Routine RunOne(Routine routine) {
  try {
    co_await std::move(routine);
  } catch (...) {
    LogCurrentException("Coroutines");
  }
}
}  // namespace

Coroutines& Coroutines::Add(Routine routine) {
  routines_.push_back(std::move(routine));
  return *this;
}
Coroutines& Coroutines::Add(std::function<void()> call) { return Add(Call(std::move(call))); }
Coroutines& Coroutines::OnComplete(std::function<void()> call) {
  onComplete_ = std::move(call);
  return *this;
}

Coroutines& Coroutines::Sequence() {
  Start(&Coroutines::RunInSequence);
  return *this;
}
Coroutines& Coroutines::Parallel(std::function<void()> onComplete) {
  OnComplete(std::move(onComplete));
  Start(&Coroutines::RunInParallel);
  return *this;
}

void Coroutines::Start(Routine (Coroutines::*process)()) {
  if (IsRunning()) return;
  if (!host_ || !host_->IsActive()) {
    if (!routines_.empty()) LogWarning("게임 오브젝트가 비활성화 되어 있어 실행하지 못했습니다.");
    return Clear();
  }
  starting_ = true;
  RoutineHandle started = host_->StartRoutine((this->*process)());
  if (std::exchange(starting_, false))
    running_ = started;
  else  // it has ended, or was cleared
    started.Stop();
}

Routine Coroutines::RunInSequence() {
  while (!routines_.empty()) {
    Routine next = std::move(routines_.front());
    routines_.pop_front();
    co_await RunOne(std::move(next));
  }
  Done();
}

Routine Coroutines::RunInParallel() {
  std::vector<Routine> all;
  for (Routine& each : std::exchange(routines_, {})) all.push_back(RunOne(std::move(each)));
  co_await WhenAll(std::move(all));
  Done();
}

void Coroutines::Done() {
  starting_ = false;
  running_ = {};
  if (auto call = std::exchange(onComplete_, {})) call();
}

void Coroutines::Clear() {
  starting_ = false;
  routines_.clear();
  std::exchange(running_, {}).Stop();
}

}  // namespace slots
