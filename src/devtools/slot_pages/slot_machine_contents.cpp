/*
 * Finds the scene's slot machine for the pages and runs the timed notice. The lookup repeats until
 * it yields an initialized machine, which is then kept, so a page may open before the machine is
 * ready.
 */
#include "devtools/slot_pages/slot_machine_contents.h"

#include "app/screen.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots::devtools {

FIELDS(SlotMachineContents)

Ref<SlotMachine> FindSlotMachine() {
  Ref<SlotMachine> machine = World::Current().FindComponent<SlotMachine>();
  return machine && machine->IsInitialized() ? machine : nullptr;
}

bool EndsCheat(std::string_view state) {
  return state == SlotMachineState::SPIN_STOP || state == SlotMachineState::ENTER;
}

Routine FlashNotice(Ref<CanvasGroup> notice) {
  notice->object->SetActive(true);
  // A fade left from an earlier showing would go on changing the alpha that is set below.
  Tween::KillOf(notice);
  notice->alpha = 0;
  Tween::Fade(notice, 1, 0.05);
  co_await Seconds(1);
  Tween::Fade(notice, 0, 0.3);
  co_await Seconds(0.3);
  notice->object->SetActive(false);
}

Ref<SlotMachine> SlotMachineContents::SlotMachine() {
  if (!slotMachine_) slotMachine_ = FindSlotMachine();
  return slotMachine_;
}

void SlotMachineContents::SetActive(bool isOn) {
  if (SlotMachine())
    Base::SetActive(isOn);
  else
    target->SetActive(isOn);
}

}  // namespace slots::devtools
