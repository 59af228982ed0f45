#pragma once

#include "protocol/Kavrin/LuckyBonusBettingMultipleInfo.h"
#include "protocol/Kavrin/LuckyBonusInfo.h"
#include "protocol/Kavrin/UserLuckyBonusInfo.h"

namespace Kavrin::Lobby {
struct LuckyBonusCollect_Ans;
struct LuckyBonusInfo_Ans;
}  // namespace Kavrin::Lobby

namespace client {

struct LuckyBonusData {
  int BonusId = 0;  // 1 box, 2 dice, 3 wheel
  Kavrin::LuckyBonusInfo TableInfo;
  Kavrin::UserLuckyBonusInfo UserInfo;
};

// One collected bonus, as its game plays it back.
struct LuckyBonusRewardData {
  int bonusID = 0, bettingMultiple = 0, rewardID = 0;
  int64_t rewardCoin = 0, totalRewardCoin = 0;  // before and after the multiple
  int64_t prevCoin = 0, resultCoin = 0;         // the balance before and after

  LuckyBonusRewardData() = default;
  explicit LuckyBonusRewardData(const Kavrin::Lobby::LuckyBonusCollect_Ans& answer);
  void Apply() const;  // to the player's balance and the lobby's top bar
};

// The free bonus games of the lobby and how far the player is with them. Storing anything
// cancels their reminders, which are scheduled when the player leaves the app.
class LuckyBonusDatas : public Component {
  COMPONENT(LuckyBonusDatas, Component)
 public:
  std::vector<Kavrin::LuckyBonusBettingMultipleInfo> LuckyBonusBettingMultipleInfos;  // ascending
  int64_t DailyCasinoBettingAmount = 0;
  int64_t BettingAmountResetTime = 0;
  std::vector<LuckyBonusData> Bonuses;  // in the order in which they were first told

  void Set(const Kavrin::Lobby::LuckyBonusInfo_Ans& answer);
  void SetUserLuckyBonusInfo(const std::vector<Kavrin::UserLuckyBonusInfo>& userInfos);
  const LuckyBonusData* Get(int bonusID) const;  // null: none
  int GetBettingMultiple() const;
  const Kavrin::LuckyBonusBettingMultipleInfo& GetMaxBettingAmound() const {
    return LuckyBonusBettingMultipleInfos.back();
  }
};

namespace LuckyBonusHelper {
bool CheckActiveLuckyBonus(int bonusID);  // whether it can be collected now
int GetActiveLuckyBnous();                // one that can; 0: none

inline constexpr std::string_view FirstOpenLuckyBonus = "FirstOpenLuckyBonus";  // a preference
bool CheckFirstOpenLuckyBonus();  // of this player on this device; records the opening
}  // namespace LuckyBonusHelper

}  // namespace client
