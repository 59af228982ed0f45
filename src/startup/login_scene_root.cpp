/*
 * Runs the login scene: it clears what the last account or game left, chooses what to show first,
 * and turns buttons, commands and bundle events into logins and progress panels. OnCreated resets
 * the state, OnEnabled subscribes, and SetUp branches into the first login, a login with a link
 * result, the reconnect panel or the sign-in buttons. These ways in lead to the scene's
 * LoginManager, whose progress commands come back here as panel updates. LoginUI, ReconnectUI and
 * the two loading panels take turns on the screen: showing one hides the others.
 */
#include "startup/login_scene_root.h"

#include "app/assets/bundle_initializer.h"
#include "app/data/config.h"
#include "app/data/room_request.h"
#include "app/device/build.h"
#include "app/device/platform_log.h"
#include "app/device/publisher.h"
#include "app/hub/context_manager.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator.h"
#include "app/popups/busy_scope.h"
#include "app/screen.h"
#include "engine/animation/skeleton.h"
#include "engine/content/localization.h"
#include "engine/io/preferences.h"
#include "engine/platform/device.h"
#include "engine/platform/platform.h"
#include "engine/platform/reporting.h"
#include "engine/ui/slider.h"
#include "features/profile/sign_out.h"
#include "features/security/popup_restriction.h"
#include "features/shop/free_charge_datas.h"
#include "lobby/flows/lobby_network_handler.h"
#include "lobby/navigation/quick_menu_link_mgr.h"
#include "net/network_controller_game.h"
#include "net/network_controller_lobby.h"
#include "platform_sdk/auth_results.h"
#include "platform_sdk/exception_handlers.h"
#include "platform_sdk/exceptions.h"
#include "platform_sdk/vyrex_helper.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/Lobby/CasinoFreeCharge_Req.h"
#include "protocol/Kavrin/Lobby/NewUserWelcomeBonus_Ntf.h"
#include "protocol/Kavrin/Lobby/Restriction_Status_Ntf.h"
#include "startup/auth_exception_handler.h"
#include "startup/developer/develop_helper.h"
#include "startup/login_commands.h"
#include "startup/login_datas.h"
#include "startup/login_manager.h"
#include "startup/vantry_login_app_ui.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

using namespace Kavrin::Lobby;
using vyrex::WebState;

FIELDS(LoginSceneRoot, BI, TxtVersion, LoginUI, LoginButtons, ReconnectUI, LoadingUI_LoadingInfo,
       LoadingUI_ConnectServer, VantryLoginUI)
METHODS(LoginSceneRoot, OnClickLoginButton, OnButtonReConnect, OnButtonSignOut, OnButtonJoinLobby,
        OnButtonRestoreJoinLobby, OnButtonDiscconect, OnButtonFAQ, OnClickTerms, OnClickPrivacy)

// --- entering the scene -------------------------------------------------------------------------

void LoginSceneRoot::OnCreated() {
  Base::OnCreated();
  LoginManager = GetComponent<LoginManagerForLoginScene>();
  // An exit from a table that is still under way would lead to the lobby without a login.
  Managers::GameNetwork().Disconnect();
  GameRoomInfo::Instance().OutRoom_Initialize();
  App::Current().targetFrameRate = 60;
  DevelopHelper::Data().Reset();
  MyInfo::Instance().Reset();
  Managers::Data().GameRoom().Clear();
  Managers::QuickMenu().Clear();
  Managers::Locator().Push(LocationFactory::CreateLoaction<Location_Login>());
  SetVersionText("v" + Device::Current().appVersion +
                 (Utils::Build::HasSymbol_QM_QA() ? "_QA" : ""));
  SetActiveLoginButtons();
  AddEventLoginButtons();
  AnimateBI();
  // Comes last, so that the scene starts without a panel; SetUp chooses one when it knows how the
  // player got here.
  HideAllUI();
}

