#pragma once
// Loads a bundle once for each address and version, and installs bundle files. A failure is told to
// the callback, if there is one, and then thrown.
#include "engine/content/assets.h"
#include "engine/io/http.h"
#include "zqlibs/assets/paths.h"

namespace client::zq {

// A loader's record of a bundle.
struct zqLoadAssetInfo {
  RECORD(zqLoadAssetInfo)
  enum class AssetType { Scene, AddtiveScene, Prefab };

  std::string name;  // also of the scene or template in it
  std::string url;   // of its file
  int version = 1;
  AssetType assetType = AssetType::Scene;
  bool autoProceed = true;  // its scene is opened, or its template cloned, after loading
  bool isInstalled = false;
  std::string isLoaded;              // the address it was last loaded from
  std::optional<HttpCall> download;  // while it is being installed
};
ENUM_NAMES(zqLoadAssetInfo::AssetType, Scene, AddtiveScene, Prefab)

namespace zqAssetBundleManager {

using zqResourceUtils::SendMessage;
// Is given a download when it begins, and none when it has ended.
using Watcher = std::function<void(const std::optional<HttpCall>&)>;

HttpCall BeginDownload(std::string url);    // past the cache
const std::optional<HttpCall>& Download();  // the one that runs
Ref<AssetBundle> GetAssetBundle(std::string_view url, int version);
// The first keeps a copy of the file for later runs.
Routine LoadAssetBundleFromCacheOrDownload(std::string url, int version,
                                           SendMessage downloadException = {});
Routine LoadAssetBundleFromDisk(std::string url, int version, SendMessage downloadException = {});
Routine InstallAssetBundle(std::string url, std::string installPath,
                           SendMessage downloadException = {}, SendMessage ioException = {},
                           Watcher watcher = {});
void UnInstallAssetBundle(const std::string& installPath, const SendMessage& ioException = {});

// With allObjects, what was taken from a bundle is destroyed with it.
void Unload(std::string_view url, int version, bool allObjects);
void UnloadAll(bool allObjects);
bool CleanCache();
void Release(bool cleanCache);

}  // namespace zqAssetBundleManager
}  // namespace client::zq
