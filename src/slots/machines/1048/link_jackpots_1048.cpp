/*
 * Turns the wins of an answer into records that symbols claim by grade, and into one queue of
 * amounts per grade. SetJackpotInfo starts afresh for each answer; Fix must then mark the wins of
 * jackpot symbols before GetRandomJackpotInfo hands out the others. The records decide which grade
 * can be paid and how often, while the queues decide the amount.
 */
#include "slots/machines/1048/link_jackpots_1048.h"

#include "slots/machines/1048/jackpots_1048.h"
#include "slots/machines/1048/slot_machine_1048.h"

namespace slots::s1048 {

namespace {

bool IsWinOfBaseGame(const SpinResult::WinInfo& win) {
  return win.feature == SlotMachine1048::FEATURE_ID_NORMAL_QUICK ||
         win.feature == SlotMachine1048::FEATURE_ID_NORMAL_MAGIC ||
         win.feature == SlotMachine1048::FEATURE_ID_PICK;
}

}  // namespace

void LinkJackpots1048::SetJackpotInfo(const SpinResult& result, bool startsGame) {
  jackpotInfos_.clear();
  coinQueue_.clear();
  for (const SpinResult::WinInfo& win : result.AllWins()) {
    if (win.jackpot < 1 || win.jackpot > kFeatureJackpots) continue;  // it has no link symbol
    if (startsGame && IsWinOfBaseGame(win)) continue;                 // it has been paid already
    int jp = win.jackpot - 1;
    jackpotInfos_.push_back({jp, win.winCoins});
    LogDebug(jackpotInfos_.back().ToString());
    coinQueue_[jp].push_back(win.winCoins);
    LogDebug("coin Enqueue => {0} / {1}", jp, win.winCoins);
  }
}

void LinkJackpots1048::Fix(int grade) {
  LinkJackpotInfo* highest = nullptr;
  // With unfixed records of 100 and 300 in one grade, the one of 300 is marked and the other stays
  // open to a random jackpot. A second call marks the next highest.
  for (LinkJackpotInfo& info : jackpotInfos_)
    if (info.jp == grade && !info.fix && (!highest || info.coins > highest->coins)) highest = &info;
  if (highest)
    highest->fix = true;
  else
    LogWarning("not matched jackpot info to fix info");
}

int64_t LinkJackpots1048::GetJackpotInfo(int grade) {
  LogDebug("GetJackpotInfo : {0}", grade);
  // The exchange comes last in the condition, so only a fixed record of this grade is marked as
  // used, and each pays once.
  for (LinkJackpotInfo& info : jackpotInfos_)
    if (info.jp == grade && info.fix && !std::exchange(info.used, true)) return TakeCoins(grade);
  LogWarning("not available fix jackpot info");
  return 0;
}

auto LinkJackpots1048::GetRandomJackpotInfo() -> std::optional<LinkJackpotInfo> {
  auto found = std::ranges::find(jackpotInfos_, false, &LinkJackpotInfo::fix);
  if (found == jackpotInfos_.end()) {
    LogWarning("not available random jackpot info");
    return {};
  }
  LogDebug("GetRandomJackpotInfo : {0}", found->jp);
  // The amount comes from the front of the queue, not from the record. The result is built before
  // the erase, which invalidates the iterator and keeps the record from being won twice.
  LinkJackpotInfo info{found->jp, TakeCoins(found->jp)};
  jackpotInfos_.erase(found);
  return info;
}

// Each record has put one amount into its queue, and takes at most one.
int64_t LinkJackpots1048::TakeCoins(int grade) {
  std::deque<int64_t>& queue = coinQueue_.at(grade);
  int64_t coins = queue.front();
  queue.pop_front();
  return coins;
}

}  // namespace slots::s1048
