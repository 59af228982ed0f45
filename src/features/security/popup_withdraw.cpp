/*
 * Puts two questions to the player and gives each answer as an awaited bool. AskBeforeWithdrawal
 * creates the parameter object that the popup and the waiting caller share, and ConfirmAndClose is
 * where a popup writes its yes into it. The first popup fills its texts from the server's answer;
 * the second unlocks its button only while the right phrase stands in the field.
 */
#include "features/security/popup_withdraw.h"

#include "app/popups/dialogs.h"
#include "app/popups/popup_base.h"
#include "app/screen.h"
#include "engine/ui/input_field.h"
#include "protocol/Kavrin/Lobby/ZuzaduDorurWithdrawCheck_Ans.h"

namespace client {

using namespace Kavrin::Lobby;

FIELDS(PopupWithdraw_UserStatus, _txtTitle, _txtVip, _txtFyxcoinLv, _txtPokerchipLv, _txtFyxcoin,
       _txtFyxcoinSafe, _txtPokerchip, _txtPokerchipSafe, _txtCrystal, _txtBank)
METHODS(PopupWithdraw_UserStatus, OnclickOk, OnclickCancel)
FIELDS(PopupWithdraw_Confirm, _inputField, _btnWithdraw)
METHODS(PopupWithdraw_Confirm, OnBtnWithdrawClicked, OnBtnCancelClicked)

namespace {

// The shared pointer keeps the parameters alive after the popup is gone, which is when the answer
// is read. isConfirmed starts as false, so no way of closing has to report a refusal.
template <class Popup>
Task<bool> AskBeforeWithdrawal(std::function<void(Popup&)> fill = nullptr) {
  auto param = std::make_shared<PopupWithdraw_Param>();
  co_await Dialogs::ShowUntilGone<Popup>(param, fill);
  co_return param->isConfirmed;
}

// The answer has to be written before the closing, because the closing is what lets the waiting
// caller go on and read it.
void ConfirmAndClose(PopupBase& popup) {
  if (auto param = popup.GetPopupParam<PopupWithdraw_Param>()) param->isConfirmed = true;
  popup.OnClickClose();
}

// A small balance is shown with its thousandths.
std::string BankText(int64_t chips, int thousandths) {
  // From 10,000 chips on the thousandths are left out.
  if (chips > 9'999 || thousandths == 0)
    return Format("<size=18>{0}</size>", Utils::Money::GetMoneyMarkString(chips));
  // Padding to three digits keeps the place value: 1,234 chips and 50 thousandths give "050",
  // trimmed to "05", and so 1,234.05. Without it the 50 would read as .5.
  std::string fraction = ToText(thousandths, "D3");
  return Format("<size=18>{0}.</size><size=16>{1}</size>", Utils::Money::GetCommaNumber(chips),
                text::TrimEnd(fraction, "0"));
}

}  // namespace

Task<bool> PopupWithdraw_UserStatus::Open(ZuzaduDorurWithdrawCheck_Ans ans) {
  // The lambda holds its own copy of the answer, since it is used after this function has
  // returned.
  return AskBeforeWithdrawal<PopupWithdraw_UserStatus>([ans](auto& popup) { popup.SetData(ans); });
}

void PopupWithdraw_UserStatus::SetData(const ZuzaduDorurWithdrawCheck_Ans& ans) {
  using Utils::Money::GetMoneyMarkString;
  _txtTitle->text = LocalizeWapper::Format("AUTH_WITHDRAWAL_ACCOUNT_UI_MY_INFO", ans.nickname);
  _txtVip->text = Format("VIP {0}", ans.vip_grade);
  _txtFyxcoinLv->text = Format("Lv. {0}", ans.fyxCoinLevel);
  _txtPokerchipLv->text = Format("Lv. {0}", ans.pokerChipLevel);
  _txtFyxcoin->text = GetMoneyMarkString(ans.money);
  _txtFyxcoinSafe->text = GetMoneyMarkString(ans.safe_money);
  _txtPokerchip->text = GetMoneyMarkString(ans.coin);
  _txtPokerchipSafe->text = GetMoneyMarkString(ans.safe_coin);
  // The first count is widened before the addition, so the sum is made in 64 bits and two large
  // int counts can't overflow it.
  _txtCrystal->text = GetMoneyMarkString(int64_t{ans.crystal} + ans.crystal_purchase);
  _txtBank->text = BankText(ans.goldBank, ans.goldBankFloat);
}

void PopupWithdraw_UserStatus::OnclickOk() { ConfirmAndClose(*this); }

Task<bool> PopupWithdraw_Confirm::Open() { return AskBeforeWithdrawal<PopupWithdraw_Confirm>(); }

void PopupWithdraw_Confirm::OnStarted() {
  // No change has been reported yet at this point, so the button must be locked by hand. From then
  // on each change decides anew.
  _btnWithdraw->interactable = false;
  _inputField->onValueChanged.Add(this, &PopupWithdraw_Confirm::OnValueChanged);
}

// The text must match exactly, including case and spaces. An empty field is refused even if the
// phrase itself is empty.
bool PopupWithdraw_Confirm::IsValid() const {
  const std::string& typed = _inputField->GetText();
  return !typed.empty() &&
         typed == LocalizeWapper::GetString("AUTH_WITHDRAWAL_CONFIRM_UI_INPUT_MESSAGE");
}

void PopupWithdraw_Confirm::OnValueChanged(const std::string&) {
  _btnWithdraw->interactable = IsValid();
}

// The phrase isn't compared again here; the button's interactable state is what stands before this
// step.
void PopupWithdraw_Confirm::OnBtnWithdrawClicked() { ConfirmAndClose(*this); }

}  // namespace client
