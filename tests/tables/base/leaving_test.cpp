/*
 * Plays a client against a simulated operator and checks how a player gets away from a game table:
 * by his own wish, by a move to another room, after a lost connection or in front of a server that
 * stays silent. The first tests share a fixture that calls GameRoomExitProcess directly with a
 * move already granted. The later ones mostly seat him through TableApp and then push notices,
 * withhold answers or switch the network. For the money, run.Me().account is the operator's figure
 * and MyInfo the client's, and the two have to agree once he is out. What a test pushes before or
 * after a wait decides which case it covers.
 */
#include "app/base/proc_script.h"
#include "app/data/room_request.h"
#include "app/hub/context_manager.h"
#include "app/hub/data.h"
#include "app/hub/my_info.h"
#include "app/navigation/login_scene_param.h"
#include "app/popups/popup.h"
#include "engine/core/scenes.h"
#include "features/security/popup_over_money.h"
#include "lobby/lobby_app.h"
#include "lobby/scene/popup_end.h"
#include "practice/ledger.h"
#include "protocol/Kavrin/Baccarat/BaccaratLeaveRoom_Req.h"
#include "protocol/Kavrin/Baccarat/BaccaratQuickStart_Req.h"
#include "protocol/Kavrin/BlackJack/BlackJackLeaveRoom_Req.h"
#include "protocol/Kavrin/ChangeRoomMaster_Ntf.h"
#include "protocol/Kavrin/Holdem/HoldemLeaveRoom_Req.h"
#include "protocol/Kavrin/InvitationCard.h"
#include "protocol/Kavrin/Lobby/InsuranceType.h"
#include "protocol/Kavrin/Lobby/Lobby_CasinoQuickStart_Req.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"
#include "protocol/Kavrin/Lobby/Login_Req.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/Lobby/OnUserLobby_Ntf.h"
#include "protocol/Kavrin/MovingRoom_Req.h"
#include "protocol/Kavrin/OutRoom_Req.h"
#include "protocol/Kavrin/OverMoney_InGame_Ntf.h"
#include "protocol/Kavrin/Taisai/TaisaiLeaveRoom_Req.h"
#include "tables/base/game_network_handler.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/table_app.h"

