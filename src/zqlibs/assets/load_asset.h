#pragma once
// Components that load bundles without the list and the install folder of zqAssetBundleLoader.
#include "zqlibs/assets/bundle_loader.h"

namespace client::zq {

// Fetches one bundle of its own, past the shared cache.
class zqLoadAssetBundle : public Component {
  COMPONENT(zqLoadAssetBundle, Component)
 public:
  std::string url = "packed_resource.ludra3d";
  std::string path = "AssetBundles";
  bool usePlatformPath = false;
  bool downloadWhenStart = false;
  bool resourceIsScene = false;
  std::string sceneName;

  Ref<SceneObject> Instanced;
  bool DownloadIsDone = false;
  Event<Ref<AssetBundle>> OnDownloadComplete;  // its start replaces all handlers

  Ref<AssetBundle> DownloadBundle() const { return assetBundle; }
  float DownloadProgress() const { return download ? download.Progress() : 0; }
  std::string Address(RuntimePlatform platform = kPlatform) const;  // empty: it has none there

  void Download();
  Routine StartDownload();
  Routine DownloadAndLoadScene(bool additive);
  void LoadScene(bool additive);  // like every scene, it is there in the next frame
  void LoadSceneAsync(bool additive) { LoadScene(additive); }
  void InstantiateAsset(std::string assetName);  // empty: the bundle's first
  void UnloadResource(bool unloadAllLoadedObjects = true);

 protected:
  void OnStarted() override;

 private:
  HttpCall download;
  Ref<AssetBundle> assetBundle;
};

// Loads the entries of a list through the shared cache. One that the list lacks throws
// std::out_of_range.
class zqLoadAssetList : public Component {
  COMPONENT(zqLoadAssetList, Component)
 public:
  zqLoadAssetList();

  std::string defaultPath = "AssetBundles";
  bool usePlatformPath = false;
  Ref<AssetBundle> bundle;  // of the last load
  zqAssetBundleLoader::DownloadComplete OnDownloadComplete;
  zqAssetBundleLoader::Report OnDownloadFailed;

  Routine DownloadBundle(std::string url, int version);
  static float DownloadProgress() { return zqAssetBundleLoader::DownloadProgress(); }
  static bool DownloadIsDone();

 protected:
  static int IndexOf(const std::vector<zqLoadAssetInfo>& infos, std::string_view name);
  Routine Load(zqLoadAssetInfo info);
};

class zqLoadAssetPrefab : public zqLoadAssetList {
  COMPONENT(zqLoadAssetPrefab, zqLoadAssetList)
 public:
  std::vector<zqLoadAssetInfo> prefabInfos;

  int GetPrefabIndex(std::string_view name) const { return IndexOf(prefabInfos, name); }
  Routine LoadPrefab(int index) { return Load(prefabInfos.at(index)); }
  Routine LoadPrefab(std::string_view name) { return LoadPrefab(GetPrefabIndex(name)); }
};

// Also opens the scene that is named after the entry, in place of all others.
class zqLoadAssetScenes : public zqLoadAssetList {
  COMPONENT(zqLoadAssetScenes, zqLoadAssetList)
 public:
  std::vector<zqLoadAssetInfo> sceneInfos;

  int GetSceneIndex(std::string_view name) const { return IndexOf(sceneInfos, name); }
  Routine LoadScene(int index);
  Routine LoadScene(std::string_view name) { return LoadScene(GetSceneIndex(name)); }
};

}  // namespace client::zq
