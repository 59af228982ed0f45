#pragma once
#include <vector>

#include "engine/core/component.h"
#include "protocol/Kavrin/LuckyBonusBettingMultipleInfo.h"
#include "protocol/Kavrin/LuckyBonusInfo.h"
#include "protocol/Kavrin/UserLuckyBonusInfo.h"

namespace Kavrin::Lobby {
struct LuckyBonusInfo_Ans;
}

namespace client {

struct LuckyBonusData {
  int BonusId = 0;  // 1 box, 2 dice, 3 wheel
  Kavrin::LuckyBonusInfo TableInfo;
  Kavrin::UserLuckyBonusInfo UserInfo;
};

// The free bonus games of the lobby and how far the player is with them. The reminders of their
// times are not built yet.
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
}  // namespace LuckyBonusHelper

}  // namespace client
