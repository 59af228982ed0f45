#pragma once
// Assets of the downloaded bundles. What is missing is none, never an error.
//
//   image->sprite = Managers::AssetBundle().GetSprite("VPX_Item_S", "Item_S_3");
//   Ref<SceneObject> row = Managers::AssetBundle().InstantiateFromBundle("Item_Row", content);

#include "app/assets/bundle_config.h"
#include "app/base/held.h"
#include "app/base/multi_key_dictionary.h"
#include "engine/content/assets.h"

namespace client {

class AssetBundleLoader;
struct LoadedAssetBundle;

class AssetBundleManager : public Component {
  COMPONENT(AssetBundleManager, Component)
 public:
  static constexpr std::string_view BundleConfigFileName = "BundleConfig.json";

  Event<> OnDownloading;
  Event<> OnLoadStart;
  Event<> OnLoading;
  Event<float> OnProgressPercent;  // of the running step, 0 to 1
  Event<const BundleConfig&> OnUpdateBundleVersion;
  Event<> OnError_RetryCountExceeded;
  Event<> OnError_LackOfCapacity;
  bool IsInitiliazed = false;
  std::string DownloadRootUrl;
  std::vector<std::shared_ptr<AssetBundleLoader>> Downloaders;
  Held<BundleConfig> Config;
  std::vector<std::string> DownloadList;
  std::vector<std::string> PreloadList;

  // --- the start-up sequence
  void SetConfig(BundleConfig config);
  void SetDownloadList(std::vector<std::string> names);
  uint64_t GetBundleSize(std::string_view bundleName) const;
  uint64_t GetBundleSize(const std::vector<std::string>& bundleNames) const;
  Routine DownloadAndLoadAssetBundles();
  Routine DownloadAssetBundle();
  Routine LoadAssetBundle();

  // --- assets. T is a kind of asset, SceneObject for a template, or a component of one.
  Ref<AssetBundle> GetAssetBundle(std::string_view bundleName) const;
  template <class T>
  Ref<T> GetAssetFromBundle(std::string_view bundleName, std::string_view assetName) {
    return Cast<T>(GetAsset(bundleName, assetName, Load<T>));
  }
  template <class T>
  Task<Ref<T>> GetAssetFromBundleAsync(std::string bundleName, std::string assetName) {
    co_return Cast<T>(co_await GetAssetAsync(std::move(bundleName), std::move(assetName), Load<T>));
  }
  // Their bundles are looked up in the binding table.
  Task<Ref<AudioClip>> GetSoundFromBundleAsync(std::string assetName);
  Ref<SceneObject> GetPrefabFromBundle(std::string_view assetName);
  Task<Ref<SceneObject>> GetPrefabFromBundleAsync(std::string assetName);
  // Named after the asset.
  Ref<SceneObject> InstantiateFromBundle(std::string_view assetName, Ref<SceneObject> parent = {});
  template <class T>
  Ref<T> InstantiateFromBundle(std::string_view assetName, Ref<SceneObject> parent = {}) {
    Ref<SceneObject> made = InstantiateFromBundle(assetName, parent);
    return made ? made->GetComponent<T>() : Ref<T>();
  }
  Ref<Sprite> GetSprite(std::string_view atlasName, std::string_view spriteName);
  // {0} of the names is the code; English where there is none.
  Ref<Sprite> GetLocalizedSprite(std::string_view atlasNameFormat,
                                 std::string_view spriteNameFormat, std::string_view languageCode,
                                 std::string_view countryCode);
  Ref<SpriteAtlas> RequestLateBindingAtlas(std::string_view atlasName);

  void Clear();        // unloads the bundles; what was taken from them stays
  void ClearCaches();  // forgets what was taken from them

  // Checks a bundle's file, also against its configuration where there is one. Returns the fault,
  // or an empty text.
  std::string CheckBundle(std::string_view bundleName, std::string_view bytes) const;
  static std::string CheckBundle(const BundleInfo* info, std::string_view bytes);
  // Whether the file is there and whole: a device that lost its power may have cut it off, or left
  // it with its size and nothing but zeros.
  static bool IsSaved(const BundleInfo& info, const std::string& path);

 protected:
  void OnCreated() override;

 private:
  const BundleInfo* FindInfo(std::string_view bundleName) const;
  std::vector<std::shared_ptr<AssetBundleLoader>> MakeLoaders(const std::vector<std::string>& names,
                                                              bool ignoreCase) const;
  using Loader = Ref<Object> (*)(const AssetBundle&, std::string_view assetName);
  template <class T>
  static Ref<Object> Load(const AssetBundle& bundle, std::string_view assetName) {
    return bundle.Load<T>(assetName);
  }
  template <class T>
  static Ref<T> Cast(Ref<Object> found) {
    return dynamic_cast<T*>(found.Get());
  }
  void GiveUpDownloads(const Event<>& reason);
  const Ref<Object>* FindCached(std::string_view bundleName, std::string_view assetName) const;
  Ref<Object> GetAsset(std::string_view bundleName, std::string_view assetName, Loader load);
  Task<Ref<Object>> GetAssetAsync(std::string bundleName, std::string assetName, Loader load);

  // By their names in lower case.
  std::map<std::string, std::shared_ptr<LoadedAssetBundle>, std::less<>> DicLoadedAssetBundles;
  MultiKeyDictionary<std::string, std::string, Ref<Object>> DicLoadedAssets;
};

}  // namespace client
