#include "engine/ui/button.h"

#include "engine/animation/animator.h"
#include "engine/ui/canvas.h"

namespace engine {

FIELDS(Selectable, interactable, targetGraphic, transition)
FIELDS(Button, onClick)
METHODS(Button, Click)

bool Selectable::IsInteractable() const {
  if (!interactable || !IsActive()) return false;
  for (const SceneObject* at = object.Get(); at; at = at->Parent())
    if (auto group = at->GetComponent<CanvasGroup>(); group && group->IsEnabled()) {
      if (!group->interactable) return false;
      if (group->ignoreParentGroups) break;
    }
  return true;
}

SelectionState Selectable::State() const {
  if (!IsInteractable()) return SelectionState::Disabled;
  return pressed_ ? SelectionState::Pressed : SelectionState::Normal;
}

void Selectable::ShowState() {
  if (transition != Transition::Animation) return;
  auto animator = GetComponent<Animator>();
  if (!animator) return;
  for (const EnumEntry& state : EnumEntries<SelectionState>()) animator->ResetTrigger(state.name);
  animator->SetTrigger(EnumName(State()));
}

void Selectable::OnPointerDown(PointerEvent&) {
  pressed_ = IsInteractable();
  ShowState();
}
void Selectable::OnPointerUp(PointerEvent&) {
  pressed_ = false;
  ShowState();
}
void Selectable::OnEnabled() { ShowState(); }
void Selectable::OnDisabled() { pressed_ = false; }

void Button::Click() {
  if (IsInteractable()) onClick.Raise();
}

}  // namespace engine
