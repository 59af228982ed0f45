// Ways out of a game that random play has found to end badly.
#include "app/base/event.h"
#include "app/base/proc_script.h"
#include "app/navigation/locator.h"
#include "app/navigation/login_scene_param.h"
#include "app/navigation/scene_navigator.h"
#include "app/popups/popup.h"
#include "features/profile/sign_out.h"
#include "net/network_controller_lobby.h"
#include "net/network_helper.h"
#include "practice/ledger.h"
#include "practice/missions/activity.h"
#include "practice/shop/shop.h"
#include "practice/slots/slot_dealer.h"
#include "practice/slots/slot_endpoint.h"
#include "protocol/Kavrin/Baccarat/BaccaratAnimationEnd_Req.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/ClientAliveCheck_Ans.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"
#include "protocol/Kavrin/Lobby/MyMoney_Req.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Req.h"
#include "protocol/Kavrin/MovingRoom_Req.h"
#include "protocol/Kavrin/SelectCard_Req.h"
#include "slots/framework/keno/keno_ui.h"
#include "slots/host/slot_game_process.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/holdem/holdem_scene_root.h"
#include "tables/table_app.h"

namespace client {
namespace {

using Kavrin::ReconnectGameServer_Req;
using Kavrin::Lobby::MyMoney_Req;
using Kavrin::Lobby::Slot_S2_Req;

// Gives false where an item is missing, unusable or answers its press with a non-empty text, so
// the callers can poll with it or ignore the result. The order of the conditions matters: Press is
// reached only for an item that was found and is usable.
bool TryPress(std::string_view name) {
  std::optional<ScreenItem> item = ScreenText::Reach(name);
  return item && item->usable && item->Press().empty();
}

struct Mishap : testing::Test, TableApp {
  Mishap() {
    practice::SlotEndpoint::Current();
    app.SetLocale("en");
    app.Run(10);
  }
  // The lines run in the order given, each finished before the next starts, so a line may rely on
  // what the one before it brought to the screen.
  void Do(std::initializer_list<std::string> lines) {
    for (const std::string& line : lines) app.Do(line);
  }
  // The first press downloads the machine, the ten seconds leave time for that, and the second
  // press opens it. Both presses are unconditional, so this suits the first visit in a test; later
  // visits press the poster once.
  void OpenMachine(const std::string& poster) {
    Do({"press " + poster, "wait 10", "press " + poster, "expect Spin within 60", "wait 20"});
  }
  // Puts the former reachability back without running the app afterwards. On return the network is
  // there again, but the client has not had a frame to notice it, so a caller can still change the
  // server's state before the reconnection starts.
  void LoseNetwork(double seconds) {
    Reachability before = std::exchange(Device::Current().reachability, Reachability::NotReachable);
    app.Run(seconds);
    Device::Current().reachability = before;
  }
};

TEST_F(Mishap, TheLostConnectionIsToldAgainWhenItsPopupWasSweptAway) {
  Do({"drop lobby", "expect connection to the server was lost"});
  // Removes the notice without its OK having been pressed. The script then demands both that it
  // goes and that it comes back.
  Managers::Popup().CloseAllPopup();
  Do({"gone was lost", "expect was lost", "press OK", "expect Connect again", "wait 10"});
  EXPECT_TRUE(Managers::Popup().PopupList.empty());
}

TEST_F(Mishap, ANetworkThatReturnsDuringASpinLeadsToTheLobby) {
  for (std::string poster : {"1068", "Five Rungs"}) {
    SCOPED_TRACE(poster);
    OpenMachine(poster);
    Do({"press Spin"});
    LoseNetwork(3);
    ASSERT_TRUE(Reaches("Scene_Lobby"));
    app.Run(10);
    EXPECT_TRUE(LocatorHelper::IsLobby());
    // An empty text means that the balances shown by the client and those kept by the practice
    // server agree.
    EXPECT_EQ(practice::BalanceDifferences(), "");
  }
}

// The machine plays on until the lobby has replaced it: one of these outages ends just before it
// starts a free spin, or pays.
TEST_F(Mishap, AMachineNeitherAsksNorCountsAfterANewLogin) {
  OpenMachine("1040");
  // Eleven outages, from 0.5 to 5.5 seconds, so that the connection returns at different points of
  // the free spins.
  for (double outage = 0.5; outage < 6; outage += 0.5) {
    SCOPED_TRACE(outage);
    Do({"deal free"});
    // Only the last operand counts: the loop ends when Start could be pressed. The result of Spin
    // is dropped because the button may well be unusable in most rounds of the poll.
    ASSERT_TRUE(app.Until([&] { return TryPress("Spin"), app.Run(0.2), TryPress("Start"); }, 120));
    LoseNetwork(outage);
    app.Step(2);
    // Each Take removes one request, so this empties the list of what the machine asked up to now.
    // Without it the check after the return to the lobby would also find requests from before the
    // new login.
    while (op.Take<Slot_S2_Req>()) {
    }
    ASSERT_TRUE(Reaches("Scene_Lobby"));
    EXPECT_FALSE(op.Take<Slot_S2_Req>());
    ASSERT_EQ(practice::BalanceDifferences(), "");
    // The outage cut the game short. Ending it at the dealer lets the next turn begin with a new
    // one.
    practice::SlotDealer::Current().EndGame(Me(), 1040);
    Do({"wait 10", "press 1040", "expect Spin within 60", "wait 5"});
  }
}

TEST_F(Mishap, NothingIsAskedOnANewConnectionBeforeItsLogin) {
  // The delay stretches the time between the new connection and the end of its login, in which a
  // request could slip through.
  op.latency = 0.3;
  // Takes the place of the usual answer. A session whose login is not complete does not belong to
  // the player yet, so a request that came too early fails the comparison.
  op.On<MyMoney_Req>([&](practice::Session& client, const MyMoney_Req&) {
    EXPECT_EQ(client.player, &Me());
    client.Send(MyMoney_Req::Answer());
  });
  LoseNetwork(1);
  int answered = 0, cancelled = 0;
  // Counts how each request ends. Only a cancellation is caught, so a request that neither returns
  // nor is cancelled leaves the sum below 30.
  auto ask = [&]() -> Routine {
    try {
      co_await NetworkHelper::SendToLobbyServer(MyMoney_Req());
      ++answered;
    } catch (const CancelledError&) {
      ++cancelled;
    }
  };
  // Thirty requests, 0.1 seconds apart, cover about three seconds from the moment the network is
  // back. Forget lets them overlap: with a latency of 0.3 several are under way at once.
  for (int i = 0; i < 30; ++i, app.Run(0.1)) Forget(ask());
  app.Run(1);
  // If all requests were cancelled, the sum below would still be right; this makes sure that the
  // connection did come back and was used.
  EXPECT_GT(answered, 0);
  EXPECT_EQ(answered + cancelled, 30) << "nobody waits for a request that was never sent";
}

TEST_F(Mishap, AnOlderMachineDoesNotResendItsStepWithoutAConnection) {
  OpenMachine("Triple Deck");
  op.latency = 1;
  // The 60 seconds after the loss give the machine ample time to try again and to report a missing
  // answer.
  Do({"deal respin", "press Spin", "wait 1.2", "drop lobby", "expect was lost", "wait 60"});
  EXPECT_FALSE(app.TookError("Slot_Step_Ans has not come"));
}

TEST_F(Mishap, NothingIsAskedOfATableBeforeTheReEntry) {
  ASSERT_TRUE(Enter({.gameCode = GAME_CODE_POKER}));
  // Widens the gap between the connection to the game server and the re-entry, which the condition
  // below has to catch.
  op.latency = 0.5;
  LoseNetwork(1);
  // The connection is up but the join is still at its first stage, so the server does not yet
  // count the player as back at his table.
  ASSERT_TRUE(app.Until([] {
    NetworkController_Game& game = Managers::GameNetwork();
    return game.joinGameType == NetworkController_Game::JoinGameType::Connect &&
           game.IsGSConnected();
  }));
  Managers::GameNetwork().GameSend(Kavrin::SelectCard_Req());  // the old cards are still on show
  EXPECT_TRUE(ReachesTable());
  app.Run(1);
  // The second that has passed is longer than the latency of 0.5, so a request that had been sent
  // would have arrived by now.
  EXPECT_FALSE(op.Take<Kavrin::SelectCard_Req>());
}

TEST_F(Mishap, AMachinesPopupEndsWithTheMachine) {
  OpenMachine("1058");
  // Each turn leaves one frame later after the win popup has appeared, from 0 to 11 frames.
  for (int frames = 0; frames < 12; ++frames) {  // through the time between two of its balls
    SCOPED_TRACE(frames);
    // The result is ignored: the turn goes on whether or not the button can be pressed.
    TryPress("Quick pick");
    Do({"wait 5", "deal bigWin", "press Spin"});
    ASSERT_TRUE(app.Until([] { return !!World::Current().FindComponent<slots::KenoWinPopup>(); }));
    app.Step(frames);
    // Loads the lobby directly instead of asking the machine to leave, so the scene goes while the
    // popup is still at work.
    Managers::Scene().LoadScene("Scene_Lobby");
    ASSERT_TRUE(Reaches("Scene_Lobby"));
    Do({"wait 10", "press 1058", "expect Spin within 60", "wait 5"});
  }
}

TEST_F(Mishap, LeavingAMachineBeforeItHasPaidKeepsTheWin) {
  OpenMachine("1068");
  Do({"deal win", "press Spin", "wait 0.5"});
  // Makes sure that the win is booked at the server and not yet counted by the client. Without
  // this difference the check at the end would prove nothing.
  ASSERT_NE(practice::BalanceDifferences(), "");
  SlotGameProcess::Instance().Request_SlotLeaveRoom();
  ASSERT_TRUE(Reaches("Scene_Lobby"));
  EXPECT_EQ(practice::BalanceDifferences(), "");
}

TEST_F(Mishap, AMachinesFractionOfAChipReachesTheAccount) {
  // Stays registered for the whole test, so it sees each change of the coins that is announced on
  // the way into and out of both machines.
  Managers::Event().AddEventListener(
      EventName::REFRESH_COIN, Managers::Event().object, [](const EventParam* change) {
        EXPECT_GE(change->As<RefreshCoinEventParam>().curValue, 1000) << "a fraction, not chips";
      });
  for (std::string poster : {"1068", "Five Rungs"}) {
    SCOPED_TRACE(poster);
    // Changed only in the server's account. The client has to learn of it during the visit, which
    // the comparison after the return shows.
    Me().account.coinFloat += 160;
    OpenMachine(poster);
    SlotGameProcess::Instance().Request_SlotLeaveRoom();
    ASSERT_TRUE(Reaches("Scene_Lobby"));
    EXPECT_EQ(practice::BalanceDifferences(), "");
    app.Run(10);
  }
}

TEST_F(Mishap, AnInsurancePaidOnArrivalAfterALoginReachesTheAccount) {
  Do({"drop lobby", "expect was lost", "press OK", "expect Connect again", "wait 5"});
  // Set while the player waits at the login screen, so the client can get the new values only
  // through the next login. Starting from 0, the insurance must bring the balance to exactly
  // 5,000,000.
  Me().account.money = 0;
  practice::Shop::Current().Of(Me()).insuredMoney = 5'000'000;
  app.Press("Connect again");
  ASSERT_TRUE(Reaches("Scene_Lobby"));
  app.Run(5);
  EXPECT_EQ(MyInfo::Instance().Money(), 5'000'000);
}

// The caller has given up after 15 seconds.
TEST_F(Mishap, AnAnswerThatComesTooLateStillChangesTheBalances) {
  practice::GrantMissionChange(Me(), true);
  practice::MissionsOf(Me(), true).day.remainRefreshCount = 0;  // the next one costs crystals
  for (auto [screen, request] : {std::pair{"press Lottery", "press Get it free"},
                                 {"press Storage box", "press Receive"},
                                 {"press Storage box", "press Receive all"},
                                 {"press Missions", "press OK"}}) {
    SCOPED_TRACE(request);
    Do({screen, "wait 1"});
    // The conversion to std::string makes this a comparison of texts; two plain literals would be
    // compared by address.
    if (screen == std::string("press Missions")) Do({"press Change", "wait 1"});
    // One second more than the caller waits, so the request has timed out by the time its answer
    // arrives.
    op.latency = 16;
    Do({request});
    // A difference appears as soon as the server has booked the change. Half a second later the
    // client must have taken it over from the late answer.
    ASSERT_TRUE(app.Until([] { return !practice::BalanceDifferences().empty(); }));
    app.Run(0.5);
    EXPECT_EQ(practice::BalanceDifferences(), "");
    // Shows that the answer was really late; otherwise the balances would have been corrected in
    // the ordinary way.
    EXPECT_TRUE(app.TookError("timed out"));
    // The next turn opens its screen without the delay, and the popups left by this one must not
    // cover it.
    op.latency = 0;
    Managers::Popup().CloseAllPopup();
    app.Run(20);
  }
}

TEST_F(Mishap, APlayerWhoComesBackToHisTableCountsAsBeingThere) {
  ASSERT_TRUE(Enter({.gameCode = GAME_CODE_TAISAI}));
  ASSERT_TRUE(LosesNetworkAndComesBack(1));
  EXPECT_TRUE(LocatorHelper::IsInGame());
}

TEST_F(Mishap, APlayerWhoLostHisSeatDuringAnOutageCountsAsBeingInTheLobby) {
  ASSERT_TRUE(Enter({.gameCode = GAME_CODE_TAISAI}));
  // The app does not run between the end of the outage and the loop below, so the seat is gone
  // before the client can ask for it again.
  LoseNetwork(1);
  std::shared_ptr<practice::Table> table = Table();
  for (const practice::GuestPtr& guest : table->Players())
    if (!guest->IsComputer()) table->SendAway(*guest, practice::Table::kAsked);
  ASSERT_TRUE(Reaches("Scene_Lobby"));
  EXPECT_TRUE(LocatorHelper::IsLobby());
  // He is expected at the list of channels, not merely in the lobby scene.
  EXPECT_TRUE(LocatorHelper::IsChannelLobby());
}

TEST_F(Mishap, APopupClosedJustBeforeTheReturnToBlackjackLeavesNoDimLayer) {
  ASSERT_TRUE(Enter({.gameCode = GAME_CODE_BLACKJACK}));
  Managers::Popup().CreateMsgOneBtnPopup("Notice", "Something");
  app.Run(1);
  // Replaces the usual handling of the re-entry in order to close the popup just before it. The
  // handler must then call ReEnter itself, or the player would never get back to the table.
  op.On<ReconnectGameServer_Req>([&](practice::Session& client, const auto& request) {
    Managers::Popup().CloseAllPopup();
    tables.ReEnter(client, request.reconnectInfo.pid, request.reconnectInfo.token, request);
  });
  // A change to another kind of network, with no time offline, is enough to make the client
  // reconnect.
  Device::Current().reachability = Reachability::ReachableViaCarrier;
  ASSERT_TRUE(op.WaitFor<ReconnectGameServer_Req>() && ReachesTable());
  app.Run(2);
  // The press is itself the check: a dim layer left behind would cover the button.
  app.Press("Menu");
}

TEST_F(Mishap, ARefusedMoveToAnotherRoomEndsInTheLobby) {
  ASSERT_TRUE(Enter({.gameCode = GAME_CODE_BADUKI}));
  Kavrin::Lobby::Lobby_QuickStart_Ans refusal;
  refusal.errorCode = static_cast<int>(Kavrin::ErrorCode::ErrorCode_NotEnoughMoney);
  // Must be prepared before the press, so that the request for another room meets the refusal.
  op.Answer(refusal);
  Do({"press Move room"});
  ASSERT_TRUE(app.Until([&] { return app.TookError("NotEnoughMoney"); }, 300));
  app.Run(0.5);
  Managers::Popup().CloseAllPopup();
  EXPECT_TRUE(Reaches("Scene_Lobby"));
}

TEST_F(Mishap, AChannelOfTheGameHeHasJustLeftLeadsNowhere) {
  using enum CARD_GAME_CHANNEL_MODE;
  struct Case {
    int from, to;
    CARD_GAME_CHANNEL_MODE side;
  };
  for (auto [from, to, side] : {Case{GAME_CODE_TAISAI, GAME_CODE_POKER, POKERCHIP},
                                Case{GAME_CODE_POKER, GAME_CODE_BLACKJACK, POKERCHIP},
                                Case{GAME_CODE_BADUKI, GAME_CODE_NEWPOKER, FYXCOIN}}) {
    SCOPED_TRACE(from);
    // Forget starts the move without waiting for it; the five seconds let the first list settle
    // before the second link is followed.
    Forget(QuickMenuLinkTasks::MoveLobbyTask({.GameCode = from, .ChannelMode = side}));
    app.Run(5);
    Forget(QuickMenuLinkTasks::MoveLobbyTask({.GameCode = to, .ChannelMode = side}));
    // The location changes before the old list has faded, so waiting for it gives the moment at
    // which both games are involved.
    ASSERT_TRUE(app.Until([&] { return LocatorHelper::GetLocationGameCode() == to; }));
    app.Run(0.1);
    app.Press("Pro from");  // the old list is still fading
    app.Run(5);
    ASSERT_TRUE(LocatorHelper::IsChannelLobby());
    EXPECT_TRUE(Managers::Popup().PopupList.empty());
  }
}

TEST_F(Mishap, WhoSignsOutOnTheWayToAMachineStaysAtTheLogin) {
  Do({"press Slots", "wait 3", "press 1068", "wait 10"});  // it is installed
  // Signs out at moments 0.12 seconds apart over the three seconds after the link is set, to meet
  // the different stages of the way to the machine.
  for (double moment = 0; moment < 3; moment += 0.12) {
    SCOPED_TRACE(moment);
    Do({"press Poker-chip games", "wait 3"});
    Managers::QuickMenu().SetQuickLinkData(
        QuickMenuLinkMgr::MoveInGame{.GameCode = GAME_CODE_SLOT,
                                     .ChannelMode = CARD_GAME_CHANNEL_MODE::POKERCHIP,
                                     .SlotID = 1068});
    app.Run(moment);
    GoToLoginScene();
    app.Run(10);
    ASSERT_TRUE(Scenes::Current().IsLoaded("Scene_Login"));
    EXPECT_TRUE(Managers::Popup().PopupList.empty());
    Do({"press Connect again"});
    ASSERT_TRUE(Reaches("Scene_Lobby"));
    app.Run(10);
  }
}

TEST_F(Mishap, NoTableIsEnteredWhileALinkWaitsForTheServer) {
  Do({"press Poker-chip games", "wait 3", "press Baccarat Classic", "wait 5"});
  op.latency = 1;
  Managers::QuickMenu().SetQuickLinkData(QuickMenuLinkMgr::MoveLobby{
      .GameCode = GAME_CODE_TAISAI, .ChannelMode = CARD_GAME_CHANNEL_MODE::POKERCHIP});
  // Half of the latency: the link's request is still unanswered when the channel of the old game
  // is pressed.
  app.Run(0.5);
  TryPress("Master from");
  app.Run(10);
  EXPECT_FALSE(Table());
  EXPECT_EQ(LocatorHelper::GetLocationGameCode(), GAME_CODE_TAISAI);
  // The same label now belongs to the list of the new game, and here the press must work.
  app.Press("Master from");
  EXPECT_TRUE(ReachesTable());
}

TEST_F(Mishap, AChannelPressedRightAfterBackLeadsNowhere) {
  Do({"press Poker-chip games", "wait 3", "press Baccarat Classic", "wait 5"});
  app.Press("Back");
  // No time is run between the two presses, so the list that Back closes is still on the screen.
  app.Press("Master from");
  app.Run(5);
  EXPECT_TRUE(LocatorHelper::IsMainLobby());
  EXPECT_FALSE(Table());
}

TEST_F(Mishap, TheRoomsOfAGameDoNotOpenRightAfterBack) {
  op.latency = 0.5;
  struct Case {
    std::string tab, game, rooms;
  };
  for (auto [tab, game, rooms] : {Case{"FyxCoin games", "Seven Poker", "Duel"},
                                  Case{"Poker-chip games", "Baccarat Classic", "Rooms"}}) {
    SCOPED_TRACE(rooms);
    Do({"press " + tab, "wait 5", "press " + game, "wait 5"});
    app.Press("Back");
    app.Press(rooms);
    app.Run(5);
    EXPECT_TRUE(LocatorHelper::IsMainLobby());
    // An assertion because a popup left open would disturb the next case.
    ASSERT_TRUE(Managers::Popup().PopupList.empty());
  }
}

TEST_F(Mishap, BackAfterAChannelOnASlowNetworkDoesNotStopTheEntry) {
  Do({"press Poker-chip games", "wait 3", "press Baccarat Classic", "wait 5"});
  op.latency = 1;
  app.Press("Master from");
  // Tries to go back 30 times within three seconds, which outlasts the latency of 1. Where no Back
  // button can be pressed, the app's own Back is used instead.
  for (int i = 0; i < 30; ++i, app.Run(0.1))
    if (!TryPress("Back")) app.Back();
  EXPECT_TRUE(ReachesTable());
  app.Run(5);
  EXPECT_TRUE(LocatorHelper::IsInGame());
}

TEST_F(Mishap, AConnectionLostDuringTheLoginIsToldAgainWhenItsPopupWasSweptAway) {
  Do({"drop lobby", "expect was lost", "press OK", "expect Connect again", "wait 5"});
  app.Press("Connect again");
  // Waits for the connection only, so that the drop that follows falls into the login.
  ASSERT_TRUE(app.Until([&] { return Managers::LobbyNetwork().IsLSConnected(); }));
  Do({"drop lobby", "expect was lost"});
  Managers::Popup().CloseAllPopup();
  Do({"gone was lost", "expect was lost", "press OK", "expect Connect again", "wait 5",
      "press Connect again"});
  EXPECT_TRUE(Reaches("Scene_Lobby"));
}

// The loss is reported after the last message, and the login's request fails before that.
TEST_F(Mishap, AConnectionLostBehindMessagesDuringTheLoginIsTold) {
  Do({"drop lobby", "expect was lost", "press OK", "expect Connect again", "wait 5"});
  op.latency = 1;
  app.Press("Connect again");
  ASSERT_TRUE(app.Until([&] { return Managers::LobbyNetwork().IsLSConnected(); }));
  // Half of the latency, so the login's request is still waiting when the messages and the loss
  // are queued.
  app.Run(0.5);
  for (int i = 0; i < 3; ++i) op.lobby.Push(Kavrin::Lobby::ClientAliveCheck_Ans());  // one a frame
  Do({"drop lobby", "expect was lost", "press OK", "expect Connect again"});
}

TEST_F(Mishap, ANetworkThatReturnsAfterSigningOutStartsNoLogin) {
  Forget(SignOutOfPlatform());
  app.Run(1);
  // Signing out alone is not the whole way: the connection is closed and the login scene opened
  // here before the outage begins.
  Managers::LobbyNetwork().Disconnect();
  GoToLoginScene();
  LoseNetwork(5);
  app.Run(10);
  EXPECT_FALSE(Managers::LobbyNetwork().IsLSConnected());
  // Logging in by hand must still work after the automatic login has been held back.
  Do({"press guest"});
  EXPECT_TRUE(Reaches("Scene_Lobby"));
}

TEST_F(Mishap, ALoginThatEndsWithItsSceneCountsAsALostConnection) {
  op.latency = 1;
  LoseNetwork(1);
  app.Run(0.5);
  EXPECT_FALSE(TryPress("Five Rungs")) << "nobody can leave the scene meanwhile";
  // Ends the scene in which the login is running, half a second after the network has returned and
  // with a latency of 1.
  Managers::Scene().LoadScene("Scene_Lobby");
  Do({"expect was lost", "press OK", "expect Connect again"});
}

TEST_F(Mishap, WhoseSessionIsEndedAtATableCanPressOK) {
  Do({"press Poker-chip games", "wait 3", "press Baccarat Super Six", "wait 5", "press Master from",
      "expect Bet on Player within 60", "account kicked", "wait 1", "press OK",
      "expect Connect again within 3"});
}

// One of these calls has its loading scene arrive in the frame in which the table is ready.
TEST(SceneChange, AskedForWhileATableLoadsIsNotUndoneByThatTable) {
  TableApp run;
  // Twenty turns in the same app, each calling for the lobby one frame later after the table's
  // scene has loaded.
  for (int frames = 15; frames < 35; ++frames) {
    SCOPED_TRACE(frames);
    // Started before Enter, which runs the app until the table is reached or missed. The number of
    // frames is a parameter rather than a capture: the lambda is a temporary that is gone at the
    // first suspension, while parameters live on in the coroutine.
    Forget([](int frames) -> Routine {
      co_await Until([] { return Scenes::Current().IsLoaded("Scene_Game_Badugi"); });
      while (frames-- > 0) co_await NextFrame();
      Managers::GameNetwork().Disconnect();
      Managers::Locator().Pop();
      Managers::Scene().LoadScene("Scene_Lobby");
    }(frames));
    // The result is ignored because the call for the lobby may come before the entry counts as
    // complete.
    run.Enter({.gameCode = GAME_CODE_BADUKI});
    ASSERT_TRUE(run.IsIn("Scene_Lobby"));
  }
}

// The button may be on the table itself or inside the menu. If the menu needs time to open, this
// gives false and the polling caller tries again.
bool TryMove() {
  auto press = [] { return TryPress("Move room"); };
  return press() || (TryPress("Menu") && press());
}

bool TryLeave() { return TryPress("Leave") || (TryPress("Menu") && TryPress("Leave")); }

// Without the lobby server's confirmation the exit goes on by itself after a minute.
TEST_F(Mishap, AnUnconfirmedExitFromATableDoesNotLeadPastTheLoginScreen) {
  tables.computers = 0;
  ASSERT_TRUE(Enter({.gameCode = GAME_CODE_BADUKI}));
  // The lobby connection is dropped right after the press, so that the confirmation cannot arrive.
  Do({"press Leave", "drop lobby", "expect was lost"});
  ASSERT_TRUE(app.Until([] {
    return Managers::GameNetwork().joinGameType ==
           NetworkController_Game::JoinGameType::Request_OutRoom;
  }));
  // Stays like this to the end of the test, so no reconnection can take part in what follows.
  Device::Current().reachability = Reachability::NotReachable;
  // The waits of 35 and 60 seconds together exceed the minute after which the exit goes on by
  // itself, and by then the login screen is open.
  Do({"wait 35", "press OK", "expect Connect again", "wait 60"});
  EXPECT_TRUE(IsIn("Scene_Login"));
}

TEST_F(Mishap, TheOldBaccaratTableReportsNothingToTheNextOne) {
  ASSERT_TRUE(Enter({.gameCode = GAME_CODE_BACCARAT}));
  // Holding the session keeps its address from being used again for the next one, which the
  // comparison of addresses below depends on.
  std::shared_ptr<practice::Session> old = op.game.Sessions().begin()->second;
  op.On<Kavrin::Baccarat::BaccaratAnimationEnd_Req>(
      [&](practice::Session& client, const auto&) { EXPECT_EQ(&client, old.get()); });
  ASSERT_TRUE(app.Until([&] { return app.Run(0.5), TryMove(); }));
  // Sends a report in each frame until the scene starts to leave; the handler above accepts them
  // from the old session only.
  EXPECT_TRUE(app.Until([] {  // an animation may end in any frame of the move
    Managers::Context().BaccaratScene()->Request_BaccaratAnimationEnd({});
    return Managers::Scene().IsLeavingScene();
  }));
  EXPECT_TRUE(ReachesTable());
}

// One of these moves is granted just before the deal. He then sees the start of a hand whose result
// he is never sent.
TEST_F(Mishap, AMoveAsAHoldemHandStartsReachesTheNextTable) {
  ASSERT_TRUE(Enter({.gameCode = GAME_CODE_HOLDEM}));
  for (int frames = 9; frames <= 12; ++frames) {
    SCOPED_TRACE(frames);
    // Looked up again in each turn, because every move brings a new scene with its own root.
    auto root = World::Current().FindComponent<HoldemSceneRoot>();
    ASSERT_TRUE(app.Until([&] {
      return root->IsLoadCompleteScene && root->MainProc->CurrentProcName() == "Proc_GameWait_Ntf";
    }));
    app.Step(frames);  // the step takes 0.2 s, and the deal follows its report
    Managers::GameNetwork().GameSend(Kavrin::MovingRoom_Req());
    // The handle turns false once the old scene's root is gone, so the check for the next table
    // cannot be met by the old one.
    ASSERT_TRUE(app.Until([&] { return !root; }, 30));
    ASSERT_TRUE(ReachesTable());
  }
}

// The parameter is the game code. The app is not part of the fixture because each delay needs one
// of its own.
struct RoomMove : testing::TestWithParam<int> {};

// The connection breaks while the old table fades, between the scenes, or at the new table. Another
// message replaces the notice, as the question of Leave does when it is pressed in the same frame.
TEST_P(RoomMove, AConnectionLostOnTheWayIsToldEvenIfAMessageReplacesTheNotice) {
  for (double delay : {0.2, 0.7, 1.2}) {
    SCOPED_TRACE(delay);
    TableApp run;
    TestApp& app = run.app;
    app.SetLocale("en");
    ASSERT_TRUE(run.Enter({.gameCode = GetParam()}));
    ASSERT_TRUE(app.Until([&] { return app.Run(0.5), TryMove(); }, 300));
    ASSERT_TRUE(app.Until([] { return Managers::Scene().IsLeavingScene(); }, 300));
    app.Run(delay);
    app.Do("drop game");
    app.Do("expect was lost");
    // Takes the place of the notice before its OK was pressed, so the loss has to be told once
    // more after this message is closed.
    Managers::Popup().CreateMsgOneBtnPopup("Notice", "Something else");
    app.Do("gone was lost");
    app.Do("press OK");
    app.Do("gone Something else");
    // Whether this press succeeds does not matter; the notice must return either way.
    TryMove();
    app.Do("expect was lost");
    app.Do("press OK");
    app.Do("expect Connect again");
    app.Run(5);
    // Having been confirmed, the loss must not be told again at the login screen.
    EXPECT_FALSE(app.Shows("was lost"));
  }
}

struct ReEntry : testing::TestWithParam<int> {};

// A hand ends between the new login, which tells the balance, and the return to the table.
TEST_P(ReEntry, KeepsWhatWasPaidSinceTheLogin) {
  for (bool isForChips : {true, false}) {
    // Leaves out the pairs of game and currency that are not tested: chips for GAME_CODE_NEWPOKER,
    // and the other currency for codes above GAME_CODE_HOLDEM. The second part depends on the
    // numeric order of the codes.
    if (isForChips ? GetParam() == GAME_CODE_NEWPOKER : GetParam() > GAME_CODE_HOLDEM) continue;
    SCOPED_TRACE(isForChips);
    TableApp run;
    run.app.SetLocale("en");
    run.tables.computers = 0;  // no later hand sets the balance right
    ASSERT_TRUE(run.Enter({.gameCode = GetParam(),
                           .roomType = isForChips ? TableApp::RoomType::GAMEROOM_TYPE_GOLD
                                                  : TableApp::RoomType::GAMEROOM_TYPE_COMMON}));
    // Pays 777,000 into the server's account after the login has told the old balance, then
    // carries out the re-entry as usual. The client can learn of the sum only from what follows.
    run.op.On<ReconnectGameServer_Req>([&](practice::Session& client, const auto& request) {
      (isForChips ? run.Me().account.coin : run.Me().account.money) += 777'000;
      run.tables.ReEnter(client, request.reconnectInfo.pid, request.reconnectInfo.token, request);
    });
    ASSERT_TRUE(run.LosesNetworkAndComesBack());
    ASSERT_TRUE(run.app.Until([&] { return run.app.Run(0.5), TryLeave(); }));
    ASSERT_TRUE(run.Reaches("Scene_Lobby"));
    EXPECT_EQ(practice::BalanceDifferences(), "");
  }
}

// The hand that he had asked to be his last ends as he comes back from the login screen.
TEST_P(ReEntry, EndsInTheLobbyIfHeIsSentAwayWhileTheTableLoads) {
  TableApp run;
  run.app.SetLocale("en");
  bool isForChips = GetParam() != GAME_CODE_NEWPOKER;
  ASSERT_TRUE(run.Enter({.gameCode = GetParam(),
                         .roomType = isForChips ? TableApp::RoomType::GAMEROOM_TYPE_GOLD
                                                : TableApp::RoomType::GAMEROOM_TYPE_COMMON}));
  for (std::string line : {"drop lobby", "expect was lost", "press OK", "expect Connect again",
                           "wait 1", "press Connect again"})
    run.app.Do(line);
  // The login screen is being left for the table, so the player loses his seat while its scene is
  // still loading.
  ASSERT_TRUE(run.app.Until([] { return Managers::Scene().IsLeavingScene(); }));
  auto table = run.Table();
  ASSERT_TRUE(table);
  // Finds the player's own guest by comparing the player pointers; the others at the table stay.
  auto guest = std::ranges::find(table->Guests(), &run.Me(), &practice::Guest::player);
  table->SendAway(**guest, practice::Table::kAsked);
  ASSERT_TRUE(run.Reaches("Scene_Lobby"));
  EXPECT_TRUE(LocatorHelper::IsLobby());
  EXPECT_EQ(practice::BalanceDifferences(), "");
}

// Seven games with two tests each make 14 runs. A further game is covered only once its code is
// added here.
INSTANTIATE_TEST_SUITE_P(Tables, ReEntry,
                         testing::Values(GAME_CODE_POKER, GAME_CODE_BADUKI, GAME_CODE_NEWPOKER,
                                         GAME_CODE_HOLDEM, GAME_CODE_BACCARAT, GAME_CODE_BLACKJACK,
                                         GAME_CODE_TAISAI));
// Five games with three delays each make 15 moves.
INSTANTIATE_TEST_SUITE_P(Tables, RoomMove,
                         testing::Values(GAME_CODE_POKER, GAME_CODE_HOLDEM, GAME_CODE_BACCARAT,
                                         GAME_CODE_BLACKJACK, GAME_CODE_TAISAI));

}  // namespace
}  // namespace client
