#pragma once
#include "slots/framework/types.h"

namespace slots {

// Grades, and the way between the server's cells and the reels' rows.
struct SlotMachineUtils {
  static WinGrade GetWinGrade(int64_t winCoins, int64_t totalBet);

  static SymbolPosition ConvertIndexToSymbolPosition(int symbolIndex, int reelColumn, int reelRow);
  static int ConvertSymbolPositionToIndex(SymbolPosition position, int reelColumn, int reelRow);
  // The same with the row held within the reel.
  static SymbolPosition ConvertIndexToSymbolPositionIndexes(int symbolIndex, int reelColumn,
                                                            int reelRow);
  static bool IsInMask(int64_t mask, int cell) { return cell < 64 && (mask >> cell & 1) != 0; }
  // (-1, -1) where the cell is not in the mask.
  static SymbolPosition ConvertBinaryIndexToSymbolPositionIndexes(int64_t binaryPosition,
                                                                  int binaryPositionIndex,
                                                                  int reelColumn, int reelRow);
  // The cells of a mask, column by column, the top row first.
  static std::vector<SymbolPosition> ConvertBinaryPosAsSymbolPos(int columnCount, int rowCount,
                                                                 int64_t binaryPos);
  static int64_t ConvertSymbolIndexesToBinaryPos(std::span<const int> cells);  // all but zeros

  // A grid as ids per column, the top row first.
  static std::vector<std::vector<std::string>> ConvertSymsToList(std::span<const int> syms,
                                                                 int reelColumn, int reelRow);
  // Back from columns with the bottom row first.
  static std::vector<std::string> ConvertListToSyms(
      const std::vector<std::vector<std::string>>& columns);
  // The id of a cell, its row counted from the bottom; empty past the end.
  static std::string ConvertSymbolIDFromSyms(std::span<const int> syms, int reelColumn, int reelRow,
                                             int columnIndex, int rowIndex);
};

}  // namespace slots
