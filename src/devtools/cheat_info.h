#pragma once

namespace client {

// What testers force on the next spins of a numbered machine. Only test servers honour it.
struct CheatInfo {
  std::vector<int> symbols;
  int cheatkey = 0;
  static CheatInfo& Current() { return RunState<CheatInfo>(); }
};

}  // namespace client
