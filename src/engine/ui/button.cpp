/*
 * Works out whether a control can be operated and shows the result as a sprite or an animator
 * trigger. Pointer events set pressed_, State() combines it with IsInteractable() on each call,
 * and ShownSprite() and ShowState() build on State().
 */
#include "engine/ui/button.h"

#include "engine/animation/animator.h"
#include "engine/content/assets.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace engine {

FIELDS(SpriteState, highlighted, pressed, selected, disabled)
FIELDS(Selectable, interactable, targetGraphic, transition, spriteState)
FIELDS(Button, onClick)
METHODS(Button, Click)

bool Selectable::IsInteractable() const {
  if (!interactable || !IsActive()) return false;
  for (const SceneObject* at = object.Get(); at; at = at->Parent())
    if (auto group = at->GetComponent<CanvasGroup>(); group && group->IsEnabled()) {
      // A group is asked before its ignoreParentGroups counts: it can shield the control from
      // groups above, but not from itself. Disabled groups do neither.
      if (!group->interactable) return false;
      if (group->ignoreParentGroups) break;
    }
  return true;
}

SelectionState Selectable::State() const {
  // Disabled wins over a press that is still held.
  if (!IsInteractable()) return SelectionState::Disabled;
  return pressed_ ? SelectionState::Pressed : SelectionState::Normal;
}

Ref<Sprite> Selectable::ShownSprite() const {
  const SpriteState& swap = spriteState;
  // Indexed by SelectionState, so the order must match that enum. Normal and unset sprites are
  // null and fall through to the image's own.
  const Ref<Sprite> byState[] = {{}, swap.highlighted, swap.pressed, swap.selected, swap.disabled};
  if (transition == Transition::SpriteSwap)
    if (Ref<Sprite> swapped = byState[static_cast<size_t>(State())]) return swapped;
  auto image = targetGraphic ? detail::As<Image>(targetGraphic.Get()) : nullptr;
  return image ? image->ShownSprite() : nullptr;
}

void Selectable::ShowState() {
  if (transition != Transition::Animation) return;
  auto animator = GetComponent<Animator>();
  if (!animator) return;
  // Clears triggers that the animator has not consumed yet, lest an old state play after the new
  // one.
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
// A release may not reach a disabled control, which would otherwise come back pressed.
void Selectable::OnDisabled() { pressed_ = false; }

void Button::Click() {
  if (IsInteractable()) onClick.Raise();
}

}  // namespace engine