void LoginSceneRoot::OnEnabled() {
  Base::OnEnabled();
  // Both helpers tie a handler to the enabled state, so enabling the scene again does not register
  // it twice.
  auto listen = [this](auto& event, auto handler) { event.AddUntilDisabled(this, handler); };
  auto obey = [this](auto handler) {
    Managers::Command().AddCommandListenerUntilDisabled(this, handler);
  };
  listen(NetworkBroadcaster::On<Restriction_Status_Ntf>(), &LoginSceneRoot::OnRestrictionStatus);
  listen(NetworkBroadcaster::On<NewUserWelcomeBonus_Ntf>(), &LoginSceneRoot::OnNewUserWelcomeBonus);
  listen(NetworkBroadcaster::On<CasinoFreeCharge_Ans>(), &LoginSceneRoot::OnCasinoFreeCharge);
  obey(&LoginSceneRoot::OnLoginCommand);
  obey(&LoginSceneRoot::OnShowLoadingUI);
  obey(&LoginSceneRoot::OnHideLoadingUI);
  AssetBundleManager& bundles = Managers::AssetBundle();
  listen(AssetBundleInitializer::OnInitialize(), &LoginSceneRoot::OnBundleCheckUpdates);
  listen(bundles.OnDownloading, &LoginSceneRoot::OnBundleDownloading);
  listen(bundles.OnLoadStart, &LoginSceneRoot::OnBundleLoadStart);
  listen(bundles.OnLoading, &LoginSceneRoot::OnBundleLoading);
  listen(bundles.OnProgressPercent, &LoginSceneRoot::OnBundleProgress);
  listen(bundles.OnUpdateBundleVersion, &LoginSceneRoot::OnUpdateBundleVersionText);
  listen(bundles.OnError_RetryCountExceeded, &LoginSceneRoot::OnError_RetryCountExceeded);
  listen(bundles.OnError_LackOfCapacity, &LoginSceneRoot::OnError_LackOfCapacity);
}

Routine LoginSceneRoot::SetUp() {
  co_await Base::SetUp();
  PlatformLog::SendLog("Log-In");
  // Where the platform insists on a start from its homepage, the scene stops here: no panel, no
  // login and no Ready.
  if (Managers::Publisher().CurrentPlatform().IsMustRunAppFromHomepage()) co_return;
  Managers::Sound().StopBGM();
  Managers::Sound().PlayBGM("Sounds/Bgm/bgm_login", 0.5f, true);
  Platform::Current().attribution->Start();
  DebugLog::KELog("the attribution service was started");

  auto param = GetSceneParam<LoginSceneParam>();
  // exchange reads the flag and clears it in one step, so a later visit takes one of the other
  // branches. Initialize and the link login are only started, not awaited: Ready follows while
  // they are still running.
  if (std::exchange(MyInfo::Instance().IsFirstLoginScene, false))
    StartRoutine(Initialize());
  else if (param && param->LinkResult)
    StartRoutine(LoginAsync(param->LinkResult));
  else if (Managers::VyrexAuth().IsLoggedIn())
    ShowReconnectUI(true);
  else
    ShowLoginUI(true);
  Ready();
}

bool LoginSceneRoot::IsPatch() const {
  auto param = GetSceneParam<LoginSceneParam>();
  return !param || param->IsIncludePatch;
}

// --- the first visit ----------------------------------------------------------------------------

Routine LoginSceneRoot::Initialize() {
  VyrexAuthWrapper& auth = Managers::VyrexAuth();
  // The qualified name is needed, because inside this class LoginManager is the member that holds
  // the component. After false a popup has already offered to quit, so no panel is shown.
  if (!co_await client::LoginManager::StartPlatform()) co_return;
  RecordInstallation();
  Managers::VyrexWebView().SetWebViewLocale(
      Utils::Localize::GetWebViewLocaleCode(Localization::Current().LanguageCode()));

  if (!auth.IsLoggedIn() || Utils::Platform::IsStandalonePlatform) {
    MyInfo::Instance().AutoLogined = false;
    DebugLog::KELog("자동 로그인 미사용 || 실패");
    ShowLoginUI(true);
    co_return;
  }
  MyInfo::Instance().AutoLogined = true;
  DebugLog::KELog("자동 로그인 사용 && 성공");
  // The login sequence replays earlier purchases, so the store is started before it.
  co_await InitializeIAP();
  co_await InitializePush();
  co_await LoginManager->LoginAsync(IsPatch(), false);
}

