#pragma once
// Most of what these do is WhenAll and Completion. They are for queues that are filled over time,
// and for waits that begin again.
#include "slots/framework/types.h"

namespace slots {

// A queue of routines that a component runs one after the other, also those added meanwhile.
//
//   trails.Add(Fly(from, to)).Sequence();   ...   co_await trails.Wait();
class Coroutines {
 public:
  explicit Coroutines(Ref<Component> host) : host_(host) {}
  ~Coroutines() { Clear(); }
  Coroutines(Coroutines&&) = default;

  Coroutines& Add(Routine routine);
  Coroutines& Add(std::function<void()> call);
  Coroutines& OnComplete(std::function<void()> call);
  // On a host that is switched off nothing runs, and the queue is emptied.
  Coroutines& Sequence();
  Coroutines& Parallel(std::function<void()> onComplete = {});
  void Clear();  // stops all, without the call at the end
  bool IsRunning() const { return running_.IsRunning(); }
  Routine Wait() const;

 private:
  struct Queue;
  Ref<Component> host_;
  std::shared_ptr<Queue> queue_;
  RoutineHandle running_;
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
