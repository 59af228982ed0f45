#pragma once
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1068 {

// The template machine: what makes it one is its content and the server's.
class SlotMachine1068 : public SlotMachine {
  COMPONENT(SlotMachine1068, SlotMachine)
};

}  // namespace slots::s1068