void LoginSceneRoot::RecordInstallation() {
  constexpr std::string_view kInstalled = "App Install";
  // 0 means not yet recorded. The mark is saved before the log is sent, so a crash in between
  // loses the entry instead of sending it twice.
  if (Preferences::GetInt(kInstalled) != 0) return;
  Preferences::SetInt(kInstalled, 1);
  Preferences::Save();
  Managers::VyrexLog().SendGameLog("1", "5", {{"installType", "0"}});
}

// --- signing in ---------------------------------------------------------------------------------

Routine LoginSceneRoot::InitializeIAP() {
  BusyScope busy;  // a silent store takes its time, and the scene shows nothing else
  co_await VyrexIAPExceptionHandler::StartStore();
}
Routine LoginSceneRoot::InitializePush() {
  // A push service that is already running is left alone, and a failure to start it does not stop
  // the login.
  if (!Managers::VyrexPush().IsInitialized())
    co_await VyrexPushExceptionHandler::IgnoreException(Managers::VyrexPush().Initialize());
}

void LoginSceneRoot::OnClickLoginButton(AuthPlatform provider) {
  HideAllUI();
  Managers::Sound().PlaySFX("Sounds/Sfx/se_ui_button_01");
  StartRoutine(LoginAsync(provider));
}

// Platform sign-in comes first, as the terms are remembered by its PID; store and push follow,
// then the lobby login. That one deals with its own failures inside LoginManager::LoginAsync, so
// the handlers here serve the steps before it.
Routine LoginSceneRoot::LoginAsync(AuthPlatform provider) {
  std::string error;
  try {
    co_await Managers::VyrexAuth().Login(provider);
    co_await ShowTermsInfo();
    co_await InitializeIAP();
    co_await InitializePush();
    co_await LoginManager->LoginAsync(true, false);
    co_return;
  } catch (const VyrexException::Auth::AuthLoginException& e) {
    VyrexAuthExceptionHandler::OnAuthLoginException(e);
    co_return;
  } catch (const std::exception& e) {
    // Only the text is carried out of the handler, as C++ allows no co_await in a catch block.
    error = e.what();
  }
  co_await ShowUndefinedError(error);
}

Routine LoginSceneRoot::LoginAsync(Held<vyrex::LinkResult> linkResult) {
  std::string error;
  try {
    co_await Managers::VyrexAuth().Login(linkResult);
    co_await InitializeIAP();
    co_await InitializePush();
    co_await LoginManager->LoginAsync(true, false);
    co_return;
  } catch (const VyrexException::Auth::LinkLoginException& e) {
    // Repacked as a sign-in exception with the same platform and result, so that both ways of
    // signing in share one handler.
    VyrexAuthExceptionHandler::OnAuthLoginException({e.AuthPlatform(), e.Result});
    co_return;
  } catch (const std::exception& e) {
    error = e.what();
  }
  co_await ShowUndefinedError(error);
}

Routine LoginSceneRoot::ShowUndefinedError(std::string message) {
  co_await Managers::Popup().OpenConfirmPopupWithOneBtn(
      LocalizeWapper::GetString("COMMON_POPUP_TITLE_ALARM"),
      LocalizeWapper::Format("VYREX_ERROR_UNDEFINED", message));
  // Looked up anew, because the player may take his time with the popup and this scene can be gone
  // by then. Null means that there is no login scene to show the buttons in.
  if (Ref<LoginSceneRoot> scene = Managers::Context().LoginScene()) scene->ShowLoginUI(true);
}

