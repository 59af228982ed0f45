/*
 * Runs the jackpot, bonus and free-game steps of the spin flow, each state being a coroutine that
 * does its part and mostly names its successor. The check states read the result and branch to
 * states held in their fields, while the award, start and end states drive the controllers and the
 * interface. They share the game object, whose bonus and free-game flags are changed and read
 * here.
 */
#include "slots/legacy/flow/feature_states.h"

#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SlotGameStateJackpotCheck, winJackpotState, replaceWinJackpotState, baseNextState,
       replacebaseNextState)
FIELDS(SlotGameStateJackpotAward)
FIELDS(SlotGameStateBonusCheck, winBonusState, replaceWinBonusState, failBonusState,
       replaceFailBonusState)
FIELDS(SlotGameStateBonusAward)
FIELDS(SlotGameStateBonusStart)
FIELDS(SlotGameStateBonusEnd)
FIELDS(SlotGameStateFreeCheck, winFreeState, replaceWinFreeState, failFreeState,
       replaceFailFreeState)
FIELDS(SlotGameStateFreeAward, freeStartState, replaceFreeStartState, freeContinueState,
       replaceFreeContinueState)
FIELDS(SlotGameStateFreeStart)
FIELDS(SlotGameStateFreeEnd)

Routine SlotGameStateJackpotCheck::Run() {
  // co_return ends the routine here, so the flow isn't sent on a second time by the line below.
  if (game->Result().IsWinJackpot()) co_return GoToState(winJackpotState, replaceWinJackpotState);
  GoToState(baseNextState, replacebaseNextState);
}

Routine SlotGameStateJackpotAward::Run() {
  co_await game->interfaceManager->OnAwardJackpotPrize(model()->winJackpot);
  GoToNext();
}

Routine SlotGameStateBonusCheck::Run() {
  if (game->Result().IsWinBonus()) co_return GoToState(winBonusState, replaceWinBonusState);
  GoToState(failBonusState, replaceFailBonusState);
}

Routine SlotGameStateBonusAward::Run() {
  game->SaveStep(SavedStep::kBonusWon);
  // Nothing is awaited, so it is this co_return that makes the method a coroutine.
  co_return GoToNext();
}

Routine SlotGameStateBonusStart::Run() {
  game->IsBonusGame = true;
  game->HideReserveSpin();
  game->interfaceManager->OnStartBonusGame();
  // There is no GoToNext after this: the return of StartBonusGame doesn't itself move the flow on.
  co_await game->bonusGameController->StartBonusGame();
}

Routine SlotGameStateBonusEnd::Run() {
  // Lowered first, so the interface and the controller already find the bonus game over.
  game->IsBonusGame = false;
  game->interfaceManager->OnStopBonusGame();
  co_await game->bonusGameController->StopBonusGame();
  GoToNext();
}

Routine SlotGameStateFreeCheck::Run() {
  if (game->Result().IsWinFree()) co_return GoToState(winFreeState, replaceWinFreeState);
  GoToState(failFreeState, replaceFailFreeState);
}

Routine SlotGameStateFreeAward::Run() {
  game->SaveStep(SavedStep::kFreeWon);
  co_await game->AwardFreeGames();
  // Read after the award: games won during free games continue the round, others start one.
  if (game->IsFreeGame) co_return GoToState(freeContinueState, replaceFreeContinueState);
  GoToState(freeStartState, replaceFreeStartState);
}

Routine SlotGameStateFreeStart::Run() {
  co_await game->StartFreeGames();
  GoToNext();
}

Routine SlotGameStateFreeEnd::Run() {
  game->IsFreeGame = false;
  co_await game->freeGameController->StopFreeGame();
  game->interfaceManager->OnStopFreeGame();
  GoToNext();
}

}  // namespace client::legacy
