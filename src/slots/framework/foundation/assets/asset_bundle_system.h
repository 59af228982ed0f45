#pragma once
#include "slots/framework/foundation/assets/asset_bundle.h"
#include "slots/framework/foundation/singletons.h"

namespace slots {

struct AssetBundleName {
  static constexpr std::string_view COMMON = "slot_common";
  static std::string Slot(int slotID) { return "slot_" + std::to_string(slotID); }
};

// How bundles are downloaded.
struct NetConfig {
  int timeout = 0;  // seconds per attempt; 0: none
  int retry = 1;    // attempts
  float interval = 0;
};

// The bundles of the slot screens, by name.
class AssetBundleSystem : public GameObjectSingleton<AssetBundleSystem> {
  COMPONENT(AssetBundleSystem, Component)
 public:
  static constexpr std::string_view DEFAULT_VARIANT = ".ludra3d";

  void Initialize(NetConfig netConfig = {});
  bool IsInitialize() const { return initialized_; }

  // None where it can't be loaded. Whoever asks for one that is being loaded waits with the others.
  Task<Ref<AssetBundle>> Load(std::string url, std::string assetBundleName,
                              std::function<void(float)> onLoadProgress = {});
  // For one that was loaded in another way.
  Ref<AssetBundle> Register(std::string_view assetBundleName, Ref<engine::AssetBundle> loaded);
  void Unload(std::string_view assetBundleName, bool unloadAllLoadedObjects);
  void UnloadAll(bool unloadAllLoadedObjects);
  bool IsLoadComplete(std::string_view name) const;
  Ref<AssetBundle> GetLoadedAssetBundle(std::string_view name) const;
  std::vector<std::string> GetAllLoadedAssetBundleNames() const;

 protected:
  void OnDestroyed() override;

 private:
  struct Loaded {
    Ref<engine::AssetBundle> original;
    std::unique_ptr<AssetBundle> bundle;
  };
  Routine Download(std::string url, std::string name, std::function<void(float)> onLoadProgress);

  bool initialized_ = false;
  NetConfig netConfig_;
  std::map<std::string, Loaded, std::less<>> loaded_;
  std::map<std::string, Completion<>, std::less<>> loading_;  // for all who wait
};

}  // namespace slots
