// Entry into the table, and the way back after a lost connection.
#include "tables/taisai/taisai_scene_root.h"

#include "app/data/log_datas.h"
#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "engine/ui/camera.h"
#include "startup/network_reachability_controller.h"
#include "startup/table_scene_params.h"
#include "tables/base/money_insurance.h"
#include "tables/base/seat_effects.h"
#include "tables/base/table_messages.h"
#include "tables/taisai/board/betting_manager.h"
#include "tables/taisai/board/betting_point.h"
#include "tables/taisai/board/side_bet_manager.h"
#include "tables/taisai/dice/dice_cast_manager.h"
#include "tables/taisai/dice/dice_history.h"
#include "tables/taisai/seats/panels.h"
#include "tables/taisai/seats/taisai_player.h"

namespace client {

using namespace taisai;

FIELDS(TaisaiSceneRoot, WatchMode, ImgDiceCastBG, BackCanvas, FrontCanvas1, FrontCanvas2,
       DiceCastMng, DiceHistory, HistoryPopup, Menu, AniToast, AniBetNotice, AniBlackOut,
       AniDiceShadow, BlackOutRoot, TxtToast, HotPlaceMark, TextHotPlaceChip, PlayerList,
       ShakerCamera, UICamera, _fxLevelUpPrefab)
METHODS(TaisaiSceneRoot, BackButtonUp, ConfirmInviteFriendlyGame_Accept, OnClickEmoticonOn,
        GameRestore, RestoreTimeoutCheck)

namespace {

// Each sound is paired with the asset it is loaded from. LoadResources walks the list in order, so
// a sound added here is preloaded without any other change.
constexpr std::pair<SND, std::string_view> kTableSounds[] = {
    {SND::SND_TS_BIG_VOICE_EN, "Taisai_Big_EN"},
    {SND::SND_TS_SMALL_VOICE_EN, "Taisai_Small_EN"},
    {SND::SND_TS_TRIPLE_VOICE_EN, "Taisai_Triple_EN"},
    {SND::SND_TS_BET_START_EN, "Taisai_PlaceYourBet_EN"},
    {SND::SND_TS_BET_CLOSE_EN, "Taisai_NoMoreBet_EN"},
    {SND::SND_TS_CHIP_BET, "TS_Chip_Bet"},
    {SND::SND_TS_CHIP_CHOICE, "TS_Chip_Choice"},
    {SND::SND_TS_CHIP_PLUS, "TS_Chip_Plus"},
    {SND::SND_TS_CHIP_MOVE, "TS_Chip_Move"},
    {SND::SND_TS_BET_COMPLETE, "TS_Bet_End_Button"},
    {SND::SND_TS_WIN_GET, "TS_Chip_Win_Get"},
    {SND::SND_TS_DICE_END, "TS_Dice_End"},
    {SND::SND_TS_DICE_SHAKE_LOOP, "TS_Dice_Shake_Loop"},
    {SND::SND_TS_DICE_SHOOT, "TS_Dice_Shoot_Button_Press"},
    {SND::SND_TS_DOUBLEUP_APPEAR, "TS_Doubleup_Appear"},
    {SND::SND_TS_LUCKYPOT_SPIN, "TS_Luckypot_Spin_Loop"},
    {SND::SND_TS_LUCKYPOT_SPIN_STOP, "TS_Luckypot_Spin_Stop"},
    {SND::SND_TS_LUCKYPOT_WIN, "TS_Luckypot_Jackpot_Win"},
    {SND::SND_TS_LUCKYPOT_WIN_GRAND, "TS_Luckypot_Win_Grand"},
    {SND::SND_TS_LUCKYPOT_WIN_MAJOR, "TS_Luckypot_Win_Major"},
    {SND::SND_TS_LUCKYPOT_WIN_MINOR, "TS_Luckypot_Win_Minor"},
    {SND::SND_TS_RESERVE_ROOM_OUT, "TS_Reserve_Room_Out"},
    {SND::SND_TS_RESERVE_ROOM_CANCEL, "TS_Reserve_Room_Out_Cancel"},
    {SND::SND_TS_ROOM_IN, "TS_Room_In"},
    {SND::SND_TS_ROOM_OUT, "TS_Room_Out"},
    {SND::SND_TS_TIME_25, "TS_Time_25"},
    {SND::SND_TS_WIN, "TS_Win"},
    {SND::SND_TS_LOSE, "TS_Lose"},
    {SND::SND_TS_DICE_UP, "TS_Result_Dice_Up"},
    {SND::SND_TS_TOAST_POPUP, "TS_Toast_Popup"},
    {SND::SND_TS_LUCKYPOT_APPEAR, "TS_Luckypot_Appear"},
    {SND::SND_TS_HISTORY_POPUP, "TS_History_Popup"},
};

// Both ends count. The test compares enum values, so it holds only while the states are declared
// in the order in which a round runs through them; a state inserted elsewhere would change what
// RestoreBets, RestoreRound and GetRoomInfo_Ans let through.
bool IsBetween(TTAISAI_GAME_STATE state, TTAISAI_GAME_STATE first, TTAISAI_GAME_STATE last) {
  return state >= first && state <= last;
}

}  // namespace

// --- entry --------------------------------------------------------------------------------------

void TaisaiSceneRoot::OnCreated() {
  Base::OnCreated();
  MainProc = ProcScript::AddTo(*this);
  // This only fills Data; nothing of it is shown before SetUp calls InitGame. A quick start's
  // answer goes before re-entry data if both are given, and without a parameter Data keeps its
  // initial values.
  if (auto param = GetSceneParam<TaisaiSceneParam>()) {
    if (param->QuickStgart_Ans)
      Data.Fill(*param->QuickStgart_Ans);
    else if (param->ReEntryInfo)
      Data.Fill(*param->ReEntryInfo);
  }
  AudioListener::Current().volume = 1;
  for (const Ref<Canvas>& canvas : {BackCanvas, FrontCanvas1, FrontCanvas2})
    if (canvas) canvas->pixelPerfect = false;
}

// The network handlers are bound until the object is disabled, so they are added here, where each
// enabling adds them again.
void TaisaiSceneRoot::OnEnabled() {
  ListenToRound();
  ListenToBets();
  ListenToRoom();
  TableMessages(this)(&TaisaiSceneRoot::GetRoomInfo_Ans);
  NetworkReachabilityController& network = Managers::NetworkReachability();
  network.OnNetworkReachability_ResetProcScript.AddUntilDisabled(this, &ThisClass::ResetProcScript);
  network.OnNetworkReachability_ResetGameState.AddUntilDisabled(this, &ThisClass::ResetGameState);
  network.OnNetworkReachability_BettingTimeCrrection.AddUntilDisabled(
      this, &ThisClass::CorrectBettingTime);
}

// InitGame comes last because it shows what OnCreated put into Data and, in the betting state,
// queues a step at once. By then the sounds of the table have been preloaded.
Routine TaisaiSceneRoot::SetUp() {
  co_await Base::SetUp();
  co_await LoadResources();
  HideSpinner();
  Ready();
  Managers::Sound().PlayBGMFromBundle(kSoundBundle, "TS_Main_BGM_Loop", 0.5f, true);
  PlaySound(SND::SND_TS_ROOM_IN);
  InitGame();
}

Routine TaisaiSceneRoot::LoadResources() {
  // One sound at a time: the next load begins when the one before it has ended.
  for (auto [sound, asset] : kTableSounds)
    co_await Managers::Sound().PreloadSoundAsync(sound, std::string(asset));
}

// Clearing has to come before Fill and InitGame. RestoreBets adds chips to the spots and
// RestoreRound may queue a betting start, so a second answer would otherwise add to what the first
// one left.
void TaisaiSceneRoot::ReEntry(const TaisaiReEntryInfo& info) {
  ClearTable();  // the answer may come twice
  Data.Fill(info);
  InitGame();
}

void TaisaiSceneRoot::InitGame() {
  // The wait after the result is presented as the result itself, so RestoreRound needs to compare
  // with RESULT alone when it empties the board. Data.TSGameState keeps the value it was given.
  CurGameState = Data.TSGameState == TTAISAI_GAME_STATE_RESULTASYNCWAIT ? TTAISAI_GAME_STATE_RESULT
                                                                        : Data.TSGameState;
  OverMoneyList.clear();
  DiceCastMng->Root3DObjects->SetActive(false);
  SetShown(AniToast, false);
  TaisaiEmoticonManager::Instance().Init();
  Data.TSLeaveReserveType = {};
  Data.TSReBetChip = 0;
  Managers::Data().Log().EmoticonEvtCnt = -1;  // those sent at another table

  // The seats come first: RestoreBets, RestoreRound and ChangeOwner below look players up in them,
  // and before this they would find nobody or those who sat here earlier.
  InitSeats();
  Board().Init();
  DiceCastMng->Init();
  // The list is moved out, which leaves Data with an empty one. Another InitGame needs a Fill
  // before it to have a history to show.
  DiceHistory->InitHistory(std::exchange(Data.TSDiceHistoryInfoList, {}));
  HistoryPopup->ClosePopup();
  WatchMode->Init();
  Menu->Init();
  // Goes before RestoreRound, which reads the own seat's TotalBetChip to tell whether the player
  // has a stake in this round.
  if (Data.TSBetInfoList) RestoreBets();

  // In any state but CREATE there is a round to rebuild. In CREATE, whoever made the room or owns
  // it gets the wait for the start, and the others get the previous-game display. The exchange is
  // evaluated first, so the flag is used up even when the owner test would have been enough.
  if (CurGameState != TTAISAI_GAME_STATE_CREATE)
    RestoreRound();
  else if (std::exchange(Data.IsTSCreateRoom, false) || Data.TSOwnerPID == MyInfo::Instance().PID())
    WatchMode->SetWaitStartTime();  // also if he lost the network before the room had started
  else
    WatchMode->SetPrevGame();
  // Comes after the choice above, so that for someone without a seat this call has the last word
  // on WatchMode.
  if (!GetMyPlayer()) WatchMode->SetOserver();

  ChangeOwner(Data.TSOwnerPID);
  // This empties TSTotalBetChips, which RestoreBets still needs as the own stake. It must
  // therefore stay below that call.
  SideBet().SetJackPotGuage(std::exchange(Data.TSTotalBetChips, 0));
  SetShown(AniDiceShadow, false);
  // The answer arrives in GetRoomInfo_Ans, which replaces the betting time estimated by
  // RestoreRound.
  SendToGame(TaisaiGetRoomInfo_Req());
}

// Players beyond the last seat view are not shown.
void TaisaiSceneRoot::InitSeats() {
  // Seats are filled in list order, and those left over are emptied if someone still sits there.
  // With 3 players and 7 seats, 0 to 2 are filled and 3 to 6 are freed. GetMyPlayer looks at seat
  // 0 alone, so the own player has to be first in the list, or he is treated as watching.
  for (size_t i = 0; i < PlayerList.size(); ++i) {
    TaisaiPlayer& seat = *PlayerList[i];
    seat.Index = static_cast<int>(i);
    seat.UICamera = UICamera;
    if (i < Data.TSPlayerInfoList.size())
      seat.SetInfo(Data.TSPlayerInfoList[i]);
    else if (seat.IsSit)
      seat.LeaveRoom();
  }
}

void TaisaiSceneRoot::RestoreBets() {
  bool isBettingOver = IsBetween(CurGameState, TTAISAI_GAME_STATE_BETTINGCOMPLETE,
                                 TTAISAI_GAME_STATE_RESULTASYNCWAIT);
  Ref<TaisaiPlayer> me = GetMyPlayer();
  for (const PlayerBetInfo& bettor : *Data.TSBetInfoList) {
    Ref<TaisaiPlayer> seat = GetPlayer(bettor.playerID);
    // A bettor may have no seat view, for instance when there are more players than seats. His
    // chips are left out, and the others' are still placed.
    if (!seat) {
      DebugLog::KELog("null pid :" + bettor.playerID);
      continue;
    }
    // The own chips are placed sorted at any time, those of others only when betting is over.
    // During BETTING the others' chips are placed unsorted, and in the states outside both cases
    // they are skipped. For a watcher "me" is null while the seat is not, so no bettor counts as
    // his own.
    bool isSort = seat == me || isBettingOver;
    if (!isSort && CurGameState != TTAISAI_GAME_STATE_BETTING) continue;
    for (const BetInfo& bet : bettor.vecBetInfo)
      if (Ref<TaisaiBettingPoint> spot = Board().GetBettingPoint(bet.betType))
        spot->AddBettingChip(bettor.playerID, bet.betValue, seat->object->Position(), isSort, true,
                             false);
  }
  // A watcher's view ends here: he has neither a stake nor a betting state.
  if (!me) return;
  // Further bets, the net result and the rebet all count from the seat's stake.
  me->TotalBetChip = Data.TSTotalBetChips;
  Board().SetMyTotalBettingChip(Data.TSTotalBetChips);
  // With no stake, or outside the betting state, the board keeps the state that its Init gave it.
  if (me->TotalBetChip > 0 && CurGameState == TTAISAI_GAME_STATE_BETTING)
    Board().SetMyBettingState(me->PlayerInfo->isBettingComplete ? MyBettingState::BettingComplete
                                                                : MyBettingState::Betting);
}

// Shows what has happened in the running round so far.
void TaisaiSceneRoot::RestoreRound() {
  SideBet().SetPrizeChipText();
  Data.TSJackPotInfo = nullptr;

  if (CurGameState == TTAISAI_GAME_STATE_BETTING) {
    // The remaining time was true when the data was sent, so the time since the scene began to
    // load is taken off, and one second more. With 20 s left and 3.5 s elapsed that is 15.5, cut
    // to 15; with 2 s left and 5 s elapsed it is -4. The clamp comes before the cast because
    // converting a double that doesn't fit into int16_t is undefined.
    double elapsed = Clock::Real() - Managers::Scene().timeCurSceneLoadStart;
    auto start = std::make_shared<TaisaiBettingStart_Ntf>();
    start->bettingTime = static_cast<int16_t>(
        std::clamp<double>(Data.TSRemainSec - (elapsed + 1), INT16_MIN, INT16_MAX));
    Board().CurBetTime = start->bettingTime;
    // The step expects a message, so one is built by hand. The restored betting phase then runs
    // through the same step as an ordinary one.
    MainProc->AddProc(STEP(Proc_BettingStart_Ntf), start);
  }
  // The ranges overlap towards the end of the round, so a late state passes several of them:
  // RESULT gets the double marks here, then the jackpot mark and the dice below.
  if (IsBetween(CurGameState, TTAISAI_GAME_STATE_DOUBLE, TTAISAI_GAME_STATE_RESULTASYNCWAIT)) {
    TaisaiDoubleBonus_Ntf bonus;
    bonus.vecBetType = Data.TSDoubleList;
    Board().SetDoubleMark(bonus);
    // Betting is past by now, so a seated player without a stake has no part in this round and
    // gets the previous-game display.
    if (Ref<TaisaiPlayer> me = GetMyPlayer(); me && me->TotalBetChip == 0) WatchMode->SetPrevGame();
  }
  if (IsBetween(CurGameState, TTAISAI_GAME_STATE_JACKPOT, TTAISAI_GAME_STATE_RESULTASYNCWAIT)) {
    TaisaiJackPot_Ntf lucky;
    lucky.betType = Data.TSJackPotBetType;
    Board().SetJackPotMark(lucky);
  }
  if (IsBetween(CurGameState, TTAISAI_GAME_STATE_DICE, TTAISAI_GAME_STATE_RESULT))
    DiceCastMng->SetDiceResult(Data.TSDiceInfo);
  // Has to stay last. Placed higher up, it would clear the board before the marks of this round
  // are put on it.
  if (CurGameState == TTAISAI_GAME_STATE_RESULT) {
    Board().Clear();
    SideBet().Clear();
  }
}

// Judged by the state in the answer, not by CurGameState, which may lag behind it. One second is
// taken off: 12 becomes 11, and 0 becomes -1. The dial is synchronised afterwards because it has
// to follow the new time.
void TaisaiSceneRoot::GetRoomInfo_Ans(Msg<TaisaiGetRoomInfo_Ans> m) {
  if (!IsBetween(m->gameState, TTAISAI_GAME_STATE_BETTING, TTAISAI_GAME_STATE_BETTINGASYNCWAIT))
    return;
  Board().CurBetTime = static_cast<float>(m->remainSec) - 1;
  Board().SyncTimerDial();
}

// --- connection ---------------------------------------------------------------------------------

void TaisaiSceneRoot::ResetProcScript() { MainProc->DeleteAllProc(); }

// The zero in TSRid is what CorRestoreWait waits to see replaced, so this has to happen before
// GameRestore; with the old id still there the wait would be over without a re-entry.
void TaisaiSceneRoot::ResetGameState() {
  ClearTable();
  StopAllRoutines();
  Data.TSRid = 0;
}

// Also what a step was about to show: one that is merely stopped would hold the queue.
void TaisaiSceneRoot::ClearTable() {
  // The queue is emptied before the seats and the board, so that no waiting step can put something
  // on a table already cleared.
  MainProc->DeleteAllProc();
  for (const Ref<TaisaiPlayer>& seat : PlayerList) seat->Clear();
  ClearRound();
  ChangeBlackOutRoot(true);
}

void TaisaiSceneRoot::ClearRound() {
  Board().Clear();
  SideBet().Clear();
  SideBet().SetJackPotGuage(0);
  SideBet().JackPotToolTip->SetActive(false);
}

// Takes off the time the app was away: paused at 100 and back at 106, a remaining 15 becomes 9.
// Nothing stops it at zero, so 4 becomes -2.
void TaisaiSceneRoot::CorrectBettingTime() {
  if (CurGameState != TTAISAI_GAME_STATE_BETTING) return;
  Board().CurBetTime -=
      static_cast<float>(Clock::Real()) - Managers::NetworkReachability().AppPauseTime;
}

// The handle is kept so that RestoreTimeoutCheck can end the wait.
void TaisaiSceneRoot::GameRestore() {
  ShowSpinner();
  restoreWait_ = StartRoutine(CorRestoreWait());
}

Routine TaisaiSceneRoot::CorRestoreWait() {
  // The wait ends in one of two ways: a room id within 5 s cancels the timeout, or the timeout
  // stops this routine before it gets past the wait. The method is called by its name, so renaming
  // it means changing both strings here.
  Invoke("RestoreTimeoutCheck", 5);
  co_await Until([this] { return Data.TSRid != 0; });
  DebugLog::KELog("Get TSRoomInfo!!!");
  CancelInvoke("RestoreTimeoutCheck");
  HideSpinner();
}

void TaisaiSceneRoot::RestoreTimeoutCheck() {
  DebugLog::KELog("TimeOut RestoreTimeoutCheck!");
  // Stopped first, so that a late re-entry can't wake the wait while the room is being left. The
  // empty answer below sends the player out through the handler of a real one, without a request
  // to the server.
  restoreWait_.Stop();
  DeleteStepsOfTable(*MainProc);
  LeaveRoom_Ans(std::make_shared<TaisaiLeaveRoom_Ans>());
}

// --- seats --------------------------------------------------------------------------------------

Ref<TaisaiPlayer> TaisaiSceneRoot::GetPlayer(std::string_view playerId) const {
  // Info alone isn't enough; the seat must also be taken. Without a match the result is null,
  // which callers have to check.
  for (const Ref<TaisaiPlayer>& seat : PlayerList)
    if (seat->PlayerInfo && seat->IsSit && seat->PlayerInfo->playerId == playerId) return seat;
  return {};
}

Ref<TaisaiPlayer> TaisaiSceneRoot::GetMyPlayer() const {
  Ref<TaisaiPlayer> first = ItemAt(PlayerList, 0);
  // The ids are compared because seat 0 may hold someone else while the player only watches. An
  // empty list or missing info also gives null.
  bool isMine = first && first->PlayerInfo && Data.TSMyplayerInfo &&
                first->PlayerInfo->playerId == Data.TSMyplayerInfo->playerId;
  return isMine ? first : nullptr;
}

// Changes the data only; the seat's view is left as it is. Every entry with that id goes, and an
// unknown id is merely logged.
void TaisaiSceneRoot::RemoveTSPlayer(std::string_view playerId) {
  auto isHim = [&](const auto& info) { return info->playerId == playerId; };
  if (std::erase_if(Data.TSPlayerInfoList, isHim) == 0)
    DebugLog::KELog("Not find PI : " + std::string(playerId));
}

// For an unknown id the owner is null and equals no seat, so every mark is taken off, yet the dice
// manager still receives the id. The move has to be last because the string is read until then.
void TaisaiSceneRoot::ChangeOwner(std::string ownerPID) {
  Ref<TaisaiPlayer> owner = GetPlayer(ownerPID);
  for (const Ref<TaisaiPlayer>& seat : PlayerList) seat->SetOwnerMark(seat == owner);
  if (!owner) DebugLog::KELog("Invalid Onwer Id : " + ownerPID);
  DiceCastMng->OwnerPID = std::move(ownerPID);
}

// --- small things on the screen -----------------------------------------------------------------

Routine TaisaiSceneRoot::CorToast(std::string text) {
  // The text is taken by value: a coroutine keeps its parameters in its own frame, so the string
  // outlives the caller's.
  PlayFromStart(AniToast, "Eft_Bj_toast");
  TxtToast->text = std::move(text);
  PlaySound(SND::SND_TS_TOAST_POPUP);
  co_await PlayOnce(AniToast);
}

// True puts the cover under this scene's own root, false under the board's. If it is there
// already, it isn't attached again.
void TaisaiSceneRoot::ChangeBlackOutRoot(bool isOrigin) {
  Ref<SceneObject> parent = isOrigin ? BlackOutRoot : Board().BlackOutRoot;
  if (parent != AniBlackOut->object->Parent()) AniBlackOut->object->SetParent(parent, true);
}

// Only shows the shadow; no position is set here.
void TaisaiSceneRoot::SetDiceShadowPosition() { SetShown(AniDiceShadow, true); }

// One press closes one thing at most, the history before the menu. With neither open it does
// nothing.
void TaisaiSceneRoot::BackButtonUp() {
  if (HistoryPopup->PopupRoot->IsActiveSelf())
    HistoryPopup->ClosePopup();
  else if (Menu->object->IsActiveSelf())
    Menu->OnClickClose();
}

void TaisaiSceneRoot::OnClickEmoticonOn() {
  PlayClickSound();
  TaisaiEmoticonManager::Instance().OpenEmoticon();
}

}  // namespace client
