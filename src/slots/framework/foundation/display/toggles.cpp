/*
 * Switches between on and off looks: a pair or list of objects, a display item, or a recorded set
 * of states. DisplayToggle hands its value to the one item that displayType selects. The item's
 * SetOn stops when there is no target, so the OnChangeToggleValue handlers use targetObject
 * unchecked and should be reached through SetOn. Snapshots hold two states for each object and
 * apply one of them, on request or when a Toggle on their object changes.
 */
#include "slots/framework/foundation/display/toggles.h"

#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/text/format.h"
#include "engine/ui/renderer.h"
#include "engine/ui/toggle.h"
#include "engine/ui/view_helpers.h"

namespace slots {

FIELDS(GameObjectVisibleToggle, type, offTarget, onTarget, isOn, targets, targetName)
METHODS(GameObjectVisibleToggle, SetIsOn, TurnOnByIndexInMultiple, TurnOnByNameInMultiple, TurnOff)

void GameObjectVisibleToggle::SetIsOn(bool on) {
  isOn = on;
  SetShown(onTarget, on);
  SetShown(offTarget, !on);
}

Ref<SceneObject> GameObjectVisibleToggle::ActiveObject() const {
  // The first active entry in list order wins, judged by its own flag.
  for (const Ref<SceneObject>& target : targets)
    if (target && target->IsActiveSelf()) return target;
  return {};
}

void GameObjectVisibleToggle::TurnOnByIndexInMultiple(int index) {
  // An index past the end leaves all targets as they were.
  if (index >= Count()) {
    LogWarning(Format("==== 인덱스 범위를 벗어난 값입니다 : {0}, {1}", index, Count()));
    return;
  }
  for (int i = 0; i < Count(); ++i)
    if (const Ref<SceneObject>& target = targets[i]) target->SetActive(i == index);
}

void GameObjectVisibleToggle::TurnOnByNameInMultiple(const std::string& name) {
  for (const Ref<SceneObject>& target : targets) {
    if (!target) continue;
    // Switching off its own object would take this component with it, so that entry is left alone.
    if (target == object)
      LogWarning("대상에 자기 자신이 포함되어 있습니다.");
    else
      target->SetActive(target->name == name);
  }
}

void GameObjectVisibleToggle::TurnOff() {
  for (const Ref<SceneObject>& target : targets) SetShown(target, false);
}

// --- on and off displays

FIELDS(DisplayToggle::ActivationToggleItem, targetObject)
FIELDS(DisplayToggle::SpriteColorToggleItem, targetObject, onColor, onDuration, onDelay, onLocalZ,
       offColor, offDuration, offDelay, offLocalZ)
FIELDS(DisplayToggle::UIColorToggleItem, targetObject, onColor, onDuration, onDelay, onLocalZ,
       offColor, offDuration, offDelay, offLocalZ)
FIELDS(DisplayToggle::AnimatorToggleItem, targetObject, onTrigger, offTrigger)
FIELDS(DisplayToggle::AnimatorBoolItem, targetObject, boolParameter)
FIELDS(DisplayToggle, displayType, isOn, activationToggleItem, spriteColorToggleItem,
       uiColorToggleItem, animatorToggleItem, animatorBoolItem)
METHODS(DisplayToggle, SetIsOn, SetOn)

namespace {
// Serves the sprite and the UI item alike, which works because both take their field names from
// ColorToggleItem.
template <class Item>
void ShowColor(const Item& item, bool on, bool immediately) {
  auto target = item.targetObject;
  Color color = on ? item.onColor : item.offColor;
  float duration = on ? item.onDuration : item.offDuration;
  float delay = on ? item.onDelay : item.offDelay;
  // A fade still running from the last change would go on writing its colour, and its end could
  // disable the target.
  Tween::KillOf(target);
  Vec3 place = target->object->LocalPosition();
  // Only z changes, and it does so at once, even when the colour waits for its delay.
  place.z = on ? item.onLocalZ : item.offLocalZ;
  target->object->SetLocalPosition(place);
  // A duration of 0 with a delay of 0.2 still goes through the tween, since the change has to
  // wait.
  if (immediately || (duration <= 0 && delay <= 0)) {
    target->color = color;
    target->SetEnabled(color.a != 0);
    return;
  }
  // An earlier change to a transparent colour may have disabled the target, and the fade in has to
  // be seen. When turning off, the target stays enabled until the fade is over.
  if (on) target->SetEnabled(true);
  Tween::Color(target, color, duration).SetDelay(delay).OnComplete(target.Get(), [target, color] {
    if (color.a == 0) target->SetEnabled(false);
  });
}
}  // namespace

void DisplayToggle::ActivationToggleItem::OnChangeToggleValue(bool on, bool) {
  targetObject->SetActive(on);
}
void DisplayToggle::SpriteColorToggleItem::OnChangeToggleValue(bool on, bool immediately) {
  ShowColor(*this, on, immediately);
}
void DisplayToggle::UIColorToggleItem::OnChangeToggleValue(bool on, bool immediately) {
  ShowColor(*this, on, immediately);
}
void DisplayToggle::AnimatorToggleItem::OnChangeToggleValue(bool on, bool) {
  targetObject->SetTrigger(on ? onTrigger : offTrigger);
}
void DisplayToggle::AnimatorBoolItem::OnChangeToggleValue(bool on, bool) {
  targetObject->SetBool(boolParameter, on);
}

void DisplayToggle::SetIsOn(bool on) {
  isOn = on;
  // The value is stored first and then shown with its fade; OnCreated shows the stored value
  // without one.
  SetOn(on, false);
}

void DisplayToggle::SetOn(bool on, bool immediately) {
  // This overload only shows the value: isOn keeps what it was, so IsOn() can differ from the
  // display afterwards.
  if (DisplayToggleBaseItem* item = GetItem(displayType)) item->SetOn(on, immediately);
}

DisplayToggleBaseItem* DisplayToggle::GetItem(DisplayType type) {
  switch (type) {
    case DisplayType::Activation: return &activationToggleItem;
    case DisplayType::SpriteColor: return &spriteColorToggleItem;
    case DisplayType::UIColor: return &uiColorToggleItem;
    case DisplayType::Animator: return &animatorToggleItem;
    case DisplayType::AnimatorBool: return &animatorBoolItem;
  }
  // Reached for a value outside the enumeration; SetOn then does nothing.
  return nullptr;
}

// --- snapshots

FIELDS(VisibleSnapshot, gameObject, originState, targetState)
FIELDS(GameObjectVisibleSnapshot, isOn, snapshots)
METHODS(GameObjectVisibleSnapshot, SetIsOn, OnToggleValueChanged)
FIELDS(GameObjectVisibleSnapshotToggle, targetSnapshots, targetName)
METHODS(GameObjectVisibleSnapshotToggle, TurnOnByNameInMultiple)

bool VisibleStateUtil::Value(VisibleState value) {
  // There is no default, so a number that matches no state falls through to the exception.
  switch (value) {
    case VisibleState::Off: return false;
    case VisibleState::On: return true;
  }
  throw std::out_of_range("value");
}

void GameObjectVisibleSnapshot::OnCreated() {
  // This only listens; the snapshot applies nothing until the toggle changes or SetIsOn is called.
  if (auto toggle = GetComponent<Toggle>())
    toggle->onValueChanged.Add(this, &GameObjectVisibleSnapshot::OnToggleValueChanged);
}

void GameObjectVisibleSnapshot::SetIsOn(bool on) {
  isOn = on;
  // An entry with origin Off and target On is shown when on and hidden when off; one with equal
  // states stays the same either way.
  for (const VisibleSnapshot& each : snapshots)
    if (each.gameObject)
      each.gameObject->SetActive(VisibleStateUtil::Value(on ? each.targetState : each.originState));
}

void GameObjectVisibleSnapshotToggle::TurnOnByNameInMultiple(const std::string& name) {
  for (const Ref<GameObjectVisibleSnapshot>& snapshot : targetSnapshots) {
    if (!snapshot) continue;
    // The objects are compared, not the components, so any snapshot on this same object is passed
    // over.
    if (snapshot->object == object)
      LogWarning("대상에 자기 자신이 포함되어 있습니다.");
    else if (snapshot->object->name == name)
      snapshot->SetIsOn(true);
  }
}

}  // namespace slots
