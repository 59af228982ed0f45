// Ways out of a game that random play has found to end badly.
#include "app/popups/popup.h"
#include "net/network_controller_lobby.h"
#include "practice/ledger.h"
#include "practice/slots/slot_endpoint.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"
#include "slots/host/slot_game_process.h"
#include "startup/scene_navigator.h"
#include "tables/table_app.h"

namespace client {
namespace {

struct Mishap : testing::Test, TableApp {
  Mishap() {
    practice::SlotEndpoint::Current();
    app.SetLocale("en");
    app.Run(10);
  }
  void Do(std::initializer_list<std::string> lines) {
    for (const std::string& line : lines) app.Do(line);
  }
  void OpenMachine(const std::string& poster) {
    Do({"press " + poster, "wait 10", "press " + poster, "expect Spin within 60", "wait 20"});
  }
};

TEST_F(Mishap, TheLostConnectionIsToldAgainWhenItsPopupWasSweptAway) {
  Do({"drop lobby", "expect connection to the server was lost"});
  Managers::Popup().CloseAllPopup();
  Do({"gone was lost", "expect was lost", "press OK", "expect Connect again", "wait 10"});
  EXPECT_TRUE(Managers::Popup().PopupList.empty());
}

TEST_F(Mishap, ANetworkThatReturnsDuringASpinLeadsToTheLobby) {
  for (std::string poster : {"1068", "Five Rungs"}) {
    SCOPED_TRACE(poster);
    OpenMachine(poster);
    Do({"press Spin"});
    Reachability before = std::exchange(Device::Current().reachability, Reachability::NotReachable);
    app.Run(3);
    Device::Current().reachability = before;
    ASSERT_TRUE(Reaches("Scene_Lobby"));
    app.Run(10);
    EXPECT_TRUE(LocatorHelper::IsLobby());
    EXPECT_EQ(practice::BalanceDifferences(), "");
  }
}

TEST_F(Mishap, LeavingAMachineBeforeItHasPaidKeepsTheWin) {
  OpenMachine("1068");
  Do({"deal win", "press Spin", "wait 0.5"});
  ASSERT_NE(practice::BalanceDifferences(), "");
  SlotGameProcess::Instance().Request_SlotLeaveRoom();
  ASSERT_TRUE(Reaches("Scene_Lobby"));
  EXPECT_EQ(practice::BalanceDifferences(), "");
}

TEST_F(Mishap, APlayerWhoComesBackToHisTableCountsAsBeingThere) {
  ASSERT_TRUE(Enter({.gameCode = GAME_CODE_TAISAI}));
  ASSERT_TRUE(LosesNetworkAndComesBack(1));
  EXPECT_TRUE(LocatorHelper::IsInGame());
}

TEST_F(Mishap, ARefusedMoveToAnotherRoomEndsInTheLobby) {
  ASSERT_TRUE(Enter({.gameCode = GAME_CODE_BADUKI}));
  Kavrin::Lobby::Lobby_QuickStart_Ans refusal;
  refusal.errorCode = static_cast<int>(Kavrin::ErrorCode::ErrorCode_NotEnoughMoney);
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
    Forget(QuickMenuLinkTasks::MoveLobbyTask({.GameCode = from, .ChannelMode = side}));
    app.Run(5);
    Forget(QuickMenuLinkTasks::MoveLobbyTask({.GameCode = to, .ChannelMode = side}));
    ASSERT_TRUE(app.Until([&] { return LocatorHelper::GetLocationGameCode() == to; }));
    app.Run(0.1);
    app.Press("Pro from");  // the old list is still fading
    app.Run(5);
    ASSERT_TRUE(LocatorHelper::IsChannelLobby());
    EXPECT_TRUE(Managers::Popup().PopupList.empty());
  }
}

TEST_F(Mishap, AChannelPressedRightAfterBackLeadsNowhere) {
  Do({"press Poker-chip games", "wait 3", "press Baccarat Classic", "wait 5"});
  app.Press("Back");
  app.Press("Master from");
  app.Run(5);
  EXPECT_TRUE(LocatorHelper::IsMainLobby());
  EXPECT_FALSE(Table());
}

TEST_F(Mishap, AConnectionLostDuringTheLoginIsToldAgainWhenItsPopupWasSweptAway) {
  Do({"drop lobby", "expect was lost", "press OK", "expect Connect again", "wait 5"});
  app.Press("Connect again");
  ASSERT_TRUE(app.Until([&] { return Managers::LobbyNetwork().IsLSConnected(); }));
  Do({"drop lobby", "expect was lost"});
  Managers::Popup().CloseAllPopup();
  Do({"gone was lost", "expect was lost", "press OK", "expect Connect again", "wait 5",
      "press Connect again"});
  EXPECT_TRUE(Reaches("Scene_Lobby"));
}

bool TryPress(std::string_view name) {
  std::optional<ScreenItem> item = ScreenText::Reach(name);
  return item && item->usable && item->Press().empty();
}
bool TryMove() {
  auto press = [] { return TryPress("Move room") || TryPress("Move to another room"); };
  return press() || (TryPress("Menu") && press());
}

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
    Managers::Popup().CreateMsgOneBtnPopup("Notice", "Something else");
    app.Do("gone was lost");
    app.Do("press OK");
    app.Do("gone Something else");
    TryMove();
    app.Do("expect was lost");
    app.Do("press OK");
    app.Do("expect Connect again");
    app.Run(5);
    EXPECT_FALSE(app.Shows("was lost"));
  }
}

INSTANTIATE_TEST_SUITE_P(Tables, RoomMove,
                         testing::Values(GAME_CODE_POKER, GAME_CODE_HOLDEM, GAME_CODE_BACCARAT,
                                         GAME_CODE_BLACKJACK, GAME_CODE_TAISAI));

}  // namespace
}  // namespace client
