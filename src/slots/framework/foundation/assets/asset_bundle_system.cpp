#include "slots/framework/foundation/assets/asset_bundle_system.h"

#include "engine/io/http.h"
#include "engine/text/format.h"

namespace slots {

FIELDS(AssetBundleSystem)

void AssetBundleSystem::Initialize(NetConfig netConfig) {
  if (std::exchange(initialized_, true)) return;
  netConfig_ = netConfig;
}
void AssetBundleSystem::OnDestroyed() {
  for (auto& [name, done] : loading_) done.Cancel();
}

Task<Ref<AssetBundle>> AssetBundleSystem::Load(std::string url, std::string assetBundleName,
                                               std::function<void(float)> onLoadProgress) {
  if (Ref<AssetBundle> bundle = GetLoadedAssetBundle(assetBundleName)) co_return bundle;
  auto [waiting, isNew] = loading_.try_emplace(assetBundleName);
  Completion<> done = waiting->second;
  if (isNew) StartRoutine(Download(std::move(url), assetBundleName, std::move(onLoadProgress)));
  co_await done;
  co_return GetLoadedAssetBundle(assetBundleName);
}

Routine AssetBundleSystem::Download(std::string url, std::string name,
                                    std::function<void(float)> onLoadProgress) {
  for (int attempt = 0; attempt < netConfig_.retry; ++attempt) {
    LogInfo("[AssetBundleLoader] Load : " + url);
    HttpCall call = Http::Send({.url = url, .timeout = static_cast<double>(netConfig_.timeout)});
    for (; !call.IsDone(); co_await NextFrame())
      if (onLoadProgress) onLoadProgress(call.Progress());
    const HttpAnswer& answer = call.Answer();
    Ref<engine::AssetBundle> opened =
        answer.Ok() ? engine::AssetBundle::Open(answer.body) : nullptr;
    if (opened) {
      LogInfo("[AssetBundleLoader] Load Complete");
      Register(name, opened);
      break;
    }
    LogWarning("[AssetBundleLoader] Load Failed : network error - : " + answer.error);
    co_await Seconds(netConfig_.interval);
  }
  if (onLoadProgress) onLoadProgress(1);
  loading_.extract(name).mapped().Set();
}

Ref<AssetBundle> AssetBundleSystem::Register(std::string_view assetBundleName,
                                             Ref<engine::AssetBundle> loaded) {
  std::string name(assetBundleName);
  Loaded& entry = loaded_[name];
  entry = {loaded, std::make_unique<AssetBundle>(name, loaded)};
  return entry.bundle.get();
}

void AssetBundleSystem::Unload(std::string_view assetBundleName, bool unloadAllLoadedObjects) {
  auto found = loaded_.find(assetBundleName);
  if (found == loaded_.end()) return;
  if (found->second.original) found->second.original->Unload(unloadAllLoadedObjects);
  loaded_.erase(found);
}
void AssetBundleSystem::UnloadAll(bool unloadAllLoadedObjects) {
  for (const std::string& name : GetAllLoadedAssetBundleNames())
    Unload(name, unloadAllLoadedObjects);
}

bool AssetBundleSystem::IsLoadComplete(std::string_view name) const {
  return loaded_.contains(name);
}
Ref<AssetBundle> AssetBundleSystem::GetLoadedAssetBundle(std::string_view name) const {
  auto found = loaded_.find(name);
  return found == loaded_.end() ? Ref<AssetBundle>() : found->second.bundle.get();
}
std::vector<std::string> AssetBundleSystem::GetAllLoadedAssetBundleNames() const {
  std::vector<std::string> names;
  for (const auto& [name, loaded] : loaded_) names.push_back(name);
  return names;
}

}  // namespace slots
