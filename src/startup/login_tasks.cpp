/*
 * Carries out the steps of a lobby login as free coroutines: look up the server, connect, check
 * version and token, log in, then load bundles, settle password and nickname, and change the
 * scene. The steps share state through the managers: GetLobbyServerInfo stores the address that
 * ConnectLobbyServer reads, so it must come first, and OnLoginSuccess spreads the login answer
 * over MyInfo and the data managers. Failures leave as exceptions. TimeoutError stands for a
 * server that gave no verdict, CancelledError for a lost connection or failed bundle set-up, and
 * more specific types for a refusal.
 */
#include "startup/login_tasks.h"

#include <fmt/format.h>

#include "app/assets/bundle_initializer.h"
#include "app/base/event.h"
#include "app/data/config.h"
#include "app/data/room_request.h"
#include "app/data/settings_datas.h"
#include "app/device/build.h"
#include "app/device/platform_log.h"
#include "app/device/publisher.h"
#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "engine/content/localization.h"
#include "engine/io/http.h"
#include "engine/platform/device.h"
#include "engine/platform/platform.h"
#include "engine/platform/reporting.h"
#include "features/events/promotion_event_manager.h"
#include "features/profile/popup_nickname_editor.h"
#include "features/profile/prohibited_words_manager.h"
#include "features/security/popup_third_password.h"
#include "lobby/flows/law_limit_money_datas.h"
#include "lobby/flows/lobby_exceptions.h"
#include "lobby/flows/lobby_network_handler.h"
#include "lobby/games/game_list_datas.h"
#include "lobby/scene/lobby_helper.h"
#include "net/connection_notice.h"
#include "net/network_controller_lobby.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/ConnectorVersion_Req.h"
#include "protocol/Kavrin/Lobby/GetOneTimeToken_Req.h"
#include "protocol/Kavrin/Lobby/Login_Req.h"
#include "protocol/Kavrin/Lobby/PlayerIDConvertCheck_Req.h"
#include "protocol/Kavrin/Lobby/SelfVerifyComplete_Req.h"
#include "protocol/Kavrin/Lobby/ThirdAuthStatus_Ntf.h"
#include "protocol/Kavrin/ReconnectGameServer_Req.h"
#include "startup/developer/develop_helper.h"
#include "startup/login_commands.h"
#include "startup/login_datas.h"
#include "startup/mini_game/find_card_manager.h"

