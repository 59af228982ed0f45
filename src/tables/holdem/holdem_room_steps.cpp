// Players who come and go, and the own player's ways out of the room.
#include "app/base/proc_script.h"
#include "app/data/mediator.h"
#include "app/data/room_request.h"
#include "app/hub/msg_box.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "net/network_controller_game.h"
#include "protocol/Kavrin/BErrorCode.h"
#include "protocol/Kavrin/QuickStartInfo.h"
#include "startup/login_datas.h"
#include "tables/base/game_network_handler.h"
#include "tables/holdem/holdem_common.h"
#include "tables/holdem/popups/holdem_invite_popup.h"
#include "tables/holdem/popups/holdem_menu.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

using namespace holdem;
using enum Kavrin::BErrorCode;
using enum Kavrin::TRESERVATION_TYPE;

namespace {

// Puts the notice in front of an over-money message that already waits, by moving that message to
// the back. A queue holding only over-money first becomes over-money, notice and then notice,
// over-money. With none waiting, the notice is simply added.
void QueueAheadOfOverMoney(Msg<Kavrin::UserOutRoom_Ntf> notice) {
  constexpr std::string_view kOverMoney = "Kavrin::OverMoney_InGame_Ntf";
  MsgBoxManager& boxes = Managers::MsgBox();
  boxes.EnqueueInfo(notice);
  if (Msg<IRuxMsg> overMoney = boxes.GetInfoFromQueue(kOverMoney)) {
    boxes.RemoveQueueInfo(kOverMoney);
    boxes.EnqueueInfo(overMoney);
  }
}

}  // namespace

// --- seats --------------------------------------------------------------------------------------

bool HoldemSceneRoot::IsHandShown() const {
  // Relies on the order of the enumeration's values: the states of play have to stay between START
  // and RESULT.
  return IsWithin(CurGameState, THOLDEM_GAME_STATE_START, THOLDEM_GAME_STATE_RESULT);
}

void HoldemSceneRoot::OnSeatsChanged() {
  if (!IsHandShown()) SetMessageIfNotEnoughPeople();
}

void HoldemSceneRoot::HoldemTakeSeatMyInfo_Ntf(Msg<Holdem::HoldemTakeSeatMyInfo_Ntf> m) {
  GameMng->SetMyPlayer(*m);
  OnSeatsChanged();
}

Routine HoldemSceneRoot::Proc_TakeSeatOtherUser_Ntf(Msg<Holdem::HoldemTakeSeatOtherUser_Ntf> m) {
  KELog("Proc_TakeSeatOtherUser_Ntf start");
  const Holdem::PlayerInfo& player = m->playerInfo;
  // Only a player who really got a seat changes the invite list and the buttons; a failed seating
  // is logged, and the step still ends its turn.
  if (GameMng->SetOtherPlayer(*m)) {
    if (IsFriendRoom())
      if (auto buddy = InvitePopup->IsExistBuddy(player.playerId)) buddy->EnterComplete();
    // Called for every newcomer, because ShowInviteButton itself checks that the own player owns a
    // friend room.
    if (Ref<HoldemPlayer> seat = GameMng->FindPlayer(player.playerId))
      ShowInviteButton(seat->UISeatNum, false);
    OnSeatsChanged();
  } else {
    KELog("CorTakeSeatOtherUser_Ntf fail : " + player.playerId + " = " + player.nickName);
  }
  KELog("Proc_TakeSeatOtherUser_Ntf end");
  MainProc->DoneProc();
  co_return;
}

Routine HoldemSceneRoot::Proc_LeaveRoomUser_Ntf(Msg<Holdem::HoldemLeaveRoomUser_Ntf> m) {
  // Being a queued step, this empties the seat only after the steps that came before it have been
  // shown. A bet of the leaving player is thus still played at his seat.
  if (Ref<HoldemPlayer> seat = GameMng->FindPlayer(m->playerId))
    seat->LeaveRoom();
  else
    KELog("CorLeaveRoomUser_Ntf Not find Player : " + m->playerId);
  OnSeatsChanged();
  MainProc->DoneProc();
  co_return;
}

