// Look-ups with which themes bind their designs. What is missing is none, and shown in a box.
#pragma once
#include "slots/legacy/loading/resource_finder.h"

namespace client::legacy::Design {

// How many look-ups have found nothing. A feature that was bound without another one is complete.
inline int& Missed() {
  struct Count {
    int value = 0;
  };
  return RunState<Count>().value;
}
template <class T>
Ref<T> Counted(Ref<T> found) {
  if (!found) ++Missed();
  return found;
}

inline Ref<SceneObject> At(std::string_view path) {
  return Counted(SlotResourceFinder::GetCheckFinderObject(path, true));
}
inline Ref<SceneObject> At(Ref<SceneObject> parent, std::string_view path) {
  return Counted(parent ? SlotResourceFinder::GetCheckFinderChildObject(parent, path, true)
                        : Ref<SceneObject>());
}

template <class T>
Ref<T> Part(Ref<SceneObject> holder) {
  return Counted(holder ? SlotResourceFinder::GetCheckFinderComponent<T>(holder) : Ref<T>());
}
template <class T>
Ref<T> Part(std::string_view path) {
  return Part<T>(At(path));
}

template <class T>
Ref<T> Add(Ref<SceneObject> holder) {
  return holder ? holder->AddComponent<T>() : nullptr;
}

inline Ref<SceneObject> Hidden(Ref<SceneObject> object) {
  if (object) object->SetActive(false);
  return object;
}

}  // namespace client::legacy::Design
