/*
 * Grades wins against the bet and translates between two ways to address a cell. The server's
 * lists and masks run row by row from the top left, while a SymbolPosition holds the column and a
 * row counted from the bottom, so each conversion turns the rows over. All functions work on their
 * arguments alone and keep no state. The column and row counts must be those of the grid that the
 * index came from.
 */
#include "slots/framework/machine/slot_machine_utils.h"

namespace slots {

// The highest threshold is tested first, so the first match is the grade. At a bet of 100, a win
// of 3000 is Huge, 999 is Mini and 499 is Normal. The bet must be above zero, since every
// threshold is a multiple of it.
WinGrade SlotMachineUtils::GetWinGrade(int64_t winCoins, int64_t totalBet) {
  if (winCoins >= 100 * totalBet) return WinGrade::Epic;
  if (winCoins >= 50 * totalBet) return WinGrade::Mega;
  if (winCoins >= 30 * totalBet) return WinGrade::Huge;
  if (winCoins >= 10 * totalBet) return WinGrade::Big;
  if (winCoins >= 5 * totalBet) return WinGrade::Mini;
  return winCoins > 0 ? WinGrade::Normal : WinGrade::None;
}

SymbolPosition SlotMachineUtils::ConvertIndexToSymbolPosition(int symbolIndex, int reelColumn,
                                                              int reelRow) {
  // On a 5x3 grid, index 7 gives column 7 % 5 = 2 and row 3 - 1 - 1 = 1. An index past the grid
  // gives a negative row: 16 becomes column 1, row -1.
  return {symbolIndex % reelColumn, reelRow - 1 - symbolIndex / reelColumn};
}

int SlotMachineUtils::ConvertSymbolPositionToIndex(SymbolPosition position, int reelColumn,
                                                   int reelRow) {
  // The inverse of the above: column 2, row 1 on 5x3 gives 5 * (3 - 1 - 1) + 2 = 7. Nothing is
  // checked, so callers must test the index before they use it.
  return reelColumn * (reelRow - 1 - position.mainIndex) + position.reelIndex;
}

SymbolPosition SlotMachineUtils::ConvertIndexToSymbolPositionIndexes(int symbolIndex,
                                                                     int reelColumn, int reelRow) {
  SymbolPosition position = ConvertIndexToSymbolPosition(symbolIndex, reelColumn, reelRow);
  // Only the row needs this, as the remainder already keeps the column within the grid. reelRow
  // must be at least 1, or the bounds would be reversed.
  position.mainIndex = std::clamp(position.mainIndex, 0, reelRow - 1);
  return position;
}

SymbolPosition SlotMachineUtils::ConvertBinaryIndexToSymbolPositionIndexes(int64_t binaryPosition,
                                                                           int binaryPositionIndex,
                                                                           int reelColumn,
                                                                           int reelRow) {
  // Tested before the conversion, because the clamped row could no longer tell a missing cell from
  // a real one.
  if (!IsInMask(binaryPosition, binaryPositionIndex)) return {-1, -1};
  return ConvertIndexToSymbolPositionIndexes(binaryPositionIndex, reelColumn, reelRow);
}

std::vector<SymbolPosition> SlotMachineUtils::ConvertBinaryPosAsSymbolPos(int columnCount,
                                                                          int rowCount,
                                                                          int64_t binaryPos) {
  std::vector<SymbolPosition> positions;
  // With 5 columns and 3 rows, mask 33 has bits 0 and 5 set, which gives (0, 2) and then (0, 1).
  for (int column = 0; column < columnCount; ++column)
    for (int row = 0; row < rowCount; ++row)
      if (IsInMask(binaryPos, row * columnCount + column))
        positions.push_back({column, rowCount - 1 - row});
  return positions;
}

int64_t SlotMachineUtils::ConvertSymbolIndexesToBinaryPos(std::span<const int> cells) {
  uint64_t mask = 0;
  // A mask has room for 64 cells, and a shift by 64 would be undefined; later cells are dropped.
  // The cells 0, 7, 0, 3 set bits 1 and 3, which makes 10.
  for (size_t i = 0; i < std::min<size_t>(cells.size(), 64); ++i)
    if (cells[i] != 0) mask |= uint64_t{1} << i;
  return static_cast<int64_t>(mask);
}

std::vector<std::vector<std::string>> SlotMachineUtils::ConvertSymsToList(std::span<const int> syms,
                                                                          int reelColumn,
                                                                          int reelRow) {
  std::vector<std::vector<std::string>> columns(static_cast<size_t>(reelColumn));
  // Cells beyond the grid are left out, and a short list leaves the last columns shorter. With no
  // columns this is 0, so the loop never divides by zero.
  size_t cells = std::min(syms.size(), static_cast<size_t>(reelColumn * reelRow));
  for (size_t i = 0; i < cells; ++i) columns[i % columns.size()].push_back(std::to_string(syms[i]));
  return columns;
}

std::vector<std::string> SlotMachineUtils::ConvertListToSyms(
    const std::vector<std::vector<std::string>>& columns) {
  std::vector<std::string> syms;
  // Counts down because the server's list begins with the top row, which is last in these columns.
  // The first column sets the height: a shorter one makes at() throw, and the surplus of a longer
  // one is left out. Columns from ConvertSymsToList have the top row first, so they would come
  // back upside down.
  for (size_t row = columns.empty() ? 0 : columns[0].size(); row-- > 0;)
    for (const auto& column : columns) syms.push_back(column.at(row));
  return syms;
}

std::string SlotMachineUtils::ConvertSymbolIDFromSyms(std::span<const int> syms, int reelColumn,
                                                      int reelRow, int columnIndex, int rowIndex) {
  int index = ConvertSymbolPositionToIndex({columnIndex, rowIndex}, reelColumn, reelRow);
  // A row below the grid gives an index past the end, and one above it a negative index; both end
  // here.
  if (index < 0 || index >= static_cast<int>(syms.size())) return {};
  return std::to_string(syms[index]);
}

}  // namespace slots
