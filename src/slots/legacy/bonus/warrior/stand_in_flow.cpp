/*
 * Plays the whole mystery wheel as one state and then moves the machine on, at once if the spin
 * has no event.
 */
#include "slots/legacy/bonus/warrior/stand_in_flow.h"

#include "slots/legacy/bonus/warrior/mystery.h"

namespace client::legacy {

FIELDS(StandInWarriorMysteryState)

Routine StandInWarriorMysteryState::Enter(Ref<StateMachine> machine) {
  co_await FindInScene<WarriorMysteryMain>()->MysteryStartGame();
  machine->GoNext();
}

}  // namespace client::legacy
