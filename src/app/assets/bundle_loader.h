#pragma once
// One bundle in a step of the asset-bundle service, and what is kept of a loaded one.

#include "engine/content/assets.h"
#include "engine/io/http.h"

namespace client {

bool IsNetworkReachable();
// Seconds between two attempts at a download, which a moment without a network outlasts. Attempts
// that fail without a network don't count.
inline constexpr double kDownloadPause = 3;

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
  uint64_t StatedBytes = 0;  // by the configuration
  std::string Error;
  std::shared_ptr<LoadedAssetBundle> LoadedBundle;
  std::string AssetBundleName;
  std::string AssetBundleUrl;
  std::string AssetFullUrl;
  std::string LocalAssetPath;
  HttpCall Downloader;  // of the current attempt
  int MaxDownloadRetryCount = 3;
  int DownloadRetryCount = 0;
  double RetryTime = 0;  // real time of the next attempt; 0: one is under way
  AssetLoad<AssetBundle> AssetBundleRequest;
  Event<AssetBundleLoader&, float> LoadProgress;

  uint64_t DownloadedBytes() const;
  void ResetDownloader();
  void Send();
  // Puts what the finished request has brought to its place, if it is the bundle that was stated.
  // False leaves the reason in Error.
  bool Save(bool* diskFull = nullptr);
  // The caller runs these routines, and must keep the loader alive meanwhile.
  Routine DownloadAssetBundle(bool IsUseManifest = false);
  Routine CorDownloadAssetBundle();
  Routine LoadLocalAssetBundle();
};

// Downloads one file with three attempts, on a component.
class LudraDownloader {
 public:
  LudraDownloader(std::string url, std::string fileName, Ref<Component> behaviour);
  ~LudraDownloader() { running_.Stop(); }
  LudraDownloader(const LudraDownloader&) = delete;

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
  const HttpAnswer* Handler()
      const;  // what the current request has received; null until it is done
  float DownloadPercent() const;
  uint64_t LoadedBytes() const;
  uint64_t TotalBytes() const;
  void Dispose();

 private:
  RoutineHandle running_;
};

}  // namespace client
