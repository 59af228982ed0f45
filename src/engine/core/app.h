#pragma once
// The running application: it owns all that lives for a whole run and steps the frames. Ending it
// ends everything, so nothing of one run is left for the next.
#include <atomic>
#include <functional>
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
  uint64_t seed = 0;          // 0: from the system
  bool virtualTime = false;   // clocks move only with the frames
  bool quiet = false;         // no log lines to the console
};

class App {
 public:
  explicit App(AppOptions options = {});
  ~App();
  App(const App&) = delete;

  static App& Current();
  static bool IsRunning();  // false outside of a run and while it ends

  const AppOptions options;

  // One frame: fixed steps, posted calls, updates, routines, animation, late updates, end of frame.
  void Step(double seconds);
  // Frames at the target rate, or at once under virtual time, until Quit.
  void Run();
  void Quit() { quitting_ = true; }
  bool IsQuitting() const { return quitting_; }

  // From any thread: run on the main thread at the beginning of the next frame, in order.
  void Post(std::function<void()> call);

  // Sockets and transfers are real even where time is virtual. Then every frame begins by letting
  // them come to rest: `settle` moves what can be moved at once and says whether anything was.
  void AddTraffic(std::function<bool()> settle) { traffic_.push_back(std::move(settle)); }

  // The one instance of T in this run, made at its first use, from whatever thread, and ended, last
  // made first, with it.
  template <class T>
  T& State();
  template <class T>
  T* FindState() const;  // none if not made yet

  std::mt19937_64& Random() { return random_; }

  // --- events of the application as a whole
  Event<bool> OnPause;  // true: goes to the background
  Event<bool> OnFocus;
  Event<> OnQuit;
  Event<LogLevel, const std::string&> OnLog;  // always raised on the main thread

  int targetFrameRate = 60;
  const std::thread::id mainThread = std::this_thread::get_id();

 private:
  friend struct Clock;
  friend class Scheduler;
  friend class World;
  static size_t NextStateIndex();
  template <class T>
  static size_t StateIndex() {
    static const size_t index = NextStateIndex();
    return index;
  }
  void* MakeState(size_t index, void* (*make)(), void (*destroy)(void*));

  struct Times {
    double game = 0, real = 0, fixed = 0;
    double delta = 0, realDelta = 0, smoothDelta = 0, scale = 1, fixedDelta = 0.02;
    int64_t frame = 0;
    int64_t wallOffset = 0;  // microseconds that virtual time has moved the wall clock
  } times_;
  std::mt19937_64 random_;
  // Looked up without a lock; made under one, from any thread.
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
  std::vector<std::function<bool()>> traffic_;
  bool quitting_ = false;
  bool ending_ = false;
};

template <class T>
T& App::State() {
  size_t index = StateIndex<T>();
  void* object = states_[index].load(std::memory_order_acquire);
  if (!object) [[unlikely]]
    object = MakeState(
        index, []() -> void* { return new T; }, [](void* made) { delete static_cast<T*>(made); });
  return *static_cast<T*>(object);
}
template <class T>
T* App::FindState() const {
  return static_cast<T*>(states_[StateIndex<T>()].load(std::memory_order_acquire));
}

// What would be a class-wide variable: one per run.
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

// --- logging. Handlers of App::OnLog see every line.
void Log(LogLevel level, std::string_view text);
inline void LogDebug(std::string_view text) { Log(LogLevel::Debug, text); }
inline void LogInfo(std::string_view text) { Log(LogLevel::Info, text); }
inline void LogWarning(std::string_view text) { Log(LogLevel::Warning, text); }
inline void LogError(std::string_view text) { Log(LogLevel::Error, text); }
// The exception being handled, as one line; cancellations are silent.
void LogCurrentException(std::string_view where);

// --- chance, from the run's seeded source
float RandomFloat(float min, float max);  // both ends included
int RandomInt(int min, int maxExcluded);  // min where the range is empty

}  // namespace engine