Routine LoginSceneRoot::ShowTermsInfo() {
  constexpr std::string_view kAgreed = "TermsInfo";
  std::string pid = Managers::VyrexAuth().GetPID();
  // Only the last account that agreed is remembered. If A agrees and then B, A is asked again at
  // his next sign-in.
  if (Preferences::GetString(kAgreed) == pid) {
    DebugLog::KELog("Aleady TERMS_OF_SERVICE Agreement");
    co_return;
  }
  WebState state =
      co_await Managers::VyrexWebView().ShowTermsInfo(vyrex::WebViewSettings::GetDefaultSettings());
  // Any other result stores nothing, so the terms come up again at the next sign-in with a button.
  if (state == WebState::Success) Preferences::SetString(kAgreed, pid);
}

void LoginSceneRoot::OnClickCustomLogin() {
  Managers::Sound().PlaySFX("Sounds/Sfx/se_ui_button_01");
  DebugLog::KELog("OnClickCustomLogin");
  DevelopHelper::Show();
}
// Skips the platform sign-in, terms, store and push, and the patch as well: it goes straight to
// the lobby login.
void LoginSceneRoot::OnLoginCommand(const LoginCommand&) {
  ShowLoginUI(false);
  StartRoutine(LoginManager->LoginAsync(false, false));
}

// --- other buttons ------------------------------------------------------------------------------

Routine LoginSceneRoot::OnButtonReConnect() {
  // Only a warning: once it is closed, the login is tried all the same.
  if (Device::Current().reachability == Reachability::NotReachable)
    co_await Managers::Popup().OpenErrorPopup(
        0, LocalizeWapper::GetString("TEXT_LSCMHND_JOINLOBBY_ER6"));
  HideAllUI();
  co_await InitializeIAP();
  co_await LoginManager->LoginAsync(true, false);
}
Routine LoginSceneRoot::OnButtonJoinLobby() { return LoginManager->LoginAsync(true, false); }
Routine LoginSceneRoot::OnButtonRestoreJoinLobby() { return LoginManager->LoginAsync(true, false); }
void LoginSceneRoot::OnButtonSignOut() { AskToSignOut(); }
void LoginSceneRoot::OnButtonDiscconect() { Managers::LobbyNetwork().Disconnect(); }

Routine LoginSceneRoot::OnButtonFAQ() {
  PlatformBase& platform = Managers::Publisher().CurrentPlatform();
  co_await platform.PermissionImage();
  // Asked after the request has been answered; without the permission the inquiry page stays
  // closed.
  if (platform.CheckPermissionImage())
    Forget(Managers::VyrexWebView().ShowCustomerInquiry(
        MyInfo::Instance().PID(), vyrex::WebViewSettings::GetDefaultSettings()));
}
Routine LoginSceneRoot::OnClickTerms() {
  return ShowPage("OnClickTerms", Managers::Data().Config().ConfigData->Terms);
}
Routine LoginSceneRoot::OnClickPrivacy() {
  return ShowPage("OnClickPrivacy", Managers::Data().Config().ConfigData->Policy);
}
// Takes its strings by value, so they stay valid while the page is open, even if the configuration
// is loaded anew.
Routine LoginSceneRoot::ShowPage(std::string name, std::string address) {
  DebugLog::KELog(name + " : " + address);
  co_await Managers::VyrexWebView().ShowWebView(address, VyrexHelper::GetWebViewSettings());
}

