#pragma once
#include "engine/ui/graphic.h"
#include "slots/framework/types.h"

namespace slots {

enum class GameObjectVisibleToggleType { Couple, Multiple };
ENUM_NAMES(GameObjectVisibleToggleType, Couple, Multiple)

// Shows one of two objects, or one of a list.
class GameObjectVisibleToggle : public Component {
  COMPONENT(GameObjectVisibleToggle, Component)
 public:
  GameObjectVisibleToggleType type = GameObjectVisibleToggleType::Couple;  // a note of its author
  Ref<SceneObject> offTarget, onTarget;
  std::vector<Ref<SceneObject>> targets;
  std::string targetName;  // a note as well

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

  struct ActivationToggleItem {
    RECORD(ActivationToggleItem)
    Ref<SceneObject> targetObject;
  };
  // Goes over to a colour; without alpha, what shows it is switched off in the end.
  struct ColorToggleItem {
    RECORD(ColorToggleItem)
    Color onColor;
    float onDuration = 0.3f, onDelay = 0, onLocalZ = 0;
    Color offColor;
    float offDuration = 0.3f, offDelay = 0, offLocalZ = 0;
  };
  struct SpriteColorToggleItem : ColorToggleItem {
    RECORD(SpriteColorToggleItem, ColorToggleItem)
    Ref<SpriteRenderer> targetObject;
  };
  struct UIColorToggleItem : ColorToggleItem {
    RECORD(UIColorToggleItem, ColorToggleItem)
    Ref<Graphic> targetObject;
  };
  struct AnimatorToggleItem {
    RECORD(AnimatorToggleItem)
    Ref<Animator> targetObject;
    std::string onTrigger, offTrigger;
  };
  struct AnimatorBoolItem {
    RECORD(AnimatorBoolItem)
    Ref<Animator> targetObject;
    std::string boolParameter;
  };

  DisplayType displayType = DisplayType::Activation;  // which of these counts
  DisplayToggle::ActivationToggleItem activationToggleItem;
  DisplayToggle::SpriteColorToggleItem spriteColorToggleItem;
  DisplayToggle::UIColorToggleItem uiColorToggleItem;
  DisplayToggle::AnimatorToggleItem animatorToggleItem;
  DisplayToggle::AnimatorBoolItem animatorBoolItem;

  bool IsOn() const { return isOn; }
  void SetIsOn(bool on);  // shows it again also when nothing changes
  void SetOn(bool on) {
    if (on != isOn) SetIsOn(on);
  }
  void SetOn(bool on, bool immediately);

 protected:
  void OnCreated() override { SetOn(isOn, true); }

 private:
  bool isOn = false;
};
ENUM_NAMES(DisplayToggle::DisplayType, Activation, SpriteColor, UIColor, Animator, AnimatorBool)

enum class VisibleState { Off, On };
ENUM_NAMES(VisibleState, Off, On)

struct VisibleSnapshot {
  RECORD(VisibleSnapshot)
  Ref<SceneObject> gameObject;
  VisibleState originState = VisibleState::Off, targetState = VisibleState::Off;
};

// Switches objects between two states of all of them; a toggle beside it does so too.
class GameObjectVisibleSnapshot : public Component {
  COMPONENT(GameObjectVisibleSnapshot, Component)
 public:
  std::vector<VisibleSnapshot> snapshots;

  bool IsOn() const { return isOn; }
  void SetIsOn(bool on);
  void OnToggleValueChanged(bool value) { SetIsOn(value); }

 protected:
  void OnCreated() override;

 private:
  bool isOn = false;
};

class GameObjectVisibleSnapshotToggle : public Component {
  COMPONENT(GameObjectVisibleSnapshotToggle, Component)
 public:
  std::vector<Ref<GameObjectVisibleSnapshot>> targetSnapshots;
  std::string targetName;  // a note of its author

  void TurnOnByNameInMultiple(const std::string& name);  // leaves the others as they are
};

}  // namespace slots
