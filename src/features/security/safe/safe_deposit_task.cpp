/*
 * Asks the lobby server how the safe stands and opens what fits the answer: the password pad, an
 * error message, or an announcement followed by the identity check that leads to choosing a
 * password. The two announced ways share one routine and differ in their text and in the verify
 * type they pass on. Both run detached, so Open doesn't wait for them.
 */
#include "features/security/safe/safe_deposit_task.h"

#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "features/security/safe/safe_password_popups.h"
#include "platform_sdk/web_view_types.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/GetSafeInfo_Req.h"
#include "protocol/Kavrin/Lobby/SAFE_VERIFY_TYPE.h"

namespace client {

using namespace Kavrin;
using namespace Kavrin::Lobby;

namespace {

// An announcement answered with false ends the flow before the web view opens. The verify type
// passes through unchanged to the setting popup, which sends it with the new password.
Routine CertifyAndSetPassword(Task<bool> announcement, SAFE_VERIFY_TYPE reason) {
  if (!co_await std::move(announcement)) co_return;
  if (co_await SafeDepositTask::ShowWebViewCertification(MyInfo::Instance().PID()))
    PopupSafeDepositPasswardSetting::Open(reason);
  else
    co_await Dialogs::Tell(Dialogs::kAlarmTitle, "VYREX_AUTH_CERTIFICATION_FAIL");
}

}  // namespace

Routine SafeDepositTask::Open() {
  auto answer = co_await AskLobby(GetSafeInfo_Req());
  auto code = ErrorCode(answer->errorCode);
  // The error count goes along so that the pad starts with the right attempts: 2 errors leave 3 of
  // 5.
  if (answer->errorCode == 0)
    PopupSafeDepositPassward::Open(answer->passwordErrorCount);
  else if (code == ErrorCode::ErrorCode_Safe_Not_Subscribed)
    Show_SafeDepositJoin_MsgPopup();
  else if (code == ErrorCode::ErrorCode_Safe_Password_5th_Block)
    Show_5th_Block_MsgPopup();
  else
    co_await Dialogs::TellErrorCode(answer->errorCode);
}

void SafeDepositTask::Show_SafeDepositJoin_MsgPopup() {
  using LocalizeWapper::GetString;
  Forget(CertifyAndSetPassword(
      Managers::Popup().OpenConfirmPopupWithOneBtn(
          GetString("POPUP_SAFE_DEPOSIT_JOIN"), GetString("POPUP_SAFE_DEPOSIT_JOIN_DESC"),
          {.txtConfirm = GetString("POPUP_SAFE_DEPOSIT_JOIN_PASSWARD")}),
      SAFE_VERIFY_TYPE::SAFE_VERIFY_JOIN));
}

void SafeDepositTask::Show_5th_Block_MsgPopup() {
  Forget(CertifyAndSetPassword(
      Dialogs::Tell("POPUP_SAFE_DEPOSIT_PASSWARD_ERROR1", "POPUP_SAFE_DEPOSIT_PASSWARD_ERROR3"),
      SAFE_VERIFY_TYPE::SAFE_VERIFY_PWLOCK));
}

Task<bool> SafeDepositTask::ShowWebViewCertification(std::string pid) {
  auto state = co_await Managers::VyrexWebView().ShowWebViewCertification(
      vyrex::CertificationCallType::CertOnly, pid, {});
  // Every state but Success counts as a failed check.
  co_return state == vyrex::WebState::Success;
}

}  // namespace client
