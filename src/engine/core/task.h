#pragma once
// Coroutines on the frame loop. Task<T> is the one coroutine type; Routine is Task<>.
//
// A task starts when it is awaited or passed to StartRoutine or Forget, and runs up to its first
// wait (wait.h). The frame loop resumes it. Awaiting a task that never waits costs no frame.
#include <coroutine>
#include <exception>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/ref.h"

namespace engine {

class Component;
template <class T>
class Task;

// Thrown in a task when the routine that it awaits is stopped or its token is cancelled. It is
// never logged.
class CancelledError : public std::exception {
 public:
  const char* what() const noexcept override { return "cancelled"; }
};
class TimeoutError : public std::exception {
 public:
  const char* what() const noexcept override { return "timed out"; }
};

namespace detail {

// Coroutine frames come from free lists by size, so a nested routine rarely allocates.
void* AllocateFrame(size_t size);
void FreeFrame(void* frame, size_t size);

struct FrameWait;
struct Waiter;

// What started a routine, which decides what stops it. All end when their component is destroyed.
enum class Origin : uint8_t {
  Routine,      // StartRoutine: also stopped by StopAllRoutines and by deactivating the object
  DelayedCall,  // Invoke: also stopped by CancelInvoke
  Handler,      // an event
};

// A started task together with the chain of tasks that it awaits.
struct Running {
  std::coroutine_handle<> frame;  // of the outermost task
  std::exception_ptr error;
  Identity identity;
  Running* next = nullptr;    // in the owner's list, or in that of the ownerless
  Running** link = nullptr;   // the pointer to this entry in that list
  Waiter* waiters = nullptr;  // coroutines that await its RoutineHandle
  std::string name;           // when started by name
  int depth = 0;              // number of its resumes on the call stack
  bool finished = false;
  bool stopped = false;
  Origin origin = Origin::Routine;

  // Every resume of a coroutine goes through here; may free this.
  void Resume(std::coroutine_handle<> at);
  // Returns whether the wait is over. It is if the condition stops the routine; Resume then frees
  // this without running it.
  bool Test(FrameWait& wait);
  void Stop();

 private:
  void Settle();  // frees it if it has finished or was stopped
  void Free();
  void Unlist();
};

struct PromiseBase {
  std::coroutine_handle<> continuation;
  Running* running = nullptr;
  std::exception_ptr error;
  const Object* pinned = nullptr;

  PromiseBase() = default;
  template <class First, class... Rest>
  explicit PromiseBase(First& first, Rest&...) {
    // The first parameter of a member coroutine is its object: its memory must outlast the frame.
    if constexpr (std::derived_from<std::remove_cv_t<First>, Object>) {
      pinned = &first;
      pinned->Pin();
    }
  }
  ~PromiseBase() {
    if (pinned) pinned->Unpin();
  }

  static void* operator new(size_t size) { return AllocateFrame(size); }
  static void operator delete(void* frame, size_t size) { FreeFrame(frame, size); }

  struct Final {
    bool await_ready() noexcept { return false; }
    template <class P>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<P> ended) noexcept {
      PromiseBase& promise = ended.promise();
      if (promise.continuation) return promise.continuation;
      promise.running->finished = true;
      promise.running->error = promise.error;
      return std::noop_coroutine();
    }
    void await_resume() noexcept {}
  };
  std::suspend_always initial_suspend() noexcept { return {}; }
  Final final_suspend() noexcept { return {}; }
  void unhandled_exception() noexcept { error = std::current_exception(); }
};

template <class T>
struct Promise : PromiseBase {
  using PromiseBase::PromiseBase;
  std::optional<T> value;
  Task<T> get_return_object();
  template <class U>
  void return_value(U&& from) {
    value.emplace(std::forward<U>(from));
  }
};
template <>
struct Promise<void> : PromiseBase {
  using PromiseBase::PromiseBase;
  Task<void> get_return_object();
  void return_void() noexcept {}
};

}  // namespace detail

template <class T>
class [[nodiscard]] Task {
 public:
  using Result = T;
  using promise_type = detail::Promise<T>;
  using Handle = std::coroutine_handle<promise_type>;

  Task() = default;
  explicit Task(Handle frame) : frame_(frame) {}
  Task(Task&& other) noexcept : frame_(std::exchange(other.frame_, nullptr)) {}
  Task& operator=(Task&& other) noexcept {
    std::swap(frame_, other.frame_);
    return *this;
  }
  ~Task() {
    if (frame_) frame_.destroy();
  }

  explicit operator bool() const { return frame_ != nullptr; }
  Handle Release() { return std::exchange(frame_, nullptr); }

