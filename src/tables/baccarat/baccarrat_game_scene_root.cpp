/*
 * Runs the life of the table: it copies a server snapshot into Data, redraws the scene from Data
 * and registers the handlers and queued steps for later messages. OnCreated takes the snapshot
 * from the scene parameter, SetUp loads resources once and opens the table, and OpenTable draws it
 * and catches up with a round that is already running. A lost network empties bctRoomInfo, which
 * marks being in no room; ReEntry fills it again and goes through the same start.
 * dealCard_ForcEnd, result_ForcEnd and correctionBetTime carry the findings of the catching up to
 * later steps.
 */
#include "tables/baccarat/baccarrat_game_scene_root.h"

#include "app/data/log_datas.h"
#include "app/data/mediator.h"
#include "app/data/room_request.h"
#include "app/device/build.h"
#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "app/sound/snd.h"
#include "app/ui/effects.h"
#include "engine/core/scenes.h"
#include "engine/core/screen.h"
#include "engine/platform/platform.h"
#include "engine/platform/reporting.h"
#include "lobby/bars/level_commands.h"
#include "net/network_controller_game.h"
#include "startup/network_reachability_controller.h"
#include "startup/table_scene_params.h"
#include "tables/baccarat/root_views.h"
#include "tables/base/money_insurance.h"
#include "tables/base/table_messages.h"

