/*
 * Converts between flat lists and grids by row and column, visits grid entries, and declares the
 * helpers that walk reels and log boards. All of it is static and without state, so no order of
 * calls has to be kept. The overloads that take boards of cells reduce them to masks and pass
 * those on.
 */
#pragma once
#include "slots/machines/1053/types_1053.h"

namespace slots::s1053 {

// Walks over grids and reels, and the logs of the board.
struct SlotMachineUtil1053 {
  // The values index the headings in ServerBingoLog, so a new one needs a heading at the same
  // place.
  enum class ServerBoard { Standard, Random, DirectPay };

  // Empty unless the list has exactly so many entries.
  template <class List>
  static auto ConvertArray1DTo2D(const List& list, int rows, int columns) {
    Grid<typename List::value_type> grid;
    // For 5 rows and 5 columns a list of 24 entries gives an empty grid, so callers must check
    // before they index a row.
    if (std::ssize(list) != rows * columns) {
      LogWarning("Failed to convert 1D array to 2D array");
      return grid;
    }
    // Thanks to the check above the steps land exactly on the end: 15 entries in 3 rows of 5 are
    // cut at 0, 5 and 10.
    for (auto row = list.begin(); row != list.end(); row += columns)
      grid.emplace_back(row, row + columns);
    return grid;
  }
  template <class T>
  static std::vector<T> ConvertArray2DTo1D(const Grid<T>& grid) {
    std::vector<T> list;
    for (const std::vector<T>& row : grid) list.insert(list.end(), row.begin(), row.end());
    return list;
  }
  template <class T, class Action>
  static void ForEach2DArray(const Grid<T>& grid, Action action) {
    // The action gets indices, not values, and each row is walked by its own length, so rows may
    // differ.
    for (size_t row = 0; row < grid.size(); ++row)
      for (size_t column = 0; column < grid[row].size(); ++column) action(row, column);
  }

  using SymbolAction = std::function<void(Symbol&)>;
  static void LoopMainSymbol(const ReelGroup& reels, const SymbolAction& action, bool withSticky);
  static void LoopAllSymbol(const ReelGroup& reels, const SymbolAction& action, bool withSticky);
  static void TurnOffObjects(const Objects& objects) { SetShown(objects, false); }
  static void TurnOnObjects(const Objects& objects) { SetShown(objects, true); }
  static void ResetTriggerAnimator(Animator& animator);

  static BoardMask MarksOf(const BoardCells& board);
  static void ClientBingoBoardLog(const BoardCells& board);
  static void ServerBingoLog(ServerBoard kind, const Grid<int64_t>& board, int64_t lineBet);
  static void ExpectBingoLog(const std::vector<BoardMask>& boards);
  static void ExpectBingoLog(const std::vector<BoardCells>& boards);
  static void HitBingoLog(const BoardMask& board);
  static void HitBingoLog(const BoardCells& board) { HitBingoLog(MarksOf(board)); }
  static void AppendBingoBoardLog(std::string& text, const BoardMask& board);
  static void AppendBingoBoardLog(std::string& text, const BoardCells& board) {
    AppendBingoBoardLog(text, MarksOf(board));
  }
};

}  // namespace slots::s1053
