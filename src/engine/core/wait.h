#pragma once
// The things that a coroutine can await. All but EndOfFrame resume in the routine step of a frame,
// between OnFrame and OnLateFrame. A routine that waits for a time is not polled.
#include <functional>
#include <memory>

#include "engine/core/task.h"

namespace engine {

class Scheduler;

namespace detail {

enum class ClockKind : uint8_t { Game, Real };

struct TimerWait : Suspended {
  double seconds;
  ClockKind clock;
  size_t slot = SIZE_MAX;  // index in the scheduler's heap

  TimerWait(double seconds, ClockKind clock) : seconds(seconds), clock(clock) {}
  TimerWait(const TimerWait&) = delete;
  ~TimerWait() {
    if (slot != SIZE_MAX) Leave();
  }
  bool await_ready() const noexcept { return false; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> handle) {
    Suspend(handle);
    Enter();
  }
  void await_resume() const noexcept {}

 private:
  void Enter();
  void Leave();
};

template <bool endOfFrame>
struct PlainFrameWait : FrameWait {
  bool await_ready() const noexcept { return false; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> handle) {
    Suspend(handle);
    Link(endOfFrame);
  }
  void await_resume() const noexcept {}
};

template <class F>
struct ConditionWait : FrameWait {
  F condition;
  std::exception_ptr error;

  explicit ConditionWait(F condition) : condition(std::move(condition)) {}
  bool await_ready() { return condition(); }
  template <class P>
  void await_suspend(std::coroutine_handle<P> handle) {
    Suspend(handle);
    ready = [](FrameWait& wait) {
      auto& self = static_cast<ConditionWait&>(wait);
      try {
        return static_cast<bool>(self.condition());
      } catch (...) {  // rethrown in the waiting coroutine
        self.error = std::current_exception();
        return true;
      }
    };
    Link(false);
  }
  void await_resume() const {
    if (error) std::rethrow_exception(error);
  }
};

}  // namespace detail

struct NextFrame {
  detail::PlainFrameWait<false> operator co_await() const { return {}; }
};
// Resumes after the late updates and the layout, when the screen is up to date.
struct EndOfFrame {
  detail::PlainFrameWait<true> operator co_await() const { return {}; }
};
// Waits in game time, which stands still while the time scale is 0. Always suspends; a wait of 0
// that begins before the routine step of a frame ends in that step.
struct Seconds {
  double seconds;
  explicit Seconds(double seconds) : seconds(seconds) {}
  detail::TimerWait operator co_await() const { return {seconds, detail::ClockKind::Game}; }
};
struct RealSeconds {
  double seconds;
  explicit RealSeconds(double seconds) : seconds(seconds) {}
  detail::TimerWait operator co_await() const { return {seconds, detail::ClockKind::Real}; }
};
// Tests the condition immediately and then once a frame, so one that already holds costs no frame.
template <class F>
detail::ConditionWait<F> Until(F condition) {
  return detail::ConditionWait<F>(std::move(condition));
}
template <class F>
auto While(F condition) {
  return Until([condition = std::move(condition)]() mutable { return !condition(); });
}

// A result that is set later. Copies share their state, and any number of routines may await it.
// Only the first Set, Fail or Cancel counts; later ones return false.
template <class T = void>
class Completion {
  using Stored = std::conditional_t<std::is_void_v<T>, std::monostate, T>;
  struct State {
    std::optional<Stored> value;
    std::exception_ptr error;
  };

 public:
  bool IsDone() const { return state_->value || state_->error; }
  template <class... V>
  bool Set(V&&... value) const {
    if (IsDone()) return false;
    state_->value.emplace(std::forward<V>(value)...);
    return true;
  }
  bool Fail(std::exception_ptr error) const {
    if (IsDone()) return false;
    state_->error = std::move(error);
    return true;
  }
  template <class E>
    requires std::derived_from<E, std::exception>
  bool Fail(E error) const {
    return Fail(std::make_exception_ptr(std::move(error)));
  }
  bool Cancel() const { return Fail(CancelledError()); }

  Task<T> Wait() const { return Wait(state_); }
  auto operator co_await() const { return Awaiter(state_); }

 private:
  struct IsSet {
    std::shared_ptr<State> state;
    bool operator()() const { return state->value || state->error; }
  };
  struct Awaiter : detail::ConditionWait<IsSet> {
    explicit Awaiter(std::shared_ptr<State> state)
        : detail::ConditionWait<IsSet>(IsSet{std::move(state)}) {}
    T await_resume() {
      State& state = *this->condition.state;
      if (state.error) std::rethrow_exception(state.error);
      if constexpr (!std::is_void_v<T>) return *state.value;
    }
  };
  static Task<T> Wait(std::shared_ptr<State> state) {
    co_return co_await Awaiter(std::move(state));
  }

  std::shared_ptr<State> state_ = std::make_shared<State>();
};

// A CancellationSource cancels the tasks that run with its token. Copies share their state.
class CancellationToken {
 public:
  CancellationToken() = default;
  bool IsCancelled() const { return cancelled_ && *cancelled_; }
  void ThrowIfCancelled() const {
    if (IsCancelled()) throw CancelledError();
  }

 private:
  friend class CancellationSource;
  std::shared_ptr<bool> cancelled_;
};
class CancellationSource {
 public:
  CancellationSource() { token_.cancelled_ = std::make_shared<bool>(false); }
  void Cancel() const { *token_.cancelled_ = true; }
  bool IsCancelled() const { return token_.IsCancelled(); }
  const CancellationToken& Token() const { return token_; }

 private:
  CancellationToken token_;
};

namespace detail {

// Stops the routine at the end of the scope.
struct StopGuard {
  RoutineHandle handle;
  StopGuard(RoutineHandle handle) : handle(handle) {}
  StopGuard(StopGuard&& other) noexcept : handle(std::exchange(other.handle, {})) {}
  ~StopGuard() { handle.Stop(); }
};

template <class T>
Routine Capture(Task<T> task, Completion<T> into) {
  try {
    if constexpr (std::is_void_v<T>) {
      co_await std::move(task);
      into.Set();
    } else {
      into.Set(co_await std::move(task));
    }
  } catch (...) {
    into.Fail(std::current_exception());
  }
}

double Now(ClockKind clock);

}  // namespace detail

// Stops the task and throws TimeoutError if it takes longer than `seconds` of game time.
template <class T>
Task<T> WithTimeout(Task<T> task, double seconds) {
  Completion<T> result;
  detail::StopGuard running = Forget(detail::Capture(std::move(task), result));
  double end = detail::Now(detail::ClockKind::Game) + seconds;
  co_await Until([&] { return result.IsDone() || detail::Now(detail::ClockKind::Game) >= end; });
  if (!result.IsDone()) throw TimeoutError();
  co_return co_await result;
}
// Stops the task and throws CancelledError when the token is cancelled.
template <class T>
Task<T> WithToken(Task<T> task, CancellationToken token) {
  Completion<T> result;
  detail::StopGuard running = Forget(detail::Capture(std::move(task), result));
  co_await Until([&] { return result.IsDone() || token.IsCancelled(); });
  if (!result.IsDone()) throw CancelledError();
  co_return co_await result;
}
// Runs the tasks concurrently. When all have ended, rethrows the first error in list order.
Routine WhenAll(std::vector<Routine> tasks);
// Returns the index of the first task to end, and stops the others.
Task<size_t> WhenAny(std::vector<Routine> tasks);

}  // namespace engine
