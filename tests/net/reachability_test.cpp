// The network goes away and comes back, and so does the player.
#include "startup/network_reachability_controller.h"

#include "app/hub/context_manager.h"
#include "app/navigation/location.h"
#include "app/navigation/locator.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "app/popups/popup_common_msg.h"
#include "app/texts/localize.h"
#include "engine/content/localization.h"
#include "engine/platform/device.h"
#include "engine/ui/text.h"
#include "net/connection_notice.h"
#include "net/control_messages.h"
#include "net/net_app.h"
#include "net/scene_common_msg_handler.h"
#include "practice/content_server.h"
#include "protocol/Kavrin/GameAliveCheck_Req.h"
#include "protocol/Kavrin/Lobby/ClientAliveCheck_Req.h"
#include "protocol/Kavrin/Lobby/UserSleepMode_Req.h"
#include "startup/login_manager.h"
#include "startup/login_scene_root.h"

namespace client {
namespace {

using enum Reachability;

// Tests what the client does when the network goes, returns or changes, when connections die, and
// when the app is paused. A login manager that merely counts stands in for the real one, and the
// fixture collects the controller's events as the words steps, game and bets. Tests change the
// device, the stuck ports or the practice servers, let the run go on for some seconds, and compare
// logins, events and the message on the screen.
class TestLoginManager : public LoginManager {
  COMPONENT(TestLoginManager, LoginManager)
 public:
  int logins = 0;
  bool isSlow = false;

 protected:
  Routine LoginAsyncImpl(bool isIncludePatch, bool SelfVerifyComplete) override {
    EXPECT_TRUE(isIncludePatch);
    EXPECT_FALSE(SelfVerifyComplete);
    ++logins;
    co_await While([this] { return isSlow; });
  }
};
FIELDS(TestLoginManager)

class ReachabilityTest : public testing::Test {
 protected:
  NetApp app;
  NetworkReachabilityController& reachability = Managers::NetworkReachability();
  Ref<TestLoginManager> login = SceneObject::Create("Login")->AddComponent<TestLoginManager>();
  std::string events;

