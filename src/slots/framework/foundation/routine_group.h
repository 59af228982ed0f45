#pragma once
// Groups of routines, and waits that another party completes. For a plain "run these and wait" or a
// single result, the engine's WhenAll and Completion are enough.
#include "slots/framework/types.h"

namespace slots {

// A group of routines that run on a host component. A child that fails is logged and does not keep
// the others from running. Copies are the same group; one that runs goes on until its host ends.
//
//   Coroutines trails{this};
//   trails.Add(Fly(from, to)).Sequence();   ...   co_await trails;
//   co_await Coroutines::Create(this, Flash(), Shake()).Parallel();
class Coroutines {
 public:
  // One routine of a group; it can also be run by itself. Copies are the same child.
  class ChildRoutine {
   public:
    ChildRoutine(Ref<Component> host, Routine routine);                       // runs once
    ChildRoutine(Ref<Component> host, std::function<Routine()> routineFunc);  // anew at each start

    ChildRoutine& Start();
    void Stop();               // counts as finished
    bool keepWaiting() const;  // also true before its start
    auto operator co_await() const {
      return While([child = *this] { return child.keepWaiting(); });
    }

   private:
    friend class Coroutines;
    struct Work;
    static Routine Run(std::shared_ptr<Work> work);

    std::shared_ptr<Work> work_;
  };

  explicit Coroutines(Ref<Component> host = {});

  // The cached group of the host, or else a new one. Children that are given replace those it has.
  template <class... Children>
  static Coroutines Create(Ref<Component> host, Children&&... children) {
    Coroutines group = CreateCoroutines(host);
    if constexpr (sizeof...(children) > 0) group.Clear();
    (group.Add(std::forward<Children>(children)), ...);
    return group;
  }
  static Coroutines CreateCoroutines(Ref<Component> host);
  Coroutines& Cache();  // Create answers with this group for its host from now on

  Coroutines& Add(Routine routine);  // runs once
  Coroutines& Add(std::function<void()> callback);
  // A function that makes a fresh routine each time the group runs.
  template <class F>
    requires std::same_as<std::invoke_result_t<F&>, Routine>
  Coroutines& Add(F routineFunc) {
    return AddFunction(std::move(routineFunc));
  }
  template <class Child>
  Coroutines& Add(std::vector<Child> children) {
    for (Child& child : children) Add(std::move(child));
    return *this;
  }
  Coroutines& OnComplete(std::function<void()> onComplete);  // called once

  // Neither of these restarts a group that runs. On an inactive host they warn and clear the group.
  // One after the other, also those added meanwhile. The group is empty afterwards.
  Coroutines& Sequence();
  // All at once. The group keeps its children.
  Coroutines& Parallel(std::function<void()> onComplete = {});
  void Clear();  // stops and removes all children, without calling onComplete

  bool IsRunning() const;
  bool IsAnyRoutineRunning() const;  // some child has not finished
  bool keepWaiting() const;          // also true for a group that was never started
  auto Wait() const {
    return While([group = *this] { return group.keepWaiting(); });
  }
  auto operator co_await() const { return Wait(); }

 private:
  struct State;
  using Process = Routine (*)(std::shared_ptr<State>);

  Coroutines& AddFunction(std::function<Routine()> routineFunc);
  void Start(Process process, const char* inactiveWarning);
  static Routine RunInSequence(std::shared_ptr<State> state);
  static Routine RunInParallel(std::shared_ptr<State> state);

  std::shared_ptr<State> state_;
};

namespace CustomYield {

// A waiting flag that can be switched any number of times.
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

// A wait that ends in success, failure or cancellation. T is the class that derives from it.
template <class T>
class Generic {
 public:
  virtual ~Generic() = default;

  Event<T&> OnCompleteEvent;  // each listener is called once and then removed
  std::string ErrorMessage;
  int ErrorCode = 0;
  bool IsCancelled = false, IsDone = false;

  void Ready() { IsDone = false; }  // keeps the error and the cancellation
  virtual void Fail() { Fail("Failed", 0); }
  virtual void Fail(std::string errorMessage) { Fail(std::move(errorMessage), 0); }
  virtual void Fail(int errorCode) { Fail("", errorCode); }
  virtual void Fail(std::string errorMessage, int errorCode) {
    ErrorMessage = std::move(errorMessage);
    ErrorCode = errorCode;
    Done();
  }
  virtual void Cancel() {
    IsCancelled = true;
    Done();
  }
  virtual void Done() {
    IsDone = true;
    OnCompleteEvent(static_cast<T&>(*this));
    OnCompleteEvent.Clear();
  }

  bool HasError() const { return ErrorCode > 0 || !ErrorMessage.empty(); }
  bool IsSuccess() const { return IsDone && !HasError() && !IsCancelled; }
  virtual float progress() const { return IsDone ? 1 : 0; }
  bool keepWaiting() const { return !IsDone; }
  auto operator co_await() const {
    return While([this] { return keepWaiting(); });
  }
};

class WaitForComplete : public Generic<WaitForComplete> {};

}  // namespace CustomYield

using CustomYield::SimpleWaitForDone;

}  // namespace slots
