/*
 * Implements on/off buttons and the groups that keep them exclusive. A toggle is registered with
 * its group while it is enabled. Changes go through `Set`, which asks the group whether the toggle
 * may go off, or has the group switch the others off. The group does so by calling `Set` on them
 * in turn; this ends there, because a toggle already in the wanted state returns at once.
 */
#include "app/ui/ui_toggle_button.h"

#include "engine/text/format.h"

namespace client {

FIELDS(UIToggleButton, objOn, objOff, toggleGroup, onValueChanged, isOn)
FIELDS(UIToggleButtonGroup, allowSwitchOff)

// --- a toggle -----------------------------------------------------------------------------------

void UIToggleButton::OnEnabled() {
  Base::OnEnabled();
  if (toggleGroup) toggleGroup->RegisterToggle(*this);
  Refresh();
}
void UIToggleButton::OnDisabled() {
  if (toggleGroup) toggleGroup->UnregisterToggle(*this);
  Base::OnDisabled();
}

void UIToggleButton::Set(bool on, bool callEvent) {
  if (on == isOn) return;
  // Written before the group is asked. The toggles that NotifyToggleOn switches off must find this
  // one on, or each would see an empty group and switch itself on again.
  isOn = on;
  if (toggleGroup && IsActive()) {
    // The last one on stays on: if A alone is on and is set to off, the group finds none on and A
    // goes back to true.
    if (!on && !toggleGroup->AnyTogglesOn() && !toggleGroup->allowSwitchOff) isOn = true;
    if (isOn) toggleGroup->NotifyToggleOn(*this);
  }
  Refresh();
  if (callEvent) onValueChanged.Raise(on);
}

void UIToggleButton::SetToggleGroup(Ref<UIToggleButtonGroup> group) {
  SetToggleGroup(group, true);
  Refresh();
}
void UIToggleButton::SetToggleGroup(Ref<UIToggleButtonGroup> newGroup, bool setMemberValue) {
  if (toggleGroup) toggleGroup->UnregisterToggle(*this);
  // Compared before the assignment below, after which the two would be equal.
  bool isNew = newGroup != toggleGroup;
  if (setMemberValue) toggleGroup = newGroup;
  // An inactive toggle only remembers the group; OnEnabled registers it later.
  if (!newGroup || !IsActive()) return;
  newGroup->RegisterToggle(*this);
  if (isNew && isOn) newGroup->NotifyToggleOn(*this);
}

void UIToggleButton::OnPointerClick(PointerEvent&) {
  if (IsActive() && IsInteractable()) Set(!isOn, true);
}

void UIToggleButton::Refresh() {
  for (const Ref<SceneObject>& each : objOn) each->SetActive(isOn);
  for (const Ref<SceneObject>& each : objOff) each->SetActive(!isOn);
  // The chosen one of a group can't be clicked off.
  if (toggleGroup) interactable = !isOn;
}

// --- a group ------------------------------------------------------------------------------------

bool UIToggleButtonGroup::Has(const UIToggleButton& toggle) const {
  return std::ranges::any_of(toggles, [&](const auto& each) { return each == &toggle; });
}

void UIToggleButtonGroup::NotifyToggleOn(const UIToggleButton& toggle) {
  if (!Has(toggle))
    throw std::invalid_argument(Format("UIToggleButton {0} is not part of UIToggleButtonGroup {1}",
                                       toggle.object->name, object->name));
  // Walks a copy, since `Set` activates and deactivates objects, and toggles among them may
  // register or unregister meanwhile.
  for (const Ref<UIToggleButton>& each : std::vector(toggles))
    if (each && each != &toggle) each->Set(false, false);
}

void UIToggleButtonGroup::RegisterToggle(UIToggleButton& toggle) {
  // OnEnabled and SetToggleGroup may both register the same toggle, so a second entry is refused.
  if (!Has(toggle)) toggles.push_back(toggle);
}
void UIToggleButtonGroup::UnregisterToggle(const UIToggleButton& toggle) {
  std::erase_if(toggles, [&](const Ref<UIToggleButton>& each) { return each == &toggle; });
}

std::vector<Ref<UIToggleButton>> UIToggleButtonGroup::ActiveToggles() const {
  std::vector<Ref<UIToggleButton>> on;
  for (const Ref<UIToggleButton>& each : toggles)
    if (each && each->IsOn()) on.push_back(each);
  return on;
}

void UIToggleButtonGroup::SetAllTogglesOff() {
  // Lifted for the loop, or the last toggle would switch itself back on in `Set`. The group's own
  // rule returns afterwards.
  bool allowed = std::exchange(allowSwitchOff, true);
  for (const Ref<UIToggleButton>& each : std::vector(toggles))
    if (each) each->Set(false, false);
  allowSwitchOff = allowed;
}

}  // namespace client
