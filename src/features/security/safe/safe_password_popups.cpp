/*
 * A six-digit pad collects the digits, and two popups build on it: one checks the password, the
 * other sets one by having it entered twice. Each change of the digits ends in UpdatePassward,
 * which derives the marks and the buttons from digitsStr and the lock. The entry popup sends a
 * hash, stores the balances and limits that come back, opens the safe and closes. Its change
 * button leads through the identity check to the setting popup, which on success gives an entry
 * popup that is still open a fresh count.
 */
#include "features/security/safe/safe_password_popups.h"

#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/popups/open_popup.h"
#include "app/popups/popup_base.h"
#include "app/screen.h"
#include "features/security/safe/popup_safe_deposit.h"
#include "features/security/safe/safe_deposit_task.h"
#include "features/security/safe_deposit_datas.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/CheckSafeInfoPassword_Req.h"
#include "protocol/Kavrin/Lobby/SAFE_VERIFY_TYPE.h"
#include "protocol/Kavrin/Lobby/UpdateSafePassword_Req.h"

namespace client {

using namespace Kavrin;
using namespace Kavrin::Lobby;

FIELDS(SafePasswordPad, button0, button1, button2, button3, button4, button5, button6, button7,
       button8, button9, deleteBtn, resetBtn, number)
METHODS(SafePasswordPad, OnButtonDigits, OnButtonDelete, OnButtonReset)
FIELDS(PopupSafeDepositPassward, PasswardBtn, OKBtn, result)
METHODS(PopupSafeDepositPassward, OnButtonOK, OnButtonPasswardChange)
FIELDS(PopupSafeDepositPasswardSetting, OkBtn, InitBtn, OkBtnTxt, TitleTxt, DescTxt)
METHODS(PopupSafeDepositPasswardSetting, OnButtonInit, OnButtonOK)

void SafePasswordPad::OnButtonDigits(int digit) {
  // Digits beyond the sixth are dropped, so digitsStr never outgrows what the confirm button asks
  // for.
  if (digitsStr.size() < PassWardDigit) digitsStr += static_cast<char>('0' + digit);
  UpdatePassward();
}

void SafePasswordPad::OnButtonDelete() {
  if (!digitsStr.empty()) digitsStr.pop_back();
  UpdatePassward();
}

void SafePasswordPad::PasswardClear() {
  digitsStr.clear();
  UpdatePassward();
}

// The confirm button and the digits take turns: at five digits the digits are on and confirm is
// off, at six it is the other way round until one is deleted. Under a lock, confirm stays off even
// at six. The lock is only read here, so after a change of the error count the buttons are stale
// until the next call.
void SafePasswordPad::UpdatePassward() {
  for (size_t i = 0; i < number.size(); ++i) number[i]->text = i < digitsStr.size() ? "*" : "";
  bool canConfirm = digitsStr.size() == PassWardDigit && !IsLocked();
  ConfirmButton().interactable = canConfirm;
  for (const Ref<Button>& digit :
       {button0, button1, button2, button3, button4, button5, button6, button7, button8, button9})
    digit->interactable = !canConfirm;
}

Button& PopupSafeDepositPassward::ConfirmButton() const { return *OKBtn; }

void PopupSafeDepositPassward::Open(int passwordErrorCount) {
  Forget(OpenPopup<PopupSafeDepositPassward>(POPUP_DEPTH::STAGE_01,
                                             [=](auto& popup) { popup.Init(passwordErrorCount); }));
}

// Sets the count and the text but leaves the digits and the buttons alone. With 2 errors the text
// gets 3 attempts left of 5.
void PopupSafeDepositPassward::Init(int errorCount) {
  passwordErrorCount = errorCount;
  std::string left =
      IsLocked() ? LocalizeWapper::Format("POPUP_SAFE_DEPOSIT_PASSWARD_DESC3", AttemptsLeft())
                 : std::to_string(AttemptsLeft());
  result->text = LocalizeWapper::Format("POPUP_SAFE_DEPOSIT_PASSWARD_DESC1", left, PassWardCnt);
}

Routine PopupSafeDepositPassward::OnButtonOK() {
  CheckSafeInfoPassword_Req request;
  request.password = Utils::String::GetHashString(digitsStr);
  auto answer = co_await AskLobby(request);
  auto code = ErrorCode(answer->errorCode);
  // A refusal for another reason than the password may bring no count.
  const bool isOfPassword = answer->errorCode == 0 ||
                            code == ErrorCode::ErrorCode_Safe_Password_Fail ||
                            code == ErrorCode::ErrorCode_Safe_Password_5th_Block;
  // Without this test, an unrelated refusal that brings 0 would show a player with 4 errors all 5
  // attempts again.
  if (isOfPassword || answer->passwordErrorCount != 0)
    passwordErrorCount = answer->passwordErrorCount;
  result->text = LocalizeWapper::Format(
      IsLocked() ? "POPUP_SAFE_DEPOSIT_PASSWARD_DESC3" : "POPUP_SAFE_DEPOSIT_PASSWARD_DESC1",
      AttemptsLeft(), PassWardCnt);

  if (answer->errorCode == 0) {
    // Balances and limits are stored before the safe opens, so that it finds the figures of this
    // answer.
    MyInfo::Instance().SetMoney(answer->money);
    MyInfo::Instance().SetCoin(answer->coin);
    Managers::Data().SafeDepositDatas().SetSafeDepositInfo(answer->safeMoney, answer->safeCoin);
    Managers::Data().SafeDepositDatas().SetSafeDepositLimitInfo(answer->safeMoneyLimit,
                                                                answer->safeCoinLimit);
    PopupSafeDeposit::Open();
    PasswardClear();  // OK must not send the password again while the pad closes
    OnClickClose();
  } else if (code == ErrorCode::ErrorCode_Safe_Password_Fail) {
    // The count is already the new one, so clearing also sets the buttons by the new lock state,
    // before the message is awaited.
    PasswardClear();
    co_await Dialogs::Tell(
        "POPUP_SAFE_DEPOSIT_PASSWARD_ERROR1",
        IsLocked() ? "POPUP_SAFE_DEPOSIT_PASSWARD_ERROR3" : "POPUP_SAFE_DEPOSIT_PASSWARD_ERROR4");
    // The fifth error brings the attempts to 0: the message is the one for a lock, and the pad
    // closes after it.
    if (IsLocked()) OnClickClose();
  } else if (code == ErrorCode::ErrorCode_Safe_Password_5th_Block || IsLocked()) {
    // Also taken by an unrelated refusal while the count says locked. The pad stays open here, so
    // the way to a new password remains at hand.
    co_await Dialogs::Tell("POPUP_SAFE_DEPOSIT_PASSWARD_ERROR1",
                           "POPUP_SAFE_DEPOSIT_PASSWARD_ERROR3");
    PasswardClear();
  } else {
    co_await Dialogs::TellErrorCode(answer->errorCode);
  }
}

Routine PopupSafeDepositPassward::OnButtonPasswardChange() {
  if (co_await SafeDepositTask::ShowWebViewCertification(MyInfo::Instance().PID())) {
    PasswardClear();
    // The lock decides the verify type: with 5 errors the new password is to lift the lock, with
    // fewer it is an ordinary change. This pad stays open beneath the setting popup.
    PopupSafeDepositPasswardSetting::Open(IsLocked() ? SAFE_VERIFY_TYPE::SAFE_VERIFY_PWLOCK
                                                     : SAFE_VERIFY_TYPE::SAFE_VERIFY_PWCHANGE);
  } else {
    co_await Dialogs::Tell("POPUP_ERROR_TITLE", "VYREX_AUTH_CERTIFICATION_FAIL");
  }
}

Button& PopupSafeDepositPasswardSetting::ConfirmButton() const { return *OkBtn; }

void PopupSafeDepositPasswardSetting::Open(SAFE_VERIFY_TYPE type) {
  Forget(OpenPopup<PopupSafeDepositPasswardSetting>(POPUP_DEPTH::STAGE_01,
                                                    [=](auto& popup) { popup.verifytype = type; }));
}

// Goes back to the first entry. The start of the popup and InitBtn both come here.
void PopupSafeDepositPasswardSetting::Init() {
  firstEntry_.clear();
  UpdateState();
}

// The step follows from firstEntry_ alone: empty means the first entry, otherwise the
// confirmation. The digits are cleared each time, so OnButtonReset, which calls this, empties the
// pad but keeps the step.
void PopupSafeDepositPasswardSetting::UpdateState() {
  bool isFirst = firstEntry_.empty();
  OkBtnTxt->text = LocalizeWapper::GetString(isFirst ? "POPUP_SAFE_DEPOSIT_PASSWARD_OKBTN1"
                                                     : "POPUP_SAFE_DEPOSIT_PASSWARD_OKBTN2");
  TitleTxt->text =
      LocalizeWapper::GetString(isFirst ? "POPUP_SAFE_DEPOSIT_PASSWARD_SETTING_TITLE"
                                        : "POPUP_SAFE_DEPOSIT_PASSWARD_SETTING_CONFIRM_TITLE");
  DescTxt->text =
      LocalizeWapper::GetString(isFirst ? "POPUP_SAFE_DEPOSIT_PASSWARD_DESC"
                                        : "POPUP_SAFE_DEPOSIT_PASSWARD_SETTING_CONFIRM_DESC");
  InitBtn->object->SetActive(!isFirst);
  PasswardClear();
}

// Relies on the confirm button being on only at six digits, so that firstEntry_ can't be stored
// empty. After 123456, a second 123456 is sent; 123457 changes the description and clears the pad,
// with the first entry kept for another try.
void PopupSafeDepositPasswardSetting::OnButtonOK() {
  if (firstEntry_.empty()) {
    // Must come before UpdateState, which reads firstEntry_ for the step and clears digitsStr.
    firstEntry_ = digitsStr;
    UpdateState();
  } else if (digitsStr == firstEntry_) {
    StartRoutine(OnConfirm());
  } else {
    DescTxt->text = LocalizeWapper::GetString("POPUP_SAFE_DEPOSIT_PASSWARD_SETTING_CONFIRM_DESC1");
    PasswardClear();
  }
}

Routine PopupSafeDepositPasswardSetting::OnConfirm() {
  using enum SAFE_VERIFY_TYPE;
  UpdateSafePassword_Req request;
  request.verifyType = verifytype;
  request.password = Utils::String::GetHashString(firstEntry_);
  request.password_check = Utils::String::GetHashString(digitsStr);
  auto answer = co_await AskLobby(request);
  std::string_view key;
  if (answer->errorCode != 0)
    key = "POPUP_SAFE_DEPOSIT_PASSWARD_SETTING_VERIFY_ERROR";
  else if (answer->verifyType == SAFE_VERIFY_JOIN)
    key = "POPUP_SAFE_DEPOSIT_PASSWARD_SETTING_VERIFY_DESC";
  else if (answer->verifyType == SAFE_VERIFY_PWLOCK || answer->verifyType == SAFE_VERIFY_PWCHANGE)
    key = "POPUP_SAFE_DEPOSIT_PASSWARD_END_DESC";
  else
    co_return;
  // A new password brings new attempts to the entry below.
  if (auto entry = Managers::Popup().FindPopup<PopupSafeDepositPassward>(
          PopupSafeDepositPassward::PopupName);
      entry && answer->errorCode == 0)
    entry->Init(0);
  // A refusal is told here too, and the popup then closes, so another try starts from the first
  // entry.
  co_await Dialogs::Tell("POPUP_SAFE_DEPOSIT_NOTICE_TITLE", key);
  OnClickClose();
}

}  // namespace client
