#pragma once
#include "devtools/panel/developer_tools.h"

namespace slots {
class SlotMachine;
}

namespace slots::devtools {

Ref<SlotMachine> FindSlotMachine();  // the first of the scene, once it is initialized

// Whether what a tester has applied is used up when the machine enters this state.
bool EndsCheat(std::string_view state);

// Fades a notice in, and out again after a second.
Routine FlashNotice(Ref<CanvasGroup> notice);

// Base of the pages that work on the scene's machine. Without one they are an empty view.
class SlotMachineContents : public DeveloperToolsContents {
  COMPONENT(SlotMachineContents, DeveloperToolsContents)
 public:
  Ref<slots::SlotMachine> SlotMachine();
  void SetActive(bool isOn) override;

 private:
  Ref<slots::SlotMachine> slotMachine_;
};

}  // namespace slots::devtools
