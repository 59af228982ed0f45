// The way from the first scene to the lobby's door, and what a player is told where it ends.
#include "startup/login_manager.h"

#include "app/data/player_prefs.h"
#include "app/hub/data.h"
#include "app/hub/my_info.h"
#include "app/navigation/locator.h"
#include "app/navigation/scene_navigator.h"
#include "app/popups/loading.h"
#include "app/popups/popup_common_msg.h"
#include "engine/io/files.h"
#include "engine/platform/device.h"
#include "features/profile/sign_out.h"
#include "features/shop/shop_datas.h"
#include "lobby/bars/lobby_scene_bottom_main.h"
#include "net/network_controller_lobby.h"
#include "net/raw_socket_connector.h"
#include "platform_sdk/web_view_types.h"
#include "practice/platform/phone.h"
#include "practice/profile/profiles.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/ChangeNickname_Req.h"
#include "protocol/Kavrin/Lobby/ConnectorVersion_Req.h"
#include "protocol/Kavrin/Lobby/GameDisplayInfo_Pokerchip_Req.h"
#include "protocol/Kavrin/Lobby/GetOneTimeToken_Req.h"
#include "protocol/Kavrin/Lobby/HoldemEnterGame_Req.h"
#include "protocol/Kavrin/Lobby/Login_Req.h"
#include "protocol/Kavrin/Lobby/PlayerIDConvertCheck_Req.h"
#include "protocol/Kavrin/Lobby/Restriction_Status_Ntf.h"
#include "protocol/Kavrin/Lobby/SelfVerifyComplete_Req.h"
#include "protocol/Kavrin/Lobby/ServerNotice_Ntf.h"
#include "protocol/Kavrin/Lobby/ShopInfo_Req.h"
#include "protocol/Kavrin/Lobby/ThirdAuthStatus_Ntf.h"
#include "protocol/Kavrin/ReconnectGameServer_Req.h"
#include "protocol/Kavrin/THIRDAUTHSTATE.h"
#include "startup/game_start_manager.h"
#include "startup/login_datas.h"
#include "startup/login_tasks.h"
#include "startup/start_app.h"

