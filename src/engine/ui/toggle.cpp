/*
 * Switches a control on or off and, when one goes on, clears the others of its group. Clicks and
 * setters meet in Set, which updates the value and the graphic before raising events; OnEnabled
 * registers the toggle in its group.
 */
#include "engine/ui/toggle.h"

namespace engine {

FIELDS(Toggle, graphic, group, onValueChanged, isOn)
FIELDS(ToggleGroup, allowSwitchOff)
METHODS(Toggle, SetIsOn)

void Toggle::OnEnabled() {
  Base::OnEnabled();
  if (group) {
    std::erase_if(group->toggles_, [&](const auto& toggle) { return !toggle || toggle == this; });
    group->toggles_.push_back(this);
  }
  if (graphic) graphic->SetEnabled(isOn);
  if (isOn && group) Set(true, false);
}

void Toggle::OnPointerClick(PointerEvent&) {
  if (IsInteractable()) SetIsOn(!isOn);
}

void Toggle::Set(bool on, bool notify) {
  bool changed = isOn != on;
  // Without allowSwitchOff, clicking the active toggle ends here, with no change and no event.
  if (changed && !on && group && !group->allowSwitchOff && group->ActiveToggle() == this) return;
  isOn = on;
  if (graphic) graphic->SetEnabled(on);
  if (on && group) {
    // Another one may be switched on by a listener: the last wins.
    std::vector<Ref<Toggle>> others = group->toggles_;
    for (const Ref<Toggle>& other : others)
      if (other && other != this && other->isOn && other->group == group) {
        // Written directly, because Set may refuse to switch off the group's active toggle.
        other->isOn = false;
        if (other->graphic) other->graphic->SetEnabled(false);
        if (notify) other->onValueChanged.Raise(false);
      }
  }
  if (changed && notify) onValueChanged.Raise(on);
}

Ref<Toggle> ToggleGroup::ActiveToggle() const {
  for (const Ref<Toggle>& toggle : toggles_)
    if (toggle && toggle->IsActive() && toggle->IsOn()) return toggle;
  return {};
}

}  // namespace engine
