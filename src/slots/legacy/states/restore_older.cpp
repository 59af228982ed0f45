/*
 * Puts a machine of the older flow back where an interrupted game stood. SlotGameRestoreManager
 * copies the saved bet, has the saved step normalised, picks one worker for that step and awaits
 * its OnRestoreGame. A worker rebuilds reels, score and feature effects from the record, then
 * usually calls Finish, which sets the nextState of MainInit and lets the loading screen go.
 * InitRestore has to run first, because it finds the controller and the MainInit state that the
 * manager hands to the worker.
 */
#include "slots/legacy/states/restore_older.h"

#include "slots/legacy/components/buttons/bottom_bar.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/features/sticky_wild.h"
#include "slots/legacy/flow/spin_states.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_event_standard.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/themes/raruv_irazerev/free_game.h"
#include "slots/legacy/themes/vid_ur_oredidi/free_game.h"
#include "slots/legacy/themes/vid_ur_oredidi/pearl_bonus.h"
#include "slots/legacy/themes/vid_ur_oredidi/wiring.h"

namespace client::legacy {

FIELDS(SlotGameRestoreState)
FIELDS(SlotGameRestoreManager)
FIELDS(SlotGameRestoreWorker)
FIELDS(SlotGameRestoreMainRun)
FIELDS(SlotGameRestoreFreeRun)
FIELDS(SlotGameRestoreFreeDirection)
FIELDS(SlotGameRestoreMainAwardPrize)
FIELDS(SlotGameRestoreFreeAwardPrize)
FIELDS(SlotGameRestoreBonusEnter)
FIELDS(SlotGameRestoreBonusStart)
FIELDS(SlotGameRestoreBonusEnd)
FIELDS(SlotGameRestoreFreeAward)
FIELDS(SlotGameRestoreFreeResult)
FIELDS(SlotGameRestoreFreeEnd)

// --- choosing the worker ------------------------------------------------------------------------

namespace {

// Maps the saved step to a worker; where a step can belong to either kind of game, freeGameData in
// the record decides. For example, kReelsStopped gives SlotGameRestoreFreeAwardPrize with free
// data and SlotGameRestoreMainAwardPrize without. An empty Ref means that no worker fits, and the
// manager then ends the round.
Ref<SlotGameRestoreBase> MakeOlderWorker(const RestoreDataManager& record) {
  using namespace SavedStep;
  using Worker = SlotGameRestoreBase;
  const bool isFree = static_cast<bool>(record.freeGameData);
  switch (record.restoreStep) {
    case kSpinStarted:
      return isFree ? Worker::Make<SlotGameRestoreFreeRun>()
                    : Worker::Make<SlotGameRestoreMainRun>();
    case kDragonFreeStart:  // the standard OnException lets it through only with a free spin
      return isFree ? Worker::Make<SlotGameRestoreFreeRun>()
                    : Worker::Make<SlotGameRestoreFreeDirection>();
    case kReelsStopped:
      return isFree ? Worker::Make<SlotGameRestoreFreeAwardPrize>()
                    : Worker::Make<SlotGameRestoreMainAwardPrize>();
    case kBonusWon: return Worker::Make<SlotGameRestoreBonusEnter>();
    case kBonusRunning: return Worker::Make<SlotGameRestoreBonusStart>();
    case kBonusOver: return Worker::Make<SlotGameRestoreBonusEnd>();
    case kFreeWon: return Worker::Make<SlotGameRestoreFreeAward>();
    case kFreeResult: return Worker::Make<SlotGameRestoreFreeResult>();
    case kPearlBonus: return Worker::Make<SlotGameRestoreFreePearlBonus>();
    case kFreeResultShown: return Worker::Make<SlotGameRestoreFreeEnd>();
    default: return {};
  }
}

}  // namespace

// Hooks this component into MainInit as its extension. OnException and the manager's Enter use
// gameController without a check, so this has to run before them.
void SlotGameRestoreState::InitRestore() {
  slotGameStateMainInit = FindInScene<SlotGameStateMainInit>();
  gameController = FindInScene<SlotGameController>();
  slotGameStateMainInit->extend = this;
}

void SlotGameRestoreState::OnException() { NormalizeRestoreStep(gameController->restoreData); }

// Only logs an error and chooses no worker; SlotGameRestoreManager overrides it with the real
// restore.
Routine SlotGameRestoreState::Enter(Ref<SlotGameStateBase>) {
  zqDebug::LogError("SlotGameRestoreState::Enter");
  co_await NextFrame();
}

void SlotGameRestoreManager::InitRestore() {
  Base::InitRestore();
  slotGameButtonState = FindInScene<SlotGameButtonState>();
}

Routine SlotGameRestoreManager::Enter(Ref<SlotGameStateBase>) {
  const RestoreDataManager& record = gameController->restoreData;
  // The bet goes back before a worker runs, as SlotGameRestoreBonusEnd multiplies by BetMoney().
  // mainGameData is needed even when a free game is resumed.
  gameController->money->betPerLine = record.mainGameData->BetPerLine;
  gameController->money->SelectLine = record.mainGameData->SelectLine;
  slotGameButtonState->HideBetEffect();
  slotGameButtonState->OnRestoreMainInit();
  OutGameInterface::Instance().MainUIActive(false);
  // Has to come before MakeOlderWorker: record refers to the same restoreData, so the choice below
  // sees the normalised step.
  OnException();

  slotGameRestoreBase = MakeOlderWorker(record);
  if (slotGameRestoreBase) {
    // OnInit comes first, since the workers use the controller, MainInit and the button state
    // without checking them.
    slotGameRestoreBase->OnInit(gameController, slotGameStateMainInit, slotGameButtonState);
    co_await slotGameRestoreBase->OnRestoreGame();
  } else {
    // With no worker there is no Finish, so this branch sets nextState and lets the loading screen
    // go itself.
    zqDebug::LogError(Format("restoreStep::{0}", record.restoreStep));
    gameController->logic->GameStartDone(record.mainGameData);  // MainEnd reads it
    slotGameStateMainInit->nextState = SlotGameState::MainEnd;
    gameController->OnShowRestore(false);
  }
  if (!UseFunc(Flag::GOD_FREE)) co_await Seconds(3);
}

// --- shared steps -------------------------------------------------------------------------------

void SlotGameRestoreWorker::Finish(SlotGameState nextState) {
  // Set before the message, so that whatever OnShowRestore sets off already finds the chosen
  // state.
  slotGameStateMainInit->nextState = nextState;
  gameController->object->SendMessage("OnShowRestore", false);
}

// The reels are restored first, then the result is taken. SlotGameRestoreMainAwardPrize, BonusEnd
// and FreeEnd read Result() only after this call.
void SlotGameRestoreWorker::ShowMainResult() {
  OnRestoreReel(true, true);
  TakeMainResult();
}

// The free game setup is awaited before the reels are touched. The callers add the score
// themselves afterwards: FreeResult with OnAddFreeGameScoreResult, FreeAwardPrize and FreeAward
// with OnAddFreeGameScore.
Routine SlotGameRestoreWorker::ShowFreeResult() {
  co_await OnFreeGameSetting(true);
  OnRestoreReel(false, true);
  slotGameButtonState->OnRestoreFreeGame();
  gameController->interfaceManager->OnUpdateBaseMultiplier(Result().BaseMultiplier);
}

void SlotGameRestoreWorker::ShowFreeSymbols() {
  Ref<SlotGameReelEventStandard> standard = FindInScene<SlotGameReelEventStandard>();
  // Both steps below work on changeFreeSymbolSprite, so it is filled from freeSymbolSprite first.
  standard->changeFreeSymbolSprite = standard->freeSymbolSprite;
  for (const auto& view : standard->changeFreeSymbolSprite) view->PlayScatter(true, true, false);
  standard->ChangeFreeSymbolEventLayer(standard->changeFreeSymbolSprite);
}

// A spin that is played again brings its new wilds itself.
void SlotGameRestoreWorker::RestoreStickyWilds(bool skipWilds) {
  Ref<StickyWildReelEvent> sticky = FindInScene<StickyWildReelEvent>();
  sticky->Init(gameController->Model(), Reels(false));
  const int wild = gameController->Model().gameInitInfo->WildSymbol();
  const CellEvents& events = Result().WinReelInfo;
  // With skipWilds, a cell that shows the wild symbol is left out. If the wild is 9 and a reel
  // shows 4, 9, 2, rows 0 and 2 are restored and row 1 is not. DisplaySymbolInfo is read only in
  // that case and must then have a cell for each one in WinReelInfo.
  for (int reel = 0; reel < std::ssize(events); ++reel)
    for (int row = 0; row < std::ssize(events[reel]); ++row)
      if (!skipWilds || Result().DisplaySymbolInfo.at(reel).at(row) != wild)
        sticky->RestoreShowStickyWild(reel, row, events[reel][row]);
}

// The theme has to be in the scene, so callers test RARUVIRAZEREV_FREE first.
Routine SlotGameRestoreWorker::StartRaruvIrazerev() {
  Ref<RaruvIrazerevFreeGame> theme = FindInScene<RaruvIrazerevFreeGame>();
  theme->OnHideJackpot();
  co_await theme->OnFreeGameStart();
}

// Returns the theme's routine for the caller to await. Callers test GOD_FREE first, except
// SlotGameRestoreFreeDirection, whose saved step already belongs to this theme.
Routine SlotGameRestoreWorker::RestoreVidUrOredidi() {
  return FindInScene<VidUrOredidiRestoreInit>()->Init(Record());
}

// --- the main game ------------------------------------------------------------------------------

Routine SlotGameRestoreMainRun::OnRestoreGame() {
  // Comes first because IsAnyWin reads the result taken here. A lost spin goes straight to MainEnd
  // without turning the reels; a won one has isRestored set before GameRun is chosen.
  TakeMainResult();
  const bool hasWon = Result().IsAnyWin();
  if (hasWon) gameController->machine->isRestored = true;
  co_await NextFrame();
  Finish(hasWon ? SlotGameState::GameRun : SlotGameState::MainEnd);
}

Routine SlotGameRestoreMainAwardPrize::OnRestoreGame() {
  ShowMainResult();
  OnRestoreReelEvent();
  ShowFreeSymbols();
  OnPlayBonusScatter(*FindInScene<SlotGameReelEventStandard>());
  if (UseFunc(Flag::GOD_MAIN)) {
    slotGameButtonState->OnDisabledButtonBet(true);
    slotGameButtonState->OnDisabledButtonSpin(true);
    slotGameButtonState->slotGameBottomUICanvasButtons->AllDisableButton();
    // The water counts from zero and the multiplier from one: a multiplier of 1 gives
    // RestoreWater(0), 4 gives RestoreWater(3).
    if (const auto& water = FindInScene<VidUrOredidiResourceFinder>()->water)
      water->RestoreWater(Result().BaseMultiplier - 1);
  }
  Finish(SlotGameState::AwardCheck);
  co_await NextFrame();
}

// --- bonus games --------------------------------------------------------------------------------

Routine SlotGameRestoreBonusEnter::OnRestoreGame() {
  ShowMainResult();
  OnRestoreReelEvent();
  OnPlayBonusScatter(*FindInScene<SlotGameReelEventStandard>());
  Finish(SlotGameState::AwardCheck);
  co_return;
}

Routine SlotGameRestoreBonusStart::OnRestoreGame() {
  OnRestoreReel(true, false);
  slotGameButtonState->OnRestoreBonusGame();
  TakeMainResult();
  std::vector<double> extra;
  if (UseFunc(Flag::RARUVIRAZEREV_FREE)) {
    extra = gameController->Model().winJackpot;
    FindInScene<RaruvIrazerevFreeGame>()->OnHideJackpot();
  }
  // On true, Finish is left out on purpose: BonusStart goes into restoreState instead of
  // nextState, and the bonus game lets the loading screen go.
  if (RestartBonusGame(std::move(extra)))
    slotGameStateMainInit->restoreState = SlotGameState::BonusStart;
  else
    Finish(SlotGameState::BonusEnd);
  co_await NextFrame();
}

Routine SlotGameRestoreBonusEnd::OnRestoreGame() {
  ShowMainResult();
  // A bonus score of 5 at a bet of 200 gives 1000. If the first entry of winJackpot is at least 1,
  // the jackpot amount is added on top; an empty list adds nothing.
  int64_t score = Result().BonusGameScore() * gameController->money->BetMoney();
  const std::vector<double>& jackpot = gameController->Model().winJackpot;
  if (!jackpot.empty() && jackpot[0] >= 1)
    score += WonJackpotAmount(jackpot, gameController->money->BetMoney());
  OnAddScore(score);
  Finish(SlotGameState::FreeCheck);
  co_await NextFrame();
}

// --- free games ---------------------------------------------------------------------------------

Routine SlotGameRestoreFreeRun::OnRestoreGame() {
  co_await OnFreeGameSetting(true);
  slotGameButtonState->OnRestoreFreeGame();
  // Set without looking at the result, unlike in SlotGameRestoreMainRun: a free game is replayed
  // whether it won or not.
  gameController->machine->isRestored = true;
  OnAddFreeGameScore();
  if (UseFunc(Flag::RARUVIRAZEREV_FREE))
    co_await StartRaruvIrazerev();
  else if (UseFunc(Flag::GOD_FREE))
    co_await RestoreVidUrOredidi();
  // Tested apart from the theme flags, so sticky wilds are restored in addition to a theme's own
  // start.
  if (UseFunc(Flag::STIKY_WILD)) RestoreStickyWilds(true);
  co_await Seconds(1);
  Finish(SlotGameState::GameRun);
}

Routine SlotGameRestoreFreeDirection::OnRestoreGame() {
  co_await OnFreeGameSetting(false);
  slotGameButtonState->OnRestoreFreeGame();
  co_await Seconds(1);
  // Finish comes before the theme's restore here, unlike in the other workers, so the loading
  // screen is already let go while the theme restores its direction.
  Finish(SlotGameState::GameEnd);
  co_await RestoreVidUrOredidi();
}

Routine SlotGameRestoreFreeAwardPrize::OnRestoreGame() {
  co_await ShowFreeResult();
  OnAddFreeGameScore();
  // Just one branch runs, and GOD_FREE goes before the others. The standard reel events and free
  // symbols are restored only on a machine with none of the three flags.
  if (UseFunc(Flag::GOD_FREE)) {
    co_await RestoreVidUrOredidi();
  } else if (UseFunc(Flag::RARUVIRAZEREV_FREE)) {
    co_await StartRaruvIrazerev();
    co_await FindInScene<RaruvIrazerevFreeGame>()->InitFreeGame();
    co_await OnRestoreRaruvIrazerevWild();
  } else if (UseFunc(Flag::STIKY_WILD)) {
    RestoreStickyWilds(false);
  } else {
    OnRestoreReelEvent();
    ShowFreeSymbols();
  }
  co_await Seconds(1);
  Finish(SlotGameState::AwardCheck);
}

Routine SlotGameRestoreFreeAward::OnRestoreGame() {
  co_await ShowFreeResult();
  OnAddFreeGameScore();
  // The flags do not exclude each other here, and the reel events and free symbols are restored in
  // every case, because this spin has won more free games.
  if (UseFunc(Flag::STIKY_WILD)) RestoreStickyWilds(false);
  OnRestoreReelEvent();
  if (UseFunc(Flag::RARUVIRAZEREV_FREE)) co_await StartRaruvIrazerev();
  if (UseFunc(Flag::GOD_FREE)) co_await RestoreVidUrOredidi();
  ShowFreeSymbols();
  Finish(SlotGameState::AwardCheck);
  co_await NextFrame();
}

Routine SlotGameRestoreFreeResult::OnRestoreGame() {
  co_await ShowFreeResult();
  OnAddFreeGameScoreResult();
  if (UseFunc(Flag::GOD_FREE)) {
    co_await RestoreVidUrOredidi();
    // This theme leaves free game mode here and goes to GameEnd, so FreeEnd is skipped.
    // StopFreeGame is awaited after Finish, when the loading screen has been let go.
    gameController->IsFreeGame = false;
    gameController->interfaceManager->OnStopFreeGame();
    Finish(SlotGameState::GameEnd);
    co_await gameController->freeGameController->StopFreeGame();
    co_return;
  }
  if (UseFunc(Flag::RARUVIRAZEREV_FREE))
    co_await StartRaruvIrazerev();
  else if (UseFunc(Flag::STIKY_WILD))
    RestoreStickyWilds(false);
  co_await Seconds(1);
  Finish(SlotGameState::FreeEnd);
}

Routine SlotGameRestoreFreeEnd::OnRestoreGame() {
  ShowMainResult();
  // The main result is put aside and the free game's data become the current result, so the
  // TotalFreeScore read below is that of the free games.
  gameController->SavedGameStartInfo = Record().mainGameData;
  gameController->logic->GameStartDone(Record().freeGameData);
  OnAddScore(Result().TotalFreeScore);
  Finish(SlotGameState::GameEnd);
  co_await NextFrame();
}

}  // namespace client::legacy
