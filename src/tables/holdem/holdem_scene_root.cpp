/*
 * Brings the table up and connects it to the server. OnCreated takes the entry snapshot from the
 * scene parameter and creates two queues; OnEnabled then registers the message handlers, some to
 * run on arrival and some as steps of a queue. SetUp loads the sounds and either lays out the
 * table or, when a server sent the player here without a snapshot, leaves again. Half a second
 * after the layout OnLoadCompleteScene sets the flag that the first wait step needs. A lost
 * connection ends it all by stopping the routines and emptying the main queue.
 */
#include "tables/holdem/holdem_scene_root.h"

#include "app/data/room_request.h"
#include "app/screen.h"
#include "protocol/Kavrin/ChannelConfigInfo.h"
#include "startup/login_datas.h"
#include "startup/network_reachability_controller.h"
#include "startup/table_scene_params.h"
#include "tables/base/game_network_handler.h"
#include "tables/base/table_messages.h"
#include "tables/holdem/holdem_common.h"
#include "tables/holdem/popups/holdem_info_popups.h"
#include "tables/holdem/popups/holdem_invite_popup.h"
#include "tables/holdem/popups/holdem_menu.h"
#include "tables/holdem/popups/holdem_mini_profile.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

using namespace holdem;

FIELDS(HoldemSceneRoot, BackCanvas, FrontCanvas, GameMng, JokboPopup, ProfilePopup, Menu,
       EmoticonPopup, RoomInfoPopup, InvitePopup, TxtRoomNum, TxtRoomName, TxtSBChip, TxtBBChip,
       Invite5PlayerArr, Invite9PlayerArr, ChanceAllin, ChanceJokbohigh, ChanceJokbolow,
       NotEnoughPeopleMessageCard)
METHODS(HoldemSceneRoot, OnLoadCompleteScene, BackButtonUp, OnClickEmoticonPopup, OnClickInfoPopup,
        OnClickGetFriendList, OnClickFriendPopup, OnClickCancleInvite,
        ConfirmInviteFriendlyGame_Accept)

namespace {

// The names go to PreloadSoundAsync as they stand, so an odd spelling such as
// hd_voice_straightfulsh must not be tidied here alone.
constexpr std::pair<SND, std::string_view> kTableSounds[] = {
    {SND_HD_Dealing, "hd_card_dealing"},
    {SND_HD_Fold, "hd_card_fold"},
    {SND_HD_Card_Turn, "hd_card_turn"},
    {SND_HD_Show_Card, "hd_card_show"},
    {SND_HD_Small_Blind, "hd_chips_sb_ante"},
    {SND_HD_Big_Blind, "hd_chips_bb"},
    {SND_HD_Call, "hd_chips_call"},
    {SND_HD_Full, "hd_chips_raise"},
    {SND_HD_Allin, "hd_chips_all-in"},
    {SND_HD_Move_Chip, "hd_chips_movepot"},
    {SND_HD_Stack_Chip, "hd_chips_stackpot"},
    {SND_HD_ClickBetBtn, "hd_button_bet"},
    {SND_HD_ClickCheck, "hd_button_check"},
    {SND_HD_Winner, "hd_turn_winner"},
    {SND_HD_ShowDown, "hd_turn_showdown"},
    {SND_HD_MyTurn, "hd_turn_myturn"},
    {SND_HD_TurnTimer, "hd_turn_timer8s"},
    {SND_HD_Voice_Welcome1, "hd_voice_Welcome1"},
    {SND_HD_Voice_Welcome2, "hd_voice_Welcome2"},
    {SND_HD_Voice_Welcome3, "hd_voice_Welcome3"},
    {SND_HD_Voice_Welcome4, "hd_voice_Welcome4"},
    {SND_HD_Voice_Welcome5, "hd_voice_Welcome5"},
    {SND_HD_Voice_Fold, "hd_voice_fold"},
    {SND_HD_Voice_Fold_M, "hd_voiceman_fold"},
    {SND_HD_Voice_Check, "hd_voice_check"},
    {SND_HD_Voice_Call, "hd_voice_call"},
    {SND_HD_Voice_Bbing, "hd_voice_bbing"},
    {SND_HD_Voice_Quater, "voice_action_quater"},
    {SND_HD_Voice_Quater_M, "voice_action_quater_M"},
    {SND_HD_Voice_Half, "hd_voice_half"},
    {SND_HD_Voice_Full, "hd_voice_full"},
    {SND_HD_Voice_Allin, "hd_voice_all-in"},
    {SND_HD_Voice_ShowDown, "hd_voice_Showdown"},
    {SND_HD_Voice_HighCard, "hd_voice_highcard"},
    {SND_HD_Voice_OnePair, "hd_voice_onepair"},
    {SND_HD_Voice_TwoPair, "hd_voice_twopair"},
    {SND_HD_Voice_ThreeKind, "hd_voice_threeofakind"},
    {SND_HD_Voice_Straight, "hd_voice_straight"},
    {SND_HD_Voice_Flush, "hd_voice_flush"},
    {SND_HD_Voice_FullHouse, "hd_voice_fullhouse"},
    {SND_HD_Voice_FourKind, "hd_voice_fourofakind"},
    {SND_HD_Voice_StraightFlush, "hd_voice_straightfulsh"},
    {SND_HD_Voice_RoyalFlush, "hd_voice_royalflush"},
    {SND_FreeChargeStart_SFX, "FreeCharge_Start_SFX"}};

}  // namespace

