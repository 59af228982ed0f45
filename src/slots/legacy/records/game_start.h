#pragma once
#include "slots/legacy/records/serializer.h"

namespace client::legacy {

// One winning line.
struct LineScore {
  int lineNum = 0;
  int64_t score = 0;
  int count = 0;  // reels that take part
  // By reel: the amount on the first reel of the win, 1 on its others, else 0.
  std::vector<int64_t> scoreList;

  LineScore() = default;
  explicit LineScore(int reels) : scoreList(reels) {}
  LineScore(int lineNum, int64_t score, std::vector<int64_t> list);
  LineScore(int64_t score, std::vector<int64_t> list) : LineScore(0, score, std::move(list)) {}
  explicit LineScore(const std::vector<int64_t>& row);  // of WinLineScore
};

// The result of one spin. A list that the record lacks is empty, and its positions read as 0.
struct SlotInfoGameStart {
  // The first value of an ExtraInfo entry.
  enum EXTRA : int { EXTRA_INFO_TYPE, EXTRA_REEL_ORDER, EXTRA_USER_SELECT };

  int version = 0;
  int cryptoVersion = 0;
  int64_t TotalScore = 0;
  int64_t AddFreeResultScore = 0;  // some themes add it to the total of the free games
  int BetPerLine = 0;
  int SelectLine = 0;
  int BaseMultiplier = 0;
  int64_t TotalFreeScore = 0;   // of the series so far
  int TotalFreeCount = 0;       // free games left
  Grid<int> DisplaySymbolInfo;  // by reel; up to crypto version 3 it arrives by row
  Grid<int64_t> WinReelInfo;    // by reel, an event set for each cell (SlotGameEvent)
  Grid<int64_t> WinEventInfo;   // events of the game that belong to no reel
  Grid<int64_t> WinReelScore;   // the symbol scores of both, as amounts
  Grid<int64_t> WinLineScore;   // by winning line: its number, then a value for each reel
  std::vector<int> FreeGameInfo;
  std::vector<int> BonusGameInfo;  // from the third on, entries belong to each bonus game
  std::vector<double> winJackpot;  // what was won, then the value of each grade
  Grid<int> ExtraInfo;
  std::vector<int> ReelStopOrder;
  bool HasUserSelect = false;  // the player is asked to choose
  bool DidUserSelect = false;
  int64_t TotalLineScore = 0;
  int64_t TotalSymbolScore = 0;
  std::vector<LineScore> LineScores;

  int64_t RealTotalScore() const { return TotalScore + AddFreeResultScore; }
  int64_t TotalAwardScore() const { return TotalLineScore + TotalSymbolScore; }
  int FreeGameCount() const { return At(FreeGameInfo, 0); }  // won by this spin
  int FreeGameMultifly() const { return At(FreeGameInfo, 1); }
  int FreeScatterScore() const { return At(FreeGameInfo, 2); }  // in total bets
  int FreeSymbolCount() const { return At(FreeGameInfo, 3); }
  int FreeResultMultiplier() const { return At(FreeGameInfo, 4); }
  int BonusGameScore() const { return At(BonusGameInfo, 0); }
  int BonusGameType() const { return At(BonusGameInfo, 1); }

  bool IsWinScore() const { return TotalScore > 0; }
  bool IsWinFree() const { return FreeGameCount() > 0; }
  bool IsWinBonus() const { return BonusGameScore() > 0; }
  bool IsWinJackpot() const { return !winJackpot.empty() && winJackpot[0] > 0; }
  bool IsAnyEvent() const { return IsWinJackpot() || IsWinBonus() || IsWinFree(); }
  bool IsAnyWin() const { return IsWinScore() || IsAnyEvent(); }
  bool IsWinFail() const { return !IsAnyWin(); }
  bool IsAnyGameOnlyEvent() const;
  bool IsSymbolEvent() const;

  SlotInfoGameStart Copy() const { return *this; }
  void ClearInfo();

 private:
  static int At(const std::vector<int>& list, size_t index) {
    return index < list.size() ? list[index] : 0;
  }
};

}  // namespace client::legacy
