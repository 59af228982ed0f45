/*
 * Runs a login up to the move into the lobby or back into a game, and turns its failures into
 * messages with a way on. LoginAsync starts the current manager's sequence as a routine of its
 * own, waits for its outcome and picks a handler by exception type. The subclasses build their
 * sequences from shared steps such as Patch, SignIn and ResumeGame. The handle of the running
 * sequence is common to all managers, so a new login stops the one before it. In the login and
 * game scenes, Login().ReconnectInfo decides after signing in where the player goes.
 */
#include "startup/login_manager.h"

#include "app/data/game_code.h"
#include "app/data/player_prefs.h"
#include "app/device/build.h"
#include "app/device/platform_log.h"
#include "app/device/publisher.h"
#include "app/hub/context_manager.h"
#include "app/navigation/login_scene_param.h"
#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "app/texts/localization_update.h"
#include "features/profile/sign_out.h"
#include "features/security/popup_restriction.h"
#include "features/shop/shop_tasks.h"
#include "lobby/flows/lobby_exceptions.h"
#include "lobby/flows/lobby_network_handler.h"
#include "lobby/flows/lobby_tasks.h"
#include "lobby/games/game_list_datas.h"
#include "lobby/scene/lobby_scene_root.h"
#include "net/connection_notice.h"
#include "net/network_controller_game.h"
#include "net/network_controller_lobby.h"
#include "platform_sdk/auth_results.h"
#include "platform_sdk/exceptions.h"
#include "platform_sdk/remain_transactions.h"
#include "platform_sdk/vyrex_helper.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/Baccarat/BaccaratCustomMode.h"
#include "protocol/Kavrin/CIDInfo.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/Login_Ans.h"
#include "slots/host/downloads/slot_bundle_manager.h"
#include "startup/boot/app_initializer.h"
#include "startup/boot/maintenance_manager.h"
#include "startup/login_commands.h"
#include "startup/login_datas.h"
#include "startup/login_scene_root.h"
#include "startup/login_tasks.h"

