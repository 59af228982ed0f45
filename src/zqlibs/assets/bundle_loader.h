#pragma once
#include "zqlibs/assets/bundle_manager.h"

namespace client::zq {

// Loads, installs and unloads the bundles of its list, by position or by name. One that the list
// lacks throws std::out_of_range.
class zqAssetBundleLoader : public Component {
  COMPONENT(zqAssetBundleLoader, Component)
 public:
  using DownloadComplete = Event<const std::string&, Ref<AssetBundle>>;  // the bundle may be none
  using InstallComplete = Event<int, const std::string&, const std::string&>;  // index, from, to
  using Report = Event<const std::string&>;

  std::string defaultPath = "AssetBundles";  // of those that are not installed
  bool usePlatformPath = false;
  std::string gameLauncherPath;
  zqPlatformPath installPath;
  std::vector<zqLoadAssetInfo> assetInfos;
  bool cleanCacheOnQuit = false;

  // Of the last load.
  zqLoadAssetInfo lastLoadedAssetInfo;
  Ref<AssetBundle> bundle;
  Ref<SceneObject> lastLoadedGameObject;

  // Each only logs at first, and again after every change of scene.
  DownloadComplete OnDownloadComplete;
  DownloadComplete OnFinishedLoadAssetBundle;  // its scene or object is there too
  InstallComplete OnInstallComplete;
  Report OnUnInstallComplete, OnDownloadFailed, OnFileIOFailed;

  // In place of all handlers.
  void SetOnDownloadComplete(DownloadComplete::Function handler);
  void SetOnFinishedLoadAssetBundle(DownloadComplete::Function handler);
  void SetOnInstallComplete(InstallComplete::Function handler);
  void SetOnUnInstallComplete(Report::Function handler);
  void ClearEventListener();

  int GetAssetIndex(std::string_view name) const;  // -1: none
  zqLoadAssetInfo& GetAssetInfo(int index) { return assetInfos.at(index); }
  zqLoadAssetInfo& GetAssetInfo(std::string_view name) { return GetAssetInfo(GetAssetIndex(name)); }

  Routine LoadAssetBundle(int index);
  Routine LoadAssetBundle(std::string_view name) { return LoadAssetBundle(GetAssetIndex(name)); }
  void UnLoadAssetBundle(int index, bool allObjects);
  void UnLoadAssetBundle(std::string_view name, bool allObjects);
  Routine InstallAssetBundle(int index);
  Routine InstallAssetBundle(std::string_view name);
  void UnInstallAssetBundle(int index);
  void UnInstallAssetBundle(std::string_view name) { UnInstallAssetBundle(GetAssetIndex(name)); }
  void CheckingInstall();  // by which files there are

  static bool IsDownloading() { return zqAssetBundleManager::Download().has_value(); }
  static bool DownloadIsDone() { return !IsDownloading(); }
  static float DownloadProgress();

 protected:
  void OnCreated() override;

 private:
  std::string InstalledFile(const zqLoadAssetInfo& info) const;
  Routine Proceed(zqLoadAssetInfo info);
  zqResourceUtils::SendMessage Reporter(Report zqAssetBundleLoader::* event);
};

}  // namespace client::zq
