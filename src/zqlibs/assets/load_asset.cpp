/*
 * Gets bundles in two ways: one component downloads a single bundle and keeps it to itself, while
 * the list components go through the shared table of zqAssetBundleManager. In the first,
 * StartDownload fills assetBundle, InstantiateAsset clones from it and UnloadResource lets it go.
 * In the lists, Load turns an entry into an address, waits for the bundle, stores it in bundle and
 * raises OnDownloadComplete.
 */
#include "zqlibs/assets/load_asset.h"

#include "engine/core/scenes.h"
#include "engine/text/format.h"
#include "zqlibs/debug.h"

namespace client::zq {

FIELDS(zqLoadAssetBundle, url, path, usePlatformPath, downloadWhenStart, resourceIsScene, sceneName)
FIELDS(zqLoadAssetList, defaultPath, usePlatformPath)
FIELDS(zqLoadAssetPrefab, prefabInfos)
FIELDS(zqLoadAssetScenes, sceneInfos)

// --- one bundle ---------------------------------------------------------------------------------

void zqLoadAssetBundle::OnStarted() {
  DownloadIsDone = false;
  // The handler added here is what sets DownloadIsDone, and UnloadResource does nothing while that
  // is false. So it has to be in place before a download starts below.
  OnDownloadComplete.Clear();
  OnDownloadComplete.Add([this](Ref<AssetBundle> loaded) {
    DownloadIsDone = true;
    zqDebug::Log(Format("download {0} is complete.", loaded->name));
  });
  if (downloadWhenStart) StartRoutine(StartDownload());
}

// Unlike zqResourceUtils::GetEntireUrl, this ignores "https://" and spells "android" in lower case.
std::string zqLoadAssetBundle::Address(RuntimePlatform platform) const {
  using enum RuntimePlatform;
  auto isWhole = [](std::string_view text) {
    return text.starts_with("file://") || text.starts_with("http://");
  };
  std::string folder = path;
  if (usePlatformPath)
    folder += platform == Android ? "/android" : platform == IPhone ? "/IPhone" : "/WebPlayer";
  if (isWhole(url)) return url;
  if (isWhole(folder)) return folder + "/" + url;
  const std::string& application = App::Current().options.contentFolder;
  if (platform == Android) return Format("jar:file://{0}!/assets/{1}", application, url);
  if (platform == IPhone || platform == Other) return {};
  return Format("file://{0}/{1}/{2}", application, folder, url);
}

void zqLoadAssetBundle::Download() {
  std::string address = Address();
  download = address.empty() ? HttpCall() : zqAssetBundleManager::BeginDownload(address);
}

Routine zqLoadAssetBundle::StartDownload() {
  Download();
  HttpAnswer answer = co_await download;
  // An answer whose bytes don't open as a bundle counts as a failure too, so the event is raised
  // only with a real bundle, whose name the handler reads unchecked.
  Ref<AssetBundle> loaded = answer.Ok() ? AssetBundle::Open(answer.body) : nullptr;
  if (!loaded) {
    zqDebug::LogError(answer.error);
    download = {};
    co_return zqDebug::LogError(Format("AssetBundle({0}) download is failed...", url));
  }
  // Set before the event, so that handlers can already use the bundle.
  assetBundle = loaded;
  OnDownloadComplete.Raise(assetBundle);
  zqDebug::LogWarning(Format("AssetBundle({0}) download is succeeded...", url));
}

Routine zqLoadAssetBundle::DownloadAndLoadScene(bool additive) {
  co_await StartDownload();
  if (assetBundle) LoadScene(additive);
}

// Goes by sceneName and doesn't look at assetBundle, so callers test that themselves, as
// DownloadAndLoadScene does.
void zqLoadAssetBundle::LoadScene(bool additive) {
  if (!resourceIsScene) return;
  if (additive)
    Scenes::Current().LoadOnTop(sceneName);
  else
    Scenes::Current().Load(sceneName);
}

void zqLoadAssetBundle::InstantiateAsset(std::string assetName) {
  if (!assetBundle)
    return zqDebug::LogError("can't instantiate asset because assetbundle is null.");
  if (resourceIsScene)
    return zqDebug::LogError("can't instantiate asset because assetbundle is scene.");
  // In a bundle with the assets "a" and "b", an empty name becomes "a". With no assets it stays
  // empty.
  if (std::vector<std::string> all = assetBundle->AssetNames(); assetName.empty() && !all.empty())
    assetName = all.front();
  Ref<SceneObject> original = assetBundle->Load<SceneObject>(assetName);
  if (!original) return zqDebug::LogError("couldnt load resource");
  // Only the clone is kept here, and it is what UnloadResource destroys.
  Instanced = Instantiate(original);
}

void zqLoadAssetBundle::UnloadResource(bool unloadAllLoadedObjects) {
  auto report = [this](std::string_view step) {
    zqDebug::LogWarning(Format("AssetBundle({0})'s Unload : {1}", url, step));
  };
  if (!DownloadIsDone) return report("is not necessary.");
  report("Start...");
  // The clone goes before the bundle it was made from.
  if (Instanced) Instanced->Destroy();
  download = {};
  if (assetBundle) assetBundle->Unload(unloadAllLoadedObjects);
  report("Done...");
}

// --- lists --------------------------------------------------------------------------------------

zqLoadAssetList::zqLoadAssetList() {
  // The bundle may be none even after a load that did not throw, hence the test before its name is
  // read.
  OnDownloadComplete.Add([](const std::string& name, Ref<AssetBundle> loaded) {
    zqDebug::Log(Format("download {0}({1}) is complete.", name, loaded ? loaded->name : ""));
  });
  OnDownloadFailed.Add([](const std::string& reason) { zqDebug::Log(reason); });
}

// Of entries with the same name, the first counts. The -1 for an unknown name turns into a huge
// unsigned index in at(), which then throws std::out_of_range.
int zqLoadAssetList::IndexOf(const std::vector<zqLoadAssetInfo>& infos, std::string_view name) {
  auto found = std::ranges::find(infos, name, &zqLoadAssetInfo::name);
  return found == infos.end() ? -1 : static_cast<int>(found - infos.begin());
}

bool zqLoadAssetList::DownloadIsDone() {
  const std::optional<HttpCall>& download = zqAssetBundleManager::Download();
  return download && download->IsDone();
}

// Takes the address as it stands, without defaultPath, and raises no event. A failure reaches the
// awaiting routine as an exception.
Routine zqLoadAssetList::DownloadBundle(std::string url, int version) {
  co_await zqAssetBundleManager::LoadAssetBundleFromCacheOrDownload(url, version);
  bundle = zqAssetBundleManager::GetAssetBundle(url, version);
}

// The entry is taken by value, because a reference into the list could dangle if the list changed
// during the wait.
Routine zqLoadAssetList::Load(zqLoadAssetInfo info) {
  std::string address = zqResourceUtils::GetEntireUrl(defaultPath, info.url, usePlatformPath);
  if (!zqAssetBundleManager::GetAssetBundle(address, info.version))
    co_await zqAssetBundleManager::LoadAssetBundleFromCacheOrDownload(
        address, info.version, [self = Ref(this)](const std::string& reason) {
          // The component may be gone by the time a download fails, hence the test.
          if (self) self->OnDownloadFailed.Raise(reason);
        });
  // A failed download throws out of the wait above, so OnDownloadComplete is not raised after
  // OnDownloadFailed for the same load.
  bundle = zqAssetBundleManager::GetAssetBundle(address, info.version);
  OnDownloadComplete.Raise(info.name, bundle);
}

Routine zqLoadAssetScenes::LoadScene(int index) {
  zqLoadAssetInfo info = sceneInfos.at(index);
  co_await Load(info);
  // Not reached when Load throws, so a failed download leaves the present scene open.
  Scenes::Current().Load(info.name);
}

}  // namespace client::zq
