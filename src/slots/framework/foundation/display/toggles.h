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
  GameObjectVisibleToggleType type =
      GameObjectVisibleToggleType::Couple;  // for the content's author; nothing reads it
  Ref<SceneObject> offTarget, onTarget;
  std::vector<Ref<SceneObject>> targets;
  std::string targetName;  // likewise

  bool IsOn() const { return isOn; }
  void SetIsOn(bool on);
  int Count() const { return static_cast<int>(targets.size()); }
  Ref<SceneObject> ActiveObject() const;
  template <class T>
  Ref<T> GetActiveComponent() const {
    Ref<SceneObject> active = ActiveObject();
    return active ? active->GetComponent<T>() : Ref<T>();
  }
  void TurnOnByIndexInMultiple(int index);
  void TurnOnByNameInMultiple(const std::string& name);
  void TurnOff();

 private:
  bool isOn = false;
};

// One way for a DisplayToggle to show its value.
struct DisplayToggleBaseItem {
  virtual ~DisplayToggleBaseItem() = default;
  virtual void SetOn(bool isOn, bool immediately) = 0;
};
template <class T>
struct DisplayToggleItem : DisplayToggleBaseItem {
  Ref<T> targetObject;  // without one the item does nothing

  void SetOn(bool isOn, bool immediately) override {
    if (targetObject) OnChangeToggleValue(isOn, immediately);
  }
  virtual void OnChangeToggleValue(bool isOn, bool immediately) = 0;
};

// Shows on or off by an object, a colour, or an animator.
class DisplayToggle : public Component {
  COMPONENT(DisplayToggle, Component)
 public:
  enum class DisplayType { Activation, SpriteColor, UIColor, Animator, AnimatorBool };

  struct ActivationToggleItem : DisplayToggleItem<SceneObject> {
    RECORD(ActivationToggleItem)
    void OnChangeToggleValue(bool on, bool immediately) override;
  };
  // Fades to a colour. A target that ends up fully transparent is disabled.
  template <class T>
  struct ColorToggleItem : DisplayToggleItem<T> {
    Color onColor;
    float onDuration = 0.3f, onDelay = 0, onLocalZ = 0;
    Color offColor;
    float offDuration = 0.3f, offDelay = 0, offLocalZ = 0;
  };
  struct SpriteColorToggleItem : ColorToggleItem<SpriteRenderer> {
    RECORD(SpriteColorToggleItem)
    void OnChangeToggleValue(bool on, bool immediately) override;
  };
  struct UIColorToggleItem : ColorToggleItem<Graphic> {
    RECORD(UIColorToggleItem)
    void OnChangeToggleValue(bool on, bool immediately) override;
  };
  struct AnimatorToggleItem : DisplayToggleItem<Animator> {
    RECORD(AnimatorToggleItem)
    std::string onTrigger, offTrigger;
    void OnChangeToggleValue(bool on, bool immediately) override;
  };
  struct AnimatorBoolItem : DisplayToggleItem<Animator> {
    RECORD(AnimatorBoolItem)
    std::string boolParameter;
    void OnChangeToggleValue(bool on, bool immediately) override;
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
  DisplayToggleBaseItem* GetItem(DisplayType type);  // none for an unknown type

 protected:
  void OnCreated() override { SetOn(isOn, true); }

 private:
  bool isOn = false;
};
ENUM_NAMES(DisplayToggle::DisplayType, Activation, SpriteColor, UIColor, Animator, AnimatorBool)

enum class VisibleState { Off, On };
ENUM_NAMES(VisibleState, Off, On)

struct VisibleStateUtil {
  static bool Value(VisibleState value);  // throws std::out_of_range for an unknown state
};

// An object with the visibility it had, to be restored later.
struct OriginVisible {
  Ref<SceneObject> gameObject;
  bool active = false;
};

struct VisibleSnapshot {
  RECORD(VisibleSnapshot)
  Ref<SceneObject> gameObject;
  VisibleState originState = VisibleState::Off, targetState = VisibleState::Off;
};

// Switches a set of objects between two recorded states. It follows a Toggle on the same object.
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
  std::string targetName;  // for the content's author; nothing reads it

  void TurnOnByNameInMultiple(const std::string& name);  // leaves the others as they are
};

}  // namespace slots
