// Leaving and changing rooms, the other players, and the notices that any table gets.
#include "app/base/event.h"
#include "app/data/mediator.h"
#include "app/data/room_request.h"
#include "app/hub/msg_box.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "features/security/over_money_data.h"
#include "lobby/bars/level_commands.h"
#include "net/network_controller_game.h"
#include "tables/base/ask_game.h"
#include "tables/base/game_network_handler.h"
#include "tables/base/money_insurance.h"
#include "tables/base/room_codes.h"
#include "tables/base/seat_effects.h"
#include "tables/base/table_messages.h"
#include "tables/taisai/board/betting_manager.h"
#include "tables/taisai/seats/panels.h"
#include "tables/taisai/seats/taisai_player.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client {

using namespace taisai;
using Kavrin::TRESERVATION_TYPE;

namespace {

// A type without a text gives an empty key, which ReservationCancle_Ans takes as "no toast".
std::string_view CancelToastKey(TRESERVATION_TYPE type) {
  using enum TRESERVATION_TYPE;
  switch (type) {
    case TRESERVATION_TYPE_CREATEROOM: return "TEXT_TSR_RESERVECANCEL_ANS_CREATEROOM";
    case TRESERVATION_TYPE_LEAVEROOM: return "TEXT_TSR_RESERVECANCEL_ANS_LEAVEROOM";
    case TRESERVATION_TYPE_MOVEROOM: return "TEXT_TSR_RESERVECANCEL_ANS_MOVEROOM";
    case TRESERVATION_TYPE_INVITE: return "TEXT_TSR_RESERVECANCEL_ANS_INVITE";
    default: return {};
  }
}

}  // namespace

// Handlers given alone act as the message comes. MoneyInsurance_Ntf has a step too, and its bool
// result decides whether that step is queued. Level-ups come through the command hub instead of
// the table's messages.
void TaisaiSceneRoot::ListenToRoom() {
  TableMessages on(this, MainProc);
  on(&ThisClass::LeaveRoom_Ans);
  on(&ThisClass::MoveRoom_Ans);
  on(&ThisClass::MakeRoom_Ans);
  on(&ThisClass::CreateStart_Ans);
  on(&ThisClass::ReservationCancle_Ans);
  on(&ThisClass::Reservation_Ntf);
  on(&ThisClass::EnterRoom_Ntf);
  on(&ThisClass::LeaveRoom_Ntf);
  on(&ThisClass::ProfileInRoom_Ans);
  on(&ThisClass::Emoji_Ans);
  on(&ThisClass::Emoji_Ntf);
  on(&ThisClass::NonAction_Ntf);
  on(&ThisClass::OverMoney_InGame_Ntf);
  on(&ThisClass::GoldSavingBank_Ntf);
  on(&ThisClass::MoneyInsurance_Ntf, STEP(_MoneyInsurance));
  on(&ThisClass::Maintenance_Ntf);
  on(&ThisClass::Restriction_Status_Ntf);
  Managers::Command().AddCommandListenerUntilDisabled(this, &ThisClass::OnLevelUp);
}

// --- leaving ------------------------------------------------------------------------------------

void TaisaiSceneRoot::Request_LeaveRoom() { AskGame(TaisaiLeaveRoom_Req()); }

// The answer has three outcomes: a reservation keeps the player at the table for now, the leaving
// codes start the exit, and anything else is a refusal.
void TaisaiSceneRoot::LeaveRoom_Ans(Msg<TaisaiLeaveRoom_Ans> m) {
  switch (m->errorCode) {
    // The spinner goes because the player stays. The destination is kept, unlike after a refusal,
    // since a room change may be what waits.
    case kLeaveReserved:
      ShowReservation(TRESERVATION_TYPE::TRESERVATION_TYPE_LEAVEROOM,
                      "TEXT_TSR_LEAVEROOM_ANS_E50102");
      return HideSpinner();
    case kInviteReserved:
      ShowReservation(TRESERVATION_TYPE::TRESERVATION_TYPE_INVITE, "TEXT_TSR_LEAVEROOM_ANS_E50105");
      return HideSpinner();
    case kGranted:
    case kIdleTooLong:
    case kLeftForInvitation:
    case kRoomDeleted:
    case kOutOfChips:
    case kSentAway:
    // All these codes share one exit; CorLeaveRoom looks at the code again to decide whether to
    // tell the reason.
    case kKicked: StartRoutine(CorLeaveRoom(m)); break;
    default:
      // LeaveForRoom accepts a move before it asks to leave. Without this, a later plain leave
      // could still carry the player to the room of the refused one.
      Managers::Data().GameRoom().ForgetDestination();
      HideSpinner();
      Dialogs::ToastInGame(RefusalText(m->errorCode));
  }
}

