#pragma once
#include "engine/text/format.h"
#include "slots/framework/foundation/assets/asset_bundle_system.h"
#include "slots/framework/foundation/pools.h"

namespace slots {

// The common parent of the roots of all bundle pools.
class AssetBundlePrefabPoolRoot : public GameObjectSingleton<AssetBundlePrefabPoolRoot> {
  COMPONENT(AssetBundlePrefabPoolRoot, Component)
};

// A pool of copies of one template of a bundle. There is one for each component type K; once it is
// set up, later set-ups change nothing.
template <class K>
class AssetBundlePrefabPoolSystem : public Singleton<AssetBundlePrefabPoolSystem<K>> {
 public:
  // Loads the bundle and sets the pool up. The progress is in per cent.
  void LoadPool(const std::string& url, const std::string& assetBundleName, std::string objectName,
                int poolSize, std::function<void(bool)> onComplete,
                std::function<void(int)> onProgress = {}) {
    auto report = [onProgress](float progress) {
      if (onProgress) onProgress(static_cast<int>(progress * 100));
    };
    auto finish = [=](bool isSuccess, Ref<AssetBundle> bundle) {
      if (isSuccess)
        AssetBundlePrefabPoolSystem::Instance().SetupPool(bundle, objectName, poolSize);
      if (onComplete) onComplete(isSuccess);
    };
    if (poolRoot_) {
      report(1);
      return finish(true, {});
    }
    AssetBundleSystem::Instance().Load(AssetBundleLoadType::Load, url, assetBundleName, finish,
                                       report);
  }

  void SetupPool(Ref<AssetBundle> bundle, const std::string& objectName, int poolSize) {
    if (poolRoot_) return;
    Ref<SceneObject> root =
        SceneObject::Create(objectName + "Pool", AssetBundlePrefabPoolRoot::Instance().object);
    LogInfo(Format("==== SetupPool 1 : {0}, {1}", objectName, K::StaticClass().name));
    pool_ = GameObjectPool<K>(root, poolSize, [bundle, objectName, root] {
      LogInfo(Format("==== SetupPool 2 : {0}", bundle->Name));
      return bundle->Instantiate(objectName, root)->template GetComponent<K>();
    });
    poolRoot_ = root;
  }

  Ref<K> Get(Ref<SceneObject> parent = {}) {  // none before the set-up
    Ref<K> item = pool_.Get();
    if (item && parent) item->object->SetParent(parent);
    return item;
  }
  void Return(Ref<K> item) { pool_.Return(item); }

 private:
  GameObjectPool<K> pool_;
  Ref<SceneObject> poolRoot_;
};

}  // namespace slots
