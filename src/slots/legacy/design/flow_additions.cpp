#include "slots/legacy/design/flow_additions.h"

#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(FlowAdditions, switches, states)

Routine FlowAdditions::Add() {
  // The graph is there once the design is bound.
  co_await Until([] { return Hub().slotMachineAnimatorDirector != nullptr; });
  StateMachine& flow = *Hub().stateMachine;
  for (const std::string& name : switches) flow.animator->SetBool(name, true);
  flow.states.insert(flow.states.begin(), states.begin(), states.end());
}

}  // namespace client::legacy
