/*
 * Turns failed sign-ins and failed account links into popups and decides where the player goes
 * next. The two handlers at the end pick a routine by error code and start it without waiting.
 * Sign-in failures mostly lead back to the login UI, some by way of a web page or a fresh sign-in.
 * Link failures either offer a switch to the other account, which ends the session and loads the
 * login scene with the link result, or just show a text.
 */
#include "startup/auth_exception_handler.h"

#include "app/device/build.h"
#include "app/device/platform.h"
#include "app/device/publisher.h"
#include "app/hub/context_manager.h"
#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "features/profile/sign_out.h"
#include "platform_sdk/auth_results.h"
#include "platform_sdk/exception_handlers.h"
#include "platform_sdk/wrappers.h"
#include "startup/login_manager.h"
#include "startup/login_scene_root.h"

namespace client {

using vyrex::DetailCode;
using vyrex::WebState;
using vyrex::WebViewSettings;

namespace {

std::string Title() { return LocalizeWapper::GetString("COMMON_POPUP_TITLE_ALARM"); }

void ShowLoginUI() {
  // Does nothing when the login scene isn't the current context, so the routines here may call it
  // from anywhere.
  if (Ref<LoginSceneRoot> scene = Managers::Context().LoginScene()) scene->ShowLoginUI(true);
}

Task<bool> Tell(std::string message, std::string confirm = {}) {
  return Managers::Popup().OpenConfirmPopupWithOneBtn(Title(), std::move(message),
                                                      {.txtConfirm = std::move(confirm)});
}
Task<bool> Ask(std::string_view key) {
  return Managers::Popup().OpenConfirmPopupWithTwoBtn(Title(), LocalizeWapper::GetString(key));
}
std::string Undefined(std::string_view code) {
  return LocalizeWapper::Format("VYREX_ERROR_UNDEFINED", code);
}

// Whether the provider's own sign-in failed or the player cancelled it.
bool IsProvidersOwn(DetailCode code) {
  // The range check relies on the declaration order of DetailCode: a code placed between these two
  // counts as the provider's own.
  return (code >= DetailCode::IOSGameCenterLoginFailed && code <= DetailCode::EmailLoginFailed) ||
         code == DetailCode::LoginUserCancelled;
}

std::string RestrictedPid(const vyrex::AuthResult& result) {
  return result.RestrictData ? result.RestrictData->PID : std::string();
}
bool IsWithdrawalOpen(const vyrex::AuthResult& result) {
  return result.RestrictData && result.RestrictData->remainTimeForUnlock > 0;
}
std::string WithdrawalText(const vyrex::AuthResult& result) {
  using namespace Utils::Time;
  // Missing restriction data and a remaining time of 0 both end up here, so the text with the
  // countdown can read RestrictData without a check of its own.
  if (!IsWithdrawalOpen(result))
    return LocalizeWapper::GetString(
        "VYREX_AUTH_ERROR_NOT_AVAILABLE_ACCOUNT_FOR_WITHDRAWAL_COMPLETED");
  return LocalizeWapper::Format(
      "VYREX_AUTH_ERROR_NOT_AVAILABLE_ACCOUNT_FOR_WITHDRAWAL",
      SetTimeForRoulette(result.RestrictData->remainTimeForUnlock,
                         TIME_DAY | TIME_HOUR | TIME_MIN | TIME_SEC, false));
}

// --- signing in

// Says nothing about any account. Who has tried to change his own is still signed in to it.
Routine OnBusyService() {
  co_await Tell(LocalizeWapper::GetString("TEXT_NC_LOGIN_ANS_E107"));
  GoToLoginScene();
}

Routine OnUndefinedErrorCode(std::string code) {
  co_await Tell(Undefined(code));
  ShowLoginUI();
}

Routine OnNotAvailableAccountForWithdrawal(Held<vyrex::AuthResult> result) {
  bool confirmed = co_await Tell(WithdrawalText(*result),
                                 LocalizeWapper::GetString("COMMON_BUTTON_NAME_CONTACT_US"));
  // Closing the popup without confirming skips the inquiry page, but the login UI comes back
  // either way.
  if (confirmed)
    co_await Managers::VyrexWebView().ShowCustomerInquiry(RestrictedPid(*result),
                                                          WebViewSettings::GetDefaultSettings());
  ShowLoginUI();
}

Routine SignInAgain(vyrex::AuthPlatform platform) {
  // An existing session is closed before the new login starts, and AutoLogined is cleared with it.
  // Without a login scene the routine ends after the sign-out.
  if (Managers::VyrexAuth().IsLoggedIn()) {
    MyInfo::Instance().AutoLogined = false;
    co_await SignOutOfPlatform();
  }
  if (Ref<LoginSceneRoot> scene = Managers::Context().LoginScene())
    co_await scene->LoginAsync(platform);
}

Routine OnNotAvailableAccountForDormancy(vyrex::AuthPlatform platform,
                                         Held<vyrex::AuthResult> result) {
  if (!co_await Ask("VYREX_AUTH_ERROR_NOT_AVAILABLE_DORMANCY_ACCOUNT")) {
    // Declining quits the application on standalone platforms. Elsewhere the player returns to the
    // login UI.
    if (Utils::Platform::IsStandalonePlatform)
      Managers::Publisher().CurrentPlatform().QuitApplication();
    else
      ShowLoginUI();
    co_return;
  }
  std::string pid = RestrictedPid(*result);
  // Without an id there is no page to show.
  WebState state = pid.empty() ? WebState::Fail
                               : co_await Managers::VyrexWebView().ShowWebViewCertification(
                                     vyrex::CertificationCallType::ReleaseDormancy, pid,
                                     WebViewSettings::GetDefaultSettings());
  // Success signs in again with the same platform, now that the certification has gone through.
  // Fail, which also stands for an empty id, brings the login UI back only once its popup is
  // confirmed.
  switch (state) {
    case WebState::Close: ShowLoginUI(); break;
    case WebState::Fail:
      Managers::Popup().CreateMsgOneBtnPopup(
          Title(), LocalizeWapper::GetString("VYREX_AUTH_CERTIFICATION_FAIL"),
          {.onConfirm = ShowLoginUI});
      break;
    case WebState::Success: co_await SignInAgain(platform); break;
    default: break;
  }
}

// --- linking

void SignInTo(Held<vyrex::LinkResult> result) {
  EndSession();  // he may yet close the provider's page
  Managers::Scene().LoadScene("Scene_Login", std::make_shared<LoginSceneParam>(std::move(result)));
}

Routine OnAlreadyExists(vyrex::AuthPlatform provider, Held<vyrex::LinkResult> result) {
  // Declining leaves the current session and the provider's sign-in untouched, since nothing has
  // been signed out yet.
  if (!co_await Ask("VYREX_AUTH_ERROR_ALREADY_EXISTS")) co_return;
  co_await SignOutOfPlatform(provider);  // he has just chosen the provider's account
  SignInTo(result);
}
Routine OnLinkedAccountAlreadyClaimed(Held<vyrex::LinkResult> result) {
  // Unlike OnAlreadyExists, this goes to the login scene without signing out of the provider
  // first.
  if (co_await Ask("VYREX_AUTH_ERROR_LINKED_ACCOUNT_ALREADY_CLAIMED")) SignInTo(result);
}

std::string LinkErrorText(const vyrex::LinkResult& result) {
  DetailCode code = result.GetErrorCode();
  // Yields a null pointer for codes without a text of their own, which the last line turns into
  // the undefined-error message with the code's name.
  auto text = [&]() -> const char* {
    switch (code) {
      case DetailCode::InvalidParameter: return "VYREX_AUTH_ERROR_INVALID_PARAMETER";
      case DetailCode::NotFound: return "VYREX_AUTH_ERROR_NOT_FOUND";
      case DetailCode::NotAvailableAccountForDormancy:
        return "VYREX_AUTH_ERROR_NOT_AVAILABLE_ACCOUNT_FOR_DORMANCY";
      case DetailCode::AccountAlreadyLinked:
      case DetailCode::AccountAlreadyOtherLinked: return "VYREX_AUTH_ERROR_ACCOUNT_ALREADY_LINKED";
      case DetailCode::NotAvailableAccount: return "VYREX_AUTH_ERROR_NOT_AVAILABLE_ACCOUNT";
      case DetailCode::AccountNotFound: return "VYREX_AUTH_ERROR_ACCOUNT_NOT_FOUND";
      case DetailCode::VantryLinkFailed: return "VYREX_AUTH_ERROR_VANTRY_LINK";
      default: return nullptr;
    }
  };
  // These two cases come before the table because one covers a range of codes and the other needs
  // the restriction data. Handled by the switch, both would fall to its default.
  if (IsProvidersOwn(code)) return LocalizeWapper::GetString("VYREX_AUTH_ERROR_LOGIN_CANCELLED");
  if (code == DetailCode::NotAvailableAccountForWithdrawal) return WithdrawalText(result);
  const char* key = text();
  return key ? LocalizeWapper::GetString(key) : Undefined(EnumName(code));
}

}  // namespace

void VyrexAuthExceptionHandler::OnAuthLoginException(
    const VyrexException::Auth::AuthLoginException& e) {
  // Busy is checked before any code, so a busy answer never reaches the account cases below.
  if (e.Result->isBusy) {
    Forget(OnBusyService());
    return;
  }
  // A cancelled or failed provider sign-in gets no popup here, whereas LinkErrorText has a message
  // for the same codes.
  if (IsProvidersOwn(e.Result->GetErrorCode())) return ShowLoginUI();
  // The switch works on the raw detail code, while the check above uses GetErrorCode. Unlisted
  // values are shown to the player as plain numbers.
  switch (static_cast<DetailCode>(e.Result->detailCode)) {
    case DetailCode::NotAvailableWithdrawalAccount:
      // The routine takes the result by value, because it goes on waiting for popups after this
      // handler has returned.
      Forget(OnNotAvailableAccountForWithdrawal(e.Result));
      break;
    case DetailCode::NotAvailableDormancyAccount:
      Forget(OnNotAvailableAccountForDormancy(e.AuthPlatform, e.Result));
      break;
    default: Forget(OnUndefinedErrorCode(std::to_string(e.Result->detailCode)));
  }
}

void VyrexAuthExceptionHandler::OnLinkException(const VyrexException::Auth::LinkException& e) {
  switch (e.Result->GetErrorCode()) {
    case DetailCode::AlreadyExists: Forget(OnAlreadyExists(e.AuthPlatfrom, e.Result)); break;
    case DetailCode::LinkedAccountAlreadyClaimed:
      Forget(OnLinkedAccountAlreadyClaimed(e.Result));
      break;
    // The text is complete before the popup opens, so this popup needs nothing more from the
    // exception.
    default: Forget(Tell(LinkErrorText(*e.Result)));
  }
}

}  // namespace client
