/*
 * Takes a spin from the bet over the reels and the award to the end of its round. Each state waits
 * for work done by the controller, reads the shared result and then names its successor. A spin
 * without a win takes a short way from AwardCheck to MainEnd, a win goes through AwardPrize, and a
 * free spin goes back from GameEnd to GameStart. MainReady and, by default, Init and GameBreak
 * name no successor, so the flow rests there until another part sets a state.
 */
#include "slots/legacy/flow/spin_states.h"

#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/resource_finder.h"
#include "slots/legacy/reels/reel_manager.h"

namespace client::legacy {

FIELDS(SlotGameStateInit)
FIELDS(SlotGameStateMainInit)
FIELDS(SlotGameStateMainReady)
FIELDS(SlotGameStateMainStart, prevState, replacePrevState)
FIELDS(SlotGameStateGameStart)
FIELDS(SlotGameStateGameRun)
FIELDS(SlotGameStateGameLogic)
FIELDS(SlotGameStateGameBreak)
FIELDS(SlotGameStateGameStop)
FIELDS(SlotGameStateAwardCheck)
FIELDS(SlotGameStateAwardPrize, isShowAllLineEvent)
FIELDS(SlotGameStateAwardDone, freeEndState, replaceFreeEndState)
FIELDS(SlotGameStateGameEnd, freeContinueState, replaceFreeContinueState)
FIELDS(SlotGameStateMainEnd)

namespace {

// Sends and waits in one step, so with either timing the flow goes on after the logic has
// completed the start.
Routine RequestSpin(Ref<SlotGameLogicBase> logic) {
  logic->GameStart();
  co_await logic->WaitGameStartComplete();
}

}  // namespace

Routine SlotGameStateInit::Run() { co_return GoToNext(); }

Routine SlotGameStateInit::Exit() {
  if (Ref<SlotResourceFinder> finder = FindInScene<SlotResourceFinder>())
    finder->RefreshVersionText();
  co_return;
}

Routine SlotGameStateMainInit::Run() {
  if (restoreState == SlotGameState::None) co_return GoToNext();
  // Nothing is queued here, so the flow rests in the restored state. The machine leaves whichever
  // state is current, so the Exit of this one is not run.
  machine->SetStateRestore(restoreState);
}

Routine SlotGameStateMainReady::Run() { co_return game->button->UpdateAutoSpin(); }

Routine SlotGameStateMainStart::Run() {
  if (game->TakeBet()) co_return GoToNext();
  // The bet was not taken: by default the flow returns to MainReady, and no spin was begun.
  GoToState(prevState, replacePrevState);
}

Routine SlotGameStateGameStart::Run() {
  co_await game->BeginSpin();
  // With BEFORE_SPIN the answer is there before the reels turn. With AFTER_SPIN the next state
  // asks while they are turning.
  if (machine->startLogicTiming == StartLogicTiming::BEFORE_SPIN) co_await RequestSpin(game->logic);
  GoToNext();
}

Routine SlotGameStateGameRun::Run() {
  game->reelManager->SpinReel();
  game->option.StartSpinTime = Clock::Game();
  // Reads and clears the flag in one step, so a restored result serves one spin and the following
  // one asks the server again.
  bool hasResult = std::exchange(machine->isRestored, false);
  if (!hasResult && machine->startLogicTiming == StartLogicTiming::AFTER_SPIN)
    co_await RequestSpin(game->logic);
  GoToNext();
}

Routine SlotGameStateGameLogic::Run() {
  co_await game->ShowResult();
  GoToNext();
}

bool SlotGameStateGameBreak::AreReelsAtFullSpeed() const {
  return game->reelManager->Current().IsRunAll();
}

Routine SlotGameStateGameBreak::Run() {
  if (!buttonState) buttonState = FindInScene<SlotGameButtonState>();
  // Auto spin may stop the reels at once. By hand, the player waits until all of them run.
  co_await Until([this] { return game->button->IsAutoSpin() || AreReelsAtFullSpeed(); });
  // Asked again because auto spin may have changed during the wait. In a spin by hand the stop
  // button is switched on and gets a frame before the reels are told to stop.
  if (!game->button->IsAutoSpin()) {
    if (buttonState) {
      buttonState->SetStop(true);
      buttonState->OnDisabledButtonSpin(false);
    }
    co_await NextFrame();
  }
  game->reelManager->StopReel();
  GoToNext();
}

Routine SlotGameStateGameStop::Run() {
  if (!game->logic->IsGameEndComplete) game->SaveStep(SavedStep::kReelsStopped);
  co_return GoToNext();
}

Routine SlotGameStateAwardCheck::Run() {
  co_await game->ReportAward();
  // The order matters: an event goes first, even with a score, since its path leads to AwardPrize
  // later. A free spin without a score still passes AwardDone, which finds out whether it was the
  // last. A main spin with score 0 pauses here and skips GameEnd, which has its own pause.
  if (game->Result().IsAnyEvent()) co_return GoToNext();
  if (game->Result().TotalAwardScore() >= 1) co_return GoToState(SlotGameState::AwardPrize);
  if (game->IsFreeGame) co_return GoToState(SlotGameState::AwardDone);
  co_await Seconds(game->button->IsAutoSpin() ? game->option.mainGameSpinDelayForAutoSpinNoScore
                                              : game->option.mainGameSpinDelayforNoScore);
  GoToState(SlotGameState::MainEnd);
}

Routine SlotGameStateAwardPrize::Run() {
  // The feature states also lead here when nothing was won on the lines, so a score of 0 passes
  // straight on.
  if (const int64_t award = game->Result().TotalAwardScore(); award >= 1)
    co_await game->PresentAward(award, isShowAllLineEvent);
  GoToNext();
}

Routine SlotGameStateAwardDone::Run() {
  // With 1 free game left the flow goes on to GameEnd and the next spin; with 0 the events are
  // stopped and the free games end.
  if (!game->IsFreeGame || game->Result().TotalFreeCount > 0) co_return GoToNext();
  game->StopEventAll();
  GoToState(freeEndState, replaceFreeEndState);
}

Routine SlotGameStateGameEnd::Run() {
  const SlotGameControllerOption& option = game->option;
  bool hasLineScore = game->Result().TotalLineScore > 0;
  if (game->IsFreeGame) {
    co_await Seconds(hasLineScore ? option.freeGameSpinDelayforScore
                                  : option.freeGameSpinDelayforNoScore);
    co_return GoToState(freeContinueState, replaceFreeContinueState);
  }
  if (game->SavedGameStartInfo) {
    // Puts back the result that was set aside and clears the saved one. If it has an award, the
    // flow goes through AwardPrize and AwardDone to this state again, finds nothing saved and
    // moves on to MainEnd. Without the clearing it would pay in a circle.
    model()->gameStartInfo = std::exchange(game->SavedGameStartInfo, nullptr);
    if (game->Result().TotalAwardScore() >= 1) co_return GoToState(SlotGameState::AwardPrize);
  } else if (hasLineScore) {
    co_await Seconds(game->button->IsAutoSpin() ? option.mainGameSpinDelayForAutoSpinScore
                                                : option.mainGameSpinDelayforScore);
  }
  GoToNext();
}

Routine SlotGameStateMainEnd::Run() {
  co_await game->EndRound();
  GoToNext();
}

}  // namespace client::legacy