void LoginSceneRoot::ShowLoginUIForVantryApp() {
  ShowLoginUI(false);
  if (!VantryLoginUI) return;
  VantryLoginUI->object->SetActive(true);
  // The panel keeps this handler, so it holds a Ref and tests it: a result can arrive when the
  // scene is gone.
  VantryLoginUI->onResult = [self = Ref<LoginSceneRoot>(this)](bool success) {
    if (self) self->OnVantryLoginResult(success);
  };
}
void LoginSceneRoot::OnVantryLoginResult(bool success) {
  // A failed attempt leaves the panel open for another. Success is not yet a sign-in: the usual
  // LoginAsync with VanTry still follows.
  if (!success) return;
  VantryLoginUI->object->SetActive(false);
  StartRoutine(LoginAsync(AuthPlatform::VanTry));
}

// --- what is shown ------------------------------------------------------------------------------

Ref<Button> LoginSceneRoot::GetLoginButton(AuthPlatform provider) const {
  // The map is keyed by the name of the enum value, so renaming a provider cuts its button off. A
  // provider without a button gives null, which the callers test.
  auto found = LoginButtons.find(EnumName(provider));
  return found == LoginButtons.end() ? Ref<Button>() : found->second;
}

void LoginSceneRoot::SetActiveLoginButtons() {
  using Utils::Platform::IsAOSPlatform, Utils::Platform::IsIOSPlatform,
      Utils::Platform::IsLudraEditorPlayer, Utils::Platform::IsStandalonePlatform;
  // At most one of the four is true, and the editor comes first: in an editor set to Android,
  // android is false, so Google is hidden and Device shown. If none is true, the buttons stay as
  // the scene has them.
  constexpr bool editor = IsLudraEditorPlayer;
  constexpr bool standalone = !editor && IsStandalonePlatform;
  constexpr bool android = !editor && !standalone && IsAOSPlatform;
  constexpr bool ios = !editor && !standalone && !android && IsIOSPlatform;
  if constexpr (!editor && !standalone && !android && !ios) return;

  // On iOS outside the editor this shows GameCenter, Apple, FaceBook, VanTry and Device. None is
  // the entry for the button of OnClickCustomLogin, shown in the editor or, except on standalone,
  // with IsDevHelper.
  const std::pair<AuthPlatform, bool> shown[] = {
      {AuthPlatform::Google, android},
      {AuthPlatform::GameCenter, ios},
      {AuthPlatform::Apple, ios},
      {AuthPlatform::FaceBook, !standalone},
      {AuthPlatform::Line, false},
      {AuthPlatform::VanTry, true},
      {AuthPlatform::Device, editor || ios},
      {AuthPlatform::None, editor || (!standalone && Utils::Build::IsDevHelper())},
  };
  for (auto& [provider, isShown] : shown)
    if (Ref<Button> button = GetLoginButton(provider)) button->object->SetActive(isShown);
}

void LoginSceneRoot::AddEventLoginButtons() {
  for (AuthPlatform provider :
       {AuthPlatform::Google, AuthPlatform::GameCenter, AuthPlatform::Apple, AuthPlatform::FaceBook,
        AuthPlatform::Line, AuthPlatform::Device, AuthPlatform::VanTry})
    if (Ref<Button> button = GetLoginButton(provider))
      button->onClick.Add(this, [this, provider] { OnClickLoginButton(provider); });
  // Wired apart from the others, because this button opens the developer helper instead of signing
  // in.
  if (Ref<Button> button = GetLoginButton(AuthPlatform::None))
    button->onClick.Add(this, &LoginSceneRoot::OnClickCustomLogin);
}

void LoginSceneRoot::AnimateBI() {
  if (!BI) return;
  BI->SetAnimation(0, "animation", false);
  // Queued behind the first animation on the same track and looped; a second SetAnimation would
  // cut the first off.
  BI->AddAnimation(0, "idle", true);
}

void LoginSceneRoot::SetVersionText(std::string text) {
  if (TxtVersion) TxtVersion->text = std::move(text);
}

