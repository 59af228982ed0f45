#pragma once
// The buttons of the tables' menus. They shrink under the finger and act when it is lifted, unless
// it has left them.
#include "engine/ui/describable.h"
#include "engine/ui/pointer.h"

namespace client {

// What both kinds have in common.
class GDUIControl : public Component,
                    public PointerDownHandler,
                    public PointerUpHandler,
                    public PointerExitHandler,
                    public Describable {
  COMPONENT(GDUIControl, Component)
 public:
  enum class PressState : int { Pressed, Released, PressedAndReleased, NotChanged };

  float DownScale = 1;
  float DownScale_Duration = 0.1f, ReturnScale_Duration = 0.05f;
  Event<> EventFuncction;
  PressState BtnPressState = PressState::NotChanged;

  void SetButtonScale(float scale, float duration);

 protected:
  void ScaleDown();
  void Release();  // scales back, and acts if the press still holds
};

class GDUIButton : public GDUIControl, public PointerEnterHandler {
  COMPONENT(GDUIButton, GDUIControl)
 public:
  enum class BTNSTATE : int { NOR, PRESS, DISABLE, ENTER };
  // A state without a sprite, or with a transparent colour, leaves the look as it is.
  struct ImageUnit {
    RECORD(ImageUnit)
    Ref<Image> TargetImage;
    Ref<Sprite> NorSprite, PressSprite, DisableSprite, EnterSprite;
  };
  struct TextUnit {
    RECORD(TextUnit)
    Ref<Text> TargetText;
    Color NorColor{0, 0, 0, 0}, DisableColor{0, 0, 0, 0};
    Color EnterColor{0, 0, 0, 0}, PressColor{0, 0, 0, 0};
  };

  std::vector<ImageUnit> ImageUnitArray;
  std::vector<TextUnit> TextUnitArray;
  BTNSTATE BtnState = BTNSTATE::NOR;

  void SetButtonEnable(bool enable) { SetButtonState(enable ? BTNSTATE::NOR : BTNSTATE::DISABLE); }
  bool IsEnable() const { return BtnState != BTNSTATE::DISABLE; }
  void SetButtonState(BTNSTATE state);

  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  void OnPointerEnter(PointerEvent&) override;
  void OnPointerExit(PointerEvent&) override;
  void Describe(Description& out) override;
};

// Flips with every release; its action sees the new state.
class GDUIToggleButton : public GDUIControl {
  COMPONENT(GDUIToggleButton, GDUIControl)
 public:
  struct ImageUnit {
    RECORD(ImageUnit)
    Ref<Image> TargetImage;
    Ref<Sprite> TogleSprite_On, TogleSprite_Off;
    Ref<Text> TxtOn, TxtOff;
  };

  std::vector<ImageUnit> ImageUnitArray;
  bool bToggle = false;

  bool IsOn() const { return bToggle; }
  void SetIsOn(bool isOn) { SetToggleState(isOn); }
  void SetToggleState(bool isOn);  // without the action
  void SetToggleButtonState();     // redraws

  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  void OnPointerExit(PointerEvent&) override;
  void Describe(Description& out) override;
};

}  // namespace client