namespace client {
namespace {

using Kavrin::Lobby::Lobby_CasinoQuickStart_Req;
using Kavrin::Lobby::Lobby_QuickStart_Req;
using enum Kavrin::ROOM_REQUEST_TYPE;

// Starts in the poker chip lobby with a game connection open. Both quick start requests stay
// unanswered, so a test can look at their content and moment without a table opening afterwards.
struct LeavingATable : testing::Test {
  LeavingATable() {
    EXPECT_TRUE(app.ConnectGame());
    app.op.Ignore<Lobby_QuickStart_Req>();
    app.op.Ignore<Lobby_CasinoQuickStart_Req>();
    app.GoTo(LOBBY_POKERCHIP);
  }
  // The exit process gets only a game and a player, so the destination has to be stored in
  // AcceptMoveRoomInfo before the call. The player's own PID makes it his departure; another one
  // is disregarded.
  void Leave(const MoveRoomData& move) {
    Managers::Data().GameRoom().AcceptMoveRoomInfo = move;
    GameNetworkHandler::Current().GameRoomExitProcess(move.GameCode, MyInfo::Instance().PID());
  }
  LobbyApp app;
};

// The move itself carries no baccarat mode. It has to come from the channel location pushed here,
// so Classic turns into baccaratClassicMode 1 in the request.
TEST_F(LeavingATable, AMoveWaitsForTheLobbyAndKeepsTheModeOfBaccarat) {
  Managers::Locator().Push(std::make_shared<Location_Lobby_Channel_Baccarat>(
      Kavrin::Baccarat::BaccaratCustomMode::Classic));
  Leave({true, GAME_CODE_BACCARAT, 3, {}, ROOM_REQUEST_TYPE_CREATEROOM});
  // Nothing may be asked for before the lobby confirms with OnUserLobby_Ntf that it has the player
  // back.
  EXPECT_FALSE(app.op.WaitFor<Lobby_CasinoQuickStart_Req>(5));
  app.op.lobby.Push(Kavrin::Lobby::OnUserLobby_Ntf());
  auto request = app.op.WaitFor<Lobby_CasinoQuickStart_Req>(1);
  ASSERT_TRUE(request);
  EXPECT_EQ(request->channelNo, 3);
  EXPECT_EQ(request->requestType, ROOM_REQUEST_TYPE_CREATEROOM);
  EXPECT_EQ(request->baccaratClassicMode, 1);
  // The old connection is closed and the move used up by now, so a later departure can't follow it
  // a second time.
  EXPECT_FALSE(app.game.IsGSConnected());
  EXPECT_FALSE(Managers::Data().GameRoom().AcceptMoveRoomInfo);
}

// Without the lobby's notice the request goes out by itself: not within the first 59 seconds, but
// within the next 2, so at about 60. Holdem uses Lobby_QuickStart_Req, not the casino request that
// baccarat sends.
TEST_F(LeavingATable, ASilentLobbyIsWaitedForAMinute) {
  auto gold = Kavrin::GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD;
  Leave({true, GAME_CODE_HOLDEM, 102, gold, ROOM_REQUEST_TYPE_QUICKSTART});
  EXPECT_FALSE(app.op.WaitFor<Lobby_QuickStart_Req>(59));
  auto request = app.op.WaitFor<Lobby_QuickStart_Req>(2);
  ASSERT_TRUE(request);
  EXPECT_EQ(request->roomType, gold);
}

TEST_F(LeavingATable, OtherPlayersAndOtherRoomsChangeNothing) {
  auto joined = app.game.joinGameType;
  GameNetworkHandler::Current().GameRoomExitProcess(GAME_CODE_POKER, "somebody");
  EXPECT_EQ(app.game.joinGameType, joined);

  Kavrin::RoomInfo& room = GameRoomInfo::Instance().RoomInfo.ri;
  room.roomNum = 7;
  Kavrin::ChangeRoomMaster_Ntf notice;
  // The foreign room 8 comes last on purpose. If the numbers weren't compared, its master would
  // overwrite that of room 7 and the final check would see it.
  for (int roomNum : {7, 8}) {
    notice.roomNum = roomNum;
    notice.pid = "master of " + std::to_string(roomNum);
    app.Step(2);
    app.op.game.Push(notice);
  }
  app.Run(1);
  EXPECT_EQ(room.pid, "master of 7");
}

// The stored move is valid by its flag, but GAME_CODE_NULL names no game to ask for. The lobby's
// notice then has to load the lobby scene instead of starting another request.
TEST_F(LeavingATable, WhoseMoveIsGrantedTooLateGoesToTheLobby) {
  Leave({true, GAME_CODE_NULL, 3, {}, ROOM_REQUEST_TYPE_QUICKSTART});
  app.op.lobby.Push(Kavrin::Lobby::OnUserLobby_Ntf());
  EXPECT_TRUE(app.Until([] { return Scenes::Current().IsLoaded("Scene_Lobby"); }, 5));
}

// It waits behind whatever the table is showing, and he leaves for lack of chips.
TEST(LeavingACasinoTable, AnInsuranceThatHasPaidIsNotLost) {
  for (int game : {GAME_CODE_BACCARAT, GAME_CODE_BLACKJACK, GAME_CODE_TAISAI}) {
    SCOPED_TRACE(game);
    TableApp run;
    ASSERT_TRUE(run.Enter({.gameCode = game}));
    SceneObject& table = *Managers::Context().SceneRoot->object;
    // Waits for a step in the queue, so that the notice below arrives while the table is busy and
    // can't be handled at once.
    ASSERT_TRUE(run.app.Until(
        [steps = table.GetComponent<ProcScript>()] { return !steps->EmptyProc(); }, 60));
    Kavrin::Lobby::MoneyInsurance_Ntf notice;
    notice.type = static_cast<int>(Kavrin::Lobby::InsuranceType::InsuranceType_GoldPayment);
    // One expression raises the operator's account and puts the new sum into the notice: 100'000
    // would become 112'345 in both.
    notice.userMoney = run.Me().account.coin += 12'345;
    run.op.lobby.Push(notice);
    // Gives the notice time to arrive before the request to leave; the other way round, the test
    // would no longer cover a payment that is still waiting.
    run.app.Run(0.1);
    table.SendMessage("ConfirmInviteFriendlyGame_Accept");  // asks to leave
    ASSERT_TRUE(run.app.Until([&] { return run.IsIn("Scene_Lobby"); }, 60));
    EXPECT_EQ(MyInfo::Instance().Coin(), run.Me().account.coin);
  }
}

// At this table his coin count covers only the 50'000 he bought in with, while the rest stays
// outside. Leaving has to put both together again, with a move pending as well as without one.
TEST(LeavingWithChips, ABuyInJoinsTheRestAlsoWhenTheConnectionEndsFirst) {
  for (bool isMoving : {false, true}) {
    TableApp run;
    // Without computer players he has no opponent whose play could change the amounts.
    run.tables.computers = 0;
    ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_POKER,
                           .way = ROOM_REQUEST_TYPE_CREATEROOM,
                           .roomType = TableApp::RoomType::GAMEROOM_TYPE_GOLD_FRIEND,
                           .seats = 2,
                           .buyIn = 50'000}));
    MyInfo::Instance().SetCoin(50'000);  // as between two hands
    if (isMoving)
      Managers::Data().GameRoom().AcceptMoveRoomInfo =
          MoveRoomData{.IsMoveRoom = true, .GameCode = GAME_CODE_POKER, .ChannelCode = 1};
    // The departure is marked first, so the exit process runs as it does when the connection ends
    // before the leaving is complete.
    GameNetworkHandler::MarkAsLeaving();
    GameNetworkHandler::Current().UserOutRoomProcess();  // a broken connection asks for it
    EXPECT_EQ(MyInfo::Instance().Coin(), run.Me().account.coin) << isMoving;
  }
}

// Three figures compete here: an old notice that waits behind the result, the result itself and a
// newer balance from the lobby. The newest has to win.
TEST(LeavingWithChips, ABalanceThatTheLobbyTellsDuringTheResultStays) {
  for (int game : {GAME_CODE_HOLDEM, GAME_CODE_BACCARAT, GAME_CODE_BLACKJACK, GAME_CODE_TAISAI}) {
    SCOPED_TRACE(game);
    TableApp run;
    ASSERT_TRUE(run.Enter({.gameCode = game}));
    SceneObject& table = *Managers::Context().SceneRoot->object;
    ASSERT_TRUE(run.app.Until(
        [steps = table.GetComponent<ProcScript>()] {
          // The games name their result step differently, so any of the three names counts.
          std::string step = steps->CurrentProcName();
          return step == "Proc_WindAni" || step == "Proc_GameResult" ||
                 step == "Proc_GameResult_Ntf";
        },
        200));
    // This notice carries the balance from before the next change. It joins the queue while the
    // result is still running.
    Kavrin::OverMoney_InGame_Ntf earlier;
    earlier.pid = run.Me().account.pid;
    earlier.gold = run.Me().account.coin;
    run.op.game.Push(earlier);
    run.app.Run(0.1);
    // A single coin is enough to tell the figures apart: with 1'000 in the old notice, the account
    // now holds 1'001.
    ++run.Me().account.coin;
    run.app.Do("account bank");
    // Another hand has to end before he leaves, so that the waiting notice gets its turn and a
    // wrong balance would have had time to settle.
    int hands = run.Table()->handsPlayed;
    ASSERT_TRUE(run.app.Until([&] { return run.Table()->handsPlayed > hands; }, 60));
    table.SendMessage("ConfirmInviteFriendlyGame_Accept");  // asks to leave
    ASSERT_TRUE(run.app.Until([&] { return run.IsIn("Scene_Lobby"); }, 60));
    EXPECT_EQ(practice::BalanceDifferences(), "");
  }
}

// It waits behind the deal, and is older than the result that comes meanwhile.
TEST(LeavingWithChips, AnEarlierNoticeDoesNotUndoTheResult) {
  for (auto [game, bet] :
       {std::pair(GAME_CODE_BACCARAT, "Bet on Player"), {GAME_CODE_TAISAI, "Sum 9"}}) {
    SCOPED_TRACE(game);
    TableApp run;
    // The bets are found by their English captions.
    run.app.SetLocale("en");
    ASSERT_TRUE(run.Enter({.gameCode = game}));
    SceneObject& table = *Managers::Context().SceneRoot->object;
    Ref<ProcScript> steps = table.GetComponent<ProcScript>();
    // The bet must be on offer and the queue empty, so that the hold step added below becomes the
    // running one at once.
    ASSERT_TRUE(run.app.Until([&] { return run.app.Shows(bet) && steps->EmptyProc(); }, 90));
    run.app.Press(bet);
    run.app.Run(1);
    // Blocks the queue until it is deleted. The insurance notice and then the result line up
    // behind it in the order of their arrival.
    steps->AddHoldProc("Slow");
    Kavrin::Lobby::MoneyInsurance_Ntf notice;
    notice.type = static_cast<int>(Kavrin::Lobby::InsuranceType::InsuranceType_GoldPayment);
    notice.userMoney = run.Me().account.coin += 12'345;
    run.op.lobby.Push(notice);
    run.app.Run(0.1);
    // From here on the waiting notice is out of date. If it says 112'345, the account holds
    // 112'346 before the round is even settled.
    ++run.Me().account.coin;  // whatever the round brings
    // The hold may end only when the result is waiting too. Otherwise the notice would be handled
    // before there is a result that it could undo.
    ASSERT_TRUE(run.app.Until(
        [&] {
          return steps->IsProcPending("Proc_WindAni") ||
                 steps->IsProcPending("Proc_GameResult_Ntf");
        },
        120));
    steps->DeleteProc("Slow");
    ASSERT_TRUE(run.app.Until([&] { return steps->EmptyProc(); }, 60));
    EXPECT_EQ(MyInfo::Instance().Coin(), run.Me().account.coin);
  }
}

// Nobody may be told then that he has lost the table.
TEST(ALostConnection, MayTakeLongerThanAMinuteToComeBack) {
  TableApp run;
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BADUKI}));
  // The exchange keeps the former state, which is put back below to let the connection recover.
  Reachability before = std::exchange(Device::Current().reachability, Reachability::NotReachable);
  run.app.Run(2);
  // Slow answers stretch the login and the return to the table beyond the usual time.
  run.op.latency = 12;
  Device::Current().reachability = before;
  auto isTold = [] { return !Managers::Popup().PopupList.empty(); };
  // The real check starts once the table is gone and no popup is open; a popup from the first
  // moments of the loss doesn't count.
  ASSERT_TRUE(run.app.Until([&] { return !run.IsAtTable() && !isTold(); }));
  // Ends with whichever comes first, a popup or the table. The next line then tells which of them
  // it was.
  EXPECT_TRUE(run.app.Until([&] { return isTold() || run.IsAtTable(); }, 150));
  EXPECT_FALSE(isTold()) << run.app.ScreenInWords();
}

