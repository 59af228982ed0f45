/*
 * Keeps the lobby's free bonus games, pairing the server's rules for a bonus with the player's
 * progress by id. Set takes in the full answer, and SetUserLuckyBonusInfo later refreshes the
 * progress alone; the helpers read the result through Managers::Data to tell which bonus is ready.
 * A collected prize travels separately as LuckyBonusRewardData and reaches the balance when Apply
 * is called.
 */
#include "features/missions/lucky/lucky_bonus_datas.h"

#include "app/base/event.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "engine/io/preferences.h"
#include "features/missions/lucky/lucky_bonus_task.h"
#include "protocol/Kavrin/LUCKY_BONUS_ACTIVE_TYPE.h"
#include "protocol/Kavrin/Lobby/LuckyBonusCollect_Ans.h"
#include "protocol/Kavrin/Lobby/LuckyBonusInfo_Ans.h"

namespace client {

using Kavrin::LuckyBonusBettingMultipleInfo;
using Kavrin::UserLuckyBonusInfo;

FIELDS(LuckyBonusDatas)

LuckyBonusRewardData::LuckyBonusRewardData(const Kavrin::Lobby::LuckyBonusCollect_Ans& answer)
    : bonusID(answer.luckyBonusId),
      bettingMultiple(answer.multiplyByBettingAmount),
      rewardID(answer.rewardId),
      rewardCoin(answer.rewardCoin),
      totalRewardCoin(answer.totalRewardCoin),
      prevCoin(MyInfo::Instance().Coin()),
      resultCoin(answer.coin) {}

// The game takes seconds. A balance that has changed meanwhile is newer, and holds the prize.
void LuckyBonusRewardData::Apply() const {
  if (MyInfo::Instance().Coin() == prevCoin) MyInfo::Instance().SetCoin(resultCoin);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}

void LuckyBonusDatas::Set(const Kavrin::Lobby::LuckyBonusInfo_Ans& answer) {
  DailyCasinoBettingAmount = answer.dailyCasinoBettingAmount;
  BettingAmountResetTime = answer.bettingAmountResetTime;
  LuckyBonusBettingMultipleInfos = answer.luckyBonusBettingMultipleInfos;
  // GetBettingMultiple stops at the first step out of reach, so the steps have to ascend.
  std::ranges::stable_sort(LuckyBonusBettingMultipleInfos, {},
                           &LuckyBonusBettingMultipleInfo::multiple);
  for (const Kavrin::LuckyBonusInfo& row : answer.luckyBonusInfos) {
    auto user =
        std::ranges::find(answer.userLuckyBonusInfos, row.id, &UserLuckyBonusInfo::luckyBonusId);
    // A bonus without a row for this player is passed over; if it is held already, it keeps its
    // old data.
    if (user == answer.userLuckyBonusInfos.end()) continue;
    auto held = std::ranges::find(Bonuses, row.id, &LuckyBonusData::BonusId);
    // Growing the vector invalidates iterators, so held is taken anew from insert.
    if (held == Bonuses.end()) held = Bonuses.insert(held, {.BonusId = row.id});
    held->TableInfo = row;
    held->UserInfo = *user;
  }
  LuckyBonusTask::CancelAllNotifications();
}

// An id that Set has not stored is ignored, since there are no rules to pair it with.
void LuckyBonusDatas::SetUserLuckyBonusInfo(const std::vector<UserLuckyBonusInfo>& userInfos) {
  for (const UserLuckyBonusInfo& user : userInfos) {
    auto held = std::ranges::find(Bonuses, user.luckyBonusId, &LuckyBonusData::BonusId);
    if (held != Bonuses.end()) held->UserInfo = user;
  }
  LuckyBonusTask::CancelAllNotifications();
}

// The pointer leads into Bonuses and may dangle once Set adds a bonus, so look it up again rather
// than keep it.
const LuckyBonusData* LuckyBonusDatas::Get(int bonusID) const {
  auto held = std::ranges::find(Bonuses, bonusID, &LuckyBonusData::BonusId);
  return held == Bonuses.end() ? nullptr : &*held;
}

// With steps at 0, 100000 and 1000000 for multiples 1, 2 and 3, bets of 500028 pass the second
// step and stop at the third, which gives 2. Without steps the multiple is 1.
int LuckyBonusDatas::GetBettingMultiple() const {
  int multiple = 1;
  for (const LuckyBonusBettingMultipleInfo& step : LuckyBonusBettingMultipleInfos) {
    if (step.bettingAmount > DailyCasinoBettingAmount) break;
    multiple = step.multiple;
  }
  return multiple;
}

bool LuckyBonusHelper::CheckActiveLuckyBonus(int bonusID) {
  using enum Kavrin::LUCKY_BONUS_ACTIVE_TYPE;
  const LuckyBonusData* bonus = Managers::Data().LuckyBonus().Get(bonusID);
  if (!bonus) return false;
  switch (bonus->TableInfo.activeType) {
    case LUCKY_BONUS_COLLECT_LUCKY_DICE:
      return bonus->UserInfo.activeValue >= bonus->TableInfo.activeValue;
    case LUCKY_BONUS_TIME_WAIT:
      return Utils::Time::GetRemainTimeByServerTime(bonus->UserInfo.nextCollectDate) < 1;
    default: return false;
  }
}

int LuckyBonusHelper::GetActiveLuckyBnous() {
  // Runs from the bonus told last to the first, so the later one wins when several are ready.
  for (const LuckyBonusData& bonus : Managers::Data().LuckyBonus().Bonuses | std::views::reverse)
    if (CheckActiveLuckyBonus(bonus.BonusId)) return bonus.BonusId;
  return 0;
}

bool LuckyBonusHelper::CheckFirstOpenLuckyBonus() {
  std::string key = std::string(FirstOpenLuckyBonus) + "_" + MyInfo::Instance().PID();
  bool isFirst = Preferences::GetString(key).empty();
  // Written on each call, so a second call finds a value and returns false.
  Preferences::SetString(key, std::to_string(Utils::Time::GetNowTimeFromServer()));
  return isFirst;
}

}  // namespace client
