#pragma once
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"

namespace slots {

struct VisibleCell {
  Ref<BaseReel> reel;
  int column = 0, row = 0;

  Ref<Symbol> GetSymbol(bool includeSticky = false) const {
    return reel->GetMainSymbol(row, includeSticky);
  }
};

// Reel by reel from the left, each from its bottom row up.
inline std::vector<VisibleCell> VisibleCells(const ReelGroup& reels) {
  std::vector<VisibleCell> cells;
  for (int column = 0; column < reels.Column(); ++column) {
    Ref<BaseReel> reel = reels.GetReel(column);
    for (int row = 0; row < reel->mainSymbolsLength; ++row) cells.push_back({reel, column, row});
  }
  return cells;
}

}  // namespace slots
