/*
 * Downloads asset bundles, loads them into memory and hands out the assets in them. The coroutines
 * for downloading and loading start all their loaders at once, then poll them once a frame and
 * report progress through events. The configuration and the download list must be set first, since
 * they supply the names and the stated sizes. A request for an asset looks in the cache, then in
 * the loaded bundles, and gives none when both fail. The cache is kept apart from the loaded
 * bundles, so it outlives Clear and is emptied by ClearCaches.
 */
#include "app/assets/assets.h"

#include "app/assets/bundle_bind_table.h"
#include "app/assets/bundle_loader.h"
#include "app/assets/file_path.h"
#include "app/base/log.h"
#include "app/base/settings.h"
#include "engine/io/crypto.h"
#include "engine/io/files.h"
#include "engine/platform/device.h"
#include "engine/text/format.h"
#include "engine/text/text.h"

namespace client {

FIELDS(BundleInfo, name, size, hash)
FIELDS(BundleConfig, Version, PreloadBundles, AssetBundles)
FIELDS(AssetBundleManager)

void AssetBundleManager::OnCreated() {
  // A pause may break running downloads. The mark set here lets DownloadAssetBundle forgive the
  // next failure of each loader instead of counting it as a retry.
  App::Current().OnPause.Add(this, [this](bool paused) {
    if (!paused) return;
    for (auto& loader : Downloaders) loader->IsPaused = true;
  });
  App::Current().OnQuit.Add(this, [this] { Clear(); });
}

// --- the configuration --------------------------------------------------------------------------

void AssetBundleManager::SetConfig(BundleConfig config) {
  Config = std::move(config);
  // Raised after Config is stored but before PreloadList is replaced, so a handler that reads
  // PreloadList still sees the former one.
  OnUpdateBundleVersion(*Config);
  PreloadList = Config->PreloadBundles;
}

void AssetBundleManager::SetDownloadList(std::vector<std::string> names) {
  DownloadList = std::move(names);
  DebugLog::KELog(Format("Downlaod files count :: {0}", DownloadList.size()));
}

// The result points into Config, so it must not be kept across a call of SetConfig. Null means an
// unknown name or no configuration yet.
const BundleInfo* AssetBundleManager::FindInfo(std::string_view bundleName) const {
  if (!Config) return nullptr;
  auto found = std::ranges::find(Config->AssetBundles, bundleName, &BundleInfo::name);
  return found == Config->AssetBundles.end() ? nullptr : &*found;
}
uint64_t AssetBundleManager::GetBundleSize(std::string_view bundleName) const {
  const BundleInfo* info = FindInfo(bundleName);
  // An unknown bundle and a size that is no number both give 0, which the progress and the checks
  // take as "not stated".
  return info ? text::Parse<uint64_t>(info->size).value_or(0) : 0;
}
uint64_t AssetBundleManager::GetBundleSize(const std::vector<std::string>& bundleNames) const {
  uint64_t sum = 0;
  // A name listed twice is counted twice here, while MakeLoaders drops the repetition.
  for (const std::string& name : bundleNames) sum += GetBundleSize(name);
  return sum;
}

// --- the steps of the start-up sequence ---------------------------------------------------------

Routine AssetBundleManager::DownloadAndLoadAssetBundles() {
  // The loaded bundles are let go before the download, so that none of them is in use while its
  // file is replaced.
  Clear();
  co_await DownloadAssetBundle();
  co_await LoadAssetBundle();
  // After a failed download the game must not go on: the next scene would close the notice.
  if (!Downloaders.empty()) IsInitiliazed = false;
}

// Makes one loader for each distinct name in the list.
std::vector<std::shared_ptr<AssetBundleLoader>> AssetBundleManager::MakeLoaders(
    const std::vector<std::string>& names, bool ignoreCase) const {
  std::vector<std::shared_ptr<AssetBundleLoader>> loaders;
  // With ignoreCase, "Shop" and "shop" are one bundle and the first spelling is kept for the
  // loader.
  std::set<std::string> made;
  for (const std::string& name : names)
    if (made.insert(ignoreCase ? text::ToLower(name) : name).second) {
      loaders.push_back(std::make_shared<AssetBundleLoader>(DownloadRootUrl, name));
      loaders.back()->StatedBytes = GetBundleSize(name);
    }
  return loaders;
}

namespace {

// How far a step has come, by the declared sizes of its bundles; by their number where none is
// declared.
float Share(double bytes, uint64_t totalBytes, size_t completed, size_t count) {
  // With 120 bytes declared, 30 received give 0.25. With no sizes, one bundle of four also gives
  // 0.25, and an empty list counts as finished instead of dividing by zero.
  if (totalBytes > 0) return static_cast<float>(bytes / static_cast<double>(totalBytes));
  return count == 0 ? 1 : static_cast<float>(completed) / static_cast<float>(count);
}

}  // namespace

std::string AssetBundleManager::CheckBundle(std::string_view bundleName,
                                            std::string_view bytes) const {
  return CheckBundle(FindInfo(bundleName), bytes);
}
std::string AssetBundleManager::CheckBundle(const BundleInfo* info, std::string_view bytes) {
  // Tested first, so it also works without a configuration entry: a web server may answer with an
  // HTML page, which begins with "<", in place of the file.
  if (text::Trim(bytes).starts_with('<')) return "a page is in the bundle's place";
  if (!info) return {};
  if (uint64_t size = text::Parse<uint64_t>(info->size).value_or(0);
      size > 0 && size != bytes.size())
    return "the bundle has another size than stated";
  // The hash is compared only where the settings say that it is an MD5; otherwise it merely marks
  // a change of the bundle.
  if (Settings::Current().bundleHashesAreMd5 && !info->hash.empty() &&
      !text::EqualsIgnoreCase(info->hash, crypto::Hex(crypto::Md5(bytes))))
    return "the bundle has another hash than stated";
  return {};
}
bool AssetBundleManager::IsSaved(const BundleInfo& info, const std::string& path) {
  uint64_t size = text::Parse<uint64_t>(info.size).value_or(0);
  char first = 0;  // no bundle begins with a zero, or like a page
  // A missing or empty file leaves the zero in place, and a file of zeros reads as zero, so both
  // count as not saved. Only one character and the file size are looked at, which keeps this
  // cheap; the hash is not checked.
  std::ifstream(path) >> first;
  return first != 0 && first != '<' && (size == 0 || size == files::Size(path));
}

bool IsNetworkReachable() { return Device::Current().reachability != Reachability::NotReachable; }

namespace {
void Abort(const std::vector<std::shared_ptr<AssetBundleLoader>>& loaders) {
  for (auto& loader : loaders) loader->Downloader.Abort();
}
}  // namespace

// Success and failure are told by the lists: success empties Downloaders and DownloadList, while
// giving up leaves both filled. The callers rely on this, as nothing is returned or thrown.
Routine AssetBundleManager::DownloadAssetBundle() {
  if (DownloadRootUrl.empty()) {
    DebugLog::KELog("DownloadUrl is Empty!!!");
    co_return;
  }
  OnProgressPercent(0);
  double begin = Clock::Real();
  if (!DownloadList.empty()) OnDownloading();
  Abort(Downloaders);  // of a login that ended meanwhile
  Downloaders = MakeLoaders(DownloadList, false);
  uint64_t total = 0;
  for (auto& loader : Downloaders) {
    loader->Send();
    total += loader->StatedBytes;
  }

  size_t completed = 0;
  while (completed < Downloaders.size()) {
    co_await EndOfFrame();
    uint64_t received = 0;
    for (auto& loader : Downloaders) {
      received += loader->DownloadedBytes();
      // A RetryTime above zero means that the loader waits after a failure. It is skipped until
      // the pause is over and the network is back, so the same failed result is not handled twice.
      if (loader->RetryTime > 0) {
        if (Clock::Real() < loader->RetryTime || !IsNetworkReachable()) continue;
        DebugLog::KELog("에셋번들 다운로드 재 시도");
        loader->RetryTime = 0;
        loader->Send();
      }
      // IsDone keeps a finished loader from being saved and counted again in later frames.
      if (loader->IsDone || !loader->Downloader.IsDone()) continue;
      bool diskFull = false;
      if (loader->Save(&diskFull)) {
        loader->IsDone = true;
        ++completed;
        continue;
      }
      // A full disk ends the whole download at once, since sending again would not free any space.
      if (diskFull) co_return GiveUpDownloads(OnError_LackOfCapacity);
      DebugLog::KELog("Download ended with error : " + loader->Error);
      // The exchange takes the pause mark away, so it excuses one failure only. A failure after a
      // pause or without a network is tried again but does not use up a retry.
      if (!std::exchange(loader->IsPaused, false) && IsNetworkReachable())
        ++loader->DownloadRetryCount;
      if (loader->DownloadRetryCount >= loader->MaxDownloadRetryCount)
        co_return GiveUpDownloads(OnError_RetryCountExceeded);
      loader->RetryTime = Clock::Real() + kDownloadPause;
    }
    OnProgressPercent(Share(static_cast<double>(received), total, completed, Downloaders.size()));
  }

  OnProgressPercent(1);
  DebugLog::KELog("다운로드 파일 메모리 해제");
  // Reached only when every loader has saved its file. The empty lists tell
  // DownloadAndLoadAssetBundles and the initializer that nothing is left to fetch.
  Downloaders.clear();
  DownloadList.clear();
  DebugLog::KELog(Format("####### Download Elapsed Time : {0}", Clock::Real() - begin));
}

// Keeps Downloaders and DownloadList as they are, because their contents show the callers that the
// download failed. The transfers are stopped before the event, so its handlers find none going on.
void AssetBundleManager::GiveUpDownloads(const Event<>& reason) {
  Abort(Downloaders);
  reason();
}

Routine AssetBundleManager::LoadAssetBundle() {
  Clear();
  OnLoadStart();
  double begin = Clock::Real();
  OnProgressPercent(0);
  if (!PreloadList.empty()) OnLoading();
  // Case is ignored because the loaded bundles are stored under lower-case names; two spellings
  // would load one bundle twice for a single entry.
  auto loaders = MakeLoaders(PreloadList, true);
  uint64_t total = 0;
  for (auto& loader : loaders) {
    loader->AssetBundleRequest = AssetBundle::LoadFromFile(loader->LocalAssetPath);
    total += loader->StatedBytes;
  }

  size_t completed = 0;
  while (true) {
    // Comes before the test for the end, so even an empty list takes one frame and the last
    // bundle's progress is reported before the closing 1.
    co_await EndOfFrame();
    if (completed == loaders.size()) break;
    double loaded = 0;
    for (auto& loader : loaders) {
      // Progress is weighted by size: a bundle of 80 stated bytes that is half loaded adds 40.
      loaded += loader->AssetBundleRequest.Progress() * static_cast<double>(loader->StatedBytes);
      if (loader->IsDone || !loader->AssetBundleRequest.IsDone()) continue;
      loader->IsDone = true;
      ++completed;
      // The entry is made whatever the request yields, so a stored Bundle may be null; Clear and
      // GetAsset both test for that.
      DicLoadedAssetBundles[text::ToLower(loader->AssetBundleName)] =
          std::make_shared<LoadedAssetBundle>(loader->AssetBundleRequest.Get(),
                                              loader->IsLoadManifest);
    }
    OnProgressPercent(Share(loaded, total, completed, loaders.size()));
  }
  OnProgressPercent(1);
  DebugLog::KELog(Format("####### Load Elapsed Time : {0}", Clock::Real() - begin));
  // Clear took the flag away at the start, so it stays false for as long as the bundles are
  // loading.
  IsInitiliazed = true;
}

void AssetBundleManager::Clear() {
  IsInitiliazed = false;
  for (auto& [name, loaded] : DicLoadedAssetBundles)
    if (loaded->Bundle) loaded->Bundle->Unload(false);
  DicLoadedAssetBundles.clear();
}
void AssetBundleManager::ClearCaches() { DicLoadedAssets.clear(); }

// --- assets -------------------------------------------------------------------------------------

Ref<AssetBundle> AssetBundleManager::GetAssetBundle(std::string_view bundleName) const {
  auto found = DicLoadedAssetBundles.find(text::ToLower(bundleName));
  return found == DicLoadedAssetBundles.end() ? nullptr : found->second->Bundle;
}

// Tells two cases apart: a null pointer means the asset was not asked for yet, while a pointer to
// an empty Ref means it was looked for and is absent.
const Ref<Object>* AssetBundleManager::FindCached(std::string_view bundleName,
                                                  std::string_view assetName) const {
  auto assets = DicLoadedAssets.find(bundleName);
  if (assets == DicLoadedAssets.end()) return nullptr;
  auto asset = assets->second.find(assetName);
  return asset == assets->second.end() ? nullptr : &asset->second;
}

// Also caches the absence of an asset from a loaded bundle.
Ref<Object> AssetBundleManager::GetAsset(std::string_view bundleName, std::string_view assetName,
                                         Loader load) {
  if (const Ref<Object>* cached = FindCached(bundleName, assetName)) return *cached;
  Ref<AssetBundle> bundle = GetAssetBundle(bundleName);
  // A bundle that is not loaded is not cached as an absence, so the same request can succeed once
  // the bundle is there.
  if (!bundle) return {};
  Ref<Object> loaded = load(*bundle, assetName);
  DicLoadedAssets[std::string(bundleName)][std::string(assetName)] = loaded;
  return loaded;
}

// The names are taken by value because the coroutine still needs them after a wait, when the
// caller's strings may be gone.
Task<Ref<Object>> AssetBundleManager::GetAssetAsync(std::string bundleName, std::string assetName,
                                                    Loader load) {
  if (const Ref<Object>* cached = FindCached(bundleName, assetName)) co_return *cached;
  Ref<AssetBundle> bundle = GetAssetBundle(bundleName);
  if (!bundle) co_return nullptr;
  // The bundle can be unloaded while the request waits, so the Ref is tested again both before
  // loading and before caching.
  Ref<Object> loaded = co_await AssetLoad<Object>::Start(
      [bundle, assetName, load] { return bundle ? load(*bundle, assetName) : Ref<Object>(); });
  if (bundle) DicLoadedAssets[bundleName][assetName] = loaded;  // not unloaded meanwhile
  co_return loaded;
}

namespace {
// Returns an empty name if the asset is bound to no bundle.
std::string BundleOf(BundleBindTable::Type type, std::string_view assetName) {
  Ref<BundleBindTable> table = BundleBindTable::Get();
  return table ? table->GetBundleName(type, assetName) : std::string();
}
}  // namespace

Task<Ref<AudioClip>> AssetBundleManager::GetSoundFromBundleAsync(std::string assetName) {
  // Looked up in a statement of its own: the call below moves assetName away, and the order in
  // which arguments are evaluated is not fixed.
  std::string bundle = BundleOf(BundleBindTable::Type::Sound, assetName);
  return GetAssetFromBundleAsync<AudioClip>(std::move(bundle), std::move(assetName));
}

Ref<SceneObject> AssetBundleManager::GetPrefabFromBundle(std::string_view assetName) {
  return GetAssetFromBundle<SceneObject>(BundleOf(BundleBindTable::Type::Prefab, assetName),
                                         assetName);
}
Task<Ref<SceneObject>> AssetBundleManager::GetPrefabFromBundleAsync(std::string assetName) {
  std::string bundle = BundleOf(BundleBindTable::Type::Prefab, assetName);
  return GetAssetFromBundleAsync<SceneObject>(std::move(bundle), std::move(assetName));
}

Ref<SceneObject> AssetBundleManager::InstantiateFromBundle(std::string_view assetName,
                                                           Ref<SceneObject> parent) {
  Ref<SceneObject> original = GetPrefabFromBundle(assetName);
  if (!original) return {};
  Ref<SceneObject> made = Instantiate(original, parent);
  made->name = assetName;
  return made;
}

Ref<SpriteAtlas> AssetBundleManager::RequestLateBindingAtlas(std::string_view atlasName) {
  return GetAssetFromBundle<SpriteAtlas>(BundleOf(BundleBindTable::Type::Atlas, atlasName),
                                         atlasName);
}

Ref<Sprite> AssetBundleManager::GetSprite(std::string_view atlasName, std::string_view spriteName) {
  Ref<SpriteAtlas> atlas = RequestLateBindingAtlas(atlasName);
  return atlas ? atlas->GetSprite(spriteName) : nullptr;
}

Ref<Sprite> AssetBundleManager::GetLocalizedSprite(std::string_view atlasNameFormat,
                                                   std::string_view spriteNameFormat,
                                                   std::string_view languageCode,
                                                   std::string_view countryCode) {
  // The language goes into the atlas name and the country into the sprite name: "Flags_{0}" with
  // "de" gives "Flags_de". If either is missing, both names fall back to "en" together.
  Ref<Sprite> own =
      GetSprite(Format(atlasNameFormat, languageCode), Format(spriteNameFormat, countryCode));
  return own ? own : GetSprite(Format(atlasNameFormat, "en"), Format(spriteNameFormat, "en"));
}

}  // namespace client