Routine TaisaiSceneRoot::CorLeaveRoom(Msg<TaisaiLeaveRoom_Ans> m) {
  // Marked before the first wait, so the table already counts as being left while the result is
  // still shown.
  GameNetworkHandler::MarkAsLeaving();
  // A seated player first sees the result to its end; a watcher doesn't wait. The text must match
  // the step's name in ListenToRound, or the wait would end at once.
  if (GetMyPlayer())
    co_await While([this] { return MainProc->CurrentProcName() == "Proc_GameResult_Ntf"; });
  // Comes after the wait, so that the result's step isn't cut off, and before the pause below, so
  // that no further phase starts during the exit.
  DeleteStepsOfTable(*MainProc);
  CheckOverMoney();  // the result's step may not have come to it
  PlaySound(SND::SND_TS_ROOM_OUT);
  ShowSpinner();
  // A leave of the player's own or for an invitation needs no explanation. For the others, such as
  // kOutOfChips or kIdleTooLong, the message itself is queued for the message box.
  if (m->errorCode != kGranted && m->errorCode != kLeftForInvitation) {
    Managers::MsgBox().SetReady();
    Managers::MsgBox().EnqueueInfo(m);
  }
  co_await Seconds(1);
  GameNetworkHandler::Current().GameRoomExitProcess(GAME_CODE_TAISAI, MyInfo::Instance().PID());
}

// A room change goes through the ordinary leave. The move is accepted first, so that it is known
// by the time LeaveRoom_Ans comes.
void TaisaiSceneRoot::LeaveForRoom(Kavrin::ROOM_REQUEST_TYPE requestType) {
  GameNetworkHandler::AcceptMove(GAME_CODE_TAISAI, requestType);
  Request_LeaveRoom();
}

void TaisaiSceneRoot::ShowRoomRefusal(int errorCode) {
  // Without an answer there is no server code to explain, so a toast is enough; the other codes go
  // to the message box together with the channel.
  if (errorCode == kNoAnswer) return Dialogs::ToastInGame(RefusalText(errorCode));
  Managers::MsgBox().EnterGameRoom_Error(errorCode, GAME_CODE_TAISAI,
                                         static_cast<int>(Data.TSChannelCode), 0, 0);
}

void TaisaiSceneRoot::MoveRoom_Ans(Msg<TaisaiMoveRoom_Ans> m) {
  // A granted move has yet to leave this room. A reserved one only sets the marks and sends no
  // leave request from here.
  if (m->errorCode == kGranted)
    LeaveForRoom(Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_QUICKSTART);
  else if (m->errorCode == kMoveReserved)
    ShowReservation(TRESERVATION_TYPE::TRESERVATION_TYPE_MOVEROOM, "TEXT_TSR_MOVEROOM_ANS_E50154");
  else
    ShowRoomRefusal(m->errorCode);
}

void TaisaiSceneRoot::MakeRoom_Ans(Msg<TaisaiMakeRoom_Ans> m) {
  // Runs like MoveRoom_Ans; the request type tells the exit that a room is to be created.
  if (m->errorCode == kGranted)
    LeaveForRoom(Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_CREATEROOM);
  else if (m->errorCode == kCreateReserved)
    ShowReservation(TRESERVATION_TYPE::TRESERVATION_TYPE_CREATEROOM,
                    "TEXT_TSR_MAKEROOM_ANS_E50101");
  else
    ShowRoomRefusal(m->errorCode);
}

void TaisaiSceneRoot::CreateStart_Ans(Msg<TaisaiCreateStart_Ans> m) {
  // A failed start is only logged; the player sees nothing of it.
  if (m->errorCode != 0)
    DebugLog::KELog("TaisaiCreateStart_Ans ErrorCode : " + std::to_string(m->errorCode));
}

// --- reservations -------------------------------------------------------------------------------

void TaisaiSceneRoot::ShowReservation(TRESERVATION_TYPE type, std::string_view toastKey) {
  // Kept for ReservationCancle_Ans, which picks its text by it and knows by it whether a
  // reservation still stands.
  Data.TSLeaveReserveType = type;
  SetToast(LocalizeWapper::GetString(toastKey));
  PlaySound(SND::SND_TS_RESERVE_ROOM_OUT);
  Menu->SetLeaveReserve(type);
  PlayerList.at(0)->SetLeaveReserve(true);
}

