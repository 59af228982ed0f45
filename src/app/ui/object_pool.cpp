/*
 * Keeps reusable copies of a template as children of its object. A free child is inactive and
 * bears pooledObjectName; one in use bears another name. Free ones have to stay in front, because
 * AllocPooledObject looks at the first child alone: taking moves a child to the end, giving back
 * moves it to the front. ObjectPoolAdder, when present, fills the pool over several frames instead
 * of at creation.
 */
#include "app/ui/object_pool.h"

#include "app/assets/assets.h"
#include "app/hub/managers.h"

namespace client {

FIELDS(ObjectPool, pooledObjectName, goPrefab, AssetBundleName, AssetBundlegoName, targetAmount,
       pooledAmount, willGrow)
METHODS(ObjectPool, InitData, DeallocPooledObject, ClearAllPooledObjects)
FIELDS(ObjectPoolAdder)

Ref<SceneObject> ObjectPool::GetPrefab() const {
  // The bundle's template comes first; goPrefab serves when names are not set or nothing is found.
  if (!AssetBundleName.empty() && !AssetBundlegoName.empty())
    if (auto found = Managers::AssetBundle().GetPrefabFromBundle(AssetBundlegoName)) return found;
  return goPrefab;
}

void ObjectPool::Free(SceneObject& pooled) {
  pooled.SetActive(false);
  pooled.name = pooledObjectName;
}

void ObjectPool::MakeMissing() {
  // The adder does this work later, frame by frame.
  if (GetComponent<ObjectPoolAdder>()) return;
  const int missing = targetAmount - static_cast<int>(object->ChildCount());
  const Ref<SceneObject> original = missing > 0 ? GetPrefab() : nullptr;
  for (int i = 0; original && i < missing; ++i) Free(*Instantiate(original, object));
}

void ObjectPool::FreeAll() {
  for (size_t i = 0; i < object->ChildCount(); ++i) Free(*object->Child(i));
}

void ObjectPool::OnCreated() {
  if (const int count = static_cast<int>(object->ChildCount()); count >= pooledAmount)
    pooledAmount = count;
  else
    MakeMissing();
  FreeAll();
}

void ObjectPool::InitData() {
  if (const int surplus = static_cast<int>(object->ChildCount()) - pooledAmount; surplus > 0)
    for (int i = 0; i < surplus; ++i) object->Child(0)->DestroyNow();
  else
    MakeMissing();
  FreeAll();
}

Ref<SceneObject> ObjectPool::MakeAtOrigin(const Ref<SceneObject>& original) {
  Ref<SceneObject> made = Instantiate(original, object);
  made->SetLocalPosition({});
  made->SetLocalAngles({});
  ++pooledAmount;
  return made;
}

Ref<SceneObject> ObjectPool::AllocPooledObject() {
  Ref<SceneObject> taken = object->Child(0);
  // A first child with another name means that none is free, so the pool grows or gives nothing.
  if (!taken || taken->name != pooledObjectName) {
    const Ref<SceneObject> original = willGrow ? GetPrefab() : nullptr;
    if (!original) return {};
    taken = MakeAtOrigin(original);
  }
  // This name marks it as in use and must differ from pooledObjectName, or the child would be
  // handed out again.
  taken->name = goPrefab ? goPrefab->name : AssetBundlegoName;
  taken->SetActive(true);
  taken->SetAsLastSibling();
  return taken;
}

void ObjectPool::DeallocPooledObject(Ref<SceneObject> go) {
  Free(*go);
  go->SetAsFirstSibling();
}

void ObjectPool::ClearAllPooledObjects(bool destroy) {
  if (!destroy) return FreeAll();
  while (object->ChildCount() > 0) object->Child(0)->DestroyNow();
  pooledAmount = 0;
}

std::vector<Ref<SceneObject>> ObjectPool::GetActiveChildList() const {
  std::vector<Ref<SceneObject>> all;
  // In use is decided by name, not by whether the child is active.
  for (SceneObject* child : object->Children())
    if (child->name != pooledObjectName) all.push_back(child);
  return all;
}

void ObjectPoolAdder::OnStarted() { StartRoutine(Fill()); }

Routine ObjectPoolAdder::Fill() {
  const Ref<ObjectPool> pool = GetComponent<ObjectPool>();
  co_await EndOfFrame();
  Ref<SceneObject> original;
  if (pool->pooledAmount < pool->targetAmount) {
    original = pool->GetPrefab();
    co_await EndOfFrame();
  }
  while (original && pool->pooledAmount < pool->targetAmount) {
    Ref<SceneObject> made = pool->MakeAtOrigin(original);
    // Puts the new child in front as free; at the end it would be overlooked behind those in use.
    pool->DeallocPooledObject(made);
    co_await EndOfFrame();
  }
  // With the adder gone, MakeMissing creates missing children itself from then on.
  DestroyNow();
}

}  // namespace client
