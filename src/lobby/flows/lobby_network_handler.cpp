/*
 * Sends requests over the lobby connection and reacts to what the server says of that connection.
 * AddLobbyReaction collects functions in one list, and OnEnabled runs them on the handler, so a
 * reaction has to be added before that. The request methods only send and return nothing of the
 * answer. Reactions that end the connection with a notice go through DisconnectWithNotice, which
 * starts a reminder that watches until the player is connected again or has reached a fresh login.
 */
#include "lobby/flows/lobby_network_handler.h"

#include "app/base/proc_script.h"
#include "app/device/publisher.h"
#include "app/hub/context_manager.h"
#include "app/hub/msg_box.h"
#include "app/navigation/locator.h"
#include "app/navigation/login_scene_param.h"
#include "app/navigation/scene_navigator.h"
#include "app/popups/popup_common_msg.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "engine/core/scenes.h"
#include "lobby/flows/on_lobby.h"
#include "net/control_messages.h"
#include "net/network_controller_game.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/Lobby/AllCRankingInfo_Req.h"
#include "protocol/Kavrin/Lobby/CRankingInfo_Req.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Req.h"
#include "protocol/Kavrin/Lobby/ClientAliveCheck_Ans.h"
#include "protocol/Kavrin/Lobby/ConnectorVersion_Ans.h"
#include "protocol/Kavrin/Lobby/GetFreeChargeEventInfo_Reload_Req.h"
#include "protocol/Kavrin/Lobby/GetFreeChargeEventInfo_Req.h"
#include "protocol/Kavrin/Lobby/GetFreeChargeEvent_DailyReward_Req.h"
#include "protocol/Kavrin/Lobby/GetFreeChargeEvent_UseTicket_Req.h"
#include "protocol/Kavrin/Lobby/Logout_Req.h"
#include "protocol/Kavrin/Lobby/LuckyBonusCollect_Req.h"
#include "protocol/Kavrin/Lobby/Maintenance_Ntf.h"
#include "protocol/Kavrin/Lobby/Message_Self_Verify_Check_Req.h"
#include "protocol/Kavrin/Lobby/MissionCheck_Req.h"
#include "protocol/Kavrin/Lobby/OnUserLobby_Ntf.h"
#include "protocol/Kavrin/Lobby/ServerNotice_Ntf.h"
#include "protocol/Kavrin/Lobby/Slot_Jackpot_List_Req.h"
#include "protocol/Kavrin/Lobby/UserSleepMode_Req.h"
#include "slots/host/slot_game_process.h"
#include "startup/login_manager.h"
#include "startup/login_scene_root.h"
#include "startup/network_reachability_controller.h"
#include "tables/base/game_network_handler.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

using namespace Kavrin::Lobby;

FIELDS(LobbyNetworkHandler)

// --- reactions ----------------------------------------------------------------------------------

namespace {

std::vector<ListenToLobby>& Reactions() {
  // Local to the function, so the list is made on first use. A namespace-level vector might not
  // exist yet when the initializer of another file adds a reaction.
  static std::vector<ListenToLobby> all;
  return all;
}

}  // namespace

// The result is constant and says nothing of success; it lets the call stand as a variable's
// initializer. Duplicates aren't filtered: a function added twice is run twice.
bool AddLobbyReaction(ListenToLobby listen) {
  Reactions().push_back(listen);
  return true;
}

// With no join under way the result is true at once, whatever the last join came to. Otherwise
// this waits for the join to end and tells whether it was completed.
Task<bool> LoginApplied() {
  using enum NetworkController_Lobby::JoinLobbyType;
  const NetworkController_Lobby& lobby = Managers::LobbyNetwork();
  if (lobby.joinLobbyType != JoinLobby) co_return true;
  co_await Until([&] { return lobby.joinLobbyType != JoinLobby; });
  co_await EndOfFrame();  // the login takes its answer first
  // Read anew through the reference, so a change of state made during that frame counts.
  co_return lobby.joinLobbyType == JoinLobbyComplete;
}

void LobbyNetworkHandler::OnEnabled() {
  ListenTo(NetworkControlPacket::LobbySocketHandler::Instance());
  for (ListenToLobby listen : Reactions()) listen(this);
}

// --- requests -----------------------------------------------------------------------------------

