#pragma once
// The tree of a scene. An object has a name, a place, an order among its siblings and components.
#include <bit>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/math.h"

namespace engine {

class Scene;

class SceneObject final : public Object {
 public:
  // Creates an object under `parent`, or without one as a root of the active scene. Like SetParent
  // and Instantiate, it throws NoneError if the parent has been destroyed.
  static Ref<SceneObject> Create(std::string name, Ref<SceneObject> parent = {});
  static Ref<SceneObject> Create(std::string name, Scene& scene);  // as a root of that scene

  std::string name;
  std::string tag;
  int layer = 0;

  // --- tree
  SceneObject* Parent() const { return parent_; }
  // Keeps the local position, angles and scale, or with `keepWorld` the world ones.
  void SetParent(Ref<SceneObject> parent, bool keepWorld = false);
  SceneObject& Root();
  bool IsUnder(const SceneObject& ancestor) const;  // also true for itself
  // In sibling order. The span is valid until the tree changes.
  std::span<SceneObject* const> Children() const { return children_; }
  size_t ChildCount() const { return children_.size(); }
  Ref<SceneObject> Child(size_t index) const;  // none past the end
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling() { SetSiblingIndex(INT32_MAX); }
  // A descendant by its path from here ("Panel/Title"), active or not.
  Ref<SceneObject> Find(std::string_view path) const;
  std::string Path() const;  // for logs
  // The scene that contains the object; World::Templates() for a template.
  Scene* GetScene() const;
  // Makes a root object and its descendants survive scene changes.
  void KeepOnLoad();
  // Moves root objects to a scene. All are active before the first OnEnabled is called.
  static void MoveToScene(std::span<const Ref<SceneObject>> roots, Scene& scene);

  // --- active state
  bool IsActiveSelf() const { return activeSelf_; }
  bool IsActive() const { return active_; }  // whether it and all its ancestors are active
  void SetActive(bool active) {
    if (std::exchange(activeSelf_, active) != active) RefreshActive();
  }

  // --- components
  template <DeclaresItsClass T>  // a compile error here means that T lacks its COMPONENT line
  Ref<T> AddComponent() {
    return static_cast<T*>(AddComponent(T::StaticClass()));
  }
  Component* AddComponent(const Class& type);
  // T may also be an interface that components implement.
  template <class T>
  Ref<T> GetComponent() const;
  template <class T>
  std::vector<Ref<T>> GetComponents() const;
  // Searches the object itself, then its descendants depth first.
  template <class T>
  Ref<T> GetComponentInChildren(bool includeInactive = false) const;
  template <class T>
  std::vector<Ref<T>> GetComponentsInChildren(bool includeInactive = false) const;
  // Searches the object itself, then its ancestors.
  template <class T>
  Ref<T> GetComponentInParent(bool includeInactive = false) const;
  std::vector<Ref<Component>> Components() const;
  Component* FirstComponent() const { return components_; }
  static Component* NextComponent(const Component& c) { return c.nextOnObject_; }

  // --- messages: call a method by name on each component that has it, in order
  // Returns whether any component had the method. If none had, `required` logs an error.
  bool SendMessage(std::string_view method, const Value& argument = {}, bool required = false);
  // Sends to the object, then to all its descendants, including inactive ones.
  void BroadcastMessage(std::string_view method, const Value& argument = {});

  // --- destruction
  void Destroy(double delay = 0);  // at the end of the frame, or after that much game time
  void DestroyNow();

  // --- placement. Rotations are angles in degrees and may pass 360.
  Vec3 LocalPosition() const;
  void SetLocalPosition(Vec3 position);
  Vec3 LocalAngles() const { return angles_; }
  void SetLocalAngles(Vec3 degrees) { angles_ = degrees; }
  Vec3 LocalScale() const { return scale_; }
  void SetLocalScale(Vec3 scale) { scale_ = scale; }
  Vec3 Position() const;
  void SetPosition(Vec3 position);
  Vec3 Angles() const;
  void SetAngles(Vec3 degrees);
  Vec3 LossyScale() const;
  Vec3 ToWorld(Vec3 local) const;
  Vec3 ToLocal(Vec3 world) const;
  // Convert between the object's own space and its parent's.
  Vec3 ToParent(Vec3 local) const;
  Vec3 FromParent(Vec3 point) const;

  // --- rectangle: every object has one; a plain object's is empty and sits at its parent's centre
  Vec2 AnchorMin() const { return anchorMin_; }
  Vec2 AnchorMax() const { return anchorMax_; }
  void SetAnchors(Vec2 min, Vec2 max);
  Vec2 Pivot() const { return pivot_; }
  void SetPivot(Vec2 pivot) { pivot_ = pivot; }
  // The offset of the pivot from its reference point between the anchors.
  Vec2 AnchoredPosition() const { return anchored_; }
  void SetAnchoredPosition(Vec2 position) { anchored_ = position; }
  // The size minus the distance between the anchors.
  Vec2 SizeDelta() const { return sizeDelta_; }
  void SetSizeDelta(Vec2 size);
  Vec2 OffsetMin() const { return anchored_ - sizeDelta_ * pivot_; }
  Vec2 OffsetMax() const { return anchored_ + sizeDelta_ * (Vec2{1, 1} - pivot_); }
  void SetOffsets(Vec2 min, Vec2 max);
  Vec2 Size() const;
  void SetSize(Vec2 size);  // sets the final size, regardless of the anchors
  Rect GetRect() const;     // in its own space, around the pivot
  // Lower left, upper left, upper right, lower right.
  std::array<Vec3, 4> WorldCorners() const;

 private:
  friend class World;
  friend class Cloner;

