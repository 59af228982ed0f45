/*
 * Lays a touch area over a target and passes its clicks to the machine's bottom UI.
 * OnSlotMachineAwake finds or creates the button and canvas group, while a routine that runs as
 * long as the panel is enabled follows the target.
 */
#include "slots/framework/machine/spin_panel.h"

#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/ui/bottom_ui.h"

namespace slots {

FIELDS(SpinPanel, MOVE_DELAY, target, offset, debugColor)

void SpinPanel::OnSlotMachineAwake() {
  slotMachine_ = object->GetComponentInParent<SlotMachine>(true);
  button = object->GetComponentInChildren<Button>(true);
  if (!button) {
    button = object->AddComponent<Button>();
    // Touches need something to hit; it shows nothing.
    if (!GetComponent<Graphic>()) object->AddComponent<Graphic>()->SetAlpha(0);
  }
  button->transition = Transition::None;
  // Emptying the list first keeps a repeated setup from making one touch count twice.
  button->onClick.bindings.clear();
  button->onClick.Clear();
  button->onClick.Add(this, &SpinPanel::OnClick);
  canvasGroup_ = GetComponent<CanvasGroup>();
  if (!canvasGroup_) canvasGroup_ = object->AddComponent<CanvasGroup>();
}

void SpinPanel::OnEnabled() { updatePosition_ = StartRoutine(UpdatePosition()); }
void SpinPanel::OnDisabled() { updatePosition_.Stop(); }

void SpinPanel::OnClick() {
  if (!activation() || !slotMachine_) return;
  Ref<BottomUI> ui = slotMachine_->MachineUI;
  if (ui && (ui->GetSpinButtonInteractable() || ui->GetAutoSpinButtonInteractable()))
    ui->OnSpinButtonClick();
}

Routine SpinPanel::UpdatePosition() {
  for (;; co_await Seconds(MOVE_DELAY)) {
    if (target) {
      object->SetPosition(target->Position() + offset);
      Vec3 local = object->LocalPosition();
      // The target's depth is dropped, so the panel stays in its parent's plane.
      object->SetLocalPosition({local.x, local.y, 0});
    }
    // The group is unset until OnSlotMachineAwake has run. A panel without a target takes touches.
    if (canvasGroup_)
      canvasGroup_->interactable = canvasGroup_->blocksRaycasts = !target || target->IsActive();
  }
}

}  // namespace slots