void TaisaiSceneRoot::ReservationCancle_Ans(Msg<Kavrin::ReservationCancle_Ans> m) {
  if (m->errorCode != 0) {
    // Of a second press, after the first has taken the reservation back, there is nothing to tell.
    if (Data.TSLeaveReserveType != TRESERVATION_TYPE{}) Dialogs::ToastErrorCode(m->errorCode);
    return;
  }
  Menu->RoomLeaveReserve->SetActive(false);
  PlayerList.at(0)->SetLeaveReserve(false);
  // Reads the type and clears it in one go. After a cancelled MOVEROOM the toast is the one for
  // moving, and an error from a second press finds the empty type and stays silent.
  TRESERVATION_TYPE cancelled = std::exchange(Data.TSLeaveReserveType, {});
  if (std::string_view key = CancelToastKey(cancelled); !key.empty())
    SetToast(LocalizeWapper::GetString(key));
  // The reservation may have been for a room change; a later leave must not go there any more.
  Managers::Data().GameRoom().ForgetDestination();
}

void TaisaiSceneRoot::Reservation_Ntf(Msg<taisai::Reservation_Ntf> m) {
  // Changes only the mark on the seat; the own reservation type is left to the answers.
  if (Ref<TaisaiPlayer> seat = GetPlayer(m->playerId)) seat->SetLeaveReserve(m->isActive);
}

// --- players ------------------------------------------------------------------------------------

void TaisaiSceneRoot::EnterRoom_Ntf(Msg<TaisaiEnterRoom_Ntf> m) {
  if (m->enterPlayerInfo.seatNum < 0) return;  // a watcher
  // The newcomer takes the first free seat view, not one worked out from seatNum. With none free
  // the message is dropped, without sound or record.
  auto free = std::ranges::find_if(PlayerList, [](const auto& seat) { return !seat->IsSit; });
  if (free == PlayerList.end()) return;
  PlaySound(SND::SND_TS_ROOM_IN);
  // The seat view and the player list get the same record, as they are meant to share it.
  Held<EnterPlayerInfo> info = m->enterPlayerInfo;
  (*free)->SetInfo(info);
  Data.AddTSPlayer(info);
}

void TaisaiSceneRoot::LeaveRoom_Ntf(Msg<TaisaiLeaveRoom_Ntf> m) {
  // The record goes even if no seat view shows the player.
  RemoveTSPlayer(m->playerId);
  if (Ref<TaisaiPlayer> seat = GetPlayer(m->playerId)) seat->LeaveRoom();
  PlaySound(SND::SND_TS_ROOM_OUT);
}

void TaisaiSceneRoot::ProfileInRoom_Ans(Msg<TaisaiProfileInRoom_Ans> m) {
  if (m->errorCode != 0) return;
  if (Ref<TaisaiPlayer> seat = GetPlayer(m->playerId)) seat->ShowProfile(m->miniprofile);
}

void TaisaiSceneRoot::Emoji_Ans(Msg<TaisaiEmoji_Ans> m) {
  // The own emoticon is shown whatever the option says; kShowEmoticons holds back only those that
  // come by Emoji_Ntf.
  PlayerList.at(0)->ShowEmoticon(TaisaiEmoticonManager::Instance().GetEmoticon(m->emojiType));
}

void TaisaiSceneRoot::Emoji_Ntf(Msg<TaisaiEmoji_Ntf> m) {
  if (Ref<TaisaiPlayer> seat = GetPlayer(m->playerId); seat && IsOptionOn(kShowEmoticons))
    seat->ShowEmoticon(TaisaiEmoticonManager::Instance().GetEmoticon(m->emojiType));
}

void TaisaiSceneRoot::NonAction_Ntf(Msg<taisai::NonAction_Ntf> m) {
  // Without an own seat, as for a watcher, the notice is passed over.
  if (Ref<TaisaiPlayer> me = GetMyPlayer()) me->TSPass->ShowPass(*m);
}

