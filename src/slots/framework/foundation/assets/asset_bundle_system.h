#pragma once
#include "slots/framework/foundation/assets/asset_bundle_loader.h"
#include "slots/framework/foundation/singletons.h"

namespace slots {

struct AssetBundleName {
  static constexpr std::string_view COMMON = "slot_common";
  static std::string Slot(std::string_view slotID) { return "slot_" + std::string(slotID); }
  static std::string Slot(int slotID) { return Slot(std::to_string(slotID)); }
  static std::string ReadPlatformName();  // the folder of this platform's bundles
};

struct StreamingAssetBundleInfo {
  RECORD(StreamingAssetBundleInfo)
  std::string fullName;  // "slot_1001.ludra3d"
  std::string name;      // "slot_1001"
  std::string variant;   // "ludra3d"
  std::string header;    // "slot"
  bool isStreamingAsset = false;

  void UpdateValue(std::string newFullName, bool isStreaming);
  std::string ToString() const;
};

// Lists the bundles that are shipped inside the application.
class StreamingAssetBundles : public Asset {
  ASSET(StreamingAssetBundles, Asset)
 public:
  std::vector<StreamingAssetBundleInfo> infos;

  bool IsStreamingAsset(std::string_view fullName) const;
  bool IsStreamingAssetByName(std::string_view bundleName) const;
  void SetStreamingAsset(std::string_view fullName, bool value);  // adds no entry
};

// The bundle files of a build, with their hashes.
class AssetBundleManifest : public Asset {
  ASSET(AssetBundleManifest, Asset)
 public:
  struct File {
    RECORD(File)
    std::string name;
    BundleHash hash;
  };
  std::vector<File> files;
};

// Loads the bundles of the slot screens and keeps them by name.
class AssetBundleSystem : public GameObjectSingleton<AssetBundleSystem> {
  COMPONENT(AssetBundleSystem, Component)
 public:
  // What identifies a cached copy. With None nothing is cached.
  enum class VersionManagementType { None, Hash, Version };
  using OnLoadComplete = std::function<void(bool isSuccess, Ref<AssetBundle> bundle)>;
  using OnLoadProgress = std::function<void(float)>;
  static constexpr std::string_view DEFAULT_VARIANT = ".ludra3d";

  Event<const std::string&, bool> OnStart;      // the URL, and whether it is a shipped bundle
  Event<const std::string&> OnSuccess, OnFail;  // the URL
  Event<> OnDisplayVersionChanged;
  bool DevelopMode = false;  // ignores the remote manifest
  std::string RemoteManifestName, BundleVersion, DirectoryName;

  // Only the first call counts. DevelopMode is switched off, whatever is passed.
  void Initialize(
      bool developMode = false, std::string platformName = {},
      Ref<StreamingAssetBundles> streamingAssetBundles = {}, NetConfig netConfig = {},
      VersionManagementType streamingAssetVersionManagementType = VersionManagementType::Hash);
  bool IsInitialize() const { return initOnce_; }
  // Throws std::invalid_argument for an empty bundle version.
  void SetupRemoteManifest(const std::string& url, std::string directoryName,
                           const std::string& directoryDisplayName, std::string bundleVersion,
                           std::function<void(bool)> onLoadManifest);
  const std::string& DisplayVersion() const { return displayVersion_; }
  void SetDisplayVersion(const std::string& displayVersion);

  // A loaded bundle is reported at once; a request for one that is being loaded shares that load.
  // Shipped bundles and those of the manifest have their own version management. With Hash, `url`
  // is the base for MakeUrl.
  void Load(AssetBundleLoadType loadType, const std::string& url,
            const std::string& assetBundleName, OnLoadComplete onLoadComplete,
            OnLoadProgress onLoadProgress = {},
            VersionManagementType versionManagementType = VersionManagementType::None);
  // A plain load for routines: none where it fails. Cancelled when the service is released.
  Task<Ref<AssetBundle>> Load(std::string url, std::string assetBundleName,
                              OnLoadProgress onLoadProgress = {});
  // Takes in a bundle that was loaded in another way.
  Ref<AssetBundle> Register(std::string_view assetBundleName, Ref<engine::AssetBundle> loaded);
  void Unload(std::string_view assetBundleName, bool unloadAllLoadedObjects);
  void UnloadAll(bool unloadAllLoadedObjects);

  bool IsLoadComplete(std::string_view name) const;
  Ref<AssetBundle> GetLoadedAssetBundle(std::string_view name) const;
  Ref<engine::AssetBundle> GetLoadedOriginalAssetBundle(std::string_view name) const;
  std::vector<std::string> GetAllLoadedAssetBundleNames() const;
  bool IsStreamingAsset(std::string_view name) const;
  bool IsRemoteAsset(std::string_view name) const;
  std::string MakeUrl(std::string_view baseUrl, std::string_view name) const;
  BundleHash GetHash(std::string_view name) const;          // warns where it knows none
  static std::string StripHash(std::string_view fileName);  // the name of the file's bundle

 private:
  struct AssetBundleInfo {
    Ref<engine::AssetBundle> originalAssetBundle;
    std::unique_ptr<AssetBundle> assetBundle;
  };
  struct Loading {
    std::unique_ptr<AssetBundleLoader> loader;
    std::vector<OnLoadComplete> waiting;
  };
  template <class T>
  using ByName = std::map<std::string, T, std::less<>>;

  std::unique_ptr<AssetBundleLoader> MakeLoader(AssetBundleLoadType loadType,
                                                const std::string& url, const std::string& name,
                                                VersionManagementType versioning);
  void OnLoaderComplete(const AssetBundleLoader::Data& data);
  Ref<AssetBundle> Register(const AssetBundleLoader::Data& data);
  bool ReadManifest(const AssetBundle& bundle);

  bool initOnce_ = false;
  std::string platformName_, displayVersion_;
  Ref<StreamingAssetBundles> streamingAssetBundles_;
  VersionManagementType streamingVersioning_ = VersionManagementType::Hash;
  bool hasRemoteManifest_ = false;
  ByName<AssetBundleManifest::File> remoteFiles_;
  ByName<AssetBundleInfo> loaded_;
  ByName<Loading> loading_;
};
ENUM_NAMES(AssetBundleSystem::VersionManagementType, None, Hash, Version)

}  // namespace slots
