#pragma once
// The cells of a reel group. The server numbers them row by row from the top left; a link board has
// one reel for each cell, in that order.
#include "slots/framework/framework.h"

namespace slots {

// The visible cells reel by reel from the left, each reel from its bottom row up.
inline std::vector<SymbolPosition> CellsFromBottom(const ReelGroup& reels) {
  std::vector<SymbolPosition> cells;
  for (int reel = 0; reel < reels.Column(); ++reel)
    for (int row = 0; row < reels.Row(); ++row) cells.push_back({reel, row});
  return cells;
}

// The cells column by column, each from the top: the order in which they spin and are collected.
std::vector<int> CellsByColumn(int columns, int rows);

// The cells, or reels, that content lists with commas between them.
std::vector<int> ParseCells(std::string_view text);

// Covers a cell with a sticky symbol that shows a value. With a parent, the symbol moves below it
// and keeps its place on the screen.
Ref<Symbol> StickWithValue(BaseReel& reel, int row, std::string_view id, std::string_view value,
                           Ref<SceneObject> parent = {});

// The visible symbol of a server's cell on ordinary reels; none for a cell outside of the grid.
Ref<Symbol> SymbolAtCell(ReelGroup& reels, int cell, bool includeSticky = false);
// The ids that ordinary reels show, in the order of the cells.
std::vector<std::string> VisibleSymbolIds(ReelGroup& reels, bool includeSticky = false);

inline Ref<Symbol> SymbolIn(const ReelGroup& reels, SymbolPosition cell,
                            bool includeSticky = false) {
  return reels.GetReel(cell.reelIndex)->GetMainSymbol(cell.mainIndex, includeSticky);
}

// The visible symbols of a reel from its bottom row up, or of all reels from the left.
std::vector<Ref<Symbol>> MainSymbols(const BaseReel& reel, bool includeSticky = false);
std::vector<Ref<Symbol>> MainSymbols(const ReelGroup& reels, bool includeSticky = false);

// Whether the cell is one of those that win, or that any of the wins has.
inline bool HitsCell(const SpinResult::WinInfo& win, SymbolPosition cell) {
  auto reel = static_cast<size_t>(cell.reelIndex);
  return reel < win.hitSymbolPositions.size() &&
         std::ranges::count(win.hitSymbolPositions[reel], cell.mainIndex) > 0;
}
inline bool HitsCell(const SpinResult& result, SymbolPosition cell) {
  return std::ranges::any_of(result.AllWins(), [=](auto& win) { return HitsCell(win, cell); });
}

}  // namespace slots