void TaisaiSceneRoot::OnLevelUp(const LevelUpCommand& command) {
  // Gathers every seat view with the own id and shows the effect at the middle one: index 0 of
  // one, index 1 of three. Views without PlayerInfo must be skipped before the id is read.
  std::vector<Ref<TaisaiPlayer>> mine;
  std::ranges::copy_if(PlayerList, std::back_inserter(mine), [](const auto& seat) {
    return seat->PlayerInfo && seat->PlayerInfo->playerId == MyInfo::Instance().PID();
  });
  if (!mine.empty())
    ShowLevelUp(command, _fxLevelUp, _fxLevelUpPrefab, mine[mine.size() / 2]->FxLevelUpRoot, {2, 4},
                0.82f, &FxLevelUp::ShowForTaisai);
}

// --- money --------------------------------------------------------------------------------------

void TaisaiSceneRoot::OverMoney_InGame_Ntf(Msg<Kavrin::OverMoney_InGame_Ntf> m) {
  if (!Data.TSMyplayerInfo) return;
  // The account learns of it at once, but the seat and the dialog wait in OverMoneyList for
  // CheckOverMoney, so that they don't run ahead of the round's result.
  MyInfo::Instance().StoreOverMoney(OverMoneyData(*m));
  OverMoneyList.push_back(m);
}

void TaisaiSceneRoot::CheckOverMoney() {
  // The list is emptied before the loop. Both the result's step and CorLeaveRoom come here, and
  // whichever is second finds nothing to tell again.
  for (const auto& notice : std::exchange(OverMoneyList, {})) {
    if (Ref<TaisaiPlayer> seat = GetPlayer(notice->pid)) {
      const bool isMine = notice->pid == MyInfo::Instance().PID();
      if (isMine) seat->SetMyChipSaving();
      seat->ShowChip(isMine ? Mediator::Coin() : notice->gold);  // the result may be newer
    }
    // Stands outside the seat check, so the notice is told even if its player has no seat view any
    // more.
    TellOfOverMoney(OverMoneyData(*notice), static_cast<int>(Kavrin::MONEYTYPE::MONEYTYPE_GOLD));
  }
}

void TaisaiSceneRoot::GoldSavingBank_Ntf(Msg<Kavrin::GoldSavingBank_Ntf> m) {
  // The message may list several players; only the own entry is shown.
  for (const Kavrin::GoldSavingUserData& saving : m->goldSavingUserData)
    if (auto seat = GetPlayer(saving.playerId); seat && saving.playerId == MyInfo::Instance().PID())
      seat->ShowChipSaving(saving);
}

// The seat's balance decides which chips can be chosen.
void TaisaiSceneRoot::ShowInsurance(const Kavrin::Lobby::MoneyInsurance_Ntf& notice) {
  if (TellsBalance(notice, true) && GetMyPlayer()) GetMyPlayer()->ShowChip(notice.userMoney);
}

// A step would wait for the end of the bets, and not know those that are made meanwhile.
bool TaisaiSceneRoot::MoneyInsurance_Ntf(Msg<Kavrin::Lobby::MoneyInsurance_Ntf> m) {
  const bool isBetting = CurGameState == TTAISAI_GAME_STATE_BETTING && Board().IsBettingTime();
  if (isBetting) ShowInsurance(*m);
  // False keeps the step from being queued, as the notice has been shown just now; true leaves it
  // to _MoneyInsurance in its turn.
  return !isBetting;
}

Routine TaisaiSceneRoot::_MoneyInsurance(Msg<Kavrin::Lobby::MoneyInsurance_Ntf> m) {
  ShowInsurance(*m);
  // Needed even in so short a step, to let the queue go on to the next one.
  MainProc->DoneProc();
  co_return;
}

// --- the operator's notices ---------------------------------------------------------------------

void TaisaiSceneRoot::Maintenance_Ntf(Msg<Kavrin::Lobby::Maintenance_Ntf> m) {
  constexpr int kClosingNow = 3;
  // Earlier stages only tell the minutes left. At stage 3 the table asks to leave and queues the
  // notice for the message box.
  if (m->info.step != kClosingNow)
    return SetToast(LocalizeWapper::Format("TEXT_BJSR_MAINTENANCE_NTF_MSG",
                                           Utils::Time::MinutesText(m->info.remainTime)));
  Request_LeaveRoom();
  Managers::MsgBox().EnqueueInfo(m);
  SetToast(LocalizeWapper::GetString("TEXT_BJSR_MAINTENANCE_NTF_MSG_3"));
}

void TaisaiSceneRoot::Restriction_Status_Ntf(Msg<Kavrin::Lobby::Restriction_Status_Ntf>) {
  HideSpinner();
  // Takes the ordinary leave, so the exit itself still waits for LeaveRoom_Ans.
  Request_LeaveRoom();
}

}  // namespace client
