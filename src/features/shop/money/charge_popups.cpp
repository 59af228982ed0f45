/*
 * Shows the popup for a credited refill and the popup that offers free charges on demand.
 * PopupRefil::OpenAsync takes the pending charge out of FreeChargeDatas, and the Init for its
 * message type fills in the texts and refreshes the balances on the screen behind. The buttons of
 * both popups start the flows in ChageUtil. Except for the free charge of PopupFreeCharge, a popup
 * closes only after the flow it started has ended.
 */
#include "features/shop/money/charge_popups.h"

#include "app/base/event.h"
#include "app/data/settings_datas.h"
#include "app/device/build.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "engine/text/datetime.h"
#include "features/shop/free_charge_datas.h"
#include "features/shop/money/free_charge.h"
#include "features/shop/vip_datas.h"
#include "lobby/scene/lobby_helper.h"
#include "protocol/Kavrin/Lobby/CasinoFreeCharge_Ans.h"
#include "protocol/Kavrin/Lobby/FREE_CHARGE_TYPE.h"
#include "protocol/Kavrin/Lobby/FreeCharge_Ntf.h"

namespace client {

using LocalizeWapper::GetString;

FIELDS(PopupRefil, TxtTitle, TxtDesc, TxtRefil, BtnCharge1, BtnCharge2)
METHODS(PopupRefil, OnClickFreeCharge, OnClickVideoCharge)
FIELDS(PopupFreeCharge, TxtTitle, TxtDesc, TxtBtnFree, TxtBtnVideo, BtnFree, BtnVideo)
METHODS(PopupFreeCharge, OnClickFreeCharge, OnClickVideoCharge)

namespace {

void RefreshTopMenu() {
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MESSAGE_NEW);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}

Routine CloseAfterOffer(Ref<PopupBase> popup, Routine (*offer)()) {
  SoundHelper::ClickNormalButton();
  // The popup stays open until the offer's flow has ended. It is passed by value, so the coroutine
  // holds its own reference across the wait.
  co_await offer();
  popup->OnClickClose();
}

// A daily hour of the operator's clock by that of the player; both are HHMMSS.
int ToLocalHour(int time) {
  // Splits HHMMSS by division: 93000 becomes 9, 30 and 0.
  const TimeSpan hour(time / 10000, time / 100 % 100, time % 100);
  const TimeSpan now = Utils::Time::GetNowOnServerClock().TimeOfDay();
  // Shifts the player's present time by the distance from the operator's present time to the
  // wanted hour. If the operator's clock reads 20:00 and the player's 13:00, then 90000 lies 11
  // hours back, and 13:00 less 11 hours gives 20000. The date may change on the way, but only the
  // time of day is returned.
  const DateTime local = Utils::Time::GetNowDateTimeFromServer() + (hour - now);
  return local.Hour() * 10000 + local.Minute() * 100 + local.Second();
}

// The charge is taken before it is shown. If it waited for the close, a popup that is swept away
// would leave it pending, and its old balance would be applied again at the next arrival.
template <class Charge>
Routine ShowRefill(Held<Charge>& pending, int64_t Charge::* amount) {
  Held<Charge> charge = std::exchange(pending, nullptr);
  // The pending charge is already cleared here, so one with an amount of zero or less is dropped
  // without a popup.
  if (!charge || (*charge).*amount <= 0) co_return;
  co_await Dialogs::ShowUntilGone<PopupRefil>([charge](auto& popup) { popup.Init(*charge); });
}

}  // namespace

Routine PopupRefil::OpenAsync(Ref<FreeChargeDatas> datas, REFILE_MONEY_TYPE type) {
  using namespace Kavrin::Lobby;
  if (type == REFILE_MONEY_TYPE::REFILE_MONEY_FYXCOIN) {
    // A balance taken over here changes what the lobby shows, so the screen is refreshed even if
    // no charge is pending and no popup follows.
    if (datas->TakeBalanceOfGame()) {
      RefreshTopMenu();
      LobbyHelper::RefreshChannelView();
    }
    co_await ShowRefill(datas->FreeCharge, &FreeCharge_Ntf::chargeMoney);
  } else if (type == REFILE_MONEY_TYPE::REFILE_MONEY_POKERCHIP) {
    co_await ShowRefill(datas->CasinoFreeCharge, &CasinoFreeCharge_Ans::chargeChip);
  } else {
    // Any other type shows nothing and drops both pending charges.
    datas->SetFreeChargeInfo(nullptr);
    datas->SetCasinoFreeChargeInfo(nullptr);
  }
}

