/*
 * Decodes the integers of an answer into groups of cells and payout records. A mask becomes a list
 * of cells, and GetMergeSymbol finds the type of block for it. ReadMergeResults looks at the first
 * record to see which kind leads, then lets the two readers run one after the other, the second
 * starting at the position that the first returns. A record that makes no block still moves that
 * position on, so those behind it are read correctly.
 */
#include "slots/machines/1042/merge_records_1042.h"

#include "engine/text/format.h"
#include "slots/framework/machine/slot_machine_utils.h"

namespace slots::s1042 {

namespace {

std::string CellsInWords(const Cells& cells) {
  std::string words = "[";
  for (int cell : cells) words += Format("{0}, ", cell);
  return words + "]";
}

// The second value of a record is the look of a big block, or the id of a small one.
bool IsReelRecord(const Extras& extras, int at) {
  // The default of -1 makes this false behind the end, which also stops the loops of the readers.
  // A small block's id must therefore be neither 0 nor 1.
  int64_t type = extras.At(at + 1, -1);
  return type == 0 || type == 1;
}

// The id 20 stands for whichever block has that many cells.
std::string GetResultSymbolID(int64_t id, const Cells& cells) {
  // Three cells with the id 20 give "21", and one cell gives "19". Any other id is kept as it is.
  auto block = std::ranges::find(mergeSymbolInfos, std::ssize(cells), &MergeSymbolInfo::GetCount);
  return id == 20 && block != std::end(mergeSymbolInfos) ? std::string(block->id)
                                                         : std::to_string(id);
}

// These two return the position behind what they have read.
int ReadReelRecords(const Extras& extras, int at, std::vector<ResultMergeReelInfo>& records) {
  while (IsReelRecord(extras, at)) {
    int entries = extras.Int(at + 2, -1);
    // A record is a mask, a look and a number of entries, followed by pairs of id and value. With
    // 11 values and a record at 2, (11 - 2 - 3) / 2 = 3 pairs fit. Dividing the rest, not doubling
    // the number, avoids an overflow from a huge one.
    if (entries < 0 || entries > (extras.Count() - at - 3) / 2) {
      LogWarning(Format("[LinkMerge] the result at {0} is cut short", at));
      // Where the next record starts is unknown now, so the end is returned and the other reader
      // finds nothing more.
      return extras.Count();
    }
    ResultMergeReelInfo record{.pos = GetConvertPos(extras.At(at)),
                               .visualIndex = extras.Int(at + 1)};
    // The mask lists cells column by column, such as 0, 5, 1, 6. Sorting puts the main cell at
    // pos[0], where the payout looks for it.
    std::ranges::sort(record.pos);
    // Moves past the entries before the block is checked, so that skipping the record leaves the
    // position at the next one.
    for (at += 3; entries > 0; --entries, at += 2)
      record.symbolList.push_back({std::to_string(extras.At(at)), extras.At(at + 1)});
    const MergeSymbolInfo* block = GetMergeSymbol(record.pos);
    if (!block) continue;
    record.mergeInfo = *block;
    LogDebug(record.ToString());
    records.push_back(std::move(record));
  }
  return at;
}

int ReadNormalRecords(const Extras& extras, int at, std::vector<ResultSymbolInfo>& records) {
  auto isWhole = [&] { return extras.Has(at + LENGTH_EXTRA_NORMAL - 1); };
  if (!isWhole()) LogDebug("not have normal result");
  // Ends at a reel record, which is left to the other reader, or at a tail of fewer than three
  // values. A skipped record still takes the step of the loop.
  for (; isWhole() && !IsReelRecord(extras, at); at += LENGTH_EXTRA_NORMAL) {
    ResultSymbolInfo record{.pos = GetConvertPos(extras.At(at))};
    record.PosSort();
    if (!GetMergeSymbol(record.pos)) continue;
    record.info = {GetResultSymbolID(extras.At(at + 1), record.pos), extras.At(at + 2)};
    LogDebug(record.ToString());
    records.push_back(std::move(record));
  }
  return at;
}

}  // namespace

std::string MergeSymbolInfo::ToString() const {
  return Format("name {0}, id {1}, count {2}, columnCount {3}, rowCount {4}", name, id, GetCount(),
                colCount, rowCount);
}

std::string ResultSymbolInfo::ToString() const {
  return Format("[ResultSymbolInfo] pos {0}, id {1}, value {2} ", CellsInWords(pos), info.id,
                info.value);
}

std::string ResultMergeReelInfo::ToString() const {
  std::string entries;
  for (int i = 0; const SymbolInfo& entry : symbolList)
    entries += Format("({2})[{0}, {1}]/", entry.id, entry.value, i++);
  return Format(
      "[ResultMergeReelInfo] \n mergeInfo => {0} \n SymbolList => {1} \n pos => {2} \n "
      "visualIndex => {3}",
      mergeInfo.ToString(), entries, CellsInWords(pos), visualIndex);
}

Cells GetConvertPos(int64_t mask) {
  Cells cells;
  std::string line;
  for (auto at : SlotMachineUtils::ConvertBinaryPosAsSymbolPos(ROW_COUNT, COLUMN_COUNT, mask)) {
    cells.push_back(SlotMachineUtils::ConvertSymbolPositionToIndex(at, ROW_COUNT, COLUMN_COUNT));
    line += Format("reelIndex = [{0}] ", cells.back());
  }
  LogDebug(line);
  return cells;
}

int GetMainMergeReelIndex(const Cells& cells) {
  // Cells count row by row, so in a rectangle the lowest number is the top left corner.
  return cells.empty() ? -1 : std::ranges::min(cells);
}

// The number of cells tells the type; only where two types share it does the shape count.
const MergeSymbolInfo* GetMergeSymbol(const Cells& cells) {
  if (cells.empty()) return nullptr;
  std::set<int> columns, rows;
  for (int cell : cells) {
    // Cell 7 is in column 2 of row 1.
    columns.insert(cell % ROW_COUNT);
    rows.insert(cell / ROW_COUNT);
  }
  // Only six cells are ambiguous: 0, 1, 2, 5, 6, 7 span three columns and make a 2x3, while 0, 1,
  // 5, 6, 10, 11 span two and make a 3x2. For other sizes the count is enough, so even 0 and 1
  // side by side give the 2x1.
  bool isAmbiguous =
      std::ranges::count(mergeSymbolInfos, std::ssize(cells), &MergeSymbolInfo::GetCount) > 1;
  for (const MergeSymbolInfo& block : mergeSymbolInfos) {
    bool hasShape = block.rowCount == std::ssize(columns) && block.colCount == std::ssize(rows);
    // The pointer leads into the constant table, so callers may keep it.
    if (block.GetCount() == std::ssize(cells) && (hasShape || !isAmbiguous)) return &block;
  }
  LogWarning("[LinkMerge] no block has the cells " + CellsInWords(cells));
  return nullptr;
}

std::vector<Cells> GetMergeSymbolPos(const Extras& extras) {
  std::vector<Cells> groups;
  for (auto [mask] : extras.Groups<1>(EXTRA_INDEX_START)) groups.push_back(GetConvertPos(mask));
  return groups;
}

Cells GetMergeSymbolPosForSuperBonusInit(const Extras& extras) {
  Cells all;
  // The groups are joined in the order of the answer, neither sorted nor freed of duplicates.
  for (const Cells& group : GetMergeSymbolPos(extras))
    all.insert(all.end(), group.begin(), group.end());
  return all;
}

MergeResults ReadMergeResults(const Extras& extras) {
  MergeResults results;
  // Both names refer to the lists inside results, so the readers fill those directly.
  auto& [reels, values] = results;
  if (!extras.Has(EXTRA_INDEX_START))
    LogDebug("Not have merge");
  else if (IsReelRecord(extras, EXTRA_INDEX_MERGE_TYPE - 1))
    ReadNormalRecords(extras, ReadReelRecords(extras, EXTRA_INDEX_START, reels), values);
  else
    ReadReelRecords(extras, ReadNormalRecords(extras, EXTRA_INDEX_START, values), reels);
  return results;
}

}  // namespace slots::s1042
