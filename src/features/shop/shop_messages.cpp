// What the lobby server says of the shop, memberships, the VIP grade and free money.
#include "app/base/event.h"
#include "app/data/small_datas.h"
#include "app/screen.h"
#include "features/shop/free_charge_datas.h"
#include "features/shop/members/membership.h"
#include "features/shop/shop_datas.h"
#include "lobby/flows/on_lobby.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/FreeChargeEventInfo_Ntf.h"
#include "protocol/Kavrin/Lobby/FreeCharge_Ntf.h"
#include "protocol/Kavrin/Lobby/GetFreeChargeEventInfo_Reload_Ans.h"
#include "protocol/Kavrin/Lobby/GetFreeChargeEvent_DailyReward_Ans.h"
#include "protocol/Kavrin/Lobby/GetFreeChargeEvent_UseTicket_Ans.h"
#include "protocol/Kavrin/Lobby/Members_Expired_Ntf.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/Lobby/UserShopInfo_Ntf.h"
#include "protocol/Kavrin/Lobby/VIPInfo_Ntf.h"

namespace client {

using namespace Kavrin::Lobby;
using Kavrin::ErrorCode;

// Both calls merge into what is held instead of replacing it, so goods or offers with a known id
// keep their earlier record. GetOffers finds an offer only if its goods are in the catalogue, so
// the goods go in first.
ON_LOBBY(UserShopInfo_Ntf) {
  Managers::Data().Shop().AddGoods(m->goodsList);
  Managers::Data().Shop().AddOffers(m->offerGoodsList);
}

// The lobby tells the player later.
ON_LOBBY_AFTER_LOGIN(VIPInfo_Ntf) {
  MyInfo& me = MyInfo::Instance();
  // The message is kept whole, and its two item bags also replace the player's own, so that code
  // reading the bags need not know of this message.
  me.VipInfo_Ntf = m;
  me.ItemBag = m->itemBag;
  me.PeriodicItemBag = m->periodicItemBag;
}

ON_LOBBY_AFTER_LOGIN(MoneyInsurance_Ntf) {
  MyInfo::Instance().MoneyInsurance_Ntf(*m);
  auto& pending = Managers::Data().MoneyInsurance().ListMoneyInsurance;
  // MyInfo takes the message over at once, while the list collects each one, so several that
  // arrive in a row are all kept.
  pending.push_back(m);
  DebugLog::KELog(Format("OnMoneyInsurance_Ntf ListMoneyInsurance.Count = {0}", pending.size()));
}

ON_LOBBY_AFTER_LOGIN(Members_Expired_Ntf) {
  // The new grade and limits are written before the command and the event go out, so whoever
  // reacts to them reads the new values from MyInfo.
  Membership::Apply(*m);
  MyInfo::Instance().userInfo_client.members_limitGoldBank = m->members_limitGoldBank;
  Managers::Command().InvokeCommand(MembersUpdateCommand(m->members_grade));
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}

// --- free charges -------------------------------------------------------------------------------

ON_LOBBY_AFTER_LOGIN(FreeCharge_Ntf) { Managers::Data().FreeCharge().SetFreeChargeInfo(m); }
// Replaces the whole record. The answers further down change only some of its fields.
ON_LOBBY(Kavrin::FreeChargeEventInfo_Ntf) { MyInfo::Instance().FreeChargeEventInfo = m; }

namespace {

// Gives the warnings below one look; only the text differs.
void WarnOfFreeCharge(std::string_view key) {
  Managers::Popup().ShowAlramPopup(LocalizeWapper::GetString(key), 1.5f, 0, -1, 26, true,
                                   "Popup_Alarm_FreeCharge_Warning");
}

}  // namespace

ON_LOBBY(GetFreeChargeEventInfo_Reload_Ans) {
  Managers::Indicator().ShowLoading(false);
  auto& held = MyInfo::Instance().FreeChargeEventInfo;
  // The answer may come before any notification has created the record, so an empty one is made
  // for the fields to go into.
  if (!held) held = Kavrin::FreeChargeEventInfo_Ntf();
  // Copied field by field because the answer is a different type from the record. Whatever else
  // the record holds stays as it was.
  held->dailyRewardType = m->dailyRewardType;
  held->eventSchedule = m->eventSchedule;
  held->ticket = m->ticket;
  held->GoldCount = m->GoldCount;
  held->SilverCount = m->SilverCount;
  held->BronzeCount = m->BronzeCount;
  held->GoldLimit = m->GoldLimit;
  held->SilverLimit = m->SilverLimit;
  held->BronzeLimit = m->BronzeLimit;
  held->GoldPrice = m->GoldPrice;
  held->SilverPrice = m->SilverPrice;
  held->BronzePrice = m->BronzePrice;
  DebugLog::KELog("GetFreeChargeEventInfo_Reload_Ans");
}

ON_LOBBY(GetFreeChargeEvent_DailyReward_Ans) {
  // Taken down before the code is looked at, so a refusal ends the loading display just as a
  // success does.
  Managers::Indicator().ShowLoading(false);
  switch (ErrorCode(m->errorCode)) {
    case ErrorCode::ErrorCode_FreeChargeEvent_DailyRewardFail:
      WarnOfFreeCharge("TEXT_GETFREECHARGEEVENT_DAILYREWARD_ANS_E5204");
      break;
    case ErrorCode::ErrorCode_FreeChargeEvent_DailyRewardAlready:
      WarnOfFreeCharge("TEXT_GETFREECHARGEEVENT_DAILYREWARD_ANS_E5203");
      break;
    case ErrorCode::ErrorCode_Result_OK:
      // Only a success changes the held reward type; a refusal shows its warning and leaves the
      // record alone.
      MyInfo::Instance().FreeChargeEventInfo->dailyRewardType = m->dailyRewardType;
      break;
    // Other codes change nothing and show no message.
    default: break;
  }
}

ON_LOBBY(GetFreeChargeEvent_UseTicket_Ans) {
  Managers::Indicator().ShowLoading(false);
  switch (ErrorCode(m->errorCode)) {
    case ErrorCode::ErrorCode_FreeChargeEvent_OverCount:
      WarnOfFreeCharge("TEXT_GETFREECHARGEEVENT_USETICKET_ANS_E5202");
      break;
    case ErrorCode::ErrorCode_FreeChargeEvent_InvalidTicket:
      WarnOfFreeCharge("TEXT_GETFREECHARGEEVENT_USETICKET_ANS_E5201");
      break;
    case ErrorCode::ErrorCode_Result_OK: {
      auto& held = MyInfo::Instance().FreeChargeEventInfo;
      // Using a ticket changes the ticket and the three counts. The limits and prices stay as the
      // last notification or reload left them.
      held->ticket = m->ticket;
      held->GoldCount = m->GoldCount;
      held->SilverCount = m->SilverCount;
      held->BronzeCount = m->BronzeCount;
      break;
    }
    default: break;
  }
}

}  // namespace client
