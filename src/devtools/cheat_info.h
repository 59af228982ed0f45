#pragma once
#include <vector>

#include "engine/core/app.h"

namespace client {

// What testers want the next spins of a numbered machine to bring. Only servers for tests heed it.
struct CheatInfo {
  std::vector<int> symbols;
  int cheatkey = 0;
  static CheatInfo& Current() { return RunState<CheatInfo>(); }
};

}  // namespace client