// Changes the kind of network in the middle of loading: it waits until the player counts as in a
// game and the transition scene is there, then lets eight more frames pass.
Routine ChangeNetworkWhileATableLoads() {
  co_await Until(
      [] { return LocatorHelper::IsInGame() && Scenes::Current().IsLoaded("Scene_MoveScene"); });
  for (int frame = 0; frame < 8; ++frame) co_await NextFrame();
  Device::Current().reachability = Reachability::ReachableViaCarrier;
}

TEST(ALostConnection, StopsNoTableThatIsStillLoading) {
  for (int game : {GAME_CODE_POKER, GAME_CODE_BADUKI, GAME_CODE_HOLDEM, GAME_CODE_BACCARAT,
                   GAME_CODE_BLACKJACK, GAME_CODE_TAISAI}) {
    SCOPED_TRACE(game);
    TableApp run;
    // Has to be started before Enter, which waits for the table; the routine does its work during
    // that wait.
    Forget(ChangeNetworkWhileATableLoads());
    ASSERT_TRUE(run.Enter({.gameCode = game})) << run.app.ScreenInWords();
    // Proves that the change of network really led to a reconnection. Without this check the test
    // could pass although nothing had been disturbed.
    EXPECT_TRUE(run.op.WaitFor<Kavrin::ReconnectGameServer_Req>());
    EXPECT_TRUE(run.ReachesTable()) << run.app.ScreenInWords();
  }
}

