// Who sits where, the room's owner, profiles, emoticons, and the buttons of the table's panels.
#include "app/data/log_datas.h"
#include "app/data/mediator.h"
#include "app/screen.h"
#include "engine/io/preferences.h"
#include "lobby/flows/lobby_network_handler.h"
#include "protocol/Kavrin/Lobby/MISSION_USER_ACTION.h"
#include "tables/baccarat/root_views.h"
#include "tables/baccarat/seats/mini_profile.h"
#include "tables/base/ask_game.h"

namespace client {

using namespace baccarat;
using Root = BaccarratGameSceneRoot;
using enum Kavrin::TRESERVATION_TYPE;

// --- the seats' buttons -------------------------------------------------------------------------

void Root::RefreshTableSeatBtn() {
  // A negative own seat marks a watcher. Only watchers get the join buttons, and only a seated
  // owner gets those that open and close a seat.
  bool isWatching = Data.MySeat() < 0;
  // The server may still name an owner who has stood up. He takes a seat as any other watcher.
  bool isOwner = !isWatching && Data.BctOwner(MyInfo::Instance().PID());
  bool isControlled = Data.bctChannelCriterion.controlSeat;
  const std::vector<int32_t>& status = Data.bctSeatInfo.seatStatus;
  SetShown(bct_Button_JoinOff, false);
  for (int seat = 0; seat < kSeats; ++seat) {
    // A seat beyond the end of the status list is neither open nor closed, so on a controlled
    // table it shows none of the four buttons.
    auto is = [&](Kavrin::TSEAT_STATUS wanted) {
      return isControlled && seat < std::ssize(status) &&
             ItemAt(status, seat) == static_cast<int>(wanted);
    };
    bool isOpen = is(Kavrin::TSEAT_STATUS::TSEAT_STATUS_OPEN);
    bool isClosed = is(Kavrin::TSEAT_STATUS::TSEAT_STATUS_CLOSE);
    // On a controlled table an open seat shows Join to a watcher and Close to the seated owner; a
    // closed one shows Open to that owner and Closed to everybody else. Without seat control a
    // watcher sees Join at each seat and the other three stay hidden.
    SetShown(ItemAt(bct_Button_Join, seat), isWatching && (!isControlled || isOpen));
    SetShown(ItemAt(bct_Button_Close, seat), isOpen && isOwner);
    SetShown(ItemAt(bct_Button_Open, seat), isClosed && isOwner);
    SetShown(ItemAt(bct_Button_Closed, seat), isClosed && !isOwner);
  }
}

void Root::SetSeatOpenAndCloseButtonEnabled() {
  using enum bct::TBACCARAT_GAME_STATE;
  // The state is read once per call, so this has to run again when gameState changes. It makes the
  // buttons dead or alive but never hides them; that is up to RefreshTableSeatBtn().
  auto state = static_cast<bct::TBACCARAT_GAME_STATE>(Data.bctGameInfo.gameState);
  for (const auto* buttons : {&bct_Button_Close, &bct_Button_Open})
    for (const Ref<Button>& button : *buttons)
      button->interactable = Data.bctChannelCriterion.controlSeat &&
                             state != TBACCARAT_GAME_STATE_CARDDEAL &&
                             state != TBACCARAT_GAME_STATE_RESULT;
}

// Ends the wait and no more: the buttons change when ChangeSeatStatus_Ntf() stores the new status.
void Root::ChangeSeatStatus_Ans(Msg<Kavrin::ChangeSeatStatus_Ans>) { HideSpinner(); }

void Root::ChangeSeatStatus_Ntf(Msg<Kavrin::ChangeSeatStatus_Ntf> m) {
  std::vector<int32_t>& status = Data.bctSeatInfo.seatStatus;
  // The list is not grown here. A seat outside it is dropped, or the next line would write past
  // the vector.
  if (m->seatNum < 0 || m->seatNum >= std::ssize(status)) return;
  status[m->seatNum] = static_cast<int32_t>(m->seatStatus);
  RefreshTableSeatBtn();
  if (!IsMadeMyBet()) return;
  SetBettingNtfBtnFlag();
  SetEnableBetBtn(true);
}

// --- sitting down -------------------------------------------------------------------------------

void Root::SetPlayers() {
  // All views are emptied first, so that nobody who is no longer in the data stays on show. A
  // player with seat -1 has no view and is passed over.
  for (const Ref<Bct_User>& seat : bct_User) seat->SetStandUp();
  for (const bct::PlayerInfo& player : Data.bctPlayerInfos)
    if (player.seatNum != -1) SeatView(player.seatNum)->SetUser(player);
  if (Data.MySeat() >= 0) Notice_Watching->Hide();
}

void Root::SeatPlayer(const bct::PlayerInfo& player) {
  // When the data refuses the player, nothing is drawn, which keeps the views in step with it.
  if (!Data.Seat(player)) return;
  SeatView(player.seatNum)->SetUser(player);
  // This must follow SetUser(), which switches the panel on and also hides the very effect that
  // starts here.
  SeatView(player.seatNum)->SeatEft();
}

void Root::BaccaratTakeSeat_Ntf(Msg<bct::BaccaratTakeSeat_Ntf> m) {
  if (IsInRoom()) SeatPlayer(m->playerInfo);
}

void Root::BaccaratTakeSeat_Ans(Msg<bct::BaccaratTakeSeat_Ans> m) {
  HideSpinner();
  switch (m->errorCode) {
    // The answer brings only the seat and the chips; TakeOwnSeat() gets the rest from the account.
    case 0: return TakeOwnSeat(m->seatNum, m->chips);
    case 15: return ShowToast2(LocalizeWapper::GetString("TEXT_BCTGSR_TAKESEAT_ANS_E15"));
    case 1009: return ShowToast2(LocalizeWapper::GetString("TEXT_BCTGSR_TAKESEAT_ANS_E1009"));
    case 6116: return ShowToast2(LocalizeWapper::GetString("TEXT_BCTGSR_TAKESEAT_ANS_E6116"));
    default: return ToastErrorCode(m->errorCode);
  }
}

void Root::TakeOwnSeat(int16_t seat, int64_t chips) {
  if (!SeatView(seat)) return;
  // A waiting Proc_StandUp asks for the own seat when it runs, so it would empty the seat being
  // taken now. It is removed, and the old seat is emptied here instead.
  _procScript->DeleteProc("Proc_StandUp");
  EmptySeat(Data.MySeat());  // which that step would have done

  const Kavrin::UserInfo_VPClient& account = MyInfo::Instance().userInfo_client;
  bct::PlayerInfo me;
  me.nickName = Mediator::NickName();
  me.playerId = MyInfo::Instance().PID();
  me.avatarCode = account.curAvatarItemGroupCode;
  me.frameCode = account.curFrameItemGroupCode;
  me.chips = chips;
  me.seatNum = seat;
  me.members_grade = account.members_grade;
  me.profile = account.profile;
  me.profileType = account.profileType;
  SeatPlayer(me);
  SeatView(seat)->SetEmoticon(bct::TEMOJI_TYPE::TEMOJI_TYPE_NONE);

  Notice_Watching->Hide();
  SetShown(Button_Emoticon_On, true);
  // From here on the own seat is read back from the data, so SeatPlayer() has to come first. The
  // join buttons then vanish, as the player no longer watches.
  RefreshTableSeatBtn();
  UpdateMenuBtn();
  Data.bctWasPlayerBet = Data.bctWasBankerBet = false;
  ResetBetButtonFlags();
  // Whoever sits down while the timer is shown may bet at once.
  if (IsTimerShown()) SetEnableBetBtn(true);
  SetEnableChipBtn();
  CheckSelectedCoinBtn();
}

// --- standing up --------------------------------------------------------------------------------

void Root::EmptySeat(int seat) {
  if (!SeatView(seat)) return;
  // An open profile belongs to the player who is leaving this seat, so it goes with him. Profiles
  // of other seats stay.
  if (miniProfile_ && miniProfile_->seatNum == seat) CloseMiniProfile();
  ClearBettedCoin(seat);
  UpdateBetCoinInfo();
  // The data can be emptied before the view, because SetStandUp() tells the own seat by the view's
  // own mark and not by the data.
  Data.Vacate(seat);
  SeatView(seat)->SetStandUp();
}

void Root::BaccaratStandUp_Ntf(Msg<bct::BaccaratStandUp_Ntf> m) { EmptySeat(m->seatNum); }
void Root::BanishFromRoom_Ntf(Msg<Kavrin::BanishFromRoom_Ntf> m) { EmptySeat(m->seatNum); }

void Root::OnButtonStandUp() {
  // Only asks. The player keeps his seat until the answer has come and Proc_StandUp() has run.
  if (Data.MySeat() < 0) return;
  PlayClickSound();
  ShowDimSpinner();
  AskGame(bct::BaccaratStandUp_Req());
}

void Root::BaccaratStandUp_Ans(Msg<bct::BaccaratStandUp_Ans> m) {
  HideSpinner();
  DropdownMenu->Hide();
  button_Cancle_Book->Hide();
  // A reserved stand-up is no failure: he stays seated, and the menu shows what is reserved.
  if (m->errorCode == kStandUpReserved)
    return Reserve(TRESERVATION_TYPE_STANDUP, "TEXT_BCTGSR_TOAST_RESERVESTANDUP");
  if (m->errorCode != 0) {
    UpdateMenuBtn();  // something else may still be reserved
    return ToastErrorCode(m->errorCode);
  }

  if (Data.MySeat() >= 0) Mediator::SetCoin(m->chips);  // the lobby may tell a newer balance soon
  // Drops a stand-up step that is still waiting, so that two answers don't leave two steps.
  _procScript->DeleteProc("Proc_StandUp");
  if (IsMadeMyBet()) return _procScript->AddProc(STEP(Proc_StandUp), m);  // after the result
  // Without a bet to wait for, the stand-up goes to the front of the queue. Waiting bet notices of
  // the own seat are deleted first, or they would run after the seat is empty; those of other
  // seats stay.
  _procScript->DeleteProc("Proc_BaccaratBetting_Ntf", [this](const ProcScript::ProcData& step) {
    const auto* bet = step.param.Get<Msg<bct::BaccaratBetting_Ntf>>();
    return bet && IsMySeat((*bet)->playerInfo.seatNum);
  });
  _procScript->AddProcFront(STEP(Proc_StandUp), m);
}

Routine Root::Proc_StandUp(Msg<bct::BaccaratStandUp_Ans> m) {
  DebugLog::KELog("Proc_StandUp");
  Notice_Watching->Show();
  Bct_Emoticon->Hide();
  DropdownMenu->Hide();
  SetEnableBetBtn(false);
  SetShown(Button_Emoticon_On, false);
  SetShown(bct_AutoPass, false);
  // The seat may have been emptied since the step was queued, for instance by a notice. Then only
  // the buttons and panels are put right.
  if (int seat = Data.MySeat(); seat >= 0) {
    EmptySeat(seat);
    Data.bctWasPlayerBet = Data.bctWasBankerBet = false;
    // Only a stand-up reservation is fulfilled by this. One for leaving or changing the room stays
    // in force.
    if (Data.bctReservation == TRESERVATION_TYPE_STANDUP)
      Data.bctReservation = TRESERVATION_TYPE_NONE;
  }
  UpdateMenuBtn();
  RefreshTableSeatBtn();
  _procScript->DoneProc();
  co_return;
}

// --- the owner ----------------------------------------------------------------------------------

// An owner keeps his buttons until the steps before the notice have run.
bool Root::RoomOwnerInfo_Ntf(Msg<bct::RoomOwnerInfo_Ntf> m) {
  // The result tells whether work is left: true leaves the update to Proc_RoomOwnerInfo(), false
  // means it is already done here.
  if (Data.BctOwner(MyInfo::Instance().PID())) return true;
  UpdateRoomOwnerInfo(*m);
  return false;
}

Routine Root::Proc_RoomOwnerInfo(Msg<bct::RoomOwnerInfo_Ntf> m) {
  UpdateRoomOwnerInfo(*m);
  _procScript->DoneProc();
  co_return;
}

void Root::UpdateRoomOwnerInfo(const bct::RoomOwnerInfo_Ntf& notice) {
  // The new owner must be stored first, since both the seat buttons and the crown depend on the
  // data.
  Data.bctOwnerInfo = notice.ownerInfo;
  RefreshTableSeatBtn();
  if (Ref<Bct_User> seat = SeatView(notice.ownerInfo.seatNum)) seat->SetRoomKingMark();
}

void Root::BanishFromRoom_Ans(Msg<Kavrin::BanishFromRoom_Ans> m) {
  // Success needs nothing here, as the seat is emptied by BanishFromRoom_Ntf().
  if (m->errorCode != 0) ShowBanishRefusal("TEXT_BCTGSR_", m->errorCode);
}

// --- profiles -----------------------------------------------------------------------------------

void Root::ProfileInRoom_Ans(Msg<bct::ProfileInRoom_Ans> m) {
  HideSpinner();
  // The player may have stood up between the request and its answer; then there is nobody to show
  // a profile for.
  const bct::PlayerInfo* player = Data.PlayerAt(m->seatNum);
  if (m->errorCode != 0 || !player) return;
  // The panel hangs under its seat's anchor, so the parent's position tells where the seat is.
  ShowMiniProfile(m->profile, *player, SeatView(m->seatNum)->object->Parent()->LocalPosition());
}

void Root::CloseMiniProfile() {
  if (miniProfile_) miniProfile_->object->Destroy();
}

void Root::ShowMiniProfile(const bct::PlayerProfile& profile, const bct::PlayerInfo& player,
                           Vec3 seatPosition) {
  CloseMiniProfile();
  miniProfile_ = Managers::AssetBundle().InstantiateFromBundle<Bct_MiniProfile>("Bct_MiniProfile",
                                                                                ProfileRoot);
  int seat = player.seatNum;
  // The first seat's profile moves 27 to the right and the last one's 27 to the left; all are
  // raised by 160. A first seat at x = -500 thus gets its profile at x = -473.
  float inwards = seat == 0 ? 27.f : seat == kSeats - 1 ? -27.f : 0.f;  // to stay on the screen
  PlaceUnder(*miniProfile_->object, ProfileRoot, seatPosition + Vec3{inwards, 160, 0});
  miniProfile_->SetInfo(profile, player);
}

// --- emoticons ----------------------------------------------------------------------------------

void Root::OnButtonEmoticonMenu() {
  PlayClickSound();
  Bct_Emoticon->Show();
}
void Root::OnButtonEmoticonClose() { Bct_Emoticon->Hide(); }

void Root::OnButtonEmoticon(int emoticon) {
  // Watchers have no player entry, so they can't send emoticons. The target is the sender's own
  // seat.
  const bct::PlayerInfo* me = Data.GetMyBctPlayerInfo();
  if (!me) return;
  PlayClickSound();
  BlockBriefly();
  bct::BaccaratEmoji_Req request;
  request.emojiType = static_cast<bct::TEMOJI_TYPE>(emoticon);
  request.targetSeatNum = {me->seatNum};
  SendToGame(request);
  ++Managers::Data().Log().EmoticonEvtCnt;
}

void Root::BaccaratEmoji_Ans(Msg<bct::BaccaratEmoji_Ans> m) {
  HideSpinner();
  // After a refusal the panel stays open for another try. Nothing is drawn here; the emoticon
  // appears through BaccaratEmoji_Ntf().
  if (m->errorCode == 0) Bct_Emoticon->Hide();
}

void Root::BaccaratEmoji_Ntf(Msg<bct::BaccaratEmoji_Ntf> m) {
  if (Ref<Bct_User> seat = SeatView(m->seatNum); seat && IsInRoom())
    seat->SetEmoticon(m->emojiType);
}

// --- the menu -----------------------------------------------------------------------------------

void Root::UpdateMenuBtn() {
  // Everything here follows from bctReservation, so call this after each change of it. While an
  // invitation is reserved, the menu button is hidden.
  button_Cancle_Book->Set(Data.bctReservation);
  SetShown(button_Menu, Data.bctReservation != TRESERVATION_TYPE_INVITE);
  bctDropDownMenu->UpdateMenuBtn();
}

void Root::OnButtonMenu() {
  PlayClickSound();
  DropdownMenu->Show();
}
void Root::OnButtonCloseMenu() {
  PlayClickSound();
  OnCloseMenu();
}
void Root::OnCloseMenu() { DropdownMenu->Hide(); }
void Root::OnButtonGuide() {
  DropdownMenu->Hide();
  RuleChart->Show();
}

// --- the score board ----------------------------------------------------------------------------

void Root::OnButtonScoreBoard() {
  Bct_Scoreboard_InGame->Show();
  PlayFx("fx_board_open");
  LobbyNetworkHandler::RequestMissionCheck(
      Kavrin::Lobby::MISSION_USER_ACTION::BACCARAT_OPEN_SCORE_BOARD);
}

void Root::OnButtonCloseScoreBoard() {
  Bct_Scoreboard_InGame->Hide();
  PlayFx("fx_board_close");
}

void Root::OnButtonAutoOpen(bool on) {
  PlayClickSound();
  IsAutoOpen = on;
  Preferences::SetInt("AutoOpen", on);
}

void Root::OnButtonScoreBoardDetailview(bool detail) {
  PlayClickSound();
  // The flag is the opposite of the stored setting: with detail on, IsSimpleView is false and 1 is
  // saved. It is set before the board is told to redraw.
  IsSimpleView = !detail;
  Bct_Scoreboard_InGame->DetailShow();
  Preferences::SetInt("DetailView", detail);
}

void Root::ShowChosenRoad(bool isBeadPlate) {
  SetShown(Image_On_Wonme, !isBeadPlate);
  SetShown(Image_On_Yukme, isBeadPlate);
}
void Root::OnButtonBigRoad() {
  PlayClickSound();
  ShowChosenRoad(false);
}
void Root::OnButtonBeadPlate() {
  PlayClickSound();
  ShowChosenRoad(true);
}

void Root::OnButtonChoiceScoreBoard() {
  PlayClickSound();
  // Unlike the two buttons above, which only move the mark, this one also swaps the boards. If
  // IsSelectYukme was false, it becomes true, and Image_On_Yukme and Board_Yukme replace their
  // counterparts.
  IsSelectYukme = !IsSelectYukme;
  ShowChosenRoad(IsSelectYukme);
  SetShown(Board_Wonme, !IsSelectYukme);
  SetShown(Board_Yukme, IsSelectYukme);
}

}  // namespace client
