#pragma once
// What content puts on a button besides its click.
#include "engine/ui/pointer.h"
#include "slots/framework/types.h"

namespace slots {

// Tells content of a touch, step by step.
class TouchEvents : public Component,
                    public PointerDownHandler,
                    public PointerUpHandler,
                    public PointerExitHandler {
  COMPONENT(TouchEvents, Component)
 public:
  Event<> onDown, onUp, onExit;

  void OnPointerDown(PointerEvent&) override { onDown(); }
  void OnPointerUp(PointerEvent&) override { onUp(); }
  void OnPointerExit(PointerEvent&) override { onExit(); }
};

// Tells a press, a hold and a release.
class UIHoldButton : public Component, public PointerDownHandler, public PointerUpHandler {
  COMPONENT(UIHoldButton, Component)
 public:
  float holdTriggerTime = 0;
  bool skipReleaseWhenHoldTriggerd = false;
  Event<> OnButtonPress;
  Event<> OnButtonHold;  // again with every frame until the release
  Event<> OnButtonRelease;

  bool IsPressed = false, IsHoldTriggerd = false;
  std::optional<PointerEvent> PressEventData, ReleaseEventData;  // of the last ones
  double PressStartTime = 0;
  double PressElapsedtime() const { return Clock::Game() - PressStartTime; }

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;

 protected:
  void OnFrame() override;
  void OnDisabled() override;
};

// Shows a tap on the button beside it as if a finger had made it.
class ButtonSelector : public Component {
  COMPONENT(ButtonSelector, Component)
 public:
  float delay = 0.06f;  // that it stays pressed
  void Select();

 private:
  Routine Tap();
};

}  // namespace slots