  ReachabilityTest() {
    Managers::Context().LoginManager = login;
    reachability.OnNetworkReachability_ResetProcScript.Add([&] { events += "steps "; });
    reachability.OnNetworkReachability_ResetGameState.Add([&] { events += "game "; });
    reachability.OnNetworkReachability_BettingTimeCrrection.Add([&] { events += "bets "; });
    app.Step();
  }
  void Enter(auto... places) { (Managers::Locator().Push(places), ...); }
  void EnterRoom() {
    Enter(std::make_shared<Location_Lobby_PokerChip>(),
          std::make_shared<Location_Lobby_Channel_Taisai>(),
          std::make_shared<Location_InGame_Taisai>());
  }
  void Network(Reachability state) { Device::Current().reachability = state; }
  void Pause(double seconds) {
    app->OnPause.Raise(true);
    app.Run(seconds);
    app->OnPause.Raise(false);
    app.Step(2);
  }
  // The message on the screen; empty: none.
  std::string Message() {
    // Lets a second pass first, in which a change of network made just before is noticed and
    // popups open or close. Count it in when timing a test.
    app.Run(1);
    Ref<PopupCommonMsg> popup = Managers::Popup().FindPopup<PopupCommonMsg>("PopupCommonMsg_Title");
    return popup ? popup->txtMsg->text : "";
  }
  std::string Taken() { return std::exchange(events, ""); }
};

TEST_F(ReachabilityTest, BackWithinTheCountdown) {
  Localization::Current().SetLanguage("en");
  Enter(std::make_shared<Location_Lobby_Slot>());
  ASSERT_TRUE(app.ConnectLobby());
  ASSERT_TRUE(app.ConnectGame());

  Network(NotReachable);
  // The countdown is 30 s, so 10 s leave 20. While it runs, the connections stay open and no login
  // starts.
  app.Run(10);
  EXPECT_TRUE(Managers::Indicator().IsShow());
  EXPECT_EQ(Managers::Indicator().TxtRemainTime->text, "Waiting for the network: 20 s");
  EXPECT_EQ(login->logins, 0);
  EXPECT_TRUE(app.lobby.IsLSConnected());

  // Two changes within a moment make one login.
  Network(ReachableViaCarrier);
  app.Step();
  EXPECT_EQ(login->logins, 1);
  // The first word comes from losing the network, the other two from the login that follows.
  EXPECT_EQ(Taken(), "steps steps game ");
  EXPECT_FALSE(Managers::Indicator().IsShow());
  EXPECT_FALSE(app.lobby.IsLSSocketActive());
  EXPECT_FALSE(app.game.IsGSSocketActive());
}

// A reconnection that was given up is not tried again in the room, but in the next one.
TEST_F(ReachabilityTest, AwayForTooLong) {
  EnterRoom();
  Network(NotReachable);
  app.Run(31);
  EXPECT_EQ(Message(), Localization::Current().Translate("NETWORK_ERROR_NOT_REACHABLE"));
  EXPECT_EQ(Taken(), "steps ");
  Network(ReachableViaLocalNetwork);
  app.Run(1);
  Pause(5);
  EXPECT_EQ(Taken(), "");
  EXPECT_EQ(login->logins, 0);

  // This stands for joining another room and lifts the refusal: the same 5 s in the background
  // that led to nothing above now lead to a login.
  app.game.SetJoinGameType(NetworkController_Game::JoinGameType::GameRoom);
  Pause(5);
  EXPECT_EQ(Taken(), "steps game ");
  EXPECT_EQ(login->logins, 1);
}

// The notice goes when the network comes: its button would end the new login.
TEST_F(ReachabilityTest, BackInTheLobbyAfterTheNotice) {
  Enter(std::make_shared<Location_Lobby_Slot>());
  Network(NotReachable);
  app.Run(10);
  // Moves the wall clock on by a day. A countdown that went by it would be over at once; this one
  // must still show after 10 + 10 s and end with the 11 s after that.
  Clock::ShiftWall(86400);  // the device gets the right date
  app.Run(10);
  EXPECT_TRUE(Managers::Indicator().IsShow()) << "20 s have passed";
  app.Run(11);
  EXPECT_NE(Message(), "");
  Network(ReachableViaCarrier);
  EXPECT_EQ(Message(), "");
  EXPECT_EQ(login->logins, 1);
}

TEST_F(ReachabilityTest, AConnectionThatEndsAsTheNetworkChangesLeavesNoNotice) {
  Enter(std::make_shared<Location_Lobby_Slot>());
  Network(ReachableViaCarrier);
  ShowConnectionNotice("lost", nullptr);
  EXPECT_EQ(Message(), "");
  EXPECT_EQ(login->logins, 1);
}

// The system tells nothing of a change of network, but packets leave from another address.
TEST_F(ReachabilityTest, AChangeOfNetworkIsNoticed) {
  std::set<std::string> own{"10.0.0.1"};  // this machine's addresses
  std::string here = "10.0.0.1";          // the one towards the servers
  // hasAddress tells whether the machine still owns an address, addressTowards from which one
  // packets would leave. Both read the variables above, so assigning to those changes the network.
  Device::Current().hasAddress = [&](const std::string& address) { return own.contains(address); };
  Device::Current().addressTowards = [&](const std::string&) { return here; };
  auto& content = practice::ContentServer::Current();
  Enter(std::make_shared<Location_Lobby_Slot>());
  ASSERT_TRUE(app.ConnectLobby());
  Forget(reachability.WatchNetwork());

  app.stuckPorts = {app.op.lobby.Port()};
  app.Run(8);
  // For 2 s there is no address, then the same one returns. The old connection can go on with it,
  // so no login may come.
  own = {}, here = "";
  app.Run(2);
  own = {"10.0.0.1"}, here = "10.0.0.1";
  app.stuckPorts.clear();
  app.Run(20);
  EXPECT_EQ(login->logins, 0) << "a Wi-Fi has changed its access point";

  own = {"10.0.0.1", "10.0.0.2"}, here = "10.0.0.2";
  app.Run(20);
  app.stuckPorts = {app.op.lobby.Port()};
  app.Run(5);
  app.stuckPorts.clear();
  app.Run(20);
  EXPECT_EQ(login->logins, 0) << "a second network has joined, and the connection goes on";
  own = {"10.0.0.2"};
  app.Run(5);
  EXPECT_EQ(login->logins, 1) << "the first has gone";
  app.Run(20);
  EXPECT_EQ(login->logins, 1) << "once for each connection";

  ASSERT_TRUE(app.ConnectLobby());
  app.Run(2);
  own = {"10.0.0.3"}, here = "10.0.0.3";
  app.Run(2);
  ASSERT_TRUE(app.ConnectLobby());
  app.Run(20);
  EXPECT_EQ(login->logins, 1) << "a login was quicker";

  // A new address isn't enough: the login has to wait until the content server answers, and comes
  // within 7 s after that.
  content.Disturb("", [](auto& answer) { answer.never = true; });
  own = {"10.0.0.4"}, here = "10.0.0.4";
  app.Run(20);
  EXPECT_TRUE(Managers::Indicator().IsShow()) << "the network isn't open yet";
  EXPECT_EQ(login->logins, 1);
  content.DisturbNothing();
  app.Run(7);
  EXPECT_EQ(login->logins, 2);
  EXPECT_FALSE(Managers::Indicator().IsShow());

  ASSERT_TRUE(app.ConnectLobby());
  app.Run(2);
  // isSlow is not reset, so the third login can't finish by itself. When it is no longer under way
  // below, it was broken off, which lets the fourth start.
  login->isSlow = true;
  own = {"10.0.0.5"}, here = "10.0.0.5";
  app.Run(7);
  EXPECT_EQ(login->logins, 3);
  content.Disturb("", [](auto& answer) { answer.never = true; });
  own = {}, here = "";
  app.Run(20);
  EXPECT_FALSE(LoginManager::IsLoginUnderWay()) << "the network has gone again during the login";
  content.DisturbNothing();
  own = {"10.0.0.5"}, here = "10.0.0.5";
  app.Run(7);
  EXPECT_EQ(login->logins, 4);
}

// A router with a new line forgets the open connections, and nothing else changes.
TEST_F(ReachabilityTest, ADeadConnectionIsNoticed) {
  // The addresses never change in this test, which leaves the state of the connections as the sign
  // of trouble.
  Device::Current().hasAddress = [](const std::string&) { return true; };
  Device::Current().addressTowards = [](const std::string&) { return "10.0.0.1"; };
  auto& content = practice::ContentServer::Current();
  // What many web servers answer for a folder.
  content.Disturb("/", [&](auto& answer) {
    answer.status = 301;
    answer.headers = {{"Location", content.Url() + "/index"}};
  });
  const int lobby = app.op.lobby.Port(), game = app.op.game.Port();
  auto runStuck = [&](std::set<int> ports, double seconds) {
    app.stuckPorts = std::move(ports);
    app.Run(seconds);
    // The count since the start of the test, not of this stretch.
    return login->logins;
  };
  EnterRoom();
  ASSERT_TRUE(app.ConnectLobby());
  ASSERT_TRUE(app.ConnectGame());
  Forget(reachability.WatchNetwork());

  // Ignored alive checks leave requests unanswered, but the connections aren't stuck, so 50 s
  // bring no login.
  app.op.Ignore<Kavrin::GameAliveCheck_Req>();
  app.op.Ignore<Kavrin::Lobby::ClientAliveCheck_Req>();
  EXPECT_EQ(runStuck({}, 50), 0) << "both servers stall";
  app.op.FollowRule<Kavrin::GameAliveCheck_Req>();
  app.op.FollowRule<Kavrin::Lobby::ClientAliveCheck_Req>();
  EXPECT_EQ(runStuck({lobby, game}, 6), 0) << "a tunnel";
  EXPECT_EQ(runStuck({}, 2), 0);
  // In the room both connections have to be stuck together. The 50 s of the game alone count for
  // nothing: once the lobby joins in, 6 s are too few and 8 s are enough.
  EXPECT_EQ(runStuck({game}, 50), 0) << "the lobby is still there";
  EXPECT_EQ(runStuck({lobby, game}, 6), 0) << "the lobby has the hiccups as well";
  EXPECT_EQ(runStuck({lobby, game}, 2), 1);
  EXPECT_EQ(Taken(), "steps steps game ");

  // In the lobby nothing goes on without him.
  app.stuckPorts.clear();
  ASSERT_TRUE(app.ConnectLobby());
  // With the lobby connection alone the wait is longer: after 28 s the count is still 1, after 32
  // s it is 2.
  EXPECT_EQ(runStuck({lobby}, 28), 1);
  EXPECT_EQ(runStuck({lobby}, 4), 2);

  // The player is quicker than the answer to the question whether the network is back.
  app.stuckPorts.clear();
  ASSERT_TRUE(app.ConnectLobby());
  ASSERT_TRUE(app.ConnectGame());
  app.Run(5);
  // With the connections stuck and the content server silent, the countdown runs out within the 50
  // s. When the server answers again, the player already has a new lobby connection.
  content.Disturb("", [](auto& answer) { answer.never = true; });
  runStuck({lobby, game}, 50);
  EXPECT_EQ(Message(), Localization::Current().Translate("NETWORK_ERROR_NOT_REACHABLE"));
  app.game.Disconnect();
  app.stuckPorts.clear();
  ASSERT_TRUE(app.ConnectLobby());
  content.DisturbNothing();
  app.Run(10);
  EXPECT_EQ(login->logins, 2) << "and is not signed in again";
}

TEST_F(ReachabilityTest, InTheBackground) {
  EnterRoom();
  ASSERT_TRUE(app.ConnectLobby());
  ASSERT_TRUE(app.ConnectGame());
  // The limit in this room lies between 1.5 s and 2.1 s. Below it the bets event is raised and the
  // server is told that the player is awake; above it a login starts.
  Pause(1.5);
  EXPECT_EQ(Taken(), "bets ");
  EXPECT_FALSE(Managers::Indicator().IsShow());
  auto awake = app.op.Take<Kavrin::Lobby::UserSleepMode_Req>();
  ASSERT_TRUE(awake);
  EXPECT_FALSE(awake->isSleep);
  Pause(2.1);
  EXPECT_EQ(Taken(), "steps game ");
  EXPECT_EQ(login->logins, 1);

  // Elsewhere nothing is lost by it.
  Enter(std::make_shared<Location_Lobby_Slot>(), std::make_shared<Location_InGame_Slot>());
  Pause(60);
  EXPECT_EQ(Taken(), "");
}

TEST_F(ReachabilityTest, OnTheLoginScene) {
  Ref<SceneObject> scene = SceneObject::Create("Login");
  scene->SetActive(false);  // nobody signs in
  // With this root the controller goes by the rules of the login scene: losing the network brings
  // no countdown and no events, but a notice within Message's second, and closes the connection.
  Managers::Context().SceneRoot = scene->AddComponent<LoginSceneRoot>();
  Network(NotReachable);
  EXPECT_EQ(Message(), "") << "nothing was connected";
  Network(ReachableViaCarrier);
  ASSERT_TRUE(app.ConnectLobby());
  app.stuckPorts = {app.op.lobby.Port()};
  EXPECT_FALSE(app.lobby.IsStuck()) << "a login waits for the end of a tunnel";
  Network(NotReachable);
  EXPECT_EQ(Message(), Localization::Current().Translate("NETWORK_ERROR_NOT_REACHABLE"));
  EXPECT_FALSE(app.lobby.IsLSSocketActive());
  EXPECT_EQ(Taken(), "");
}

// What a player sees of a lost connection.
TEST_F(ReachabilityTest, ConnectionLost) {
  using NetworkControlPacket::LobbySocketHandler;
  Ref handler = SceneObject::Create("Handler")->AddComponent<SceneCommonMsgHandler>();
  LobbySocketHandler::Instance().OnSocketDisconnected.Add(
      handler.Get(), &SceneCommonMsgHandler::OnSocketDisconnected);
  // The end on purpose comes first, as a notice from the other turn could still be open. It leaves
  // the loading indicator up; an unexpected end takes it down.
  for (bool isOnPurpose : {true, false}) {
    ASSERT_TRUE(app.ConnectLobby());
    app.lobby.dontDisconnectMsg = isOnPurpose;
    Managers::Indicator().ShowLoading(true);
    app.op.lobby.Close();
    EXPECT_EQ(Message(), isOnPurpose ? "" : LocalizeWapper::GetString("TEXT_SCMHND_SOCKET_ERROR"));
    EXPECT_EQ(Managers::Indicator().IsShow(), isOnPurpose);
  }
}

}  // namespace
}  // namespace client
