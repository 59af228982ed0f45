#pragma once
// The loaded scenes, their objects, and the per-frame calls to their components.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/scene_object.h"

namespace engine {

// A named list of root objects.
class Scene {
 public:
  explicit Scene(std::string name) : name(std::move(name)) {}
  std::string name;
  const std::vector<SceneObject*>& Roots() const { return roots_; }

 private:
  friend class World;
  friend class SceneObject;
  std::vector<SceneObject*> roots_;
};

class World {
 public:
  World();
  ~World();
  static World& Current();
  void Clear();  // destroys all scenes and objects

  // --- scenes. Scenes::Load (scenes.h) fills them from content.
  Scene& AddScene(std::string name);
  void RemoveScene(Scene& scene);  // destroys its objects immediately
  Scene* FindScene(std::string_view name);
  Scene& ActiveScene() { return *active_; }
  void SetActiveScene(Scene& scene) { active_ = &scene; }
  std::vector<Scene*> Scenes() const;
  // Objects that survive the loading of scenes.
  Scene& Persistent() { return *persistent_; }
  // Objects here are never active: originals to be cloned.
  Scene& Templates() { return *templates_; }

  // --- searches, in scene order; templates are left out
  template <class T>
  Ref<T> FindComponent(bool includeInactive = false);
  template <class T>
  std::vector<Ref<T>> FindComponents(bool includeInactive = false);
  // Finds an active object by name or path. A path with a leading "/" starts at a root object; any
  // other may start at any depth.
  Ref<SceneObject> Find(std::string_view path);
  Ref<SceneObject> FindWithTag(std::string_view tag);
  std::vector<Ref<SceneObject>> FindAllWithTag(std::string_view tag);

  // --- the steps of a frame, called by App
  void FixedStep();
  void UpdateStep();  // pending OnStarted calls, then OnFrame
  void AnimateStep();
  void LateStep();
  void DestroyStep();  // the objects on which Destroy was called
  void FreeStep();     // frees destroyed objects that no coroutine pins

  size_t ObjectCount() const { return objectCount_; }
  // Increases whenever a tree, a size or an active state changes. Results computed from those can
  // be cached while it stays the same.
  uint64_t Changes() const { return changes_; }

 private:
  friend class SceneObject;
  friend class Component;
  friend class Cloner;

  // Active components that take part in a step, in order of creation. Those that join during a step
  // take part from the next frame on.
  struct PhaseList {
    struct Entry {
      uint64_t order;
      Component* component;
    };
    std::vector<Entry> entries;
    std::vector<Entry> joining;
    size_t gone = 0;
    void Add(Component* component, uint64_t order);
    void Remove(Component* component, uint64_t order);
    void Merge();
    template <void (Component::*step)()>
    void Run();
  };

  void Join(Component& component);
  void Leave(Component& component);
  void RunStarts();
  template <class T, class F>
  void Visit(bool includeInactive, F&& visit);
  template <class F>
  void VisitObjects(F&& visit);

  std::vector<std::unique_ptr<Scene>> scenes_;
  std::unique_ptr<Scene> persistent_, templates_;
  Scene* active_ = nullptr;
  PhaseList phases_[kPhaseCount];
  std::vector<Ref<Component>> starting_;
  std::vector<Ref<SceneObject>> destroyLater_;
  std::vector<Object*> graveyard_;
  std::vector<SceneObject*> changed_;  // stack of objects whose components are yet to be notified
  uint64_t nextOrder_ = 1;
  size_t objectCount_ = 0;
  uint64_t changes_ = 0;
};

template <class T, class F>
void World::Visit(bool includeInactive, F&& visit) {
  auto in = [&](Scene& scene) {
    for (size_t i = 0; i < scene.roots_.size(); ++i)
      if (scene.roots_[i]->VisitComponents<T>(includeInactive, visit)) return true;
    return false;
  };
  for (auto& scene : scenes_)
    if (in(*scene)) return;
  in(*persistent_);
}

template <class T>
Ref<T> World::FindComponent(bool includeInactive) {
  Ref<T> first;
  Visit<T>(includeInactive, [&](Ref<T> found) {
    first = found;
    return true;
  });
  return first;
}

template <class T>
std::vector<Ref<T>> World::FindComponents(bool includeInactive) {
  std::vector<Ref<T>> all;
  Visit<T>(includeInactive, [&](Ref<T> found) {
    all.push_back(found);
    return false;
  });
  return all;
}

}  // namespace engine
