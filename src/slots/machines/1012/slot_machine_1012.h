#pragma once
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1012 {

// The template machine: what makes it one is its content and the server's.
class SlotMachine1012 : public SlotMachine {
  COMPONENT(SlotMachine1012, SlotMachine)
};

}  // namespace slots::s1012
