/*
 * Loads resources by path and keeps what was found, so that later requests get the same object.
 * The synchronous and the asynchronous way share resourcesCache, whose key is the path alone.
 */
#include "app/assets/resources.h"

namespace client {

FIELDS(ResourceMgr)

Ref<Object> ResourceMgr::GetAsset(std::string_view path, Loader load) {
  if (auto cached = resourcesCache.find(path); cached != resourcesCache.end())
    return cached->second;
  Ref<Object> loaded = load(path);
  // A failed load is not remembered, so the next request tries again.
  if (loaded) resourcesCache.emplace(path, loaded);
  return loaded;
}

namespace {
// Takes the path off the list however the loading ends.
struct PathInProgress {
  std::vector<std::string>& paths;
  const std::string& path;
  PathInProgress(std::vector<std::string>& paths, const std::string& path)
      : paths(paths), path(path) {
    paths.push_back(path);
  }
  ~PathInProgress() { std::erase(paths, path); }
};
}  // namespace

Task<Ref<Object>> ResourceMgr::GetAssetAsync(std::string path, Loader load) {
  // Waits for another request that is loading the same path, then looks in the cache for its
  // result. If that one found nothing, this request loads for itself.
  co_await While([&] { return std::ranges::count(asyncLoadResources, path) > 0; });
  if (auto cached = resourcesCache.find(path); cached != resourcesCache.end())
    co_return cached->second;
  // No co_await may come between the wait and this line, or two requests could load the same path
  // at once.
  PathInProgress inProgress(asyncLoadResources, path);
  Ref<Object> loaded = co_await AssetLoad<Object>::Start([path, load] { return load(path); });
  if (loaded) resourcesCache.emplace(path, loaded);
  co_return loaded;
}

Ref<SceneObject> ResourceMgr::InstantiateFromResources(std::string_view path,
                                                       Ref<SceneObject> parent) {
  Ref<SceneObject> original = GetAssetFromResources<SceneObject>(path);
  if (!original) return {};
  Ref<SceneObject> made = Instantiate(original, parent);
  // The stem drops folders and an extension: "UI/Shop.v2" gives "Shop".
  made->name = std::filesystem::path(path).stem().string();
  return made;
}

void ResourceMgr::ClearCaches() { resourcesCache.clear(); }

}  // namespace client
