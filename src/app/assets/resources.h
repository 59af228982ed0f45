#pragma once
// What is built into the application, by path.

#include "engine/content/assets.h"

namespace client {

class ResourceMgr : public Component {
  COMPONENT(ResourceMgr, Component)
 public:
  // T is a kind of asset, SceneObject for a template, or a component of one. None where nothing of
  // that type is there.
  template <class T>
  Ref<T> GetAssetFromResources(std::string_view path) {
    return Cast<T>(GetAsset(path, Load<T>));
  }
  template <class T>
  Task<Ref<T>> GetAssetFromResourcesAsync(std::string path) {
    co_return Cast<T>(co_await GetAssetAsync(std::move(path), Load<T>));
  }
  // Named after the last part of the path.
  Ref<SceneObject> InstantiateFromResources(std::string_view path, Ref<SceneObject> parent = {});
  template <class T>
  Ref<T> InstantiateFromResources(std::string_view path, Ref<SceneObject> parent = {}) {
    Ref<SceneObject> made = InstantiateFromResources(path, parent);
    return made ? made->GetComponent<T>() : Ref<T>();
  }
  void ClearCaches();

 private:
  using Loader = Ref<Object> (*)(std::string_view path);
  template <class T>
  static Ref<Object> Load(std::string_view path) {
    return engine::Resources::Load<T>(path);
  }
  template <class T>
  static Ref<T> Cast(Ref<Object> found) {
    return dynamic_cast<T*>(found.Get());
  }
  Ref<Object> GetAsset(std::string_view path, Loader load);
  Task<Ref<Object>> GetAssetAsync(std::string path, Loader load);

  std::vector<std::string> asyncLoadResources;  // whose loading is under way
  std::map<std::string, Ref<Object>, std::less<>> resourcesCache;
};

}  // namespace client
