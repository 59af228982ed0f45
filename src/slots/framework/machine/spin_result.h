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
  };
  // The wins of one grid.
  struct WinInfoGroup {
    std::vector<const WinInfo*> winInfoList;
    int highestPaylineIndex = -1, lowestPaylineIndex = -1;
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
  int JackpotGrade = 0;  // -1: none. Until the first answer it counts as one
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

  // Wins are there until the next answer. Asking for one that is not is an error, except for none.
  int GetWinInfoCountOfAllMachines() const { return static_cast<int>(wins_.size()); }
  const WinInfo& GetWinInfoFromAllMachines(int index) const {
    return wins_.at(static_cast<size_t>(index));
  }
  int GetWinInfoCount(int machineIndex) const;
  const WinInfo* GetWinInfo(int machineIndex, int index) const;
  const WinInfoGroup* GetWinInfoGroup(int machineIndex) const;
  // By feature, in the order of the answer; none for one that has not paid.
  int GetFeatureWinInfoCount() const { return static_cast<int>(features_.size()); }
  const WinInfo* GetFeatureWinInfo(int featureID) const;
  std::vector<const WinInfo*> GetFeatureWinInfoList(int featureID) const;
  const std::deque<WinInfo>& AllWins() const { return wins_; }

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
  std::deque<WinInfo> wins_;
  std::vector<WinInfoGroup> groups_;  // by grid
  std::map<int, std::vector<const WinInfo*>> features_;
};

}  // namespace slots
