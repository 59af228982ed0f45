#pragma once
// Switches for on and off that layouts are made of.
#include "engine/animation/ease.h"
#include "engine/ui/pointer.h"
#include "slots/framework/types.h"

namespace slots {

class AnimatorParser;
class GameObjectVisibleToggle;

class ButtonToggleItem : public Component, public PointerDownHandler {
  COMPONENT(ButtonToggleItem, Component)
 public:
  Ref<AnimatorParser> normalAnim, pressAnim;
  Event<> OnDown;
  void OnPointerDown(PointerEvent&) override { OnDown(); }
};

// Two buttons, one of which shows at a time. The one that is pressed plays its animation before the
// other takes its place.
class ButtonToggle : public Component {
  COMPONENT(ButtonToggle, Component)
 public:
  Ref<GameObjectVisibleToggle> visibleToggle;  // has the objects of the two
  Ref<ButtonToggleItem> onButton, offButton;   // shown while it is on, and while it is off
  Event<bool> OnValueChanged;
  bool IsOn = false;

  void UpdateValue(bool isOn, bool animation);
  void ChangeVisible();
  void OnButtonDown() { UpdateValue(false, true); }
  void OffButtonDown() { UpdateValue(true, true); }

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
};

// The slider beside it shows the value; a press on it changes that.
class SliderToggle : public Component, public PointerDownHandler {
  COMPONENT(SliderToggle, Component)
 public:
  Ease ease = Ease::OutCubic;
  float duration = 0.245f;
  Event<bool> OnValueChanged;
  bool IsOn = false;

  void UpdateValue(bool isOn, bool animation, bool ignoreEvent);
  Ref<slots::Slider> Slider();
  void OnPointerDown(PointerEvent&) override { UpdateValue(!IsOn, true, false); }

 protected:
  void OnCreated() override { Slider(); }

 private:
  Ref<slots::Slider> slider_;
};

}  // namespace slots
