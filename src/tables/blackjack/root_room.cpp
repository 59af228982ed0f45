// Seats, the room's owner, the menu, reservations and the ways out.
#include "app/data/mediator.h"
#include "app/data/room_request.h"
#include "app/hub/msg_box.h"
#include "app/screen.h"
#include "tables/base/ask_game.h"
#include "tables/base/casino_widgets.h"
#include "tables/base/game_network_handler.h"
#include "tables/base/money_insurance.h"
#include "tables/base/show_hide_script.h"
#include "tables/base/table_messages.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/controls/chip_betting.h"
#include "tables/blackjack/controls/hand_buttons.h"
#include "tables/blackjack/seat/blackjack_player.h"
#include "tables/blackjack/views/mini_profile.h"
#include "tables/blackjack/views/notice_boards.h"

namespace client {

using namespace blackjack;

// No message name is passed here. The parameter type of each handler is all that tells which
// message it takes, so a changed signature also changes what is listened to.
void BlackjackGameSceneRoot::ListenToRoom() {
  TableMessages on(this);
  on(&ThisClass::UpdateRoomOwnerInfo);
  // Answers to the player's own request and notices about the table share one body, which tells
  // them apart at compile time by whether the message has an errorCode.
  on(&ThisClass::TakeSeat<bj::BlackJackTakeSeat_Ans>);
  on(&ThisClass::TakeSeat<bj::BlackJackTakeSeat_Ntf>);
  on(&ThisClass::TakeSeat<bj::BlackJackTakeSeatMulti_Ans>);
  on(&ThisClass::TakeSeat<bj::BlackJackTakeSeatMulti_Ntf>);
  on(&ThisClass::BlackJackStandUp_Ans);
  on(&ThisClass::BlackJackStandUp_Ntf);
  on(&ThisClass::ChangeSeatStatus_Ans);
  on(&ThisClass::ChangeSeatStatus_Ntf);
  on(&ThisClass::BanishFromRoom_Ans);
  on(&ThisClass::BlackJackMoveRoom_Ans);
  on(&ThisClass::BlackJackMakeRoom_Ans);
  on(&ThisClass::BlackJackLeaveRoom_Ans);
  on(&ThisClass::ReservationCancle_Ans);
}

// --- seats --------------------------------------------------------------------------------------

Ref<BlackjackPlayer> BlackjackGameSceneRoot::GetSeatPlayer(int number) const {
  // An unknown number gives an empty Ref, so a caller that takes the number from a message has to
  // test the result.
  for (const auto& seat : playerList)
    if (seat->SeatNum == number) return seat;
  return {};
}

// Goes by the seat number in the player's record, so it gives one seat even when he holds several,
// and nothing once that record is gone. MySeats asks the seats themselves instead.
Ref<BlackjackPlayer> BlackjackGameSceneRoot::MySeat() const {
  const bj::PlayerInfo* me = Data.GetMyBljPlayerInfo();
  return me ? GetSeatPlayer(me->seatNum) : nullptr;
}

// The list is a copy, so a caller may stand seats up while it walks through the result, as
// BlackJackStandUp_Ans does.
std::vector<Ref<BlackjackPlayer>> BlackjackGameSceneRoot::MySeats() const {
  std::vector<Ref<BlackjackPlayer>> mine;
  for (const auto& seat : playerList)
    if (seat->IsMyPlayer()) mine.push_back(seat);
  return mine;
}

void BlackjackGameSceneRoot::CountPlayers() {
  // Counts the records in the data, not the seats on the table, so this has to run after records
  // were added or removed.
  NoticeAllPlayerWin->SetPlayerCount(static_cast<int>(Data.GetBljPlayerInfoList().size()));
}

template <class M>
void BlackjackGameSceneRoot::TakeSeat(Msg<M> m) {
  // Only a message with an errorCode ends the spinner and can be refused. A notice goes straight
  // on to seating the player.
  if constexpr (requires { m->errorCode; }) {
    HideSpinner();
    switch (m->errorCode) {
      case 0: break;
      case 15: return Toast("TEXT_BJSR_TAKESEAT_ANS_E15");
      case 1009: return Toast("TEXT_BJSR_TAKESEAT_ANS_E1009");
      case 6116: return Toast("TEXT_BJSR_TAKESEAT_ANS_E6116");
      default: return ToastErrorCode(m->errorCode);
    }
  }
  PlayerSitDown(m->playerInfo);
  CountPlayers();
}

void BlackjackGameSceneRoot::PlayerSitDown(const bj::PlayerInfo& info) {
  // When the data does not take the record, the seat, the controls and the sound are all left
  // alone.
  if (!Data.AddPlayerInfo(info)) return;
  Ref<BlackjackPlayer> seat = GetSeatPlayer(info.seatNum);
  seat->SitDown();
  if (seat->IsMyPlayer()) {
    // The player's seats have changed, so the total kept for repeating a bet no longer fits.
    // PlayerStandUp resets it for the same reason.
    Data.bljTotalSameBetMoney = 0;
    Notice_Watching->Hide();
    DropdownMenu->Hide();
    ShowAll(Button_Emoticon_On);
    SetStartBtn(false);
    HideAll(RebetNoti);
    chipBettingRoot->Show(IsBettingStart, !IsBettingStart);
    if (IsBettingStart) {
      HideAll(betTimeTableCover);
      chipBettingRoot->UpdateBettingButtons(seat);
    }
    // Both this and UpdateMenuBtn look for the player through MySeat, so they need the record that
    // was added at the top. A further seat also passes here and switches the automatic options off
    // again.
    SetAutoOption();
    UpdateMenuBtn();
    // The betting clock is already running, so the new seat has to be opened for bets here. The
    // step is found by its name as text: renaming that routine means changing this string too.
    if (procScript->CurrentProcName() == "Proc_CountBettingTime") seat->InteractableMainBet(true);
    // Relies on the order of the state values: any state after betting counts as joining a round
    // already in play.
    if (CurGameState > TBLACKJACKT_GAME_STATE_BETTIME) IsPlayingMultiJoin = true;
  }
  PlayFx("FX_BJ_BJ_seat");
}

void BlackjackGameSceneRoot::PlayerStandUp(int number) {
  Ref<BlackjackPlayer> seat = GetSeatPlayer(number);
  if (!seat) return;
  HideAll(ContinueWinEffect);
  // Asked before the record is removed and the seat is cleared, because the answer is still needed
  // after the removal.
  bool wasMine = seat->IsMyPlayer();
  if (wasMine) {
    Data.bljTotalSameBetMoney = 0;
    autoBettingAutoButton->SetOn(false);
    // Giving up a further seat keeps the player at the table. Only the loss of his owner seat
    // turns him into a watcher.
    if (seat->IsOwnerSeat()) LeaveMySeat();
  }
  if (miniProfile->IsShow() && miniProfile->Player() == seat) miniProfile->Hide();
  Data.RemovePlayerInfo(number);
  // The start button stays on only if each seat that MySeats returns has bet. The test for an
  // empty list matters, because all_of is true for no seats and would switch the button on for a
  // player without any.
  if (auto mine = MySeats(); wasMine && IsBettingStart && !mine.empty())
    SetStartBtn(std::ranges::all_of(mine, [](auto& each) { return each->MadeBet(); }));
  // Has to follow RemovePlayerInfo: the menu asks MySeat whether the player is seated, and that
  // reads the record.
  UpdateMenuBtn();
  seat->StandUp();
}

// The player becomes a watcher.
void BlackjackGameSceneRoot::LeaveMySeat() {
  Notice_Watching->Show();
  DropdownMenu->Hide();
  OnClickCloseEmoticon();
  // The cancel button does not have to stay hidden: PlayerStandUp calls UpdateMenuBtn afterwards,
  // which sets it again from whatever reservation is left.
  HideAll(Button_Emoticon_On, button_Cancle_Book, pass_noti, autoBettingAutoButton,
          dealerRuleAutoButton);
  chipBettingRoot->Show(false, false);
  handBettingRoot->Show(false, false);
  SetStartBtn(false);
  // Standing up fulfils this one kind of reservation. A reserved move, new room or departure is
  // still waiting and must survive.
  if (Data.bljReservation == TRESERVATION_TYPE_STANDUP)
    Data.bljReservation = TRESERVATION_TYPE_NONE;
  UpdateBettingButtons();
}

void BlackjackGameSceneRoot::BlackJackStandUp_Ntf(Msg<bj::BlackJackStandUp_Ntf> m) {
  // Numbers without a seat are skipped by PlayerStandUp, and the count is refreshed once, after
  // the last one.
  for (int number : m->vecSeatNum) PlayerStandUp(number);
  CountPlayers();
}

void BlackjackGameSceneRoot::BlackJackStandUp_Ans(Msg<bj::BlackJackStandUp_Ans> m) {
  HideSpinner();
  // The player's first seat is looked up before anyone stands up, since MySeat finds nothing after
  // its record is removed.
  Ref<BlackjackPlayer> seat = GetSeatPlayer(m->seatNum), first = MySeat();
  // This code means that the request is kept for later, not refused. A further seat carries its
  // own mark, while the owner seat uses the reservation shared with the menu.
  if (seat && m->errorCode == kStandUpReserved) {
    if (!seat->IsOwnerSeat()) return seat->SetReserveExit(true);
    DropdownMenu->Hide();
    return ShowReservation(TRESERVATION_TYPE_STANDUP, "TEXT_BJSR_STANDUP_ANS_E_ETC");
  }
  if (m->errorCode != 0) return ToastErrorCode(m->errorCode);
  if (first) {
    first->SetBalance(m->chips);
    Mediator::SetCoin(m->chips);
    // Leaving the first seat gives up the further ones too. With a first seat 3 and a further seat
    // 4, an answer for 3 clears both, and an answer for 4 clears only 4.
    if (seat == first) {
      for (const auto& mine : MySeats()) PlayerStandUp(mine->SeatNum);
    } else {
      PlayerStandUp(m->seatNum);
      first->SetPlayerInfo();
    }
  }
  CountPlayers();
}

// --- the owner and the free seats ---------------------------------------------------------------

void BlackjackGameSceneRoot::RefreshTableSeatBtn(int changedSeat) {
  const Kavrin::ChannelCriterion& rules = Data.bljChannelCriterion;
  const bj::PlayerInfo* me = Data.GetMyBljPlayerInfo();
  // The server may still name an owner who has stood up. He takes a seat as any other watcher.
  bool ownsRoom = me && Data.BljOwner(MyInfo::Instance().PID());
  // The seat beside which further seats may be added. It is -1 for a watcher.
  int home = ownsRoom ? Data.bljOwnerInfo.seatNum : me ? me->seatNum : -1;
  for (const auto& seat : playerList) {
    bool isClosed = Data.IsClosed(seat->SeatNum);
    // Only direct neighbours qualify: from seat 3 these are 2 and 4. Without the test of home, a
    // watcher's -1 would be one away from seat 0 and offer it.
    bool canAdd = rules.multiSeat && !isClosed && home >= 0 && std::abs(seat->SeatNum - home) == 1;
    bool controls = ownsRoom && rules.controlBanish;
    if (ownsRoom) {
      // The owner first closes and opens the seat that he wants for himself.
      canAdd = canAdd && controls && (seat->SeatNum == changedSeat || seat->IsMultiJoin);
      // Remembers the offer, so a later refresh for another seat, or with -1 for no seat, does not
      // take it back.
      seat->IsMultiJoin |= canAdd;
    }
    // A watcher sees this at each seat and a seated player only at closed or addable ones. For the
    // owner it depends on the right to banish alone.
    seat->bgImageBefore->Set(ownsRoom ? controls : !me || isClosed || canAdd);
    SetShown(seat->btnJoin, !ownsRoom && !me && !isClosed);
    SetShown(seat->btnMultiJoin, canAdd);
    SetShown(seat->imgClosed, !ownsRoom && isClosed);
    SetShown(seat->btnOpen, controls && isClosed);
    // An owner with that right gets one button per seat: open on a closed seat, join on one he may
    // add, and close on the rest.
    SetShown(seat->btnClose, controls && !isClosed && !canAdd);
  }
}

void BlackjackGameSceneRoot::UpdateRoomKingIcon() {
  for (const auto& seat : playerList)
    SetShown(seat->roomKingIcon, seat->SeatNum == Data.bljOwnerInfo.seatNum);
}

void BlackjackGameSceneRoot::UpdateRoomOwnerInfo(Msg<bj::RoomOwnerInfo_Ntf> m) {
  // Stored first, because both calls below read the owner from the data.
  Data.bljOwnerInfo = m->ownerInfo;
  RefreshTableSeatBtn(-1);
  UpdateRoomKingIcon();
}

void BlackjackGameSceneRoot::ChangeSeatStatus_Ans(Msg<Kavrin::ChangeSeatStatus_Ans>) {
  // The table itself changes only when ChangeSeatStatus_Ntf arrives.
  HideSpinner();
}

void BlackjackGameSceneRoot::ChangeSeatStatus_Ntf(Msg<Kavrin::ChangeSeatStatus_Ntf> m) {
  if (!BlackjackData::IsSeatNumber(m->seatNum)) return;
  auto& statuses = Data.bljSeatInfo.seatStatus;
  // The stored list may be shorter than the table. Growing it keeps the known statuses and makes
  // room for the write below.
  statuses.resize(maxPlayer);
  statuses[m->seatNum] = static_cast<int>(m->seatStatus);
  // Naming the seat lets an owner who has just reopened it take it as a further seat.
  RefreshTableSeatBtn(m->seatNum);
}

void BlackjackGameSceneRoot::BanishFromRoom_Ans(Msg<Kavrin::BanishFromRoom_Ans> m) {
  if (m->errorCode != 0) ShowBanishRefusal("TEXT_BJSR_", m->errorCode);
}

// --- the menu -----------------------------------------------------------------------------------

void BlackjackGameSceneRoot::UpdateMenuBtn() {
  Kavrin::TRESERVATION_TYPE reserved = Data.bljReservation;
  const bj::ChannelConfig* channel = Data.Channel();
  bool isSeated = MySeat() != nullptr;
  // A seated player keeps these choices whatever he has left. With a minBet of 1000, a watcher
  // holding 900 loses the move and new room buttons. Without channel data the limit is not
  // applied.
  bool canPlay = isSeated || !channel || MyInfo::Instance().Coin() >= channel->minBet;
  // Only the kind already reserved disappears, so the player can still choose another. An
  // invitation removes all four choices.
  auto offers = [&](Kavrin::TRESERVATION_TYPE kind) {
    return reserved != kind && reserved != TRESERVATION_TYPE_INVITE;
  };
  button_Cancle_Book->Set(reserved);
  SetShown(button_Menu, reserved != TRESERVATION_TYPE_INVITE);
  SetShown(Button_Move, canPlay && offers(TRESERVATION_TYPE_MOVEROOM));
  SetShown(Button_MakeRoom, canPlay && offers(TRESERVATION_TYPE_CREATEROOM));
  SetShown(Button_Watch, isSeated && offers(TRESERVATION_TYPE_STANDUP));
  SetShown(Button_Quit, offers(TRESERVATION_TYPE_LEAVEROOM));
}

void BlackjackGameSceneRoot::OnClickOpenMenu() {
  PlayClickSound();
  DropdownMenu->Show();
}

void BlackjackGameSceneRoot::OnClickMenuCancel() {
  PlayClickSound();
  DropdownMenu->Hide();
}

void BlackjackGameSceneRoot::BackButtonUp() {
  if (IsShown(DropdownMenu)) DropdownMenu->Hide();
}

void BlackjackGameSceneRoot::OnClickMenuMove() {
  PlayClickSound();
  ShowSpinner();
  AskGame(bj::BlackJackMoveRoom_Req());
}

void BlackjackGameSceneRoot::OnClickMenuMakeRoom() {
  PlayClickSound();
  ShowSpinner();
  AskGame(bj::BlackJackMakeRoom_Req());
}

void BlackjackGameSceneRoot::OnClickMenuWatch() {
  Ref<BlackjackPlayer> seat = MySeat();
  // Checked before the spinner starts, since without a seat no request is sent and no answer would
  // come to stop it.
  if (!seat) return;
  PlayClickSound();
  ShowSpinner();
  seat->OnClickBlackJackStandUp_Req();
}

void BlackjackGameSceneRoot::OnClickMenuQuit() {
  PlayClickSound();
  Request_LeaveRoom();
}

// Quitting, an accepted move and an accepted new room all end here, and BlackJackLeaveRoom_Ans
// then decides whether the player really goes.
void BlackjackGameSceneRoot::Request_LeaveRoom() {
  ShowSpinner();
  AskGame(bj::BlackJackLeaveRoom_Req());
}

void BlackjackGameSceneRoot::ConfirmInviteFriendlyGame_Accept() {
  OnClickMenuQuit();
  HideAll(button_Menu);
}

// --- moving, leaving and reservations -----------------------------------------------------------

void BlackjackGameSceneRoot::ShowReservation(Kavrin::TRESERVATION_TYPE reservation,
                                             std::string_view toastKey) {
  // Set before the menu is redrawn, which reads it to show the cancel button and hide the reserved
  // choice.
  Data.bljReservation = reservation;
  UpdateMenuBtn();
  Toast(toastKey);
}

void BlackjackGameSceneRoot::BlackJackMoveRoom_Ans(Msg<bj::BlackJackMoveRoom_Ans> m) {
  using LocalizeWapper::GetString;
  DropdownMenu->Hide();
  // After success the spinner stays, because the request to leave follows at once and its answer
  // removes it.
  if (m->errorCode != 0) HideSpinner();
  switch (m->errorCode) {
    case 0:
      PlayClickSound();
      // A player with a bet in a round between dealing and result keeps the queued steps and sees
      // them out. In other cases they are dropped so that leaving need not wait for them.
      if (!IsMadeMyBet() || CurGameState < TBLACKJACKT_GAME_STATE_CARDDEAL ||
          CurGameState > TBLACKJACKT_GAME_STATE_RESULT)
        DeleteStepsOfTable(*procScript);
      // Comes before the request to leave. If that is refused, BlackJackLeaveRoom_Ans forgets the
      // destination again.
      GameNetworkHandler::AcceptMove(GAME_CODE_BLACKJACK,
                                     Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_QUICKSTART);
      return Request_LeaveRoom();
    case 1:
    case 5:
      return ShowRefusal("TEXT_BJSR_MOVEROOM_ANS_E_T_1", GetString("TEXT_BJSR_MOVEROOM_ANS_E5"));
    case 1008:
    case 1013:
    case 1103:
      return Managers::MsgBox().EnterGameRoom_Error(m->errorCode, GAME_CODE_BLACKJACK,
                                                    Data.ChannelCode(), 0, 0);
    case kNotEnoughGold:
      return ShowRefusal("TEXT_BJSR_MOVEROOM_ANS_E_T_2", GetString("TEXT_BJSR_MOVEROOM_ANS_E6051"));
    case kMoveReserved:
      return ShowReservation(TRESERVATION_TYPE_MOVEROOM, "TEXT_BJSR_MOVEROOM_ANS_E50104");
    case kNoAnswer: return ToastErrorCode(m->errorCode);
    default:
      return ShowRefusal("TEXT_BCTGSR_MOVEROOM_ANS_E5_T",
                         LocalizeWapper::Format("방 이동 요청 실패 .({0})", m->errorCode));
  }
}

void BlackjackGameSceneRoot::BlackJackMakeRoom_Ans(Msg<bj::BlackJackMakeRoom_Ans> m) {
  HideSpinner();
  DropdownMenu->Hide();
  switch (m->errorCode) {
    case 0:
      GameNetworkHandler::AcceptMove(GAME_CODE_BLACKJACK,
                                     Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_CREATEROOM);
      return Request_LeaveRoom();
    case kCreateReserved:
      return ShowReservation(TRESERVATION_TYPE_CREATEROOM, "TEXT_BJSR_MAKEROOM_ANS_E50101");
    case kNoAnswer: return ToastErrorCode(m->errorCode);
    default: return ShowMakeRoomRefusal("TEXT_BJSR_", m->errorCode);
  }
}

void BlackjackGameSceneRoot::BlackJackLeaveRoom_Ans(Msg<bj::BlackJackLeaveRoom_Ans> m) {
  HideSpinner();
  DropdownMenu->Hide();
  if (m->errorCode == 0 || m->errorCode == kLeftForInvitation || IsForcedLeave(m->errorCode)) {
    GameNetworkHandler::MarkAsLeaving();
    // Without a bet of his own the player has nothing to wait for, so the table's steps are
    // dropped before the departure is queued.
    if (!IsMadeMyBet()) DeleteStepsOfTable(*procScript);
    DeleteAllWaitProc();
    // Queued as a step instead of run at once, so the departure takes its turn in the script.
    procScript->AddProc(STEP(Proc_LeaveRoom), m);
    showCancelReserveBtn = true;
  } else if (showCancelReserveBtn && m->errorCode == kInviteReserved) {
    ShowReservation(TRESERVATION_TYPE_INVITE, "TEXT_BJSR_LEAVEROOM_ANS_E50105");
  } else if (showCancelReserveBtn && m->errorCode == kLeaveReserved) {
    // While showCancelReserveBtn is false, this code and the invitation's fall through to the last
    // branch, which stores no reservation.
    ShowReservation(TRESERVATION_TYPE_LEAVEROOM, "TEXT_BJSR_LEAVEROOM_ANS_E50102");
  } else {
    // The player stays, so a destination noted for a move or a new room must not be used by a
    // later departure.
    Managers::Data().GameRoom().ForgetDestination();
    UpdateMenuBtn();  // an accepted invitation has hidden the menu
    if (!IsReserved(m->errorCode)) ToastErrorCode(m->errorCode);
  }
}

Routine BlackjackGameSceneRoot::Proc_LeaveRoom(Msg<bj::BlackJackLeaveRoom_Ans> m) {
  DebugLog::KELog("Proc_LeaveRoom");
  ShowDimSpinner();
  if (IsForcedLeave(m->errorCode)) {
    Managers::MsgBox().SetReady();
    Managers::MsgBox().EnqueueInfo(m);
  }
  Managers::Sound().StopSFX();
  GameNetworkHandler::Current().GameRoomExitProcess(GAME_CODE_BLACKJACK, MyInfo::Instance().PID());
  // Marks the step as finished for the script. Nothing is awaited here, and the co_return below is
  // what makes this a coroutine.
  procScript->DoneProc();
  co_return;
}

void BlackjackGameSceneRoot::ReservationCancle_Ans(Msg<Kavrin::ReservationCancle_Ans> m) {
  constexpr std::array kToasts = {
      "TEXT_BJSR_RESERVATIONCANCEL_ANS_1", "TEXT_BJSR_RESERVATIONCANCEL_ANS_2",
      "TEXT_BJSR_RESERVATIONCANCEL_ANS_3", "TEXT_BJSR_RESERVATIONCANCEL_ANS_4",
      "TEXT_BJSR_RESERVATIONCANCEL_ANS_5"};
  // A further seat has a reservation of its own, beside that of the player.
  Ref<BlackjackPlayer> seat = GetSeatPlayer(m->seatNum);
  if (m->errorCode != 0) {
    // A second press, after the first has taken the reservation back.
    if (Data.bljReservation == TRESERVATION_TYPE_NONE && !(seat && seat->IsReserveExit)) return;
    if (m->errorCode == 30) HideAll(Button_Move, Button_MakeRoom, Button_Watch, Button_Quit);
    return ToastErrorCode(m->errorCode);
  }
  // Only the mark of this further seat is taken back. The reservation shared with the menu stays
  // as it is.
  if (m->reservation == TRESERVATION_TYPE_STANDUP && seat && seat->IsReserveExit)
    return seat->SetReserveExit(false);
  if (Data.bljReservation == TRESERVATION_TYPE_NONE) return;

  // The list starts at value 1, so a value of 3 picks the entry at index 2. It is read before the
  // reservation is reset below, and a value without an entry shows no toast.
  if (const char* key = ItemAt(kToasts, static_cast<int>(Data.bljReservation) - 1)) Toast(key);
  Managers::Data().GameRoom().ForgetDestination();
  Data.bljReservation = TRESERVATION_TYPE_NONE;
  UpdateMenuBtn();
}

}  // namespace client
