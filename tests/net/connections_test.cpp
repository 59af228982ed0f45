// The lobby connection and the game connection against the practice operator.
#include "app/base/command.h"
#include "net/broadcaster.h"
#include "net/connector.h"
#include "net/control_messages.h"
#include "net/net_app.h"
#include "net/network_helper.h"
#include "net/raw_peer.h"
#include "net/scene_common_msg_handler.h"
#include "protocol/Kavrin/Baccarat/NonAction_Ntf.h"
#include "protocol/Kavrin/GameAliveCheck_Req.h"
#include "protocol/Kavrin/Lobby/BannerList_Req.h"
#include "protocol/Kavrin/Lobby/ClientAliveCheck_Req.h"
#include "protocol/Kavrin/Lobby/Login_Req.h"
#include "protocol/Kavrin/Lobby/ServerNotice_Ntf.h"
#include "protocol/Kavrin/Taisai/NonAction_Ntf.h"
#include "protocol/registry.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;
using NetworkControlPacket::GameSocketHandler;
using NetworkControlPacket::LobbySocketHandler;
using Strings = std::vector<std::string>;

// The kind serves as a serial number, by which tests recognise single notices and their order.
ServerNotice_Ntf Notice(int32_t number) {
  ServerNotice_Ntf notice;
  notice.Kind = number;
  return notice;
}

// Writes down what the socket events tell.
template <class Handler>
void Record(Strings& into) {
  // One event tells of both good and bad attempts; its flag decides between "connected" and
  // "failed".
  Handler& events = Handler::Instance();
  events.OnSocketConnected.Add([&](bool ok) { into.push_back(ok ? "connected" : "failed"); });
  events.OnSocketClose.Add([&] { into.push_back("closed"); });
  events.OnSocketDisconnected.Add([&] { into.push_back("disconnected"); });
  events.OnSocketError.Add(
      [&](std::exception_ptr e) { into.push_back("error: " + BaseConnector::ErrorText(e)); });
}

// Awaits a call and tells how it ended.
template <class T>
Routine Outcome(Task<T> call, std::string& into) {
  // Writes nothing until the call has ended, so an empty string means that it is still waiting.
  // Tests poll for that.
  try {
    T answer = co_await std::move(call);
    into = "answer " + std::to_string(answer->errorCode);
  } catch (const CancelledError&) {
    into = "cancelled";
  } catch (const TimeoutError&) {
    into = "timeout";
  }
}

// --- dispatch -----------------------------------------------------------------------------------

TEST(Dispatch, OneAnswerAFrame) {
  NetApp app;
  ASSERT_TRUE(app.ConnectLobby());
  std::string seen;
  NetworkBroadcaster::On<BannerList_Ans>().Add([&](auto) { seen += 'A'; });
  // Two listeners for the same notice: each one that arrives adds "n2", in the order in which they
  // were added.
  NetworkBroadcaster::On<ServerNotice_Ntf>().Add([&](auto) { seen += 'n'; });
  NetworkBroadcaster::On<ServerNotice_Ntf>().Add([&](auto) { seen += '2'; });

  app.op.lobby.Push(BannerList_Ans());
  app.op.lobby.Push(Notice(1));
  app.op.lobby.Push(ClientAliveCheck_Ans());  // nobody listens, but it counts
  app.op.lobby.Push(Notice(2));
  app.op.lobby.Push(Notice(3));
  app.op.lobby.Push(BannerList_Ans());
  Strings frames;
  for (int i = 0; i < 4; ++i) {
    app.Step();
    frames.push_back(std::exchange(seen, ""));
  }
  // An answer ends its frame, while notices do not. The first frame takes A, the second takes
  // notice 1 and the unheard answer, the third takes notices 2 and 3 and the last A. Nothing is
  // left for the fourth.
  EXPECT_EQ(frames, (Strings{"A", "n2", "n2n2A", ""}));
}

