#pragma once
// The blocks of the link board, as the extras tell them. Cells count row by row from the top left.
#include "slots/machines/common/common.h"

namespace slots::s1042 {

inline constexpr int ROW_COUNT = 5, COLUMN_COUNT = 3;  // cells of a row, and of a column
inline constexpr int EXTRA_INDEX_START = 2;            // the pot and the gauge come first
inline constexpr int EXTRA_INDEX_MERGE_TYPE = 3, LENGTH_EXTRA_NORMAL = 3;
inline constexpr std::string_view SYMBOL_ID_1X1 = "19";

using Cells = std::vector<int>;

struct SymbolInfo {
  std::string id;
  int64_t value = 0;
};

// A type of block.
struct MergeSymbolInfo {
  std::string_view name, id;
  int colCount = 0, rowCount = 0;  // its height and its width

  int GetCount() const { return colCount * rowCount; }
  std::string ToString() const;
};

inline constexpr MergeSymbolInfo mergeSymbolInfos[] = {
    {"1x1", "19", 1, 1}, {"2x1", "20", 2, 1}, {"3x1", "21", 3, 1}, {"2x2", "22", 2, 2},
    {"2x3", "23", 2, 3}, {"2x4", "24", 2, 4}, {"2x5", "25", 2, 5}, {"3x2", "26", 3, 2},
    {"3x3", "27", 3, 3}, {"3x4", "28", 3, 4}, {"3x5", "29", 3, 5}};

// A small block, which pays one value.
struct ResultSymbolInfo {
  Cells pos;
  SymbolInfo info;

  void PosSort() { std::ranges::sort(pos); }
  std::string ToString() const;
};

// A big block, which pays the entries of a result reel.
struct ResultMergeReelInfo {
  Cells pos;
  MergeSymbolInfo mergeInfo;
  int visualIndex = 0;  // 1: the super look
  std::vector<SymbolInfo> symbolList;

  std::string ToString() const;
};

Cells GetConvertPos(int64_t mask);                          // column by column, from the top
int GetMainMergeReelIndex(const Cells& cells);              // the top left one; -1 without any
const MergeSymbolInfo* GetMergeSymbol(const Cells& cells);  // null: there is no such block

// The groups of any answer but the last of a link game; and all their cells in one list.
std::vector<Cells> GetMergeSymbolPos(const Extras& extras);
Cells GetMergeSymbolPosForSuperBonusInit(const Extras& extras);

// The blocks of the last answer. Records that are cut short or make no block are logged and left
// out.
struct MergeResults {
  std::vector<ResultMergeReelInfo> resultMergeReelInfos;
  std::vector<ResultSymbolInfo> resultSymbolInfos;
};
MergeResults ReadMergeResults(const Extras& extras);

}  // namespace slots::s1042
