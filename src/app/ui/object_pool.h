#pragma once
// Scene objects that are used again and again: cards, chips, rows of long lists.

namespace client {

// Its children are the pooled objects. A free one is inactive, bears the free name and stands
// before those in use.
class ObjectPool : public Component {
  COMPONENT(ObjectPool, Component)
 public:
  std::string pooledObjectName;  // the free name
  Ref<SceneObject> goPrefab;
  std::string AssetBundleName, AssetBundlegoName;  // both set: the template comes from there
  int targetAmount = 0;                            // made at the start
  int pooledAmount = 0;
  bool willGrow = true;

  Ref<SceneObject> GetPrefab() const;
  // Frees all; too many are destroyed, missing ones made.
  void InitData();
  Ref<SceneObject> AllocPooledObject();  // none: all are in use, and it does not grow
  void DeallocPooledObject(Ref<SceneObject> go);
  void ClearAllPooledObjects(bool destroy);
  int GetActiveChildNum() const { return static_cast<int>(GetActiveChildList().size()); }
  std::vector<Ref<SceneObject>> GetActiveChildList() const;

 protected:
  void OnCreated() override;

 private:
  friend class ObjectPoolAdder;
  Ref<SceneObject> MakeAtOrigin(const Ref<SceneObject>& original);
  void MakeMissing();
  void Free(SceneObject& pooled);
  void FreeAll();
};

// Fills the pool beside it: one object a frame.
class ObjectPoolAdder : public Component {
  COMPONENT(ObjectPoolAdder, Component)
 protected:
  void OnStarted() override;

 private:
  Routine Fill();
};

}  // namespace client
