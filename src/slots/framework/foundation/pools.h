#pragma once
// Pools of reusable objects. A pool keeps no list of what is in use.
#include "slots/framework/types.h"

namespace slots {

// A pool of values whose default stands for none, such as references.
template <class T>
class ObjectPool {
 public:
  ObjectPool(int size, std::function<T()> create, bool autoPooling = true)
      : create_(std::move(create)), autoPooling_(autoPooling) {
    Allocate(size);
  }

  T Get() {
    if (idle_.empty()) {
      if (!autoPooling_) return T{};
      Allocate(1);
    }
    T taken = std::move(idle_.back());
    idle_.pop_back();
    return taken;
  }
  void Return(T value) { idle_.push_back(std::move(value)); }
  void Allocate(int size) {
    for (size_ += size; size > 0; --size) Return(create_());
  }
  int Size() const { return size_; }  // made in all
  int IdleCount() const { return static_cast<int>(idle_.size()); }

 private:
  std::function<T()> create_;
  bool autoPooling_;
  int size_ = 0;
  std::vector<T> idle_;
};

namespace detail {
inline Ref<SceneObject> ObjectOf(Ref<SceneObject> object) { return object; }
inline Ref<SceneObject> ObjectOf(Ref<Component> component) { return component->object; }
}  // namespace detail

// A pool of scene objects, handed out as a component or as SceneObject. Idle ones are below a root.
//
//   GameObjectPool<MovableEffect> trails(trail, object);        copies of an original
//   Ref<MovableEffect> one = trails.Get();   ...   trails.Return(one);
template <class T>
class GameObjectPool {
 public:
  GameObjectPool() = default;  // without objects
  GameObjectPool(Ref<SceneObject> root, int size, std::function<Ref<T>()> create,
                 bool autoPooling = true, bool autoActivating = true)
      : root_(root),
        create_(std::move(create)),
        autoPooling_(autoPooling),
        autoActivating_(autoActivating) {
    Allocate(size);
  }
  GameObjectPool(Ref<T> original, Ref<SceneObject> root, int size = 1, bool autoPooling = true,
                 bool autoActivating = true)
      : GameObjectPool(
            root, size, [original, root] { return Instantiate(original, root); }, autoPooling,
            autoActivating) {}

  // None where it is empty and may not grow.
  Ref<T> Get() {
    for (;;) {
      if (idle_.empty()) {
        if (!autoPooling_ || !create_) return {};
        Allocate(1);
      }
      Ref<T> taken = idle_.back();
      idle_.pop_back();
      if (!taken) continue;  // destroyed meanwhile
      if (autoActivating_) detail::ObjectOf(taken)->SetActive(true);
      return taken;
    }
  }
  void Return(Ref<T> used) {
    if (!used) return;
    Ref<SceneObject> object = detail::ObjectOf(used);
    if (root_ == object->Parent() && !object->IsActive()) return;  // it is idle already
    Put(used);
  }
  void Allocate(int size) {
    for (size_ += size; size > 0; --size) Put(create_());
  }
  void Release() {  // destroys the idle ones
    for (Ref<T>& each : idle_)
      if (each) detail::ObjectOf(each)->Destroy();
    idle_.clear();
  }

  int Size() const { return size_; }  // made in all
  int IdleCount() const { return static_cast<int>(idle_.size()); }
  int BusyCount() const { return size_ - IdleCount(); }
  template <class K>
  std::vector<Ref<K>> ToList() const {  // a component of each idle one, the next to be taken first
    std::vector<Ref<K>> list;
    for (size_t i = idle_.size(); i-- > 0;)
      if (idle_[i]) list.push_back(detail::ObjectOf(idle_[i])->template GetComponent<K>());
    return list;
  }

 private:
  void Put(Ref<T> idle) {
    Ref<SceneObject> object = detail::ObjectOf(idle);
    object->SetParent(root_);
    if (autoActivating_) object->SetActive(false);
    idle_.push_back(idle);
  }

  Ref<SceneObject> root_;
  std::function<Ref<T>()> create_;
  bool autoPooling_ = true, autoActivating_ = true;
  int size_ = 0;
  std::vector<Ref<T>> idle_;
};

struct GameObjectPoolExtensions {
  // A pool of copies of `poolRef`, below a new root object.
  template <class T>
  static GameObjectPool<T> CreatePool(Ref<T> poolRef, std::string rootName, Ref<SceneObject> parent,
                                      int size, bool autoPooling = true,
                                      bool autoActivating = true) {
    return {poolRef, SceneObject::Create(std::move(rootName), parent), size, autoPooling,
            autoActivating};
  }
};

// Several pools by id, below one root.
template <class T>
class GameObjectPoolGroup {
 public:
  explicit GameObjectPoolGroup(Ref<SceneObject> root = {}) : root_(root) {}

  // An id that is there already keeps its pool.
  void Add(std::string_view id, Ref<T> original, int size, bool autoPooling = true) {
    if (!Contains(id)) pools_.emplace(id, GameObjectPool<T>(original, root_, size, autoPooling));
  }
  void Add(std::string_view id, std::function<Ref<T>()> create, int size, bool autoPooling = true) {
    if (!Contains(id))
      pools_.emplace(id, GameObjectPool<T>(root_, size, std::move(create), autoPooling));
  }
  void Remove(std::string_view id) {
    if (GameObjectPool<T>* pool = Find(id)) {
      pool->Release();
      pools_.erase(pools_.find(id));
    }
  }
  bool Contains(std::string_view id) const { return pools_.contains(id); }
  GameObjectPool<T>* Find(std::string_view id) {
    auto found = pools_.find(id);
    return found == pools_.end() ? nullptr : &found->second;
  }
  Ref<T> Get(std::string_view id) {
    GameObjectPool<T>* pool = Find(id);
    return pool ? pool->Get() : Ref<T>();
  }
  bool Return(std::string_view id, Ref<T> used) {
    GameObjectPool<T>* pool = Find(id);
    if (pool) pool->Return(used);
    return pool;
  }
  int Size(std::string_view id) { return Find(id) ? Find(id)->Size() : 0; }
  int IdleCount(std::string_view id) { return Find(id) ? Find(id)->IdleCount() : 0; }
  void Release() {
    for (auto& [id, pool] : pools_) pool.Release();
    pools_.clear();
  }

 private:
  Ref<SceneObject> root_;
  std::map<std::string, GameObjectPool<T>, std::less<>> pools_;
};

}  // namespace slots
