/*
 * Fills in the free-game count and scatter score of a retrigger and drives its effect through one
 * integer on the machine's main animator.
 */
#include "slots/legacy/features/free_retrigger.h"

#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SlotMachineFreeRetrigger)

void SlotMachineFreeRetrigger::SetInfo() {
  if (freeCountText) freeCountText->SetNumValue(winFreeCount);
  if (freeScoreText) freeScoreText->SetNumValue(static_cast<double>(winFreeScatterScore));
}

void SlotMachineFreeRetrigger::ShowRetrigger() {
  Hub().slotMachineAnimatorDirector->SlotMachineSetInteger("free_retrigger", EffectNumber(false));
}

void SlotMachineFreeRetrigger::HideRetrigger() {
  // With a ScatterDelay of 0 the integer keeps its value, and the effect isn't ended from here.
  if (ScatterDelay > 0)
    Hub().slotMachineAnimatorDirector->SlotMachineSetInteger("free_retrigger", 0);
}

}  // namespace client::legacy
