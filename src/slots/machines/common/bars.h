#pragma once
#include "slots/framework/machine/slot_machine.h"

namespace slots {

// Slides the host's top bar, the control bar and the host's side bar in or out. A machine keeps one
// of these, so that a new switch replaces one that is still waiting.
class BarSwitch {
 public:
  void Start(SlotMachine& machine, bool isOn, bool top, bool bottom, bool side, float delay) {
    waiting_.Stop();
    waiting_ = machine.StartRoutine(Switch(&machine, isOn, top, bottom, side, delay));
  }

 private:
  static Routine Switch(Ref<SlotMachine> machine, bool isOn, bool top, bool bottom, bool side,
                        float delay) {
    if (delay > 0) co_await Seconds(delay);
    if (top) machine->SetActiveUI(isOn, GameUIType::Top, true);
    if (bottom) machine->SetActiveUI(isOn, GameUIType::Machine, true);
    if (side) machine->SetActiveUI(isOn, GameUIType::Side, true);
  }

  RoutineHandle waiting_;
};

}  // namespace slots