  explicit SceneObject(std::string name) : name(std::move(name)) {}
  ~SceneObject() override;
  friend class Component;
  void Attach(Component* component);
  void Detach(Component* component);
  void Unlink();  // from its parent or scene
  std::vector<SceneObject*>& Siblings();
  void End();  // destroys the components and descendants, and releases the identity
  void EndComponents();
  void MarkDestroying();
  void Flip(std::vector<SceneObject*>& changed);
  void TellComponents();
  static void TellChanged(size_t begin);
  Quaternion Rotation() const;
  bool ShouldBeActive() const;
  void RefreshActive();
  void RectChanged();
  Vec2 AnchorPoint() const;  // where the pivot is at anchored position 0, in the parent's space
  bool IsAnchoredAtOrigin() const;  // both anchors lie on the parent's pivot
  template <class T, class F>
  bool VisitComponents(bool includeInactive, F&& visit) const;

  SceneObject* parent_ = nullptr;
  Scene* scene_ = nullptr;  // of a root
  std::vector<SceneObject*> children_;
  Component* components_ = nullptr;
  bool activeSelf_ = true;
  bool active_ = false;
  bool destroying_ = false;  // DestroyNow was called on it or on an ancestor
  bool ending_ = false;      // End was called

  float z_ = 0;
  Vec3 angles_;
  Vec3 scale_{1, 1, 1};
  Vec2 anchorMin_{.5f, .5f}, anchorMax_{.5f, .5f}, pivot_{.5f, .5f};
  Vec2 anchored_, sizeDelta_;
};

// Makes a deep copy under `parent` and appends "(Clone)" to its name. Only members listed in FIELDS
// are copied; references to objects inside the original are redirected to their copies.
Ref<SceneObject> Instantiate(Ref<SceneObject> original, Ref<SceneObject> parent = {});
template <class T>
  requires std::derived_from<T, Component>
Ref<T> Instantiate(Ref<T> original, Ref<SceneObject> parent = {});

// ------------------------------------------------------------------------------------------------

// Inline and without arithmetic in the usual case, because whatever moves calls these every frame.
inline bool SceneObject::IsAnchoredAtOrigin() const {
  auto bits = [](Vec2 point) { return std::bit_cast<uint64_t>(point); };
  return !parent_ ||
         (bits(anchorMin_) == bits(anchorMax_) && bits(anchorMin_) == bits(parent_->pivot_));
}
inline Vec3 SceneObject::LocalPosition() const {
  Vec2 place = anchored_;
  if (!IsAnchoredAtOrigin()) [[unlikely]]
    place += AnchorPoint();
  return {place.x, place.y, z_};
}
inline void SceneObject::SetLocalPosition(Vec3 position) {
  anchored_ = position;
  z_ = position.z;
  if (!IsAnchoredAtOrigin()) [[unlikely]]
    anchored_ -= AnchorPoint();
}

namespace detail {
// Casts by the class tables where T has them, which is faster than dynamic_cast.
template <class T>
T* As(Component* component) {
  const Class& type = component->GetClass();
  if constexpr (DeclaresItsClass<T>) {
    return type.Is(T::StaticClass()) ? static_cast<T*>(component) : nullptr;
  } else {
    // A failing dynamic_cast is the slowest and the usual kind: remember the classes it fails for.
    static const Class* unrelated[251];
    const Class*& known = unrelated[reinterpret_cast<uintptr_t>(&type) % std::size(unrelated)];
    if (known == &type) return nullptr;
    T* found = dynamic_cast<T*>(component);
    if (!found) known = &type;
    return found;
  }
}
}  // namespace detail

template <class T>
Ref<T> SceneObject::GetComponent() const {
  for (Component* c = components_; c; c = c->nextOnObject_)
    if (T* found = detail::As<T>(c)) return Ref<T>(found, c->GetIdentity());
  return {};
}

template <class T, class F>
bool SceneObject::VisitComponents(bool includeInactive, F&& visit) const {
  if (!active_ && !includeInactive) return false;
  for (Component* c = components_; c; c = c->nextOnObject_)
    if (T* found = detail::As<T>(c))
      if (visit(Ref<T>(found, c->GetIdentity()))) return true;
  for (SceneObject* child : children_)
    if (child->VisitComponents<T>(includeInactive, visit)) return true;
  return false;
}

template <class T>
std::vector<Ref<T>> SceneObject::GetComponents() const {
  std::vector<Ref<T>> all;
  for (Component* c = components_; c; c = c->nextOnObject_)
    if (T* found = detail::As<T>(c)) all.push_back(Ref<T>(found, c->GetIdentity()));
  return all;
}

template <class T>
Ref<T> SceneObject::GetComponentInChildren(bool includeInactive) const {
  Ref<T> first;
  VisitComponents<T>(includeInactive, [&](Ref<T> found) {
    first = found;
    return true;
  });
  return first;
}

template <class T>
std::vector<Ref<T>> SceneObject::GetComponentsInChildren(bool includeInactive) const {
  std::vector<Ref<T>> all;
  VisitComponents<T>(includeInactive, [&](Ref<T> found) {
    all.push_back(found);
    return false;
  });
  return all;
}

template <class T>
Ref<T> SceneObject::GetComponentInParent(bool includeInactive) const {
  for (const SceneObject* at = this; at; at = at->parent_)
    if (at->active_ || includeInactive)
      if (Ref<T> found = at->GetComponent<T>()) return found;
  return {};
}

template <class T>
Ref<T> Component::GetComponent() const {
  return object->GetComponent<T>();
}

template <class T>
  requires std::derived_from<T, Component>
Ref<T> Instantiate(Ref<T> original, Ref<SceneObject> parent) {
  return Instantiate(original->object, parent)->template GetComponent<T>();
}

}  // namespace engine