void HoldemSceneRoot::HoldemStandUp_Ans(Msg<Holdem::HoldemStandUp_Ans> m) {
  // The chips overwrite the balance that matches their type. An answer with another chip type
  // changes neither.
  if (m->chipType == Kavrin::TCHIP_TYPE::TCHIP_TYPE_MONEY) Mediator::SetMoney(m->chips);
  if (m->chipType == Kavrin::TCHIP_TYPE::TCHIP_TYPE_GOLD) Mediator::SetCoin(m->chips);
}

void HoldemSceneRoot::HoldemRoomInfo_Ans(Msg<Holdem::HoldemRoomInfo_Ans> m) {
  if (m->errorCode == 0) Data.Take(*m);
}

// --- the room's owner ---------------------------------------------------------------------------

bool HoldemSceneRoot::IsMeRoomOwner() const {
  // False as long as no owner is known or his seat has no PlayerInfo, so callers need no check of
  // their own.
  return RoomOwnerPlayer && RoomOwnerPlayer->PlayerInfo &&
         MySeat().Holds(RoomOwnerPlayer->PlayerInfo->playerId);
}

void HoldemSceneRoot::RoomOwnerInfo_Ntf(Msg<Holdem::RoomOwnerInfo_Ntf> m) {
  for (const Ref<HoldemPlayer>& seat : GameMng->GetRoomJoinPlayerList()) {
    bool isOwner = seat->Holds(m->ownerInfo.playerId);
    // Set for every joined player before the loop skips the others, so that a former owner loses
    // the mark when the room changes hands.
    SetShown(seat->ImgRoomOnwer, isOwner);
    if (!isOwner) continue;
    RoomOwnerPlayer = seat;
    Data.HDOwnerInfo.playerId = m->ownerInfo.playerId;
    if (seat->IsMine())
      Managers::Data().Login().RemainBanishCount = static_cast<int>(m->ownerInfo.banRemainCount);
  }
  // Has to follow the loop: ShowInviteButton asks IsMeRoomOwner, which reads the RoomOwnerPlayer
  // set there.
  SetInviteBtn();
}

void HoldemSceneRoot::ShowInviteButton(int uiSeatNum, bool isShown) {
  if (IsMeRoomOwner() && Room().roomType == GAMEROOM_TYPE_GOLD_FRIEND)
    SetShown(AtSeat(Invite5PlayerArr, Invite9PlayerArr, uiSeatNum), isShown);
}

void HoldemSceneRoot::SetInviteBtn() {
  // Only turns buttons on, at empty seats. They are turned off by Proc_TakeSeatOtherUser_Ntf when
  // someone sits down and by InitGame for the whole table.
  for (const Ref<HoldemPlayer>& seat : GameMng->PlayerList)
    if (!seat->IsSit) ShowInviteButton(seat->UISeatNum, true);
}

// --- leaving ------------------------------------------------------------------------------------

void HoldemSceneRoot::Request_ExitRoomHoldem() const {
  GameNetworkHandler::Request_CardGameOutRoom(GAME_CODE_HOLDEM, Data.HDRoomInfo.rid);
}

void HoldemSceneRoot::HoldemLeaveRoom_Ans(Msg<Holdem::HoldemLeaveRoom_Ans> m) {
  HideSpinner();
  // The codes fall into four groups: leave now, leave after the hand by reservation, out of chips,
  // and refused. A code that isn't listed counts as a refusal, so a new reason to leave needs its
  // own case.
  switch (static_cast<Kavrin::BErrorCode>(m->errorCode)) {
    // The zero value, which means success here as in the other answers.
    case Kavrin::BErrorCode{}:
    case ErrorCode_BettingPassCountZero:
    case NoticeCode_LeaveRoomByInvite:
    case NoticeCode_LeaveRoomByDeleted:
    case NoticeCode_ForceMoveToLobby:
    case NoticeCode_Banished:
      GameNetworkHandler::MarkAsLeaving();
      StartRoutine(CorLeaveRoom(m));
      break;
    case NoticeCode_ReserveLeaveRoom: ReserveDeparture(TRESERVATION_TYPE_LEAVEROOM); break;
    case NoticeCode_ReserveInvite: ReserveDeparture(TRESERVATION_TYPE_INVITE); break;
    // While a hand is shown or its result is still queued, the answer is kept in LeaveRoom_Ans,
    // and Proc_GameResult_Ntf starts the departure. The pending check covers a result that has
    // come although the state doesn't show a hand.
    case NoticeCode_LeaveRoomByNotEnoughChip:
      // Between hands no result is coming that would let him go.
      if (IsHandShown() || MainProc->IsProcPending("Proc_GameResult_Ntf"))
        LeaveRoom_Ans = m;
      else
        StartRoutine(CorLeaveRoom(m));
      break;
    default:  // refused, and with it a granted move to another room or an accepted invitation
      // Puts the menu back to where it was before the request, so that the player can go on in
      // this room and ask again.
      Menu->IsMoveRoomOK = false;
      Menu->IsOpenMen = true;
      Menu->ActiveIviteCancleBtn(false);
      HideAll(MySeat().AniReserveInvite);
      Managers::Data().GameRoom().ForgetDestination();
      Dialogs::ToastInGame(RefusalText(m->errorCode));
  }
}

