/*
 * Runs the application from start to teardown: it hands out object identities, keeps the per-run
 * state, steps the frames, tells the time, logs and draws random numbers. Run calls Step, which
 * moves the clocks first and then drives input, world, tweens, routines and layout in a fixed
 * order. Work from other threads, log lines among it, enters through Post and is executed by
 * RunPosted on the thread that steps. One App may exist at a time, and current_ stays set until
 * the destructor has taken down states, world and scheduler.
 */
#include "engine/core/app.h"

#include <fmt/format.h>

#include "engine/animation/tweens.h"
#include "engine/core/scheduler.h"
#include "engine/text/printable.h"
#include "engine/ui/input.h"
#include "engine/ui/ui_system.h"

namespace engine {

// --- identities ---------------------------------------------------------------------------------

namespace detail {

uint32_t generations[kMaxIdentities];

namespace {
std::vector<uint32_t>& FreeIdentities() {
  static std::vector<uint32_t> free;
  return free;
}
// Counting starts at 1, so index 0 is not handed out.
uint32_t nextIdentity = 1;
}  // namespace

uint32_t AcquireIdentity() {
  auto& free = FreeIdentities();
  if (free.empty()) {
    if (nextIdentity == kMaxIdentities) throw std::bad_alloc();
    return nextIdentity++;
  }
  uint32_t index = free.back();
  free.pop_back();
  return index;
}

// The generation changes before the index becomes free, so the next holder of the same index
// differs from the last one by its generation.
void ReleaseIdentity(uint32_t index) {
  ++generations[index];
  FreeIdentities().push_back(index);
}

void ThrowNone(std::string_view type) { throw NoneError(std::string(type) + " is none"); }

}  // namespace detail

// --- the run ------------------------------------------------------------------------------------

namespace {

int64_t SystemMicroseconds() {
  return std::chrono::duration_cast<std::chrono::microseconds>(
             std::chrono::system_clock::now().time_since_epoch())
      .count();
}

// Virtual time begins at a fixed date, so that runs are repeatable.
constexpr int64_t kVirtualStart = 1'700'000'000'000'000;

// The drawn seed is written back into the options, so options.seed tells which seed repeats the
// run.
AppOptions WithSeed(AppOptions options) {
  if (options.seed == 0) options.seed = std::random_device()();
  return options;
}

}  // namespace

struct App::Inbox {
  std::mutex mutex;
  std::vector<std::function<void()>> calls;
  std::atomic<bool> hasCalls = false;  // spares most frames the lock
  bool closed = false;
};

constexpr size_t kMaxStates = 8192;

App::App(AppOptions given)
    : options(WithSeed(std::move(given))),
      states_(std::make_unique<std::atomic<void*>[]>(kMaxStates)),
      inbox_(std::make_unique<Inbox>()) {
  // Throwing here skips ~App, so the running application keeps its current_. For the new one it is
  // set before the scheduler and the world are made, whose constructors can then use
  // App::Current().
  if (current_) throw std::logic_error("an application is running already");
  current_ = this;
  random_.seed(options.seed);
  scheduler_ = std::make_unique<Scheduler>();
  world_ = std::make_unique<World>();
}

App::~App() {
  OnQuit.Raise();
  ending_ = true;
  scheduler_->StopOwnerless();
  world_->Clear();
  scheduler_->StopOwnerless();
  {
    // A posted call may own a socket, which must be destroyed before the I/O state is.
    std::vector<std::function<void()>> unheard;
    // Declared after `unheard`, so the lock is released before the calls are destroyed. A
    // destructor that posts again would otherwise lock the same mutex twice; this way it finds the
    // inbox closed and its call is dropped.
    std::lock_guard lock(inbox_->mutex);
    inbox_->closed = true;
    unheard.swap(inbox_->calls);
  }
  // One at a time from the back, because a state's destructor may create another state, which is
  // then appended and destroyed in turn. The slot is emptied before destroy runs, so FindState
  // returns null for a state that is going away.
  while (!madeStates_.empty()) {
    MadeState last = madeStates_.back();
    madeStates_.pop_back();
    last.destroy(states_[last.index].exchange(nullptr));
  }
  world_->Clear();  // frees the objects that routines had pinned
  world_.reset();
  scheduler_.reset();
  current_ = nullptr;
}

void App::ThrowNotRunning() { throw std::logic_error("no application is running"); }
bool App::IsRunning() { return current_ && !current_->ending_; }

// The mutex is recursive since make() may ask for another state. That inner one enters madeStates_
// first and so is destroyed after the one that uses it. Place numbers are static and stay with
// their types from run to run.
void* App::MakeState(std::atomic<size_t>& index, void* (*make)(), void (*destroy)(void*)) {
  std::lock_guard lock(making_);
  static size_t lastIndex = 0;
  if (index == 0) index = ++lastIndex;
  if (index >= kMaxStates) std::abort();  // raise the limit
  // Another thread may have made it while this one waited for the lock.
  if (void* made = states_[index].load(std::memory_order_relaxed)) return made;
  void* made = make();
  states_[index].store(made, std::memory_order_release);
  madeStates_.push_back({index, destroy});
  return made;
}

void App::Post(std::function<void()> call) {
  std::lock_guard lock(inbox_->mutex);
  if (inbox_->closed) return;
  inbox_->calls.push_back(std::move(call));
  inbox_->hasCalls = true;
}

// Goes round until a whole pass moves nothing, since what one source settles may give another
// something to do. Without virtual time the loop doesn't start.
void App::SettleTraffic() {
  for (bool moved = options.virtualTime; moved;) {
    moved = false;
    for (auto& settle : traffic_) moved |= settle();
  }
}

void App::RunPosted() {
  if (!inbox_->hasCalls) return;
  // Taken out under the lock but run without it, so a call may post another, which waits for the
  // next frame.
  std::vector<std::function<void()>> calls;
  {
    std::lock_guard lock(inbox_->mutex);
    calls.swap(inbox_->calls);
    inbox_->hasCalls = false;
  }
  for (auto& call : calls) Try("posted call", call);
}

void App::Step(double seconds) {
  // A standstill of the process is no time in which an answer could have come or a player could
  // have read a notice.
  constexpr double kLongestFrame = 1 / 3.;
  Times& t = times_;
  ++t.frame;
  t.realDelta = seconds;
  // A real frame of 2 s at scale 1 counts as 0.333 s of game time, while `real` grows by the full
  // 2 s. Virtual frames aren't cut.
  t.delta = (options.virtualTime ? seconds : std::min(seconds, kLongestFrame)) * t.scale;
  t.real += seconds;
  t.game += t.delta;
  t.smoothDelta += (t.delta - t.smoothDelta) * 0.2;
  if (options.virtualTime) t.wallOffset += std::llround(seconds * 1e6);

  scheduler_->BeginFrame();
  SettleTraffic();
  RunPosted();
  Input::Current().Step();

  // After a long frame, fixed steps catch up on at most a quarter of a second.
  t.fixed = std::max(t.fixed, t.game - 0.25);
  // If game jumps from 0 to 0.333, fixed is first raised to 0.083, and 12 steps of 0.02 bring it
  // to 0.323. The remaining 0.01 carries over to the next frame.
  while (t.fixed + t.fixedDelta <= t.game) {
    t.fixed += t.fixedDelta;
    world_->FixedStep();
  }
  world_->UpdateStep();
  if (auto* tweens = FindState<Tweens>()) tweens->Step();
  scheduler_->RunRoutines();
  world_->AnimateStep();
  world_->LateStep();
  UISystem::Current().Update();
  scheduler_->RunEndOfFrame();
  world_->DestroyStep();
  world_->FreeStep();
}

void App::Run() {
  using Time = std::chrono::steady_clock;
  auto last = Time::now();
  while (!quitting_) {
    // A rate of zero or less counts as 1, which avoids dividing by zero.
    double frame = 1.0 / std::max(targetFrameRate, 1);
    if (options.virtualTime) {
      Step(frame);
      continue;
    }
    std::this_thread::sleep_until(last + std::chrono::duration<double>(frame));
    auto now = Time::now();
    Step(std::chrono::duration<double>(now - last).count());
    last = now;
  }
}

int64_t Clock::WallMicroseconds() {
  const App& app = App::Current();
  // Under virtual time a frame of 1/60 s adds 16,667, as Step rounds to whole microseconds.
  return (app.options.virtualTime ? kVirtualStart : SystemMicroseconds()) + app.times_.wallOffset;
}
void Clock::ShiftWall(double seconds) {
  App::Current().times_.wallOffset += std::llround(seconds * 1e6);
}

// --- logging ------------------------------------------------------------------------------------

bool IsLogged(LogLevel level) {
  // Read directly because App::Current() throws when there is no application, and logging has to
  // work then too.
  const App* current = App::current_;
  // A worker may not look at the handlers.
  return level >= LogLevel::Warning || !current ||
         std::this_thread::get_id() != current->mainThread || !current->OnLog.Empty();
}

void Log(LogLevel level, std::string_view text) {
  if (!IsLogged(level)) return;
  constexpr std::string_view names[] = {"debug", "info", "warning", "error"};
  App* current = App::current_;
  if (!current || (!current->options.quiet && level >= LogLevel::Warning))
    fmt::print(stderr, "{}: {}\n", names[static_cast<size_t>(level)], text::Printable(text));
  if (!current) return;
  // The line is copied, as a posted call runs after the caller's text may be gone.
  auto raise = [current, level, line = std::string(text)] {
    current->OnLog.Raise(level, line);
    if (level >= LogLevel::Warning) current->OnProblem.Raise(level, line);
  };
  if (std::this_thread::get_id() == current->mainThread)
    raise();
  else
    current->Post(std::move(raise));
}

void LogCurrentException(std::string_view where) {
  // Needs an exception in flight: a bare throw outside of a catch block ends the process.
  try {
    throw;
  } catch (const CancelledError&) {
  } catch (const std::exception& error) {
    LogError(fmt::format("{}: {}", where, error.what()));
  } catch (...) {
    LogError(fmt::format("{}: unknown error", where));
  }
}

// --- chance -------------------------------------------------------------------------------------

float RandomFloat(float min, float max) {
  // The shift leaves 53 bits, which a double holds exactly. Dividing by the largest such value
  // gives 0 to 1 with both ends reachable.
  auto bits = static_cast<double>(App::Current().Random()() >> 11);
  return static_cast<float>(min + (max - min) * (bits / double((1ull << 53) - 1)));
}

int RandomInt(int min, int maxExcluded) {
  if (maxExcluded <= min) return min;
  // Widened first, so that even the span from the lowest to the highest int doesn't overflow.
  // RandomInt(1, 7) has a range of 6; the remainder is 0 to 5 and the result 1 to 6.
  auto range = static_cast<uint64_t>(int64_t{maxExcluded} - min);
  return static_cast<int>(min + static_cast<int64_t>(App::Current().Random()() % range));
}

}  // namespace engine
