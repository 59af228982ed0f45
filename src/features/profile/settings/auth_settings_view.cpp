/*
 * Fits the account page of the settings to the platform and carries out its actions, from linking
 * sign-in providers to withdrawing from the game. OnStarted decides what is visible and wires the
 * buttons, while OnEnabled listens for the exchange state, which arrives by broadcast rather than
 * at the place that asked for it. Withdrawal is a chain in which each step must succeed before the
 * next: certification, a check by the lobby, two popups, the request and the sign-out. Coroutines
 * that touch the view after a wait ask IsDestroyed first.
 */
#include "features/profile/settings/auth_settings_view.h"

#include "app/data/config.h"
#include "app/data/settings_datas.h"
#include "app/data/small_datas.h"
#include "app/device/build.h"
#include "app/device/publisher.h"
#include "app/navigation/login_scene_param.h"
#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "engine/platform/device.h"
#include "engine/platform/sign_in.h"
#include "features/profile/popup_more_details.h"
#include "features/profile/settings/settings_widgets.h"
#include "features/profile/sign_out.h"
#include "features/security/popup_third_password.h"
#include "features/security/popup_withdraw.h"
#include "net/network_controller_lobby.h"
#include "platform_sdk/auth_types.h"
#include "platform_sdk/exception_handlers.h"
#include "platform_sdk/exceptions.h"
#include "platform_sdk/web_view_types.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/Lobby/MoveGameMoneyStateChange_Req.h"
#include "protocol/Kavrin/Lobby/MoveGameMoneyState_Req.h"
#include "protocol/Kavrin/Lobby/ThirdAuthStatus_Ntf.h"
#include "protocol/Kavrin/Lobby/ZuzaduDorurWithdrawCheck_Req.h"
#include "protocol/Kavrin/Lobby/ZuzaduDorurWithdraw_Req.h"
#include "protocol/Kavrin/THIRDAUTHSTATE.h"
#include "protocol/irux_msg.h"
#include "startup/auth_exception_handler.h"

