#pragma once
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1067 {

// The template machine: what makes it one is its content and the server's.
class SlotMachine1067 : public SlotMachine {
  COMPONENT(SlotMachine1067, SlotMachine)
};

}  // namespace slots::s1067