namespace {

void Send(const IRuxMsg& request) { Managers::LobbyNetwork().LobbySend(request); }
// The indicator goes up before the send, and the send doesn't take it down again. That is left to
// the handling of the answer, or to DisconnectWithNotice when none can come.
void SendBusily(const IRuxMsg& request, bool bShowBlocker) {
  Managers::Indicator().ShowLoading(true, bShowBlocker, false, true);
  Send(request);
}

}  // namespace

void LobbyNetworkHandler::Request_UserSleepMode(bool isSleep) {
  UserSleepMode_Req request;
  request.isSleep = isSleep;
  Send(request);
}
void LobbyNetworkHandler::Request_Logout() { Send(Logout_Req()); }
void LobbyNetworkHandler::Request_RankingMyRank(int rankingID, int channelCode) {
  CRankingMyRank_Req request;
  request.rankingID = rankingID;
  request.channelCode = channelCode;
  Send(request);
}
void LobbyNetworkHandler::Request_RankingInfo(int rankingID) {
  CRankingInfo_Req request;
  request.rankingID = rankingID;
  Send(request);
}
void LobbyNetworkHandler::Request_AllCRankingInfo() { Send(AllCRankingInfo_Req()); }
void LobbyNetworkHandler::Request_GetFreeChargeEventInfo() { Send(GetFreeChargeEventInfo_Req()); }
void LobbyNetworkHandler::Request_GetFreeChargeEventInfo_Reload() {
  SendBusily(GetFreeChargeEventInfo_Reload_Req(), true);
}
void LobbyNetworkHandler::Request_GetFreeChargeEvent_DailyReward() {
  SendBusily(GetFreeChargeEvent_DailyReward_Req(), true);
}
void LobbyNetworkHandler::Request_GetFreeChargeEvent_UseTicket(TICKET_GRADE ticketGrade) {
  GetFreeChargeEvent_UseTicket_Req request;
  request.ticketGrade = ticketGrade;
  SendBusily(request, true);
}
void LobbyNetworkHandler::Request_LuckyBonusCollect(int bonusId) {
  LuckyBonusCollect_Req request;
  request.luckyBonusId = bonusId;
  SendBusily(request, false);
}
void LobbyNetworkHandler::Request_Message_Self_Verify_Check() {
  Send(Message_Self_Verify_Check_Req());
}
void LobbyNetworkHandler::RequestMissionCheck(MISSION_USER_ACTION action) {
  MissionCheck_Req request;
  request.action = action;
  Send(request);
}
// Inside the class the method hides the message type of the same name, hence the full name.
void LobbyNetworkHandler::Slot_Jackpot_List_Req() { Send(Kavrin::Lobby::Slot_Jackpot_List_Req()); }

// --- what the server says of the connection -----------------------------------------------------

