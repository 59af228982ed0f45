#pragma once
// What scenes put on their buttons and drop-down lists.
#include "engine/animation/tween.h"
#include "engine/ui/dropdown.h"

namespace client {

class ButtonAnimator;

// Scales a button while it is pressed.
class UIButtonScaler : public UIBehaviour, public PointerDownHandler, public PointerUpHandler {
  COMPONENT(UIButtonScaler, UIBehaviour)
 public:
  float scaleFactor = 0.95f;
  float time = 0.1f;

  void SetScaler(float factor, float seconds);
  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void ScaleTo(float factor);

  Ref<Button> button;
  Vec3 originScale{1, 1, 1};
  Tween scaling_;
};

// The tint of a graphic is added to its colour, not mixed with it.
class AdditiveColor : public UIBehaviour {
  COMPONENT(AdditiveColor, UIBehaviour)
 public:
  float colorFactor = 1;
};
class UIButtonColorAdd : public Button {
  COMPONENT(UIButtonColorAdd, Button)
 public:
  float colorFactor = 1;

 protected:
  void OnStarted() override;
};

// Writes the clicks of the button beside it to the log.
class KEButton : public Component {
  COMPONENT(KEButton, Component)
 protected:
  void OnStarted() override;
};

// A marker that glides along a row of buttons.
class ButtonAni : public Component {
  COMPONENT(ButtonAni, Component)
 public:
  std::vector<Ref<SceneObject>> SourceButton;
  Ref<SceneObject> Target;
  float fTime = 0;
  Ease myEase = Ease::InCirc;

  void SetAniX(int index, bool activate);  // activate: shows only that button
  void SetAniY(int index);
  // At once, at the end of the frame; shows only that button.
  void SetPosX(int index);
  void SetPosY(int index);

 private:
  bool Has(int index) const;
  void ShowOnly(int index);
  Routine Place(int index, Axis axis);
  RoutineHandle placing_[2];
};

class ButtonGroup : public Component {
  COMPONENT(ButtonGroup, Component)
 public:
  void SetGroup(int group);

 protected:
  void OnStarted() override;

 private:
  Ref<ButtonAnimator> buttonAnimator;
};

// A list of values that waits out of view. Its buttons call SelectedListBox.
class ButtonListBox : public Component {
  COMPONENT(ButtonListBox, Component)
 public:
  Ref<SceneObject> listBox;
  Ref<SceneObject> sendMessageTarget;  // gets the number, then "UpdateBetMoney"
  std::string sendMessageName;
  bool IsActive = true;  // the list is open
  Vec3 listBoxDefaultPosition;
  Ref<SceneObject> listBoxCache;

  virtual void CloseListBox();
  virtual void OpenListBox();
  virtual void SelectedListBox(std::string_view value);  // throws where that is no whole number
  virtual void RepressListBoxButton();
  virtual void InitListBox();  // before all others
};

// Its arrow points the other way while the list is open.
class UIDropdown : public Dropdown {
  COMPONENT(UIDropdown, Dropdown)
 protected:
  Ref<SceneObject> CreateDropdownList(Ref<SceneObject> original) override;
  void DestroyDropdownList(Ref<SceneObject> list) override;

 private:
  void TurnArrow(float y);
};
class UIDropdownArrow : public Component {
  COMPONENT(UIDropdownArrow, Component)
};

// A drop-down item that takes the colours of its state, as reported by its animation's states.
class UIDropdownItem : public Component {
  COMPONENT(UIDropdownItem, Component)
 public:
  Ref<Text> label;
  Color defaultFontColor, clickedFontColor, checkedFontColor;
  Ref<Image> background;
  Color defaultBgColor, clickedBgColor;

  void OnAnimationNormalState();
  void OnAnimationPressedState();

 protected:
  void OnCreated() override;

 private:
  Ref<Toggle> _toggle;
};

}  // namespace client
