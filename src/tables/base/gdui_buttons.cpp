/*
 * Turns pointer events into a shrink, a change of look and one raised event. A press marks the
 * control Pressed, leaving it marks it Released, and Release raises the event only while the mark
 * is Pressed. The push button also keeps a look state, and while that is DISABLE its pointer
 * handlers return at once. The toggle has no disabled state and draws itself from bToggle.
 */
#include "tables/base/gdui_buttons.h"

#include "app/screen.h"

namespace client {

FIELDS(GDUIControl, DownScale, DownScale_Duration, ReturnScale_Duration, EventFuncction)
FIELDS(GDUIButton::ImageUnit, TargetImage, NorSprite, PressSprite, DisableSprite, EnterSprite)
FIELDS(GDUIButton::TextUnit, TargetText, NorColor, DisableColor, EnterColor, PressColor)
FIELDS(GDUIButton, ImageUnitArray, TextUnitArray)
FIELDS(GDUIToggleButton::ImageUnit, TargetImage, TogleSprite_On, TogleSprite_Off, TxtOn, TxtOff)
FIELDS(GDUIToggleButton, ImageUnitArray, bToggle)

// Only its own tweens end: cards and chips may be flying meanwhile.
void GDUIControl::SetButtonScale(float scale, float duration) {
  Tween::KillOf(object);
  Tween::Scale(object, scale, duration);
}

void GDUIControl::ScaleDown() {
  if (DownScale != 1) SetButtonScale(DownScale, DownScale_Duration);
}

void GDUIControl::Release() {
  SetButtonScale(1, ReturnScale_Duration);
  if (BtnPressState == PressState::Pressed) EventFuncction.Raise();
}

// ------------------------------------------------------------------------------------------------

void GDUIButton::SetButtonState(BTNSTATE state) {
  // Setting the present state again redraws nothing, so sprites or colours replaced in the units
  // appear only at a later change.
  if (state == BtnState) return;
  auto index = static_cast<size_t>(state);
  for (const ImageUnit& unit : ImageUnitArray) {
    std::array sprites{unit.NorSprite, unit.PressSprite, unit.DisableSprite, unit.EnterSprite};
    if (unit.TargetImage && sprites.at(index)) unit.TargetImage->sprite = sprites[index];
  }
  for (const TextUnit& unit : TextUnitArray) {
    // The array follows the order of BTNSTATE, not that of the fields: PRESS is 1 and must pick
    // PressColor, though DisableColor is declared second.
    std::array colors{unit.NorColor, unit.PressColor, unit.DisableColor, unit.EnterColor};
    if (unit.TargetText && colors.at(index).a > 0) unit.TargetText->color = colors[index];
  }
  BtnState = state;
}

void GDUIButton::OnPointerDown(PointerEvent&) {
  if (!IsEnable()) return;
  BtnPressState = PressState::Pressed;
  SetButtonState(BTNSTATE::PRESS);
  ScaleDown();
}

void GDUIButton::OnPointerUp(PointerEvent&) {
  if (!IsEnable()) return;
  // The look goes back before the action runs, so an action that disables the button has the last
  // word.
  SetButtonState(BTNSTATE::NOR);
  Release();
}

void GDUIButton::OnPointerEnter(PointerEvent&) {
  if (!IsEnable()) return;
  // Entering is not a press: a release raises the event only after a pointer down has set Pressed.
  BtnPressState = PressState::PressedAndReleased;
  SetButtonState(BTNSTATE::ENTER);
  ScaleDown();
}

void GDUIButton::OnPointerExit(PointerEvent&) {
  if (!IsEnable()) return;
  BtnPressState = PressState::Released;
  SetButtonState(BTNSTATE::NOR);
  // The shrink must end first, or it would go on changing the scale that is set here at once.
  Tween::KillOf(object);
  object->SetLocalScale({1, 1, 1});
}

void GDUIButton::Describe(Description& out) {
  if (!IsEnable()) out.Hint(this, "disabled");
}

// ------------------------------------------------------------------------------------------------

void GDUIToggleButton::SetToggleState(bool isOn) {
  bToggle = isOn;
  SetToggleButtonState();
}

void GDUIToggleButton::SetToggleButtonState() {
  for (const ImageUnit& unit : ImageUnitArray) {
    if (!unit.TargetImage) continue;
    if (Ref<Sprite> sprite = bToggle ? unit.TogleSprite_On : unit.TogleSprite_Off)
      unit.TargetImage->sprite = sprite;
    if (unit.TxtOn) unit.TxtOn->object->SetActive(bToggle);
    if (unit.TxtOff) unit.TxtOff->object->SetActive(!bToggle);
  }
}

void GDUIToggleButton::OnPointerDown(PointerEvent&) {
  BtnPressState = PressState::Pressed;
  ScaleDown();
}

void GDUIToggleButton::OnPointerUp(PointerEvent&) {
  // If the finger has left, the state is Released by now, and neither the flip nor the action
  // happens.
  if (BtnPressState == PressState::Pressed) SetToggleState(!bToggle);
  Release();
}

void GDUIToggleButton::OnPointerExit(PointerEvent&) {
  BtnPressState = PressState::Released;
  SetButtonScale(1, ReturnScale_Duration);
}

void GDUIToggleButton::Describe(Description& out) { out.Hint(this, bToggle ? "on" : "off"); }

}  // namespace client
