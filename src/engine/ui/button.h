#pragma once
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"

namespace engine {

// How a control shows its state.
enum class Transition { None, ColorTint, SpriteSwap, Animation };
ENUM_NAMES(Transition, None, ColorTint, SpriteSwap, Animation)

enum class SelectionState { Normal, Highlighted, Pressed, Selected, Disabled };
ENUM_NAMES(SelectionState, Normal, Highlighted, Pressed, Selected, Disabled)

class Sprite;

// What a control's image shows in the states other than Normal; none: its own sprite.
struct SpriteState {
  RECORD(SpriteState)
  Ref<Sprite> highlighted, pressed, selected, disabled;
};

// What a player can use.
class Selectable : public UIBehaviour, public PointerDownHandler, public PointerUpHandler {
  COMPONENT(Selectable, UIBehaviour)
 public:
  bool interactable = true;
  Ref<Graphic> targetGraphic;  // what shows the state
  // Animation sets the state's name as a trigger of the animator beside it, at touches and when it
  // is enabled.
  Transition transition = Transition::ColorTint;
  SpriteState spriteState;  // for SpriteSwap

  // Switched on, active, and in no canvas group that is switched off.
  bool IsInteractable() const;
  bool IsPressed() const { return pressed_; }
  SelectionState State() const;
  Ref<Sprite> ShownSprite() const;  // of its image, in the present state

  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void ShowState();
  bool pressed_ = false;
};

class Button : public Selectable, public PointerClickHandler {
  COMPONENT(Button, Selectable)
 public:
  Event<> onClick;

  // A click by code: nothing happens while the button can't be used.
  void Click();
  void OnPointerClick(PointerEvent&) override { Click(); }
};

}  // namespace engine
