#pragma once
// Small operations on views. A view that the scene lacks is skipped, and an index
// that came from the server may be anything.
#include "engine/ui/text.h"

namespace engine {

// The fallback (none, 0) for an index outside the list.
template <class List>
typename List::value_type ItemAt(const List& list, int64_t index,
                                 typename List::value_type fallback = {}) {
  return index >= 0 && index < std::ssize(list) ? list[index] : fallback;
}

inline void SetShown(const Ref<SceneObject>& view, bool shown) {
  if (view) view->SetActive(shown);
}
template <std::derived_from<Component> T>
void SetShown(const Ref<T>& view, bool shown) {
  if (view) view->object->SetActive(shown);
}
template <std::ranges::range List>
void SetShown(const List& views, bool shown) {
  for (const auto& view : views) SetShown(view, shown);
}
// Each argument is a view or a list of views.
template <class... Views>
void ShowAll(const Views&... views) {
  (SetShown(views, true), ...);
}
template <class... Views>
void HideAll(const Views&... views) {
  (SetShown(views, false), ...);
}
// An index outside the list hides all.
template <std::ranges::range List>
void ShowOnly(const List& views, int64_t index) {
  for (int64_t i = 0; const auto& view : views) SetShown(view, i++ == index);
}

inline bool IsShown(const Ref<SceneObject>& view) { return view && view->IsActiveSelf(); }
template <std::derived_from<Component> T>
bool IsShown(const Ref<T>& view) {
  return view && view->object->IsActiveSelf();
}

inline void WriteText(const Ref<Text>& view, std::string text) {
  if (view) view->text = std::move(text);
}

// The component on or below the object, active or not.
template <class T>
Ref<T> PartOf(const Ref<SceneObject>& view) {
  return view ? view->GetComponentInChildren<T>(true) : nullptr;
}

// A copy of the list, so that the children may be moved or destroyed meanwhile.
inline std::vector<Ref<SceneObject>> ChildrenOf(const Ref<SceneObject>& parent) {
  if (!parent) return {};
  return {parent->Children().begin(), parent->Children().end()};
}

inline Vec3 PositionOf(const Ref<SceneObject>& anchor) {
  return anchor ? anchor->LocalPosition() : Vec3();
}

inline void PlaceUnder(SceneObject& view, const Ref<SceneObject>& parent, Vec3 position = {},
                       Vec3 scale = {1, 1, 1}) {
  if (parent) view.SetParent(parent);
  view.SetLocalPosition(position);
  view.SetLocalScale(scale);
}

constexpr Color ColorOf255(float red, float green, float blue) {
  return {red / 255, green / 255, blue / 255, 1};
}

}  // namespace engine
