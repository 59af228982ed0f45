#pragma once
#include "slots/framework/foundation/assets/asset_bundle.h"

namespace slots {

// DownloadOnly fills the cache and notes the asset names, but keeps nothing loaded.
enum class AssetBundleLoadType { Load, DownloadOnly };
ENUM_NAMES(AssetBundleLoadType, Load, DownloadOnly)

// How bundles are downloaded.
struct NetConfig {
  int timeout = 0;     // seconds per attempt; 0: no limit
  int retry = 1;       // attempts in all
  float interval = 0;  // seconds after a failed attempt
};

// Downloads one bundle, with retries. With a hash or a version it goes through a cache on the
// device. The load ends with the loader or its owner; onComplete may destroy the loader.
class AssetBundleLoader {
 public:
  struct Data {
    bool isSuccess = false;
    AssetBundleLoadType loadType = AssetBundleLoadType::Load;
    std::string assetBundleName, url;
    BundleHash hash;
    int version = -1;
    std::vector<std::string> assetNames;
    bool enableVersionManagement = false;
    Ref<engine::AssetBundle> assetBundle;

    bool IsValidHash() const { return enableVersionManagement && !hash.empty(); }
    bool IsValidVersion() const { return enableVersionManagement && version >= 0; }
  };
  using Callback = std::function<void(const Data&)>;

  static slots::NetConfig& NetConfig() { return RunState<slots::NetConfig>(); }  // of all loaders

  AssetBundleLoader(AssetBundleLoadType loadType, Ref<Component> owner, std::string url,
                    std::string name);
  AssetBundleLoader(AssetBundleLoadType loadType, Ref<Component> owner, std::string url,
                    std::string name, BundleHash hash);
  AssetBundleLoader(AssetBundleLoadType loadType, Ref<Component> owner, std::string url,
                    std::string name, int version);
  AssetBundleLoader(const AssetBundleLoader&) = delete;
  ~AssetBundleLoader() { loading_.Stop(); }

  AssetBundleLoader& Load();  // completes in a later frame
  AssetBundleLoader& Abort();
  AssetBundleLoader& OnStart(Callback onStart);  // with each attempt
  AssetBundleLoader& OnProgress(std::function<void(float)> onLoadProgress);
  AssetBundleLoader& OnComplete(Callback onLoadComplete);

 private:
  Routine Run();
  Task<Ref<engine::AssetBundle>> Attempt();
  std::string CachePath() const;  // empty without version management

  Ref<Component> owner_;
  Data data_;
  Callback onStart_, onLoadComplete_;
  std::function<void(float)> onLoadProgress_;
  RoutineHandle loading_;
  bool isAbort_ = false;
};

}  // namespace slots
