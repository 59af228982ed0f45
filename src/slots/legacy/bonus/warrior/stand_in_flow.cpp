#include "slots/legacy/bonus/warrior/stand_in_flow.h"

#include "slots/legacy/bonus/warrior/mystery.h"

namespace client::legacy {

FIELDS(StandInWarriorFlow)

void StandInWarriorFlow::OnStarted() {
  stateName = "MysteryEvent";
  const Ref<StateBase> setUp = object->AddComponent<SlotMachineStateWarriorInit>();
  setUp->stateName = "ThemeInit";
  std::vector<Ref<StateBase>>& states = FindInScene<StateMachine>()->states;
  states.insert(states.begin(), {setUp, this});  // the first of a name counts
}

Routine StandInWarriorFlow::Enter(Ref<StateMachine> machine) {
  co_await FindInScene<WarriorMysteryMain>()->MysteryStartGame();
  machine->GoNext();
}

}  // namespace client::legacy
