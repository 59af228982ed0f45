#pragma once

namespace client::practice {

// The practice operator's Christmas event. It is out of season until it is begun.
struct Christmas {
  static Christmas& Current() { return RunState<Christmas>(); }

  int64_t start = 0, hotTime = 0, end = 0;  // the mini game runs until the hot time

  void Begin(int daysToHotTime);  // today; tells all clients, as End does
  void End();
  bool IsRunning() const;
};

}  // namespace client::practice