  // `co_await task` runs it as a part of the awaiting routine. An empty task finishes at once.
  bool await_ready() const noexcept { return !frame_; }
  template <class P>
  Handle await_suspend(std::coroutine_handle<P> parent) noexcept {
    frame_.promise().continuation = parent;
    frame_.promise().running = parent.promise().running;
    return frame_;
  }
  T await_resume() {
    if constexpr (std::is_void_v<T>) {
      if (frame_ && frame_.promise().error) std::rethrow_exception(frame_.promise().error);
    } else {
      if (!frame_) throw CancelledError();
      if (frame_.promise().error) std::rethrow_exception(frame_.promise().error);
      return std::move(*frame_.promise().value);
    }
  }

 private:
  Handle frame_;
};
using Routine = Task<void>;

template <class T>
Task<T> detail::Promise<T>::get_return_object() {
  return Task<T>(std::coroutine_handle<Promise>::from_promise(*this));
}
inline Task<void> detail::Promise<void>::get_return_object() {
  return Task<void>(std::coroutine_handle<Promise>::from_promise(*this));
}

namespace detail {

// The resume point of a suspended coroutine, and the base of every wait. A wait lives in the
// coroutine's frame, so destroying the frame removes it from the scheduler.
struct Suspended {
  Running* running = nullptr;
  std::coroutine_handle<> at;

  template <class P>
  void Suspend(std::coroutine_handle<P> handle) {
    running = handle.promise().running;
    at = handle;
  }
  void Resume() { running->Resume(at); }
};

// A wait that is polled once a frame. Waits are polled in the order in which they began.
struct FrameWait : Suspended {
  FrameWait* next = nullptr;
  FrameWait* previous = nullptr;
  bool (*ready)(FrameWait&) = nullptr;  // null: resume at the next poll

  FrameWait() = default;
  FrameWait(const FrameWait&) = delete;
  ~FrameWait() {
    if (next) Unlink();
  }
  void Link(bool endOfFrame);
  void Unlink() {
    next->previous = previous;
    previous->next = next;
    next = previous = nullptr;
  }
};

// Awaits the end of a running routine.
struct Waiter : FrameWait {
  Waiter* nextWaiter = nullptr;
  Running* target = nullptr;
  Identity identity;
  std::exception_ptr error;
  bool cancelled = false;

  Waiter(Running* target, Identity identity) : target(target), identity(identity) {}
  Waiter(const Waiter&) = delete;
  ~Waiter();
  bool await_ready() const noexcept { return !identity.Alive(); }
  template <class P>
  void await_suspend(std::coroutine_handle<P> handle) {
    Suspend(handle);
    Enlist();
  }
  void Enlist();
  void await_resume() const {
    if (cancelled) throw CancelledError();
    if (error) std::rethrow_exception(error);
  }
};

}  // namespace detail

// Refers to a started routine. `co_await handle` resumes when the routine finishes, or at once if
// it is no longer running; it throws CancelledError if the routine is stopped during the wait.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(detail::Running* running)
      : running_(running), identity_(running->identity) {}

  bool IsRunning() const { return identity_.Alive(); }
  explicit operator bool() const { return IsRunning(); }
  // A routine may stop itself: it runs on to its next wait and never resumes.
  void Stop() const {
    if (IsRunning()) running_->Stop();
  }
  detail::Waiter operator co_await() const { return {running_, identity_}; }
  bool operator==(const RoutineHandle&) const = default;

 private:
  detail::Running* running_ = nullptr;
  Identity identity_;
};

// Starts a task that belongs to no component, so it outlives the screen that started it. Its
// exception is logged unless the handle is being awaited.
RoutineHandle Forget(Routine task);

namespace detail {
template <class T>
Routine DropResult(Task<T> task) {
  co_await std::move(task);
}
}  // namespace detail
template <class T>
  requires(!std::is_void_v<T>)
RoutineHandle Forget(Task<T> task) {
  return Forget(detail::DropResult(std::move(task)));
}

namespace detail {

template <class R>
inline constexpr bool isTask = false;
template <class T>
inline constexpr bool isTask<Task<T>> = true;

// Parameter types that refer to the caller's memory.
template <class P>
inline constexpr bool isBorrowed = std::is_reference_v<P> || std::is_same_v<P, std::string_view>;
template <class T, size_t N>
inline constexpr bool isBorrowed<std::span<T, N>> = true;

template <class M>
struct MethodTraits;
template <class R, class C, class... P>
struct MethodTraits<R (C::*)(P...)> {
  using Result = R;
  using Owner = C;
  static constexpr bool borrows = (isBorrowed<P> || ...);
};
template <class R, class C, class... P>
struct MethodTraits<R (C::*)(P...) const> : MethodTraits<R (C::*)(P...)> {};

}  // namespace detail

// Required of methods that are called by name or by an event. Their arguments are gone after a
// routine's first wait, so a routine must not take references or views.
template <class M>
concept RoutineTakesValues =
    !(detail::isTask<typename detail::MethodTraits<M>::Result> && detail::MethodTraits<M>::borrows);

}  // namespace engine
