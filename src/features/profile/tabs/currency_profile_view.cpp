/*
 * Fetches the money answer and writes it into the texts of both currencies. A request goes out
 * when the tab opens and when the goods event fires; its answer is stored in _ans, then Refresh
 * formats it and turns the container on. The container is off from OnCreated, and again after
 * OnDisabled, until an answer arrives, so reopening the tab doesn't show old balances first.
 */
#include "features/profile/tabs/currency_profile_view.h"

#include "app/base/event.h"
#include "app/screen.h"
#include "features/security/safe/safe_deposit_task.h"
#include "features/shop/money/insurance_popups.h"
#include "protocol/Kavrin/Lobby/MyProfileMoney_Req.h"

namespace client {

using namespace Kavrin::Lobby;

FIELDS(CurrencyProfileView, _goContainer, _txtFyxcoin, _txtFyxcoinLimit, _txtFyxcoinSafe,
       _txtFyxcoinSafeLimit, _txtPokerchip, _txtPokerchipLimit, _txtPokerchipSafe,
       _txtPokerchipSafeLimit, _txtFyxcoinInsurance, _txtFyxcoinInsuranceType,
       _txtFyxcoinFreeChargeMaxCount, _txtFyxcoinFreeChargeCount, _txtPokerchipInsurance,
       _txtPokerchipInsuranceType, _txtPokerchipFreeChargeMaxCount, _txtPokerchipFreeChargeCount)
METHODS(CurrencyProfileView, OnBtnHelpInsuranceClicked, OnBtnHelpSafeRankClicked)

void CurrencyProfileView::OnCreated() {
  _goContainer->SetActive(false);
  // The tab leads to the safe, which moves money.
  Managers::Event().AddEventListener(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS, object,
                                     [this](const EventParam*) { AskForBalances(); });
}

void CurrencyProfileView::OnEnabled() {
  // Renews the cancellation source that OnDisabled cancelled. This must come before the request,
  // because Load takes its token from that source.
  Base::OnEnabled();
  AskForBalances();
}

void CurrencyProfileView::AskForBalances() {
  // The lambda runs only for an answer with errorCode 0 that arrives while the tab is open.
  // Otherwise the texts keep their last figures.
  Forget(Load<MyProfileMoney_Req>("CurrencyProfileView", [this](auto answer) {
    _ans = answer;
    Refresh();
  }));
}

void CurrencyProfileView::OnDisabled() {
  Base::OnDisabled();
  SetShown(_goContainer, false);
}

// Needs _ans, which AskForBalances sets just before the call.
void CurrencyProfileView::Refresh() {
  auto money = [](int64_t amount) { return Utils::Money::GetMoneyMarkString(amount); };
  auto holdingLimit = [&](int64_t amount) {
    return LocalizeWapper::Format("PROFILE_UI_CURRENCY_RETENTION_LIMIT_FORMAT", money(amount));
  };
  auto safeLimit = [&](int64_t amount) {
    return LocalizeWapper::Format("PROFILE_UI_CURRENCY_LIMIT_FORMAT", money(amount));
  };
  auto insurance = [](const std::string& kind) {
    return LocalizeWapper::Format("PROFILE_UI_CURRENCY_INSURANCE_FORMAT", kind);
  };
  auto most = [](int count) {
    return LocalizeWapper::Format("PROFILE_UI_CURRENCY_MAX_COUNT_FORMAT", count);
  };
  auto left = [](int count) {
    return LocalizeWapper::Format("PROFILE_UI_CURRENCY_REMAIN_COUNT_FORMAT", count);
  };
  _goContainer->SetActive(true);

  // The money fields of the answer belong to Fyxcoin, the gold fields further down to Pokerchip.
  _txtFyxcoin->text = money(_ans->money);
  _txtFyxcoinLimit->text = holdingLimit(_ans->moneyLimit);
  _txtFyxcoinSafe->text = money(_ans->safeMoney);
  _txtFyxcoinSafeLimit->text = safeLimit(_ans->safeMoneyLimit);
  _txtFyxcoinInsurance->text = money(_ans->insuranceMoney);
  _txtFyxcoinInsuranceType->text = insurance(GetFyxcoinInsuranceCode(_ans->insuranceCodeMoney));
  _txtFyxcoinFreeChargeMaxCount->text = most(_ans->moneyFreeChargeMaxCount);
  _txtFyxcoinFreeChargeCount->text = left(_ans->moneyFreeChargeCount);

  _txtPokerchip->text = money(_ans->gold);
  _txtPokerchipLimit->text = holdingLimit(_ans->goldLimit);
  _txtPokerchipSafe->text = money(_ans->safeGold);
  _txtPokerchipSafeLimit->text = safeLimit(_ans->safeGoldLimit);
  _txtPokerchipInsurance->text = money(_ans->insuranceGold);
  _txtPokerchipInsuranceType->text = insurance(GetPokerchipInsuranceCode(_ans->insuranceCodeGold));
  _txtPokerchipFreeChargeMaxCount->text = most(_ans->goldFreeChargeMaxCount);
  _txtPokerchipFreeChargeCount->text = left(_ans->goldFreeChargeCount);
}

std::string CurrencyProfileView::GetFyxcoinInsuranceCode(int code) {
  // Codes 1 and 2 have a localized name. Another code, such as 0, gives "-", which Refresh still
  // places in the insurance format.
  if (code != 1 && code != 2) return "-";
  return LocalizeWapper::GetString(code == 1 ? "PROFILE_UI_CURRENCY_INSURANCE_M1_C1"
                                             : "PROFILE_UI_CURRENCY_INSURANCE_M1_C2");
}

std::string CurrencyProfileView::GetPokerchipInsuranceCode(int code) {
  // Same codes as for Fyxcoin, but with the M2 keys: code 2 gives the M2_C2 text.
  if (code != 1 && code != 2) return "-";
  return LocalizeWapper::GetString(code == 1 ? "PROFILE_UI_CURRENCY_INSURANCE_M2_C1"
                                             : "PROFILE_UI_CURRENCY_INSURANCE_M2_C2");
}

void CurrencyProfileView::OnBtnHelpInsuranceClicked() { PopupInsuranceInfo::Open(); }

// Forget lets the handler return without waiting for the task.
void CurrencyProfileView::OnBtnHelpSafeRankClicked() { Forget(SafeDepositTask::Open()); }

}  // namespace client