// He is on his way back to the table that he still sees.
TEST(ALostConnection, ThatTheGameServerCutsAgainLeadsToTheLobbyUnlessItComesBack) {
  // The notice can end in three ways: another message closes it, he presses its button, or a
  // reconnection succeeds and makes it pointless. The first two have to lead to the lobby, the
  // third back to the hand.
  for (std::string_view notice : {"is covered", "is read", "is out of date"}) {
    SCOPED_TRACE(notice);
    TableApp run;
    ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BACCARAT}));
    // Owning the old table keeps its address from being used again, so the comparison at the end
    // can't mistake a new table for it.
    const std::shared_ptr<practice::Table> last = run.Table();
    // Each attempt to reconnect is cut off by the server until FollowRule restores the normal
    // answer.
    run.op.On<Kavrin::ReconnectGameServer_Req>(
        [&](practice::Session&, const Kavrin::ReconnectGameServer_Req&) { run.op.game.Close(); });
    Reachability& network = Device::Current().reachability;
    network = Reachability::NotReachable;
    run.app.Run(2);
    network = Reachability::ReachableViaLocalNetwork;
    ASSERT_TRUE(run.Sees(run.Text("POPUP_ERROR_TITLE")));
    run.app.Run(3);
    if (notice == "is out of date") {
      // The server must answer normally again before the network changes, because that change sets
      // off the next attempt.
      run.op.FollowRule<Kavrin::ReconnectGameServer_Req>();
      network = Reachability::ReachableViaCarrier;
      run.app.Run(5);
      EXPECT_TRUE(run.IsAtTable());
      EXPECT_TRUE(Managers::Popup().PopupList.empty()) << "its button leads out of the hand";
      continue;
    }
    if (notice == "is covered")
      Managers::Popup().CloseAllPopup();  // as another message does
    else
      run.app.Press(run.Text("BUTTON_TEXT_OK"));
    ASSERT_TRUE(run.Reaches("Scene_Lobby"));
    run.app.Run(3);
    EXPECT_EQ(practice::BalanceDifferences(), "");
    ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BACCARAT}));
    EXPECT_NE(run.Table(), last) << "he may still be in a hand there";
  }
}

