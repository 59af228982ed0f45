/*
 * Fetches files over HTTP with a limited number of attempts and opens saved bundles. An
 * AssetBundleLoader goes from Send, which starts a request, through Save, which checks the
 * finished answer and writes it to LocalAssetPath, to LoadLocalAssetBundle, which opens that file.
 * These steps share Downloader and Error, so Save must wait until the request is done.
 * LudraDownloader works apart from it: it runs its own routine on a component and leaves the
 * answer in its request instead of writing a file.
 */
#include "app/assets/bundle_loader.h"

#include "app/assets/assets.h"
#include "app/assets/file_path.h"
#include "app/base/log.h"
#include "app/device/publisher.h"
#include "app/hub/managers.h"
#include "engine/text/format.h"

namespace client {

namespace Utility = AssetBundles::Utility;

LoadedAssetBundle::LoadedAssetBundle(Ref<AssetBundle> bundle, bool loadManifest) : Bundle(bundle) {
  if (!loadManifest || !bundle) return;
  Manifest = bundle->Load<Asset>("AssetBundleManifest");
  DebugLog::KELog(Format("Manifest Loaded : {0}", static_cast<bool>(Manifest)));
}
void LoadedAssetBundle::UnLoadAssetBundle() {
  if (Bundle) Bundle->Unload(true);
}

// ------------------------------------------------------------------------------------------------

AssetBundleLoader::AssetBundleLoader(std::string url, std::string name)
    : AssetBundleName(std::move(name)),
      AssetBundleUrl(std::move(url)),
      AssetFullUrl(AssetBundleUrl + AssetBundleName),
      LocalAssetPath(Managers::Publisher().CurrentPlatform().MakeSaveDataPath(AssetBundleName)) {}

// Save stores the size before it drops the request, so the count does not fall back to 0 after a
// finished download.
uint64_t AssetBundleLoader::DownloadedBytes() const {
  return Downloader ? Downloader.ReceivedBytes() : LoadedBytes;
}
void AssetBundleLoader::ResetDownloader() {
  Downloader.Abort();
  Downloader = {};
}
void AssetBundleLoader::Send() {
  ResetDownloader();
  Downloader = Http::Send({.url = AssetFullUrl, .maxBytes = Http::kMaxBundleBytes});
}

// An empty text from CheckBundle means that the bundle is accepted. A bad answer or a rejected
// bundle returns early and keeps the request, which the next Send aborts.
bool AssetBundleLoader::Save(bool* diskFull) {
  const HttpAnswer& answer = Downloader.Answer();
  Error = answer.Ok() ? Managers::AssetBundle().CheckBundle(AssetBundleName, answer.body)
                      : answer.error;
  if (!Error.empty()) return false;
  LoadedBytes = answer.body.size();
  if (!Utility::TrySaveFile(LocalAssetPath, answer.body, diskFull)) Error = "Save File Error!";
  // The answer was borrowed from Downloader, so nothing may read it after this line.
  ResetDownloader();  // the file's bytes are no longer needed
  return Error.empty();
}

// IsDone is also set after the last failed attempt, so look at Error to tell the outcomes apart.
Routine AssetBundleLoader::DownloadAssetBundle(bool IsUseManifest) {
  IsLoadManifest = IsUseManifest;
  co_await CorDownloadAssetBundle();
  co_await NextFrame();
  IsDone = true;
}

Routine AssetBundleLoader::CorDownloadAssetBundle() {
  int attempts = MaxDownloadRetryCount;
  for (int attempt = 0; attempt < attempts; ++attempt) {
    Send();
    do co_await EndOfFrame();
    while (!Downloader.IsDone());
    // A file that can't be written ends the loop, since another download would not help. The text
    // must stay equal to the one that Save sets.
    if (Save() || Error == "Save File Error!") co_return;
    // A pause excuses one failure: with MaxDownloadRetryCount 3 and one pause, up to 4 requests
    // are sent. The exchange clears the flag, so that the next failure counts again.
    if (std::exchange(IsPaused, false)) ++attempts;
    LogWarning("Bundle : " + AssetBundleName);
    LogWarning("Download ended with error : " + Error);
    LogWarning(Format("AssetBundle download failed... Retry time : {0}", attempt));
  }
}

Routine AssetBundleLoader::LoadLocalAssetBundle() {
  if (!Utility::Exists(LocalAssetPath)) co_return;
  AssetBundleRequest = AssetBundle::LoadFromFile(LocalAssetPath);
  while (!AssetBundleRequest.IsDone()) {
    LoadProgress(*this, AssetBundleRequest.Progress());
    co_await NextFrame();
  }
  // LoadedBundle is set even if the file could not be opened as a bundle, so test the Bundle
  // inside it as well.
  LoadedBundle = std::make_shared<LoadedAssetBundle>(AssetBundleRequest.Get(), IsLoadManifest);
  DebugLog::KELog("Local asset bundle loaded! Name : " + AssetBundleName);
  IsDone = true;
}

// ------------------------------------------------------------------------------------------------

LudraDownloader::LudraDownloader(std::string url, std::string fileName, Ref<Component> behaviour)
    : TargeBehaviour(behaviour),
      FileName(std::move(fileName)),
      RemoteUrl(std::move(url)),
      FullUrl(RemoteUrl + "/" + FileName) {}

void LudraDownloader::Download() {
  if (!IsProcessing) running_ = TargeBehaviour->StartRoutine(CorDownloadFile());
}

Routine LudraDownloader::CorDownloadFile() {
  // Clears the flag also if the component is destroyed first, so that another download can start.
  struct Processing {
    bool& flag;
    ~Processing() { flag = false; }
  } processing{IsProcessing = true};
  for (int i = 0; i < RetryCount; ++i) {
    // Clears the error of an earlier run, so that an empty Message after the end means success.
    Message.clear();
    WebRequest = Http::Send({.url = FullUrl, .maxBytes = Http::kMaxBundleBytes});
    HttpAnswer answer = co_await WebRequest;
    if (answer.Ok()) break;
    LogWarning("Download ended with error : " + answer.error);
    LogWarning(
        Format("{0} download failed... Retrying!!! Number of attempts : {1}", FileName, i + 1));
    // With RetryCount 3, the first and second failures wait RetryTime seconds, and the third
    // stores its error and ends without a wait.
    if (i + 1 == RetryCount)
      Message = answer.error;
    else
      co_await Seconds(RetryTime);
  }
  IsDone = true;
}

// The answer belongs to WebRequest, so don't keep the pointer past Dispose or the start of another
// attempt.
const HttpAnswer* LudraDownloader::Handler() const {
  return WebRequest && WebRequest.IsDone() ? &WebRequest.Answer() : nullptr;
}
float LudraDownloader::DownloadPercent() const {
  return WebRequest ? WebRequest.Progress() * 100 : 0;
}
uint64_t LudraDownloader::LoadedBytes() const { return WebRequest.ReceivedBytes(); }
uint64_t LudraDownloader::TotalBytes() const { return WebRequest.ExpectedBytes(); }
void LudraDownloader::Dispose() {
  WebRequest.Abort();
  WebRequest = {};
}

}  // namespace client
