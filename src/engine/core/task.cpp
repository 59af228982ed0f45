/*
 * Runs coroutines as routines: it pools their frames, resumes them once per frame, at its end or
 * when a timer is due, and settles those that finish or are stopped. Forget starts a routine at
 * once, and its waits then sit in a circular list or in a heap per clock. BeginFrame has to
 * precede RunRoutines in a frame, because it marks which waits are older. A routine isn't freed
 * while it is on the call stack.
 */
#include "engine/core/task.h"

#include "engine/core/scheduler.h"

namespace engine {

namespace detail {

// Under the sanitizer each frame is its own allocation, so that use after free is detected.
#if __has_feature(address_sanitizer)
void* AllocateFrame(size_t size) { return ::operator new(size); }
void FreeFrame(void* frame, size_t size) { ::operator delete(frame, size); }
#else
namespace {
constexpr size_t kStep = 64, kClasses = 32;
struct FreeBlock {
  FreeBlock* next;
};
// One list of freed blocks per size in steps of 64 bytes, up to 2048. Each thread has its own
// lists, so no lock is needed.
thread_local FreeBlock* freeFrames[kClasses + 1];
}  // namespace

void* AllocateFrame(size_t size) {
  // Rounds up: 100 bytes give index 2, a block of 128. FreeFrame must get the same size to reach
  // the same list.
  size_t index = (size + kStep - 1) / kStep;
  if (index > kClasses) return ::operator new(size);
  if (FreeBlock* block = freeFrames[index]) {
    freeFrames[index] = block->next;
    return block;
  }
  return ::operator new(index * kStep);
}
void FreeFrame(void* frame, size_t size) {
  size_t index = (size + kStep - 1) / kStep;
  if (index > kClasses) return ::operator delete(frame, size);
  // The link is stored in the freed block itself.
  freeFrames[index] = new (frame) FreeBlock{freeFrames[index]};
}
#endif

// link is the address of the pointer that leads here, be it the list's head or the previous
// entry's next, so removal needs no search. A second call does nothing.
void Running::Unlist() {
  if (!link) return;
  *link = next;
  if (next) next->link = link;
  link = nullptr;
  next = nullptr;
}

void Running::Resume(std::coroutine_handle<> at) {
  // While depth is above 0, Settle won't free the frame, so a routine can stop itself while it
  // runs. After the last Settle this object may be gone.
  ++depth;
  if (!stopped) at.resume();
  --depth;
  Settle();
}

bool Running::Test(FrameWait& wait) {
  ++depth;
  bool over = wait.ready(wait);
  --depth;
  // A stopped routine counts as over but isn't settled here, so the wait still exists when RunList
  // unlinks it.
  return over || stopped;
}

void Running::Settle() {
  if (depth == 0 && (finished || stopped)) Free();
}

void Running::Free() {
  identity.Release();
  Unlist();
  frame.destroy();
  // An error goes to the routines that await this one; without any, it is reported under the
  // routine's name.
  if (error && !waiters)
    Try(name.empty() ? "routine" : name, [this] { std::rethrow_exception(error); });
  while (Waiter* waiter = waiters) {
    // Each waiter is taken off the list and loses its target before it resumes, so its destructor
    // doesn't search a list that is being emptied.
    waiters = waiter->nextWaiter;
    waiter->target = nullptr;
    waiter->error = error;
    waiter->Resume();
  }
  delete this;
}

void Running::Stop() {
  if (stopped || finished) return;
  stopped = true;
  identity.Release();
  Unlist();
  // Routines that await this one are cancelled in the next frame, not inside this call.
  while (Waiter* waiter = waiters) {
    waiters = waiter->nextWaiter;
    waiter->target = nullptr;
    waiter->cancelled = true;
    waiter->Link(false);
  }
  Settle();
}

// Appends, so waiters resume in the order in which they began to wait.
void Waiter::Enlist() {
  Waiter** last = &target->waiters;
  while (*last) last = &(*last)->nextWaiter;
  *last = this;
}

Waiter::~Waiter() {
  if (!at || !target) return;
  for (Waiter** link = &target->waiters; *link; link = &(*link)->nextWaiter)
    if (*link == this) {
      *link = nextWaiter;
      return;
    }
}

void FrameWait::Link(bool endOfFrame) {
  Scheduler& scheduler = Scheduler::Current();
  FrameWait& head = endOfFrame ? scheduler.endOfFrame_ : scheduler.perFrame_;
  // The list is circular, so linking in before the head puts the wait at the end.
  next = &head;
  previous = head.previous;
  previous->next = this;
  head.previous = this;
}

void TimerWait::Enter() {
  Scheduler& scheduler = Scheduler::Current();
  // A negative delay counts as 0. The running number puts waits with equal due times in order.
  scheduler.sleepers_[static_cast<size_t>(clock)].Add(
      {Now(clock) + std::max(seconds, 0.0), scheduler.nextOrder_++, this});
}

void TimerWait::Leave() {
  Scheduler::Current().sleepers_[static_cast<size_t>(clock)].RemoveAt(slot);
}

double Now(ClockKind clock) { return clock == ClockKind::Game ? Clock::Game() : Clock::Real(); }

}  // namespace detail

Scheduler::Scheduler() {
  perFrame_.next = perFrame_.previous = &perFrame_;
  endOfFrame_.next = endOfFrame_.previous = &endOfFrame_;
}

Scheduler::~Scheduler() {
  StopOwnerless();
  perFrame_.next = endOfFrame_.next = frameStart_.next = nullptr;
}

Scheduler& Scheduler::Current() { return *App::Current().scheduler_; }

void Scheduler::Start(detail::Running* running, detail::Running** list) {
  running->identity = Identity::Acquire();
  running->next = *list;
  running->link = list;
  if (*list) (*list)->link = &running->next;
  *list = running;
}

RoutineHandle Forget(Routine task) {
  if (!task) return {};
  auto* running = new detail::Running;
  auto frame = task.Release();
  frame.promise().running = running;
  running->frame = frame;
  Scheduler::Start(running, &Scheduler::Current().ownerless_);
  // Made before the first Resume, in which the routine may already finish and be deleted.
  RoutineHandle handle(running);
  running->Resume(frame);
  return handle;
}

void Scheduler::StopOwnerless() {
  while (ownerless_) ownerless_->Stop();
}

void Scheduler::Sleepers::Place(size_t slot, Entry entry) {
  entries[slot] = entry;
  // The wait knows its slot, so Leave can remove it without searching the heap.
  entry.wait->slot = slot;
}
void Scheduler::Sleepers::Up(size_t slot) {
  Entry entry = entries[slot];
  // Children of slot n are 4n + 1 to 4n + 4: slot 7 has parent 1, whose children are 5 to 8.
  for (; slot > 0 && entry < entries[(slot - 1) / 4]; slot = (slot - 1) / 4)
    Place(slot, entries[(slot - 1) / 4]);
  Place(slot, entry);
}
void Scheduler::Sleepers::Down(size_t slot) {
  Entry entry = entries[slot];
  for (size_t first; (first = slot * 4 + 1) < entries.size();) {
    size_t least = first;
    for (size_t i = first + 1; i < std::min(first + 4, entries.size()); ++i)
      if (entries[i] < entries[least]) least = i;
    if (!(entries[least] < entry)) break;
    Place(slot, entries[least]);
    slot = least;
  }
  Place(slot, entry);
}
void Scheduler::Sleepers::Add(Entry entry) {
  entries.push_back(entry);
  Up(entries.size() - 1);
}
void Scheduler::Sleepers::RemoveAt(size_t slot) {
  // Marks the wait as being in no heap.
  entries[slot].wait->slot = SIZE_MAX;
  Entry last = entries.back();
  entries.pop_back();
  if (slot == entries.size()) return;
  // The last entry fills the gap. It may come from another branch and be due before the new parent
  // or after the new children, so both directions are tried.
  Place(slot, last);
  Up(slot);
  Down(last.wait->slot);
}

void Scheduler::Wake(Sleepers& sleepers, double now) {
  uint64_t end = nextOrder_;  // waits that begin during this loop last at least one frame
  while (!sleepers.entries.empty()) {
    auto top = sleepers.entries.front();
    if (top.due > now || top.order >= end) break;
    // Removed before it resumes, since the routine may add or remove timers itself.
    sleepers.RemoveAt(0);
    top.wait->Resume();
  }
}

void Scheduler::RunList(detail::FrameWait& head) {
  if (head.next == &head) return;
  // The cursor and the end are entries of the list, so they stay valid when a resumed routine adds
  // or removes waits.
  auto insertAfter = [](detail::FrameWait& at, detail::FrameWait& marker) {
    marker.previous = &at;
    marker.next = at.next;
    at.next->previous = &marker;
    at.next = &marker;
  };
  detail::FrameWait end;
  // Waits added during the run land behind this marker and are left for a later one.
  insertAfter(*head.previous, end);
  bool isOfThisFrame = false;  // then only a condition can end it already
  for (detail::FrameWait* wait = head.next; wait != &end;) {
    // Waits before frameStart_ are from earlier frames, and plain ones among them resume. The
    // end-of-frame list has no such marker, so there the flag stays false.
    isOfThisFrame |= wait == &frameStart_;
    if (wait->ready ? !wait->running->Test(*wait) : isOfThisFrame) {
      wait = wait->next;
      continue;
    }
    detail::FrameWait cursor;
    insertAfter(*wait, cursor);
    wait->Unlink();
    wait->Resume();
    wait = cursor.next;
  }
}

void Scheduler::BeginFrame() {
  // Moves the marker behind all the waits that are linked so far.
  if (frameStart_.next) frameStart_.Unlink();
  frameStart_.Link(false);
}

void Scheduler::RunRoutines() {
  Wake(sleepers_[0], Clock::Game());
  Wake(sleepers_[1], Clock::Real());
  RunList(perFrame_);
}

void Scheduler::RunEndOfFrame() { RunList(endOfFrame_); }

Routine WhenAll(std::vector<Routine> tasks) {
  // The captured tasks are given references to these elements, so the vector gets its full size
  // now and never grows.
  std::vector<Completion<>> results(tasks.size());
  std::vector<detail::StopGuard> running;
  running.reserve(tasks.size());
  for (size_t i = 0; i < tasks.size(); ++i)
    running.push_back(Forget(detail::Capture(std::move(tasks[i]), results[i])));
  // Waits until all are done before it awaits any result, so a task that ends early doesn't cut
  // the others short.
  for (auto& result : results) co_await Until([&] { return result.IsDone(); });
  for (auto& result : results) co_await result;
}

Task<size_t> WhenAny(std::vector<Routine> tasks) {
  std::vector<Completion<>> results(tasks.size());
  std::vector<detail::StopGuard> running;
  running.reserve(tasks.size());
  size_t first = 0;
  for (size_t i = 0; i < tasks.size(); ++i)
    running.push_back(Forget(detail::Capture(std::move(tasks[i]), results[i])));
  co_await Until([&] {
    // If several are done at the same check, the lowest index wins. An empty list ends the wait at
    // once and returns 0.
    for (first = 0; first < results.size(); ++first)
      if (results[first].IsDone()) return true;
    return results.empty();
  });
  if (first < results.size()) co_await results[first];
  co_return first;
}

}  // namespace engine
