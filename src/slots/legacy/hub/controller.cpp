/*
 * Runs the rounds of an older machine on one of two flows, `machine` or `stateMachine`; IsIn and
 * GoTo hide which one is there. A press on spin starts a round, breaks the reels or cuts a show
 * short. The shared steps take the bet, show the result, present the award and end the round. They
 * work on the result in the logic's model and on the flags for free and bonus games, so ShowResult
 * and the award steps need a result there first.
 */
#include "slots/legacy/hub/controller.h"

#include "slots/legacy/flow/game_state_machine.h"
#include "slots/legacy/host/restore_record.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/states/states.h"

namespace client::legacy {

FIELDS(SlotGameControllerOption, minSpinTime, freeGameSpinDelayforScore,
       freeGameSpinDelayforNoScore, mainGameSpinDelayforScore, mainGameSpinDelayforNoScore,
       mainGameSpinDelayForAutoSpinScore, mainGameSpinDelayForAutoSpinNoScore)
FIELDS(SlotGameController, machine, stateMachine, logic, sound, money, button, reelEvent,
       reelManager, freeGameController, bonusGameController, interfaceManager, option)
METHODS(SlotGameController, OnAddScore, OnAddScoreDone, OnScoreResult, OnBonusGameTotalScore,
        OnBonusGameEnd, OnClickSpin, OnSaveBonusGame, OnSaveFreeGame, OnShowRestore,
        OnSendRestoreData, OnUpdateWinJackpot)

void SlotGameController::OnCreated() {
  IsFreeGame = IsBonusGame = false;
  restoreData = {};
}

SlotGameModel& SlotGameController::Model() const { return *logic->model; }
SlotInfoGameStart& SlotGameController::Result() const { return *Model().gameStartInfo; }

// --- the flow

template <class NewerState>
bool SlotGameController::IsIn(SlotGameState olderState) const {
  // `machine` wins where both are set. With neither, the answer is false for every state.
  return machine ? IsState(olderState) : stateMachine && stateMachine->IsIn<NewerState>();
}

bool SlotGameController::IsState(SlotGameState state) const {
  if (machine) return machine->CurrentState && machine->CurrentState->stateID == state;
  // The newer flow has no state IDs, so MainReady is the one state that can be asked for here;
  // others give false. This can't recurse, since isMainReady comes back to IsState only when
  // `machine` is set.
  return state == SlotGameState::MainReady && isMainReady();
}

bool SlotGameController::isMainReady() const {
  return IsIn<SlotMachineStateMainReady>(SlotGameState::MainReady);
}
bool SlotGameController::isGameBreak() const {
  return IsIn<SlotMachineStateGameBreak>(SlotGameState::GameBreak);
}
bool SlotGameController::isGameStop() const {
  return IsIn<SlotMachineStateGameStop>(SlotGameState::GameStop);
}
bool SlotGameController::isAwardPrize() const {
  return IsIn<SlotMachineStateAwardPrize>(SlotGameState::AwardPrize);
}
bool SlotGameController::isAwardDone() const {
  return IsIn<SlotMachineStateAwardDone>(SlotGameState::AwardDone);
}
bool SlotGameController::isGameEnd() const {
  return IsIn<SlotMachineStateGameEnd>(SlotGameState::GameEnd);
}
bool SlotGameController::isMainEnd() const {
  return IsIn<SlotMachineStateMainEnd>(SlotGameState::MainEnd);
}

// While a change is held the old state is still current: a second press must not add a second spin.
void SlotGameController::GoTo(SlotGameState olderState) {
  // The newer flow ignores the target and just moves on from where it is, so a caller has to check
  // the current state before it calls.
  if (!machine)
    stateMachine->GoNext();
  else if (!machine->IsHeld(olderState))
    machine->SetState(olderState);
}

void SlotGameController::SlotGameInit() { GoTo(SlotGameState::MainInit); }

void SlotGameController::SlotGameStart() {
  GoTo(SlotGameState::MainStart);
  // Uses up the reserved spin, so that one press during a show gives one extra round.
  reserveSpin = false;
}

void SlotGameController::SlotGameStop() {
  // A stop counts only while the flow is in GameBreak; at other times GoNext would push the newer
  // flow out of an unrelated state.
  if (isGameBreak()) GoTo(SlotGameState::GameStop);
}

bool SlotGameController::IsRestoring() const {
  return IsIn<SlotMachineStateGameRestore>(SlotGameState::MainInit);
}

Routine SlotGameController::EndBonusAfterRestore() {
  co_await While([this] { return IsRestoring(); });
  OnBonusGameEnd();
}

void SlotGameController::OnBonusGameEnd() {
  // A game that is restored to its result can be closed before the flow has come to it.
  if (IsRestoring()) StartRoutine(EndBonusAfterRestore());
  // During a restore this check fails in the older flow, as MainInit is current, and the routine
  // above repeats the call once the restore is over.
  if (IsIn<SlotMachineStateBonusGameRun>(SlotGameState::BonusStart)) GoTo(SlotGameState::BonusEnd);
}

// --- steps that both flows take

bool SlotGameController::TakeBet() {
  // A true answer here refuses the bet before money is used and without the error. Either refusal
  // ends auto spin, which would otherwise ask again at the next ready state.
  if (!interfaceManager->IsMoneyRecommend()) {
    if (money->UseMoney()) {
      // Reset only after the bet is paid, so a refused spin leaves the win points as they were.
      money->ResetWinPoint();
      return true;
    }
    interfaceManager->OnErrorNotEnoughMoney();
  }
  button->OnClickAutoStop();
  return false;
}

Routine SlotGameController::BeginSpin() {
  // Needed first, since the lines of the last win may still be showing after play by hand.
  StopEventAll();
  if (!IsFreeGame) co_return;
  // With FreeGameCount at 10, both displays get 9: the spin that begins now is already taken off.
  const int left = freeGameController->FreeGameCount - 1;
  interfaceManager->OnUpdateFreeGameCount(left);
  co_await freeGameController->UpdateFreeGameCount(left);
}

Routine SlotGameController::ShowResult() {
  const int multiplier = Result().BaseMultiplier;
  interfaceManager->OnUpdateBaseMultiplier(multiplier);
  if (IsFreeGame) co_await freeGameController->UpdateFreeGameMultiplier(multiplier);
  // The reels get their stop symbols last, after a free game's multiplier update has finished.
  reelManager->SetReelStopSymbolIndex(Result().DisplaySymbolInfo);
}

Routine SlotGameController::ReportAward() {
  const int64_t award = Result().TotalAwardScore();
  interfaceManager->OnUpdateTotalScore(award);
  interfaceManager->OnUpdateJackpotPrize(Model().winJackpot);
  if (IsFreeGame)
    freeGameController->AddFreeGameScore(award);
  else
    co_await interfaceManager->OnAwardOutGameJackpotCheck();
}

Routine SlotGameController::PresentAward(int64_t award, bool isShowAllLineEvent) {
  co_await interfaceManager->OnFiveOfKinds();
  money->WinScore(award);
  // The award can be more than the lines pay: with an award of 500 and a line score of 0, the 500
  // is shown but no line event starts.
  const int64_t lineScore = Result().TotalLineScore;
  if (lineScore > 0) {
    interfaceManager->OnStartLineAward(lineScore);
    reelEvent->StartShowLineEvent(Model());
  }
  co_await money->ShowScore(award);

  // In play by hand the lines go on until the next spin.
  if (lineScore <= 0 || !isShowAllLineEvent || !IsShowAllLineEvent()) co_return;
  // Asks the line show to end and waits until it has; hiding the skip button runs on its own and
  // holds nothing up.
  reelEvent->EndShowLineEvent();
  co_await While([this] { return reelEvent->IsPlayingShowLineEvent; });
  StartRoutine(button->HideSkipButton());
}

Routine SlotGameController::AwardFreeGames() {
  // Held locally because the steps below wait, and all of them must read the same result even if
  // the model gets another meanwhile.
  const Held<SlotInfoGameStart> result = Model().gameStartInfo;
  if (result->IsWinFree())
    co_await interfaceManager->OnShowScatterEvent(result->FreeScatterScore(),
                                                  result->FreeGameCount(), result->TotalFreeCount);
  co_await freeGameController->WinFreeGameCount(result->FreeGameCount());
  co_await freeGameController->UpdateFreeGameCount(result->TotalFreeCount);
}

Routine SlotGameController::StartFreeGames() {
  // A copy, taken before the free games bring results of their own.
  SavedGameStartInfo = Result().Copy();
  IsFreeGame = true;
  const int count = Result().TotalFreeCount;
  interfaceManager->OnStartFreeGame(count);
  co_await freeGameController->StartFreeGame(count);
}

Routine SlotGameController::EndRound() {
  // Skips the request where the server's end has already come in, so a round isn't ended twice.
  if (!logic->IsGameEndComplete) co_await EndGameAtServer();
  if (Result().IsWinJackpot()) interfaceManager->OnUpdateJackpotPrize(Model().winJackpot);
  co_await interfaceManager->OnAwardTournamentPrize();
}

Routine SlotGameController::EndGameAtServer() {
  logic->GameEnd();
  co_await logic->WaitGameEndComplete();
}

void SlotGameController::SaveStep(int step) {
  // Saves only at the Max level, and not for the step that the restore data already holds.
  if (RestoreLevel::CurrentLevel() == RestoreLevel::Level::Max && restoreData.restoreStep != step)
    logic->SendRestoreData(step);
}

// --- the player

bool SlotGameController::IsShowAllLineEvent() const {
  return (button->IsAutoSpin() || IsFreeGame) && !IsBonusGame;
}

bool SlotGameController::IsreserveSpinCheck() const {
  // There may be no result yet, and Result() would then dereference null; a missing one counts as
  // no free games won.
  bool hasWonFree = Model().gameStartInfo && Result().IsWinFree();
  return !hasWonFree && !IsFreeGame && !IsBonusGame && !IsJackpotGame && !money->IsFeatureWin &&
         !button->IsAutoSpin();
}

void SlotGameController::OnClickSpin() {
  if (isMainReady())
    SlotGameStart();
  else if (isGameBreak())
    reelManager->BreakReel();
  else if (Skip() && IsreserveSpinCheck())
    reserveSpin = true;
}

void SlotGameController::OnClickSkip() { Skip(); }

bool SlotGameController::Skip() {
  // The score count goes first. In play by hand one press ends it and leaves the lines running,
  // and a second press reaches the line show below.
  if (money->IsPlayingShowScore) {
    if (IsShowAllLineEvent()) reelEvent->ShowOnce = true;
    money->StopShowScore();
    return true;
  }
  if (!reelEvent->IsPlayingShowLineEvent) return false;
  reelEvent->ShowOnce = true;
  if (IsShowAllLineEvent()) StartRoutine(button->HideSkipButton());
  return true;
}

void SlotGameController::StopEventAll() {
  reelEvent->StopShowLineEvent();
  reelEvent->StopEventAll();
  interfaceManager->OnStopLineAward();
}

// --- reports

void SlotGameController::OnAddScore(const ValueList& param) { money->AddScore(param); }
void SlotGameController::OnAddScoreDone() { money->StopShowScore(); }

void SlotGameController::OnScoreResult(const ValueList& param) {
  zqDebug::LogWarning(Format("OnScoreResult received, param size is {0}", param.size()));
  interfaceManager->object->SendMessage("OnScoreResult", param, kRequireReceiver);
}

void SlotGameController::OnBonusGameTotalScore(int64_t total) {
  money->AddScore(total, false);
  zqDebug::Log(Format("BonusGame is end. score is {0}", total));
}

void SlotGameController::OnSaveBonusGame(const Bytes& data) {
  bonusGameController->SaveBonusGame(data);
}
void SlotGameController::OnSaveFreeGame(const Bytes& data) {
  freeGameController->SaveFreeGame(data);
}
void SlotGameController::OnShowRestore(bool show) { logic->ShowRestoreDone(show); }
void SlotGameController::OnSendRestoreData(int step) { logic->SendRestoreData(step); }
void SlotGameController::OnUpdateWinJackpot(const std::vector<double>& jackpot) {
  // ReportAward and EndRound show these values, so the update has to arrive before them to be
  // seen.
  Model().winJackpot = jackpot;
}

}  // namespace client::legacy
