/*
 * Keeps an on/off value and its visuals in step for two kinds of switch. ButtonToggle listens to
 * its two items while enabled; a change stores the value, sends the event and swaps the visible
 * objects, at once or after the press animation. SliderToggle stores the value, sends the event
 * unless told not to, and moves its slider to the matching end.
 */
#include "slots/framework/ui/toggle_controls.h"

#include "engine/animation/tween.h"
#include "engine/ui/slider.h"
#include "slots/framework/foundation/display/animator_parser.h"
#include "slots/framework/foundation/display/toggles.h"

namespace slots {

FIELDS(ButtonToggleItem, normalAnim, pressAnim, OnDown)
FIELDS(ButtonToggle, visibleToggle, onButton, offButton, OnValueChanged, IsOn)
METHODS(ButtonToggle, ChangeVisible, OnButtonDown, OffButtonDown)
FIELDS(SliderToggle, ease, duration, OnValueChanged, IsOn)

void ButtonToggle::OnEnabled() {
  if (onButton) onButton->OnDown.Add(this, &ButtonToggle::OnButtonDown);
  if (offButton) offButton->OnDown.Add(this, &ButtonToggle::OffButtonDown);
}
void ButtonToggle::OnDisabled() {
  if (onButton) onButton->OnDown.Remove(this, &ButtonToggle::OnButtonDown);
  if (offButton) offButton->OnDown.Remove(this, &ButtonToggle::OffButtonDown);
}

void ButtonToggle::UpdateValue(bool isOn, bool animation) {
  CancelInvoke("ChangeVisible");  // of the press before
  // Applies the current value first, so a swap that was still pending isn't lost with the
  // cancelled call.
  ChangeVisible();
  if (isOn == IsOn) return;
  // IsOn still has the old value here, so going from on to off picks onButton, the one that shows.
  Ref<ButtonToggleItem> pressed = IsOn ? onButton : offButton;
  IsOn = isOn;
  OnValueChanged(isOn);
  Ref<AnimatorParser> press = pressed ? pressed->pressAnim : nullptr;
  if (!animation || !press || !press->animator) return ChangeVisible();
  press->SetTrigger();
  Invoke("ChangeVisible", press->Duration());
}
void ButtonToggle::ChangeVisible() {
  if (visibleToggle) visibleToggle->SetIsOn(IsOn);
}

Ref<slots::Slider> SliderToggle::Slider() {
  if (!slider_ && (slider_ = GetComponent<slots::Slider>())) slider_->interactable = false;
  return slider_;
}

void SliderToggle::UpdateValue(bool isOn, bool animation, bool ignoreEvent) {
  IsOn = isOn;
  if (!ignoreEvent) OnValueChanged(isOn);
  Ref<slots::Slider> slider = Slider();
  if (!slider) return;
  float end = IsOn ? slider->maxValue : 0;
  // Ends a slide still under way, which would otherwise keep moving the slider towards the earlier
  // end.
  Tween::KillOf(slider);
  if (animation)
    Tween::Slide(slider, end, duration).SetEase(ease);
  else
    slider->SetValue(end);
}

}  // namespace slots
