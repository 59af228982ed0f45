#pragma once
// Small help with objects, rectangles and lists.
#include "engine/ui/view_helpers.h"

namespace client {

// A number that several share.
struct RefInt {
  int i;
  explicit RefInt(int value) : i(value) {}
};

namespace LudraScriptExtension {

// Nothing happens where the object is none.
void SetActive(const Ref<Component>& component, bool active);
void SetActiveObject(const Ref<SceneObject>& object, bool active);
void SetLayerRecursively(SceneObject& object, int layer);
void Set(const Ref<Image>& image, Ref<Sprite> sprite, bool nativeSize = false);

// True if the reference was set and its object is gone; false for one that was never set.
inline bool IsDestroyed(const Ref<SceneObject>& object) { return object.Unchecked() && !object; }
std::string GetHierarchyPath(const SceneObject& object);  // "Root/Child/Object"

inline bool IsNull(std::string_view text) { return text.empty(); }
template <std::ranges::forward_range Sequence>
bool IsNullOrEmpty(const Sequence* sequence) {
  return !sequence || std::ranges::empty(*sequence);
}

// Delayed calls of a method listed in METHODS. They do nothing if the component is none.
void Invoke(const Ref<Component>& component, std::string_view method, float delay);
void InvokeRepeating(const Ref<Component>& component, std::string_view method, float delay,
                     float repeatRate);
void CancelInvoke(const Ref<Component>& component, std::string_view method);

template <class T>
T SafeGet(const std::vector<T>& list, int index) {
  return ItemAt(list, index);
}

// Rectangles whose y is their upper edge: in their own space, in the world, on the screen from its
// upper left corner.
Rect GetLocalRectInGUIForm(const SceneObject& rectangle);
Rect GetWorldRectInGUIForm(const SceneObject& rectangle);
Rect GetScreenRect(const SceneObject& rectangle, const Canvas& canvas);

// All below the component's object, without the object itself.
template <class T>
std::vector<Ref<T>> GetComponentsOnlyInChildren(const Component& component,
                                                bool includeInactive = false) {
  std::vector<Ref<T>> all;
  for (SceneObject* child : component.object->Children())
    for (const Ref<T>& found : child->GetComponentsInChildren<T>(includeInactive))
      all.push_back(found);
  return all;
}

}  // namespace LudraScriptExtension

enum class AnchorPresets : int {
  TopLeft,
  TopCenter,
  TopRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  BottomLeft,
  BottonCenter,
  BottomRight,
  BottomStretch,  // leaves the anchors as they are
  VertStretchLeft,
  VertStretchRight,
  VertStretchCenter,
  HorStretchTop,
  HorStretchMiddle,
  HorStretchBottom,
  StretchAll
};

namespace RectTransformExtensions {
void SetAnchor(SceneObject& rectangle, AnchorPresets allign, float offsetX = 0, float offsetY = 0);
}

namespace ExtensionList {

template <class T>
bool OutOfRange(const std::vector<T>& list, int index) {
  return index < 0 || static_cast<size_t>(index) >= list.size();
}
template <class T>
void Swap(std::vector<T>& list, int fromIndex, int toIndex) {
  std::swap(list.at(fromIndex), list.at(toIndex));
}

}  // namespace ExtensionList
}  // namespace client