namespace client {

using namespace Kavrin;
using namespace Kavrin::Lobby;

FIELDS(AuthSettingsView::LinkButton, provider, button)
FIELDS(AuthSettingsView, _goMobileContainer, _goPcContainer, _btnLinks, _btnDownload,
       _btnAccountSettingGuide, _txtPid, _btnCopyPid, _btnLogout, _goExchange, _btnExchange,
       _btn3rdPwSetting, _btnAccountWithdraw, _makerSite)

namespace {

using Utils::Platform::IsAOSPlatform;
using Utils::Platform::IsIOSPlatform;
using Utils::Platform::IsStandalonePlatform;

bool IsLinkOffered(vyrex::AuthPlatform provider) {
  using enum vyrex::AuthPlatform;
  // Google, GameCenter and Apple need such an account, but FaceBook does not: dummy ids see its
  // button on phones when the configuration opens it. Providers without a case are offered on
  // every platform.
  bool isRealPhoneAccount =
      !IsStandalonePlatform && !Utils::Build::IsDummy(MyInfo::Instance().PID());
  switch (provider) {
    case Google: return isRealPhoneAccount && IsAOSPlatform;
    case GameCenter: return isRealPhoneAccount && IsIOSPlatform;
    case FaceBook:
      return !IsStandalonePlatform &&
             Managers::Data().Config().ConfigData->IsFacebookLoginOpen == "y";
    case Apple:
      return isRealPhoneAccount &&
             (IsIOSPlatform ||
              (IsAOSPlatform && Managers::Publisher().CurrentPublisher().IsSameType(
                                    PublisherBase::PublisherType::APK)));
    default: return true;
  }
}

bool IsExchangeOffered() {
  // One exchange that is not hidden is enough to offer the switch, but a standalone build never
  // does.
  if (IsStandalonePlatform ||
      (PopupMoreDetails::IsHideMoneyExchangePc() && PopupMoreDetails::IsHideMoneyExchangeVpl()))
    return false;
  // iOS needs the configuration's consent as well, "y" or "Y"; other phones do not look at it.
  return !IsIOSPlatform ||
         text::ToLower(Managers::Data().Config().ConfigData->ShowMoneyChange) == "y";
}

void AskExchangeState() {
  MoveGameMoneyState_Req request;
  // Sends the time stored from the last successful answer. The answer is handled by the listener
  // in OnEnabled, so the view must be enabled when it comes.
  request.updateTime = Managers::Data().ExchangeDatas().upDateTime;
  Managers::LobbyNetwork().LobbySend(request);
}

void CopyPlayerId() {
  Device::Current().clipboard = MyInfo::Instance().PID();
  Managers::Publisher().CurrentPlatform().CopyStringToClipboard(MyInfo::Instance().PID());
  Dialogs::Toast(LocalizeWapper::GetString("TEXT_POA_COPYPID"));
}

void OpenDownloadPage(const std::string& site) {
  std::string url = site + "/mobilegame/zuzadudorur";
  // An address without a web scheme, such as one built from an empty site, opens nothing.
  if (url.starts_with("https://") || url.starts_with("http://")) Device::Current().OpenAddress(url);
}

void AskToLogOut() {
  Managers::Data().Settings().SaveExOption();  // once he has agreed, the connection ends
  AskToSignOut();
}

void OpenSecondPassword() {
  const MyInfo& me = MyInfo::Instance();
  // Without the information it can't be told whether to join or to modify, so the click does
  // nothing.
  if (!me.ThirdPasswordInfo) return;
  // A password in use can be modified whatever the balance is; the minimum of coins applies to
  // joining only.
  if (me.ThirdPasswordInfo->thirdState == THIRDAUTHSTATE::THIRDAUTHSTATE_USE)
    Popup_ThirdPassword_Modify::Open();
  else if (me.TotalCoin() >= MyInfo::ThirdPasswordRestrictGold)
    Popup_ThirdPassword_Join::Open();
  else
    Forget(Dialogs::Tell("THIRDPASSWORD_MESSAGE_CONDITION_JOIN_TITLE",
                         "THIRDPASSWORD_MESSAGE_CONDITION_JOIN"));
}

// Without an answer nobody knows whether it has been done.
template <class R>
Task<Msg<typename R::Answer>> AskOrTellSilence(R request) {
  try {
    co_return co_await AskLobby(std::move(request));
  } catch (const TimeoutError&) {
    Forget(Dialogs::Tell(Dialogs::kAlarmTitle, "NETWORK_ERROR_TIMEOUT"));
    // Thrown on so that the caller does not continue as if answered: Withdraw ends there, and
    // SwitchExchange puts its switch back.
    throw;
  }
}

Task<bool> TellWithdrawRefusal(int errorCode) {
  // These two codes have texts of their own about the self-verification; the rest go to the
  // general error dialog.
  if (errorCode == 31)
    return Dialogs::Tell(Dialogs::kAlarmTitle, "WITHDRAW_ANS_ERROR_INVALID_SELF_VERIFY_NO_DATA");
  if (errorCode == 32)
    return Dialogs::Tell(Dialogs::kAlarmTitle, "WITHDRAW_ANS_ERROR_INVALID_SELF_VERIFY_EXPIRED");
  return Dialogs::TellErrorCode(errorCode);
}

Routine Withdraw() {
  DebugLog::KELog("01. 탈퇴 체크");
  // A first request that only checks. Its answer also supplies what the status popup shows, and
  // nothing is withdrawn until both popups have been agreed to.
  auto status = co_await AskLobby(ZuzaduDorurWithdrawCheck_Req(), Blocker::Dim);
  if (status->errorCode != 0)
    co_return Managers::Popup().CreateBasicMsgPopup(
        LocalizeWapper::GetString(Dialogs::kAlarmTitle),
        LocalizeWapper::GetString("WITHDRAW_CHECK_ANS_ERROR"));
  DebugLog::KELog("02. 탈퇴 회원 정보");
  if (!co_await PopupWithdraw_UserStatus::Open(*status)) co_return;
  DebugLog::KELog("03. 탈퇴 확인");
  if (!co_await PopupWithdraw_Confirm::Open()) co_return;
  DebugLog::KELog("04. 탈퇴");
  // A timeout leaves the routine here by exception and a refusal returns below, so the token is
  // revoked and the player signed out only after a confirmed withdrawal.
  auto answer = co_await AskOrTellSilence(ZuzaduDorurWithdraw_Req());
  if (answer->errorCode != 0) {
    co_await TellWithdrawRefusal(answer->errorCode);
    co_return;
  }

  DebugLog::KELog("05. 탈퇴 완료");
  VyrexAuthWrapper& auth = Managers::VyrexAuth();
  // Comes before SignOutOfPlatform, while the account and its providers are still at hand.
  if (auth.ContainsProvider(vyrex::AuthPlatform::Apple))
    auth.RevokeAuthToken(vyrex::AuthPlatform::Apple);
  co_await Dialogs::Tell(Dialogs::kAlarmTitle, IsStandalonePlatform
                                                   ? "WITHDRAW_ANS_SUCCESS_STANDALONE"
                                                   : "WITHDRAW_ANS_SUCCESS_MOBILE");
  co_await SignOutOfPlatform();
  // A standalone build ends here, while a phone goes back to the login scene, where another
  // account can sign in.
  if (IsStandalonePlatform)
    Managers::Publisher().CurrentPlatform().QuitApplication();
  else
    GoToLoginScene();
}

Routine CertifyAndWithdraw() {
  if (!co_await Dialogs::AskForCertification()) co_return;
  auto state = co_await Managers::VyrexWebView().ShowWebViewCertification(
      vyrex::CertificationCallType::Unresist, MyInfo::Instance().PID(), {});
  // Closing the page is just logged and a failure is told; Success alone leads on to the
  // withdrawal.
  if (state == vyrex::WebState::Close)
    DebugLog::KELog("CertificationForUnresist is closed.");
  else if (state == vyrex::WebState::Fail)
    co_await Dialogs::Tell(Dialogs::kAlarmTitle, "VYREX_AUTH_CERTIFICATION_FAIL");
  else if (state == vyrex::WebState::Success)
    co_await Withdraw();
}

}  // namespace

void AuthSettingsView::OnEnabled() {
  NetworkBroadcaster::On<MoveGameMoneyState_Ans>().AddUntilDisabled(
      this, [this](Msg<MoveGameMoneyState_Ans> answer) {
        if (answer->errorCode == 0)
          Managers::Data().ExchangeDatas().upDateTime = answer->updateTime;
        // An error counts as off, and the stored time then stays as it was, so the next request
        // sends the old one again.
        ShowExchangeState(answer->errorCode == 0 && answer->state == 1);
      });
  NetworkBroadcaster::On<MoveGameMoneyStateChange_Ans>().AddUntilDisabled(
      this, [this](Msg<MoveGameMoneyStateChange_Ans> answer) {
        // Shows the new state at once after a success. The request that follows is sent in either
        // case and brings the state the server holds.
        if (answer->errorCode == 0) ShowExchangeState(answer->state == 1);
        AskExchangeState();  // after a refusal the old state holds
      });
}

void AuthSettingsView::OnStarted() {
  _txtPid->text = MyInfo::Instance().PID();
  _goMobileContainer->SetActive(!IsStandalonePlatform);
  _btnLogout->object->SetActive(!IsStandalonePlatform);
  _goPcContainer->SetActive(IsStandalonePlatform);
  _btnDownload->object->SetActive(IsStandalonePlatform);
  _goExchange->SetActive(IsExchangeOffered());
  RefreshLinkButtons();

  // The provider is copied into the handler, which therefore does not depend on the list's element
  // later.
  for (const LinkButton& link : _btnLinks)
    link.button->onClick.Add(this, [this, provider = link.provider] { Forget(Link(provider)); });
  _btnAccountSettingGuide->onClick.Add([] { Forget(Managers::VyrexWebView().ShowGameGuide({})); });
  _btnCopyPid->onClick.Add(CopyPlayerId);
  _btnLogout->onClick.Add(AskToLogOut);
  _btnExchange->AddEventForValueChanged(
      std::bind_front(&AuthSettingsView::OnExchangeSwitched, this));
  _btn3rdPwSetting->onClick.Add(OpenSecondPassword);
  _btnAccountWithdraw->onClick.Add([] { Forget(CertifyAndWithdraw()); });
  // The site is read at the click, not when the button is wired. Handlers that use the view are
  // added with this as their owner, the others need no view.
  _btnDownload->onClick.Add(this, [this] { OpenDownloadPage(_makerSite); });
  // Asked under the same condition that shows the switch, so the state is not requested where
  // there is nothing to show it.
  if (IsExchangeOffered()) AskExchangeState();
}

void AuthSettingsView::RefreshLinkButtons() {
  for (const auto& [provider, button] : _btnLinks) {
    button->object->SetActive(IsLinkOffered(provider));
    // A linked provider keeps its button in sight but can't be clicked again.
    button->interactable = !Managers::VyrexAuth().ContainsProvider(provider);
  }
}

Routine AuthSettingsView::Link(vyrex::AuthPlatform provider) {
  try {
    co_await Managers::VyrexAuth().Link(provider, true);
    co_await Dialogs::Tell(Dialogs::kAlarmTitle, "VYREX_AUTH_LINK_SUCCESS");
    // The view may have been destroyed while the provider's sign-in or the dialog was open.
    // Refreshing now disables the button just used.
    if (!IsDestroyed()) RefreshLinkButtons();
  } catch (const VyrexException::Auth::LinkException& refusal) {
    // Refusals of the link have their own handler; other failures are only logged.
    VyrexAuthExceptionHandler::OnLinkException(refusal);
  } catch (const std::exception& error) {
    DebugLog::KELog(std::string("OnBtnLinkClicked Exception Errpr = ") + error.what());
  }
}

// The state that the answer tells is shown where it is received.
Routine AuthSettingsView::SwitchExchange(bool isOn) {
  // Moves the switch before the server has agreed. The broadcast answer confirms it or, after a
  // refusal, leads to a new question about the state.
  _btnExchange->SetEnable(isOn);
  MoveGameMoneyStateChange_Req request;
  request.state = isOn ? 1 : 0;
  try {
    co_await AskOrTellSilence(request);
  } catch (const TimeoutError&) {
    // A timeout leaves the outcome open, so the switch first goes back to the opposite of what was
    // asked, and the fresh answer then settles it. Asking needs no view and is done even if this
    // one is gone.
    if (!IsDestroyed()) _btnExchange->SetEnable(!isOn);
    AskExchangeState();
  }
}

void AuthSettingsView::ShowExchangeState(bool isOn) {
  // The stored flag is also what the more-details menu reads when it decides whether to offer its
  // exchange buttons, so the switch and the menu agree after its next refresh.
  Managers::Data().ExchangeDatas().MoveGameMoneyState = isOn;
  _btnExchange->SetEnable(isOn);
}

}  // namespace client
