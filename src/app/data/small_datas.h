#pragma once
// Small holders of what the lobby server said last.

#include "app/base/held.h"
#include "protocol/Kavrin/LevelDataInfo.h"

namespace Kavrin::Lobby {
struct ChangeEquipItem_Ntf;
struct MoneyInsurance_Ntf;
}  // namespace Kavrin::Lobby

namespace client {

class LevelDatas : public Component {
  COMPONENT(LevelDatas, Component)
 public:
  Held<Kavrin::LevelDataInfo> PokerChipNextLevelInfo;
  Held<Kavrin::LevelDataInfo> FyxCoinNextLevelInfo;
  std::vector<Kavrin::LevelDataInfo> PokerChipLevelRewardItemList;
  std::vector<Kavrin::LevelDataInfo> FyxCoinLevelRewardItemList;
};

// How full the level gauges are, 0 to 1.
namespace LevelHelper {
float GetFyxCoinExpRate();
float GetPokerChipExpRate();
}  // namespace LevelHelper

class GiftDatas : public Component {
  COMPONENT(GiftDatas, Component)
 public:
  int GiftCount = 0;  // new ones in the storage box
};

class ChangeEquipItemDatas : public Component {
  COMPONENT(ChangeEquipItemDatas, Component)
 public:
  Held<Kavrin::Lobby::ChangeEquipItem_Ntf> ChangeEquip;  // not yet shown
};

class MoneyInsuranceDatas : public Component {
  COMPONENT(MoneyInsuranceDatas, Component)
 public:
  std::vector<Held<Kavrin::Lobby::MoneyInsurance_Ntf>> ListMoneyInsurance;  // as they came
};

class ExchangeDatas : public Component {
  COMPONENT(ExchangeDatas, Component)
 public:
  int64_t upDateTime = -1;  // of the state that the server reported last
  bool MoveGameMoneyState = false;
};

class SecureDatas : public Component {
  COMPONENT(SecureDatas, Component)
};

}  // namespace client