namespace client::LoginTasks {

using namespace Kavrin;
using namespace Kavrin::Lobby;

// True for codes that tell of the server's state rather than of a refused player; the callers here
// turn them into TimeoutError. The range test depends on the order of the enum: a code added
// between DB_Execute and QueryFail is included without a change here.
bool SaysNothingOfAccount(ErrorCode code) {
  using enum ErrorCode;
  return code == ErrorCode_Inspect || code == ErrorCode_TimeOut || code == ErrorCode_SystemError ||
         code == ErrorCode_UserAlreadyLogon ||
         (code >= ErrorCode_DB_Execute && code <= ErrorCode_QueryFail) ||
         code == ErrorCode_Maintenance || code == ErrorCode_DB_Error;
}

// --- the lobby server ---------------------------------------------------------------------------

namespace {

// Sets the three fields together, so an address from an earlier look-up can't remain beside a new
// IP. The developer path passes {} and thereby clears it.
void SetLobbyAddress(std::string ip, int port, std::string address) {
  NetworkController_Lobby& lobby = Managers::LobbyNetwork();
  lobby.LSIP = std::move(ip);
  lobby.LSPort = port;
  lobby.LSAddress = std::move(address);
}

// A developer's choice needs no look-up, unless it is a look-up server.
bool SetDeveloperAddress(const std::string& url) {
  // False tells GetLobbyServerInfo that the look-up must still run.
  if (!Utils::Build::IsDevHelper() && !Utils::Build::IsDevBuild()) return false;
  const DevelopHelper::DevelopHelperData& chosen = DevelopHelper::Data();
  // The chosen IP counts only in a DevHelper build. If it is empty, or in a plain dev build, IP
  // and port come from the configured URL.
  auto [ip, port] = Utils::Build::IsDevHelper() && !chosen.IP.empty()
                        ? std::pair(chosen.IP, chosen.Port)
                        : Utils::Build::GetIPAndPort(url);
  SetLobbyAddress(ip, port, {});
  // A dev build without the helper is finished here. A helper build is finished only with the type
  // LobbyServer; for another type the look-up goes ahead and, if it succeeds, overwrites the
  // address just set.
  return !Utils::Build::IsDevHelper() ||
         chosen.ServerType == DevelopHelper::eServerType::LobbyServer;
}

// A page that a firewall or a gateway gives in the look-up's place says nothing about the player.
bool IsLookUpAnswer(const HttpAnswer& answer) {
  // A bare refusal counts as an answer, so it isn't retried. Otherwise the body must be JSON with
  // a "success" field: an HTML page doesn't parse, value_or gives an empty Json, and Has finds
  // nothing.
  return answer.IsBareRefusal() ||
         (!answer.IsBusy() && Json::TryParse(answer.body).value_or(Json()).Has("success"));
}

}  // namespace

// Finds the lobby for this player and stores its address. No recognisable answer ends in
// TimeoutError, a refusal in GetLobbyServerInfoException, and a port that is no number in
// JsonError.
Routine GetLobbyServerInfo(std::string pid) {
  DebugLog::KELog("[GetLobbyServerInfo]");
  const ConfigData& config = *Managers::Data().Config().ConfigData;
  std::string url = Utils::Build::IsReviewBuild() ? config.LsUrlForReview : config.LsUrl;
  if (SetDeveloperAddress(url)) co_return;

  const HttpRequest request{.method = "PUT",
                            .url = url,
                            .headers = {{"Content-Type", "application/json"}},
                            .body = Json::Object({{"user", Json::Object({{"id", pid}})}}).Write()};
  HttpAnswer answer;
  Patience patience;
  // Patience is asked only while there is no real answer, so the first usable one ends the loop
  // without a pause. When patience runs out, the last answer is judged below.
  do answer = co_await Http::Send(request);
  while (!IsLookUpAnswer(answer) && co_await patience.Wait());
  if (!answer.Ok()) DebugLog::KELog(url + " : " + answer.error);
  // Tested before Ok(), because a gateway's page can carry an error status too and would then pass
  // for a refusal of the player.
  if (!IsLookUpAnswer(answer)) throw TimeoutError();
  if (!answer.Ok()) throw GetLobbyServerInfoException();
  Json document = Json::Parse(answer.body);
  // The text is made lower case first, so "True" passes as well as "true".
  if (text::ToLower(document.At("success").Text()) != "true") throw GetLobbyServerInfoException();
  const Json& server = document.At("result");
  // Parsed before SetLobbyAddress is called, so a bad port such as "abc" throws and leaves the
  // stored address as it was.
  std::optional<int32_t> port = text::Parse<int32_t>(server.At("serverPort").Text());
  if (!port) throw JsonError("serverPort is no number");
  SetLobbyAddress(server.At("serverIP").Text(), *port, server["serverAddress"].Text());

  const NetworkController_Lobby& lobby = Managers::LobbyNetwork();
  DebugLog::KELog(fmt::format("LSIP : {} / LSPort : {} / LSAddress : {}", lobby.LSIP, lobby.LSPort,
                              lobby.LSAddress));
}

// Returns only when connected. It throws TimeoutError when the time is up during an attempt or
// when patience ends between two attempts.
Routine ConnectLobbyServer() {
  NetworkController_Lobby& lobby = Managers::LobbyNetwork();
  DebugLog::KELog(fmt::format("[ConnectLobbyServer] IP = {} PORT = {}", lobby.LSIP, lobby.LSPort));
  // Set once, outside the loop, so the attempts share ten seconds: if the first fails after 4, the
  // next has 6 left, less the pause between them.
  const double end = Clock::Game() + 10;
  Patience patience;  // a server that starts anew refuses connections for a moment
  do {
    lobby.joinLobbyType = NetworkController_Lobby::JoinLobbyType::JoinLobby;
    lobby.LSConnect();
    // Ends on success and also when the socket is no longer active, which means that this attempt
    // failed; the check after it tells the two apart.
    co_await Until([&] {
      if (Clock::Game() >= end) throw TimeoutError();
      return lobby.IsLSConnected() || !lobby.IsLSSocketActive();
    });
    if (lobby.IsLSConnected()) co_return;
    CloseConnectionNotice();  // a gateway accepts the connection first, and then hangs up
  } while (co_await patience.Wait());
  throw TimeoutError();
}

// Success is errorCode 0 and returns nothing to the caller. Other codes are logged and then split,
// so that a server in trouble isn't reported as a refused token.
Routine GetOneTimeToken(std::string pid) {
  GetOneTimeToken_Req request;
  request.pid = std::move(pid);
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  if (answer->errorCode == 0) co_return;
  const ErrorCode code{answer->errorCode};
  DebugLog::SendApplicationInsightLog("GetOneTimeToken_Ans Error = ", EnumName(code));
  if (SaysNothingOfAccount(code)) throw TimeoutError();
  throw GetOneTimeTokenException();
}

// Only codes about the server's state end here. Other answers, errors included, go on to
// LobbyNetworkHandler.
Routine GetConnectorVersion() {
  DebugLog::KELog("[GetConnectorVersion]");
  ConnectorVersion_Req request;
  request.gsConnectorVersion.major = CONNECTOR_VERSION::CONNECTOR_VERSION_MAJOR;
  request.gsConnectorVersion.minor = CONNECTOR_VERSION::CONNECTOR_VERSION_MINOR;
  request.gsConnectorVersion.patch = CONNECTOR_VERSION::CONNECTOR_VERSION_PATCH;
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  if (SaysNothingOfAccount(ErrorCode{answer->errorCode})) throw TimeoutError();
  LobbyNetworkHandler::ConnectorVersion_Ans(*answer);
}

// Reports a fixed error code for this player. The answer is awaited, so the caller goes on only
// after the server has replied, but its content isn't read.
Routine GetSelfVerifyComplete(std::string pid) {
  SelfVerifyComplete_Req request;
  request.pID = std::move(pid);
  request.receivedErrorCode =
      static_cast<int32_t>(ErrorCode::ErrorCode_InvalidSelfVerify_RestrictedAgain);
  co_await NetworkHelper::SendToLobbyServer(request);
}

Task<std::string> GetPidAfterPlayerIDConvertCheck(std::string pid) {
  DebugLog::KELog("[GetPidAfterPlayerIDConvertCheck]");
  PlayerIDConvertCheck_Req request;
  // Copied rather than moved, because pid is still needed: on an error code the caller gets its
  // own pid back and can go on with it.
  request.pid = pid;
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  co_return answer->errorCode == 0 ? answer->pid : pid;
}

// --- the login ----------------------------------------------------------------------------------

namespace {

// The request fields that both kinds of login share.
Login_Req MakeLoginRequest(const std::string& pid, std::string deviceKey) {
  Login_Req request;
  request.loginInfo.pid = pid;
  request.loginInfo.deviceKey = std::move(deviceKey);
  request.loginInfo.appStore = Managers::Publisher().CurrentPublisher().MarketName();
  request.loginInfo.I_OS = Managers::Publisher().CurrentPlatform().GetPlatformNumber();
  // Read at this moment, so AutoLogined must be set before the request is made.
  request.isAutoLogin = MyInfo::Instance().AutoLogined;
  request.language = Localization::Current().LanguageCode();
  return request;
}

// Both kinds of login end here. OnLoginSuccess runs before the answer is returned, so the caller
// finds MyInfo and the managers filled; on an error code nothing is stored and the exception
// receives the answer. The request is held by value because the log reads it after the wait.
Task<LoginAnswer> Login(Login_Req request) {
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  DebugLog::KELog("PID  = " + request.loginInfo.pid);
  if (answer->errorCode != 0) throw LobbyServerException(answer);
  OnLoginSuccess(*answer);
  co_return answer;
}

}  // namespace

// A plain function that fills the request and hands back Login's task, so its local references
// aren't needed after a wait.
Task<LoginAnswer> LoginLobbyServer(std::string pid, std::vector<CIDInfo> cidInfos) {
  DebugLog::KELog("[LoginLobbyServer]");
  const VyrexAuthWrapper& sdk = Managers::VyrexAuth();
  const Device& device = Device::Current();
  // Taken once, so that I_Now and the offset in I_TimeZone describe the same moment.
  DateTime now = DateTime::Now();

  Login_Req request = MakeLoginRequest(pid, sdk.GetDeviceKey());
  LoginInfo& info = request.loginInfo;
  info.cidList.lists = std::move(cidInfos);
  // The invariant culture keeps the format the same in each device language. Nine seconds and 42
  // milliseconds after 14:07 end as "14:07:09:042", with a colon before the milliseconds.
  info.I_Now = now.ToText("yyyy-MM-dd HH:mm:ss:fff", InvariantCulture());
  info.I_CountryCD = sdk.GetCountryCode();
  info.I_GameVersion = device.appVersion;
  info.I_LanguageCD = sdk.GetLanguageCode();
  info.I_DeviceOSVersion = device.operatingSystem;
  info.I_DeviceModel = device.model;
  // Gives the offset from UTC with hours and minutes, such as "+09:00".
  info.I_TimeZone = now.ToText("zzz", InvariantCulture());
  info.I_SDKVersion = sdk.GetVyrexVersion();
  info.I_ChannelType = sdk.GetChannelType();
  // MakeLoginRequest has already filled deviceKey, so both fields carry the same key.
  info.I_UDID = info.deviceKey;
  info.I_ADID = sdk.GetPlatformADID();
  info.I_PackageName = "LOCAL";
  request.authInfo.token = sdk.GetAccessToken();
  request.authInfo.platformState = PLATFORMSTATE::PLATFORMSTATE_EVERYQUELLMARK;
  // Version "1.2.0" and CPU text "arm64" would give "1.2.0_arm64".
  request.authInfo.apkVersion =
      device.appVersion + "_" + Managers::Publisher().CurrentPlatform().GetCPU();
  return Login(std::move(request));
}

// Works without the SDK. The pid doubles as the device key, so a test account sends the same key
// from whatever machine it is used on.
Task<LoginAnswer> LoginLobbyServerForDummy(std::string pid) {
  DebugLog::KELog("[LoginLobbyServerForDummy]");
  Login_Req request = MakeLoginRequest(pid, pid);
  request.authInfo.token = "a test account has no token";
  request.authInfo.exToken = "a test account has no extra token";
  request.authInfo.platformState = PLATFORMSTATE::PLATFORMSTATE_PC;
  return Login(std::move(request));
}

// Also runs for a login made while the lobby is open, so it replaces the values of the previous
// login and then refreshes the display.
void OnLoginSuccess(const Login_Ans& answer) {
  MyInfo& me = MyInfo::Instance();
  const DataManager& data = Managers::Data();
  Platform::Current().attribution->SetUserId(me.PID());
  DebugLog::SendApplicationInsightLog("OnLoginSuccess", me.PID());

  data.GameList().GameServiceDisplayInfoList = answer.gameServiceInfos;
  data.GameList().BaccaratTopUser = answer.baccaratTopUser;
  data.Login().ReconnectInfo = answer.reconnectGameServerInfo;

  // A reference to the stored option, not a copy, so the mute calls below also see what
  // LoadExOption changes in it.
  ClientOptionModel& option = data.Settings().MyOption = answer.clientOption;
  data.Settings().LoadExOption();
  SoundMan& sound = Managers::Sound();
  // The option says whether sound is on while the mixer wants to know whether to mute, hence the
  // negation: sound == true gives mute == false.
  sound.MuteAudioMixerGroup(AudioMixerGroupId::Music, !option.sound);
  sound.MuteAudioMixerGroup(AudioMixerGroupId::SFX, !option.soundEffect);
  sound.MuteAudioMixerGroup(AudioMixerGroupId::Voice, !option.voice);

  me.userInfo_client = answer.userInfo_client;
  data.LawLimitMoney().lawLimitMoneyList = answer.lawLimitMoneyList;
  data.LawLimitMoney().dailyLoseMoneyLimit = answer.dailyLoseMoneyLimit;
  me.Message_size = answer.message_size;
  me.ItemBag = answer.itemBag;
  me.PeriodicItemBag = answer.periodicItemBag;
  data.GameRoom().channel_active_money_1vs1 = answer.channel_active_money_1vs1;

  CloseConnectionNotice();  // it may have opened during the login
  // After a new login in the lobby the player sees the balances of before it.
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
  // Both refreshes must stay below the assignments, or they would draw the old values.
  LobbyHelper::RefreshChannelView();

  const std::string& pid = answer.userInfo_client.pid;
  // With an empty pid the crash reporter keeps its earlier data, but the rest of the answer has
  // already been applied.
  if (pid.empty()) return;
  platform::CrashReporter& reporter = *Platform::Current().crashReporter;
  reporter.SetUserId(pid);
  reporter.SetCustomKey("PID", pid);
  reporter.SetCustomKey("Zone", data.Config().ConfigData->LsZone);
  reporter.SetCustomKey("Platform",
                        EnumName(Managers::Publisher().CurrentPlatform().GetPlatformType()));
}

// --- after the login ----------------------------------------------------------------------------

namespace {

// Names both the asset in the bundle and the object made from it; by this name the next login
// finds the old object.
constexpr std::string_view kRemoteLanguageSource = "RemoteLanguageSource";

// The texts that come with the bundles take the place of those of the last login.
Routine ReplaceLanguageSource() {
  if (Ref<SceneObject> last = World::Current().Find(kRemoteLanguageSource)) last->DestroyNow();
  Ref<SceneObject> original = co_await Managers::AssetBundle().GetAssetFromBundleAsync<SceneObject>(
      "zuzadudorur/common", std::string(kRemoteLanguageSource));
  // The old object is already gone at this point, so without the asset no language source is left,
  // and the login goes on.
  if (!original) co_return;
  Ref<SceneObject> source = Instantiate(original);
  source->name = kRemoteLanguageSource;
  // Keeps the texts through the change to the lobby scene. For the same reason the next login has
  // to destroy the object itself.
  source->KeepOnLoad();
}

// Waits for a condition that depends on the lobby server. Throws after the time limit or when the
// connection is lost.
template <class F>
Routine WaitForServer(F condition, double limit = std::numeric_limits<double>::infinity()) {
  // With the default limit the sum is infinity, which the clock never reaches, so only the
  // condition or a lost connection ends the wait.
  double end = Clock::Game() + limit;
  co_await Until([condition, end] {
    // The order decides ties: a lost connection throws even if the condition holds, and a
    // condition that comes true just as the time runs out still counts.
    if (!Managers::LobbyNetwork().IsLSConnected()) throw CancelledError();
    if (condition()) return true;
    if (Clock::Game() >= end) throw TimeoutError();
    return false;
  });
}

// Waits for what the player answers in a dialog that he can't close. Without the server he has no
// answer to give, and the dialog would keep the notice of the lost connection away.
template <class Popup, class F>
Routine WaitForDialog(F condition) {
  try {
    // No limit is passed, so the player can take as long as he likes. After a lost connection the
    // dialog closes and the same exception goes on to end the login.
    co_await WaitForServer(condition);
  } catch (const CancelledError&) {
    Managers::Popup().ClosePopup<Popup>();
    throw;
  }
}

bool IsNoMessageOpen() {
  // During a scene change an empty list isn't enough. Otherwise UpdateNickname would open its
  // editor again, or MoveLobbyAfterNotice would load the lobby, in the middle of the change.
  return Managers::Popup().PopupList.empty() && !Managers::Scene().IsLeavingScene();
}

}  // namespace

Routine DownloadAssetBundels() {
  DebugLog::KELog("[DownloadAssetBundels]");
  AssetBundleInitializer sequence;
  co_await sequence.Initialize();
  // A failed set-up can show in this flag without an exception. The steps below come after the
  // check because the language source is loaded from the bundles.
  if (!Managers::AssetBundle().IsInitiliazed) throw CancelledError();  // the player has been told
  Managers::Promotion().Init();
  Managers::ProhibitedWords().LoadData2();
  co_await ReplaceLanguageSource();
}

Routine LoginThirdPassword() {
  DebugLog::KELog("[LoginThirdPassword]");
  // OnLoginSuccess doesn't set ThirdPasswordInfo, so this waits for it to appear, at most
  // kTimeout; the next statement dereferences it.
  co_await WaitForServer([] { return static_cast<bool>(MyInfo::Instance().ThirdPasswordInfo); },
                         NetworkHelper::kTimeout);
  auto isDone = [] { return Popup_ThirdPassword_Login::isLoginComplete(); };
  if (MyInfo::Instance().ThirdPasswordInfo->thirdState != THIRDAUTHSTATE::THIRDAUTHSTATE_USE ||
      isDone())
    co_return;
  Popup_ThirdPassword_Login::Open();
  co_await WaitForDialog<Popup_ThirdPassword_Login>(isDone);
}

Routine UpdateNickname() {
  DebugLog::KELog("[UpdateNickname]");
  PlatformLog::SendLog("Character");
  // A message takes the editor's place. If it leads elsewhere, the login ends with the connection
  // or the scene.
  while (MyInfo::Instance().NickName().empty()) {
    // Started without awaiting it, so that the wait below can watch the connection meanwhile; the
    // handle tells when the editor has ended.
    RoutineHandle editor = Forget(PopupNicknameEditor::Open(PopupNicknameEditor::State::Create));
    co_await WaitForDialog<PopupNicknameEditor>([editor] {
      // Once the editor has ended, a nickname ends the wait and the loop. Without one the wait
      // lasts until the message in its place is closed, and then the loop opens the editor again.
      return !editor.IsRunning() && (!MyInfo::Instance().NickName().empty() || IsNoMessageOpen());
    });
  }
}

// Goes to the game server, not the lobby. The result is only logged, so the caller goes on in the
// same way after an error code.
Routine ReconnectGameServer(GSReconnectInfo reconnectInfo) {
  ReconnectGameServer_Req request;
  request.reconnectInfo = std::move(reconnectInfo);
  auto answer = co_await NetworkHelper::SendToGameServer(request);
  DebugLog::SendApplicationInsightLog("ReconnectGameServer_Ans",
                                      EnumName(ErrorCode(answer->errorCode)));
}

Routine EndLoginAndMoveLobby() {
  // Comes before the connection check because the mini game can last long, and the connection may
  // be lost meanwhile.
  if (Utils::Platform::IsIOSPlatform) co_await EndFindCardManager();
  // The message about a lost connection would stay behind, and the lobby would be dead.
  if (!Managers::LobbyNetwork().IsLSConnected()) throw CancelledError();
  MoveLobby();
}

Routine MoveLobbyAfterNotice() {
  co_await Seconds(1);  // by then it is open
  // Without the pause before it, the still empty list would look like a notice already closed.
  // There is no time limit, but a lost connection throws.
  co_await WaitForServer(&IsNoMessageOpen);
  co_await EndLoginAndMoveLobby();
}

Routine EndFindCardManager() {
  Ref<FindCardManager> game = World::Current().FindComponent<FindCardManager>();
  // Without a running mini game there is nothing to wait for, and the login goes straight on.
  if (!game) co_return;
  game->ShowGotoPokerButton();
  Managers::Command().InvokeCommand(LoginLoadingUIHideCommand());
  // Has neither a time limit nor a connection check: the game itself reports when it is over, and
  // only then is it removed.
  co_await Until([game] { return game->IsDestroy(); });
  game->DestroyGame();
}

// Doesn't check the connection; EndLoginAndMoveLobby does that before it calls this.
void MoveLobby() { Managers::Scene().LoadScene("Scene_Lobby"); }

}  // namespace client::LoginTasks