namespace {

std::string Translated(std::string_view key) { return LocalizeWapper::GetString(key); }

void ShowMessage(std::string_view titleKey, std::string text, MsgPopupOptions options = {}) {
  Managers::Popup().CreateBasicMsgPopup(Translated(titleKey), std::move(text), std::move(options));
}
void QuitByPlatform() { Managers::Publisher().CurrentPlatform().QuitApplication(); }

// Ends the connection for a reason that the player reads. Another message can take the place of
// that notice, which is his way on.
void DisconnectWithNotice() {
  NetworkController_Lobby& lobby = Managers::LobbyNetwork();
  // The connection has to be ended before the reminder looks: it stops without a word when it
  // finds the lobby connected.
  lobby.Disconnect();
  Managers::Indicator().ShowLoading(false);  // the answer that it waits for won't come
  lobby.NetworkHandler_Lobby->RemindOfLostConnection();
}

// Ends the hold that ShowServerNotice puts on the disconnect message.
Routine AfterServerNotice(Completion<> gone) {
  co_await gone;
  Managers::LobbyNetwork().dontDisconnectMsg = false;
}

// A connection that ends while the notice is open is reported after it, not in its place.
void ShowServerNotice(std::string text, bool quits) {
  auto param = std::make_shared<PopupCommonMsg_Param>();
  param->strTitle = Translated("TEXT_SERVERNOTICE_NTF_T");
  param->strMsg = std::move(text);
  param->strConfirm = Translated("BUTTON_TEXT_OK");
  param->autoClose = quits;
  // Confirming does more than close the notice: it quits the app or leads to the login scene, also
  // when the server has not asked for a disconnect.
  param->confirmAction = [quits] {
    if (quits)
      App::Current().Quit();
    else
      GoToLoginScene();
  };
  PopupCommonMsg_Title::CreatePopup(param);
  Managers::LobbyNetwork().dontDisconnectMsg = true;
  struct Open {
    RoutineHandle end;
  };
  // Kept beyond the call, so that the next notice can reach the routine that waits for this one.
  RoutineHandle& end = RunState<Open>().end;
  // If it ran on, the old routine would clear dontDisconnectMsg while the new notice is still
  // open.
  end.Stop();  // of a notice that this one replaces
  end = Forget(AfterServerNotice(param->Gone));
}

ON_LOBBY(ServerNotice_Ntf) {
  if (m->disconnected == 1) DisconnectWithNotice();
  std::string text = LocalizeWapper::GetKeyString(m->strChat);
  // Both conditions are needed. A disconnect in Scene_Login adds the closing text and quits on
  // confirmation; the same message in another scene leads to the login, and without the disconnect
  // flag the app doesn't quit.
  bool quits = m->disconnected == 1 && Scenes::Current().ActiveName() == "Scene_Login";
  if (quits) {
    DebugLog::KELog(Format("Application will shot down in device due to disconnect flag :: {0}",
                           m->disconnected));
    text += Translated("TEXT_SERVERNOTICE_NTF_CHAT");
  }
  // Kind 0 is only logged, and 1, 2 and 1000 open the notice. Another kind, such as 3, shows
  // nothing, but its disconnect has been carried out above.
  if (m->Kind == 0)
    DebugLog::KELog(text);
  else if (m->Kind == 1 || m->Kind == 2 || m->Kind == 1000)
    ShowServerNotice(std::move(text), quits);
}

ON_LOBBY(ClientAliveCheck_Ans) {
  // One answer serves two ends: it restarts the alive timer and sets the server time.
  Managers::LobbyNetwork().ResetAliveTime();
  Utils::Time::SetServerTime(m->serverTimestamp);
}

constexpr float kMaintenanceNoticeTime = 5;

// At a card table. It may be the player's turn, so a message box waits for the lobby.
void ShowMaintenanceAtTable(const Msg<Maintenance_Ntf>& m, int gameCode, std::string notice) {
  Ref<GameController> table = Managers::Context().ActiveGameController();
  float displayTime = kMaintenanceNoticeTime;
  // Step 3 takes the player out of the room: the text no longer gives the remaining time, the exit
  // is reserved or requested, and the message is queued. The other steps only show the notice.
  if (m->info.step == 3) {
    notice = Translated("TEXT_MSGMANAGER_MAIN_N_MSG1");
    displayTime = 600;
    // A second request would take the player's own reservation back.
    if (!table || !table->ReserveExitRoom())
      GameNetworkHandler::Request_CardGameOutRoom(gameCode, GameRoomInfo::Instance().RoomNum());
    Managers::MsgBox().EnqueueInfo(m);
  }
  // displayTime counts only at an active table. Without one the popup stays for 5, even in step 3,
  // where the table's notice would get 600.
  if (table)
    table->ShowTopNotice(std::move(notice), displayTime);
  else
    Managers::Popup().ShowAlramPopup(std::move(notice), kMaintenanceNoticeTime);
}

ON_LOBBY(Maintenance_Ntf) {
  // Step 4 ends the session wherever the player is. The logout is sent first, while there is still
  // a connection to carry it; then both connections end.
  if (m->info.step == 4) {
    LobbyNetworkHandler::Request_Logout();
    DisconnectWithNotice();
    Managers::GameNetwork().Disconnect();
    ShowMessage("TEXT_MAINTENANCE_NTF_POPUP_TITLE", Translated("TEXT_MAINTENANCE_NTF_POPUP_MSG"),
                {.onConfirm = QuitByPlatform, .bDontResponseBackButton = true});
    return;
  }
  if (MyInfo::Instance().IsGameRoom()) {
    auto game = Managers::Locator().FindLast<ILocation_GameRelatedData>();
    // In a room whose location can't be found the message is dropped, as the game decides how to
    // show it.
    if (!game) return;
    int gameCode = game->GameCode();
    std::string notice = LocalizeWapper::Format("TEXT_MSGMANAGER_MAIN_N_MSG",
                                                Utils::Time::MinutesText(m->info.remainTime));
    if (IsCardGame(gameCode)) return ShowMaintenanceAtTable(m, gameCode, std::move(notice));
    // Of the games that are not card games, only slots react in a room.
    if (gameCode != GAME_CODE_SLOT) return;
    // Before step 3 a slot player only sees a passing notice. In step 3 his exit is reserved, and
    // the message is then queued, as it is for a player outside a room.
    if (m->info.step != 3)
      return Managers::Popup().ShowAlramPopup(std::move(notice), kMaintenanceNoticeTime);
    SlotGameProcess::Instance().Reservation_ExitRoom();
  }
  Managers::MsgBox().EnqueueInfo(m);
}

ON_LOBBY(UserSleepMode_Ans) {
  // Success needs no reaction. A refusal ends the connection, and the message, which ignores the
  // back button, leads out of the app.
  if (m->errorCode == 0) return;
  DisconnectWithNotice();
  ShowMessage("TEXT_USERSLEEPMODE_ANS_T", Translated("TEXT_USERSLEEPMODE_ANS"),
              {.onConfirm = QuitByPlatform, .bDontResponseBackButton = true});
}

// This end was asked for, so no reminder is started here.
ON_LOBBY(Logout_Ans) { Managers::LobbyNetwork().Disconnect(); }

// At a table this may come before the game server's notice. On the way to another room it is late,
// and tells of the last one.
ON_LOBBY(OnUserLobby_Ntf) {
  using enum NetworkController_Game::JoinGameType;
  NetworkController_Game& network = Managers::GameNetwork();
  if (m->error == 0 && network.joinGameType != Connect) network.SetJoinGameType(Accept_OutRoom);
}

}  // namespace

