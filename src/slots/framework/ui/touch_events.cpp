/*
 * Turns pointer events into press, hold and release events, and taps a button from code.
 * UIHoldButton carries the state of one press from down, through the frames, to up. ButtonSelector
 * runs enter, click, a wait and exit as one routine.
 */
#include "slots/framework/ui/touch_events.h"

#include "engine/ui/button.h"
#include "slots/framework/foundation/sound/sound_player.h"

namespace slots {

FIELDS(TouchEvents, onDown, onUp, onExit)

FIELDS(UIHoldButton, holdTriggerTime, skipReleaseWhenHoldTriggerd, OnButtonPress, OnButtonHold,
       OnButtonRelease)

void UIHoldButton::OnPointerDown(PointerEvent& event) {
  if (IsPressed) return;
  IsPressed = true;
  IsHoldTriggerd = false;
  PressStartTime = Clock::Game();
  PressEventData = event;
  ReleaseEventData.reset();
  OnButtonPress();
}

void UIHoldButton::OnFrame() {
  // The hold event repeats in each frame past the limit. Without a listener IsHoldTriggerd stays
  // false, so the release is still sent.
  if (!IsPressed || OnButtonHold.Empty() || PressElapsedtime() <= holdTriggerTime) return;
  IsHoldTriggerd = true;
  OnButtonHold();
}

void UIHoldButton::OnPointerUp(PointerEvent& event) {
  IsPressed = false;
  PressEventData.reset();
  ReleaseEventData = event;
  if (!skipReleaseWhenHoldTriggerd || !IsHoldTriggerd) OnButtonRelease();
}

// Drops the press without sending a release, so that the next one starts afresh.
void UIHoldButton::OnDisabled() {
  IsPressed = false;
  PressEventData.reset();
  ReleaseEventData.reset();
}

FIELDS(ButtonSelector, delay)
METHODS(ButtonSelector, Select)

void ButtonSelector::Select() { StartRoutine(Tap()); }

Routine ButtonSelector::Tap() {
  auto button = GetComponent<Button>();
  Play(GetComponent<SoundPlayer>());
  PointerEvent event{.target = object};
  for (const auto& handler : object->GetComponents<PointerEnterHandler>())
    handler->OnPointerEnter(event);
  button->Click();
  co_await Seconds(delay);
  // Looked up again, since the components may have changed during the wait.
  for (const auto& handler : object->GetComponents<PointerExitHandler>())
    handler->OnPointerExit(event);
}

}  // namespace slots
