#pragma once
#include "slots/framework/types.h"

namespace slots {
class SlotMachine;
}

namespace slots::devtools {

// Counts a machine's spins, bets and wins, and shows the return to player so far.
class SpinRecorder : public Component {
  COMPONENT(SpinRecorder, Component)
 public:
  Ref<Text> text;

  void Setup(Ref<SlotMachine> slot);
  void ResetData();

 private:
  void OnSlotMachineStateChange(const std::string& state);
  void UpdateText();

  Ref<SlotMachine> slot_;
  int spinCount_ = 0;       // paid ones
  int freeEnterCount_ = 0;  // spins that started free spins or a link game
  int64_t totalBet_ = 0, totalWin_ = 0;
};

}  // namespace slots::devtools
