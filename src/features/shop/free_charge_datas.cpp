/*
 * Takes in the notice of a free charge, updates the balance and the remaining count, and announces
 * the change. During a game for FyxCoins the new balance is set aside, and TakeBalanceOfGame
 * settles it afterwards.
 */
#include "features/shop/free_charge_datas.h"

#include "app/base/event.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "protocol/Kavrin/Lobby/FREE_CHARGE_TYPE.h"
#include "protocol/Kavrin/Lobby/FreeCharge_Ntf.h"

namespace client {

FIELDS(FreeChargeDatas)

using Kavrin::Lobby::FREE_CHARGE_TYPE;

void FreeChargeDatas::SetFreeChargeInfo(Held<Kavrin::Lobby::FreeCharge_Ntf> notice) {
  FreeCharge = notice;
  // Drops a balance still set aside from an earlier notice, also when the new notice is null.
  inGame_.reset();
  if (!notice) return;
  MyInfo& me = MyInfo::Instance();
  // A game for FyxCoins has newer balances; one for chips never tells them.
  if (!LocatorHelper::IsInGame() || LocatorHelper::IsPokerChip())
    me.SetMoney(notice->money);
  else
    inGame_ = {me.Money(), notice->money};
  me.freeChargeType = notice->freeChargeType;
  const auto kind = static_cast<FREE_CHARGE_TYPE>(notice->freeChargeType);
  if (kind == FREE_CHARGE_TYPE::FREE_CHARGE_TYPE_NORMAL) {
    me.freeChargeCount = me.userInfo_client.freeChargeCount = notice->remainCount;
  } else if (kind == FREE_CHARGE_TYPE::FREE_CHARGE_TYPE_MEMBERS) {
    me.userInfo_client.members_freeChargeCount = notice->remainCount;
    FreeCharge = nullptr;  // it has no popup
  }
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}

bool FreeChargeDatas::TakeBalanceOfGame() {
  // Taken out whatever the outcome, so a second call returns false.
  const std::optional<ChargeInGame> charge = std::exchange(inGame_, std::nullopt);
  MyInfo& me = MyInfo::Instance();
  // With 100 before and 150 after the charge, 100 now becomes 150, but 80 told by the game stays.
  if (!charge || me.Money() != charge->moneyBefore) return false;
  me.SetMoney(charge->money);
  return true;
}

}  // namespace client
