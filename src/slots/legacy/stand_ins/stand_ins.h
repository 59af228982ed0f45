#pragma once
// Two steps that the flows leave to a machine's own content. These do them for our designs.
#include "slots/legacy/flow/game_state_machine.h"
#include "slots/legacy/states/state_machine.h"

namespace client::legacy {

// Counts a jackpot up on the older flow, behind the result panel. Closing that ends the count.
class StandInJackpot : public SlotGameStateExtend {
  COMPONENT(StandInJackpot, SlotGameStateExtend)
 public:
  Routine Enter(Ref<SlotGameStateBase> state) override;
  void OnPanelClosed() { isPanelOpen_ = false; }

 protected:
  void OnStarted() override;

 private:
  bool isPanelOpen_ = false;
};

// Starts the warrior's mystery wheel, as the state "MysteryEvent" of the standard graph.
FLOW_STATE(StandInWarriorMysteryState)

}  // namespace client::legacy
