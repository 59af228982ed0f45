// What waits for the player when he arrives in the lobby, and between its popups.
#include "app/base/event.h"
#include "app/data/room_request.h"
#include "app/data/small_datas.h"
#include "app/device/platform_log.h"
#include "app/hub/msg_box.h"
#include "app/screen.h"
#include "features/events/christmas/christmas_event.h"
#include "features/events/christmas/popup_christmas_event.h"
#include "features/missions/daily_bonus.h"
#include "features/security/over_money_get_datas.h"
#include "features/security/popup_loss_limit_alarm.h"
#include "features/security/popup_over_money.h"
#include "features/security/popup_upp.h"
#include "features/shop/free_charge_datas.h"
#include "features/shop/members/popup_members.h"
#include "features/shop/money/charge_popups.h"
#include "features/shop/money/insurance_popups.h"
#include "features/shop/offers/shop_offers.h"
#include "features/shop/shop_datas.h"
#include "features/shop/shop_tasks.h"
#include "features/shop/vip/vip_popups.h"
#include "features/social/popup_friends_alarm.h"
#include "lobby/flows/lobby_tasks.h"
#include "lobby/flows/on_lobby.h"
#include "lobby/scene/lobby_helper.h"
#include "lobby/scene/lobby_scene_root.h"
#include "platform_sdk/web_view_types.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/InvitationCard.h"
#include "protocol/Kavrin/Lobby/CasinoFreeCharge_Ans.h"
#include "protocol/Kavrin/Lobby/CasinoFreeCharge_Req.h"
#include "protocol/Kavrin/Lobby/ChangeNickname_Ans.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/Lobby/VIPInfo_Ntf.h"
#include "protocol/Kavrin/SpecialShopGoodsType.h"
#include "startup/login_datas.h"