namespace client {

using Kavrin::ErrorCode;
using vyrex::AuthPlatform;

FIELDS(LoginManager)
FIELDS(LoginManagerForLoginScene)
FIELDS(LoginManagerForLobbyScene)
FIELDS(LoginManagerForGameScene)

namespace {

// The login that is under way, whichever manager began it.
struct CurrentLogin {
  // Kept per run and not in a manager, since the login to be stopped may belong to the manager of
  // another scene.
  RoutineHandle sequence;
};

void DropConnections() {
  Managers::LobbyNetwork().Disconnect();
  Managers::GameNetwork().Disconnect();
}

void ShowError(int code, std::string_view key, std::function<void()> then) {
  ShowConnectionNotice(LocalizeWapper::GetString(key), std::move(then), code);
}

// For what says nothing about the account: the player stays signed in. Another message can take the
// notice's place, and would leave him without a way on.
void LeadToReconnection(std::string text, int code = 0) {
  // Dropped before the notice goes up, or the end of a connection could be reported in its place.
  DropConnections();
  ShowConnectionNotice(std::move(text), GoToLoginScene, code);
  Managers::LobbyNetwork().NetworkHandler_Lobby->RemindOfLostConnection();
}

void ShowProgress(LoginSceneRoot::eLoadingType type, std::string_view key) {
  Managers::Command().InvokeCommand(
      LoginLoadingUIShowCommand(type, LocalizeWapper::GetString(key)));
}

Routine LogoutAndQuit() {
  co_await SignOutOfPlatform();
  Managers::Publisher().CurrentPlatform().QuitApplication();
}

ErrorCode CodeOf(const LobbyServerException& e) {
  return static_cast<ErrorCode>(e.Result->errorCode);
}

// How a refusal is shown: key names the text, and quits closes the app after signing out, where
// the others lead back to the login scene.
struct Reaction {
  std::string_view key;
  bool quits = false;
};
Reaction ReactionTo(ErrorCode code) {
  switch (code) {
    case ErrorCode::ErrorCode_UserAlreadyLogon: return {"LOGIN_ANS_ERROR_USER_ALREADY_LOGON"};
    case ErrorCode::ErrorCode_NotEqualDeviceKey: return {"LOGIN_ANS_ERROR_NOT_EQUAL_DEVICE_KEY"};
    case ErrorCode::ErrorCode_InvalidToken: return {"LOGIN_ANS_ERROR_INVALID_TOKEN"};
    case ErrorCode::ErrorCode_InvalidSelfVerifyNotAdult:
      return {"LOGIN_ANS_ERROR_INVALID_SELF_VERIFY_NOT_ADULT", true};
    case ErrorCode::ErrorCode_AccessDenied_IP: return {"LOGIN_ANS_ERROR_ACCESS_DENIED_IP", true};
    case ErrorCode::ErrorCode_BlockedQMAccount: return {"LOGIN_ANS_ERROR_BLOCKED_ACCOUNT"};
    case ErrorCode::ErrorCode_BlockedQMAccount_Rewarded:
      return {"LOGIN_ANS_ERROR_BLOCKED_ACCOUNT_REWARDED"};
    case ErrorCode::ErrorCode_ENOnlyBlock: return {"LOGIN_ANS_ERROR_ONLY_BLOCK"};
    case ErrorCode::ErrorCode_Not_PcOrbit_Server: return {"LOGIN_ANS_ERROR_NOT_PC_ORBIT_SERVER"};
    case ErrorCode::ErrorCode_Blocked_Device: return {"LOGIN_ANS_ERROR_BLOCKED_DEVICE", true};
    case ErrorCode::ErrorCode_Withdraw_Member: return {"LOGIN_ANS_ERROR_WITHDRAW_MEMBER"};
    // Codes without a case of their own get the general text and do not quit.
    default: return {"LOGIN_ANS_ERROR"};
  }
}

// OnLobbyServerException asks this before it uses ReactionTo, so these codes have no case there;
// one taken off this list would get the general text.
bool AsksForIdentity(ErrorCode code) {
  return code == ErrorCode::ErrorCode_InvalidSelfVerifyNoData ||
         code == ErrorCode::ErrorCode_InvalidSelfVerifyExpired ||
         code == ErrorCode::ErrorCode_InvalidSelfVerify_RestrictedFirst ||
         code == ErrorCode::ErrorCode_InvalidSelfVerify_RestrictedExpired ||
         code == ErrorCode::ErrorCode_InvalidSelfVerify_RestrictedAgain;
}

Task<vyrex::WebState> AskForIdentity(std::string pid) {
  return Managers::VyrexWebView().ShowWebViewCertification(
      vyrex::CertificationCallType::Certification, std::move(pid),
      vyrex::WebViewSettings::GetDefaultSettings());
}

}  // namespace

void LoginManager::OnCreated() { Managers::Context().LoginManager = this; }

// --- running a login ----------------------------------------------------------------------------

Routine LoginManager::LoginAsync(bool isIncludePatch, bool SelfVerifyComplete) {
  RoutineHandle& current = RunState<CurrentLogin>().sequence;
  // Stopped before the handle is overwritten below. The LoginAsync that waits for the earlier
  // login then sees IsRunning turn false and takes its wasStopped path.
  current.Stop();
  CloseConnectionNotice();
  Managers::LobbyNetwork().Disconnect();
  // What the player pressed in a lobby or a game would be lost, or end the login.
  if (!Managers::Context().LoginScene()) {
    Managers::Indicator().ShowLoading(true);
    Managers::Indicator().SetCheckTime(false);  // a silent service may take longer
  }
  // RunSequence sets or fails this. The outcome travels through it because the sequence is a
  // separate routine, whose exceptions would not reach the try below by themselves.
  Completion<> result;
  // The login runs on this component, so that it ends with the scene.
  RoutineHandle mine = current =
      StartRoutine(RunSequence(isIncludePatch, SelfVerifyComplete, result));
  // Two ends are possible: the sequence reports an outcome, or it is stopped and reports none.
  // mine is a copy, as current may hold the handle of a later login by then.
  co_await Until([=] { return result.IsDone() || !mine.IsRunning(); });
  // Has to be read before Cancel, which finishes an open result; afterwards the two ends could not
  // be told apart.
  bool wasStopped = !result.IsDone();
  // Without this, awaiting the result of a stopped login would never end; now it throws
  // CancelledError.
  result.Cancel();
  try {
    co_await result;
  } catch (const GetLobbyServerInfoException&) {
    OnGetLobbyServerInfoException();
  } catch (const GetOneTimeTokenException&) {
    OnGetOneTimeTokenException();
  } catch (const LobbyServerException& e) {
    OnLobbyServerException(e);
  } catch (const TimeoutError&) {
    OnTimeoutException();
  } catch (const CancelledError&) {
    // A lost connection is reported by the network layer: disconnecting would drop that report.
    // A login that was stopped has given way to another one, or has ended with its scene. Then its
    // connection is of no use and counts as lost.
    NetworkController_Lobby& lobby = Managers::LobbyNetwork();
    if (wasStopped && !IsLoginUnderWay() &&
        lobby.joinLobbyType == NetworkController_Lobby::JoinLobbyType::JoinLobby)
      lobby.Disconnect();
  } catch (const std::exception& e) {
    OnUnexpectedException(e.what());
  }
  // Whoever has stopped the login, as by signing out, may be showing the indicator for himself.
  if (!wasStopped && !IsLoginUnderWay()) Managers::Indicator().ShowLoading(false);
}

bool LoginManager::IsLoginUnderWay() { return RunState<CurrentLogin>().sequence.IsRunning(); }
void LoginManager::StopLogin() { RunState<CurrentLogin>().sequence.Stop(); }

// Turns whatever ends the sequence into the state of result, so that LoginAsync can await it and
// sort the exceptions. A sequence that is stopped midway reaches neither Set nor Fail.
Routine LoginManager::RunSequence(bool isIncludePatch, bool SelfVerifyComplete,
                                  Completion<> result) {
  try {
    co_await LoginAsyncImpl(isIncludePatch, SelfVerifyComplete);
    result.Set();
  } catch (...) {
    result.Fail(std::current_exception());
  }
}

Routine LoginManager::LoginAsyncImpl(bool, bool) { co_return; }

// --- failures -----------------------------------------------------------------------------------

void LoginManager::GoLoginSceneAfterLogout() { Forget(SignOutToLoginScene()); }
void LoginManager::QuitAfterLogout() { Forget(LogoutAndQuit()); }

void LoginManager::OnGetLobbyServerInfoException() {
  ShowError(0, "LOGIN_PROGRESS_ERROR_GET_LOBBY_SERVER_INFO", [] { Forget(SignOutToLoginScene()); });
}
// Confirming quits the app, unlike a failed server lookup, which leads back to the login scene.
// Both sign the account out first.
void LoginManager::OnGetOneTimeTokenException() {
  ShowError(0, "LOGIN_PROGRESS_ERROR_GET_ONE_TIME_TOKEN", [] { Forget(LogoutAndQuit()); });
}
void LoginManager::OnTimeoutException() {
  LeadToReconnection(LocalizeWapper::GetString("NETWORK_ERROR_TIMEOUT"));
}

void LoginManager::OnUnexpectedException(std::string_view what) {
  DebugLog::KELogError("LoginAsync Error : " + std::string(what));
  LeadToReconnection(LocalizeWapper::Format("VYREX_ERROR_UNDEFINED", what));
}

// Three ways, in this order: a question of identity starts VerifyIdentity, a code that says
// nothing of the account keeps the player signed in, and the rest sign him out. If
// ErrorCode_Blocked_Device gets that far, quits is true, so confirming signs out and closes the
// app.
void LoginManager::OnLobbyServerException(const LobbyServerException& e) {
  const ErrorCode code = CodeOf(e);
  DebugLog::KELog("OnLobbyServerException : " + EnumName(code));
  if (AsksForIdentity(code)) return OnInvalidSelfVerifyException(e);
  const Reaction reaction = ReactionTo(code);
  if (LoginTasks::SaysNothingOfAccount(code))
    return LeadToReconnection(LocalizeWapper::GetString(reaction.key), e.Result->errorCode);
  DropConnections();
  // quits is captured by value, since the lambda outlives reaction.
  ShowError(e.Result->errorCode, reaction.key,
            [quits = reaction.quits] { Forget(quits ? LogoutAndQuit() : SignOutToLoginScene()); });
}

void LoginManager::OnInvalidSelfVerifyException(const LobbyServerException& e) {
  Forget(VerifyIdentity(EnumName(CodeOf(e))));
}

Routine LoginManager::VerifyIdentity(std::string errorName) {
  DropConnections();  // its end would be reported in place of the question
  std::string title = LocalizeWapper::GetString("COMMON_POPUP_TITLE_ALARM");
  if (!co_await Managers::Popup().OpenConfirmPopupWithTwoBtn(
          title, LocalizeWapper::GetString("VYREX_AUTH_CERTIFICATION")))
    co_return GoLoginSceneAfterLogout();
  std::string pid = Managers::VyrexAuth().GetPID();
  vyrex::WebState state = co_await AskForIdentity(pid);
  Managers::Popup().CloseAllPopup();
  switch (state) {
    case vyrex::WebState::Close:
      DebugLog::SendApplicationInsightLog("Certification Close", pid);
      GoLoginSceneAfterLogout();
      break;
    case vyrex::WebState::Fail:
      DebugLog::SendApplicationInsightLog("Certification Fail", errorName);
      Managers::Popup().CreateMsgOneBtnPopup(
          title, LocalizeWapper::GetString("VYREX_AUTH_CERTIFICATION_FAIL"),
          {.onConfirm = [] { Forget(SignOutToLoginScene()); }});
      break;
    case vyrex::WebState::Success:
      DebugLog::SendApplicationInsightLog("Certification Success", errorName);
      // A fresh login without the patch flag; SelfVerifyComplete makes TryToSignIn call
      // GetSelfVerifyComplete before it logs in.
      Forget(LoginAsync(false, true));
      break;
    default: break;
  }
}

// --- what the sequences share -------------------------------------------------------------------

Routine LoginManager::Patch() {
  // Maintenance and app updates come before any data is loaded, and the initializer runs last,
  // when both configurations are there.
  co_await Managers::Maintenance().CheckMaintenance();
  co_await Managers::Maintenance().CheckAppUpdate();
  co_await Managers::Data().LoadConfigData();
  co_await Managers::Data().LoadGlobalConfigData();
  co_await Managers::AppInitializer().Configuration();
}

// True means that the caller may go on, not that an account is signed in; false follows only the
// popup that quits. A busy service repeats the loop for as long as Show returns true.
Task<bool> LoginManager::StartPlatform() {
  if (Managers::VyrexAuth().IsInitialized()) co_return true;
  OutageNotice outage;
  for (;;) {
    // Filled only where initialising worked but the sign-in was busy; after a busy
    // InitializeException Show gets it empty. Show is awaited outside the handler because C++
    // allows no co_await in a catch block.
    std::string otherWay;
    try {
      const auto started =
          co_await Managers::VyrexAuth().Initialize(VyrexHelper::GetVyrexSettings());
      const auto& signIn = started->GetAuthResult();
      if (!signIn || !signIn->isBusy) co_return true;
      // The sign-in buttons would suggest that his account is lost. He can ask for them, or would
      // never get past a service that fails for this account alone.
      otherWay = LocalizeWapper::GetString("LOGIN_OTHER_ACCOUNT");
    } catch (const VyrexException::Auth::InitializeException& e) {
      DebugLog::KELog("VyrexSDK Initialize fail");
      if (!e.Result->isBusy) {
        Managers::Popup().CreateErrorPopup(
            0, LocalizeWapper::GetString("TEXT_NC_VYREX_INITIALIZE_FAIL"),
            [] { Managers::Publisher().CurrentPlatform().QuitApplication(); });
        co_return false;
      }
    }
    // False from Show gives up waiting and lets the caller go on with the platform as it is.
    if (!co_await outage.Show(std::move(otherWay))) co_return true;
  }
}

Routine LoginManager::SignIn(std::string pid, bool SelfVerifyComplete) {
  // After a lost connection the server may still count the old one, and refuse the new. Not for
  // long: two devices with one account would throw each other out all the time.
  Patience patience;
  for (;;) {
    std::exception_ptr refusal;
    try {
      co_return co_await TryToSignIn(pid, SelfVerifyComplete);
    } catch (const LobbyServerException& e) {
      if (CodeOf(e) != ErrorCode::ErrorCode_UserAlreadyLogon) throw;
      // Kept for the case that patience runs out: the player then sees the server's own refusal
      // and not a timeout. The wait itself can't stand in the handler.
      refusal = std::current_exception();
    }
    Managers::LobbyNetwork().Disconnect();  // or its end would be reported meanwhile
    if (!co_await patience.Wait()) std::rethrow_exception(refusal);
  }
}

// Server address, connection, token and version are fetched in turn, then comes the login itself.
// A retry by SignIn repeats all of it, since the connection was dropped in between.
Routine LoginManager::TryToSignIn(std::string pid, bool SelfVerifyComplete) {
  using enum LoginSceneRoot::eLoadingType;
  ShowProgress(ConnectServer, "LOGIN_PROGRESS_CONNECT_LOBBY_SERVER");
  co_await LoginTasks::GetLobbyServerInfo(pid);
  co_await LoginTasks::ConnectLobbyServer();
  ShowProgress(ConnectServer, "LOGIN_PROGRESS_GET_ONE_TIME_TOKEN");
  co_await LoginTasks::GetOneTimeToken(pid);
  ShowProgress(ConnectServer, "LOGIN_PROGRESS_CHECK_GAME_VERSION");
  co_await LoginTasks::GetConnectorVersion();
  if (SelfVerifyComplete) {
    DebugLog::SendApplicationInsightLog("SelfVerifyComplete", pid);
    co_await LoginTasks::GetSelfVerifyComplete(pid);
  }
  // A dummy account skips the ID conversion check and sends no list of its ways to sign in.
  if (Utils::Build::IsDummy(pid)) {
    co_await LoginTasks::LoginLobbyServerForDummy(pid);
  } else {
    co_await LoginTasks::GetPidAfterPlayerIDConvertCheck(pid);
    co_await LoginTasks::LoginLobbyServer(pid, GetCIDInfos());
  }
}

Routine LoginManager::ResumeGame(std::string pid) {
  // A copy, because server refers into it across all the waits, while the shared ReconnectInfo can
  // be reset.
  const Kavrin::ReconnectGameServerInfo reconnect = Managers::Data().Login().ReconnectInfo;
  const Kavrin::GSServerInfo& server = reconnect.gameServerInfo;
  auto info = Managers::Data().GameList().GetGameDisplayInfo(server.gameCode);
  // Both refusals end in the same place, so they share a flag, and the move to the lobby happens
  // outside the handlers, where co_await is allowed.
  bool isRefused = false;
  try {
    co_await LobbyTasks::EnterMainLobby(GetReconnectMainLobbyCode(server.gameCode), pid, info);
    co_await LobbyTasks::EnterGameChannelLobby(server.gameCode, pid, info,
                                               Kavrin::Baccarat::BaccaratCustomMode::Classic);
  } catch (const LobbyEnterMainLobbyCanceledException&) {
    isRefused = true;
  } catch (const LobbyEnterGameChannelCanceledException&) {
    isRefused = true;
  }
  if (isRefused) {  // the next login would be refused it as well
    Managers::Data().Login().ReconnectInfo = {};
    co_return co_await LoginTasks::EndLoginAndMoveLobby();
  }
  try {
    co_await LobbyTasks::ConnectGameServer(server);
    co_await LoginTasks::ReconnectGameServer(reconnect.reconnectInfo);
    co_return;
  } catch (const TimeoutError&) {
  } catch (const CancelledError&) {
    // With the lobby connection gone, the cancellation belongs to LoginAsync, which leaves the
    // report to the network layer. With it still up, only the game server has failed, and the code
    // below deals with that.
    if (!Managers::LobbyNetwork().IsLSConnected()) throw;
  }
  // A game server that is silent or hangs up counts as one that refuses, of which the player knows:
  // the next login would lead to it again.
  if (Managers::Data().Login().ReconnectInfo.isReconnect)
    Managers::GameNetwork().Connect_Game->GameServerConnectError(9);
  // The notice leads on from here. Another message can take its place.
  co_await LoginTasks::MoveLobbyAfterNotice();
}

std::vector<Kavrin::CIDInfo> LoginManager::GetCIDInfos() {
  std::vector<Kavrin::CIDInfo> infos;
  for (auto& [provider, account] : Managers::VyrexAuth().GetProviderList()) {
    Kavrin::CIDInfo& info = infos.emplace_back();
    info.cidType = ConvertToChannelType(provider);
    info.cid = account;
  }
  return infos;
}

Kavrin::ChannelIDType LoginManager::ConvertToChannelType(AuthPlatform provider) {
  using enum Kavrin::ChannelIDType;
  switch (provider) {
    case AuthPlatform::Google: return ChannelIDType_Google;
    case AuthPlatform::Apple: return ChannelIDType_Apple;
    case AuthPlatform::FaceBook: return ChannelIDType_Facebook;
    case AuthPlatform::GameCenter: return ChannelIDType_GameCenter;
    case AuthPlatform::VanTry: return ChannelIDType_Vantry;
    case AuthPlatform::Line: return ChannelIDType_Line;
    case AuthPlatform::Email: return ChannelIDType_EMail;
    case AuthPlatform::Device: return ChannelIDType_Device;
    // GetCIDInfos filters nothing, so a provider without a counterpart is still sent, with this
    // type.
    default: return ChannelIDType_None;
  }
}

// GAME_CODE_NEWPOKER and GAME_CODE_SLOT have fixed lobbies; other games go back to the lobby last
// played. If that is 0 or GAME_CODE_SLOT, the result is LOBBY_POKERCHIP, so that another game is
// never resumed from the slot lobby.
int LoginManager::GetReconnectMainLobbyCode(int gameCode) {
  if (gameCode == GAME_CODE_NEWPOKER) return LOBBY_FYXCOIN;
  if (gameCode == GAME_CODE_SLOT) return GAME_CODE_SLOT;
  int last = Utils::PlayerPrefs::LoadLastPlayGame();
  return last == 0 || last == GAME_CODE_SLOT ? LOBBY_POKERCHIP : last;
}

// --- the three sequences ------------------------------------------------------------------------

namespace {

// Shows the warning that LoginSceneRoot::OnRestrictionStatus has only stored, and holds the login
// up until the popup is done. With a null field it returns at once.
Routine ShowUnreadWarning() {
  if (auto notice = Managers::Data().Login().RestrictionStatusNtf)
    co_await Popup_Restriction::Open(notice);
}

// What was paid earlier is there before the lobby, or follows if the payment service is slow.
Routine ReplayPurchases() {
  constexpr double kPatience = 5;
  // Not stopped when the wait ends: if it starts at game time 100, the login moves on at about 105
  // at the latest, while the replay may still be running.
  const RoutineHandle replay = Forget(ShopTasks::ReplayPurchases());
  const double end = Clock::Game() + kPatience;
  co_await While([=] { return replay.IsRunning() && Clock::Game() < end; });
}

}  // namespace

Routine LoginManagerForLoginScene::LoginAsyncImpl(bool isIncludePatch, bool SelfVerifyComplete) {
  using enum LoginSceneRoot::eLoadingType;
  Managers::Data().Login().RestrictionStatusNtf = nullptr;  // of another login, or account
  std::string pid = MyInfo::Instance().PID();
  ShowProgress(LoadingInfo, "LOGIN_PROGRESS_LOAD_GAME_DATA");
  if (isIncludePatch) co_await Patch();

  co_await SignIn(pid, SelfVerifyComplete);
  co_await ShowUnreadWarning();

  co_await LobbyTasks::GetLobbyDataAsync();
  ShowProgress(ConnectServer, "LOGIN_PROGRESS_CHECK_UPDATE_VERSION");
  co_await ReplayPurchases();
  co_await Managers::SlotBundle().UpdateSlotBundleConfig();
  co_await Managers::LocalizationUpdater().InitAsync();
  co_await LoginTasks::DownloadAssetBundels();
  co_await LoginTasks::LoginThirdPassword();
  // An empty nickname marks an account that has none yet; only the others are logged as a login
  // here.
  if (MyInfo::Instance().NickName().empty())
    co_await LoginTasks::UpdateNickname();
  else
    PlatformLog::SendLog("Login");
  co_await ShowUnreadWarning();  // it may have come behind the answer, or given way to a notice

  if (!Managers::Data().Login().ReconnectInfo.isReconnect) {
    DebugLog::KELog("[EndLoginAndMoveLobby]");
    ShowProgress(ConnectServer, "LOGIN_PROGRESS_MOVE_TO_LOBBY");
    co_await LoginTasks::EndLoginAndMoveLobby();
    co_return;
  }
  DebugLog::KELog("[Reconnect]");
  DebugLog::SendApplicationInsightLog("ReconnectInfo isReconnect : true", pid);
  ShowProgress(ConnectServer, "LOGIN_PROGRESS_CONNECT_GAME_SERVER");
  co_await ResumeGame(pid);
}

// The patch flag is ignored: Patch runs here each time, even after an identity check, for which
// VerifyIdentity passes false.
Routine LoginManagerForLobbyScene::LoginAsyncImpl(bool, bool SelfVerifyComplete) {
  std::string pid = MyInfo::Instance().PID();
  co_await Patch();
  co_await SignIn(pid, SelfVerifyComplete);
  Managers::Data().Login().ReconnectInfo = {};  // the player stays in the lobby
  Forget(ShopTasks::ReplayPurchases());         // one may have been cut off with the connection
  // Tested again after the wait, because the lobby can be gone by the time the scene change ends.
  Ref<LobbySceneRoot> lobby = Managers::Context().LobbyScene();
  // A lobby that is still loading can't be loaded anew.
  co_await While([] { return Managers::Scene().IsChangingScene(); });
  if (lobby && lobby->IsIncomplete()) LoginTasks::MoveLobby();
}

// Neither patch nor downloads, whatever the flag says: a player cut off in a game goes from
// signing in straight to ResumeGame or the lobby.
Routine LoginManagerForGameScene::LoginAsyncImpl(bool, bool SelfVerifyComplete) {
  std::string pid = MyInfo::Instance().PID();
  co_await SignIn(pid, SelfVerifyComplete);
  if (Managers::Data().Login().ReconnectInfo.isReconnect)
    co_await ResumeGame(pid);
  else
    co_await LoginTasks::EndLoginAndMoveLobby();
}

}  // namespace client
