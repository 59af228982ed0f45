#pragma once
#include "slots/machines/1053/types_1053.h"

namespace slots::s1053 {

// What one look at the board has found.
struct BingoResult {
  enum class ResultType { None, Expect, Bingo };  // Expect: a line lacks one mark

  int64_t lineBet = 0;
  ResultType resultType = ResultType::None;
  int bingoLineCount = 0;
  BoardMask finalBingoBoard;                       // the cells of all complete lines
  std::map<int, BoardMask> matchedBingoBoardInfo;  // the complete lines by index
  std::vector<int> expectBingoLineIndexList;
  std::vector<Ref<Cell1053>> expectCellList;  // one for each of these lines; none in a bingo
  std::map<int, int64_t> jackpotPayInfo;      // by grade

  void AddJackpotPayInfo(int grade, int64_t coins);  // only a grade that it lacks
  void SetJackpotPayInfo(int grade, int64_t coins);  // only one that it has
  int64_t GetJackpotCoins(int grade) const;
  void Clear();
};
ENUM_NAMES(BingoResult::ResultType, None, Expect, Bingo)

// The twelve lines: five columns, five rows, the falling and the rising diagonal.
class BingoChecker1053 : public Component {
  COMPONENT(BingoChecker1053, Component)
 public:
  using CheckType = BingoResult::ResultType;
  static constexpr int BINGOLINE_SIZE = 5, LINE_COUNT = 12;
  static constexpr int DOWN_DIAGONAL = 10, UP_DIAGONAL = 11;

  std::vector<BoardMask> bingoAnswerList;  // the complete lines of the last check

  static BoardMask LineMask(int lineIndex);
  // The cell's column, its row, and its diagonal or -1. The centre names the falling one.
  static std::array<int, 3> JudgeBingoLineIndexByCell(int row, int column);
  static CheckType CheckBoard(const BoardMask& marks, const BoardMask& line);
  BingoResult Check(const BoardCells& board);
  void Clear() { bingoAnswerList.clear(); }
};

// The cells of a mask, row by row.
std::vector<Ref<Cell1053>> CellsIn(const BoardCells& board, const BoardMask& mask);

}  // namespace slots::s1053
