#pragma once
// One bundle in a step of the asset-bundle service, and what is kept of a loaded one.
#include <string>

#include "engine/assets.h"
#include "engine/http.h"

namespace client {

struct BundleConfig;

struct LoadedAssetBundle {
  Ref<AssetBundle> Bundle;  // none where the file was missing or broken
  Ref<Asset> Manifest;

  LoadedAssetBundle(Ref<AssetBundle> bundle, bool loadManifest);
  void UnLoadAssetBundle();  // with all that was loaded from it
};

class AssetBundleLoader {
 public:
  AssetBundleLoader(std::string url, std::string name);

  bool IsPaused = false;  // the application paused: the next failure does not count
  bool IsDone = false;
  bool IsLoadManifest = false;
  uint64_t LoadedBytes = 0;
  std::string Error;
  std::shared_ptr<LoadedAssetBundle> LoadedBundle;
  std::string AssetBundleName;
  std::string AssetBundleUrl;
  std::string AssetFullUrl;
  std::string LocalAssetPath;
  HttpCall Downloader;
  int MaxDownloadRetryCount = 3;
  int DownloadRetryCount = 0;
  Event<AssetBundleLoader&, float> LoadProgress;

  uint64_t DownloadedBytes() const;
  void ResetDownloader();
  // Run by their starter, who keeps the loader.
  Routine DownloadAssetBundle(bool IsUseManifest = false);
  Routine CorDownloadAssetBundle();
  Routine LoadLocalAssetBundle();
};

// Downloads one file with three attempts, on a component.
class LudraDownloader {
 public:
  LudraDownloader(std::string url, std::string fileName, Ref<Component> behaviour);

  Ref<Component> TargeBehaviour;
  HttpCall WebRequest;
  bool IsDone = false;  // also after the last failure: Message tells
  bool IsProcessing = false;
  int RetryCount = 3;
  std::string Message;
  std::string FileName, RemoteUrl, FullUrl;
  float RetryTime = 3;

  void Download();
  Routine CorDownloadFile();
  float DownloadPercent() const;
  uint64_t LoadedBytes() const;
  uint64_t TotalBytes() const;
  void Dispose();
};

// Brings the bundles up to date before the lobby is entered.
class AssetBundleInitializer {
 public:
  static Event<>& OnInitialize();

  int DownloadRetryTime = 3;
  std::string buildConfigData;  // the configuration file as it came

  Routine Initialize();
  Routine CorDownloadConfigFile();
  void FilterAssetBundles(BundleConfig& config) const;  // drops those of other languages
  void FilterPreloadBundles(BundleConfig& config) const;
  static std::vector<std::string> GetDownloadList(const BundleConfig& local,
                                                  const BundleConfig& remote);
  void SaveBuildConfigFile();
};

}  // namespace client
