#pragma once
// The waiting coroutines of a run.
#include <vector>

#include "engine/core/wait.h"

namespace engine {

class Scheduler {
 public:
  Scheduler();
  ~Scheduler();
  static Scheduler& Current();

  void BeginFrame();
  void RunRoutines();
  void RunEndOfFrame();
  // Stops all routines that belong to no component.
  void StopOwnerless();

 private:
  friend struct detail::FrameWait;
  friend struct detail::TimerWait;
  friend struct detail::Running;
  friend class Component;
  friend RoutineHandle Forget(Routine task);

  // A 4-ary heap of timer waits, ordered by due time and then by the order in which they began.
  struct Sleepers {
    struct Entry {
      double due;
      uint64_t order;
      detail::TimerWait* wait;
      bool operator<(const Entry& o) const { return due != o.due ? due < o.due : order < o.order; }
    };
    std::vector<Entry> entries;
    void Add(Entry entry);
    void RemoveAt(size_t slot);
    void Up(size_t slot);
    void Down(size_t slot);
    void Place(size_t slot, Entry entry);
  };

  static void Start(detail::Running* running, detail::Running** list);
  void RunList(detail::FrameWait& head);
  void Wake(Sleepers& sleepers, double now);

  detail::FrameWait perFrame_, endOfFrame_;
  detail::FrameWait frameStart_;  // an entry of perFrame_: the waits behind it began in this frame
  Sleepers sleepers_[2];
  uint64_t nextOrder_ = 0;
  detail::Running* ownerless_ = nullptr;
};

}  // namespace engine
