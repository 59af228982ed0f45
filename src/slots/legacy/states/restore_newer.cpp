/*
 * Restores an interrupted game on the newer flow. The state puts the saved bet back, chooses a
 * worker by the saved step, waits for it, lifts the restore screen and lets the state machine go
 * on. Each worker takes the saved result first and then sets the reels, buttons, scores and
 * features that its step needs. The animator is given the step as well, so the graph and the
 * chosen worker have to agree on it.
 */
#include "slots/legacy/states/restore_newer.h"

#include "slots/legacy/bonus/warrior/mystery.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/config.h"
#include "slots/legacy/states/states.h"
#include "slots/legacy/themes/jackpots/free_panel.h"
#include "slots/legacy/themes/jackpots/jackpot_game.h"
#include "slots/legacy/themes/vizudur/opening.h"

namespace client::legacy {

FIELDS(SlotMachineRestoreMainRun)
FIELDS(SlotMachineRestoreFreeRun)
FIELDS(SlotMachineRestoreFreeResult)
FIELDS(SlotMachineRestoreBonusRun)
FIELDS(SlotMachineRestoreJackpotResult)
FIELDS(SlotMachineStateMysteryRestoreMain)

namespace {

Ref<SlotGameRestoreBase> MakeNewerWorker(const RestoreDataManager& record) {
  using namespace SavedStep;
  using Worker = SlotGameRestoreBase;
  // Steps that break out of the switch need no worker of their own and share the choice below it:
  // a free spin if one is saved, otherwise the main spin. Unknown steps are logged and handled the
  // same way. The pharaoh opening has its own worker only while no free spin is saved.
  switch (record.restoreStep) {
    case kMysteryMain: return Worker::Make<SlotMachineStateMysteryRestoreMain>();
    case kBonusRunning: return Worker::Make<SlotMachineRestoreBonusRun>();
    case kJackpotGame: return Worker::Make<SlotMachineRestoreJackpotResult>();
    case kFreeResult:
    case kFreeResultShown: return Worker::Make<SlotMachineRestoreFreeResult>();
    case kPharaohOpening:
      if (!record.freeGameData) return Worker::Make<SlotMachineRestorePharaohFreeOpening>();
      break;
    case kSpinStarted:
    case kBonusWon:
    case kBonusOver:
    case kFreeWon:
    case kReelsStopped: break;
    default: zqDebug::LogError(Format("restoreStep::{0}", record.restoreStep));
  }
  // Every state that can follow needs the saved spin in the model.
  return record.freeGameData ? Worker::Make<SlotMachineRestoreFreeRun>()
                             : Worker::Make<SlotMachineRestoreMainRun>();
}

Routine RestoreJackpotPanel(SlotGameState state) {
  if (!UseFunc(Flag::VEZIROVOR_FREE)) co_return;
  Ref<JackpotFree> panel = FindInScene<JackpotFree>();
  // The panel is given the bet before it restores its state.
  panel->JackpotUIInit(Hub().money->BetMoney());
  co_await panel->JackpotRestoreFreeGame(state);
}

}  // namespace

Routine SlotMachineStateGameRestore::Enter(Ref<StateMachine> machine) {
  RestoreDataManager& record = Hub().restoreData;
  Hub().button->HideBetEffect();
  // The saved bet and lines go in before any worker runs, since workers work out scores from
  // BetMoney.
  Hub().money->betPerLine = record.mainGameData->BetPerLine;
  Hub().money->SelectLine = record.mainGameData->SelectLine;
  Hub().button->OnRestoreMainInit();
  OutGameInterface::Instance().MainUIActive(false);
  NormalizeRestoreStep(record);
  // Read after NormalizeRestoreStep, which may change it. The copy keeps the check after the
  // worker on the same step that the animator was given.
  const int step = record.restoreStep;
  machine->animator->SetInteger("RestoreStep", step);

  slotGameRestoreBase = MakeNewerWorker(record);
  slotGameRestoreBase->OnInit(Hub());
  co_await slotGameRestoreBase->OnRestoreGame();
  if (step == SavedStep::kBonusRunning)
    co_await Seconds(SlotGameConfig::Instance().RestoreShowDelay);
  // The restore screen goes away after the worker has finished, so the player does not watch the
  // pieces being put back.
  Hub().OnShowRestore(false);
  co_await Seconds(SlotGameConfig::Instance().RestoreNextDelay);
  machine->GoNext();
}

Routine SlotMachineRestoreMainRun::OnRestoreGame() {
  // Must come first, as the bonus score below is read from the current result. A bonus of 4 at a
  // bet of 50 adds 200.
  TakeMainResult();
  // The spin is played again without the bonus game that it has won.
  if (Record().restoreStep == SavedStep::kBonusOver)
    OnAddScore(Result().BonusGameScore() * gameController->money->BetMoney());
  if (auto event = FindInScene<SlotMachineStateMainEvent>()) event->RestoreMain();
  co_await NextFrame();
}

Routine SlotMachineRestoreFreeRun::OnRestoreGame() {
  // Waited for before anything else, because it makes the saved free spin the current result. The
  // spin is to be played again, so OnAddFreeGameScore adds the winnings without it.
  co_await OnFreeGameSetting(true);
  gameController->button->OnRestoreFreeGame();
  gameController->stateMachine->animator->SetBool("IsFreeGame", true);
  OnAddFreeGameScore();
  co_await RestoreJackpotPanel(SlotGameState::GameRun);
  if (UseFunc(Flag::PHARAOH_FREE))
    FindInScene<SlotMachineStatePharaohFreeOpeningGameRun>()->ShowFreeCount();
  OnRestoreAttachWild(true);
  OnRestoreStickWild();
  OnRestoreMultiplier();
  co_await Seconds(1);
}

Routine SlotMachineRestoreFreeResult::OnRestoreGame() {
  co_await OnFreeGameSetting(true);
  // OnFreeGameSetting has filled the main reels; this fills the free ones. It needs a saved free
  // spin in the record.
  OnRestoreReel(false, true);
  gameController->stateMachine->animator->SetBool("IsFreeGame", true);
  gameController->button->OnRestoreFreeGame();
  gameController->interfaceManager->OnUpdateBaseMultiplier(Result().BaseMultiplier);
  // The saved spin is over here, so its score is counted in, unlike in the worker above.
  OnAddFreeGameScoreResult();
  OnRestoreAttachWild(true);
  OnRestoreStickWild();
  OnRestoreBlockWild();
  co_await RestoreJackpotPanel(SlotGameState::FreeEnd);
  co_await Seconds(1);
}

Routine SlotMachineRestoreBonusRun::OnRestoreGame() {
  OnRestoreReel(true, UseFunc(Flag::NO_CHANGEREELSTRIPS));  // nothing would show them again
  gameController->button->OnRestoreBonusGame();
  TakeMainResult();
  // Does not wait for the bonus game to end. For this step the state adds RestoreShowDelay before
  // it lifts the restore screen.
  RestartBonusGame();
  co_await NextFrame();
}

Routine SlotMachineRestoreJackpotResult::OnRestoreGame() {
  TakeMainResult();
  outGameQuest->DoQuests();
  outGameQuest->CheckQuest();
  OnRestoreReel(true, true);
  gameController->IsJackpotGame = true;
  OnRestoreAttachWild(true);
  // The state stays here until the jackpot game has restored itself.
  co_await FindInScene<SlotMachineJackpotGameManager>()->OnGameRestore();
}

Routine SlotMachineStateMysteryRestoreMain::OnRestoreGame() {
  TakeMainResult();
  // Just marks the mystery game as restored; starting it is left to the state that follows.
  FindInScene<WarriorMysteryMain>()->isRestore = true;
  co_await NextFrame();
}

}  // namespace client::legacy