// --- entry --------------------------------------------------------------------------------------

void HoldemSceneRoot::OnCreated() {
  Base::OnCreated();
  if (auto param = GetSceneParam<HoldemSceneParam>()) {
    // A quick start answer takes precedence over re-entry data. Without either, isEntered_ stays
    // false and SetUp lays the table out from the defaults in Data.
    if (param->QuickStgart_Ans)
      SetQuickStgart_Ans(*param->QuickStgart_Ans);
    else if (param->ReEntryInfo)
      SetReEntryInfo(*param->ReEntryInfo);
  }
  for (const Ref<Canvas>& canvas : {BackCanvas, FrontCanvas})
    if (canvas) canvas->pixelPerfect = false;
  // Both queues have to exist before OnEnabled hands them to TableMessages.
  MainProc = ProcScript::AddTo(*this);
  Proc = ProcScript::AddTo(*this);
}

void HoldemSceneRoot::SetQuickStgart_Ans(const Kavrin::QuickStart_Ans& answer) {
  GameRoomInfo::Instance().RoomInfo = answer.ei;
  isEntered_ = true;
  // An answer may come without Hold'em data. The room is still noted, but Data stays empty and
  // SetUp turns to RefuseEntry.
  hasSnapshot_ = !answer.holdemInfo.empty();
  if (!hasSnapshot_) return;
  Data.Take(answer.holdemInfo.front());
  Data.HoldemSelectMaxUser = Data.HDRoomInfo.maxSeat;
}

void HoldemSceneRoot::SetReEntryInfo(const Holdem::HoldemReEntryInfo& info) {
  GameRoomInfo::Instance().RoomInfo = info.ei;
  // Re-entry data are themselves the snapshot, so this way in is never refused.
  isEntered_ = hasSnapshot_ = true;
  Data.Take(info);
  Data.HoldemSelectMaxUser = Data.HDRoomInfo.maxSeat;
  Managers::Data().Login().RemainBanishCount = static_cast<int>(info.ownerInfo.banRemainCount);
}

void HoldemSceneRoot::OnEnabled() {
  // A plain method runs as soon as its message arrives, while a STEP waits its turn in MainProc.
  // Moving a handler from one kind to the other changes its order against the animations.
  TableMessages on(this, MainProc);
  on(STEP(Proc_GameWait_Ntf));
  on(STEP(Proc_GameStart_Ntf));
  on(STEP(Proc_HandCardsInfo_Ntf));
  on(STEP(Proc_BettingStart_Ntf));
  on(&ThisClass::HoldemUserBetting_Ans);
  // Takes both: the first part runs on arrival, the second when the queue gets there.
  on(&ThisClass::HoldemBettingResult_Ntf, STEP(Proc_BettingResult_Ntf));
  on(STEP(Proc_CommunityCardsInfo_Ntf));
  on(STEP(Proc_ShowDown_Ntf));
  on(STEP(Proc_GameResult_Ntf));
  on(&ThisClass::HoldemHandShow_Ntf);
  on(&ThisClass::JackpotMoney_Ntf);

  on(&ThisClass::HoldemTakeSeatMyInfo_Ntf);
  on(STEP(Proc_TakeSeatOtherUser_Ntf));
  on(&ThisClass::HoldemStandUp_Ans);
  on(STEP(Proc_LeaveRoomUser_Ntf));
  on(&ThisClass::HoldemLeaveRoom_Ans);
  on(&ThisClass::HoldemMoveRoom_Ans);
  on(&ThisClass::MovingRoom_Ans);
  on(&ThisClass::LeaveReservation_Ntf);
  on(&ThisClass::ReservationCancle_Ntf);
  on(&ThisClass::ReservationCancle_Ans);
  on(&ThisClass::RoomOwnerInfo_Ntf);
  on(&ThisClass::HoldemRoomInfo_Ans);
  on(&ThisClass::Restriction_Status_Ntf);
  on(STEP(_MoneyInsurance));
  // A second queue, so that the notice of a departure is handled even while a long step holds
  // MainProc.
  TableMessages besideTheHand(this, Proc);
  besideTheHand(STEP(CorUserOutRoom_Ntf));
  // TimeOutBetting_Ntf, HoldemStandUp_Ntf and the answers to showing a hand or an emoticon tell
  // nothing that the notices after them don't.

  SubscribeToSocialMessages();
  Managers::NetworkReachability().OnNetworkReachability_ResetGameState.AddUntilDisabled(
      this, &ThisClass::NetworkReachability_ResetGameState);
}

