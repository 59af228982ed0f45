#pragma once
// All loaded scenes and what lives in them.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/scene_object.h"

namespace engine {

// Its objects are the roots of their trees.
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
  void Clear();  // ends everything in it

  // --- scenes. What fills a scene is the loader's business (scenes.h).
  Scene& AddScene(std::string name);
  void RemoveScene(Scene& scene);  // with all its objects, at once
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
  // An active object by name, or by path: with a leading "/" from a scene's root, else the path may
  // end anywhere.
  Ref<SceneObject> Find(std::string_view path);
  Ref<SceneObject> FindWithTag(std::string_view tag);
  std::vector<Ref<SceneObject>> FindAllWithTag(std::string_view tag);

  // --- the steps of a frame, called by App
  void FixedStep();
  void UpdateStep();  // first the start steps that are due
  void AnimateStep();
  void LateStep();
  void DestroyStep();  // what was to be destroyed at the end of the frame
  void FreeStep();     // memory that nothing runs in any more

  size_t ObjectCount() const { return objectCount_; }
  // Grows with every change of a tree, of a size and of what is active: as long as it stands still,
  // what was computed from them holds.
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
    void Run(void (Component::*step)());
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
  std::vector<SceneObject*> changed_;  // scratch of nested changes of the active state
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