namespace client {

using namespace baccarat;
using Root = BaccarratGameSceneRoot;
using enum bct::TBACCARAT_ANIEND_STATE;
using enum bct::TBACCARAT_GAME_STATE;

FIELDS(BaccarratGameSceneRoot, chipBringTime, game_RoomNumber, Text_MinMax, Text_Round_Num,
       Text_Remain_CardNum, Emblem_Root, Panel_AllwaysEvent, ProfileRoot, Emblem_Image, Toast_1,
       Toast_2, Panel_Shake, PlayersRoot, bct_Button_Join, bct_Button_JoinOff, bct_Button_Closed,
       maxwinSpot, bct_Button_Close, bct_Button_Open, FxLevelUpPrefab, chips_Position, bet_Contents,
       Image_Sign, bet_ContentsMoney, eft_bct_bettingturn, eft_bct_touch, Eft_bct_resultInSpot,
       Bet_Button, bct_ButtonChip, Button_Pass_Off, bct_AutoPass, eft_bct_timer, Eft_bct_dealingchu,
       Eft_bct_cardshuffle, Eft_bct_yellowfly, Eft_bct_dimd, Eft_bct_cardfly_Player,
       Eft_bct_cardfly_Banker, panel_CardP, panel_CardB, Eft_bct_cardnumber_P, Eft_bct_cardnumber_B,
       Eft_cardzoom_p, Eft_cardzoom_b, Eft_cardzoom_p3, Eft_cardzoom_b3, Eft_bct_ppair,
       Eft_bct_bpair, Eft_bct_natural_P, Eft_bct_natural_B, Eft_bct_playerwin, Eft_bct_bankerwin,
       Eft_bct_tie, Eft_bct_s6, Eft_bct_maxwin, DropdownMenu, Bct_Emoticon, Notice_Watching,
       RuleChart, bctDropDownMenu, button_Cancle_Book, button_Menu, Button_Emoticon_On,
       Button_ScoreBoard, Bct_Scoreboard_InGame, Image_On_Wonme, Image_On_Yukme, Board_Wonme,
       Board_Yukme)
METHODS(BaccarratGameSceneRoot, RestoreTimeoutCheck, BackButtonUp, OnButtonCoin, OnButtonBet,
        OnButtonReset, UpdateBetCoinInfo, OnButtonStandUp, OnButtonEmoticonMenu,
        OnButtonEmoticonClose, OnButtonEmoticon, OnButtonMenu, OnButtonCloseMenu, OnCloseMenu,
        OnButtonGuide, OnButtonScoreBoard, OnButtonCloseScoreBoard, OnButtonAutoOpen,
        OnButtonScoreBoardDetailview, OnButtonBigRoad, OnButtonBeadPlate, OnButtonChoiceScoreBoard,
        OnButtonLeaveRoom, OnButtonRoomOut, OnButtonMoveRoom, OnButtonMakeRoom,
        ConfirmInviteFriendlyGame_Accept)
FIELDS(GameStartManager_Baccarat, PathClassic, PathSuper6)

Routine GameStartManager_Baccarat::Begin() {
  const auto& ticket = Managers::Data().GameRoom().RequestGameRoomInfo->CasinoGameQuickStartInfo;
  Ref<SceneObject> original = co_await Managers::AssetBundle().GetPrefabFromBundleAsync(
      ticket->customMode != 0 ? PathClassic : PathSuper6);
  if (original) Instantiate(original, object)->name = "BaccarratGameSceneRoot";
}

// --- creation -----------------------------------------------------------------------------------

void Root::OnCreated() {
  Base::OnCreated();
  _procScript = ProcScript::AddTo(*this);
  _procScript_CardOpen = ProcScript::AddTo(*this);
  // Data starts from the quick start answer if there is one, else from the re-entry record, which
  // is then read without a test and has to be present.
  if (auto param = GetSceneParam<BaccaratSceneParam>()) {
    if (param->QuickStgart_Ans)
      SetQuickStgart_Ans(*param->QuickStgart_Ans);
    else
      SetReEntryInfo(*param->ReEntryInfo);
  }
  AudioListener::Current().volume = 1;
  BindingAsset();
  ShowChosenRoad(false);
  HideAll(Toast_1, Toast_2);
  App::Current().OnLog.Add(this, &Root::CaptureLogThread);
  Scenes::Current().OnLoaded.Add(
      this, [](const std::string&, bool) { DebugLog::KELog("Load Complete"); });
}

void Root::BindingAsset() {
  BctLoadPrefabs::LoadUserPrefab(bct_User);
  for (const Ref<Bct_ButtonChip>& chip : bct_ButtonChip)
    chip->GetComponent<Button>()->onClick.Add(this, [this, chip] { OnButtonCoin(chip); });
}

void Root::OnEnabled() {
  TableMessages on(this, _procScript);
  // InRoom answers false while bctRoomInfo is empty, so a start or clean notice that arrives after
  // a lost network finds no room to act on.
  on(&Root::InRoom<bct::BaccaratGameStart_Ntf>, STEP(Proc_StartGame));
  on(&Root::BaccaratBettingTime_Ntf, STEP(Proc_BaccaratBettingTime_Ntf));
  on(&Root::BaccaratBetting_Ans);
  on(&Root::BaccaratBetting_Ntf, STEP(Proc_BaccaratBetting_Ntf));
  on(&Root::NonAction_Ntf);
  on(&Root::BaccaratCardDeal_Ntf, STEP(Proc_CardDeal));
  on(&Root::BaccaratGameResult_Ntf);
  on(&Root::InRoom<bct::BaccaratGameClean_Ntf>, STEP(Proc_GameInit));

  on(&Root::BaccaratTakeSeat_Ans);
  on(&Root::BaccaratTakeSeat_Ntf);
  on(&Root::BaccaratStandUp_Ans);
  on(&Root::BaccaratStandUp_Ntf);
  on(&Root::ChangeSeatStatus_Ans);
  on(&Root::ChangeSeatStatus_Ntf);
  on(&Root::RoomOwnerInfo_Ntf, STEP(Proc_RoomOwnerInfo));
  on(&Root::BanishFromRoom_Ans);
  on(&Root::BanishFromRoom_Ntf);
  on(&Root::ProfileInRoom_Ans);
  on(&Root::BaccaratEmoji_Ans);
  on(&Root::BaccaratEmoji_Ntf);

  on(&Root::BaccaratLeaveRoom_Ans);
  on(&Root::BaccaratMoveRoom_Ans);
  on(&Root::BaccaratMakeRoom_Ans);
  on(&Root::ReservationCancle_Ans);
  on(&Root::CasinoServerNotice_Ntf, STEP(Proc_CasinoServerNotice_Ntf));
  on(&Root::OverMoney_InGame_Ntf, STEP(Proc_OverMoney));
  on(&Root::GoldSavingBank_Ntf);
  on(STEP(_MoneyInsurance));
  on(&Root::Maintenance_Ntf);
  on(&Root::Restriction_Status_Ntf);

  // These subscriptions last until the component is disabled, so OnDisabled has nothing to remove.
  NetworkReachabilityController& network = Managers::NetworkReachability();
  network.OnNetworkReachability_ResetProcScript.AddUntilDisabled(
      this, &Root::NetworkReachability_ResetProcScript);
  network.OnNetworkReachability_ResetGameState.AddUntilDisabled(
      this, &Root::NetworkReachability_ResetGameState);
  Managers::Command().AddCommandListenerUntilDisabled(this, &Root::OnLevelUp);
}

void Root::OnDisabled() {
  if (App::IsRunning()) Managers::Sound().StopSFX();
  StopAllRoutines();
}

void Root::OnDestroyed() { Data.bctReservation = {}; }

// The engine logs an exception as an error line; it has no level of its own.
void Root::CaptureLogThread(LogLevel level, const std::string& line) {
  if (level != LogLevel::Error) return;
  if (Utils::Platform::IsLudraEditorPlayer)
    return DebugLog::KELog("BctEditor Error ========================" + line);
  Platform::Current().attribution->TrackEvent("Bct_Exception", {{"stackTrace", line}});
  DebugLog::KELog("Send Exception ====================" + line);
}

// One body serves the quick start answer and the re-entry record, since both use the same names
// for the members that it reads.
template <class Snapshot>
void Root::TakeSnapshot(const Snapshot& snapshot) {
  Data.bctRoomInfo = snapshot.roomInfo;
  Data.bctGameInfo = snapshot.gameInfo;
  Data.SetPlayers(snapshot.playerInfos);
  Data.bctOwnerInfo = snapshot.ownerInfo;
  Data.bctSeatInfo = snapshot.seatInfo;
  Data.bctChannelCriterion = snapshot.channelCriterion;
  // Comes after SetPlayers, because it works on the list by seat. It may change the records, so
  // the chips that SetReEntryInfo reads afterwards are those it leaves behind.
  CalculateBetMoney(Data.bctGameInfo, Data.bctPlayerInfos);
}

void Root::SetQuickStgart_Ans(const bct::BaccaratQuickStart_Ans& answer) {
  TakeSnapshot(answer);
  Data.bctCustomMode = answer.casinoQuickStartInfo.customMode;
}

void Root::SetReEntryInfo(const bct::BaccaratReEntryInfo& info) {
  TakeSnapshot(info);
  Data.bctReservation = info.reservation;
  Data.bctWasPlayerBet = info.wasPlayerBet;
  Data.bctWasBankerBet = info.wasBankerBet;
  Data.bctCustomMode = info.customMode;
  // The login's balance is older, and lacks stakes that may yet come back.
  if (const bct::PlayerInfo* me = Data.GetMyBctPlayerInfo()) Mediator::SetCoin(me->chips);
}

// --- the start ----------------------------------------------------------------------------------

// A repeated start doesn't wait: the messages of a re-entry are already being dispatched.
Routine Root::SetUp() {
  if (!isLoaded_) {
    co_await Base::SetUp();
    co_await LoadResources();
    // The shift adds to the present position, so a second pass would move the seats again. No wait
    // stands between it and the flag: a start that is stopped during the loading repeats the
    // loading, and one that got past it skips both.
    PlayersRoot->SetAnchoredPosition(PlayersRoot->AnchoredPosition() +
                                     Vec2{0, 0.8f * Screen::Current().SafeArea().y});
    isLoaded_ = true;
  }
  Ready();
  OpenTable();
}

Routine Root::LoadResources() {
  using enum SND;
  static constexpr std::pair<SND, const char*> kVoices[] = {
      {SND_BCT_BankerPair_EN, "Baccarat_BankerPair_EN"},
      {SND_BCT_Bankerwin_EN, "Baccarat_Bankerwin_EN"},
      {SND_BCT_NoMoreBet_EN, "Baccarat_NoMoreBet_EN"},
      {SND_BCT_PlaceYourBet_EN, "Baccarat_PlaceYourBet_EN"},
      {SND_BCT_PlayerPair_EN, "Baccarat_PlayerPair_EN"},
      {SND_BCT_Playerwin_EN, "Baccarat_Playerwin_EN"},
      {SND_BCT_Supersix_EN, "Baccarat_Supersix_EN"},
      {SND_BCT_TIE_EN, "Baccarat_TIE_EN"}};
  for (auto [voice, asset] : kVoices) co_await Managers::Sound().PreloadSoundAsync(voice, asset);
}

void Root::OpenTable() {
  GameInit();
  Managers::Sound().PlayBGMFromBundle(kSoundBundle, "bgm_baccarat_ingame", 0.5f, true);
  PlayFx("fx_enter");
  // Has to follow GameInit, which hides the cards and clears the coins: what the catching up shows
  // would otherwise be wiped at once.
  CheckEnterStateProcess();
  // Set after the catching up, which allows 3 extra seconds for a first opening and 1 for a later
  // one.
  Data.bctFirstInGame = true;
  if (!betButtonRefresh_) betButtonRefresh_ = StartRoutine(CorUpdateForBetButton());
}

void Root::ReEntry(const bct::BaccaratReEntryInfo& info) {
  CloseMiniProfile();                     // somebody else may sit there by now
  NetworkReachability_ResetProcScript();  // steps that were queued during the countdown
  // Fills bctRoomInfo again, which is also what the wait in StartRestore looks for.
  SetReEntryInfo(info);
  if (info.reservation == Kavrin::TRESERVATION_TYPE::TRESERVATION_TYPE_NONE)
    Managers::Data().GameRoom().ForgetDestination();
  // Raised once Data holds the new snapshot, so a listener that reads the road there gets the new
  // one.
  AfterReEntry.Raise();
  StartRoutine(SetUp());
}

// --- a lost network -----------------------------------------------------------------------------

void Root::NetworkReachability_ResetProcScript() {
  // The deal waits for the steps of the second queue, so the two are emptied together.
  _procScript->DeleteAllProc();
  _procScript_CardOpen->DeleteAllProc();
}

void Root::NetworkReachability_ResetGameState() {
  StopAllRoutines();
  HideAll(Toast_1, Toast_2);  // their routines would have hidden them
  dealCard_ForcEnd = result_ForcEnd = false;
  correctionBetTime = -1;
  Data.bctRoomInfo = nullptr;
}

void Root::GameRestore() {
  ShowDimSpinner();
  restore_ = StartRoutine(StartRestore());
}

Routine Root::StartRestore() {
  // The timeout and the wait end each other: a snapshot within 10 seconds cancels the timeout, and
  // the timeout stops the wait and leaves the room.
  Invoke("RestoreTimeoutCheck", 10);
  co_await Until([this] { return IsInRoom(); });
  DebugLog::KELog("Get bctRoomInfo!!!");
  CancelInvoke("RestoreTimeoutCheck");
  HideSpinner();
  StartRoutine(SetUp());
}

void Root::RestoreTimeoutCheck() {
  DebugLog::KELog("TimeOut RestoreTimeoutCheck!");
  // Stopped first, so that a snapshot that comes late doesn't set up a table that is being left.
  restore_.Stop();
  DeleteStepsOfTable(*_procScript);
  RoomOut();
}

// --- drawing the table --------------------------------------------------------------------------

void Root::GameInit() {
  // Blanks the table before the rest draws on it; the pair icons, for instance, are hidden here
  // and brought back by ResetPairIcons.
  InitBase();
  SetChipBtn();
  RefreshTableSeatBtn();
  SetPlayers();
  SetRoomInfo();
  SetGameInfo();
  SetEnableChipBtn();  // by the chips that the stakes leave
  CheckSelectedCoinBtn();
  ResetPairIcons();
  SetChannelConfigInfo();
  UpdateMenuBtn();
  Managers::Data().Log().EmoticonEvtCnt = -1;
  bctDropDownMenu->Init(this);
}

void Root::InitBase() {
  DropdownMenu->Hide();
  Bct_Emoticon->Hide();
  if (IsAutoOpen) StartRoutine(HideScoreBoardNextFrame());
  SetShown(eft_bct_timer, false);

  for (const Ref<Chips_Position>& spot : chips_Position) spot->ClearAllSeatCoin();
  // The Super Six spot is shown only outside the classic mode; the other five are shown in both.
  for (int spot = 0; spot < kSpots; ++spot)
    SetShown(ItemAt(bet_Contents, spot), spot != kSuperSix || !Data.IsClassicMode());
  SetBetSign(false);
  SetShown(bet_ContentsMoney, false);
  SetEnableBetBtn(false);

  for (const auto* hand : {&panel_CardP, &panel_CardB})
    for (const Ref<BctCardOpen>& card : *hand) {
      card->ResetCardPosition();
      SetShown(card, false);
    }
  Eft_bct_cardnumber_P->Init();
  Eft_bct_cardnumber_B->Init();
  for (const Ref<Eft_cardzoom>& zoom : {Eft_cardzoom_p, Eft_cardzoom_b}) zoom->Hide();
  for (const Ref<Eft_CardZoomThird>& zoom : {Eft_cardzoom_p3, Eft_cardzoom_b3}) zoom->Hide();
  HideAll(Eft_bct_cardfly_Player, Eft_bct_cardfly_Banker, eft_bct_touch, Eft_bct_resultInSpot);
  HideAll(Eft_bct_yellowfly, Eft_bct_dimd, Eft_bct_maxwin, Eft_bct_natural_P, Eft_bct_natural_B,
          Eft_bct_playerwin, Eft_bct_bankerwin, Eft_bct_tie, Eft_bct_ppair, Eft_bct_bpair,
          Eft_bct_s6, Eft_bct_cardshuffle);
  SetShown(Text_Remain_CardNum, true);  // a shuffle may have been cut short

  bool isSeated = Data.MySeat() >= 0;
  isSeated ? Notice_Watching->Hide() : Notice_Watching->Show();
  SetShown(Button_Emoticon_On, isSeated);
}

Routine Root::HideScoreBoardNextFrame() {
  // The wait lets the rest of GameInit run before the board is hidden.
  co_await EndOfFrame();
  Bct_Scoreboard_InGame->Hide();
}

void Root::SetRoomInfo() {
  // The emblem at index i belongs to channel code i + 1, so code 3 shows the one at index 2, and a
  // code of 0 or beyond the list shows none. bctRoomInfo has to hold a room here.
  for (int i = 0; i < std::ssize(Emblem_Image); ++i)
    SetShown(ItemAt(Emblem_Image, i), static_cast<int>(Data.bctRoomInfo->channelCode) == i + 1);
  SetShown(Button_ScoreBoard, true);
  game_RoomNumber->SetRoomNumber(std::to_string(Data.bctRoomInfo->no));
}

void Root::SetGameInfo() {
  const bct::GameInfo& game = Data.bctGameInfo;
  Text_Round_Num->text = std::to_string(game.cntRounds);
  // The counts are stored on the way, because Proc_StartGame needs maxCard to show a full shoe
  // after a shuffle.
  SetCardCntInfo(curCard = game.curCards, maxCard = game.maxCards);
  SetBettingPots();
  SetSeatOpenAndCloseButtonEnabled();
}

void Root::SetCardCntInfo(int cur, int max) {
  Eft_bct_dealingchu->SetShou(cur, max);
  // Only the count of cards left is coloured; the slash and the size of the shoe keep the text's
  // own colour.
  Text_Remain_CardNum->text = Format(
      "{0}{1}</color>/{2}", Data.IsClassicMode() ? "<color=#854822>" : "<color=#b24531>", cur, max);
}

void Root::ResetPairIcons() {
  if (IsPair(Data.bctGameInfo.playerCards.cardInfos)) PlayFromStart(Eft_bct_ppair);
  if (IsPair(Data.bctGameInfo.bankerCards.cardInfos)) PlayFromStart(Eft_bct_bpair);
}

void Root::SetChannelConfigInfo() {
  if (const bct::ChannelConfig* channel = Data.Channel())
    Text_MinMax->text = Utils::Money::GetMoneyMarkString(channel->minBet, 0) + "/" +
                        (channel->maxBet == -1  // any bet
                             ? "-"
                             : Utils::Money::GetMoneyMarkString(channel->maxBet, 0));
}

Ref<Bct_User> Root::SeatView(int seat) const { return ItemAt(bct_User, seat); }

// --- entering a round that is running -----------------------------------------------------------

void Root::CheckEnterStateProcess() {
  bct::GameInfo& game = Data.bctGameInfo;
  // Estimates how old the snapshot is: the time of the scene load plus 3 seconds on the first
  // opening or 1 on a later one, cut to whole seconds. A load of 2.6 seconds gives 5 the first
  // time and 3 later.
  int loadSeconds =
      static_cast<int>(Managers::Scene().GetTimeSceneLoad() + (Data.bctFirstInGame ? 1 : 3));
  if (game.remainSec == -1) return CheckUntimedState(loadSeconds);

  // The difference may fall below zero, which the betting and deal checks read as a phase that
  // ended during the loading.
  game.remainSec -= loadSeconds;
  switch (static_cast<bct::TBACCARAT_GAME_STATE>(game.gameState)) {
    case TBACCARAT_GAME_STATE_WAIT:
    case TBACCARAT_GAME_STATE_CLEAN: CheckWaitProcess(loadSeconds); break;
    case TBACCARAT_GAME_STATE_BETTIME:
      // Betting gives up one second more: with 10 seconds left and 5 lost to loading, 4 remain.
      --game.remainSec;
      CheckBettingTimeProcess();
      break;
    case TBACCARAT_GAME_STATE_CARDDEAL: CheckDealCardProcess(); break;
    case TBACCARAT_GAME_STATE_RESULT: CheckResultProcess(loadSeconds); break;
    default: break;
  }
  game.gameState = -1;
}

void Root::CheckUntimedState(int loadSeconds) {
  switch (static_cast<bct::TBACCARAT_GAME_STATE>(Data.bctGameInfo.gameState)) {
    case TBACCARAT_GAME_STATE_WAIT:
      // A betting notice that already waits in the list has been running while the scene loaded,
      // so its time gets corrected; one that comes later is left alone.
      if (Managers::GameNetwork().HasInList("BaccaratBettingTime_Ntf"))
        correctionBetTime = loadSeconds;
      break;
    case TBACCARAT_GAME_STATE_BETTIME:
    case TBACCARAT_GAME_STATE_CLEAN: correctionBetTime = loadSeconds; break;
    case TBACCARAT_GAME_STATE_CARDDEAL: dealCard_ForcEnd = true; break;
    case TBACCARAT_GAME_STATE_RESULT:
      ShowDealtCards();
      result_ForcEnd = true;
      break;
    default: break;
  }
}

void Root::CheckWaitProcess(int loadSeconds) {
  if (Managers::GameNetwork().HasMsg()) correctionBetTime = loadSeconds;
}

void Root::CheckBettingTimeProcess() {
  const bct::GameInfo& game = Data.bctGameInfo;
  // At exactly 0 the betting already counts as over, and the deal that follows is not presented.
  if (game.remainSec <= 0) {
    dealCard_ForcEnd = true;
  } else if (const bct::ChannelConfig* channel = Data.Channel()) {
    // Betting is still open, so the usual step is queued with a notice made up here, past the
    // handler that a received one goes through. The notice carries the channel's full betting
    // time; the seconds that are really left stay in Data.bctGameInfo.remainSec.
    auto notice = std::make_shared<bct::BaccaratBettingTime_Ntf>();
    notice->limitBettingTime = channel->limitBettingTime;
    notice->curCards = game.curCards;
    notice->maxCards = game.maxCards;
    notice->curRoundCount = static_cast<int16_t>(game.cntRounds);
    _procScript->AddProc(STEP(Proc_BaccaratBettingTime_Ntf), notice);
  }
}

void Root::CheckDealCardProcess() {
  if (!ShowDealtCards()) return;
  CheckBettedPB();
  // Below zero the time of the deal ran out during the loading, so the result is not presented
  // either; at exactly 0 it still is.
  if (Data.bctGameInfo.remainSec < 0) result_ForcEnd = true;
}

void Root::CheckResultProcess(int loadSeconds) {
  // ShowDealtCards draws the cards as a side effect, so it has to stay the first operand: behind
  // the list check it would be skipped whenever no betting notice waits.
  if (ShowDealtCards() && Managers::GameNetwork().HasInList("BaccaratBettingTime_Ntf"))
    correctionBetTime = loadSeconds;
}

// Returns whether the snapshot has any cards.
bool Root::ShowDealtCards() {
  bct::BaccaratCardDeal_Ntf deal;
  deal.player = Data.bctGameInfo.playerCards;
  deal.banker = Data.bctGameInfo.bankerCards;
  if (deal.player.cardInfos.empty() && deal.banker.cardInfos.empty()) return false;
  Force_DealCardEnd(deal);
  return true;
}

// --- the beginning and the end of a round -------------------------------------------------------

void Root::Request_BaccaratAnimationEnd(bct::TBACCARAT_ANIEND_STATE state) {
  // A watcher has no record in the list and so reports nothing.
  if (!Data.GetMyBctPlayerInfo()) return;
  // During a room move an animation may end when the connection is already the next table's.
  if (Managers::Scene().IsLeavingScene()) return;
  bct::BaccaratAnimationEnd_Req report;
  report.aniEndState = state;
  SendToGame(report);
}

Routine Root::Proc_StartGame(Msg<bct::BaccaratGameStart_Ntf> m) {
  if (m->isShuffle) {
    SetShown(Text_Remain_CardNum, false);
    ShowToast1(LocalizeWapper::GetString("TEXT_BCTGSR_TOAST_CARDSHUFFLE"));
    PlayFx("fx_shuffle");
    // Emptied before the event, so that listeners find the road of the new shoe, which has no
    // results yet.
    Data.bctGameInfo.mainRoad.roads.clear();
    AfterReceiveSuffle.Raise();
    co_await PlayOnce(Eft_bct_cardshuffle);
    SetShown(Text_Remain_CardNum, true);
    SetCardCntInfo(maxCard, maxCard);
  }
  Request_BaccaratAnimationEnd(TBACCARAT_ANIEND_STATE_START);
  _procScript->DoneProc();
}

// The road is left out, since it belongs to the shoe and lasts over several rounds until a
// shuffle.
void Root::ClearRound() {
  bct::GameInfo& game = Data.bctGameInfo;
  game.bettingInfo.clear();
  game.playerCards.cardInfos.clear();
  game.bankerCards.cardInfos.clear();
}

Routine Root::Proc_GameInit(Msg<bct::BaccaratGameClean_Ntf>) {
  DebugLog::KELog("Proc_GameInit Process");
  Data.bctGameInfo.gameState = Data.bctGameInfo.remainSec = -1;
  // A flag that no deal or result has used up must not swallow one of the next round.
  dealCard_ForcEnd = result_ForcEnd = false;
  // Has to precede GameInit, whose ResetPairIcons reads both hands and would show the pairs of the
  // last round again.
  ClearRound();
  GameInit();
  _procScript->DoneProc();
  // Nothing here waits, so this line is what makes the function a coroutine, as its return type
  // needs.
  co_return;
}

// --- toasts and the back key --------------------------------------------------------------------

void Root::ShowToast1(std::string message) { StartRoutine(ShowTost(Toast_1, std::move(message))); }
void Root::ShowToast2(std::string message) { StartRoutine(ShowTost(Toast_2, std::move(message))); }

void Root::ToastErrorCode(int errorCode) { ShowToast2(RefusalText(errorCode)); }

Routine Root::ShowTost(Ref<Animator> toast, std::string message) {
  PlayFx("fx_toast_a");
  // The text changes at once, so a message that follows quickly on the same toast replaces the one
  // on show.
  PartOf<Text>(toast->object)->text = std::move(message);
  PlayFromStart(toast);
  co_await PlayOnce(toast);
}

void Root::BackButtonUp() {
  // One press closes one panel, and the rule chart goes first even if the menu is open too.
  if (RuleChart->isShowing)
    RuleChart->Hide();
  else if (DropdownMenu->object->IsActive())
    DropdownMenu->Hide();
}

}  // namespace client