// Its button leads out of the hand to which that login has led back.
TEST(ALostConnection, ItsNoticeGoesWithTheNextLogin) {
  // Two different notices are left standing, one from an unanswered login and one from a closed
  // game connection. A later login that succeeds has to remove either.
  for (std::string_view notice : {"NETWORK_ERROR_TIMEOUT", "TEXT_SCMHND_SOCKET_ERROR"}) {
    SCOPED_TRACE(notice);
    TableApp run;
    ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BACCARAT}));
    Reachability& network = Device::Current().reachability;
    if (notice == "NETWORK_ERROR_TIMEOUT") {  // the first login failed
      run.op.Ignore<Kavrin::Lobby::Login_Req>();
      network = Reachability::NotReachable;
      run.app.Run(2);
      network = Reachability::ReachableViaLocalNetwork;
    } else {  // the connection ended as if he were leaving
      run.op.lobby.Push(Kavrin::Lobby::OnUserLobby_Ntf());
      run.app.Run(1);
      run.op.game.Close();
    }
    // Long enough for both cases to end in their notice.
    run.app.Run(70);
    ASSERT_TRUE(run.app.Shows(run.Text(notice)));
    run.op.FollowRule<Kavrin::Lobby::Login_Req>();
    // Another kind of network makes the client log in again, this time with an answer.
    network = Reachability::ReachableViaCarrier;
    run.app.Run(5);
    EXPECT_TRUE(run.IsAtTable());
    EXPECT_TRUE(Managers::Popup().PopupList.empty());
  }
}

// He may be looking at a profile when another message closes the notice.
TEST(ALostConnection, IsToldAgainOverOtherPopups) {
  TableApp run;
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BACCARAT}));
  run.op.game.Close();
  ASSERT_TRUE(run.Sees(run.Text("TEXT_SCMHND_SOCKET_ERROR")));
  // Takes the notice away without its button being pressed, so nothing has been decided and it has
  // to return.
  Managers::Popup().CloseAllPopup();
  // Keeps the popup list filled. A notice that waited for an empty list would not come back.
  PopupEnd::Open();
  run.app.Step(3);
  EXPECT_TRUE(run.Sees(run.Text("TEXT_SCMHND_SOCKET_ERROR"), 5));
}

