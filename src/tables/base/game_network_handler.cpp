#include "tables/base/game_network_handler.h"

#include "app/data/room_request.h"
#include "app/hub/context_manager.h"
#include "app/hub/msg_box.h"
#include "app/navigation/locator.h"
#include "app/navigation/locator_helper.h"
#include "app/navigation/scene_navigator.h"
#include "app/navigation/scene_root.h"
#include "app/screen.h"
#include "engine/core/scenes.h"
#include "lobby/flows/enter_table.h"
#include "lobby/navigation/quick_menu_link_mgr.h"
#include "net/connection_notice.h"
#include "net/control_messages.h"
#include "net/network_controller_game.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/CasinoQuickStartInfo.h"
#include "protocol/Kavrin/ChangeRoomMaster_Ntf.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Holdem/HoldemLeaveRoom_Req.h"
#include "protocol/Kavrin/JackpotMoney_Ntf.h"
#include "protocol/Kavrin/OutRoom_Req.h"
#include "protocol/Kavrin/UserOutRoom_Ntf.h"
#include "startup/login_datas.h"
#include "startup/login_manager.h"
#include "startup/network_reachability_controller.h"
#include "tables/base/ask_game.h"
#include "tables/base/table_common.h"
#include "tables/base/table_messages.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

FIELDS(GameNetworkHandler)

namespace {

using JoinGameType = NetworkController_Game::JoinGameType;

constexpr double kLobbyConfirmationSeconds = 60;
constexpr double kDeadTableSeconds = kLobbyConfirmationSeconds + 5;  // it may still lead out

// What the player has at a buy-in table joins the rest of his money again.
void ReturnBuyIn() {
  GameRoomInfo& room = GameRoomInfo::Instance();
  const GameRoomInfo::Player* player = room.FindPlayerInfo(MyInfo::Instance().PID());
  if (!player || room.RoomInfo.ri.buyinMoney <= 0) return;
  room.UpdatePlayerInfo(player->seatNum, player->Ui.buyinMoney + player->Ui.buyinMoneyResidual, 0,
                        player->Ui.buyinMoney, true, true, false);
}

void ForgetRoom() {
  ReturnBuyIn();
  GameRoomInfo::Instance().OutRoom_Initialize();
}

void LeavePokerRoom(const Msg<Kavrin::UserOutRoom_Ntf>& notice) {
  using enum Kavrin::REASON_OUTROOM;
  ForgetRoom();
  Managers::Data().Login().BanList.clear();
  if (notice && (notice->reason == REASON_OUTROOM_DAILY_LIMIT_MONEY ||
                 notice->reason == REASON_OUTROOM_BANNED))
    Managers::MsgBox().EnqueueInfo(notice);
}

// Null for a game that has no rooms.
Msg<IRuxMsg> RequestForMove(const MoveRoomData& move) {
  if (IsCardGame(move.GameCode)) {
    return std::make_shared<Kavrin::Lobby::Lobby_QuickStart_Req>(
        CardRequest(move.GameCode, move.ChannelCode, move.RoomType, move.RequestType));
  }
  if (move.GameCode < GAME_CODE_BACCARAT || move.GameCode > GAME_CODE_TAISAI) return nullptr;
  auto place = Managers::Locator().FindLast<ILocation_BaccaratModeData>();
  return std::make_shared<Kavrin::Lobby::Lobby_CasinoQuickStart_Req>(CasinoRequest(
      move.GameCode, move.ChannelCode, move.RequestType, place && place->IsClassic()));
}

Routine FollowInvitation(Kavrin::InvitationCard invitation) {
  bool isChips = invitation.roomType == Kavrin::GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD_FRIEND;
  return LobbyExceptionHandler::TryCatchEnterFriendGameRoomException(
      QuickMenuLinkTasks::MoveFriendInGameTask(
          {.GameCode = invitation.gameCode,
           .ChannelMode =
               isChips ? CARD_GAME_CHANNEL_MODE::POKERCHIP : CARD_GAME_CHANNEL_MODE::FYXCOIN,
           .InvitationCardGame = std::move(invitation)}));
}

void ReturnToLobby() {
  // A connection can break before the table was reached: then the channel's place stays.
  if (Managers::Locator().Contain<Location_InGame>()) Managers::Locator().Pop();
  Managers::LobbyNetwork().dontDispatchMsg = true;
  Managers::Scene().LoadScene("Scene_Lobby");
}

void OfferWayOutOfDeadTable() {
  HideSpinner();
  ShowConnectionNotice(LocalizeWapper::GetString("TEXT_SCMHND_SOCKET_ERROR"), [] {
    Managers::GameNetwork().Disconnect();
    ForgetRoom();
    ReturnToLobby();
  });
}

// By its scene: a login on the way back to the table takes the player's place from the locator.
bool IsAtTable() {
  return SceneNavigator::GetGameCodeAtSceneName(Scenes::Current().ActiveName()) != GAME_CODE_NULL;
}

// The old seat is given up by now. A player who is refused a new one reads why, and goes to the
// lobby.
Routine MoveToRoom(Routine entry) {
  Ref<SceneRootBase> table = Managers::Context().SceneRoot;
  try {
    co_await std::move(entry);
  } catch (const CancelledError&) {
    if (!Managers::LobbyNetwork().IsLSConnected()) throw;  // the lobby's own notice tells the way
  }
  NetworkController_Game& network = Managers::GameNetwork();
  co_await While(
      [&] { return network.IsGSSocketActive() && network.joinGameType == JoinGameType::Connect; });
  if (network.IsGSSocketActive()) co_return;
  co_await RealSeconds(1);
  co_await Until([] { return Managers::Popup().PopupList.empty(); });
  if (table && !Managers::Scene().IsLeavingScene()) ReturnToLobby();
}

}  // namespace

