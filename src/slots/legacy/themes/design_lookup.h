// Look-ups with which themes bind their designs. What is missing is none, and shown in a box.
#pragma once
#include "slots/legacy/loading/resource_finder.h"

namespace client::legacy::Design {

inline Ref<SceneObject> At(std::string_view path) {
  return SlotResourceFinder::GetCheckFinderObject(path, true);
}
inline Ref<SceneObject> At(Ref<SceneObject> parent, std::string_view path) {
  return parent ? SlotResourceFinder::GetCheckFinderChildObject(parent, path, true) : nullptr;
}

template <class T>
Ref<T> Part(Ref<SceneObject> holder) {
  return holder ? SlotResourceFinder::GetCheckFinderComponent<T>(holder) : nullptr;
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
