/*
 * Installs asset bundles on the disk, loads them from there and opens what they hold, by the
 * entries of assetInfos. Which files exist decides isInstalled, and only an installed bundle is
 * read in, so installing comes before loading. The downloads and file work are left to
 * zqAssetBundleManager; results and failures come back through events, which log until a listener
 * takes their place.
 */
#include "zqlibs/assets/bundle_loader.h"

#include "engine/core/scenes.h"
#include "engine/io/files.h"
#include "engine/text/format.h"
#include "zqlibs/debug.h"

namespace client::zq {

FIELDS(zqAssetBundleLoader, defaultPath, usePlatformPath, gameLauncherPath, installPath, assetInfos,
       cleanCacheOnQuit)

namespace {

template <class E>
void ReplaceHandlers(E& event, typename E::Function handler) {
  event.Clear();
  event.Add(std::move(handler));
}

// A handler that logs what it is told.
auto Logging(std::string_view form) {
  // Keeps a view of the text, not a copy, so the form must outlive the handler, as the literals
  // below do.
  return [form](const auto&... values) {
    zqDebug::Log("zqAssetBundleLoader>> " + Format(form, values...));
  };
}
auto LoggingBundle(std::string_view form) {
  return [form](const std::string& name, Ref<AssetBundle> bundle) {
    // The bundle can be null when nothing was loaded, and is then logged with an empty name.
    Logging(form)(name, bundle ? bundle->name : "");
  };
}

}  // namespace

void zqAssetBundleLoader::OnCreated() {
  ClearEventListener();
  CheckingInstall();
  Scenes::Current().OnLoaded.Add(this, [this](const std::string&, bool onTop) {
    // A scene that replaces the others drops all listeners, so what must go on listening has to be
    // set again; one loaded on top leaves them.
    if (!onTop) ClearEventListener();
  });
  App::Current().OnQuit.Add(this, [this] { zqAssetBundleManager::Release(cleanCacheOnQuit); });
}

// --- events -------------------------------------------------------------------------------------

void zqAssetBundleLoader::SetOnDownloadComplete(DownloadComplete::Function handler) {
  ReplaceHandlers(OnDownloadComplete, std::move(handler));
}
void zqAssetBundleLoader::SetOnFinishedLoadAssetBundle(DownloadComplete::Function handler) {
  ReplaceHandlers(OnFinishedLoadAssetBundle, std::move(handler));
}
void zqAssetBundleLoader::SetOnInstallComplete(InstallComplete::Function handler) {
  ReplaceHandlers(OnInstallComplete, std::move(handler));
}
void zqAssetBundleLoader::SetOnUnInstallComplete(Report::Function handler) {
  ReplaceHandlers(OnUnInstallComplete, std::move(handler));
}

void zqAssetBundleLoader::ClearEventListener() {
  SetOnDownloadComplete(LoggingBundle("download {0}({1}) is complete."));
  SetOnFinishedLoadAssetBundle(LoggingBundle("loading {0}({1}) is finished."));
  SetOnInstallComplete(Logging("install({0}) from {1} to {2} is  complete."));
  SetOnUnInstallComplete(Logging("uninstall from {0} is  complete."));
  ReplaceHandlers(OnDownloadFailed, Logging("download is failed because {0}"));
  ReplaceHandlers(OnFileIOFailed, Logging("file operation is failed because {0}"));
  zqDebug::Log("Event listener of zqAssetBundleLoader is reset.");
}

// The member pointer picks which event is raised, so one function serves both kinds of failure.
// `self` is tested because a report can come after the loader has gone.
zqResourceUtils::SendMessage zqAssetBundleLoader::Reporter(Report zqAssetBundleLoader::* event) {
  return [self = Ref(this), event](const std::string& reason) {
    if (self) ((*self).*event).Raise(reason);
  };
}

// --- loading ------------------------------------------------------------------------------------

int zqAssetBundleLoader::GetAssetIndex(std::string_view name) const {
  // Of equal names the first counts: with A, B, B the name B gives 1. No match gives -1.
  auto found = std::ranges::find(assetInfos, name, &zqLoadAssetInfo::name);
  return found == assetInfos.end() ? -1 : static_cast<int>(found - assetInfos.begin());
}

// Installing, checking, loading and uninstalling all take the path from here, so they agree on
// where the file lies.
std::string zqAssetBundleLoader::InstalledFile(const zqLoadAssetInfo& info) const {
  return installPath.GetPlatformPath() + "/" + info.url;
}

Routine zqAssetBundleLoader::LoadAssetBundle(int index) {
  // A copy, as the routine waits below; what has to last is written through GetAssetInfo(index)
  // afterwards.
  zqLoadAssetInfo info = lastLoadedAssetInfo = GetAssetInfo(index);
  std::string address = info.isInstalled
                            ? "file://" + InstalledFile(info)
                            : zqResourceUtils::GetEntireUrl(defaultPath, info.url, usePlatformPath);
  if (zqAssetBundleManager::GetAssetBundle(address, info.version)) {
    LogInfo("LoadAssetBundle is aleady loaded, so use it again.");
  } else {
    LogInfo("LoadAssetBundle : " + address);
    if (info.isInstalled)
      co_await zqAssetBundleManager::LoadAssetBundleFromDisk(
          address, info.version, Reporter(&zqAssetBundleLoader::OnDownloadFailed));
    else
      LogError("Assetbundle is not installed.");
  }
  bundle = zqAssetBundleManager::GetAssetBundle(address, info.version);
  // Holds the address, not a flag: UnLoadAssetBundle finds the bundle by it and the version.
  GetAssetInfo(index).isLoaded = address;
  // Raised even if the bundle is null, so handlers have to test it. The second event waits until
  // Proceed is through.
  OnDownloadComplete.Raise(info.name, bundle);
  if (info.autoProceed) co_await Proceed(info);
  OnFinishedLoadAssetBundle.Raise(info.name, bundle);
}

Routine zqAssetBundleLoader::Proceed(zqLoadAssetInfo info) {
  zqDebug::Log(info.name + " is autoproceed.");
  switch (info.assetType) {
    case zqLoadAssetInfo::AssetType::Scene: co_await Scenes::Current().Load(info.name); break;
    case zqLoadAssetInfo::AssetType::AddtiveScene:
      co_await Scenes::Current().LoadOnTop(info.name);
      break;
    case zqLoadAssetInfo::AssetType::Prefab:
      // Without a bundle nothing is made, and lastLoadedGameObject becomes null rather than
      // keeping the previous object.
      Ref<SceneObject> original = bundle ? bundle->Load<SceneObject>(info.name) : nullptr;
      lastLoadedGameObject = original ? Instantiate(original) : nullptr;
      break;
  }
}

void zqAssetBundleLoader::UnLoadAssetBundle(int index, bool allObjects) {
  const zqLoadAssetInfo& info = GetAssetInfo(index);
  zqAssetBundleManager::Unload(info.isLoaded, info.version, allObjects);
}
void zqAssetBundleLoader::UnLoadAssetBundle(std::string_view name, bool allObjects) {
  UnLoadAssetBundle(GetAssetIndex(name), allObjects);
}

// --- installing ---------------------------------------------------------------------------------

Routine zqAssetBundleLoader::InstallAssetBundle(int index) {
  zqLoadAssetInfo info = GetAssetInfo(index);
  if (info.isInstalled) {
    zqDebug::LogError(info.name + " is aleady intalled.");
    co_return;
  }
  std::string from = zqResourceUtils::GetEntireUrl(defaultPath, info.url, usePlatformPath);
  std::string to = InstalledFile(info);
  zqDebug::Log(Format("Install assetbundle from {0} to {1}", from, to));
  // Each kind of failure has its own event. The last handler puts the running call into the entry,
  // found by index each time, so no reference is held across the wait.
  co_await zqAssetBundleManager::InstallAssetBundle(
      from, to, Reporter(&zqAssetBundleLoader::OnDownloadFailed),
      Reporter(&zqAssetBundleLoader::OnFileIOFailed),
      [this, index](const std::optional<HttpCall>& call) { GetAssetInfo(index).download = call; });
  GetAssetInfo(index).isInstalled = true;
  OnInstallComplete.Raise(index, from, to);
}
Routine zqAssetBundleLoader::InstallAssetBundle(std::string_view name) {
  return InstallAssetBundle(GetAssetIndex(name));
}

void zqAssetBundleLoader::UnInstallAssetBundle(int index) {
  // A reference this time, as nothing waits here and isInstalled must change in the entry itself.
  zqLoadAssetInfo& info = GetAssetInfo(index);
  if (!info.isInstalled) return zqDebug::LogError(info.name + " is not intalled, can't uninstall.");
  std::string path = InstalledFile(info);
  zqAssetBundleManager::UnInstallAssetBundle(path, Reporter(&zqAssetBundleLoader::OnFileIOFailed));
  info.isInstalled = false;
  OnUnInstallComplete.Raise(path);
}

void zqAssetBundleLoader::CheckingInstall() {
  // The file decides, so a stored flag that no longer fits the disk is overwritten.
  for (zqLoadAssetInfo& info : assetInfos) info.isInstalled = files::Exists(InstalledFile(info));
}

float zqAssetBundleLoader::DownloadProgress() {
  // The manager's current download, whichever entry it is for; 0 when there is none.
  const std::optional<HttpCall>& download = zqAssetBundleManager::Download();
  return download ? download->Progress() : 0;
}

}  // namespace client::zq