TEST(Dispatch, ManyNoticesInOrder) {
  NetApp app;
  ASSERT_TRUE(app.ConnectLobby());
  int32_t next = 0;
  bool isAnswered = false;
  NetworkBroadcaster::On<ServerNotice_Ntf>().Add(
      [&](Msg<ServerNotice_Ntf> notice) { ASSERT_EQ(notice->Kind, next++); });
  NetworkBroadcaster::On<BannerList_Ans>().Add([&](auto) {
    // The request goes out after the notices were pushed, so its answer arrives behind them and
    // must find all of them handled.
    EXPECT_EQ(next, 10'000);
    isAnswered = true;
  });
  for (int32_t i = 0; i < 10'000; ++i) app.op.lobby.Push(Notice(i));
  app.lobby.LobbySend(BannerList_Req());
  // Only answers are limited to one a frame. If notices were too, 10'000 of them would not pass
  // within a second.
  EXPECT_TRUE(app.Until([&] { return isAnswered; }, 1));
}

TEST(Dispatch, HeldWhileScenesChange) {
  NetApp app;
  ASSERT_TRUE(app.ConnectLobby());
  Strings seen;
  Record<LobbySocketHandler>(seen);
  NetworkBroadcaster::On<ServerNotice_Ntf>().Add([&](Msg<ServerNotice_Ntf> notice) {
    seen.push_back(std::to_string(notice->Kind));
    // Set by a listener in the middle of a frame. Dispatch has to stop right after this notice,
    // although 2 and 3 have already been sent.
    if (notice->Kind == 1) app.lobby.dontDispatchMsg = true;
  });
  for (int32_t i = 0; i < 4; ++i) app.op.lobby.Push(Notice(i));
  app.Step();
  app.op.lobby.Close();
  app.Run(5);
  EXPECT_EQ(seen, (Strings{"0", "1"}));
  // The state of the connection changes at once, but the event that tells of it is held back like
  // the messages.
  EXPECT_FALSE(app.lobby.IsConnected);

  // A lost connection is told after what arrived before it.
  Managers::Command().InvokeCommand(SceneRootReadyCommnad());
  app.Step(3);
  EXPECT_EQ(seen, (Strings{"0", "1", "2", "3", "disconnected"}));
  EXPECT_FALSE(app.lobby.IsLSSocketActive());
}

TEST(Dispatch, EachFamilyHasItsOwnEvents) {
  NetApp app;
  int answers = 0, notices = 0;
  // Goes through every registered message class; those without an event of their own are skipped.
  // The two totals have to be adapted when classes with events are added or removed.
  for (const MessageNamespace& space : MessageNamespaces())
    for (const MessageClass* message : space.classes)
      if (const DelegateData* data = app.lobby.NetworkBroadcaster().FindDelegateData(message->id))
        ++(data->Type() == DelegateData::NotifyType::ANS ? answers : notices);
  EXPECT_EQ(answers, 339);
  EXPECT_EQ(notices, 206);

  ASSERT_TRUE(app.ConnectGame());
  std::string seen;
  // Two notices with the same short name in different namespaces. Only the listener of the family
  // that was sent may be called.
  NetworkBroadcaster::On<Kavrin::Baccarat::NonAction_Ntf>().Add([&](auto) { seen += "baccarat"; });
  NetworkBroadcaster::On<Kavrin::Taisai::NonAction_Ntf>().Add([&](auto) { seen += "taisai"; });
  app.op.game.Push(Kavrin::Taisai::NonAction_Ntf());
  app.Step();
  EXPECT_EQ(seen, "taisai");
}

// The in-app log viewer shows what comes and goes, but no secrets and no signs of life.
TEST(Dispatch, Dumps) {
  NetApp app;
  Managers::AddReporter();
  ASSERT_TRUE(app.ConnectLobby());
  std::string log;
  app->OnLog.Add([&](LogLevel, const std::string& line) { log += line + "\n"; });
  Login_Req request;
  request.loginInfo.pid = "anna";
  request.authInfo.token = "treasure";
  // Token and device fields must not reach the log, while the player's id may. Both device fields
  // get the same text, so one search covers them.
  request.loginInfo.deviceKey = request.loginInfo.I_UDID = "guest's key";
  app.lobby.LobbySend(request);
  app.Run(4);
  for (const char* part : {"[>SEND<][Lobby]</color> Kavrin::Lobby::Login_Req", "anna", "***",
                           "[>RECV<][Lobby]</color> Kavrin::Lobby::Login_Ans"})
    EXPECT_NE(log.find(part), log.npos) << part << " in\n" << log;
  for (const char* part : {"treasure", "guest's key", "AliveCheck"})
    EXPECT_EQ(log.find(part), log.npos) << part;
}

// --- request and answer -------------------------------------------------------------------------

TEST(Requests, AnsweredByRuleOrReported) {
  NetApp app;
  ASSERT_TRUE(app.ConnectLobby());
  Login_Req request;
  request.loginInfo.pid = "anna";
  // The account is set up before the login, so the 77 coins in the answer show that the operator
  // looked up this player.
  app.op.Player("anna").account.coin = 77;
  int64_t coins = 0;
  NetworkBroadcaster::On<Login_Ans>().Add([&](auto a) { coins = a->userInfo_client.coin; });
  std::string login, banner;
  Forget(Outcome(NetworkHelper::SendToLobbyServer(request), login));
  Forget(Outcome(NetworkHelper::SendToLobbyServer<BannerList_Ans>(BannerList_Req()), banner));
  EXPECT_TRUE(app.Until([&] { return !login.empty() && !banner.empty(); }, 0.2));
  EXPECT_EQ(login + ", " + banner, "answer 0, answer 0");
  EXPECT_EQ(coins, 77);
  // An answer sent as if it were a request. The operator has to report the missing rule, so that
  // it is not mistaken for a slow server.
  app.lobby.LobbySend(BannerList_Ans());  // no rule will ever be written for this one
  EXPECT_TRUE(
      app.Until([&] { return app.TookError("no rule for Kavrin::Lobby::BannerList_Ans"); }));
}

TEST(Requests, LateWrongOrNoAnswer) {
  NetApp app;
  ASSERT_TRUE(app.ConnectLobby());
  // Returns how long the call took in whole real seconds; 0 means that it ended at once. The
  // outcome is cleared first, because an empty string marks a call that is still waiting.
  auto ask = [&](std::string& outcome) {
    outcome.clear();
    Forget(Outcome(NetworkHelper::SendToLobbyServer(BannerList_Req()), outcome));
    double start = Clock::Real();
    app.Until([&] { return !outcome.empty(); });
    return std::lround(Clock::Real() - start);
  };
  std::string outcome;

  BannerList_Ans refusal;
  refusal.errorCode = 5;
  app.op.Answer(refusal);
  EXPECT_EQ(ask(outcome), 0);
  EXPECT_EQ(outcome, "answer 5");

  // The first message is an answer too, but not of the awaited type, so it must not end the call.
  // The right one comes five seconds later.
  app.op.On<BannerList_Req>([](practice::Session& client, const BannerList_Req&) {
    client.Send(ClientAliveCheck_Ans());
    client.SendLater(5, std::make_shared<BannerList_Ans>());
  });
  EXPECT_EQ(ask(outcome), 5);
  EXPECT_EQ(outcome, "answer 0");

  app.op.Ignore<BannerList_Req>();
  EXPECT_EQ(ask(outcome), 15);
  EXPECT_EQ(outcome, "timeout");
  // A call that has timed out must also take its listener off the event.
  EXPECT_TRUE(NetworkBroadcaster::On<BannerList_Ans>().Empty());

  // In a tunnel. Behind it the answer comes later than the news that the server has the request.
  app.op.On<BannerList_Req>([&](practice::Session& client, const BannerList_Req&) {
    // Nothing passes for 20 seconds, which is longer than the usual 15. The call must not give up
    // while the request has not got through, and so it still receives the answer after 25.
    app.stuckPorts = {app.op.lobby.Port()};
    app.lobby.After(20, [&] { app.stuckPorts.clear(); });
    client.SendLater(25, std::make_shared<BannerList_Ans>());
  });
  EXPECT_EQ(ask(outcome), 25);
  EXPECT_EQ(outcome, "answer 0");
  // Before the login this extension does not apply, and the same tunnel ends in a timeout after 15
  // seconds.
  app.lobby.joinLobbyType = NetworkController_Lobby::JoinLobbyType::None;
  EXPECT_EQ(ask(outcome), 15) << "a login doesn't wait for it";

  app.op.On<BannerList_Req>(
      [](practice::Session& client, const BannerList_Req&) { client.Close(); });
  EXPECT_EQ(ask(outcome), 0);
  EXPECT_EQ(outcome, "cancelled");
  // With no connection the call is cancelled immediately and does not wait for its timeout.
  EXPECT_EQ(ask(outcome), 0) << "without a connection";
  EXPECT_EQ(outcome, "cancelled");
}

// An answer carries nothing that tells its request, so the first one serves all who wait. One that
// comes with the end of the connection counts.
TEST(Requests, OneAnswerForAllWhoWait) {
  NetApp app;
  ASSERT_TRUE(app.ConnectLobby());
  // The connection closes right behind the first answer. Both calls must still get that answer and
  // not be cancelled.
  app.op.On<BannerList_Req>([](practice::Session& client, const BannerList_Req&) {
    client.Send(BannerList_Ans());
    client.Close();
  });
  std::string first, second;
  Forget(Outcome(NetworkHelper::SendToLobbyServer(BannerList_Req()), first));
  Forget(Outcome(NetworkHelper::SendToLobbyServer(BannerList_Req()), second));
  app.Run(1);
  EXPECT_EQ(first + ", " + second, "answer 0, answer 0");

  // Also if another answer is taken before it, or the scene is changing.
  app.op.On<BannerList_Req>([](practice::Session& client, const BannerList_Req&) {
    // One frame takes only one answer. The awaited one is therefore still queued after the other
    // was handled, when the end of the connection may already be known.
    client.Send(ClientAliveCheck_Ans());
    client.Send(BannerList_Ans());
    client.Close();
  });
  for (bool isHeld : {false, true}) {
    ASSERT_TRUE(app.ConnectLobby());
    std::string late;
    Forget(Outcome(NetworkHelper::SendToLobbyServer(BannerList_Req()), late));
    // Holds the answer back for a second, during which the connection ends. Once dispatch is free
    // again, the answer must arrive as if nothing had happened.
    app.lobby.dontDispatchMsg = isHeld;
    app.Run(1);
    app.lobby.dontDispatchMsg = false;
    app.Run(1);
    EXPECT_EQ(late, "answer 0") << isHeld;
  }
}

// --- the life of a connection -------------------------------------------------------------------

TEST(LobbyConnection, AttemptsThatFail) {
  NetApp app;
  Strings seen;
  Record<LobbySocketHandler>(seen);

  // A server whose queue is full does not answer at all.
  RawPeer full;
  // With a queue of length 0, the first peer takes the only place, and the attempt below is left
  // without a reply.
  int32_t port = full.Listen(0);
  RawPeer first;
  first.Connect(port);
  app.lobby.LSIP = "127.0.0.1";
  app.lobby.LSPort = port;
  app.lobby.LSConnect();
  EXPECT_FALSE(app.Until([&] { return app.lobby.IsLSConnected(); }, 10));

  app.lobby.LSAddress = "no-such-host.invalid";
  app.lobby.LSConnect();
  EXPECT_FALSE(app.Until([&] { return app.lobby.IsLSConnected(); }, 1));
  // Neither the hanging attempt nor the unknown host has raised an event so far.
  EXPECT_EQ(seen, Strings());

  app.lobby.LSAddress = "localhost";
  // Nobody listens on this port, so the system refuses at once. This is the one attempt that
  // reports "failed".
  app.lobby.LSPort = 1;
  app.lobby.LSConnect();
  app.Step(2);
  EXPECT_EQ(seen, Strings{"failed"});
  EXPECT_FALSE(app.lobby.IsLSSocketActive());

  EXPECT_TRUE(app.ConnectLobby());
}

// What an old connection reports does not disturb the new one.
TEST(LobbyConnection, ConnectingAnew) {
  NetApp app;
  Strings seen;
  Record<LobbySocketHandler>(seen);
  for (int i = 0; i < 20; ++i) {
    ASSERT_TRUE(app.ConnectLobby());
    if (i % 3 == 0) app.lobby.dontDispatchMsg = true;  // the report of the loss has to wait
    app.op.lobby.Close();
    // Lets either no frame or one pass between the loss and the next connection, so the old report
    // may be noticed before or after the new start.
    app.Step(i % 2);
  }
  app.lobby.dontDispatchMsg = false;
  ASSERT_TRUE(app.ConnectLobby());
  app.Run(1);
  EXPECT_TRUE(app.lobby.IsLSConnected());
  // Twenty lost connections, and not one report may come through once dispatch is free again.
  EXPECT_EQ(seen, Strings());
}

TEST(LobbyConnection, SilenceAfterLogin) {
  NetApp app;
  ASSERT_TRUE(app.ConnectLobby());
  app.lobby.joinLobbyType = NetworkController_Lobby::JoinLobbyType::JoinLobby;
  Strings seen;
  Record<LobbySocketHandler>(seen);
  app.op.Ignore<ClientAliveCheck_Req>();
  // Silence beyond the limit of 60 seconds does no harm yet, because no login has been answered.
  app.Run(70);
  EXPECT_TRUE(app.lobby.IsLSConnected());

  std::string login;
  Forget(Outcome(NetworkHelper::SendToLobbyServer(Login_Req()), login));
  app.Run(59);
  EXPECT_EQ(login, "answer 0");
  EXPECT_EQ(seen, Strings());
  // Makes 61 seconds since the login, just over the limit. After 59 nothing had been reported.
  app.Run(2);
  ASSERT_EQ(seen.size(), 1u);
  EXPECT_TRUE(seen[0].starts_with("error: NetworkController_Lobby AliveCheck Timeout : 60"));
  EXPECT_FALSE(app.lobby.IsLSSocketActive());
  EXPECT_TRUE(app.TookError("AliveCheck Timeout"));
}

// Counts how often the player is sent out of the room, without carrying it out.
class TestRoomHandler : public SceneCommonMsgHandler {
  COMPONENT(TestRoomHandler, SceneCommonMsgHandler)
 public:
  int left = 0;
  void UserOutRoomProcess() override { ++left; }
};
FIELDS(TestRoomHandler)

class TestGameEntry : public GameEntry {
  COMPONENT(TestGameEntry, GameEntry)
 public:
  // Takes down what the game connection asks of the entry: to go in after connecting, or to handle
  // an error with its code.
  Strings calls;
  Routine CorConnectSuccess_QuickStart() override {
    calls.push_back("enter");
    co_return;
  }
  void GameServerConnectError(int errorCode) override {
    calls.push_back("error " + std::to_string(errorCode));
  }
  void DeleteAllProc() override {}
  std::string CurrentProcName() override { return ""; }
};
FIELDS(TestGameEntry)

TEST(GameConnection, EntryAndEnds) {
  NetApp app;
  auto entry = app.game.object->AddComponent<TestGameEntry>();
  auto handler = app.game.object->AddComponent<TestRoomHandler>();
  app.game.Connect_Game = entry;
  app.game.NetworkHandler_Game = handler;
  Strings seen;
  Record<GameSocketHandler>(seen);
  using Join = NetworkController_Game::JoinGameType;

  ASSERT_TRUE(app.ConnectGame());
  app.Step();
  EXPECT_EQ(app.game.joinGameType, Join::Connect);
  // Taking the record out with exchange empties it, so each stage is compared on its own.
  EXPECT_EQ(std::exchange(entry->calls, {}), Strings{"enter"});
  app.op.game.Close();
  app.Step(2);
  EXPECT_EQ(std::exchange(seen, {}), (Strings{"connected", "disconnected"}));
  EXPECT_FALSE(app.game.IsGSSocketActive());

  // A player who is leaving is not told of it.
  for (Join leaving : {Join::Request_OutRoom, Join::Accept_OutRoom}) {
    ASSERT_TRUE(app.ConnectGame());
    app.Step();
    app.game.SetJoinGameType(leaving);
    app.op.game.Close();
    app.Step(2);
    EXPECT_EQ(std::exchange(seen, {}), Strings{"connected"});
    // Nobody cleans up here: neither the event nor the state of the socket changes, as the
    // player's own leaving is already under way.
    EXPECT_TRUE(app.game.IsGSSocketActive());
    EXPECT_EQ(app.game.joinGameType, leaving);
  }
  // After leaving was accepted, a late switch back to the table is ignored. Only a new connection
  // starts the states afresh.
  app.game.SetJoinGameType(Join::GameRoom);
  EXPECT_EQ(app.game.joinGameType, Join::Accept_OutRoom);

  // Broken instead of closed: told to who sits at a table; all others go to the lobby.
  for (Join state : {Join::GameRoom, Join::Connect, Join::Request_OutRoom}) {
    SCOPED_TRACE(EnumName(state));
    // A bare peer takes the operator's place, because it can break the connection with a reset and
    // not just close it.
    RawPeer server;
    app.game.GSPort = server.Listen();
    app.game.GSConnect();
    app.Step(2);
    // Set only after connecting, which brings its own state. Before that, the change to GameRoom
    // would be ignored, as seen above.
    app.game.SetJoinGameType(state);
    server.Accept();
    server.Reset();
    app.Step(2);
    // A seated player gets the event and stays. In the other two states there is no event, and the
    // handler sends the player out once.
    const bool isSeated = state == Join::GameRoom;
    EXPECT_EQ(std::exchange(seen, {}),
              isSeated ? Strings({"connected", "disconnected"}) : Strings{"connected"});
    EXPECT_EQ(std::exchange(handler->left, 0), isSeated ? 0 : 1);
  }

  entry->calls.clear();
  app.game.GSPort = 1;
  app.game.GSConnect();
  app.Step(2);
  // A refused attempt goes to the entry with the system's error code, and the socket events stay
  // silent.
  EXPECT_EQ(entry->calls, Strings{"error 9"});
  EXPECT_EQ(seen, Strings());
}

// Every three real seconds, whatever the game's time does, and from one routine however often the
// player enters a game.
TEST(GameConnection, SignsOfLife) {
  NetApp app;
  for (int i = 0; i < 5; ++i) {
    ASSERT_TRUE(app.ConnectGame());
    app.Step(2);
  }
  app.Run(4);
  // Removes the signs sent while connecting and in the first seconds, so that the count starts
  // from nothing.
  while (app.op.Take<Kavrin::GameAliveCheck_Req>()) {
  }
  // Stops the game's time. A routine that waited by it would send nothing from here on.
  Clock::SetScale(0);
  app.Run(30);
  int count = 0;
  while (app.op.Take<Kavrin::GameAliveCheck_Req>()) ++count;
  // 30 seconds at one sign every three make 10, give or take one at the edges. Had each of the
  // five entries left its own routine running, there would be about 50.
  EXPECT_NEAR(count, 10, 1);
}

TEST(GameConnection, TellsWhatWaits) {
  NetApp app;
  ASSERT_TRUE(app.ConnectGame());
  app.Step();
  app.game.dontDispatchMsg = true;
  app.op.game.Push(Kavrin::Taisai::NonAction_Ntf());
  // The message has been sent, but only a frame moves it from the socket to the waiting list.
  EXPECT_FALSE(app.game.HasMsg());
  app.Step();
  EXPECT_TRUE(app.game.HasMsg());
  // Part of the name is enough for a match, here the family together with the class.
  EXPECT_TRUE(app.game.HasInList("Taisai::NonAction_Ntf"));
  EXPECT_FALSE(app.game.HasInList("Baccarat"));
}

// --- the practice operator ----------------------------------------------------------------------

TEST(Operator, OneSlowReaderKeepsNobodyWaiting) {
  NetApp app;
  RawPeer slow;
  // Joins the lobby as another client and reads nothing until the end, so the notices for it pile
  // up.
  slow.Connect(app.op.lobby.Port());
  ASSERT_TRUE(app.ConnectLobby());
  ServerNotice_Ntf large = Notice(1);
  large.strChat.key.assign(100'000, 'x');
  constexpr int count = 200;
  for (int i = 0; i < count; ++i) app.op.lobby.Push(large);

  std::string outcome;
  Forget(Outcome(NetworkHelper::SendToLobbyServer(BannerList_Req()), outcome));
  // The answer follows 20 MB of notices, which a busy system delivers late. The slow peer has read
  // nothing by then, so a server that waited for it would never answer.
  app.Until([&] { return !outcome.empty(); }, 10);
  EXPECT_EQ(outcome, "answer 0");

  // The slow peer has to receive each of the 200 packets in full at last: the server may neither
  // wait for it nor drop what it has not read.
  size_t expected = Packet(large).size() * count, received = 0;
  app.Until([&] { return (received += slow.Receive(100'000).size()) == expected; }, 60);
  EXPECT_EQ(received, expected);
}

}  // namespace
}  // namespace client