Routine HoldemSceneRoot::SetUp() {
  co_await Base::SetUp();
  co_await LoadResources();
  // Both flags are needed: a missing snapshot is an error only if a server sent the player here.
  if (isEntered_ && !hasSnapshot_)
    RefuseEntry();
  else
    InitGame();
}

Routine HoldemSceneRoot::LoadResources() {
  // One sound after the other. SetUp awaits them all, so the table is laid out only once they are
  // loaded.
  for (auto [sound, asset] : kTableSounds)
    co_await Managers::Sound().PreloadSoundAsync(sound, std::string(asset));
}

// No table can be laid out, so none of its messages may be handled either.
void HoldemSceneRoot::RefuseEntry() {
  SetEnabled(false);
  GameMng->SetEnabled(false);
  Ready();
  ShowDimSpinner();
  Request_ExitRoomHoldem();
  // Called directly, without waiting for the answer to the request, since this object is disabled
  // and would not handle it.
  GameNetworkHandler::Current().GameRoomExitProcess(GAME_CODE_HOLDEM, MyInfo::Instance().PID());
}

void HoldemSceneRoot::InitGame() {
  // Small and one-to-one rooms use the layout for five: a maxSeat of 2 becomes 5, while 9 stays 9.
  if (Data.HoldemSelectMaxUser < 5 || Room().roomType == GAMEROOM_TYPE_1VS1)
    Data.HoldemSelectMaxUser = 5;
  HideSpinner();
  Ready();

  HideAll(InvitePopup);
  InvitePopup->IsGetBuddyList = false;
  // Taken from the snapshot, so that someone who enters in mid-hand has IsHandShown right from the
  // start.
  CurGameState = Data.HDGameInfo.gameState;
  GameMng->Init();
  ProfilePopup->Init();
  Menu->Init();
  HideAll(JokboPopup->AniRoot, EmoticonPopup->AniRoot, RoomInfoPopup->AniRoot);
  // A reservation that the snapshot brought has to stay cancellable.
  if (MySeat().IsReserveLeave) {
    Data.HDLeaveReserveType = MySeat().PlayerInfo->reservation;
    Menu->SetExitLabel("TEXT_HDP_CANCEL_EXIT");
  } else {
    // Without a reservation in the snapshot, a destination left from before would send the player
    // on at his next departure.
    Managers::Data().GameRoom().ForgetDestination();  // the request to leave was lost
  }
  // Everything is hidden first because SetInviteBtn below only shows buttons.
  HideAll(Invite5PlayerArr, Invite9PlayerArr);
  ShowRoomLabels();
  SetMessageIfNotEnoughPeople();

  GameMng->SetRoomEnterInfo();
  // Must come before SetInviteBtn, which shows nothing unless the own player is known as the
  // owner.
  RoomOwnerPlayer = GameMng->FindPlayer(Data.HDOwnerInfo.playerId);
  SetInviteBtn();
  // Called by name, so OnLoadCompleteScene has to stay in the METHODS list under the same
  // spelling.
  Invoke("OnLoadCompleteScene", 0.5);
}

void HoldemSceneRoot::ShowRoomLabels() {
  if (const Kavrin::ChannelConfigInfo* channel = Channel()) {
    TxtSBChip->text = MoneyText(channel->config.smallBlind);
    // The big blind isn't read but derived: a small blind of 500 gives 1000. Without a channel
    // both labels keep their text.
    TxtBBChip->text = MoneyText(2 * channel->config.smallBlind);
  }
  bool isForFriends = IsFriendRoom();
  TxtRoomNum->text =
      isForFriends ? LocalizeWapper::Format("TEXT_HSR_ROOM_NUM", Room().roomPWD) : "";
  TxtRoomName->text = isForFriends ? GetString("TEXT_HSR_ROOM_FRIEND") : "";
}

void HoldemSceneRoot::SetMessageIfNotEnoughPeople() { HideAll(NotEnoughPeopleMessageCard); }

// --- the end ------------------------------------------------------------------------------------

void HoldemSceneRoot::BackButtonUp() {
  // The back button only closes an open menu; it never leaves the room.
  if (IsShown(Menu->AniRoot)) Menu->OnClickMenuClose();
}

// The table comes back with a new scene, from the reconnect answer.
void HoldemSceneRoot::NetworkReachability_ResetGameState() {
  // The running step is stopped before its DoneProc, so the queue could not go on by itself and is
  // emptied next.
  StopAllRoutines();
  MainProc->DeleteAllProc();
  GameRoomInfo::Instance().OutRoom_Initialize();
}

}  // namespace client