GameNetworkHandler& GameNetworkHandler::Current() {
  return dynamic_cast<GameNetworkHandler&>(*Managers::GameNetwork().NetworkHandler_Game);
}

void GameNetworkHandler::OnEnabled() {
  ListenTo(NetworkControlPacket::GameSocketHandler::Instance());

  TableMessages on(this);
  on(&GameNetworkHandler::ChangeRoomMaster_Ntf);
  on(&GameNetworkHandler::JackpotMoney_Ntf);

  watch_.Stop();
  watch_ = Forget(WatchTables());  // ownerless, as the reminder
}

void GameNetworkHandler::ChangeRoomMaster_Ntf(Msg<Kavrin::ChangeRoomMaster_Ntf> m) {
  GameRoomInfo& room = GameRoomInfo::Instance();
  if (m->roomNum != room.RoomNum()) return;
  room.RoomInfo.ri.pid = m->pid;
  // Only the crown has changed. A redraw of the seats would end the marks of the running hand.
  if (Ref<GameController> table = Managers::Context().ActiveGameController())
    for (const GameRoomInfo::Player& player : room.RoomInfo.uiGame)
      table->SettingPlayerAvata(player.seatNum);
}

void GameNetworkHandler::JackpotMoney_Ntf(Msg<Kavrin::JackpotMoney_Ntf> m) {
  GameRoomInfo::Instance().JackpotMoney = m->jackpotMoney;
}

// --- a lost connection --------------------------------------------------------------------------

void GameNetworkHandler::RemindOfLostConnection() {
  reminder_.Stop();
  reminder_ = Forget(Remind());  // ownerless: the disconnect stops this component's routines
}

// The notice is the only way out of a game without a connection, and any other message popup
// replaces it. So it opens again for as long as the player is in that scene.
Routine GameNetworkHandler::Remind() {
  const Ref<SceneRootBase> scene = Managers::Context().SceneRoot;
  for (;;) {
    co_await RealSeconds(1);
    if (!scene || Managers::GameNetwork().IsGSSocketActive()) co_return;
    if (Managers::Scene().IsLeavingScene() || LoginManager::IsLoginUnderWay() ||
        Managers::NetworkReachability().IsWaiting() ||
        Managers::Popup().GetPopupDepthNum(POPUP_DEPTH::DIALOG) > 0)
      continue;
    if (!LocatorHelper::IsInGame()) co_return;
    HideSpinner();
    OpenConnectionLostPopup();
  }
}

