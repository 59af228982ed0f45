/*
 * Turns symbol ids into numbers, writes amounts into texts, walks the symbols of reels and prints
 * bingo boards to the debug log. The logs of marks share one path: a board of cells is first
 * reduced to a mask, and one routine then draws that mask row by row. Nothing here keeps state
 * between calls.
 */
#include "slots/machines/1053/util_1053.h"

#include "engine/text/text.h"
#include "engine/ui/text_mesh.h"
#include "slots/machines/1053/bingo/cell_1053.h"

namespace slots::s1053 {

int64_t NumberOf(std::string_view symbolId) { return text::Parse<int64_t>(symbolId).value_or(-1); }

Ref<Symbol> StickInCell(BaseReel& reel, std::string_view id) {
  Ref<Symbol> sticky = reel.AddStickyMainSymbol(0, id);
  // The sticky symbol goes to its parent's origin, which suits a reel with one cell, as there is
  // no row offset to keep.
  sticky->object->SetLocalPosition({});
  return sticky;
}

void ActivateTexts(const Texts& texts, bool on) {
  for (const Ref<TextMesh>& text : texts) text->object->SetActive(on);
}

void CountTexts(const Texts& texts, int64_t coins, float duration) {
  for (const Ref<TextMesh>& text : texts)
    SetNumber(text, coins, {.kmb = StringUtils::GeneralKMBOption()}, duration);
}

void CountLongAmount(Ref<TextMesh> text, int64_t coins, float duration) {
  // Shortening starts at ten trillion, so an amount such as 2,500,000,000 keeps all its digits.
  const KMBOption kmbOption{
      .kiloStartingPoint = 9, .ignorZeroDecimalPoint = true, .startingValue = 10'000'000'000'000};
  SetNumber(text, coins, {.kmb = kmbOption}, duration);
}

void SlotMachineUtil1053::LoopMainSymbol(const ReelGroup& reels, const SymbolAction& action,
                                         bool withSticky) {
  for (const Ref<Symbol>& symbol : MainSymbols(reels, withSticky)) action(*symbol);
}

void SlotMachineUtil1053::LoopAllSymbol(const ReelGroup& reels, const SymbolAction& action,
                                        bool withSticky) {
  // withSticky does not change how many indices are visited; it only affects which symbol the
  // lookup gives for each.
  for (BaseReel& reel : reels.Reels())
    for (int i = 0; i < reel.AllSymbolsLength(); ++i) action(*reel.GetSymbol(i, withSticky));
}

void SlotMachineUtil1053::ResetTriggerAnimator(Animator& animator) {
  LudraExtensions::ResetAllTriggers(animator);
}

// --- logs

BoardMask SlotMachineUtil1053::MarksOf(const BoardCells& board) {
  BoardMask marks;
  // Bit i stands for cell i, counted row by row: bit 7 is row 1, column 2, both from 0.
  for (size_t i = 0; i < board.size(); ++i) marks[i] = board[i]->IsMarked();
  return marks;
}

void SlotMachineUtil1053::ClientBingoBoardLog(const BoardCells& board) {
  std::string text = "[ (Client) Real Bingo Board Log ]";
  for (size_t i = 0; i < board.size(); ++i) {
    // A new line starts before cells 0, 5, 10, 15 and 20.
    if (i % COLS == 0) text += "\n|";
    text += board[i]->ToString() + " |";
  }
  LogDebug(text + "\n");
}

void SlotMachineUtil1053::ServerBingoLog(ServerBoard kind, const Grid<int64_t>& board,
                                         int64_t lineBet) {
  // Leaves before any text is built, so the log costs next to nothing while debug output is off.
  if (!IsLogged(LogLevel::Debug)) return;
  constexpr std::string_view kHeadings[] = {
      "[ (Server) Standard Bingo Board Log ]\n히트되는 시점에서 나타나는 고정된 미니게임 데이터\n"
      "31 : Red, 32 : Purple, 33 : Blue, 34 : Green",
      "[ (Server) Random Bingo Board Log ] \n31 : Red, 32 : Purple, 33 : Blue, 34 : Green",
      "[ (Server) DirectPay Bingo Board Log ]\nLineBet : {0}"};
  constexpr size_t kWidth = 6;
  // The kind is the index of its heading, so the headings must keep the order of ServerBoard. Only
  // the last one has a place for lineBet.
  std::string text = Format(kHeadings[static_cast<size_t>(kind)], lineBet);
  for (const std::vector<int64_t>& row : board) {
    text += "\n|";
    for (int64_t value : row) {
      std::string digits = std::to_string(value);
      // Pads to six characters: 31 gets four spaces, a number of six or more digits none. Without
      // the min the unsigned difference would wrap for longer numbers.
      text.append(digits).append(kWidth - std::min(digits.size(), kWidth), ' ');
    }
    text += '|';
  }
  LogDebug(text);
}

void SlotMachineUtil1053::AppendBingoBoardLog(std::string& text, const BoardMask& board) {
  // Row 2, column 3 reads bit 2 * 5 + 3 = 13, the same order in which MarksOf fills the mask.
  for (size_t row = 0; row < ROWS; ++row) {
    text += "\n|";
    for (size_t column = 0; column < COLS; ++column)
      text += board[row * COLS + column] ? " O " : " X ";
    text += '|';
  }
  text += '\n';
}

void SlotMachineUtil1053::ExpectBingoLog(const std::vector<BoardMask>& boards) {
  std::string text = "[ Expect Bingo Log ]\n";
  for (const BoardMask& board : boards) {
    AppendBingoBoardLog(text, board);
    text += "-------------";
  }
  LogDebug(text);
}
void SlotMachineUtil1053::ExpectBingoLog(const std::vector<BoardCells>& boards) {
  std::vector<BoardMask> marks;
  std::ranges::transform(boards, std::back_inserter(marks), MarksOf);
  ExpectBingoLog(marks);
}

void SlotMachineUtil1053::HitBingoLog(const BoardMask& board) {
  std::string text = " [ Hit Bingo Log ]\n";
  AppendBingoBoardLog(text, board);
  LogDebug(text);
}

}  // namespace slots::s1053
