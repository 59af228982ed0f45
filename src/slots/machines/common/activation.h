#pragma once
// Switching the objects of a display. Objects that content leaves out are passed over.
#include "slots/framework/types.h"

namespace slots {

inline void Activate(Ref<SceneObject> object, bool on) {
  if (object) object->SetActive(on);
}

// Off and on again, so that its animations begin anew.
inline void Reactivate(Ref<SceneObject> object) {
  Activate(object, false);
  Activate(object, true);
}

// An index outside of the list hides all.
inline void ActivateOnly(const std::vector<Ref<SceneObject>>& objects, int64_t index) {
  for (int64_t i = 0; const Ref<SceneObject>& object : objects) Activate(object, i++ == index);
}

}  // namespace slots
