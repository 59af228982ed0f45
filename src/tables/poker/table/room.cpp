// The player's stay in the room: arriving, starting hands, notices, leaving.
#include "app/base/proc_script.h"
#include "app/data/room_request.h"
#include "app/hub/msg_box.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "features/missions/popup_mission_notice_controller.h"
#include "features/security/over_money_data.h"
#include "features/social/popup_friends_side.h"
#include "net/network_controller_game.h"
#include "startup/login_datas.h"
#include "tables/base/ask_game.h"
#include "tables/base/game_network_handler.h"
#include "tables/base/money_insurance.h"
#include "tables/base/room_codes.h"
#include "tables/base/table_common.h"
#include "tables/poker/cards/card_controller.h"
#include "tables/poker/popups/table_boxes.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/poker/table/card_table_controller.h"
#include "tables/poker/views/player_info_controller.h"

namespace client {

// --- arriving -----------------------------------------------------------------------------------

void CardTableController::ReloadGameRoomInfo() {
  // Lays the table out again from the room data already held: hands, reserved departures, the boss
  // mark and the waiting marks. No request is sent from here.
  GameRoomInfo& room = Room();
  // Without players nothing is touched, not even the boss and waiting marks.
  if (room.RoomInfo.uiGame.empty()) return;
  DebugLog::KELog("ReloadGameRoomInfo CreateCardUserHand");
  for (const GameRoomInfo::Player& player : room.RoomInfo.uiGame) {
    const bool isMe = player.seatNum == room.MySeatNum;
    const int count = static_cast<int>(player.cardList.size());
    // The own hand is recorded before its cards are made, so the record and the cards on the table
    // come from the same list.
    if (isMe) room.MyCardList = player.cardList;
    // Seats are the server's numbers, positions are places on this screen, with the player himself
    // at 0. ExitReserve wants a position, UpdatePlayerGetCountInfo a seat.
    ExitReserve(room.TransSeatNumber(player.seatNum), player.bExitSubscript != 0);
    room.UpdatePlayerGetCountInfo(player.seatNum, count);
    for (int i = 0; i < count; ++i) {
      auto card = PartOf<CardController>(
          CreateCardUserHand(ItemAt(player.cardList, i), player.seatNum, i, false));
      // Only the player's own first two cards get the half-hidden cover: of three cards, those
      // with i 0 and 1 get it and the one with i 2 doesn't.
      if (card && isMe && i < 2) card->SetHalfHiddenCover();
    }
  }
  RefreshRoomBoss(room.RoomInfo.pg.nBossSeatNum);
  RefreshWaitUser();
}

// Sets the buttons for the kind of room. A private room offers invitations on its empty places,
// any other room offers the move to another room, and the two never stand side by side.
void CardTableController::CheckRoomType() {
  const GameRoomInfo& room = Room();
  if (room.IsPrivateRoomNow()) {
    // Hides Button_move by itself, so only the other branch has to set that button.
    OnInviteBtn();
  } else {
    for (const Ref<SceneObject>& button : InviteFriendsBtn) SetShown(button, false);
    SetShown(Button_move, true);
  }
  // Leave and Cancel take turns: accepting an invitation swaps them, and this puts them back to
  // the usual state.
  SetShown(Button_out, true);
  SetShown(Button_Cancel_Invite, false);
  SetShown(info_jackpot, !room.IsGoldTypeGame() && !room.Is1VS1RoomNow());
  if (room.IsGoldTypeGame())
    OnGoldLogo();
  else if (Image_bi)
    Image_bi->Set(0);
}

void CardTableController::OnGoldLogo() {
  if (Image_bi) Image_bi->Set(1);
}

// Runs as a step of the script and reports its end through DoneProc. The new player is stored
// first, because the start button check that follows depends on who is in the room.
Routine CardTableController::Proc_EnterRoom_Ntf(Msg<Kavrin::EnterRoom_Ntf> m) {
  GameRoomInfo& room = Room();
  room.AddPlayerInfo(m->ui, m->seatNum);
  // The server's own notice of an accepted invitation is passed over in InviteFriendlyGame_Ntf.
  // The friend is marked here instead, on his arrival, with a notice made up on the spot.
  if (auto friends = FriendPanel(); friends && room.IsPrivateRoomNow()) {
    Kavrin::Lobby::InviteFriendlyGame_Ntf accepted;
    accepted.status = Kavrin::ResponseOfInvite::INVITE_ACCEPT;
    accepted.targetPID = m->ui.pid;
    friends->UpdateItemState(accepted);
  }
  if (m->ui.seatNum == room.MySeatNum) {
    MyInfo::Instance().userInfo_client.goldenGageMax = m->ui.goldenGageMax;
    MyInfo::Instance().userInfo_client.goldenGage = m->ui.goldenGage;
  }
  room.CheckStartButton();
  co_return _procScript->DoneProc();
}

// --- the start button ---------------------------------------------------------------------------

Routine CardTableController::Proc_StartBtnEnable_Ntf(Msg<Kavrin::StartBtnEnable_Ntf> m) {
  // The order matters: ShowStartButtonFrom compares this seat with the player's own, and
  // RefreshWaitUser then looks at whether the button is up.
  Room().gameStartSeatNum = m->seatNum;
  Room().CheckStartButton();
  CheckStartButton();
  RefreshWaitUser();
  co_return _procScript->DoneProc();
}

// Shows the start button only to the player whose seat the server has named, and only with enough
// players. With own seat 2, named seat 2 and three players, a threshold of 2 shows it and a
// threshold of 4 hides it.
void CardTableController::ShowStartButtonFrom(int players) {
  const GameRoomInfo& room = Room();
  // Both are -1 for a watcher while nobody may start.
  const bool mayStart = room.MySeatNum != -1 && room.gameStartSeatNum == room.MySeatNum &&
                        room.ReturnPlayerCount() >= players;
  SetShown(Button_GameStart, mayStart);
  // The own waiting mark gives way to the button. RefreshWaitUser keeps to the same rule, so the
  // mark doesn't come back while the button is up.
  if (auto me = PanelAt(0); me && mayStart && Button_GameStart) SetShown(me->Image_Wating, false);
}

void CardTableController::CheckStartButton() {
  SetShown(GameStartMessage, false);
  ShowStartButtonFrom(2);
}

// Stops an earlier wait before starting the next, so that at most one routine is waiting to set
// the message.
void CardTableController::CheckGoldRoomStartMessage() {
  startMessageWait_.Stop();
  ShowStartButtonFrom(GameStartMinimumNumber);
  if (GameStartMessage) startMessageWait_ = StartRoutine(CorShowGameStartMessageAfterTurnEnd());
}

// Looks at the own hand once a frame until its last card is gone, and only then counts the
// players. Someone who comes or goes during the wait is therefore counted correctly, and the
// message is hidden as well as shown by the result.
Routine CardTableController::CorShowGameStartMessageAfterTurnEnd() {
  const Ref<SceneObject> hand = HandGridAt(0);
  if (!hand) co_return;
  while (hand->ChildCount() > 0) co_await EndOfFrame();
  SetShown(GameStartMessage, Room().ReturnPlayerCount() < GameStartMinimumNumber);
}

void CardTableController::OnButtonGameStart() {
  SoundHelper::ClickNormalButton();
  Kavrin::GameStart_Req request;
  request.roomNum = Room().RoomNum();
  SendToGame(request);
}

// --- leaving ------------------------------------------------------------------------------------

// Asked again, the server takes a reserved departure back: a double tap must not count twice. Its
// first tap may be answered before the second comes, so only the time between them tells.
void CardTableController::OnButtonExit() {
  constexpr double kDoubleTap = 1;
  double now = Clock::Real();
  // The time runs from the last tap that counted. Taps at 10.0, 10.5 and 11.1 seconds: the second
  // is dropped after 0.5, the third counts after 1.1.
  if (now - exitPressed_ < kDoubleTap) return;
  exitPressed_ = now;  // taps that don't count must not put it off
  Request_ExitRoom();
}

// What a server decides comes as a notice. Only its silence and its refusals have none.
void CardTableController::OutRoom_Ans(Msg<Kavrin::OutRoom_Ans> m) {
  if (m->errorCode == 0) return;
  HideSpinner();  // whoever asked for it has shown it
  // Beyond this line the code is kNoAnswer and no departure is marked as reserved. What was set up
  // for leaving is undone below: the accepted invitation, the hidden Leave button and the planned
  // move.
  if (m->errorCode != kNoAnswer || ReserveExitRoom()) return;
  // Without "Leave", which a restriction or an accepted invitation has hidden, he could not go.
  if (Managers::Data().GameRoom().AcceptinvitationInfo) OnButtonCancelInvite(false);
  SetShown(Button_out, true);
  ForgetRoomMove();
  Dialogs::ToastInGame(RefusalText(m->errorCode));
}

// A server that sends such a notice may send no answer beside it.
void CardTableController::NoteThatExitIsAnswered() {
  // Raised locally, as if the server had sent it, for whoever listens for this type of answer.
  NetworkBroadcaster::On<Kavrin::OutRoom_Ans>().Raise(std::make_shared<Kavrin::OutRoom_Ans>());
}

// Anyone's reservation is recorded in the room, but the spinner and the planned move concern only
// the player himself.
void CardTableController::ExitSubscript_Ntf(Msg<Kavrin::ExitSubscript_Ntf> m) {
  Room().ExitReserve(m->pid, m->bExit != 0);
  if (m->pid != MyInfo::Instance().PID()) return;
  NoteThatExitIsAnswered();
  HideSpinner();  // whoever asked for it has shown it
  // The reservation was taken back, so the move that was to follow the departure is off and its
  // button may be pressed again.
  if (m->bExit == 0) ForgetRoomMove();
}

// The mark is more than decoration: on the player's own panel it is the state that ReserveExitRoom
// reads. Positions from maxUserNum on are ignored, so a room for five has marks at 0 to 4.
void CardTableController::ExitReserve(int position, bool reserved) {
  if (auto panel = PanelAt(position); panel && position < Room().RoomInfo.ri.maxUserNum)
    SetShown(panel->Image_ExitReserve, reserved);
}

// Only asks whether the player's departure is reserved and changes nothing. Without an own panel
// the answer is no.
bool CardTableController::ReserveExitRoom() {
  Ref<PlayerInfoController> me = PanelAt(0);
  return me && IsShown(me->Image_ExitReserve);
}

// Handles only what the player's own leaving ends at once. The changes on the table belong to
// Proc_UserOutRoom_Ntf.
void CardTableController::UserOutRoom_Ntf(Msg<Kavrin::UserOutRoom_Ntf> m) {
  if (m->pid != MyInfo::Instance().PID()) return;
  NoteThatExitIsAnswered();
  GameNetworkHandler::MarkAsLeaving();
  EndInviteChoice();
}

// The player's own departure goes to the exit process with the spinner up. Anyone else's only
// frees his seat.
Routine CardTableController::Proc_UserOutRoom_Ntf(Msg<Kavrin::UserOutRoom_Ntf> m) {
  if (m->pid == MyInfo::Instance().PID()) {
    ShowSpinner();
    GameNetworkHandler::Current().GameRoomExitProcess(Game().code, m->pid, m);
    OnLeftRoom();
  } else {
    ShowDeparture(m->pid);
  }
  co_return _procScript->DoneProc();
}

// The player is removed before anything is counted, and the waiting marks come after the start
// button because they depend on it.
void CardTableController::ShowDeparture(const std::string& pid) {
  Room().RemovePlayerInfo(pid);
  Room().CheckStartButton();
  CheckStartButton();
  RefreshWaitUser();
  if (!Room().IsPrivateRoomNow()) return;
  if (auto friends = FriendPanel(); friends && IsShown(Friends_side)) {
    friends->InitItemState(pid);
    friends->OnButtonRefresh();
  }
  OnInviteBtn();
}

void CardTableController::Restriction_Status_Ntf(Msg<Kavrin::Lobby::Restriction_Status_Ntf>) {
  HideSpinner();
  // A second request would take back a departure that is already reserved, so one is sent only
  // where none is marked.
  if (!ReserveExitRoom()) Request_ExitRoom();
  // With the button gone the player can't press Leave again and so cancel the departure.
  SetShown(Button_out, false);
}

// --- moving to another room ---------------------------------------------------------------------

void CardTableController::ShowMovingRoomButton(bool show) {
  // In a private room the call does nothing, whatever is asked, since the button stays hidden
  // there.
  if (!Room().IsPrivateRoomNow()) SetShown(Button_move, show);
}

void CardTableController::OnButtonMovingRoom() {
  // Locked before the request goes out, so a second tap can't ask twice. ForgetRoomMove unlocks
  // it.
  if (auto button = PartOf<Button>(Button_move)) button->interactable = false;
  AskGame(Kavrin::MovingRoom_Req());
}

// Drops the planned move and unlocks its button. The two belong together: a locked button stands
// for a move that is still under way.
void CardTableController::ForgetRoomMove() {
  Managers::Data().GameRoom().AcceptMoveRoomInfo = nullptr;
  if (auto button = PartOf<Button>(Button_move)) button->interactable = true;
}

// There are three outcomes. A refused move keeps the player here, code 0 stores where to go next
// and leaves, and any other code leaves with no move planned and its message queued.
void CardTableController::MovingRoom_Ans(Msg<Kavrin::MovingRoom_Ans> m) {
  if (GameNetworkHandler::IsMoveRefused(m->errorCode)) {
    ForgetRoomMove();
    return ShowRefusal("TEXT_GCTR_MOVINGROOM_ANS_E5_T",
                       LocalizeWapper::GetString("TEXT_GCTR_MOVINGROOM_ANS_E5"));
  }

  GameRoomDatas& rooms = Managers::Data().GameRoom();
  if (m->errorCode == 0) {
    const auto& ticket = rooms.RequestGameRoomInfo->CardGameQuickStartInfo;
    const Kavrin::RoomInfo& room = Room().RoomInfo.ri;
    // The list was filled by the kick answers of this room and must not go along to the next.
    Managers::Data().Login().BanList.clear();
    // The channel comes from the quick start ticket if there is one, otherwise from this room: a
    // ticket for channel 3 wins over a room in channel 5, and without a ticket it is 5.
    rooms.AcceptMoveRoomInfo =
        MoveRoomData{.IsMoveRoom = true,
                     .GameCode = room.gameCode,
                     .ChannelCode = ticket ? ticket->channelNo : room.channel,
                     .RoomType = room.roomType,
                     .RequestType = Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_QUICKSTART};
  } else {
    rooms.AcceptMoveRoomInfo = nullptr;
    Managers::MsgBox().EnqueueInfo(m);
  }
  Request_ExitRoom();
}

// --- boxes --------------------------------------------------------------------------------------

// The back button never leaves the room.
void CardTableController::BackButtonUp() {
  // One press closes one thing at most, in this order: friends, room information, emoticons.
  if (IsShown(Friends_side)) {
    FriendPanel()->OnButtonClose();
  } else if (IsShown(Box_RoomInfo)) {
    PartOf<PopupRoomInfoController>(Box_RoomInfo)->OnButtonClose();
  } else if (popupEmoticon && IsShown(popupEmoticon->object)) {
    popupEmoticon->Hide();
  }
}

void CardTableController::HidePopup() {
  SetShown(Friends_side, false);
  SetShown(Box_RoomInfo, false);
  if (popupEmoticon) popupEmoticon->Hide();
}

void CardTableController::ShowTopNotice(std::string text, float seconds) {
  if (!ServerNoticeObj) return;
  ServerNoticeObj->SetActive(false);  // a notice that is still up begins anew
  PlaceUnder(*ServerNoticeObj, nullptr);
  // Text and time are set while the banner is inactive, so it starts with the new values when it
  // is switched on.
  if (auto banner = ServerNoticeObj->GetComponent<PopupMissionNoticeController>()) {
    WriteText(banner->missionNotic, std::move(text));
    banner->ShowTime = seconds;
  }
  ServerNoticeObj->SetActive(true);
}

void CardTableController::Request_RoomGameInfo() const {
  Kavrin::RoomHistory_Req request;
  request.rid = Room().RoomNum();
  SendToGame(request);
}

// Returns true only when new figures were stored. On an error the old ones stay as they were.
bool CardTableController::RoomHistory_Ans(Msg<Kavrin::RoomHistory_Ans> m) {
  if (m->errorCode != 0) return false;
  GameRoomInfo& room = Room();
  room.PopupInfo_GameCount = m->roomHistory.totPlayCount;
  room.PopupInfo_UserCount = m->roomHistory.totPlayerCount;
  room.PopupInfo_AvgPotMoney = m->roomHistory.averagePot;
  room.PopupInfo_MaxPotMoney = m->roomHistory.maxPot;
  room.PopupInfo_WinHistory = m->roomHistory.gameResult;
  return true;
}

Routine CardTableController::Proc_RoomHistory(Msg<Kavrin::RoomHistory_Ans>) {
  Refresh_GameRoomPopupInfo();
  co_return _procScript->DoneProc();
}

void CardTableController::OnButtonShowGameRoomInfo() {
  SoundHelper::ClickNormalButton();
  Show_GameRoomPopupInfo(true);
}

void CardTableController::Show_GameRoomPopupInfo(bool show) {
  SetShown(Box_RoomInfo, show);
  if (auto box = PartOf<PopupRoomInfoController>(Box_RoomInfo); box && show)
    box->RefreshRoomHistory();
}

// Goes through the showing again because that is what asks the box to refresh. A closed box stays
// closed.
void CardTableController::Refresh_GameRoomPopupInfo() {
  if (IsShown(Box_RoomInfo)) Show_GameRoomPopupInfo(true);
}

// --- money notices ------------------------------------------------------------------------------

bool CardTableController::OverMoney_InGame_Ntf(Msg<Kavrin::OverMoney_InGame_Ntf> m) {
  MyInfo::Instance().StoreOverMoney(OverMoneyData(*m));  // a result may come before the step
  // The notice is stored whoever it is about. The result says whether it is about this player.
  return m->pid == MyInfo::Instance().PID();
}

Routine CardTableController::Proc_OverMoney(Msg<Kavrin::OverMoney_InGame_Ntf> m) {
  TellOfOverMoney(OverMoneyData(*m), Room().RoomInfo.ri.moneyType);
  // The balance follows the room's currency: the notice's gold in a gold room, its money
  // elsewhere.
  Room().TakeMyBalance(Room().IsGoldTypeGame() ? m->gold : m->money);
  co_return _procScript->DoneProc();
}

Routine CardTableController::_MoneyInsurance(Msg<Kavrin::Lobby::MoneyInsurance_Ntf> m) {
  if (TellsBalance(*m, Room().IsGoldTypeGame())) Room().TakeMyBalance(m->userMoney);
  co_return _procScript->DoneProc();
}

// These tables show no promotions.
Routine CardTableController::Proc_PromotionEnd_Ntf(Msg<Kavrin::Lobby::PromotionEnd_Ntf>) {
  // Though nothing is shown, the step must still report its end.
  co_return _procScript->DoneProc();
}
Routine CardTableController::Proc_PromotionUserInit_Ntf(Msg<Kavrin::Lobby::PromotionUserInit_Ntf>) {
  co_return _procScript->DoneProc();
}

}  // namespace client
