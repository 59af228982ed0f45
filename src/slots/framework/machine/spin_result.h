#pragma once
#include "slots/framework/machine/slot_records.h"

namespace slots {

// The last spin's wins, sorted, summed and graded. The server decides every amount.
class SpinResult {
 public:
  // One win.
  struct WinInfo {
    int paylineIndex = 0;                              // -1: on no line
    std::vector<std::vector<int>> hitSymbolPositions;  // per reel, the rows from the bottom
    int64_t oriPos = 0;                                // mask of the cells
    int paylineHitLength = 0;
    int64_t oriCoins = 0;  // before multipliers
    int64_t winCoins = 0;
    int multiply = 0;
    int jackpot = -1;  // grade
    int feature = 0;
    bool reversePayline = false;
    std::map<std::string, int> hitSymbolIdList;  // how many cells show each id

    void Clear() { *this = {.jackpot = 0}; }
  };
  // The wins of one grid.
  struct WinInfoGroup {
    std::vector<WinInfo*> winInfoList;
    int highestPaylineIndex = -1, lowestPaylineIndex = -1;

    int GetWinInfoCount() const { return static_cast<int>(winInfoList.size()); }
    WinInfo* GetWinInfo(int index) const { return winInfoList.at(index); }
  };

  explicit SpinResult(slots::JackpotWinType jackpotWinType) : JackpotWinType(jackpotWinType) {}
  SpinResult(const SpinResult&) = delete;

  int64_t WinCoinsTotal = 0;
  int64_t WinCoinsTotalOriginal = 0;
  int64_t WinCoinsHit = 0;  // of lines: what the hit states count up and grade
  int64_t WinCoinsHitOriginal = 0;
  int64_t WinCoinsJackpot = 0;
  int64_t WinCoinsFeature = 0;
  slots::WinGrade WinGrade = slots::WinGrade::None;
  slots::JackpotWinType JackpotWinType;
  int JackpotGrade = 0;  // -1: none; IsJackpot holds until the first answer
  int64_t WinPearlTotal = 0, WinTicketTotal = 0;
  int AllWinsMultiplay = 0;
  std::vector<ReelStopInfo> ReelStopInfoList;  // of all reels, grid by grid
  int64_t UpdatedCount = 0;                    // answers so far

  void Clear();
  void SetData(const SpinData& spinData, int64_t currentTotalBet, int machineCount, int reelColumn,
               int reelRow, bool includeFeatureToLineWin);
  void UpdateWin(int64_t currentTotalBet);  // sums and grades again
  void SetupWinGrade(int64_t currentTotalBet);
  const SpinData& GetData() const { return data_; }

  // The next answer clears and reuses the win records. An index out of range throws; a grid or a
  // feature without wins gives none.
  int GetWinInfoCountOfAllMachines() const { return static_cast<int>(totalWinInfoList_.size()); }
  WinInfo& GetWinInfoFromAllMachines(int index) const { return *totalWinInfoList_.at(index); }
  auto AllWins() const {
    return std::ranges::subrange(winInfoPool_.begin(),
                                 winInfoPool_.begin() + GetWinInfoCountOfAllMachines());
  }
  int GetWinInfoCount(int machineIndex) const;
  WinInfo* GetWinInfo(int machineIndex, int index) const;
  const WinInfoGroup* GetWinInfoGroup(int machineIndex) const;
  int GetFeatureWinInfoCount() const { return static_cast<int>(features_.size()); }
  WinInfo* GetFeatureWinInfo(int featureID) const;  // the first in the answer
  std::vector<WinInfo*> GetFeatureWinInfoList(int featureID) const;
  // Makes the cells of a mask the hit cells of a win.
  void SetHitSymbols(WinInfo& win, int64_t pos, int reelColumn, int reelRow) const;

  void AddStopInfo(ReelStopInfo info) { ReelStopInfoList.push_back(info); }
  ReelStopInfo GetStopInfo(int reelIndex, int machineIndex = 0) const;  // zeros for an unknown reel
  void SetStopInfo(ReelStopInfo info);  // in place of the one for the same reel

  bool IsBigWin() const { return WinGrade >= slots::WinGrade::Big; }
  bool IsMiniWin() const { return WinGrade == slots::WinGrade::Mini; }
  bool IsJackpot() const { return JackpotGrade >= 0; }

 private:
  void AddWins(int machineIndex, int reelColumn, int reelRow);

  SpinData data_;
  bool includeFeatureToLineWin_ = false;
  // Never shrinks, so that a routine that still shows an old win reads no freed memory.
  std::deque<WinInfo> winInfoPool_;
  std::vector<WinInfo*> totalWinInfoList_;  // the first records of the pool
  std::vector<WinInfoGroup> groups_;        // by grid
  std::map<int, std::vector<WinInfo*>> features_;
};

}  // namespace slots