TEST(LeavingForTheLogin, OnTheWayToATableArrivesThere) {
  using enum Kavrin::Baccarat::BaccaratCustomMode;
  // Goes to the login 0, 0.2, 0.4, 0.6 and 0.8 seconds after the quick link is set, to meet
  // different stages of the way to the table.
  for (auto [game, mode] : {std::pair(GAME_CODE_HOLDEM, None), {GAME_CODE_BACCARAT, Classic}})
    for (double moment = 0; moment < 1; moment += 0.2) {
      SCOPED_TRACE(testing::Message() << game << " after " << moment);
      TableApp run;
      Managers::QuickMenu().SetQuickLinkData(
          QuickMenuLinkMgr::MoveInGame{.GameCode = game,
                                       .BaccaratCustom = mode,
                                       .ChannelMode = CARD_GAME_CHANNEL_MODE::POKERCHIP});
      run.app.Run(moment);
      GoToLoginScene();
      run.app.Run(10);
      EXPECT_TRUE(run.IsIn("Scene_Login")) << run.app.ScreenInWords();
      EXPECT_TRUE(Managers::Popup().PopupList.empty());
    }
}

// --- a table whose server doesn't answer ---------------------------------------------------------

TEST(ASilentTable, IsToldToWhoeverComesToIt) {
  for (bool isFromTable : {false, true}) {
    SCOPED_TRACE(isFromTable);
    TableApp run;
    run.app.SetLocale("en");
    // At the table the request may be ignored only after he has entered, since the entry needs its
    // answer. From the lobby the entry itself is what fails.
    if (isFromTable) {
      ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BACCARAT}));
      run.op.Ignore<Kavrin::Baccarat::BaccaratQuickStart_Req>();
      Managers::Context().SceneRoot->object->SendMessage("OnButtonMoveRoom");
      run.app.Run(60);
    } else {
      run.op.Ignore<Kavrin::Baccarat::BaccaratQuickStart_Req>();
      ASSERT_FALSE(run.Enter({.gameCode = GAME_CODE_BACCARAT}));
    }
    EXPECT_TRUE(run.app.Shows("You could not enter. (9)")) << run.app.ScreenInWords();
    run.app.Press("OK");
    run.app.Run(5);
    EXPECT_TRUE(run.IsIn("Scene_Lobby")) << run.app.ScreenInWords();
    // A location left behind would make the client believe that he is still in a game.
    EXPECT_FALSE(Managers::Locator().Contain<Location_InGame>());
    run.op.FollowRule<Kavrin::Baccarat::BaccaratQuickStart_Req>();
    // With answers restored the same entry works, so the failed one has left nothing behind that
    // blocks it.
    EXPECT_TRUE(run.Enter({.gameCode = GAME_CODE_BACCARAT}));
  }
}

// The first entry is never answered and he goes to another game meanwhile. When the old wait runs
// out, it must not throw him out of the table where he sits now.
TEST(ASilentTable, EndsNoOtherGame) {
  TableApp run;
  run.op.Ignore<Kavrin::Baccarat::BaccaratQuickStart_Req>();
  EnterCasinoTable(GAME_CODE_BACCARAT, 5, 0, ROOM_REQUEST_TYPE_QUICKSTART);
  ASSERT_TRUE(run.op.WaitFor<Kavrin::Baccarat::BaccaratQuickStart_Req>());
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BLACKJACK}));
  run.app.Run(16);
  EXPECT_TRUE(run.IsAtTable()) << run.app.ScreenInWords();
}

TEST(ASilentTable, CanBeAskedAgainForAnotherRoom) {
  for (int game : {GAME_CODE_POKER, GAME_CODE_HOLDEM}) {
    SCOPED_TRACE(game);
    TableApp run;
    run.app.SetLocale("en");
    run.tables.computers = 0;
    run.op.Ignore<Kavrin::MovingRoom_Req>();
    ASSERT_TRUE(run.Enter({.gameCode = game}));
    // The second round shows that a request without an answer doesn't leave the button locked.
    for (int attempt = 0; attempt < 2; ++attempt) {
      if (game == GAME_CODE_HOLDEM) run.app.Press("Menu");
      run.app.Run(1);
      run.app.Press("Move room");
      EXPECT_TRUE(run.op.WaitFor<Kavrin::MovingRoom_Req>());
      // Outlasts the wait for an answer, so that its message is there to be closed.
      run.app.Run(16);
      run.app.Press("OK");
      run.app.Run(1);
    }
    EXPECT_TRUE(run.IsAtTable());
    if (game == GAME_CODE_HOLDEM) continue;

    run.op.FollowRule<Kavrin::MovingRoom_Req>();  // now it is the departure that gets no answer
    run.op.Ignore<Kavrin::OutRoom_Req>();
    run.app.Press("Move room");
    EXPECT_TRUE(run.op.WaitFor<Kavrin::OutRoom_Req>());
    run.app.Run(16);
    EXPECT_TRUE(run.app.Shows("The server does not answer.")) << run.app.ScreenInWords();
    // The granted move has to be forgotten with the failed departure, or the next one would lead
    // to that room.
    EXPECT_FALSE(Managers::Data().GameRoom().AcceptMoveRoomInfo);
    run.app.Press("Move room");
  }
}