void LoginSceneRoot::HideAllUI() {
  LoginUI->SetActive(false);
  ReconnectUI->SetActive(false);
  // Null matches neither loading panel, so this switches both off.
  ActiveObject(eLoadingType::Null);
}
// With false this clears the other panels too, not just the buttons; OnLoginCommand and
// ShowLoginUIForVantryApp use it so.
void LoginSceneRoot::ShowLoginUI(bool show) {
  HideAllUI();
  LoginUI->SetActive(show);
  if (show) PlatformLog::SendLog("Registration");
}
void LoginSceneRoot::ShowReconnectUI(bool show) {
  HideAllUI();
  ReconnectUI->SetActive(show);
}

// --- progress -----------------------------------------------------------------------------------

Ref<LoginLoadingUI> LoginSceneRoot::GetObjectByType(eLoadingType type) const {
  switch (type) {
    case eLoadingType::LoadingInfo: return LoadingUI_LoadingInfo;
    case eLoadingType::ConnectServer: return LoadingUI_ConnectServer;
    default: return {};
  }
}
Ref<LoginLoadingUI> LoginSceneRoot::ActiveObject(eLoadingType type) {
  LoadingUI_LoadingInfo->object->SetActive(type == eLoadingType::LoadingInfo);
  LoadingUI_ConnectServer->object->SetActive(type == eLoadingType::ConnectServer);
  return GetObjectByType(type);
}

// Each progress call that comes through here also puts the login and reconnect panels away, so a
// login that begins to report needs no HideAllUI first.
template <class F>
void LoginSceneRoot::OnPanel(eLoadingType type, F act) {
  if (Ref<LoginLoadingUI> panel = ActiveObject(type)) act(*panel);
  ReconnectUI->SetActive(false);
  LoginUI->SetActive(false);
}
void LoginSceneRoot::SetLoadingText(eLoadingType type, std::string_view text, bool isTextAni) {
  OnPanel(type, [&](LoginLoadingUI& panel) { panel.SetText(text, isTextAni); });
}
void LoginSceneRoot::SetProgressValue(eLoadingType type, float value) {
  // SetText ignores the empty message, so the status line and its typing tail stay as they are
  // while the bar moves.
  SetProgressValue(type, {}, value);
}
void LoginSceneRoot::SetProgressValue(eLoadingType type, std::string_view message, float value) {
  OnPanel(type, [&](LoginLoadingUI& panel) {
    panel.SetText(message, false);
    panel.SetProgressbarValue(value);
  });
}
void LoginSceneRoot::PlayProgressbar(eLoadingType type, float endValue, float duration) {
  PlayProgressbar(type, {}, endValue, duration);
}
void LoginSceneRoot::PlayProgressbar(eLoadingType type, std::string_view message, float endValue,
                                     float duration) {
  OnPanel(type, [&](LoginLoadingUI& panel) {
    panel.SetText(message, false);
    panel.PlayProgressbar(endValue, duration);
  });
}
void LoginSceneRoot::ChangeRateTextObject(eLoadingType type,
                                          LoginLoadingUI::eRateTextObjectType rate) {
  // Uses GetObjectByType and not ActiveObject, since choosing a label must not bring the panel up.
  if (Ref<LoginLoadingUI> panel = GetObjectByType(type)) panel->ChangeRateTextObject(rate);
}

void LoginSceneRoot::OnShowLoadingUI(const LoginLoadingUIShowCommand& command) {
  // A negative Value carries no progress: -1 changes the text and leaves the bar where it is. 0.5
  // slides to half over Duration if IsAnimate says so, and otherwise jumps there.
  if (command.Value < 0)
    SetLoadingText(command.LoadingType, command.Message, true);
  else if (command.IsAnimate())
    PlayProgressbar(command.LoadingType, command.Message, command.Value, command.Duration);
  else
    SetProgressValue(command.LoadingType, command.Message, command.Value);
}
void LoginSceneRoot::OnHideLoadingUI(const LoginLoadingUIHideCommand&) {
  for (const Ref<LoginLoadingUI>& panel : {LoadingUI_LoadingInfo, LoadingUI_ConnectServer}) {
    // Set back to 0 before hiding, or the panel would come up again with the old bar. At 0 the
    // fill is hidden too.
    panel->SetProgressbarValue(0);
    panel->object->SetActive(false);
  }
}

