/*
 * Fetches one bundle over HTTP or from a cache file, in a routine of the owner that runs over
 * several frames. Load starts Run, which repeats Attempt until a bundle opens, the attempts are
 * used up or the content proves faulty, and then stores the outcome in data_ and calls back.
 * Attempt polls the transfer once a frame, for progress and for the flag that Abort sets.
 */
#include "slots/framework/foundation/assets/asset_bundle_loader.h"

#include "engine/content/content_file.h"
#include "engine/io/crypto.h"
#include "engine/io/files.h"
#include "engine/io/http.h"
#include "engine/text/format.h"

namespace slots {

namespace {

// Stores a bundle in the cache, or with no bytes removes it. A failure only costs a download.
void UpdateCache(const std::string& path, std::optional<std::string_view> bytes) {
  try {
    if (bytes)
      files::Write(path, *bytes);
    else
      files::Delete(path);
  } catch (const std::filesystem::filesystem_error& error) {
    LogWarning(error.what());
  }
}

}  // namespace

AssetBundleLoader::AssetBundleLoader(AssetBundleLoadType loadType, Ref<Component> owner,
                                     std::string url, std::string name)
    : owner_(owner),
      data_{.loadType = loadType, .assetBundleName = std::move(name), .url = std::move(url)} {}

// Goes through the version constructor to switch the cache on. With an empty hash, CachePath falls
// back on version -1.
AssetBundleLoader::AssetBundleLoader(AssetBundleLoadType loadType, Ref<Component> owner,
                                     std::string url, std::string name, BundleHash hash)
    : AssetBundleLoader(loadType, owner, std::move(url), std::move(name), -1) {
  data_.hash = std::move(hash);
}

AssetBundleLoader::AssetBundleLoader(AssetBundleLoadType loadType, Ref<Component> owner,
                                     std::string url, std::string name, int version)
    : AssetBundleLoader(loadType, owner, std::move(url), std::move(name)) {
  data_.version = version;
  data_.enableVersionManagement = true;
}

AssetBundleLoader& AssetBundleLoader::Load() {
  if (loading_)
    LogInfo("[AssetBundleLoader] Already running.");
  else
    loading_ = owner_->StartRoutine(Run());
  return *this;
}
AssetBundleLoader& AssetBundleLoader::Abort() {
  isAbort_ = true;
  return *this;
}
AssetBundleLoader& AssetBundleLoader::OnStart(Callback onStart) {
  onStart_ = std::move(onStart);
  return *this;
}
AssetBundleLoader& AssetBundleLoader::OnProgress(std::function<void(float)> onLoadProgress) {
  onLoadProgress_ = std::move(onLoadProgress);
  return *this;
}
AssetBundleLoader& AssetBundleLoader::OnComplete(Callback onLoadComplete) {
  onLoadComplete_ = std::move(onLoadComplete);
  return *this;
}

std::string AssetBundleLoader::CachePath() const {
  if (!data_.enableVersionManagement) return {};
  // The URL is part of the key, so equal versions of different bundles stay apart. Version -1 is
  // written as 4294967295. Hashing gives a file name of fixed length without characters from the
  // URL.
  std::string version =
      data_.IsValidHash() ? data_.hash : std::to_string(static_cast<uint32_t>(data_.version));
  return files::DataFolder() + "/SlotBundleCache/" +
         crypto::Hex(crypto::Sha256(data_.url + "\n" + version));
}

Routine AssetBundleLoader::Run() {
  Ref<engine::AssetBundle> bundle;
  if (NetConfig().retry <= 0) co_await NextFrame();  // never complete inside Load
  for (int left = NetConfig().retry; left > 0 && !bundle; --left) {
    try {
      bundle = co_await Attempt();
    } catch (const engine::ContentError& error) {  // another attempt would find the same mistake
      LogError(error.what());
      break;
    }
    // The wait follows the last failed attempt too: with retry 3 and interval 2, failure is
    // reported after three waits, 6 seconds on top of the attempts themselves.
    if (!bundle) co_await Seconds(NetConfig().interval);
  }
  data_.isSuccess = static_cast<bool>(bundle);
  if (bundle) {
    LogInfo("[AssetBundleLoader] Load Complete");
    // The names have to be read before a download-only bundle is unloaded. After that, isSuccess
    // is true although assetBundle is none.
    data_.assetNames = bundle->AssetNames();
    if (data_.loadType == AssetBundleLoadType::DownloadOnly) {
      LogInfo("[AssetBundleLoader] Unload");
      std::exchange(bundle, {})->Unload(true);
    }
  }
  data_.assetBundle = bundle;
  // Cleared before the callbacks, so that Load called from onComplete starts a new run instead of
  // logging that one is already running.
  loading_ = {};
  if (onLoadProgress_) onLoadProgress_(1);
  // Copies, since the callback may destroy this loader.
  if (Callback onLoadComplete = onLoadComplete_) onLoadComplete(Data(data_));
}

Task<Ref<engine::AssetBundle>> AssetBundleLoader::Attempt() {
  std::string cachePath = CachePath();
  bool isCached = !cachePath.empty() && files::Exists(cachePath);
  LogInfo(Format("[AssetBundleLoader] Load : {0} (loadType.{1}) cached: {2}", data_.url,
                 data_.loadType, isCached));
  if (onStart_) onStart_(data_);
  HttpCall call = Http::Send({.url = isCached ? "file://" + cachePath : data_.url,
                              .timeout = static_cast<double>(NetConfig().timeout),
                              .maxBytes = Http::kMaxBundleBytes});
  // A frame passes before IsDone is first asked, even for a cached file.
  do {
    if (onLoadProgress_) onLoadProgress_(call.Progress());
    if (isAbort_) call.Abort();
    co_await NextFrame();
  } while (!call.IsDone());

  const HttpAnswer& answer = call.Answer();
  if (!answer.Ok() && answer.failure != HttpFailure::Aborted) {
    LogWarning("[AssetBundleLoader] Load Failed : network error - : " + answer.error);
    co_return nullptr;
  }
  // Also catches an Abort that came when the transfer had already finished; its answer is dropped.
  if (isAbort_) {
    LogWarning("[AssetBundleLoader] Load Failed : Abort");
    co_return nullptr;
  }
  Ref<engine::AssetBundle> bundle = engine::AssetBundle::Open(answer.body);
  // Once the file is removed, the next attempt finds no cached copy and downloads from data_.url.
  // A download is stored only after it has opened as a bundle.
  if (isCached && !bundle) UpdateCache(cachePath, std::nullopt);  // the copy is damaged
  if (!isCached && bundle && !cachePath.empty()) UpdateCache(cachePath, answer.body);
  co_return bundle;
}

}  // namespace slots