void LobbyNetworkHandler::RemindOfLostConnection() {
  // Only one reminder runs at a time. Another lost connection stops the old one and starts the
  // wait afresh.
  reminder_.Stop();
  reminder_ = StartRoutine(Remind());
}

Routine LobbyNetworkHandler::Remind() {
  // A login scene that lost the connection halfway shows no buttons: only a new one is a way out.
  const Ref<LoginSceneRoot> interrupted = Managers::Context().LoginScene();
  for (;;) {
    co_await RealSeconds(1);
    bool isBetweenScenes = Managers::Scene().IsLeavingScene() || !Managers::Context().LoginManager;
    // Tested before the connection: a login under way may already be connected and can still fail,
    // so the reminder must outlive it. Between scenes nothing can be decided either, and it looks
    // again a second later.
    if (isBetweenScenes || LoginManager::IsLoginUnderWay()) continue;
    if (Managers::LobbyNetwork().IsLSConnected()) co_return;
    // If the connection was lost in the main lobby, interrupted is empty, and arriving at the
    // login scene ends the reminder. If it was lost in a login scene, being in that scene is not
    // enough, and the popup follows.
    if (!interrupted && Managers::Context().LoginScene()) co_return;
    // The popup waits while a dialog is open or the reachability check is waiting, so it doesn't
    // come on top of them.
    if (Managers::Popup().GetPopupDepthNum(POPUP_DEPTH::DIALOG) > 0 ||
        Managers::NetworkReachability().IsWaiting())
      continue;
    Managers::Indicator().ShowLoading(false);
    // The loop goes on after this, so the popup returns if it is closed and the player has still
    // found no way on.
    OpenConnectionLostPopup();
  }
}

void LobbyNetworkHandler::ConnectorVersion_Ans(const Kavrin::Lobby::ConnectorVersion_Ans& answer) {
  if (answer.errorCode == 0) return;
  // The procedures are deleted before the connection ends, so none of them goes on without it. The
  // message then offers quitting as the action on confirmation.
  Managers::LobbyNetwork().NetworkHandler_Lobby->procScript->DeleteAllProc();
  Managers::LobbyNetwork().Disconnect();
  ShowMessage("POPUP_COMMON_ALARM_TITLE", Translated("TEXT_SERVERNOTICE_NTF_CHAT"),
              {.onConfirm = [] { App::Current().Quit(); }});
}

}  // namespace client