namespace client {
namespace {

using namespace Kavrin;
using namespace Kavrin::Lobby;

TEST(Login, AGuestReachesTheLobbyAndTheNextTimeWithoutQuestions) {
  std::string folder = testing::TempDir() + "/guest";
  // Removes what an earlier run has kept, or the first start would find an account and skip the
  // buttons.
  files::Delete(folder);
  std::string pid;
  {
    // The inner scope ends this app before another one opens the same folder. Only the folder and
    // the pid are carried over, as when a player closes the game and starts it again.
    StartApp start(folder);
    start.SignIn();
    ASSERT_TRUE(start.Reaches("Scene_Lobby"));
    auto login = start.op.Take<Login_Req>();
    ASSERT_TRUE(login);
    pid = login->loginInfo.pid;
    EXPECT_EQ(pid, start.platform.accounts.at(0).pid);
    EXPECT_EQ(login->authInfo.token, start.platform.accounts[0].accessToken);
    // False because a button was pressed; the second start signs in from what was kept and has to
    // report true.
    EXPECT_FALSE(login->isAutoLogin);
    EXPECT_EQ(login->loginInfo.appStore, "googleplay");
    ASSERT_EQ(login->loginInfo.cidList.lists.size(), 1u);
    EXPECT_EQ(login->loginInfo.cidList.lists[0].cidType, ChannelIDType::ChannelIDType_Device);
    EXPECT_EQ(MyInfo::Instance().userInfo_client.pid, pid);
    // The access token, the device key and the one-time token must not appear in the log. An empty
    // line as the result means that none was found.
    for (const std::string& secret :
         {login->authInfo.token, login->loginInfo.deviceKey, "one-time-token-of-" + pid})
      EXPECT_EQ(start.LogLineWith(secret), "");
  }
  StartApp start(folder);
  start.Start();
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  auto login = start.op.Take<Login_Req>();
  EXPECT_EQ(login->loginInfo.pid, pid);
  EXPECT_TRUE(login->isAutoLogin);
}

// What goes wrong at a step, the notice, and where its button leads. None: out of the application.
struct Trouble {
  const char* name;
  // A plain function pointer, so the lambdas in the table cannot capture anything and work on the
  // app they are given.
  void (*make)(StartApp&);
  const char* notice;
  const char* next;
};
// Found by the test framework through the argument's namespace; without it a failure would print
// the bytes of the struct.
void PrintTo(const Trouble& trouble, std::ostream* out) { *out << trouble.name; }

// The connection ends at the moment the request arrives, without an answer to it.
template <class R>
void Vanish(StartApp& start) {
  start.op.On<R>([](practice::Session& client, const R&) { client.Close(); });
}
// Everything but the error code keeps its default, so the client has to decide by the code alone.
template <class A>
void Refuse(StartApp& start, ErrorCode code) {
  A answer;
  answer.errorCode = static_cast<int32_t>(code);
  start.op.Answer(answer);
}

class LoginTrouble : public testing::TestWithParam<Trouble> {};
TEST_P(LoginTrouble, EndsInANoticeWithAWayOn) {
  StartApp start;
  // The trouble has to be in place before the sign-in sends its first request.
  GetParam().make(start);
  start.SignIn();
  ASSERT_TRUE(start.Sees(GetParam().notice));
  start.app.Run(1);
  start.app.Press(start.Text("BUTTON_TEXT_OK"));
  // Without a way on, confirming the notice has to quit the application, and there is no scene
  // left to check.
  if (!GetParam().next) {
    EXPECT_TRUE(start.app.Until([&] { return start.app->IsQuitting(); }, 5));
    return;
  }
  start.app.Run(3);
  EXPECT_TRUE(start.Reaches("Scene_Login"));
  EXPECT_TRUE(start.Sees(GetParam().next, 5));
  // Whichever way is offered, the old connection must be gone, or the next try would meet it.
  EXPECT_FALSE(Managers::LobbyNetwork().IsLSConnected());
}

constexpr const char *kSignIn = "LOGIN_AS_GUEST", *kReconnect = "LOGIN_RECONNECT";
// The way on depends on the error as much as on the step. For the one-time token, InvalidToken
// quits, while a database error is shown as a timeout and offers to reconnect. A token refused at
// the login itself leads back to the sign-in buttons.
const Trouble kTroubles[] = {
    {"LookUpFails", [](StartApp& s) { s.content.pages["/lobby"] = R"({"success": "no"})"; },
     "LOGIN_PROGRESS_ERROR_GET_LOBBY_SERVER_INFO", kSignIn},
    {"LookUpIsForbidden",
     [](StartApp& s) {
       s.content.Disturb("/lobby", [](auto& answer) { answer = {.status = 403}; });
     },
     "LOGIN_PROGRESS_ERROR_GET_LOBBY_SERVER_INFO", kSignIn},
    {"NobodyListens",
     [](StartApp& s) {
       // The look-up itself succeeds, but the address it names accepts no connection. The player
       // is told of a timeout and may reconnect.
       s.content.pages["/lobby"] =
           R"({"success": true, "result": {"serverIP": "127.0.0.1", "serverPort": "1"}})";
     },
     "NETWORK_ERROR_TIMEOUT", kReconnect},
    {"NoOneTimeToken",
     [](StartApp& s) { Refuse<GetOneTimeToken_Ans>(s, ErrorCode::ErrorCode_InvalidToken); },
     "LOGIN_PROGRESS_ERROR_GET_ONE_TIME_TOKEN", nullptr},
    {"TokenWithoutADatabase",
     [](StartApp& s) { Refuse<GetOneTimeToken_Ans>(s, ErrorCode::ErrorCode_DB_Error); },
     "NETWORK_ERROR_TIMEOUT", kReconnect},
    {"VersionWithoutADatabase",
     [](StartApp& s) { Refuse<ConnectorVersion_Ans>(s, ErrorCode::ErrorCode_SystemError); },
     "NETWORK_ERROR_TIMEOUT", kReconnect},
    {"LoginWithoutADatabase",
     [](StartApp& s) { Refuse<Login_Ans>(s, ErrorCode::ErrorCode_QueryFail); }, "LOGIN_ANS_ERROR",
     kReconnect},
    {"PlaysElsewhere",
     [](StartApp& s) { Refuse<Login_Ans>(s, ErrorCode::ErrorCode_UserAlreadyLogon); },
     "LOGIN_ANS_ERROR_USER_ALREADY_LOGON", kReconnect},
    {"OldProtocol",
     [](StartApp& s) { Refuse<ConnectorVersion_Ans>(s, ErrorCode::ErrorCode_InvalidState); },
     "TEXT_SERVERNOTICE_NTF_CHAT", nullptr},
    {"RefusedToken", [](StartApp& s) { Refuse<Login_Ans>(s, ErrorCode::ErrorCode_InvalidToken); },
     "LOGIN_ANS_ERROR_INVALID_TOKEN", kSignIn},
    {"RefusedTokenWithoutAPlatform",
     [](StartApp& s) {
       // The platform is disturbed only when the login request arrives, since the steps before it
       // still need its answers. The player has to get back to the buttons even though the
       // platform can no longer confirm that he is signed out.
       s.op.On<Login_Req>([&s](practice::Session& client, const Login_Req&) {
         s.platform.Disturb("", [](auto& answer) {
           answer.status = 500;
           answer.body = "{}";
         });
         Login_Ans refusal;
         refusal.errorCode = static_cast<int32_t>(ErrorCode::ErrorCode_InvalidToken);
         client.Send(refusal);
       });
     },
     "LOGIN_ANS_ERROR_INVALID_TOKEN", kSignIn},
    {"BlockedDevice",
     [](StartApp& s) { Refuse<Login_Ans>(s, ErrorCode::ErrorCode_Blocked_Device); },
     "LOGIN_ANS_ERROR_BLOCKED_DEVICE", nullptr},
    {"UnknownRefusal", [](StartApp& s) { Refuse<Login_Ans>(s, ErrorCode(9999)); },
     "LOGIN_ANS_ERROR", kSignIn},
    {"VanishesAtToken", Vanish<GetOneTimeToken_Req>, "TEXT_SCMHND_SOCKET_ERROR", kReconnect},
    {"VanishesAtVersion", Vanish<ConnectorVersion_Req>, "TEXT_SCMHND_SOCKET_ERROR", kReconnect},
    {"VanishesAtConversion", Vanish<PlayerIDConvertCheck_Req>, "TEXT_SCMHND_SOCKET_ERROR",
     kReconnect},
    {"VanishesAtLogin", Vanish<Login_Req>, "TEXT_SCMHND_SOCKET_ERROR", kReconnect},
    {"VanishesAfterLogin",
     [](StartApp& s) {
       // The answer is a success, so the client is already past the login when the connection
       // ends. It must notice the loss all the same.
       s.op.On<Login_Req>([](practice::Session& client, const Login_Req&) {
         client.Send(Login_Ans());
         client.Close();
       });
     },
     "TEXT_SCMHND_SOCKET_ERROR", kReconnect},
    {"FallsSilent", [](StartApp& s) { s.op.Ignore<Login_Req>(); }, "NETWORK_ERROR_TIMEOUT",
     kReconnect},
    {"NeverTellsOfThePassword",
     [](StartApp& s) {
       // The nickname is filled in so that the editor for new players does not open. What stays
       // out is ThirdAuthStatus_Ntf, and the wait for it has to run out instead of lasting
       // forever.
       s.op.On<Login_Req>([](practice::Session& client, const Login_Req&) {
         Login_Ans answer;
         answer.userInfo_client.nickName = "me";
         client.Send(answer);
       });
     },
     "NETWORK_ERROR_TIMEOUT", kReconnect},
};
// The names become parts of the test names, so each must be unique and consist of letters, digits
// or underscores.
INSTANTIATE_TEST_SUITE_P(, LoginTrouble, testing::ValuesIn(kTroubles),
                         [](const auto& info) { return info.param.name; });

TEST(Login, AnUnexpectedFailureLeadsToAnotherTry) {
  StartApp start;
  practice::Phone& phone = practice::Phone::Current();
  // Claims success but lacks the result with the server's address, which is an answer the login
  // has no notice of its own for.
  start.content.pages["/lobby"] = R"({"success": true})";
  start.SignIn();
  ASSERT_TRUE(start.app.Until([&] { return start.app.TookError("LoginAsync Error : "); }));
  start.app.Run(1);
  start.app.Press(start.Text("BUTTON_TEXT_OK"));
  start.app.Run(1);
  // Takes the bad page away, so the next look-up gets the regular answer.
  start.content.pages.clear();
  ASSERT_TRUE(start.Sees("LOGIN_RECONNECT"));
  start.app.Run(1);
  start.app.Press("Reconnect");
  EXPECT_TRUE(start.Reaches("Scene_Lobby"));
  // Both tries together may open the page with the terms just once; asking again after the failure
  // would make it two.
  EXPECT_EQ(
      std::ranges::count(phone.library.Pages(), static_cast<int>(vyrex::WebViewMode::TermsInfo),
                         &platform::FakeLibrary::Page::mode),
      1)
      << "he has agreed to the terms";
}

// The connection of the refused login could end while he decides, and its notice replace the
// question.
TEST(Login, WhoMustConfirmHisIdentityIsAskedWithoutAConnection) {
  StartApp start;
  Refuse<Login_Ans>(start, ErrorCode::ErrorCode_InvalidSelfVerifyNoData);
  start.SignIn();
  ASSERT_TRUE(start.Sees("VYREX_AUTH_CERTIFICATION"));
  start.app.Run(1);
  EXPECT_FALSE(Managers::LobbyNetwork().IsLSConnected());
  start.app.Press(start.Text("BUTTON_TEXT_CANCEL"));
  EXPECT_TRUE(start.Sees("LOGIN_AS_GUEST", 5)) << "signed out";
}

// Without this report the server would ask for the proof again and again.
TEST(Login, AProofOfIdentityIsReportedFromTheLobby) {
  StartApp start;
  start.SignIn();
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  start.app.Run(2);
  // Arranged before the login starts, because the report goes out in the course of it.
  start.op.Answer(SelfVerifyComplete_Ans());
  Forget(Managers::Context().LoginManager->LoginAsync(false, true));
  EXPECT_TRUE(start.op.WaitFor<SelfVerifyComplete_Req>());
}

TEST(Login, AWarningBehindTheAnswerIsRead) {
  StartApp start;
  start.SignIn();
  // The warning may only be pushed once the login is under way, so that it arrives behind the
  // answer.
  ASSERT_TRUE(start.op.WaitFor<Login_Req>());
  Restriction_Status_Ntf warning;
  warning.type = RestrictionType::Warning_OnLogin;
  warning.period = 3;
  start.op.lobby.Push(warning);
  ASSERT_TRUE(start.Sees("POPUP_RESTRICTION_WARNING_DESC"));
  // Five seconds would be enough to move on. Still being on the login scene shows that the login
  // waits until the warning is confirmed.
  start.app.Run(5);
  EXPECT_TRUE(start.IsIn("Scene_Login"));
  start.app.Press(start.Text("POPUP_RESTRICTION_WARNING_CONFIRM"));
  EXPECT_TRUE(start.Reaches("Scene_Lobby"));
}

TEST(Login, NothingCanBePressedDuringARepeatedLoginNorWhileSigningOut) {
  StartApp start;
  start.SignIn();
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  start.app.Run(10);
  // Makes each step last several frames, so that a gap in the indicator between two steps can be
  // seen.
  start.op.latency = 0.5;
  auto logIn = [] { Forget(Managers::Context().LoginManager->LoginAsync(true, false)); };
  auto isBusy = [] { return Managers::Indicator().IsShow(); };
  start.content.zone.BuildVersion = "9.0";
  start.content.zone.RecommendVersion = "0.1";
  // The file of the zone fails three times and then recommends an update. One login thus meets two
  // boxes in a row, and the indicator has to give way to each and come back after the first.
  start.content.Disturb("/zone.json", [](auto& answer) { answer.status = 503; }, 3);
  logIn();
  // Already true before another frame has run, so no press can slip in between the call and the
  // first request.
  ASSERT_TRUE(isBusy());
  ASSERT_TRUE(start.Sees("TEXT_NC_LOGIN_ANS_E107"));
  start.app.Run(1);
  EXPECT_FALSE(isBusy()) << "it would cover the button";
  start.app.Press(start.Text("BUTTON_TEXT_OK"));
  ASSERT_TRUE(start.app.Until(isBusy, 0.5));
  ASSERT_TRUE(start.Sees("MAINTENANCE_APP_UPDATE_RECOMMEND_INFO"));
  start.app.Run(1);
  start.app.Press(start.Text("BUTTON_TEXT_CANCEL"));
  start.app.Run(0.5);
  start.op.latency = 12;  // longer than the indicator usually shows
  // Checked on each frame until the login is over; a single frame without the indicator fails.
  for (; LoginManager::IsLoginUnderWay(); start.app.Step()) ASSERT_TRUE(isBusy());
  start.op.latency = 0.5;
  start.app.Step(2);
  EXPECT_FALSE(isBusy());

  Managers::Context().LobbyScene()->MainBottomScript->SetTabIndex(BottomGameTab::FyxCoin);
  logIn();
  start.app.Step(5);
  EXPECT_TRUE(isBusy()) << "the change of tab has failed, but the login goes on";
  start.app.Run(1);
  // A slow answer from the platform stretches the sign-out over many frames, each of which is
  // checked below.
  start.platform.Disturb("", [](auto& answer) { answer.delay = 2; }, 1);
  RoutineHandle leaving = Forget(SignOutOfPlatform());
  for (int frame = 0; leaving.IsRunning(); ++frame, start.app.Step())
    ASSERT_TRUE(isBusy()) << "frame " << frame;
  EXPECT_FALSE(isBusy());
}

// The data of a guest who has been in the lobby.
std::string MakeGuest(std::string_view name, std::string& pid) {
  // The app made here ends on return, so the caller can open its own on the folder. Names must
  // differ between tests, because the folder is emptied first. The check is an EXPECT since an
  // ASSERT cannot be used in a function that returns a value.
  std::string folder = testing::TempDir() + std::string(name);
  files::Delete(folder);
  StartApp start(folder);
  start.SignIn();
  EXPECT_TRUE(start.Reaches("Scene_Lobby"));
  pid = MyInfo::Instance().PID();
  return folder;
}

// As while the operator's servers start anew: each is away for its first second and a half.
TEST(Login, AShortOutageOnlyDelaysTheLobby) {
  std::string pid;
  const std::string folder = MakeGuest("/outage", pid);
  // One service refuses outright; the other sends half of its body, so the status is good and only
  // reading the text reveals the damage.
  const practice::WebService::Disturbance troubles[] = {
      [](auto& answer) { answer = {.status = 503}; },
      [](auto& answer) { answer.cutAt = answer.body.size() / 2; },
  };
  for (const auto& trouble : troubles) {
    SCOPED_TRACE(&trouble - troubles);
    StartApp start(folder);
    for (const char* address : {"/zone.json", "_1.0.0.json", "/global_config.json", "/Urlist",
                                "/RefreshToken", "/lobby", "/BundleConfig.json"}) {
      // Each address gets a closure with an end of its own, which is set by the first request. A
      // service first asked at second 10 is away until 11.5, so every step of the login meets its
      // outage and not just the first.
      const practice::WebService::Disturbance isAway = [=, end = 0.0](auto& answer) mutable {
        if (end == 0) end = Clock::Real() + 1.5;
        if (Clock::Real() < end) trouble(answer);
      };
      start.content.Disturb(address, isAway);
      start.platform.Disturb(address, isAway);
    }
    start.Start();
    EXPECT_TRUE(start.Reaches("Scene_Lobby"));
    // The same pid proves that the outage has not led to a new account.
    EXPECT_EQ(MyInfo::Instance().PID(), pid);
    start.app.TookError("");  // unreadable answers are in the log
  }
}

// He presses what the screen offers, but begins no other account.
bool FindsTheLobby(StartApp& start) {
  return start.app.Until(
      [&] {
        // Both are checked each time round: the outage may neither close the application nor lead
        // back to the sign-in buttons.
        EXPECT_FALSE(start.app->IsQuitting());
        EXPECT_FALSE(start.app.Shows(start.Text("LOGIN_AS_GUEST")));
        // A button can be on screen and yet be covered, so it is pressed only if it is usable.
        for (std::string_view way : {"BUTTON_TEXT_OK", "LOGIN_RECONNECT"})
          if (auto found = ScreenText::Reach(start.Text(way)); found && found->usable) {
            found->Press();
            start.app.Run(1);
          }
        // A failed check ends the wait as well, instead of using up all 300 seconds. The result is
        // true then, but the test has already failed.
        return testing::Test::HasFailure() || start.IsIn("Scene_Lobby");
      },
      300);
}

// What a service does for half a minute.
struct Outage {
  const char *name, *address;  // its ending; empty: all services
  practice::WebService::Disturbance trouble;
};
void PrintTo(const Outage& outage, std::ostream* out) { *out << outage.name; }

class LongOutage : public testing::TestWithParam<Outage> {};
TEST_P(LongOutage, SignsNobodyOut) {
  const auto& [name, address, trouble] = GetParam();
  std::string pid;
  // MakeGuest runs to its end before this app is constructed, so the two do not share the folder
  // at the same time.
  StartApp start(MakeGuest(std::string("/outage_") + name, pid));
  double end = 0;
  auto isAway = [&, &trouble = trouble](auto& answer) {
    // The half minute begins with the first request that is affected, and both servers share it.
    // Begun at the start, it could pass before a late step is reached.
    if (end == 0) end = Clock::Real() + 30;
    if (Clock::Real() < end) trouble(answer);
  };
  start.content.Disturb(address, isAway);
  const auto accounts = start.platform.accounts;
  start.platform.Disturb(address, [&](auto& answer) {
    isAway(answer);
    // The platform has dealt with the request before its answer is spoiled. Putting the accounts
    // back undoes any change from it, as if the request had not arrived; otherwise the platform
    // could hold tokens that the client was never given.
    if (Clock::Real() < end) start.platform.accounts = accounts;  // it has done nothing
  });
  start.Start();
  ASSERT_TRUE(FindsTheLobby(start)) << start.app.ScreenInWords();
  // If end is still 0, no request had the address and the test would have passed without an
  // outage.
  EXPECT_GT(end, 0) << "nothing was asked";
  EXPECT_EQ(MyInfo::Instance().PID(), pid);
  start.app.TookError("");  // unreadable answers are in the log
}

void Busy(HttpServer::Answer& answer) { answer = {.status = 503, .body = R"({"message":"x"})"}; }
void TooOften(HttpServer::Answer& answer) { answer = {.status = 429}; }
void HangUp(HttpServer::Answer& answer) { answer.cutAt = 0; }
// The body is no JSON. With status 200 the code alone looks like success, so only the content
// tells that the service has not answered.
template <int Status>
void ShowPage(HttpServer::Answer& answer) {
  answer = {.status = Status, .body = "<html>"};
}
// Each row has to leave the guest signed in. For the sign-in this covers statuses that could be
// mistaken for a refusal, such as a 403 with a page in place of the platform's own answer.
const Outage kOutages[] = {
    {"Everything", "", Busy},
    {"Zone", "/zone.json", TooOften},
    {"Configuration", "_1.0.0.json", HangUp},
    {"GlobalConfiguration", "/global_config.json", Busy},
    {"Addresses", "/Urlist", TooOften},
    {"Country", "/CountryInfo", HangUp},
    {"SignIn", "/RefreshToken", Busy},
    {"Tokens", "/Token/ZZDR1", TooOften},
    {"LookUp", "/lobby", HangUp},
    {"Bundles", "real/1/BundleConfig.json", Busy},
    {"Machines", "/BundleConfig_S2.json", TooOften},
    // A firewall, a cache or a gateway answers in a service's place.
    {"PageForZone", "/zone.json", ShowPage<200>},
    {"PageForConfiguration", "_1.0.0.json", ShowPage<200>},
    {"PageForGlobalConfiguration", "/global_config.json", ShowPage<200>},
    {"PageForAddresses", "/Urlist", ShowPage<200>},
    {"PageForCountry", "/CountryInfo", ShowPage<403>},
    {"PageForSignIn", "/RefreshToken", ShowPage<403>},
    {"SignInWithFault", "/RefreshToken",
     [](auto& answer) {
       // The same status as the last refusal in ARefusedSignInLeadsToTheButtons, but without its
       // numeric errorcode; this one is an outage to wait out.
       answer = {.status = 500, .body = R"({"error":{"code":"InternalServerError"}})"};
     }},
    {"PageForTokens", "/Token/ZZDR1", ShowPage<404>},
    {"PageForLookUp", "/lobby", ShowPage<403>},
    {"PageForBundles", "real/1/BundleConfig.json", ShowPage<200>},
    {"PageForMachines", "/BundleConfig_S2.json", ShowPage<200>},
};
INSTANTIATE_TEST_SUITE_P(, LongOutage, testing::ValuesIn(kOutages),
                         [](const auto& info) { return info.param.name; });

TEST(Login, ARefusedSignInLeadsToTheButtons) {
  std::string pid;
  const std::string folder = MakeGuest("/refused", pid);
  // A bare 401 is enough for a refusal, while 403 and 500 become one through the errorcode in the
  // body. The outages above use the same two statuses without it and must not sign the player out.
  for (const HttpServer::Answer& refusal :
       {HttpServer::Answer{.status = 401},
        HttpServer::Answer{.status = 403, .body = R"({"errorcode":1011})"},
        HttpServer::Answer{.status = 500, .body = R"({"errorcode":-6006,"message":"m"})"}}) {
    StartApp start(folder);
    start.platform.Disturb("/RefreshToken", [&](auto& answer) { answer = refusal; });
    start.Start();
    EXPECT_TRUE(start.Sees("LOGIN_AS_GUEST", 10)) << refusal.status;
    start.app.TookError("");  // an answer that is no object is in the log
  }
}

TEST(Login, AMessageThatComesDuringAnOutageCanBeRead) {
  StartApp start;
  start.content.Disturb("/zone.json", [](auto& answer) { answer = {.status = 503}; });
  start.Start();
  ASSERT_TRUE(start.Sees("TEXT_NC_LOGIN_ANS_E107"));
  start.app.Run(1);
  bool isRead = false;
  // A message from elsewhere appears while the notice of the outage keeps returning. After a
  // minute of further tries it must still be on screen, and its button must still run its own
  // callback.
  Managers::Popup().CreateBasicMsgPopup("", "news", {.onConfirm = [&] { isRead = true; }});
  start.app.Run(60);
  ASSERT_TRUE(start.app.Shows("news"));
  start.app.Press(start.Text("BUTTON_TEXT_OK"));
  EXPECT_TRUE(isRead);
  // Ends the outage; the login then goes on to the buttons without another press.
  start.content.DisturbNothing();
  EXPECT_TRUE(start.Sees("LOGIN_AS_GUEST"));
}

TEST(Login, WhoseSignInIsNeverAnsweredCanUseAnotherAccount) {
  std::string pid;
  const std::string folder = MakeGuest("/unanswered", pid);
  {
    StartApp start(folder);
    start.platform.Disturb("/RefreshToken", Busy);
    start.Start();
    ASSERT_TRUE(start.Sees("TEXT_NC_LOGIN_ANS_E107"));
    start.app.Run(1);
    // Asking for another account shows the buttons but does not yet give up the one that is kept.
    // The second start below finds it and enters with the same pid.
    start.app.Press(start.Text("LOGIN_OTHER_ACCOUNT"));
    EXPECT_TRUE(start.Sees("LOGIN_AS_GUEST"));
  }
  StartApp start(folder);
  start.Start();
  EXPECT_TRUE(start.Reaches("Scene_Lobby"));
  EXPECT_EQ(MyInfo::Instance().PID(), pid) << "he has chosen no other";
}

TEST(Login, WhoIsNeverAnsweredCanSignOut) {
  StartApp start;
  // The server takes the request and stays silent, so the login ends by its time limit and not
  // through a lost connection.
  start.op.Ignore<Login_Req>();
  start.SignIn();
  ASSERT_TRUE(start.Sees("NETWORK_ERROR_TIMEOUT"));
  start.app.Run(1);
  start.app.Press(start.Text("BUTTON_TEXT_OK"));
  ASSERT_TRUE(start.Sees("LOGIN_RECONNECT"));
  start.app.Run(1);
  start.app.Press("SignOut");
  // Signing out asks first; the player leaves only after confirming this question.
  ASSERT_TRUE(start.Sees("POPUP_TEXT_LOGOUT"));
  start.app.Run(1);
  start.app.Press(start.Text("LOGOUT"));
  EXPECT_TRUE(start.Sees("LOGIN_AS_GUEST"));
}

TEST(Login, ALobbyServerThatStartsAnewIsWaitedFor) {
  using BaseConnector::SocketListener;
  StartApp start;
  NetworkController_Lobby& lobby = Managers::LobbyNetwork();
  start.app.Step();
  lobby.LSIP = "127.0.0.1";
  // The temporary listener is given a free port and closes at the end of this statement. The port
  // is then known, but nobody listens on it.
  lobby.LSPort = SocketListener(nullptr).Port();  // closed again
  const RoutineHandle connecting = Forget(LoginTasks::ConnectLobbyServer());
  start.app.Run(1.5);
  EXPECT_FALSE(lobby.IsLSSocketActive()) << "it has refused";
  // The refused attempts must stay unnoticed by the player as long as the wait goes on.
  EXPECT_TRUE(Managers::Popup().PopupList.empty());
  // Keeps the server's end of the connection after the callback has returned; otherwise it could
  // be destroyed and end the connection.
  std::shared_ptr<BaseConnector::RawSocketConnector> accepted;
  // Opens the same port again, as a restarted server would. The next attempt within a second has
  // to succeed and end the routine.
  const SocketListener server([&](auto client) { accepted = client; }, lobby.LSPort);
  start.app.Run(1);
  EXPECT_TRUE(lobby.IsLSConnected());
  EXPECT_FALSE(connecting.IsRunning());
}

TEST(Login, SilentOrBusyWebServicesOnlyDelayTheLobby) {
  StartApp start;
  // Only the first look-up gets an empty body, so a single repetition is enough.
  start.content.Disturb("/lobby", [](auto& answer) { answer.body.clear(); }, 1);
  // These answers never come at all. None of them may be a condition for the lobby: a limit has to
  // end each wait.
  auto fallSilent = [](auto& answer) { answer.never = true; };
  start.platform.Disturb("/DeviceTerms", fallSilent);
  for (const char* machines : {"_S2.json", "_HD.json", "_Info.json"})
    start.content.Disturb(machines, fallSilent);
  start.SignIn();
  EXPECT_TRUE(start.Reaches("Scene_Lobby"));
}

// The server still counts the lost connection, and hangs up.
TEST(Login, IsTriedAgainWhileTheAccountSeemsToPlay) {
  StartApp start;
  // The first pass refuses the sign-in on the login scene, the second a repeated login in the
  // lobby that the first pass has reached.
  for (bool isInLobby : {false, true}) {
    SCOPED_TRACE(isInLobby);
    // Requests from the pass before would otherwise be counted as tries of this one.
    start.op.ForgetRequests();
    start.op.On<Login_Req>([](practice::Session& client, const Login_Req&) {
      Login_Ans refusal;
      refusal.errorCode = static_cast<int32_t>(ErrorCode::ErrorCode_UserAlreadyLogon);
      client.Send(refusal);
      client.Close();
    });
    if (isInLobby)
      Device::Current().reachability = Reachability::ReachableViaCarrier;
    else
      start.SignIn();
    bool isTold = false;
    for (int tries = 0; tries < 3;) {
      ASSERT_TRUE(start.app.Until([&] {
        // Looked at on each check and remembered, so that a notice which closes again before the
        // lobby is still found.
        isTold |= PopupCommonMsg_Title::IsOpen();
        return start.op.Take<Login_Req>();
      }));
      // A one-time token serves one try, so each repetition has to fetch a new one.
      EXPECT_TRUE(start.op.Take<GetOneTimeToken_Req>());
      // The first two requests are refused, and the third gets the regular answer. In the
      // PlaysElsewhere case above the refusals do not stop, and there the player is told in the
      // end.
      if (++tries == 2) start.op.FollowRule<Login_Req>();
    }
    ASSERT_TRUE(start.Reaches("Scene_Lobby"));
    start.app.Run(3);
    EXPECT_TRUE(Managers::LobbyNetwork().IsLSConnected());
    EXPECT_FALSE(isTold);
    // After the successful third try no further login may follow.
    EXPECT_FALSE(start.op.Take<Login_Req>());
  }
}

TEST(Login, ASecondLoginEndsTheFirst) {
  StartApp start;
  start.op.Ignore<Login_Req>();
  start.SignIn();
  // The first login must have sent its request and be waiting for the answer before the second one
  // begins.
  ASSERT_TRUE(start.op.WaitFor<Login_Req>());
  start.op.FollowRule<Login_Req>();
  Forget(Managers::Context().LoginManager->LoginAsync(false, false));
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  // Long enough for the time limit of the first login to pass. If that login were still running,
  // its notice of a timeout would show now.
  start.app.Run(20);
  EXPECT_TRUE(start.IsIn("Scene_Lobby"));
  EXPECT_FALSE(start.app.Shows(start.Text("NETWORK_ERROR_TIMEOUT")));
  // One more request belongs to the second login; another would mean that the first had tried
  // again.
  EXPECT_TRUE(start.op.Take<Login_Req>());
  EXPECT_FALSE(start.op.Take<Login_Req>());
}

// The login's answer says that the player has left a hand of Hold'em.
void LeaveHand(StartApp& start) {
  start.op.On<Login_Req>([&](practice::Session& client, const Login_Req&) {
    Login_Ans answer;
    answer.userInfo_client.nickName = "me";
    ReconnectGameServerInfo& game = answer.reconnectGameServerInfo;
    game.isReconnect = true;
    game.gameServerInfo.ip = "127.0.0.1";
    // The port of the practice game server, so the client really connects there. It is read when
    // the login arrives, and the app has to outlive this handler.
    game.gameServerInfo.port = start.op.game.Port();
    game.gameServerInfo.gameCode = GAME_CODE_HOLDEM;
    game.reconnectInfo.token = "ticket";
    client.Send(answer);
    // The client waits for this message after the login's answer; without it the way to the game
    // would end in a timeout.
    client.Send(ThirdAuthStatus_Ntf());
  });
}

TEST(Login, AnInterruptedGameThatIsClosedLeadsToTheLobby) {
  StartApp start;
  LeaveHand(start);
  HoldemEnterGame_Ans closed;
  closed.errorCode = 3;
  start.op.Answer(closed);
  start.SignIn();
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  // The note of the interrupted game has to be dropped, or it would remain as a game to return to.
  EXPECT_FALSE(Managers::Data().Login().ReconnectInfo.isReconnect);
}

TEST(Login, AGameServerThatIsGoneLeadsToTheLobbyWhateverCoversItsNotice) {
  using Way = std::pair<std::string_view, bool>;
  // The game server is gone before the client connects, it closes when asked for the table, or it
  // gives no answer. The closing is tried with both ways of leaving the notice.
  for (auto [way, isCovered] :
       {Way("refuses", true), Way("closes", true), Way("closes", false), Way("is silent", true)}) {
    SCOPED_TRACE(way);
    StartApp start;
    LeaveHand(start);
    auto close = [&] { start.op.game.Close(); };
    if (way == "refuses")
      start.op.On<HoldemEnterGame_Req>([=](practice::Session& client, const HoldemEnterGame_Req&) {
        // Closes the game server before the lobby agrees to the return, so the client is sent to
        // an address where nobody listens any more.
        close();
        client.Send(HoldemEnterGame_Ans());
      });
    else if (way == "closes")
      start.op.On<ReconnectGameServer_Req>(
          [=](practice::Session&, const ReconnectGameServer_Req&) { close(); });
    else
      start.op.Ignore<ReconnectGameServer_Req>();
    start.SignIn();
    ASSERT_TRUE(start.Sees("POPUP_ERROR_TITLE"));
    // The login scene has to stay while the notice is open; going on by itself would leave the
    // player without the reason.
    start.app.Run(2);
    EXPECT_TRUE(start.IsIn("Scene_Login"));
    if (isCovered)
      Managers::Popup().CloseAllPopup();  // as another message does
    else
      start.app.Press(start.Text("BUTTON_TEXT_OK"));
    EXPECT_TRUE(start.Reaches("Scene_Lobby"));
  }
}

TEST(Login, AnInterruptedGameIsResumed) {
  StartApp start;
  LeaveHand(start);
  ReconnectGameServer_Ans table;
  table.gameCode = GAME_CODE_HOLDEM;
  table.holdemReEntryInfo.roomInfo.moneyType = MONEYTYPE::MONEYTYPE_GOLD;
  start.op.Answer(table);
  start.SignIn();
  // Waits longer than usual, since this request comes after the login, the lobby's part and the
  // connection to the game server.
  auto request = start.op.WaitFor<ReconnectGameServer_Req>(60);
  ASSERT_TRUE(request);
  EXPECT_EQ(request->reconnectInfo.token, "ticket");
  EXPECT_TRUE(start.op.Take<GameDisplayInfo_Pokerchip_Req>()) << "the player's last lobby";
  EXPECT_TRUE(start.op.Take<HoldemEnterGame_Req>());
  // Looks at the destination of the move and not at the loaded scene, so the test ends before the
  // game itself runs.
  EXPECT_TRUE(start.app.Until(
      [] { return Managers::Scene().MoveSceneInfo.nextscenename == "Scene_Holdem"; }, 5));
  EXPECT_TRUE(Managers::Locator().Contain<Location_InGame_Holdem>());
}

// The network goes and comes back: the player logs in anew where he is.
TEST(Login, AgainInTheLobby) {
  StartApp start;
  start.SignIn();
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  start.app.Run(2);
  // Takes the request of the sign-in away, so that the wait below can only be met by a second one.
  ASSERT_TRUE(start.op.Take<Login_Req>());
  Device::Current().reachability = Reachability::NotReachable;
  start.app.Run(5);
  Device::Current().reachability = Reachability::ReachableViaCarrier;
  ASSERT_TRUE(start.op.WaitFor<Login_Req>());
  start.app.Run(3);
  EXPECT_TRUE(Managers::LobbyNetwork().IsLSConnected());
  EXPECT_TRUE(start.IsIn("Scene_Lobby"));
  EXPECT_FALSE(start.op.Take<Login_Req>());
}

TEST(Login, ALoginThatLosesTheNetworkSaysNothingOverItsNotice) {
  StartApp start;
  start.SignIn();
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  start.app.Run(2);
  // Holds the repeated login at its first step, so the network can be lost while it is still
  // trying.
  start.content.Disturb("zone.json", [](auto& answer) { answer.status = 500; });
  Device::Current().reachability = Reachability::ReachableViaCarrier;
  ASSERT_TRUE(start.Sees("TEXT_NC_LOGIN_ANS_E107"));
  Device::Current().reachability = Reachability::NotReachable;
  // Leaves the failing login time for more tries. Its notice of the outage must not take the place
  // of the one about the network.
  start.app.Run(35);
  EXPECT_TRUE(start.app.Shows(start.Text("NETWORK_ERROR_NOT_REACHABLE")));
  // The service has to work and the old requests have to be gone before the network returns, since
  // the return starts the login that is waited for.
  start.content.DisturbNothing();
  start.op.ForgetRequests();
  Device::Current().reachability = Reachability::ReachableViaCarrier;
  EXPECT_TRUE(start.op.WaitFor<Login_Req>());
}

TEST(Login, ANetworkLostOnTheWayToTheLobbyIsToldAgainThere) {
  StartApp start;
  start.SignIn();
  // Catches the moment between the two scenes, when a notice shown on the old one would vanish
  // with it.
  ASSERT_TRUE(start.app.Until([] { return Managers::Scene().IsLeavingScene(); }));
  Device::Current().reachability = Reachability::NotReachable;
  start.app.Run(3);
  Device::Current().reachability = Reachability::ReachableViaCarrier;
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  EXPECT_TRUE(start.app.Shows(start.Text("NETWORK_ERROR_NOT_REACHABLE")));
  // With the first notice gone, the player would sit in a lobby without a connection; the loss has
  // to be reported again.
  Managers::Popup().CloseAllPopup();  // as the day's bonus does
  EXPECT_TRUE(start.Sees("TEXT_SCMHND_SOCKET_ERROR"));
}

TEST(Login, ALobbyThatOpenedWithoutANetworkOpensAgain) {
  StartApp start;
  start.SignIn();
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  start.app.Run(2);
  auto isLoaded = [](std::string_view scene) {
    return [scene] { return Scenes::Current().IsLoaded(scene); };
  };
  Managers::Scene().LoadScene("Scene_Lobby");  // as after a game
  // The lobby is still loaded when the move begins. Without waiting for the scene in between, the
  // next line would be satisfied by the old lobby.
  ASSERT_TRUE(start.app.Until(isLoaded("Scene_MoveScene")));
  ASSERT_TRUE(start.app.Until(isLoaded("Scene_Lobby")));
  // The emptied shop serves as a sign: it can only fill again if the lobby has asked the server
  // once more.
  Managers::Data().Shop().SetGoods({});
  Device::Current().reachability = Reachability::NotReachable;
  start.op.lobby.Close();
  start.app.Run(3);
  Device::Current().reachability = Reachability::ReachableViaCarrier;
  auto hasGoods = [] { return !Managers::Data().Shop().GoodsList().empty(); };
  EXPECT_TRUE(start.app.Until(hasGoods));
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  start.app.Run(2);
  EXPECT_FALSE(Managers::Context().LobbyScene()->IsIncomplete());

  // The same after a silence.
  start.op.Ignore<ShopInfo_Req>();
  Managers::Data().Shop().SetGoods({});
  Managers::Scene().LoadScene("Scene_Lobby");
  // Long enough for the unanswered request to run into its time limit, with the connection itself
  // intact.
  start.app.Run(25);
  // The server has to answer again before the change of network, which is what prompts the lobby
  // to repeat its requests.
  start.op.FollowRule<ShopInfo_Req>();
  Device::Current().reachability = Reachability::ReachableViaLocalNetwork;
  EXPECT_TRUE(start.app.Until(hasGoods));
}

// Neither a message in place of the editor nor an answer without the name keeps him out.
TEST(Login, ANewPlayerChoosesHisNickname) {
  StartApp start;
  practice::Profiles::Current().nextIsNameless = true;
  // A success whose fields are empty, so the name that is checked at the end has to come from what
  // was typed.
  start.op.Answer(ChangeNickname_Ans());
  start.SignIn();
  auto seesEditor = [&] { return start.Sees("TEXT_POPUPNN_CREATE_T"); };
  ASSERT_TRUE(seesEditor());
  // Closing the editor from outside must not let a nameless player through; it opens again by the
  // next frame.
  Managers::Popup().CloseAllPopup();
  start.app.Step();
  ASSERT_TRUE(seesEditor());
  start.app.Run(1);
  start.app.Do("type _inputNickname Nightowl");
  start.app.Press(start.Text("PROFILE_UI_USE_NICKNAME"));
  ASSERT_TRUE(start.Sees("BUTTON_TEXT_OK"));
  start.app.Press(start.Text("BUTTON_TEXT_OK"));
  EXPECT_TRUE(start.Reaches("Scene_Lobby"));
  EXPECT_EQ(MyInfo::Instance().NickName(), "Nightowl");
}

TEST(Login, ANicknameThatIsConfirmedTooLateIsEnoughForTheLobby) {
  StartApp start;
  practice::Profiles::Current().nextIsNameless = true;
  start.SignIn();
  ASSERT_TRUE(start.Sees("TEXT_POPUPNN_CREATE_T"));
  start.app.Run(1);
  start.app.Do("type _inputNickname Nightowl");
  // Longer than the client waits for the confirmation. The 18 seconds below cover both the timeout
  // and the late answer.
  start.op.latency = 16;
  start.app.Press(start.Text("PROFILE_UI_USE_NICKNAME"));
  start.app.Run(18);
  EXPECT_TRUE(start.app.TookError("timed out"));
  start.op.latency = 0;
  // The editor must still accept a press after the timeout, and this one has to lead into the
  // lobby although the first confirmation came late.
  start.app.Press(start.Text("PROFILE_UI_USE_NICKNAME"));
  EXPECT_TRUE(start.Reaches("Scene_Lobby"));
}

// Neither dialog can be closed, and a notice of an unknown kind that ends the connection shows
// nothing itself.
TEST(Login, ADialogThatWaitsForAnAnswerGivesWayWithoutAServer) {
  for (std::string_view title : {"TEXT_POPUPNN_CREATE_T", "THIRDPASSWORD_TITLE"}) {
    SCOPED_TRACE(title);
    StartApp start;
    // Chooses which dialog blocks the login: a nameless profile opens the editor, while the other
    // title needs a named player whose status asks for the password.
    practice::Profiles::Current().nextIsNameless = title.starts_with("TEXT_POPUPNN");
    if (title.starts_with("THIRD"))
      start.op.On<Login_Req>([](practice::Session& client, const Login_Req&) {
        Login_Ans answer;
        answer.userInfo_client.nickName = "me";
        client.Send(answer);
        ThirdAuthStatus_Ntf status;
        // The default status, as LeaveHand sends it, lets the player pass; this one brings up the
        // dialog.
        status.thirdState = THIRDAUTHSTATE::THIRDAUTHSTATE_USE;
        client.Send(status);
      });
    start.SignIn();
    ASSERT_TRUE(start.Sees(title));
    ServerNotice_Ntf notice;
    notice.Kind = 5;
    notice.disconnected = 1;
    start.op.lobby.Push(notice);
    // The dialog has to make room for the report of the lost connection, since no answer to it can
    // arrive any more.
    EXPECT_TRUE(start.Sees("TEXT_SCMHND_SOCKET_ERROR"));
  }
}

TEST(GameStartManager, BringsTheGameAndItsLoginManager) {
  TestApp app;
  practice::ContentServer::Current().BringBundles();
  Ref<SceneObject> scene = SceneObject::Create("Game");
  // Keeps the component from starting before its prefabName is set.
  scene->SetActive(false);
  scene->AddComponent<GameStartManager>()->prefabName = "GameLoading";
  scene->SetActive(true);
  // The manager for game scenes is there as soon as the scene is active, while the prefab may take
  // up to three seconds to appear below.
  EXPECT_TRUE(dynamic_cast<LoginManagerForGameScene*>(Managers::Context().LoginManager.Get()));
  EXPECT_TRUE(app.Until([&] { return scene->Find("GameLoading"); }, 3));
}

TEST(Login, ReconnectLobbyOfAGame) {
  StartApp start;
  auto of = [](int lastLobby, int gameCode) {
    // Saved under the same player id that the look-up uses, so each case begins with its own last
    // lobby.
    Utils::PlayerPrefs::SaveLastPlayGame(lastLobby, MyInfo::Instance().PID());
    return LoginManager::GetReconnectMainLobbyCode(gameCode);
  };
  // The last lobby is not simply returned: 1003 leads to 10000 after 20000, and 2004 leads to
  // itself after 10000.
  EXPECT_EQ(of(20000, 1003), 10000);
  EXPECT_EQ(of(10000, 2004), 2004);
  // For 1001 the last lobby decides: 10000 is kept, and with none saved the result is 20000.
  EXPECT_EQ(of(10000, 1001), 10000);
  EXPECT_EQ(of(0, 1001), 20000);
  // A last lobby of 2004 does not carry over to another game; 2001 falls back to 20000.
  EXPECT_EQ(of(2004, 2001), 20000);
}

}  // namespace
}  // namespace client
