#pragma once
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1071 {

// The template machine: what makes it one is its content and the server's.
class SlotMachine1071 : public SlotMachine {
  COMPONENT(SlotMachine1071, SlotMachine)
};

}  // namespace slots::s1071
