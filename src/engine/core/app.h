#pragma once
// The running application. It steps the frames and owns all state that lives for a whole run, so
// destroying it leaves nothing behind for the next run.
#include <atomic>
#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <random>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "engine/core/event.h"

namespace engine {

class Scheduler;
class World;

enum class LogLevel : uint8_t { Debug, Info, Warning, Error };

struct AppOptions {
  std::string dataFolder;  // preferences, protected values, downloads; empty: a temporary one
  std::string contentFolder = "content";
  std::string contentSource;  // folder or address of the operator's content; empty: the usual one
  uint64_t seed = 0;          // 0: a random seed
  bool virtualTime = false;   // clocks move only with the frames
  bool quiet = false;         // no log lines to the console
};

class App {
 public:
  explicit App(AppOptions options = {});
  ~App();
  App(const App&) = delete;

  static App& Current() {
    if (!current_) ThrowNotRunning();
    return *current_;
  }
  static bool IsRunning();  // false outside of a run and during shutdown

  const AppOptions options;

  // Runs one frame: posted calls, input, fixed steps, updates, tweens, routines, animators, late
  // updates, layout, end-of-frame routines, destruction.
  void Step(double seconds);
  // Runs frames until Quit: at the target rate, or without pauses under virtual time.
  void Run();
  void Quit() { quitting_ = true; }
  bool IsQuitting() const { return quitting_; }

  // Queues a call for the main thread, at the beginning of the next frame. Thread-safe.
  void Post(std::function<void()> call);

  // Sockets and transfers are real even under virtual time. To keep runs repeatable, each frame
  // then begins by calling `settle` until it returns false; it processes all pending I/O and
  // returns whether there was any.
  void AddTraffic(std::function<bool()> settle) { traffic_.push_back(std::move(settle)); }

  // The single instance of T in this run. It is created on first use, from any thread; instances
  // are destroyed with the App, in reverse order of creation.
  template <class T>
  T& State();
  template <class T>
  T* FindState() const;  // null if not created yet

  std::mt19937_64& Random() { return random_; }

  // --- events of the application as a whole
  Event<bool> OnPause;  // true: goes to the background
  Event<bool> OnFocus;
  Event<> OnQuit;
  // Both are always raised on the main thread.
  Event<LogLevel, const std::string&> OnLog;      // every line
  Event<LogLevel, const std::string&> OnProblem;  // only warnings and errors

  int targetFrameRate = 60;
  const std::thread::id mainThread = std::this_thread::get_id();

 private:
  friend struct Clock;
  friend class Scheduler;
  friend class World;
  friend void Log(LogLevel level, std::string_view text);
  friend bool IsLogged(LogLevel level);
  static inline App* current_ = nullptr;
  [[noreturn]] static void ThrowNotRunning();
  void SettleTraffic();
  void RunPosted();
  // The place of T in `states_`. Until the first T is made it is 0, a place that stays empty.
  template <class T>
  static inline std::atomic<size_t> stateIndex_ = 0;
  void* MakeState(std::atomic<size_t>& index, void* (*make)(), void (*destroy)(void*));

  struct Times {
    double game = 0, real = 0, fixed = 0;
    double delta = 0, realDelta = 0, smoothDelta = 0, scale = 1, fixedDelta = 0.02;
    int64_t frame = 0;
    int64_t wallOffset = 0;  // microseconds that virtual time has moved the wall clock
  } times_;
  std::mt19937_64 random_;
  // Read without a lock; created under `making_`.
  std::unique_ptr<std::atomic<void*>[]> states_;
  struct MadeState {
    size_t index;
    void (*destroy)(void*);
  };
  std::vector<MadeState> madeStates_;  // in order
  std::recursive_mutex making_;
  std::unique_ptr<Scheduler> scheduler_;
  std::unique_ptr<World> world_;
  struct Inbox;
  std::unique_ptr<Inbox> inbox_;
  std::list<std::function<bool()>> traffic_;  // a call may add to it
  bool quitting_ = false;
  bool ending_ = false;
};

template <class T>
T& App::State() {
  void* object = FindState<T>();
  if (!object) [[unlikely]]
    object = MakeState(
        stateIndex_<T>, []() -> void* { return new T; },
        [](void* made) { delete static_cast<T*>(made); });
  return *static_cast<T*>(object);
}
template <class T>
T* App::FindState() const {
  return static_cast<T*>(states_[stateIndex_<T>].load(std::memory_order_acquire));
}

// Use this in place of a mutable static: there is one instance per run.
template <class T>
T& RunState() {
  return App::Current().State<T>();
}

// Time in seconds. Every wait and time-out names the clock it uses.
struct Clock {
  static float Delta() { return static_cast<float>(App::Current().times_.delta); }  // scaled
  static float RealDelta() { return static_cast<float>(App::Current().times_.realDelta); }
  static float SmoothDelta() { return static_cast<float>(App::Current().times_.smoothDelta); }
  static double Game() { return App::Current().times_.game; }  // scaled, at the frame's beginning
  static double Real() {
    return App::Current().times_.real;
  }  // since start, at the frame's beginning
  static int64_t Frame() { return App::Current().times_.frame; }
  static double Scale() { return App::Current().times_.scale; }
  static void SetScale(double scale) { App::Current().times_.scale = scale; }
  static double FixedDelta() { return App::Current().times_.fixedDelta; }
  static void SetFixedDelta(double seconds) { App::Current().times_.fixedDelta = seconds; }
  // Microseconds since 1970, UTC. Moves with the frames under virtual time.
  static int64_t WallMicroseconds();
  static void ShiftWall(double seconds);  // for tests and for a device whose clock is changed
};

// --- logging, from any thread. Handlers of App::OnLog get a worker's lines in the next frame.
void Log(LogLevel level, std::string_view text);
// False if nobody would get a line of that level, so that a costly one need not be put together.
bool IsLogged(LogLevel level);
inline void LogDebug(std::string_view text) { Log(LogLevel::Debug, text); }
inline void LogInfo(std::string_view text) { Log(LogLevel::Info, text); }
inline void LogWarning(std::string_view text) { Log(LogLevel::Warning, text); }
inline void LogError(std::string_view text) { Log(LogLevel::Error, text); }
// Logs the exception that is being handled as one error line. CancelledError is not logged.
void LogCurrentException(std::string_view where);
// Runs a step. If it throws, that is logged, and the result is a default one.
template <class F>
auto Try(std::string_view where, F&& step) -> decltype(step()) {
  try {
    return step();
  } catch (...) {
    LogCurrentException(where);
    return decltype(step())();
  }
}

// --- random numbers, from the run's seeded generator
float RandomFloat(float min, float max);  // both ends included
int RandomInt(int min, int maxExcluded);  // returns min if the range is empty

}  // namespace engine
