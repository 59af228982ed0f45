#pragma once
#include "slots/legacy/states/state_machine.h"

namespace client::legacy {

// A real design brings its own graph and starts the mystery wheel from there. Ours runs on the
// standard graph: this gives that the warrior's set-up state, and is its state "MysteryEvent".
class StandInWarriorFlow : public StateBase {
  COMPONENT(StandInWarriorFlow, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;

 protected:
  void OnStarted() override;
};

}  // namespace client::legacy