// --- bundles ------------------------------------------------------------------------------------

void LoginSceneRoot::OnBundleCheckUpdates() {
  SetLoadingText(eLoadingType::ConnectServer, LocalizeWapper::GetString("TEXT_BUNDLEMGR_CHECKING"),
                 true);
}
void LoginSceneRoot::OnBundleDownloading() {
  SetLoadingText(eLoadingType::ConnectServer,
                 LocalizeWapper::GetString("TEXT_ABM_ASSETBUNDLE_DOWNLOAD"), true);
}
void LoginSceneRoot::OnBundleLoadStart() { SetProgressValue(eLoadingType::ConnectServer, 1); }
void LoginSceneRoot::OnBundleLoading() {
  SetLoadingText(eLoadingType::ConnectServer,
                 LocalizeWapper::GetString("TEXT_ABM_ASSETBUNDLE_LOADING"), true);
}
// part is a fraction of 1, as the slider's value is: 0.5 reads 50% on one label and 50.0% on the
// other.
void LoginSceneRoot::OnBundleProgress(float part) {
  SetProgressValue(eLoadingType::ConnectServer, part);
}
// Repeats the beginning set in OnCreated, because SetVersionText replaces the whole text. App
// version 1.2 with bundles 7 reads v1.2 / v7, with _QA before the slash in a QA build.
void LoginSceneRoot::OnUpdateBundleVersionText(const BundleConfig& config) {
  SetVersionText("v" + Device::Current().appVersion +
                 (Utils::Build::HasSymbol_QM_QA() ? "_QA" : "") + " / v" + config.Version);
}

namespace {
// The login ends with it. If another message takes its place, that of a lost connection follows.
void TellOfFailedDownload(std::string key, std::function<void()> then) {
  // Disconnected before the popup goes up, so that the end of the connection is not reported over
  // it. The popup's title is looked up under the key with _T appended.
  Managers::LobbyNetwork().Disconnect();
  Managers::Popup().CreateBasicMsgPopup(LocalizeWapper::GetString(key + "_T"),
                                        LocalizeWapper::GetString(key),
                                        {.onConfirm = std::move(then)});
  Managers::LobbyNetwork().NetworkHandler_Lobby->RemindOfLostConnection();
}
}  // namespace

void LoginSceneRoot::OnError_RetryCountExceeded() {
  TellOfFailedDownload("TEXT_ABM_ASSETBUNDLE_DOWNLOAD_FAIL_1", GoToLoginScene);
}
// Confirming quits the app here, whereas too many failed retries lead back to the login scene.
void LoginSceneRoot::OnError_LackOfCapacity() {
  TellOfFailedDownload("TEXT_ABM_ASSETBUNDLE_DOWNLOAD_FAIL_2", [] { App::Current().Quit(); });
}

// --- messages -----------------------------------------------------------------------------------

void LoginSceneRoot::OnRestrictionStatus(Msg<Restriction_Status_Ntf> notice) {
  Managers::Data().Login().RestrictionStatusNtf = notice;
  // A Warning_OnLogin is only stored: the login sequence opens it through ShowUnreadWarning, at a
  // point where it can wait for the player. Other types open at once, whatever step the login has
  // reached.
  if (notice->type != RestrictionType::Warning_OnLogin) Forget(Popup_Restriction::Open(notice));
}
void LoginSceneRoot::OnNewUserWelcomeBonus(Msg<NewUserWelcomeBonus_Ntf> notice) {
  Managers::Data().Login().NewUserWelcomeBonusNtf = notice;
}
void LoginSceneRoot::OnCasinoFreeCharge(Msg<CasinoFreeCharge_Ans> answer) {
  Managers::Data().FreeCharge().CasinoFreeCharge = answer;
}

}  // namespace client
