// Ways out of a game that random play has found to end badly.
#include "app/popups/popup.h"
#include "practice/ledger.h"
#include "practice/slots/slot_endpoint.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"
#include "slots/host/slot_game_process.h"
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

}  // namespace
}  // namespace client