// Runs beside the queue and not as a step of it, so it may wait for MainProc without blocking it
// and must not call DoneProc.
Routine HoldemSceneRoot::CorLeaveRoom(Msg<Holdem::HoldemLeaveRoom_Ans> m) {
  // The start of a hand marks every seat as playing, also that of a player who was let go just
  // before the deal. No more follows for him once the lobby server has confirmed his departure, or
  // without a connection; what has come by then is still shown.
  auto isResultToCome = [this] {
    NetworkController_Game& network = Managers::GameNetwork();
    return IsHandShown() &&
           (!MainProc->EmptyProc() ||
            (network.IsGSConnected() &&
             network.joinGameType != NetworkController_Game::JoinGameType::Accept_OutRoom));
  };
  // A player who isn't in the hand goes without waiting. For the others the second condition holds
  // until the result step is done, even if IsHandShown has already turned false.
  if (MySeat().IsInHand())
    co_await While(
        [&] { return isResultToCome() || MainProc->CurrentProcName() == "Proc_GameResult_Ntf"; });
  ShowDimSpinner();
  co_await Seconds(1);
  // The notice of the departure, which has come by now, tells some reasons itself.
  MsgBoxManager& boxes = Managers::MsgBox();
  // Nothing is queued for a plain departure (0), for one by invitation, or when a UserOutRoom_Ntf
  // already waits to tell the reason. That keeps the player from reading two messages about the
  // same departure.
  if (m->errorCode != 0 && m->errorCode != static_cast<int>(NoticeCode_LeaveRoomByInvite) &&
      !boxes.HasInfoInQueue("Kavrin::UserOutRoom_Ntf")) {
    boxes.SetReady();
    boxes.EnqueueInfo(m);
  }
  CheckOverMoney();  // what has come since the last result
  // The last act, after the messages are queued, since it takes the player out of the room.
  GameNetworkHandler::Current().GameRoomExitProcess(GAME_CODE_HOLDEM, MyInfo::Instance().PID());
}

Routine HoldemSceneRoot::CorUserOutRoom_Ntf(Msg<Kavrin::UserOutRoom_Ntf> m) {
  using enum Kavrin::REASON_OUTROOM;
  co_await EndOfFrame();
  // The notice also comes for other players; only the own departure clears the ban list and may
  // queue a message.
  if (m->pid == MyInfo::Instance().PID()) {
    Managers::Data().Login().BanList.clear();
    // Just these two reasons are told by the notice. For any other, CorLeaveRoom finds no notice
    // in the queue and uses the error code of its answer.
    if (m->reason == REASON_OUTROOM_DAILY_LIMIT_MONEY || m->reason == REASON_OUTROOM_BANNED)
      QueueAheadOfOverMoney(m);
  }
  // Proc and not MainProc, because OnEnabled registers this step with the second queue.
  Proc->DoneProc();
}

void HoldemSceneRoot::Restriction_Status_Ntf(Msg<Kavrin::Lobby::Restriction_Status_Ntf>) {
  HideSpinner();
  // With a reservation standing, the exit entry carries the cancel label, so it isn't pressed a
  // second time.
  if (!MySeat().IsReserveLeave) Menu->OnClickRoomLeave();
  Menu->OnClickMenuClose();
  Menu->IsOpenMen = false;
}

