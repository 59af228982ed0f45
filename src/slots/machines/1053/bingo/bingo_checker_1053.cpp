/*
 * Finds the complete lines on a bingo board and those one cell short of it. Check turns the board
 * into a mask of marked cells, compares it with the mask of each line from LineMask and gathers
 * the outcome in a BingoResult. Masks and board share the same cell index, which is how CellsIn
 * gets from bits back to cells. The jackpot methods keep one amount of coins per grade in that
 * result.
 */
#include "slots/machines/1053/bingo/bingo_checker_1053.h"

#include "slots/machines/1053/bingo/cell_1053.h"
#include "slots/machines/1053/util_1053.h"

namespace slots::s1053 {

void BingoResult::AddJackpotPayInfo(int grade, int64_t coins) {
  // The first amount for a grade stands; a repeated add changes nothing, and SetJackpotPayInfo is
  // the way to replace it.
  if (!jackpotPayInfo.emplace(grade, coins).second) return;
  LogDebug("[BingoResult] Add Jackpot Pay : grade : {0}, coins : {1}", grade, coins);
}

void BingoResult::SetJackpotPayInfo(int grade, int64_t coins) {
  // Only grades added before can be changed, so an unknown grade is ignored.
  if (!jackpotPayInfo.contains(grade)) return;
  jackpotPayInfo[grade] = coins;
  LogDebug("[BingoResult] Set Jackpot Pay : grade : {0}, coins : {1}", grade, coins);
}

int64_t BingoResult::GetJackpotCoins(int grade) const {
  auto found = jackpotPayInfo.find(grade);
  return found == jackpotPayInfo.end() ? 0 : found->second;
}

// Everything returns to its default except lineBet, which is read into the new value before the
// old one is overwritten.
void BingoResult::Clear() { *this = {.lineBet = lineBet}; }

std::vector<Ref<Cell1053>> CellsIn(const BoardCells& board, const BoardMask& mask) {
  std::vector<Ref<Cell1053>> cells;
  for (size_t i = 0; i < board.size(); ++i)
    if (mask[i]) cells.push_back(board[i]);
  return cells;
}

FIELDS(BingoChecker1053)

BoardMask BingoChecker1053::LineMask(int lineIndex) {
  BoardMask line;
  for (int i = 0; i < BINGOLINE_SIZE; ++i) {
    Coordinate cell = lineIndex < COLS             ? Coordinate{i, lineIndex}
                      : lineIndex < DOWN_DIAGONAL  ? Coordinate{lineIndex - COLS, i}
                      : lineIndex == DOWN_DIAGONAL ? Coordinate{i, i}
                                                   : Coordinate{i, COLS - 1 - i};
    line.set(static_cast<size_t>(cell.Index()));
  }
  return line;
}

std::array<int, 3> BingoChecker1053::JudgeBingoLineIndexByCell(int row, int column) {
  int diagonal = row == column ? DOWN_DIAGONAL : row + column == COLS - 1 ? UP_DIAGONAL : -1;
  return {column, COLS + row, diagonal};
}

auto BingoChecker1053::CheckBoard(const BoardMask& marks, const BoardMask& line) -> CheckType {
  size_t missing = (line & ~marks).count();
  return missing == 0 ? CheckType::Bingo : missing == 1 ? CheckType::Expect : CheckType::None;
}

BingoResult BingoChecker1053::Check(const BoardCells& board) {
  Clear();
  BingoResult result;
  BoardMask marks = SlotMachineUtil1053::MarksOf(board);
  std::vector<BoardMask> expected;
  for (int index = 0; index < LINE_COUNT; ++index) {
    BoardMask line = LineMask(index);
    CheckType found = CheckBoard(marks, line);
    // Taking the maximum relies on the enum's order: None, then Expect, then Bingo.
    result.resultType = std::max(result.resultType, found);
    if (found == CheckType::Bingo) {
      ++result.bingoLineCount;
      bingoAnswerList.push_back(line);
      result.matchedBingoBoardInfo.emplace(index, line);
      // Lines that cross share a cell, and the union holds it once.
      result.finalBingoBoard |= line;
    } else if (found == CheckType::Expect) {
      result.expectBingoLineIndexList.push_back(index);
      expected.push_back(line);
    }
  }
  // One bingo is enough to leave expectCellList empty, though the indexes of the lines one short
  // are still listed.
  if (result.resultType == CheckType::Bingo) {
    SlotMachineUtil1053::HitBingoLog(result.finalBingoBoard);
  } else if (result.resultType == CheckType::Expect) {
    // An expected line lacks exactly one cell, so front() has one to return. Cells follow the
    // order of the line indexes, and a cell that two lines need appears twice.
    for (const BoardMask& line : expected)
      result.expectCellList.push_back(CellsIn(board, line & ~marks).front());
    SlotMachineUtil1053::ExpectBingoLog(expected);
  }
  return result;
}

}  // namespace slots::s1053
