// Creation, the table as a snapshot describes it, and the messages of a hand.
#include "tables/blackjack/blackjack_game_scene_root.h"

#include "app/data/log_datas.h"
#include "app/data/mediator.h"
#include "app/data/room_request.h"
#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "startup/network_reachability_controller.h"
#include "startup/table_scene_params.h"
#include "tables/base/card_shoe.h"
#include "tables/base/casino_widgets.h"
#include "tables/base/money_insurance.h"
#include "tables/base/seat_effects.h"
#include "tables/base/table_messages.h"
#include "tables/blackjack/cards/blackjack_dealer.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/controls/chip_betting.h"
#include "tables/blackjack/controls/hand_buttons.h"
#include "tables/blackjack/seat/blackjack_player.h"
#include "tables/blackjack/views/decision_popups.h"
#include "tables/blackjack/views/emoticon_panel.h"
#include "tables/blackjack/views/mini_profile.h"
#include "tables/blackjack/views/notice_boards.h"

namespace client {

using namespace blackjack;

namespace {

// Tweens may be keyed to an object or to one of its components, so both are ended before the walk
// goes down to the children.
void KillTableTweens(SceneObject& part) {
  Tween::KillOf(&part);
  for (const Ref<Component>& component : part.GetComponents<Component>()) Tween::KillOf(component);
  for (SceneObject* child : part.Children()) KillTableTweens(*child);
}

}  // namespace

FIELDS(BlackjackGameSceneRoot, FlyingCardTime1, FlyingCardTime2, StartCardDealTime,
       FlyingCardClearTime, DeckChangeTime, UserTurnResultTime, GameCleanTime, ResultAniTime,
       MaxWinAniTime, MainCanvas, BGRoot, DealerRoot, WinEffectRoot, SideBetEffetRoot,
       DealingShoeRoot, EndCardDeckRoot, CardShuffleRoot, MiniProfileRoot, EmociconRoot,
       YellowFlyRoot, PlayersPopupRoot, playerList, flyingCardPool, chipBettingRoot,
       handBettingRoot, dealerRuleAutoButton, autoBettingAutoButton, DropdownMenu, Notice_Watching,
       dealerBurstShakeAni, Toast_1, minBet, maxBet, Text_Remain_CardNum, Txt_RebetNoti,
       pass_noti_Text, game_RoomNumber, bgChannelEmblem, button_Cancle_Book, betTimeTableCover,
       bgRuleNoInsurance, bgRuleInsurance, Button_Move, Button_MakeRoom, Button_Watch, Button_Quit,
       button_Menu, Button_Emoticon_On, BtnEmoticonOn, BtnEmoticonOff, BtnStartEffect,
       BtnStartDisable, RebetNoti, pass_noti, _fxLevelUpTemplate)
METHODS(BlackjackGameSceneRoot, GameRestore, RestoreTimeoutCheck, OnClickStartBet,
        OnClickSameBettingChip, OnClickResetBettingChip, OnClickPassBet, OnClickAutoBetting,
        OnClickApplyDealerRule, OnClickOpenMenu, OnClickMenuCancel, OnClickMenuMove,
        OnClickMenuMakeRoom, OnClickMenuWatch, OnClickMenuQuit, ConfirmInviteFriendlyGame_Accept,
        BackButtonUp, OnClickEmoticon, OnClickCloseEmoticon, OnClickEmoticonOn, OnClickEmoticonOff)

// --- creation -----------------------------------------------------------------------------------

void BlackjackGameSceneRoot::OnCreated() {
  Base::OnCreated();
  procScript = ProcScript::AddTo(*this);
  // The snapshot has to be stored before BindingAsset runs, which reads the channel criterion to
  // decide whether the 21+3 notice is in use.
  if (auto param = GetSceneParam<BlackjackSceneParam>()) {
    if (param->QuickStgart_Ans)
      SetQuickStgart_Ans(*param->QuickStgart_Ans);
    else if (param->ReEntryInfo)
      SetReEntryInfo(*param->ReEntryInfo);
  }
  AudioListener::Current().volume = 1;
  BindingAsset();
  Vec3 toastPlace = Toast_1->object->LocalPosition();
  toastOriginLocalPosition = {toastPlace.x, toastPlace.y};
}

void BlackjackGameSceneRoot::BindingAsset() {
  NoticePerfectPair =
      PartOf<client::NoticePerfectPair>(PlaceAsset("Notice_PerfectPair", BGRoot, 5, true));
  Notice21Plus3 = PartOf<client::Notice21Plus3>(
      PlaceAsset("Notice_21Plus3", BGRoot, 6, Data.bljChannelCriterion.sidePot21Plus3Info.use));
  NoticeAllPlayerWin =
      PartOf<client::NoticeAllPlayerWin>(PlaceAsset("Notice_AllPlayerWin", BGRoot, 7, true));
  dealer = PartOf<BlackjackDealer>(PlaceAsset("BJ_Dealer", DealerRoot, 0, true));
  dealer->BindingAsset();
  for (int seat = 0; seat < maxPlayer; ++seat) BindSeat(seat);

  AllWinEffectCtrl = PartOf<AllPlayerWinEffectContoller>(
      PlaceAsset("Eft_Bj_EverybodyWin_renew", WinEffectRoot, 1, false));
  ContinueWinEffect =
      PlaceAsset("Eft_Bj_Profile_Continuewin", WinEffectRoot, 2, false, {-65.2f, -223.2f, 0});
  Eft_dealingchu = PartOf<DealingShou>(PlaceAsset("Eft_Bj_Dealing_shoe", DealingShoeRoot, 0, true));
  endCardDec = PartOf<Endcarddec>(PlaceAsset("Eft_Bj_Endcarddec", EndCardDeckRoot, 0, true));
  Eft_Bj_cardshuffle = PartOf<Animator>(PlaceAsset("Eft_Bj_cardshuffle", CardShuffleRoot, 0, true));
  miniProfile =
      PartOf<BlackjackMiniProfile>(PlaceAsset("BJ_MiniProfile", MiniProfileRoot, 0, true));
  Emoticon_UI = PartOf<BJ_Emoticon_UI>(PlaceAsset("BJ_Emoticon_UI", EmociconRoot, 0, true));
  BetTimer = PartOf<Animator>(PlaceAsset("Eft_Bj_Bettingtimer_new1", MainCanvas, 5, false));
  InsuranceEvenMoneyTimer = PartOf<Animator>(PlaceAsset("Eft_Bj_Popuptimer", MainCanvas, 6, false));
  Eft_bj_emoticon_focus = PlaceAsset("Eft_bj_emoticon_focus", MainCanvas, 7, false);
  Eft_Bj_yellowfly = PartOf<Animator>(PlaceAsset("Eft_Bj_yellowfly", YellowFlyRoot, 0, false));
  Eft_Bj_yellowfly_check =
      PlaceAsset("Eft_Bj_yellowfly_check", YellowFlyRoot, 1, false, {334, 265, 0});
  MaxWinEffMng =
      PartOf<MaxWinEffectManager>(PlaceAsset("Eft_Bj_MaxWin", WinEffectRoot, 0, true, {0, 152, 0}));
}

// Gives one seat its number and its three popups. The insurance and even money popups learn their
// owner before the seat binds its own assets.
void BlackjackGameSceneRoot::BindSeat(int number) {
  Ref<BlackjackPlayer> seat = ItemAt(playerList, number);
  auto place = [&](std::string_view name) {
    return PlaceAsset(name, ItemAt(PlayersPopupRoot, number), 0, true);
  };
  seat->Init(this, number);
  seat->PopupInsurance = PartOf<BlackJackInsurancePopup>(place("Popup_Insurance"));
  seat->PopupInsuranceAlert = PartOf<BlackJackInsuranceAlertPopup>(place("Popup_Insurance_alert"));
  seat->PopupEvenMoney = PartOf<BlackJackEvenMoneyPopup>(place("Popup_EvenMoney"));
  seat->PopupInsurance->ownerPlayer = seat->PopupEvenMoney->ownerPlayer = seat;
  seat->BindingAsset();
}

// These registrations end when the component is disabled, so they are made anew whenever it is
// enabled.
void BlackjackGameSceneRoot::OnEnabled() {
  ListenToHand();
  ListenToRoom();
  ListenToNotices();
  NetworkReachabilityController& network = Managers::NetworkReachability();
  network.OnNetworkReachability_ResetProcScript.AddUntilDisabled(
      this, &ThisClass::NetworkReachability_ResetProcScript);
  network.OnNetworkReachability_ResetGameState.AddUntilDisabled(
      this, &ThisClass::NetworkReachability_ResetGameState);
  network.OnNetworkReachability_BettingTimeCrrection.AddUntilDisabled(
      this, &ThisClass::NetworkReachability_BettingTimeCrrection);
}

// Waits for the base and then for the voices before it builds the table. InitGame works from the
// snapshot that OnCreated stored, and Ready comes only after the table matches it.
Routine BlackjackGameSceneRoot::SetUp() {
  co_await Base::SetUp();
  co_await LoadResources();
  Managers::NetworkReachability().IsReconnectFail = false;
  HideSpinner();
  chipBettingRoot->Show(false, true);
  handBettingRoot->Show(false, true);
  ShowAll(betTimeTableCover);
  dealerBurstShakeAni->SetEnabled(false);
  InitGame();
  Ready();
  Managers::Sound().PlayBGMFromBundle(kSoundBundle, "bgm_BJ_ingame(2)");
  PlayFx("FX_BJ_BJ_enter");
  OnClickEmoticonOff();
}

Routine BlackjackGameSceneRoot::LoadResources() {
  using enum SND;
  static constexpr std::pair<SND, const char*> kVoices[] = {
      {SND_BLJ_INSURACE_EN, "Blackjack_Insurance_EN"},
      {SND_BLJ_EVEN_MONEY_EN, "Blackjack_EvenMoney_EN"},
      {SND_BLJ_GREAT_EN, "Blackjack_Great_EN"},
      {SND_BLJ_NOBJ_EN, "Blackjack_Nobj_EN"},
      {SND_BLJ_BJ_EN, "Blackjack_BJ_EN"},
      {SND_BLJ_GOODLUCK_EN, "Blackjack_Goodluck_EN"},
      {SND_BLJ_HIT_EN, "Blackjack_Hit_EN"},
      {SND_BLJ_STAND_EN, "Blackjack_Stand_EN"},
      {SND_BLJ_SPLIT_EN, "Blackjack_Split_EN"},
      {SND_BLJ_DOUBLEDOWN_EN, "Blackjack_DoubleDown_EN"},
      {SND_BLJ_SURRENDER_EN, "Blackjack_Surrender_EN"},
      {SND_BLJ_BET_END_EN, "Blackjack_Nomorebet_EN"},
      {SND_BLJ_NOMONEY_EN, "Blackjack_NoMoney_EN"},
      {SND_BLJ_BET_START_EN, "Blackjack_Placeyourbet_EN"},
      {SND_BLJ_HOLD_OPEN_EN, "Blackjack_Holdcardopen_EN"},
      {SND_BLJ_SHUFFLE_EN, "Blackjack_Shuffle_EN"}};
  // Each load is awaited before the next begins, so the table does not appear until the last voice
  // has been handled.
  for (auto [voice, asset] : kVoices) co_await Managers::Sound().PreloadSoundAsync(voice, asset);
}

void BlackjackGameSceneRoot::OnFrame() {
  // The last subtraction can go slightly below zero, for example from 0.01 to -0.006, so readers
  // of the time have to allow for that.
  if (ChipBettingTime > 0) ChipBettingTime -= Clock::Delta();
}

void BlackjackGameSceneRoot::Describe(Description& out) {
  constexpr std::string_view kPhases[] = {
      "waiting",        "a new hand",        "betting",
      "dealing",        "even money",        "insurance",
      "players' turns", "the dealer's turn", "result; the next hand begins soon",
      "cancelled",      "clearing"};
  // The game state is the index into the phase names, so their order must follow the enum. A
  // negative state turns into a huge number here and, like one past the end, prints no phase line.
  auto phase = static_cast<size_t>(CurGameState);
  if (IsBettingStart)
    out.Line(
        Format("Blackjack: place your bets, {0} s", std::ceil(std::max(ChipBettingTime, 0.f))));
  else if (phase < std::size(kPhases))
    out.Line("Blackjack: " + std::string(kPhases[phase]));
  out.Label(game_RoomNumber->Text_Number, "Room " + game_RoomNumber->Text_Number->text);
  out.Label(Text_Remain_CardNum, Format("Shoe {0}/{1}", CurCards, MaxCards));
}

// --- snapshots ----------------------------------------------------------------------------------

template <class Snapshot>
void BlackjackGameSceneRoot::TakeRoom(const Snapshot& snapshot) {
  // Both kinds of snapshot share these six parts. Data that only a re-entry carries, such as the
  // completed bets, is left to SetReEntryInfo.
  Data.bljRoomInfo = snapshot.roomInfo;
  Data.bljGameInfo = snapshot.gameInfo;
  Data.SetPlayerInfos(snapshot.playerInfos);
  Data.bljOwnerInfo = snapshot.ownerInfo;
  Data.bljSeatInfo = snapshot.seatInfo;
  Data.bljChannelCriterion = snapshot.channelCriterion;
}

void BlackjackGameSceneRoot::SetQuickStgart_Ans(const bj::BlackJackQuickStart_Ans& answer) {
  TakeRoom(answer);
  // A new entry has no last hand whose bets could be repeated.
  Data.bljTotalSameBetMoney = 0;
}

void BlackjackGameSceneRoot::SetReEntryInfo(const bj::BlackJackReEntryInfo& info) {
  TakeRoom(info);
  Data.bljReservation = info.reservation;
  Data.bljTotalSameBetMoney = info.totalSamebetMoney;
  Data.BljVecCompleteBetting = info.vecCompleteBetting;
  Data.BljVecSeatWinning = info.vecSeatWinning;
  Data.BljTopGainChipList = info.topGainChipList;
  // The hand may have ended since the login.
  if (const bj::PlayerInfo* me = Data.GetMyBljPlayerInfo()) Mediator::SetCoin(me->chips);
}

// Takes a fresh snapshot into a table that already exists. Storing the room also fulfils the
// condition that StartRestore waits for, if a restore is under way.
void BlackjackGameSceneRoot::ReEntry(const bj::BlackJackReEntryInfo& info) {
  SetReEntryInfo(info);
  if (info.reservation == Kavrin::TRESERVATION_TYPE::TRESERVATION_TYPE_NONE)
    Managers::Data().GameRoom().ForgetDestination();
  InitGame();
}

// Rebuilds the whole table from Data, for the first entry as well as for a re-entry or a restored
// connection. It must therefore undo whatever an interrupted hand left behind before it sets
// anything up. The room must be present, since it is read here without a test.
void BlackjackGameSceneRoot::InitGame() {
  const bj::GameInfo& game = Data.bljGameInfo;
  // Queued steps go first, as they belong to the old state and would otherwise play on over the
  // rebuilt table.
  procScript->DeleteAllProc();
  // Kill only the tweens of this scene: a popup's dim layer is hidden when its tween completes.
  for (SceneObject* root : object->GetScene()->Roots()) KillTableTweens(*root);
  flyingCardPool->ClearAllPooledObjects(false);
  HideAll(InsuranceEvenMoneyTimer, RebetNoti, pass_noti, Eft_Bj_yellowfly, AllWinEffectCtrl);
  // Nobody has the turn until RestoreTurn finds one in the snapshot.
  CurTurnSeatNum = -1;
  CurTurnPlayer = ActingSeat = nullptr;
  CardDeal_Ntf = nullptr;
  OverMoneyList.clear();
  IsPlayingMultiJoin = false;

  UpdateBGRules();
  InitDelaerAndPlayers();
  chipBettingRoot->InitChipButton();
  handBettingRoot->InitHandButton();
  miniProfile->Hide();  // somebody else may sit there by now

  // The state has to be set before the restoring calls below, because they and RestoreMarks choose
  // by it what to show.
  CurGameState = game.gameState;
  MaxCards = game.maxCards;
  CurCards = game.curCards;
  Emoticon_UI->SetEmoticon(CurGameState);
  // Hidden for every state at first; RestoreBetting opens it again for a seated player while bets
  // are taken.
  chipBettingRoot->Show(false, true);
  Eft_dealingchu->yCardIndex = Data.bljRoomInfo->remainCardForShuffle;
  if (CurGameState == TBLACKJACKT_GAME_STATE_BETTIME) RestoreBetting();
  if (CurGameState == TBLACKJACKT_GAME_STATE_USERTURN) RestoreTurn();
  SetCardCntInfo(CurCards, MaxCards);
  endCardDec->totalCardNum = MaxCards;
  // The stack of used cards is what the shoe lacks: with 312 cards in all and 300 left, it holds
  // 12.
  endCardDec->SetCardStack(MaxCards - CurCards);

  DropdownMenu->Hide();
  OnClickCloseEmoticon();
  SetShown(Button_Emoticon_On, MySeat() != nullptr);
  if (MySeat()) Notice_Watching->Hide();
  SetAutoOption();
  UpdateMenuBtn();
  HideAll(Eft_Bj_cardshuffle);
  if (Data.ChannelCode() <= static_cast<int>(bj::TCHANNEL_CODE::TCHANNEL_CODE_PRO))
    HideAll(handBettingRoot->GetHandBettingButton(TBET_TYPE_SURRENDER));
  RestoreMarks();
  NoticeAllPlayerWin->Init(static_cast<int>(Data.GetBljPlayerInfoList().size()));
  // The mark appears once the shoe is down to the shuffle limit: with a limit of 60 it is shown at
  // 60 cards left, but not at 61.
  SetShown(Eft_Bj_yellowfly_check, Eft_dealingchu->yCardIndex >= CurCards);
  Managers::Data().Log().EmoticonEvtCnt = -1;
  game_RoomNumber->SetRoomNumber(std::to_string(Data.bljRoomInfo->no));
}

// Chooses the rule board and the emblem by channel code, which is 0 without a room. If the
// channel's configuration is unknown, the bet limits keep their former values.
void BlackjackGameSceneRoot::UpdateBGRules() {
  int code = Data.ChannelCode();
  SetShown(bgRuleNoInsurance, code <= 1);
  SetShown(bgRuleInsurance, code > 1);
  // The emblems count from 0 and the channel codes from 1, so channel 2 takes emblem 1.
  bgChannelEmblem->Set(code - 1);
  const bj::ChannelConfig* channel = Data.Channel();
  if (!channel) return;
  auto limit = [](int64_t amount) {
    return LocalizeWapper::Format("TEXT_BJSR_BETCHIP", Utils::Money::GetMoneyMarkLong(amount));
  };
  MinBetMoney = static_cast<float>(channel->minBet);
  minBet->text = limit(channel->minBet);
  // A maximum of -1 is no amount and is shown as a dash.
  maxBet->text = channel->maxBet == -1 ? "-" : limit(channel->maxBet);
}

void BlackjackGameSceneRoot::InitDelaerAndPlayers() {
  dealer->InitDealer();
  for (const auto& seat : playerList) seat->InitPlayer();
}

// Builds the message that normally opens the betting and passes it to the same handler, so that a
// player who arrives in the middle gets the same countdown, only shorter.
void BlackjackGameSceneRoot::RestoreBetting() {
  const bj::GameInfo& game = Data.bljGameInfo;
  auto start = std::make_shared<bj::BlackJackChipBettingStart_Ntf>();
  start->curRoundCount = static_cast<int16_t>(game.cntRounds);
  start->curCards = game.curCards;
  start->maxCards = game.maxCards;
  // The snapshot's time is already old by the length of the scene load. Adding 1 before the
  // fraction is cut counts a begun second in full: with 15 s left and 3.4 s since the load began,
  // 4 s are taken off and 11 remain. The result can be negative if loading outlasted the betting.
  start->limitBettingTime =
      std::max(game.remainSec, 0) - static_cast<int>(static_cast<float>(Clock::Real()) -
                                                     Managers::Scene().timeCurSceneLoadStart + 1);
  IsBettingStart = true;
  BlackJackChipBettingStart_Ntf(start);
  // Somebody who only watches has no seat and gets neither the chips nor the offer to raise.
  if (MySeat() && IsBettingStart) {
    chipBettingRoot->Show(true, false);
    HideAll(betTimeTableCover);
    OfferToRaise();
  }
  handBettingRoot->Show(false, true);
}

// What the answer to a bet offers, for bets that the player finds on the table.
void BlackjackGameSceneRoot::OfferToRaise() {
  // Without a bet of the player's own there is nothing to double or confirm.
  if (!IsMadeMyBet()) return;
  HideAll(RebetNoti);
  bool canStart = true;
  for (const auto& seat : MySeats()) {
    SetShown(seat->btnBetX2, seat->MadeBet());
    // One own seat without a bet, or with a bet that is already complete, is enough to disable the
    // start button. With bets on seats 1 and 3 and a 1 stored for seat 3, the result is false.
    canStart &= seat->MadeBet() && ItemAt(Data.BljVecCompleteBetting, seat->SeatNum) != 1;
  }
  SetStartBtn(canStart);
}

// The turn and its buttons are set up for whichever seat is acting, but the panel opens only if
// the turn is the player's own.
void BlackjackGameSceneRoot::RestoreTurn() {
  const bj::GameInfo& game = Data.bljGameInfo;
  CurTurnSeatNum = game.turnSeatNum;
  CurTurnPlayer = GetSeatPlayer(game.turnSeatNum);
  SetHandButton(game.playerCards, game.turnButtonList);
  if (!IsMyTurn()) return;
  handBettingRoot->Show(true, false);
  for (const auto& button : handBettingRoot->handButtons) button->SetCheckBtnActive(false);
}

void BlackjackGameSceneRoot::RestoreMarks() {
  for (const auto& seat : playerList) {
    int number = seat->SeatNum;
    seat->ActiveSideBetWithChannelCheck();
    // The list of completed bets dates from the re-entry, so its marks are shown only while the
    // betting is still on.
    if (CurGameState == TBLACKJACKT_GAME_STATE_BETTIME &&
        ItemAt(Data.BljVecCompleteBetting, number) == 1)
      seat->ShowBetComplete();
    int wins = ItemAt(Data.BljVecSeatWinning, number);
    // With 0 wins the call still runs and passes false, so that a streak from before the rebuild
    // does not stay on the seat.
    seat->ShowStreak(wins >= 1, wins);
    SetShown(seat->LargestGetMoneyMark, ItemAt(Data.BljTopGainChipList, number) > 0);
  }
}

// --- lost connections ---------------------------------------------------------------------------

void BlackjackGameSceneRoot::GameRestore() {
  ShowDimSpinner();
  // A repeated call during the wait only shows the spinner again. A second routine would start its
  // own timeout and rebuild the table twice.
  if (!restore_) restore_ = StartRoutine(StartRestore());
}

// Two things race here: the arrival of a room and a timeout of 10 s. Whichever comes first calls
// off the other, since this routine cancels the timeout and RestoreTimeoutCheck stops this
// routine.
Routine BlackjackGameSceneRoot::StartRestore() {
  Invoke("RestoreTimeoutCheck", 10);
  // NetworkReachability_ResetGameState has emptied the room, and the next stored snapshot fills it
  // again.
  co_await Until([this] { return Data.bljRoomInfo != nullptr; });
  DebugLog::KELog("Get bljRoomInfo!!!");
  CancelInvoke("RestoreTimeoutCheck");
  HideSpinner();
  InitGame();
}

void BlackjackGameSceneRoot::RestoreTimeoutCheck() {
  DebugLog::KELog("TimeOut RestoreTimeoutCheck!");
  restore_.Stop();
  DeleteStepsOfTable(*procScript);
  // Leaves through the handler for the server's answer, with an empty answer made on the spot,
  // because no connection is there to ask over.
  BlackJackLeaveRoom_Ans(std::make_shared<bj::BlackJackLeaveRoom_Ans>());
}

// The table, the dealer and each seat have queues of their own, so emptying one would let the
// others play on.
void BlackjackGameSceneRoot::NetworkReachability_ResetProcScript() {
  procScript->DeleteAllProc();
  dealer->procScript->DeleteAllProc();
  for (const auto& seat : playerList) seat->procScript->DeleteAllProc();
}

void BlackjackGameSceneRoot::NetworkReachability_ResetGameState() {
  procScript->DeleteAllProc();  // a step that was stopped as a mere routine would block the queue
  StopAllRoutines();
  HideAll(Toast_1);
  // An empty room is the sign of a lost connection. InitGame must not run until a snapshot has
  // replaced it, while ChannelCode and Channel cope with the gap.
  Data.bljRoomInfo = nullptr;
  for (const auto& seat : playerList) seat->Clear();
  dealer->Clear();
}

void BlackjackGameSceneRoot::NetworkReachability_BettingTimeCrrection() {
  // Takes off the real time since the app was paused: with 12 s left, a pause at 100 and a return
  // at 105, 7 s remain. The timer's animation is then played anew to fit.
  ChipBettingTime -=
      static_cast<float>(Clock::Real()) - Managers::NetworkReachability().AppPauseTime;
  PlayBetTimer();
}

// --- the messages of a hand ---------------------------------------------------------------------

void BlackjackGameSceneRoot::ListenToHand() {
  TableMessages on(this, procScript);
  // The one message here that goes straight into the queue, so a new hand starts only after the
  // steps queued before it. The handlers below run on arrival, and many of them queue a step
  // themselves.
  on(STEP(Proc_GameStart));
  on(&ThisClass::BlackJackChipBettingStart_Ntf);
  on(&ThisClass::BlackJackUserChipBetting_Ans);
  on(&ThisClass::BlackJackChipBettingResult_Ntf);
  on(&ThisClass::BlackJackChipBettingEnd_Ntf);
  on(&ThisClass::NonAction_Ntf);
  on(&ThisClass::BlackJackCardDeal_Ntf);
  on(&ThisClass::EvenMoney_Ntf);
  on(&ThisClass::ShowDecision<bj::EvenMoneyDecide_Ans>);
  on(&ThisClass::ShowDecision<bj::EvenMoneyResult_Ntf>);
  on(&ThisClass::Insurance_Ntf);
  on(&ThisClass::ShowDecision<bj::InsuranceDecide_Ans>);
  on(&ThisClass::ShowDecision<bj::InsuranceDecideResult_Ntf>);
  on(&ThisClass::DealerCardFake_Ntf);
  on(&ThisClass::BlackJackUserTurn_Ntf);
  on(&ThisClass::BlackJackUserTurn_Ans);
  on(&ThisClass::BlackJackUserTurnResult_Ntf);
  on(&ThisClass::BlackJackDealerTurn_Ntf);
  on(&ThisClass::BlackJackGameResult_Ntf);
  on(&ThisClass::BlackJackGameClean_Ntf);
}

// Releases the queue from the hold that the last phase left at its end. The list must contain
// every hold name that is passed to QueuePhase; with one left out, the queue would stay stuck
// behind it.
void BlackjackGameSceneRoot::DeleteAllWaitProc() {
  for (std::string_view name :
       {"Proc_WaitCardDealNtf", "Proc_CardDealEnd", "Proc_EvenMoneyEnd", "Proc_InsuranceEnd",
        "Proc_DealerCardFakeEnd", "Proc_UserTurnEnd", "Proc_UserTurnResultEnd",
        "Proc_DealerTurnEnd", "Proc_GameResultEnd"})
    procScript->DeleteProc(name);
}

// Lets the next phase follow the last one. The old hold is removed, the new step is added, and a
// new hold after it keeps the queue waiting for the server's next message. Animations that are
// still queued are not deleted, so they finish before the new step. For example, a deal removes
// Proc_WaitCardDealNtf and leaves Proc_StartCardDeal followed by Proc_CardDealEnd.
template <class M>
void BlackjackGameSceneRoot::QueuePhase(std::string name, Step<M> step, Msg<M> m,
                                        std::string holdName) {
  DeleteAllWaitProc();
  procScript->AddProc(std::move(name), step, m);
  procScript->AddHoldProc(std::move(holdName));
}

void BlackjackGameSceneRoot::BlackJackChipBettingStart_Ntf(
    Msg<bj::BlackJackChipBettingStart_Ntf> m) {
  // Set on arrival, so the countdown in OnFrame runs even if earlier steps delay
  // Proc_CountBettingTime.
  ChipBettingTime = static_cast<float>(m->limitBettingTime);
  QueuePhase(STEP(Proc_CountBettingTime), m, "Proc_WaitCardDealNtf");
}

void BlackjackGameSceneRoot::BlackJackCardDeal_Ntf(Msg<bj::BlackJackCardDeal_Ntf> m) {
  IsBettingStart = false;
  HideAll(BetTimer, RebetNoti);
  chipBettingRoot->Show(false, false);
  // The counting step is no hold, so DeleteAllWaitProc does not remove it, and the deal would have
  // to wait behind it.
  procScript->DeleteProc("Proc_CountBettingTime");
  QueuePhase(STEP(Proc_StartCardDeal), m, "Proc_CardDealEnd");
}

void BlackjackGameSceneRoot::EvenMoney_Ntf(Msg<bj::EvenMoney_Ntf> m) {
  QueuePhase(STEP(Proc_EvenMoney), m, "Proc_EvenMoneyEnd");
}

void BlackjackGameSceneRoot::Insurance_Ntf(Msg<bj::Insurance_Ntf> m) {
  QueuePhase(STEP(Proc_Insurance), m, "Proc_InsuranceEnd");
}

// The answer to the player's own decision, or the notice of somebody else's.
template <class M>
void BlackjackGameSceneRoot::ShowDecision(Msg<M> m) {
  // Only the answers have an error code; for the notices this test is not compiled at all. A
  // refused decision reaches no seat.
  if constexpr (requires { m->errorCode; })
    if (m->errorCode != 0) return ToastErrorCode(m->errorCode);
  // Every seat gets the result together with the seat number that it concerns. The fields of the
  // message decide at compile time which of the two results is shown.
  for (const auto& seat : playerList)
    if constexpr (requires { m->evenMoneyResult; })
      seat->ShowEvenMoneyResult({m->seatNum, m->evenMoneyResult, m->evenMoneyChip, m->chips});
    else
      seat->ShowInsuranceDecideResult({m->seatNum, m->InsuranceResult, m->InsuranceChip, m->chips});
}

void BlackjackGameSceneRoot::DealerCardFake_Ntf(Msg<bj::DealerCardFake_Ntf> m) {
  // The time to decide is over once the peek is announced, so the timer goes at once and does not
  // wait for the queued step.
  HideAll(InsuranceEvenMoneyTimer);
  QueuePhase(STEP(Proc_DealerCardFake), m, "Proc_DealerCardFakeEnd");
}

void BlackjackGameSceneRoot::BlackJackUserTurn_Ntf(Msg<bj::BlackJackUserTurn_Ntf> m) {
  // A further notice for the same seat keeps ActingSeat, so that a refusal still on its way can
  // give that seat its turn back.
  if (CurTurnSeatNum != m->seatNum) ActingSeat = nullptr;
  CurTurnSeatNum = m->seatNum;
  // The time is set before the step is queued, because BlackJackUserTurn_Ans relies on it even if
  // Proc_UserTurn has not run yet.
  if (auto seat = GetSeatPlayer(m->seatNum))
    seat->RemainTurnTime = seat->StartTurnTime = static_cast<float>(m->time);
  QueuePhase(STEP(Proc_UserTurn), m, "Proc_UserTurnEnd");
}

void BlackjackGameSceneRoot::BlackJackUserTurn_Ans(Msg<bj::BlackJackUserTurn_Ans> m) {
  handBettingRoot->ClearReservation();  // of a second press, which nobody meant for the next turn
  // An accepted press only locks the buttons; the result itself comes with
  // BlackJackUserTurnResult_Ntf.
  if (m->errorCode == 0) return handBettingRoot->DisableAll();
  // The press has ended the turn. It goes on, unless the server has ended it meanwhile or the time
  // is up, when a further request would only be refused again.
  Ref<BlackjackPlayer> seat = std::exchange(ActingSeat, nullptr);
  std::string phase = procScript->CurrentProcName();  // none after a re-entry into the turn
  // The turn is given back only while the queue rests at this turn's hold or is empty. Another
  // step's name means that something else is playing, and buttons opened now would belong to no
  // turn.
  if (!seat || seat->RemainTurnTime <= 0 || (!phase.empty() && phase != "Proc_UserTurnEnd")) return;
  seat->PlayerTurnCheck();
  CurTurnPlayer = seat;
  handBettingRoot->AllowPress();
  ToastErrorCode(m->errorCode);
}

void BlackjackGameSceneRoot::BlackJackUserTurnResult_Ntf(Msg<bj::BlackJackUserTurnResult_Ntf> m) {
  // A refusal that arrives after the result must not reopen the turn, and without an acting seat
  // it cannot.
  ActingSeat = nullptr;
  QueuePhase(STEP(Proc_UserTurnResult), m, "Proc_UserTurnResultEnd");
}

// If the table is already in the dealer's turn, no step is added, but the hold must still be
// released or the result would wait behind it.
void BlackjackGameSceneRoot::BlackJackDealerTurn_Ntf(Msg<bj::BlackJackDealerTurn_Ntf> m) {
  // The peek has shown the dealer's blackjack already.
  if (CurGameState == TBLACKJACKT_GAME_STATE_DEALERTURN) return DeleteAllWaitProc();
  QueuePhase(STEP(Proc_DealerTurn), m, "Proc_DealerTurnEnd");
}

void BlackjackGameSceneRoot::BlackJackGameResult_Ntf(Msg<bj::BlackJackGameResult_Ntf> m) {
  // Noted on arrival, ahead of the result step, so that the length of the list before the result
  // stays known.
  overMoneyBeforeResult = OverMoneyList.size();
  // The seats take their final balances at once, while the animations of the result wait for their
  // place in the queue.
  for (const auto& seat : playerList) seat->TakeFinalBalance(*m);
  QueuePhase(STEP(Proc_GameResult), m, "Proc_GameResultEnd");
}

void BlackjackGameSceneRoot::BlackJackGameClean_Ntf(Msg<bj::BlackJackGameClean_Ntf>) {
  // Queues nothing of its own: removing the hold after the result is enough for the steps behind
  // it, such as Proc_GameStart, to run.
  DeleteAllWaitProc();
}

}  // namespace client