// --- moving to another room ---------------------------------------------------------------------

void HoldemSceneRoot::MovingRoom_Ans(Msg<Kavrin::MovingRoom_Ans> m) {
  // Cleared for every answer, also a refused one, so that the menu no longer counts a request as
  // under way.
  Menu->IsMoveRoomSend = false;
  // Three outcomes: a refusal is shown and the player stays, 0 grants the move, and any other
  // error queues its message but still leaves the room.
  if (GameNetworkHandler::IsMoveRefused(m->errorCode))
    return ShowRefusal("TEXT_HSR_MOVINGROOM_ANS_E_T", GetString("TEXT_HSR_MOVINGROOM_ANS_E5"));
  if (m->errorCode == 0) {
    Menu->IsMoveRoomOK = true;
    Managers::Data().Login().BanList.clear();
    GameRoomDatas& rooms = Managers::Data().GameRoom();
    // Stored before the request to leave goes out. A refused departure or a cancelled reservation
    // drops it again through ForgetDestination. The channel is read from the quick start request
    // that asked for the move, which must still be there.
    rooms.AcceptMoveRoomInfo =
        MoveRoomData{.IsMoveRoom = true,
                     .GameCode = GAME_CODE_HOLDEM,
                     .ChannelCode = rooms.RequestGameRoomInfo->CardGameQuickStartInfo->channelNo,
                     .RoomType = Data.HDRoomInfo.roomType,
                     .RequestType = Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_QUICKSTART};
  } else {
    Managers::MsgBox().EnqueueInfo(m);
  }
  Request_ExitRoomHoldem();
}

void HoldemSceneRoot::HoldemMoveRoom_Ans(Msg<Holdem::HoldemMoveRoom_Ans> m) {
  // Only a reserved move is handled here; every other code, 0 included, is ignored.
  if (m->errorCode != static_cast<int>(NoticeCode_ReserveMoveRoom)) return;
  PlaySound(SND_TS_RESERVE_ROOM_OUT);
  ReserveDeparture(TRESERVATION_TYPE_MOVEROOM);
}

// --- reservations -------------------------------------------------------------------------------

void HoldemSceneRoot::ReserveDeparture(Kavrin::TRESERVATION_TYPE kind) {
  // Keeps the kind beside the seat's own flag, so that it is known which reservation stands.
  // ReservationCancle_Ans resets it to NONE.
  Data.HDLeaveReserveType = kind;
  MySeat().ReserveLeaveRoom(true);
}

void HoldemSceneRoot::LeaveReservation_Ntf(Msg<Holdem::LeaveReservation_Ntf> m) {
  Ref<HoldemPlayer> seat = GameMng->FindPlayer(m->playerId);
  if (!seat) return;
  seat->NoteLeaveReservation();
  // The mark is for any seat, but the exit entry belongs to the own player alone.
  if (seat->IsMine()) Menu->SetExitLabel("TEXT_HSR_LEAVERESERVATION_CANCEL");
}

void HoldemSceneRoot::ReservationCancle_Ntf(Msg<Holdem::ReservationCancle_Ntf> m) {
  if (Ref<HoldemPlayer> seat = GameMng->FindPlayer(m->playerId)) seat->ReserveLeaveRoom(false);
}

void HoldemSceneRoot::ReservationCancle_Ans(Msg<Kavrin::ReservationCancle_Ans> m) {
  // A failed cancellation changes nothing, so the reservation stands and can be cancelled again.
  if (m->errorCode != 0) return Dialogs::ToastErrorCode(m->errorCode);
  // Undoes everything a reservation may have set, including the destination of a granted move. If
  // that stayed, it would outlive the departure it was meant for.
  MySeat().ReserveLeaveRoom(false);
  Data.HDLeaveReserveType = TRESERVATION_TYPE_NONE;
  Managers::Data().GameRoom().ForgetDestination();
  Menu->IsMoveRoomOK = false;
  Menu->IsOpenMen = true;
}

}  // namespace client