void PopupRefil::Init(const Kavrin::Lobby::CasinoFreeCharge_Ans& charge) {
  ShowDailyCharge(GetString("ITEM_POKERCHIP"), charge.chargeChip, charge.remainCount,
                  charge.totalCount);
  FinishInit();
}

void PopupRefil::Init(const Kavrin::Lobby::FreeCharge_Ntf& charge) {
  using Kind = Kavrin::Lobby::FREE_CHARGE_TYPE;
  const MyInfo& me = MyInfo::Instance();
  const auto kind = static_cast<Kind>(charge.freeChargeType);
  // Null when the grade has no benefits to show; the VIP branch needs the entry for its total
  // count.
  const Kavrin::VIPInfo* vip = Managers::Data().VIP().GetVIPGradeBenefit(me.GetVipGrade());
  if (kind == Kind::FREE_CHARGE_TYPE_NORMAL) {
    ShowDailyCharge(GetString("ITEM_FYXCOIN"), charge.chargeMoney, charge.remainCount,
                    me.userInfo_client.freeChargeMaxCount);
  } else if (kind == Kind::FREE_CHARGE_TYPE_VIP && vip) {
    // The currency's name carries the grade, as in title, 3, coin, and this whole phrase is then
    // used in all three texts. The total comes from the grade's benefits and not from the
    // account's daily maximum.
    ShowCharge(Format("{0} {1} {2}", GetString("REFIL_VIP_TITLE"), me.GetVipGrade(),
                      GetString("ITEM_FYXCOIN")),
               charge.chargeMoney, charge.remainCount, vip->freeChargeCount);
  }
  FinishInit();
}

void PopupRefil::ShowCharge(const std::string& currency, int64_t amount, int remainCount,
                            int totalCount) {
  TxtTitle->text = LocalizeWapper::Format("REFIL_TITLE", currency);
  TxtDesc->text =
      LocalizeWapper::Format("REFIL_DESC1", currency, Utils::Money::GetMoneyMarkString(amount, 0));
  TxtRefil->text = LocalizeWapper::Format("REFIL_DESC2", currency, remainCount, totalCount);
}

// The day's last charge tells when there will be more.
void PopupRefil::ShowDailyCharge(const std::string& currency, int64_t amount, int remainCount,
                                 int totalCount) {
  ShowCharge(currency, amount, remainCount, totalCount);
  // With 2 of 5 charges left, the texts of ShowCharge stay. With 0 left, the title stays, but the
  // amount and the count give way to a notice and the hour of the reset.
  if (remainCount >= 1) return;
  const int resetTime = Managers::Data().Settings().MyOption.baseConfig.freechargeResetTime;
  TxtDesc->text = LocalizeWapper::Format("REFIL_DESC3", currency);
  TxtRefil->text = LocalizeWapper::Format(
      "REFIL_DESC4", Utils::Time::GetTimeStringBy6Digits(ToLocalHour(resetTime), false));
}

void PopupRefil::FinishInit() {
  RefreshTopMenu();
  LobbyHelper::RefreshChannelView();
  // iOS hides the first button and a standalone platform the second; elsewhere both show.
  BtnCharge1->object->SetActive(!Utils::Platform::IsIOSPlatform);
  BtnCharge2->object->SetActive(!Utils::Platform::IsStandalonePlatform);
}

Routine PopupRefil::OnClickFreeCharge() { return CloseAfterOffer(this, ChageUtil::FreeCharge); }
Routine PopupRefil::OnClickVideoCharge() { return CloseAfterOffer(this, ChageUtil::VideoCharge); }

// --- on demand ----------------------------------------------------------------------------------

Routine PopupFreeCharge::OpenAsync() {
  return Dialogs::ShowUntilGone<PopupFreeCharge>(&PopupFreeCharge::Init);
}

void PopupFreeCharge::Init() {
  TxtTitle->text = GetString("POPUP_FREECHARGE_TITLE");
  TxtDesc->text = GetString("POPUP_FREECHARGE_DESC");
  TxtBtnFree->text = GetString("POPUP_FREECHARGE_FREEBUTTON");
  TxtBtnVideo->text = GetString("POPUP_FREECHARGE_VIDEOBUTTON");
  RefreshTopMenu();
  BtnFree->object->SetActive(true);
  BtnVideo->object->SetActive(true);
}

void PopupFreeCharge::OnClickFreeCharge() {
  SoundHelper::ClickNormalButton();
  // The offer runs on by itself while the popup closes at once. That works because
  // ChageUtil::FreeCharge uses nothing of the popup.
  Forget(ChageUtil::FreeCharge());
  OnClickClose();
}

Routine PopupFreeCharge::OnClickVideoCharge() {
  return CloseAfterOffer(this, ChageUtil::VideoCharge);
}

}  // namespace client