// He accepted an invitation, but his request to leave was refused or stays unanswered.
template <class Request>
void RefuseToLetGo(int game) {
  SCOPED_TRACE(game);
  TableApp run;
  run.app.SetLocale("en");
  ASSERT_TRUE(run.Enter({.gameCode = game}));
  // A reference to the client's own data, so the checks below see when the client clears it.
  Held<Kavrin::InvitationCard>& accepted = Managers::Data().GameRoom().AcceptinvitationInfo;
  if (game != GAME_CODE_TAISAI) {  // whose snapshot names no reservation
    accepted = Kavrin::InvitationCard();
    ASSERT_TRUE(run.LosesNetworkAndComesBack());
    run.app.Run(1);
    EXPECT_FALSE(accepted);
  }
  SceneObject& table = *Managers::Context().SceneRoot->object;
  // Sets the invitation anew for each attempt, because a failed one has to clear it. The time
  // given must cover the refusal or the whole wait.
  auto asksToLeave = [&](double seconds) {
    accepted = Kavrin::InvitationCard();
    table.SendMessage("ConfirmInviteFriendlyGame_Accept");
    run.app.Run(seconds);
    EXPECT_FALSE(accepted);
  };
  if (game != GAME_CODE_POKER) {  // whose servers decide by their notices
    typename Request::Answer refusal;
    // The number reappears in the message as "(30)", which tells this refusal from a missing
    // answer.
    refusal.errorCode = 30;
    run.op.Answer(refusal);
    asksToLeave(0.5);
    EXPECT_TRUE(run.app.Shows("(30)")) << run.app.ScreenInWords();
  }
  run.op.template Ignore<Request>();
  asksToLeave(15.5);
  EXPECT_TRUE(run.app.Shows("The server does not answer.")) << run.app.ScreenInWords();
  if (game == GAME_CODE_POKER) EXPECT_TRUE(run.app.Shows("Leave"));
  run.app.Run(5);
  // Whoever wants to buy a membership has to leave, too.
  Forget(Popup_OverMoney::OpenAsync(Kavrin::Lobby::ITEM_SUB_CATEGORY::POKERCHIP,
                                    {.overPokerChip = 500}));
  run.app.Run(1);
  // Buying sends the same request to leave, which is still ignored, so it has to end in the same
  // message.
  World::Current().FindComponent<Popup_OverMoney>()->OnClick_Buy();
  run.app.Run(15.5);
  EXPECT_TRUE(run.app.Shows("The server does not answer.")) << run.app.ScreenInWords();
  // Now the request is answered. No invitation is set this time, so he has to end up in the lobby
  // and not at the friend's table.
  run.op.template FollowRule<Request>();
  table.SendMessage("ConfirmInviteFriendlyGame_Accept");
  EXPECT_TRUE(run.app.Until([&] { return run.IsIn("Scene_Lobby"); }, 200));
}

TEST(LeavingForAFriend, WhoHasToStayIsToldAndNotSentThereLater) {
  RefuseToLetGo<Kavrin::OutRoom_Req>(GAME_CODE_POKER);
  RefuseToLetGo<Kavrin::Holdem::HoldemLeaveRoom_Req>(GAME_CODE_HOLDEM);
  RefuseToLetGo<Kavrin::Baccarat::BaccaratLeaveRoom_Req>(GAME_CODE_BACCARAT);
  RefuseToLetGo<Kavrin::BlackJack::BlackJackLeaveRoom_Req>(GAME_CODE_BLACKJACK);
  RefuseToLetGo<Kavrin::Taisai::TaisaiLeaveRoom_Req>(GAME_CODE_TAISAI);
}

}  // namespace
}  // namespace client
