#pragma once
#include "slots/legacy/states/state_machine.h"

namespace client::legacy {

// A real design brings its own graph and starts the mystery wheel from there. Ours runs on the
// standard graph, with this as its state "MysteryEvent".
class StandInWarriorMysteryState : public StateBase {
  COMPONENT(StandInWarriorMysteryState, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

}  // namespace client::legacy
