// The ways out of the room, and the notices of the servers about the room and the account.
#include "app/base/event.h"
#include "app/data/room_request.h"
#include "app/hub/msg_box.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "features/security/over_money_data.h"
#include "lobby/bars/level_commands.h"
#include "tables/baccarat/root_views.h"
#include "tables/base/ask_game.h"
#include "tables/base/game_network_handler.h"
#include "tables/base/money_insurance.h"

namespace client {

using namespace baccarat;
using Root = BaccarratGameSceneRoot;
using enum Kavrin::TRESERVATION_TYPE;

namespace {
constexpr int kTableRedrawn = 50301, kRoundCancelled = 50302;
}

// --- leaving ------------------------------------------------------------------------------------

void Root::Request_LeaveRoom() {
  // The room is not left here. BaccaratLeaveRoom_Ans() decides by the answer whether the player
  // goes, waits or stays.
  ShowDimSpinner();
  AskGame(bct::BaccaratLeaveRoom_Req());
}

void Root::OnButtonRoomOut() {
  PlayClickSound();
  Request_LeaveRoom();
}

// Leaves without asking the server, by sending a freshly made answer down the usual path.
void Root::RoomOut() { BaccaratLeaveRoom_Ans(std::make_shared<bct::BaccaratLeaveRoom_Ans>()); }

void Root::ConfirmInviteFriendlyGame_Accept() {
  Request_LeaveRoom();
  SetShown(button_Menu, false);
}

void Root::BaccaratLeaveRoom_Ans(Msg<bct::BaccaratLeaveRoom_Ans> m) {
  HideSpinner();
  DropdownMenu->Hide();
  RuleChart->Hide();
  // An accepted leave, one for an invitation and a forced one all end in the same step;
  // Proc_LeaveRoom() tells the forced one apart again by its code.
  if (m->errorCode == 0 || m->errorCode == kLeftForInvitation || IsForcedLeave(m->errorCode)) {
    GameNetworkHandler::MarkAsLeaving();
    // Without a bet the waiting table steps are dropped, so the exit comes soon. With one they
    // stay, and the exit queues up behind them.
    if (!IsMadeMyBet()) DeleteStepsOfTable(*_procScript);  // else he sees his result first
    _procScript->AddProc(STEP(Proc_LeaveRoom), m);
    showCancelReserveBtn = true;
  } else if (showCancelReserveBtn && m->errorCode == kLeaveReserved) {
    Reserve(TRESERVATION_TYPE_LEAVEROOM, "TEXT_BCTGSR_LEAVEROOM_ANS_E50102");
  } else if (showCancelReserveBtn && m->errorCode == kInviteReserved) {
    Reserve(TRESERVATION_TYPE_INVITE, "TEXT_BCTGSR_LEAVEROOM_ANS_E50105");
  } else {
    // The leave was refused, so a room chosen as the next one must not linger until a later exit.
    Managers::Data().GameRoom().ForgetDestination();
    UpdateMenuBtn();  // an accepted invitation has hidden the menu
    if (!IsReserved(m->errorCode)) ToastErrorCode(m->errorCode);
  }
}

Routine Root::Proc_LeaveRoom(Msg<bct::BaccaratLeaveRoom_Ans> m) {
  ShowDimSpinner();
  // The reason for a forced leave is queued before the exit process starts.
  if (IsForcedLeave(m->errorCode)) {
    Managers::MsgBox().SetReady();
    Managers::MsgBox().EnqueueInfo(m);
  }
  Data.bctWasPlayerBet = Data.bctWasBankerBet = false;
  Managers::Sound().StopSFX();
  GameNetworkHandler::Current().GameRoomExitProcess(GAME_CODE_BACCARAT, MyInfo::Instance().PID());
  _procScript->DoneProc();
  co_return;
}

// --- to another room ----------------------------------------------------------------------------

void Root::OnButtonMoveRoom() {
  PlayClickSound();
  ShowDimSpinner();
  AskGame(bct::BaccaratMoveRoom_Req());
}

void Root::OnButtonMakeRoom() {
  PlayClickSound();
  ShowDimSpinner();
  AskGame(bct::BaccaratMakeRoom_Req());
}

void Root::LeaveFor(Kavrin::ROOM_REQUEST_TYPE nextRoom) {
  // The kind of the next room is noted before the request to leave, so it is known by the time the
  // exit is granted.
  GameNetworkHandler::AcceptMove(GAME_CODE_BACCARAT, nextRoom);
  Request_LeaveRoom();
}

void Root::BaccaratMoveRoom_Ans(Msg<bct::BaccaratMoveRoom_Ans> m) {
  using LocalizeWapper::GetString;
  HideSpinner();
  DropdownMenu->Hide();
  switch (m->errorCode) {
    case 0:
      // The move is granted, but this room must still be left, so LeaveFor() starts a second
      // exchange with the server. Without a bet of his own the player has nothing to wait for, and
      // the table's steps go at once.
      Data.bctWasPlayerBet = Data.bctWasBankerBet = false;
      if (!IsMadeMyBet()) DeleteStepsOfTable(*_procScript);
      return LeaveFor(Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_QUICKSTART);
    case 1:
    case 5:
      return ShowRefusal("TEXT_BCTGSR_MOVEROOM_ANS_E5_T", GetString("TEXT_BCTGSR_MOVEROOM_ANS_E5"));
    case 1008:
    case 1013:
    case 1103:
      return Managers::MsgBox().EnterGameRoom_Error(m->errorCode, GAME_CODE_BACCARAT,
                                                    Data.ChannelCode(), 0, 0);
    case kNotEnoughGold:
      return ShowRefusal("TEXT_BCTGSR_MOVEROOM_ANS_E6051_T",
                         GetString("TEXT_BCTGSR_MOVEROOM_ANS_E6051"));
    case kMoveReserved:
      return Reserve(TRESERVATION_TYPE_MOVEROOM, "TEXT_BCTGSR_MOVEROOM_ANS_E50104");
    case kNoAnswer: return ToastErrorCode(m->errorCode);
    default:
      ShowRefusal("TEXT_BCTGSR_MOVEROOM_ANS_E5_T",
                  LocalizeWapper::Format("방 이동 요청 실패 .({0})", m->errorCode));
  }
}

void Root::BaccaratMakeRoom_Ans(Msg<bct::BaccaratMakeRoom_Ans> m) {
  HideSpinner();
  DropdownMenu->Hide();
  switch (m->errorCode) {
    // As with a move, a granted request only starts the leaving; the new room is asked for with a
    // different request type.
    case 0: return LeaveFor(Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_CREATEROOM);
    case kCreateReserved:
      return Reserve(TRESERVATION_TYPE_CREATEROOM, "TEXT_BCTGSR_MAKEROOM_ANS_E50101");
    case kNoAnswer: return ToastErrorCode(m->errorCode);
    default: ShowMakeRoomRefusal("TEXT_BCTGSR_", m->errorCode);
  }
}

// --- reservations -------------------------------------------------------------------------------

void Root::Reserve(Kavrin::TRESERVATION_TYPE reservation, std::string_view toastKey) {
  // The reservation is stored before the menu is refreshed, since UpdateMenuBtn() reads it from
  // the data. The player stays in the room meanwhile.
  Data.bctReservation = reservation;
  UpdateMenuBtn();
  ShowToast1(LocalizeWapper::GetString(toastKey));
}

void Root::ReservationCancle_Ans(Msg<Kavrin::ReservationCancle_Ans> m) {
  bctDropDownMenu->ReservationCancle_Ans(*m);
}

// --- notices about the service ------------------------------------------------------------------

bool Root::CasinoServerNotice_Ntf(Msg<Kavrin::CasinoServerNotice_Ntf> m) {
  // Only these two notices get a step, and only in the room; for any other code the answer is
  // false.
  return IsInRoom() && (m->noticeCode == kTableRedrawn || m->noticeCode == kRoundCancelled);
}

Routine Root::Proc_CasinoServerNotice_Ntf(Msg<Kavrin::CasinoServerNotice_Ntf> m) {
  // Both notices set the table up anew through GameInit(), but only a cancelled round is announced
  // and cleared first.
  if (m->noticeCode == kRoundCancelled) {
    ShowToast2(LocalizeWapper::GetString("TEXT_BCTGSR_CASINOSERVERNOTICE_E50302"));
    ClearRound();
  }
  GameInit();
  _procScript->DoneProc();
  co_return;
}

void Root::Restriction_Status_Ntf(Msg<Kavrin::Lobby::Restriction_Status_Ntf>) {
  // The old spinner is ended first, because the request to leave shows one of its own.
  HideSpinner();
  Request_LeaveRoom();
}

void Root::Maintenance_Ntf(Msg<Kavrin::Lobby::Maintenance_Ntf> m) {
  constexpr int kBegins = 3;
  // Any other step is just a warning with the time left. On step 3 the player is taken out of the
  // room.
  if (m->info.step != kBegins)
    return ShowToast2(LocalizeWapper::Format("TEXT_BCTGSR_MAINTENANCE_MSG",
                                             Utils::Time::MinutesText(m->info.remainTime)));
  Request_LeaveRoom();
  Managers::MsgBox().EnqueueInfo(m);
  // Leaving can no longer be put off: BaccaratLeaveRoom_Ans() takes no reservation while this is
  // false, and sets it back once a leave is granted.
  showCancelReserveBtn = false;
  ShowToast2(LocalizeWapper::GetString("TEXT_BCTGSR_MAINTENANCE_MSG_3"));
}

// --- notices about the account ------------------------------------------------------------------

// The balances don't wait for the step: a result may come before it.
bool Root::OverMoney_InGame_Ntf(Msg<Kavrin::OverMoney_InGame_Ntf> m) {
  if (IsInRoom()) MyInfo::Instance().StoreOverMoney(OverMoneyData(*m));
  return IsInRoom();
}

Routine Root::Proc_OverMoney(Msg<Kavrin::OverMoney_InGame_Ntf> m) {
  auto player = std::ranges::find(Data.bctPlayerInfos, m->pid, &bct::PlayerInfo::playerId);
  // An empty id must not match a player whose own id is empty. The message below is shown whether
  // or not a player was found.
  if (!m->pid.empty() && player != Data.bctPlayerInfos.end()) {
    player->chips = m->gold;
    if (Ref<Bct_User> seat = SeatView(player->seatNum)) seat->SetUser(*player);
  }
  TellOfOverMoney(OverMoneyData(*m), static_cast<int>(Kavrin::MONEYTYPE::MONEYTYPE_GOLD));
  _procScript->DoneProc();
  co_return;
}

void Root::GoldSavingBank_Ntf(Msg<Kavrin::GoldSavingBank_Ntf> m) {
  if (!IsInRoom()) return;
  for (const Kavrin::GoldSavingUserData& saving : m->goldSavingUserData) {
    // An entry counts if either part reaches 1: 0 whole chips with a fraction of 3 goes on, 0 with
    // 0 is skipped.
    if (saving.savingChips < 1 && saving.savingChipsFloat < 1) continue;
    if (saving.playerId != MyInfo::Instance().PID()) continue;
    // The seat's view is used only if somebody still sits there. The search ends with the first
    // entry of the own player that holds a saving.
    if (Data.PlayerAt(saving.seatNum)) SeatView(saving.seatNum)->ShowGoldMileageEft(saving);
    return;
  }
}

Routine Root::_MoneyInsurance(Msg<Kavrin::Lobby::MoneyInsurance_Ntf> m) {
  // The seat follows, or the next result would put its old balance back.
  if (bct::PlayerInfo* me = Data.GetMyBctPlayerInfo(); me && TellsBalance(*m, true)) {
    Ref<Bct_User> seat = SeatView(me->seatNum);
    me->chips = m->userMoney;
    // BetMoney() shows the money less the bets, so the bets are added first. With a new balance of
    // 900 and bets of 100 the seat holds 1000 and shows 900.
    seat->SetMoney(me->chips + seat->totalBetMoney);
    // An amount of 0 and a type of -1 add no bet and light no spot; the call only redraws the
    // texts.
    seat->BetMoney(0, -1);
    SetEnableChipBtn();
  }
  _procScript->DoneProc();
  co_return;
}

void Root::OnLevelUp(const LevelUpCommand& command) {
  // Without a seat of his own the player gets no effect at the table.
  if (Ref<Bct_User> seat = SeatView(Data.MySeat()))
    ShowLevelUp(command, fxLevelUp_, FxLevelUpPrefab, seat->FxLevelUpRoot, {0, 7}, 0.8f);
}

}  // namespace client
