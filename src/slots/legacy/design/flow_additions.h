#pragma once
#include "slots/legacy/states/state_machine.h"

namespace client::legacy {

// What a design on the standard graph of the newer flow adds to that flow.
class FlowAdditions : public Component {
  COMPONENT(FlowAdditions, Component)
 public:
  std::vector<std::string> switches;   // flags of the graph, which open its optional ways
  std::vector<Ref<StateBase>> states;  // each takes the place of a standard one of its name

 protected:
  void OnStarted() override { StartRoutine(Add()); }

 private:
  Routine Add();
};

}  // namespace client::legacy