// A connection may end without a notice, as it does while a player leaves. If his departure then
// gets stuck, nothing else leads him out. A change of scenes takes less time, but a login, which
// may bring him back, can take longer on a slow network.
Routine GameNetworkHandler::WatchTables() {
  for (double lastAlive = Clock::Real();;) {
    co_await RealSeconds(1);
    bool isDead = IsAtTable() && !Managers::GameNetwork().IsGSConnected() &&
                  Managers::LobbyNetwork().IsLSConnected() && !LoginManager::IsLoginUnderWay() &&
                  Managers::Popup().GetPopupDepthNum(POPUP_DEPTH::DIALOG) == 0;
    if (isDead && Clock::Real() - lastAlive < kDeadTableSeconds) continue;
    if (isDead) OfferWayOutOfDeadTable();
    lastAlive = Clock::Real();
  }
}

// --- leaving ------------------------------------------------------------------------------------

void GameNetworkHandler::Request_CardGameOutRoom(int gameCode, int64_t roomNum) {
  if (IsPokerGame(gameCode)) {
    Kavrin::OutRoom_Req request;
    request.roomNum = roomNum;
    AskGame(request);
  } else if (gameCode == GAME_CODE_HOLDEM) {
    AskGame(Kavrin::Holdem::HoldemLeaveRoom_Req());
  }
}

void GameNetworkHandler::AcceptMove(int gameCode, Kavrin::ROOM_REQUEST_TYPE requestType) {
  GameRoomDatas& rooms = Managers::Data().GameRoom();
  rooms.AcceptMoveRoomInfo =
      MoveRoomData{.IsMoveRoom = true,
                   .GameCode = gameCode,
                   .ChannelCode = rooms.RequestGameRoomInfo->CasinoGameQuickStartInfo->channelNo,
                   .RequestType = requestType};
}

bool GameNetworkHandler::IsMoveRefused(int errorCode) {
  using enum Kavrin::ErrorCode;
  const auto code = static_cast<Kavrin::ErrorCode>(errorCode);
  return code == ErrorCode_InvalidState || code == ErrorCode_InvalidAccess ||
         code == ErrorCode_TimeOut;
}

void GameNetworkHandler::MarkAsLeaving() {
  Managers::GameNetwork().SetJoinGameType(JoinGameType::Request_OutRoom);
}

void GameNetworkHandler::GameRoomExitProcess(int gameCode, std::string_view pid,
                                             Msg<Kavrin::UserOutRoom_Ntf> message) {
  // Another player's exit must not mark this client as leaving: it would ignore a lost connection.
  if (pid != MyInfo::Instance().PID()) return;
  MarkAsLeaving();
  if (IsPokerGame(gameCode)) {
    LeavePokerRoom(message);
  } else if (gameCode == GAME_CODE_HOLDEM) {
    Managers::Popup().CloseAllPopup();
    GameRoomInfo::Instance().OutRoom_Initialize();
  }
  StartRoutine(CorCheckAcceptUserOutRoom());
}

Routine GameNetworkHandler::CorCheckAcceptUserOutRoom() {
  NetworkController_Game& network = Managers::GameNetwork();
  co_await EndOfFrame();
  double end = Clock::Game() + kLobbyConfirmationSeconds;
  while (network.joinGameType != JoinGameType::Accept_OutRoom && Clock::Game() < end)
    co_await EndOfFrame();
  network.SetJoinGameType(JoinGameType::Accept_OutRoom);
  network.dontDispatchMsg = true;
  UserOutRoomProcess();
}

void GameNetworkHandler::UserOutRoomProcess() {
  Managers::GameNetwork().Disconnect();
  Managers::GameNetwork().dontDispatchMsg = true;
  ForgetRoom();  // an ordinary exit has done so already, but not one without a connection

  GameRoomDatas& rooms = Managers::Data().GameRoom();
  if (rooms.AcceptMoveRoomInfo && rooms.AcceptMoveRoomInfo->IsMoveRoom) {
    MoveRoomData move = *rooms.AcceptMoveRoomInfo;
    rooms.ForgetDestination();
    if (Msg<IRuxMsg> request = RequestForMove(move))
      Forget(MoveToRoom(LobbyExceptionHandler::TryCatchEnterGameRoomException(
          LobbyTasks::EnterGame(move.GameCode, std::move(request)))));
    else  // granted when the room was left already
      ReturnToLobby();
  } else if (rooms.AcceptinvitationInfo && rooms.AcceptinvitationInfo->roomPWD >= 1) {
    Managers::Popup().CloseAllPopup();
    Forget(MoveToRoom(FollowInvitation(*std::exchange(rooms.AcceptinvitationInfo, nullptr))));
  } else {
    ReturnToLobby();
  }
}

}  // namespace client
