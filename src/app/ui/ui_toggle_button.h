#pragma once
#include "engine/ui/button.h"

namespace client {

class UIToggleButtonGroup;

// An on/off button that shows its state by two lists of objects.
class UIToggleButton : public Selectable, public PointerClickHandler {
  COMPONENT(UIToggleButton, Selectable)
 public:
  std::vector<Ref<SceneObject>> objOn, objOff;
  Ref<UIToggleButtonGroup> toggleGroup;
  Event<bool> onValueChanged;

  bool IsOn() const { return isOn; }
  void Set(bool on, bool callEvent);
  void SetToggleGroup(Ref<UIToggleButtonGroup> group);  // joins it, and refreshes the shown objects
  // Registers with `newGroup` instead of the current group; `toggleGroup` changes only with
  // `setMemberValue`.
  void SetToggleGroup(Ref<UIToggleButtonGroup> newGroup, bool setMemberValue);
  void OnPointerClick(PointerEvent&) override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Refresh();
  bool isOn = false;
};

// At most one of its toggles is on, and exactly one unless it may be switched off.
class UIToggleButtonGroup : public UIBehaviour {
  COMPONENT(UIToggleButtonGroup, UIBehaviour)
 public:
  bool allowSwitchOff = false;

  // Switches all others off, without events. Throws for one that is not registered.
  void NotifyToggleOn(const UIToggleButton& toggle);
  void RegisterToggle(UIToggleButton& toggle);
  void UnregisterToggle(const UIToggleButton& toggle);
  bool AnyTogglesOn() const { return !ActiveToggles().empty(); }
  std::vector<Ref<UIToggleButton>> ActiveToggles() const;  // those that are on
  void SetAllTogglesOff();

 private:
  bool Has(const UIToggleButton& toggle) const;
  std::vector<Ref<UIToggleButton>> toggles;
};

}  // namespace client
