#pragma once
#include "engine/ui/button.h"

namespace engine {

class ToggleGroup;

class Toggle : public Selectable, public PointerClickHandler {
  COMPONENT(Toggle, Selectable)
 public:
  Ref<Graphic> graphic;    // shown while it is on
  Ref<ToggleGroup> group;  // at most one of a group is on
  Event<bool> onValueChanged;

  bool IsOn() const { return isOn; }
  // Raises the event when the value changes.
  void SetIsOn(bool on) { Set(on, true); }
  void SetIsOnWithoutNotify(bool on) { Set(on, false); }
  void OnPointerClick(PointerEvent&) override;

 protected:
  void OnEnabled() override;

 private:
  void Set(bool on, bool notify);
  bool isOn = false;
};

class ToggleGroup : public UIBehaviour {
  COMPONENT(ToggleGroup, UIBehaviour)
 public:
  bool allowSwitchOff = false;  // pressing the one that is on switches it off

  Ref<Toggle> ActiveToggle() const;  // the first that is on
  bool AnyOn() const { return static_cast<bool>(ActiveToggle()); }

 private:
  friend class Toggle;
  std::vector<Ref<Toggle>> toggles_;
};

}  // namespace engine
