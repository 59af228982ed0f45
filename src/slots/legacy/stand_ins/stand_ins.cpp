/*
 * Holds two coroutines that keep the flow waiting, one until the jackpot's result panel reports
 * its closing and one until the mystery game has finished.
 */
#include "slots/legacy/stand_ins/stand_ins.h"

#include "slots/legacy/bonus/warrior/mystery.h"
#include "slots/legacy/components/display/score_result.h"
#include "slots/legacy/flow/feature_states.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/states/states.h"

namespace client::legacy {

FIELDS(StandInJackpot)
METHODS(StandInJackpot, OnPanelClosed)
FIELDS(StandInWarriorMysteryState)

void StandInJackpot::OnStarted() { FindInScene<SlotGameStateJackpotAward>()->extend = this; }

Routine StandInJackpot::Enter(Ref<SlotGameStateBase>) {
  const int64_t amount = WonJackpotAmount(Hub().Model().winJackpot, Hub().money->BetMoney());
  // Set before the panel is requested, because OnPanelClosed clears it and the wait below depends
  // on it.
  isPanelOpen_ = true;
  Hub().OnScoreResult({SlotScoreResult::TYPE::JACKPOT, object, "OnPanelClosed", amount, true,
                       "jackpotStart", "resultEnd"});
  Hub().interfaceManager->OnGameScoreMessage(amount);
  RoutineHandle counting = StartRoutine(Hub().money->ShowScore(amount));
  co_await While([this] { return isPanelOpen_; });
  // The count is told to stop before it is awaited, so that closing the panel early does not mean
  // sitting through the rest.
  Hub().money->StopShowScore();
  co_await counting;
  Hub().sound->PlayCurrentBgm();  // the panel has stopped it
}

Routine StandInWarriorMysteryState::Enter(Ref<StateMachine> machine) {
  co_await FindInScene<WarriorMysteryMain>()->MysteryStartGame();
  machine->GoNext();
}

}  // namespace client::legacy
