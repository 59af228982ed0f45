/*
 * Switches a pair of objects by a flag, or shows one object of a list by index or name; only the
 * pair's flag is stored, and the list's state is read back from the objects.
 */
#include "slots/framework/foundation/toggles.h"

#include "engine/format.h"

namespace slots {

FIELDS(GameObjectVisibleToggle, offTarget, onTarget, targets, isOn)

void GameObjectVisibleToggle::SetIsOn(bool on) {
  isOn = on;
  if (onTarget) onTarget->SetActive(on);
  if (offTarget) offTarget->SetActive(!on);
}

Ref<SceneObject> GameObjectVisibleToggle::ActiveObject() const {
  for (const Ref<SceneObject>& target : targets)
    if (target && target->IsActiveSelf()) return target;
  return {};
}

void GameObjectVisibleToggle::TurnOnByIndexInMultiple(int index) {
  // Only a too large index is refused and changes nothing; a negative one matches no target and
  // hides them all.
  if (index >= Count()) {
    LogWarning(Format("==== 인덱스 범위를 벗어난 값입니다 : {0}, {1}", index, Count()));
    return;
  }
  for (int i = 0; i < Count(); ++i)
    if (const Ref<SceneObject>& target = targets[static_cast<size_t>(i)])
      target->SetActive(i == index);
}

void GameObjectVisibleToggle::TurnOnByNameInMultiple(const std::string& name) {
  for (const Ref<SceneObject>& target : targets) {
    if (!target) continue;
    // Its own object is passed over, since hiding it would hide the toggle too.
    if (target == object)
      LogWarning("대상에 자기 자신이 포함되어 있습니다.");
    else
      target->SetActive(target->name == name);
  }
}

void GameObjectVisibleToggle::TurnOff() {
  for (const Ref<SceneObject>& target : targets)
    if (target) target->SetActive(false);
}

}  // namespace slots
