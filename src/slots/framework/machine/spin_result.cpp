/*
 * Converts a spin answer into win records and the totals and grade derived from them. SetData
 * clears the last result, stores the answer, adds the wins grid by grid and then lets UpdateWin
 * sum and grade them. The records live in a pool, and the overall, per-grid and per-feature lists
 * all point into it, so a change to a record shows in each of them. After such a change UpdateWin
 * has to run again to bring the totals in line.
 */
#include "slots/framework/machine/spin_result.h"

#include "engine/text/format.h"
#include "slots/framework/machine/slot_machine_utils.h"

namespace slots {

void SpinResult::Clear() {
  features_.clear();
  groups_.clear();
  // The records are reset before the list is emptied, because the list tells which ones were in
  // use. The pool keeps them for the next answer.
  for (WinInfo* win : totalWinInfoList_) win->Clear();
  totalWinInfoList_.clear();
  ReelStopInfoList.clear();
  WinCoinsTotal = WinCoinsTotalOriginal = WinCoinsHit = WinCoinsHitOriginal = 0;
  WinCoinsJackpot = WinCoinsFeature = WinPearlTotal = WinTicketTotal = 0;
  JackpotGrade = -1;
}

void SpinResult::SetData(const SpinData& spinData, int64_t currentTotalBet, int machineCount,
                         int reelColumn, int reelRow, bool includeFeatureToLineWin) {
  Clear();
  // AddWins, SetHitSymbols and UpdateWin read the stored copy, so it must be in place before them.
  data_ = spinData;
  ++UpdatedCount;
  WinPearlTotal = data_.earn_pearl;
  WinTicketTotal = data_.earn_ticket;
  AllWinsMultiplay = data_.allwins_mul;
  includeFeatureToLineWin_ = includeFeatureToLineWin;
  for (int i = 0; i < machineCount; ++i) AddWins(i, reelColumn, reelRow);
  UpdateWin(currentTotalBet);
}

void SpinResult::AddWins(int machineIndex, int reelColumn, int reelRow) {
  WinInfoGroup& group = groups_.emplace_back();
  for (const Pay& pay : data_.GetPaysAt(machineIndex)) {
    // The pool grows only when its records are all in use. Adding at the end of a deque leaves the
    // earlier pointers valid, and taking records in order is what lets AllWins walk the front of
    // the pool.
    if (totalWinInfoList_.size() == winInfoPool_.size()) winInfoPool_.emplace_back();
    WinInfo& win = winInfoPool_[totalWinInfoList_.size()];
    totalWinInfoList_.push_back(&win);
    win.paylineIndex = std::max(pay.line, INT32_MIN + 1) - 1;  // the server may send any number
    win.oriPos = pay.pos;
    win.oriCoins = pay.ori;
    win.winCoins = pay.pay;
    win.multiply = pay.mul;
    win.jackpot = pay.jp;
    win.feature = pay.feature;
    win.reversePayline = pay.r == 1;
    SetHitSymbols(win, pay.pos, reelColumn, reelRow);

    group.winInfoList.push_back(&win);
    group.highestPaylineIndex = std::max(group.highestPaylineIndex, win.paylineIndex);
    if (group.lowestPaylineIndex == -1 || win.paylineIndex < group.lowestPaylineIndex)
      group.lowestPaylineIndex = win.paylineIndex;
    if (win.feature > 0) features_[win.feature].push_back(&win);
    LogDebug("addWinInfo machine index : {0} , pay index : {1} , win : {2}", machineIndex,
             group.winInfoList.size() - 1, win.winCoins);
  }
}

void SpinResult::SetHitSymbols(WinInfo& win, int64_t pos, int reelColumn, int reelRow) const {
  // Each reel gets a list, even one without hits, and the old cells go, so a win can be given a
  // new mask.
  win.hitSymbolPositions.assign(static_cast<size_t>(reelColumn), {});
  win.hitSymbolIdList.clear();
  win.paylineHitLength = 0;
  for (int cell = 0; cell < reelColumn * reelRow; ++cell) {
    if (!SlotMachineUtils::IsInMask(pos, cell)) continue;
    SymbolPosition at = SlotMachineUtils::ConvertIndexToSymbolPosition(cell, reelColumn, reelRow);
    win.hitSymbolPositions[at.reelIndex].push_back(at.mainIndex);
    ++win.paylineHitLength;
    // The symbol list may be shorter than the grid. Such a cell still counts as hit but adds no
    // id.
    if (static_cast<size_t>(cell) < data_.syms.size())
      ++win.hitSymbolIdList[std::to_string(data_.syms[cell])];
  }
}

void SpinResult::UpdateWin(int64_t currentTotalBet) {
  // Starting from zero makes the method repeatable on the same records.
  WinCoinsFeature = WinCoinsHit = WinCoinsHitOriginal = WinCoinsJackpot = 0;
  JackpotGrade = -1;
  for (const WinInfo& win : AllWins()) {
    bool isJackpot = win.jackpot >= 0;
    if (win.feature >= 1 || (isJackpot && JackpotWinType == slots::JackpotWinType::Feature)) {
      WinCoinsFeature += win.winCoins;
    } else {
      WinCoinsHit += win.winCoins;
      WinCoinsHitOriginal += win.oriCoins;
    }
    if (isJackpot) {
      WinCoinsJackpot = win.winCoins;
      JackpotGrade = win.jackpot;
    }
  }
  // Only hit wins are multiplied. Hits of 100 and 50, a feature win of 200 and a multiplier of 3
  // give 450 for the hits and 650 in total.
  WinCoinsHit *= std::max(AllWinsMultiplay, 1);
  WinCoinsTotal = WinCoinsHit + WinCoinsFeature;
  WinCoinsTotalOriginal = WinCoinsHitOriginal + WinCoinsFeature;
  // This runs after the totals are set, so it only moves coins: in the example above the hits
  // become 650 and the feature part 0.
  if (includeFeatureToLineWin_) {
    WinCoinsHit = WinCoinsTotal;
    WinCoinsFeature = 0;
  }
  // The jackpot leaves the amount that is graded, while WinCoinsTotal keeps it.
  if (JackpotGrade >= 0 && JackpotWinType == slots::JackpotWinType::ExcludeHitWin)
    WinCoinsHit -= WinCoinsJackpot;
  // A mismatch is only logged; the sums made here stay in use.
  if (WinCoinsTotal != data_.earn)
    LogWarning(Format("coins mismatch!! - Client : {0} , Server : {1}", WinCoinsTotal, data_.earn));
  SetupWinGrade(currentTotalBet);
}

void SpinResult::SetupWinGrade(int64_t currentTotalBet) {
  WinGrade = SlotMachineUtils::GetWinGrade(WinCoinsHit, currentTotalBet);
}

const SpinResult::WinInfoGroup* SpinResult::GetWinInfoGroup(int machineIndex) const {
  // A negative index turns into a huge one, so a single comparison covers both ends.
  auto index = static_cast<size_t>(machineIndex);
  return index < groups_.size() ? &groups_[index] : nullptr;
}

int SpinResult::GetWinInfoCount(int machineIndex) const {
  const WinInfoGroup* group = GetWinInfoGroup(machineIndex);
  return group ? group->GetWinInfoCount() : 0;
}

SpinResult::WinInfo* SpinResult::GetWinInfo(int machineIndex, int index) const {
  const WinInfoGroup* group = GetWinInfoGroup(machineIndex);
  return group ? group->GetWinInfo(index) : nullptr;
}

SpinResult::WinInfo* SpinResult::GetFeatureWinInfo(int featureID) const {
  auto found = features_.find(featureID);
  // A feature's list is created together with its first win, so front() has a record to return.
  return found == features_.end() ? nullptr : found->second.front();
}

std::vector<SpinResult::WinInfo*> SpinResult::GetFeatureWinInfoList(int featureID) const {
  auto found = features_.find(featureID);
  return found == features_.end() ? std::vector<WinInfo*>() : found->second;
}

ReelStopInfo SpinResult::GetStopInfo(int reelIndex, int machineIndex) const {
  for (const ReelStopInfo& info : ReelStopInfoList)
    if (info.reelIndex == reelIndex && info.machineIndex == machineIndex) return info;
  return {};
}

void SpinResult::SetStopInfo(ReelStopInfo info) {
  // An unknown reel is left out, not added; AddStopInfo does the adding.
  for (ReelStopInfo& each : ReelStopInfoList)
    if (each.reelIndex == info.reelIndex && each.machineIndex == info.machineIndex) each = info;
}

}  // namespace slots
