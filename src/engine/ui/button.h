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

// The sprites of a control's image in the states other than Normal; null keeps its own sprite.
struct SpriteState {
  RECORD(SpriteState)
  Ref<Sprite> highlighted, pressed, selected, disabled;
};

// Base of all controls that the player can operate.
class Selectable : public UIBehaviour, public PointerDownHandler, public PointerUpHandler {
  COMPONENT(Selectable, UIBehaviour)
 public:
  bool interactable = true;
  Ref<Graphic> targetGraphic;  // the graphic that shows the state
  // With Animation, the state's name is set as a trigger on the object's animator, on touches and
  // when the control is enabled.
  Transition transition = Transition::ColorTint;
  SpriteState spriteState;  // for SpriteSwap

  // Switched on, active, and in no canvas group that is switched off.
  bool IsInteractable() const;
  bool IsPressed() const { return pressed_; }
  SelectionState State() const;
  Ref<Sprite> ShownSprite() const;  // the sprite for the current state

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

  // Clicks from code. Does nothing while the button is not interactable.
  void Click();
  void OnPointerClick(PointerEvent&) override { Click(); }
};

}  // namespace engine
