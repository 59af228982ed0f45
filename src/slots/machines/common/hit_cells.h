#pragma once
#include "slots/framework/machine/spin_result.h"

namespace slots {

// Whether the cell is one of those that win.
inline bool HitsCell(const SpinResult::WinInfo& win, SymbolPosition cell) {
  auto reel = static_cast<size_t>(cell.reelIndex);
  return reel < win.hitSymbolPositions.size() &&
         std::ranges::count(win.hitSymbolPositions[reel], cell.mainIndex) > 0;
}

}  // namespace slots
