#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1071 {

// The template machine: what makes it one is its content and the server's.
class SlotMachine1071 : public SlotMachine, public Describable {
  COMPONENT(SlotMachine1071, SlotMachine)
 public:
  void Describe(Description& out) override;
};

}  // namespace slots::s1071
