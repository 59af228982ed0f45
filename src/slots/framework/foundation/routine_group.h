#pragma once
// Most of what these do is WhenAll and Completion. They are for queues that are filled over time,
// and for waits that begin again.
#include <deque>

#include "slots/framework/types.h"

namespace slots {

// A queue of routines that a component runs. One that fails does not keep the others from running.
//
//   Coroutines trails{this};
//   trails.Add(Fly(from, to)).Sequence();   ...   co_await trails.Wait();
class Coroutines {
 public:
  explicit Coroutines(Ref<Component> host) : host_(host) {}
  Coroutines(const Coroutines&) = delete;
  ~Coroutines() { Clear(); }

  Coroutines& Add(Routine routine);
  Coroutines& Add(std::function<void()> call);
  Coroutines& OnComplete(std::function<void()> call);  // once
  // One after the other, also those added meanwhile; or all at once. Changes nothing while it runs.
  // On a host that is switched off nothing runs, and the queue is emptied.
  Coroutines& Sequence();
  Coroutines& Parallel(std::function<void()> onComplete = {});
  void Clear();  // stops all, without the call at the end
  bool IsRunning() const { return starting_ || running_; }
  auto Wait() const {
    return While([this] { return IsRunning(); });
  }

 private:
  void Start(Routine (Coroutines::*process)());
  Routine RunInSequence();
  Routine RunInParallel();
  void Done();

  Ref<Component> host_;
  std::deque<Routine> routines_;
  std::function<void()> onComplete_;
  RoutineHandle running_;
  bool starting_ = false;  // in its first step, which has no handle yet
};

// Something that others finish, again and again.
class SimpleWaitForDone {
 public:
  void Ready() { waitForDone_ = true; }
  void Done() { waitForDone_ = false; }
  bool keepWaiting() const { return waitForDone_; }
  auto operator co_await() const {
    return While([this] { return waitForDone_; });
  }

 private:
  bool waitForDone_ = true;
};

}  // namespace slots
