/*
 * Keeps the opened bundles of a run in one table keyed by address and version, and downloads,
 * installs and deletes their files. Both loading routines go through Load, which fills the table
 * but returns nothing, so a caller awaits it and then takes the bundle with GetAssetBundle. Loads
 * and installs share Fetch, which publishes the running call for Download to show. Installing only
 * writes a file and leaves the table alone.
 */
#include "zqlibs/assets/bundle_manager.h"

#include "engine/io/crypto.h"
#include "engine/io/files.h"
#include "engine/text/format.h"
#include "engine/text/text.h"

namespace client::zq {

FIELDS(zqLoadAssetInfo, name, url, version, assetType, autoProceed, isInstalled)

namespace zqAssetBundleManager {
namespace {

using Key = std::pair<std::string, int>;  // address and version

struct State {
  // The value may be none, for bytes that did not open. Such a key still counts as loaded until it
  // is unloaded.
  std::map<Key, Ref<AssetBundle>> bundles;
  std::optional<HttpCall> download;
};
State& Current() { return RunState<State>(); }

std::string BundleCacheFolder() { return files::DataFolder() + "/Cache" + "/zqAssetBundles"; }

[[noreturn]] void Fail(const SendMessage& callback, const std::string& reason) {
  if (callback) callback(reason);
  throw std::runtime_error(reason);
}

Task<std::string> Fetch(std::string url, SendMessage downloadException, Watcher watcher = {}) {
  HttpCall call = BeginDownload(url);
  Current().download = call;
  if (watcher) watcher(call);
  HttpAnswer answer = co_await call;
  // Cleared before the answer is judged, because Fail throws and a failed download would otherwise
  // still be shown as running.
  Current().download.reset();
  if (watcher) watcher(std::nullopt);
  if (!answer.Ok()) Fail(downloadException, "WWW download:" + answer.error);
  co_return std::move(answer.body);
}

Routine Load(Key key, bool useCache, SendMessage downloadException) {
  // A held bundle still costs a frame, so a caller's routine goes on later in this case too.
  if (Current().bundles.contains(key)) {
    co_await NextFrame();
    co_return;
  }
  // An address contains slashes, so its hash names the file. Version 2 ends in "_2" and lies
  // beside version 1 instead of replacing it.
  std::string cached =
      Format("{0}/{1}_{2}", BundleCacheFolder(), crypto::Hex(crypto::Md5(key.first)), key.second);
  const std::optional<std::string> kept = useCache ? files::Read(cached) : std::nullopt;
  std::string bytes = kept.value_or("");
  if (!kept) bytes = co_await Fetch(key.first, downloadException);
  co_await NextFrame();
  // Of two loads side by side, the first to end counts.
  if (Current().bundles.contains(key)) co_return;
  const Ref<AssetBundle> bundle = Current().bundles[key] = AssetBundle::Open(bytes);
  // Don't cache bytes that are not a bundle, or later runs would never download it again.
  if (kept && !bundle) files::Delete(cached);
  if (!kept && bundle && useCache) Try("bundle cache", [&] { files::Write(cached, bytes); });
}

}  // namespace

// The assets of the application's archive are the files of the folder "assets" of its content.
HttpCall BeginDownload(std::string url) {
  if (constexpr std::string_view kArchive = "jar:"; url.starts_with(kArchive))
    url = text::Replace(url.substr(kArchive.size()), "!/assets/", "/assets/");
  return Http::Send({.url = std::move(url), .maxBytes = Http::kMaxBundleBytes});
}

const std::optional<HttpCall>& Download() { return Current().download; }

Ref<AssetBundle> GetAssetBundle(std::string_view url, int version) {
  auto found = Current().bundles.find({std::string(url), version});
  return found == Current().bundles.end() ? nullptr : found->second;
}

Routine LoadAssetBundleFromCacheOrDownload(std::string url, int version,
                                           SendMessage downloadException) {
  return Load({std::move(url), version}, true, std::move(downloadException));
}
Routine LoadAssetBundleFromDisk(std::string url, int version, SendMessage downloadException) {
  return Load({std::move(url), version}, false, std::move(downloadException));
}

Routine InstallAssetBundle(std::string url, std::string installPath, SendMessage downloadException,
                           SendMessage ioException, Watcher watcher) {
  std::string bytes = co_await Fetch(url, downloadException, watcher);
  co_await NextFrame();
  // The fetch stays outside the try, so a failed download is told to downloadException and a
  // failed write to ioException.
  try {
    files::Write(installPath, bytes);
  } catch (const std::exception& error) {
    Fail(ioException, Format("{0}, zqAssetBundleManager", error.what()));
  }
}

void UnInstallAssetBundle(const std::string& installPath, const SendMessage& ioException) {
  std::error_code error;
  // A file that is not there sets no error, so uninstalling twice passes quietly.
  std::filesystem::remove(installPath, error);
  if (error) Fail(ioException, error.message() + ", zqAssetBundleManager");
}

void Unload(std::string_view url, int version, bool allObjects) {
  // An unknown key gives an empty node, and nothing happens.
  auto held = Current().bundles.extract({std::string(url), version});
  if (held && held.mapped()) held.mapped()->Unload(allObjects);
}

void UnloadAll(bool allObjects) {
  // The table is emptied first, so the loop walks its own copy, which no later change to the table
  // can disturb.
  for (const auto& [key, bundle] : std::exchange(Current().bundles, {}))
    if (bundle) bundle->Unload(allObjects);
}

bool CleanCache() {
  std::error_code error;
  std::filesystem::remove_all(BundleCacheFolder(), error);
  return !error;
}

void Release(bool cleanCache) {
  UnloadAll(true);
  if (cleanCache) CleanCache();
}

}  // namespace zqAssetBundleManager
}  // namespace client::zq
