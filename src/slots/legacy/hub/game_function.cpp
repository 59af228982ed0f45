/*
 * Turns the names of the flag object's children into one bit set, so that a later query is a shift
 * and not a search by name. The children must be collected before the flags are read.
 */
#include "slots/legacy/hub/game_function.h"

namespace client::legacy {

FIELDS(SlotGameFunction)

void SlotGameFunction::SetParentObject(Ref<SceneObject> flagObject) {
  parentObject = flagObject;
  for (SceneObject* child : flagObject->Children()) childObjects.push_back(child);
}

void SlotGameFunction::SlotGameFunctionInit() {
  flags_ = 0;
  // A child named NO_BONUS, whose value is 2, sets bit 2 and so adds 4.
  for (const EnumEntry& flag : EnumEntries<TYPE>())
    flags_ |= uint64_t{isUse(flag.name)} << flag.value;
}

bool SlotGameFunction::isUse(std::string_view name) const {
  return std::ranges::any_of(childObjects,
                             [&](Ref<SceneObject> child) { return child && child->name == name; });
}

bool UseFunc(Flag flag) {
  Ref<SlotGameFunction> flags = SlotGameFunction::Instance();
  return flags && flags->UseFunc(flag);
}

}  // namespace client::legacy