namespace client {

using namespace Kavrin::Lobby;

// Logs the outcome of a nickname change that is still held. A successful answer is dropped once it
// has been logged, so a second call reports nothing; an answer with an errorCode is logged by its
// name and stays held.
void LobbySceneRoot::GetLobbyFirstCheckTask() {
  Held<ChangeNickname_Ans>& answer = Managers::Data().Login().ChangeNickNameAns;
  if (!answer) return;
  if (answer->errorCode != 0) {
    DebugLog::SendApplicationInsightLog("Lobby_first ",
                                        EnumName(Kavrin::ErrorCode(answer->errorCode)));
    return;
  }
  PlatformLog::SendLog("Lobby_first");
  answer = nullptr;
}

// Holds message boxes back for as long as the sequence runs. SetReady has to be called on the
// error path too, or the boxes would stay held back after a popup that threw; the error itself
// goes on to the caller.
Routine LobbySceneRoot::DeferredMsgTasks() {
  GetLobbyFirstCheckTask();
  MsgBoxManager& messages = Managers::MsgBox();
  messages.SetNotReady();
  try {
    co_await StartRoutine(ExecuteDeferredTasks());  // it ends with the scene
  } catch (...) {
    messages.SetReady();
    throw;
  }
  messages.SetReady();
}

namespace {

using Step = Routine (*)();

Routine ShowNotice() {
  MyInfo& me = MyInfo::Instance();
  if (!me.AutoShowNotice) co_return;
  co_await Managers::VyrexWebView().ShowNotice(std::nullopt);
  // Cleared only after the notice has ended, so one that fails with an exception is still due the
  // next time.
  me.AutoShowNotice = false;
}

Routine ShowLossLimit() {
  MyInfo& me = MyInfo::Instance();
  if (!me.AutoShowLossLimitPopup) co_return;
  // -1 means that no game is blocked. The flag is cleared below in that case too, so the check is
  // made once per request and not once per popup.
  if (int gameCode = me.LimitBlockGame(); gameCode != -1) {
    Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
    co_await Popup_LossLimit_Alarm::OpenAsync(true, gameCode, 0, 0);
  }
  me.AutoShowLossLimitPopup = false;
}

Routine ShowDailyBonus() {
  if (!DailyBonusHelper::IsReceiveReward()) co_return;
  co_await DailyBonusTasks::OpenDailyBonusPopup();
  DailyBonusHelper::ReceiveReward();
}

Routine ShowVipGrade() {
  MyInfo& me = MyInfo::Instance();
  // This copy holds the notice while its popup is open, since the member may be replaced during
  // the wait. The comparison below then leaves a newer notice in place for the next pass.
  Held<VIPInfo_Ntf> notice = me.VipInfo_Ntf;
  if (!notice) co_return;
  co_await Popup_VIPChangeGrade::Open(notice);
  if (me.VipInfo_Ntf.Get() == notice.Get()) me.VipInfo_Ntf = nullptr;  // no newer one has come
}

// Of the two memberships that can be bought again.
Routine ShowEndedMembership() {
  // A reference, so that setting it to 0 at the end clears the code in the user info itself. With
  // 3000 and a matching entry in the dictionary the popup opens and the code becomes 0; without an
  // entry the code stays as it is.
  int& goods = MyInfo::Instance().userInfo_client.membersReBuyItemCode;
  if (goods != 3000 && goods != 3001) co_return;
  const auto& dict = Managers::Data().Shop().GoodsDict();
  auto found = dict.find(goods);
  if (found == dict.end()) co_return;
  co_await PopupShopMembersEndInfo::Open(found->second);
  goods = 0;
}

// One instance per currency. For chips the bank counts as well, so the popup opens if either the
// chips or the bank are over; for the other currency the bank is not looked at.
template <ITEM_SUB_CATEGORY currency>
Routine ShowOverMoney() {
  constexpr bool isChips = currency == ITEM_SUB_CATEGORY::POKERCHIP;
  if (LobbyHelper::IsOverMoney(currency) || (isChips && LobbyHelper::IsOverPokerChipBank()))
    co_await Popup_OverMoney::OpenAsync(currency, MyInfo::Instance().GetOverMoneyPopupData());
}

Routine ShowReceivedOverMoney() {
  const OverMoneyGetDatas& given = Managers::Data().OverMoneyGet();
  if (given.overMoneyGet > 0 || given.overGoldGet > 0 || given.overGoldBankGet > 0)
    co_await Popup_OverMoneyReward::OpenAsync();
}

// Each popup takes its notice off the list.
Routine ShowInsurances() {
  const auto& insurances = Managers::Data().MoneyInsurance().ListMoneyInsurance;
  // The count taken at the start limits the loop: with three notices it opens at most three
  // popups, even if one stays on the list or new ones arrive meanwhile.
  for (size_t left = insurances.size(); left > 0 && !insurances.empty(); --left) {
    co_await LobbyTasks::PlayerIsFree();
    // Looked at again because the list may have been emptied during the wait, and front() of an
    // empty list is undefined.
    if (!insurances.empty()) co_await PopupMoneyInsurance::OpenAsync(insurances.front());
  }
}

Routine ShowRefillOfFyxCoins() {
  return PopupRefil::OpenAsync(&Managers::Data().FreeCharge(),
                               REFILE_MONEY_TYPE::REFILE_MONEY_FYXCOIN);
}

// Takes over the balance from an answer that granted chips. The amount in the answer replaces the
// old one and is not added to it; with an error, or a chargeChip of 0 or less, nothing changes.
ON_LOBBY(CasinoFreeCharge_Ans) {
  if (m->errorCode != 0 || m->chargeChip <= 0) return;
  MyInfo::Instance().SetCoin(m->chips);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}

Routine ShowRefillOfChips() {
  Msg<CasinoFreeCharge_Ans> answer;
  try {
    answer = co_await NetworkHelper::SendToLobbyServer(CasinoFreeCharge_Req());
  } catch (const TimeoutError&) {  // then no refill
  }
  // After a timeout the answer is still null, which ends this step quietly. Other exceptions pass
  // through and end the whole sequence.
  if (!answer || answer->errorCode != 0) co_return;
  FreeChargeDatas& freeCharge = Managers::Data().FreeCharge();
  // Stored before the popup opens, because the popup is handed this same object.
  freeCharge.SetCasinoFreeChargeInfo(answer);
  // The request took time, so the wait made before this step no longer tells whether the player is
  // free.
  co_await LobbyTasks::PlayerIsFree();
  co_await PopupRefil::OpenAsync(&freeCharge, REFILE_MONEY_TYPE::REFILE_MONEY_POKERCHIP);
}

}  // namespace

Routine LobbySceneRoot::ExecuteDeferredTasks() {
  // The order here is the order on the screen. Each step finds out for itself whether it has
  // anything to show and ends at once if not, so a new one needs only its line here. An exception
  // from one step skips those after it.
  constexpr Step kSteps[] = {&ShowNotice,
                             &Popup_UPP::CheckUpp,
                             &ShowLossLimit,
                             &ShowDailyBonus,
                             &ShowVipGrade,
                             &ShowEndedMembership,
                             &LobbyTasks::ChangeEquipItemDatasAsnyc,
                             &ShowOverMoney<ITEM_SUB_CATEGORY::POKERCHIP>,
                             &ShowOverMoney<ITEM_SUB_CATEGORY::FYXCOIN>,
                             &ShowReceivedOverMoney,
                             &ShowInsurances,
                             &ShowRefillOfFyxCoins,
                             &ShowRefillOfChips};
  for (Step show : kSteps) {
    co_await LobbyTasks::PlayerIsFree();
    co_await show();
  }
  // Ends the sequence once the player is on his way elsewhere: to a friend's table, or to the shop.
  CancellationSource cts;
  co_await LobbyTasks::PlayerIsFree();
  // The exchange takes the invitation out before its popup opens, so it is offered once even if
  // the popup fails. The local variable keeps it alive until the popup has ended.
  if (auto invitation = std::exchange(Managers::Data().GameRoom().WaitingInvitation, nullptr))
    co_await Popup_Friends_Alarm::Open(*invitation, cts);
  co_await OpenShopOfferPopup(cts);
  co_await LobbyTasks::PlayerIsFree();
  if (ChristmasEvent_Common::IsChristmasEvent() && !ChristmasEvent_Common::IsOpenedPopup())
    co_await PopupChristmasEvent::Open(false);
}

// --- the shop's offers --------------------------------------------------------------------------

namespace {

using OpenOffer = Routine (*)(int goodsID, ShopCancellation cts);

// The popup of an offer; null: it has none.
OpenOffer MonthlyOffer(int goodsID) {
  // The id is part of the prefab's name, so goods 12 need a prefab whose name ends in 12. Without
  // one the result is null, and the caller tries the next offer.
  std::string name = std::string(PopupShopOfferMonthlyItem::ItemName) + std::to_string(goodsID);
  if (Managers::AssetBundle().GetPrefabFromBundle(name)) return &PopupShopOfferMonthly::Open;
  DebugLog::KELog(name + " object is null");
  return nullptr;
}
OpenOffer CardRankOffer(int goodsID) {
  if (goodsID == PopupShopOfferCardRankGold::GoodsId) return &PopupShopOfferCardRankGold::Open;
  if (goodsID == PopupShopOfferCardRankSilver::GoodId) return &PopupShopOfferCardRankSilver::Open;
  return nullptr;
}

}  // namespace

// Opens the first offer that has a popup, going by kind and then by the order within the kind. If
// the first kind with offers is the monthly one, with 7 and 8, and only 8 has a prefab, then 8 is
// opened, and afterwards both 7 and 8 are removed.
Routine LobbySceneRoot::OpenShopOfferPopup(CancellationSource cts) {
  using enum Kavrin::SpecialShopGoodsType;
  struct Kind {
    Kavrin::SpecialShopGoodsType type;
    OpenOffer (*popupOf)(int goodsID);
    std::vector<int> offers;
  };
  Kind kinds[] = {
      // in order of priority
      {SPECIAL_FIRST, [](int) -> OpenOffer { return &PopupShopOfferLifeFirst::Open; }},
      {SPECIAL_STARTER, [](int) -> OpenOffer { return &PopupShopOfferStarter::Open; }},
      {SPECIAL_WECOME, [](int) -> OpenOffer { return &PopupShopOfferWelcomeBack::Open; }},
      {SPECIAL_LIMITED, [](int) -> OpenOffer { return &PopupShopOfferLimitedTime::Open; }},
      {SPECIAL_MONTHY, MonthlyOffer},
      {SPECIAL_LEVELUP, [](int) -> OpenOffer { return &PopupShopOfferLevelUp::Open; }},
      {SPECIAL_CARDRANK, CardRankOffer},
      {SPECIAL_ALLIN, [](int) -> OpenOffer { return &PopupShopOfferAllinChance::Open; }}};
  ShopDatas& shop = Managers::Data().Shop();
  // All lists are copied before the first wait, so the loops below don't depend on what happens to
  // the shop's data while a popup is open.
  for (Kind& kind : kinds) kind.offers = shop.GetOffers(kind.type);
  for (const Kind& kind : kinds)
    for (int goodsID : kind.offers)
      if (OpenOffer open = kind.popupOf(goodsID)) {
        co_await LobbyTasks::PlayerIsFree();
        // An offer that is reported never comes again, so the player must not get away meanwhile.
        Forget(ShopTasks::CheckedUserShopInfoPopup(kind.offers, cts));
        co_await WithToken(open(goodsID, cts), cts.Token());
        // Takes away the whole kind, not only the offer shown, to match the report above, which
        // names the whole list too.
        shop.RemoveOffers(kind.offers);
        co_return;
      }
}

// --- between popups -----------------------------------------------------------------------------

namespace {

// Shows the first insurance notice still on the list, if there is one. The name is used only for
// the log when the list is empty. It is a view that is kept across the waits, so callers must pass
// text that outlives the routine, as the literals below do.
Routine ShowPendingInsurance(std::string_view name) {
  co_await Seconds(0.1);
  co_await LobbyTasks::PlayerIsFree();
  const auto& pending = Managers::Data().MoneyInsurance().ListMoneyInsurance;
  if (pending.empty())
    DebugLog::KELog(name);
  else if (!Managers::Popup().FindPopup(PopupMoneyInsurance::PopupName))  // it would be replaced
    co_await PopupMoneyInsurance::OpenAsync(pending.front());
}

}  // namespace

Routine LobbySceneRoot::CloseDialogPopupTasks(CloseDialogPopupCommnad) {
  return ShowPendingInsurance("CloseDialogPopupTasks");
}
Routine LobbySceneRoot::ClosePopupTasks(ClosePopupCommnad) {
  return ShowPendingInsurance("ClosePopupTasks");
}

}  // namespace client
