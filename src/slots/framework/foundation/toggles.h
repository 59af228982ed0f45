#pragma once
#include "slots/framework/types.h"

namespace slots {

// Shows one of two objects, or one of a list.
class GameObjectVisibleToggle : public Component {
  COMPONENT(GameObjectVisibleToggle, Component)
 public:
  Ref<SceneObject> offTarget, onTarget;
  std::vector<Ref<SceneObject>> targets;

  bool IsOn() const { return isOn; }
  void SetIsOn(bool on);
  int Count() const { return static_cast<int>(targets.size()); }
  Ref<SceneObject> ActiveObject() const;
  void TurnOnByIndexInMultiple(int index);
  void TurnOnByNameInMultiple(const std::string& name);
  void TurnOff();

 private:
  bool isOn = false;
};

// Shows on or off by an object, a colour, or an animator.
class DisplayToggle : public Component {
  COMPONENT(DisplayToggle, Component)
 public:
  enum class DisplayType { Activation, SpriteColor, UIColor, Animator, AnimatorBool };
  DisplayType displayType = DisplayType::Activation;

  bool IsOn() const { return isOn; }
  void SetIsOn(bool on);  // shows it again also when nothing changes
  void SetOn(bool on) {
    if (on != isOn) SetIsOn(on);
  }
  void SetOn(bool on, bool immediately);

 protected:
  void OnCreated() override;

 private:
  bool isOn = false;
};
ENUM_NAMES(DisplayToggle::DisplayType, Activation, SpriteColor, UIColor, Animator, AnimatorBool)

}  // namespace slots
