/*
 * Keeps bundles by name, from request to unloading. Initialize comes first, then
 * SetupRemoteManifest loads the manifest that maps short names to remote files and hashes. Load
 * answers from loaded_ where it can and otherwise joins or starts an entry in loading_, so that a
 * name has one loader at a time. When the loader ends, OnLoaderComplete enters a successful bundle
 * in loaded_ and tells the waiting requesters the outcome. Unload takes the entry out again.
 */
#include "slots/framework/foundation/assets/asset_bundle_system.h"

#include "engine/platform/device.h"
#include "engine/text/format.h"
#include "engine/text/text.h"

namespace slots {

FIELDS(StreamingAssetBundleInfo, fullName, name, variant, header, isStreamingAsset)
FIELDS(StreamingAssetBundles, infos)
FIELDS(AssetBundleManifest::File, name, hash)
FIELDS(AssetBundleManifest, files)
FIELDS(AssetBundleSystem)

std::string AssetBundleName::ReadPlatformName() {
  const std::string& platform = Device::Current().platform;
  if (platform == "Android" || platform.starts_with("Windows")) return "android";
  return platform == "iOS" ? "ios" : "";
}

// --- shipped bundles

void StreamingAssetBundleInfo::UpdateValue(std::string newFullName, bool isStreaming) {
  fullName = std::move(newFullName);
  isStreamingAsset = isStreaming;
  // Splits at the first dot: lobby_main.hd gives name lobby_main, variant hd and header lobby.
  // Without a dot the variant is empty; without an underscore the header is the whole name.
  size_t dot = fullName.find('.');
  name = fullName.substr(0, dot);
  variant = dot == std::string::npos ? "" : fullName.substr(dot + 1);
  header = name.substr(0, name.find('_'));
}
std::string StreamingAssetBundleInfo::ToString() const {
  return Format("streaming: {0}, header: {1} name: {2} fullname: {3}", isStreamingAsset, header,
                name, fullName);
}

bool StreamingAssetBundles::IsStreamingAsset(std::string_view fullName) const {
  auto info = std::ranges::find(infos, fullName, &StreamingAssetBundleInfo::fullName);
  return info != infos.end() && info->isStreamingAsset;
}
bool StreamingAssetBundles::IsStreamingAssetByName(std::string_view bundleName) const {
  auto info = std::ranges::find(infos, bundleName, &StreamingAssetBundleInfo::name);
  return info != infos.end() && info->isStreamingAsset;
}
void StreamingAssetBundles::SetStreamingAsset(std::string_view fullName, bool value) {
  auto info = std::ranges::find(infos, fullName, &StreamingAssetBundleInfo::fullName);
  if (info != infos.end()) info->UpdateValue(std::string(fullName), value);
}

// --- set-up and the remote manifest

void AssetBundleSystem::Initialize(bool, std::string platformName,
                                   Ref<StreamingAssetBundles> streamingAssetBundles,
                                   NetConfig netConfig,
                                   VersionManagementType streamingAssetVersionManagementType) {
  // Only the first call counts; the settings of later ones are dropped.
  if (std::exchange(initOnce_, true)) return;
  DevelopMode = false;
  platformName_ = std::move(platformName);
  streamingAssetBundles_ = streamingAssetBundles;
  streamingVersioning_ = streamingAssetVersionManagementType;
  LogInfo(Format("[AssetBundleSystem] Develop Mode : {0}", DevelopMode));
  AssetBundleLoader::NetConfig() = netConfig;
}

void AssetBundleSystem::SetDisplayVersion(const std::string& displayVersion) {
  // exchange returns the former value, so the event fires only on a change, with the new value
  // already stored.
  if (std::exchange(displayVersion_, displayVersion) != displayVersion) OnDisplayVersionChanged();
}

void AssetBundleSystem::SetupRemoteManifest(const std::string& url, std::string directoryName,
                                            const std::string& directoryDisplayName,
                                            std::string bundleVersion,
                                            std::function<void(bool)> onLoadManifest) {
  BundleVersion = std::move(bundleVersion);
  DirectoryName = std::move(directoryName);
  SetDisplayVersion(directoryDisplayName + BundleVersion);
  // The version is part of the name and so, through MakeUrl, of the URL. The manifest is cached
  // without a hash, so this keeps the copy of one version from being used for another: version 12
  // loads assetbundles_12.
  RemoteManifestName = "assetbundles_" + BundleVersion;
  LogInfo("==== AssetBundleSystem.SetupRemoteManifest, url: " + url +
          ", manifestFileName: " + RemoteManifestName);
  // Entries of an earlier manifest must go first, as ReadManifest does not overwrite a key that is
  // there.
  remoteFiles_.clear();
  if (BundleVersion.empty())
    throw std::invalid_argument("bundleVersion 값이 비어 있어 더 이상 수행할 수 없습니다.");

  auto onLoaded = [this, onLoadManifest](bool isSuccess, Ref<AssetBundle> bundle) {
    if (isSuccess && !DevelopMode) isSuccess = bundle && ReadManifest(*bundle);
    if (onLoadManifest) onLoadManifest(isSuccess);
  };
  // If this manifest bundle is still loaded, onLoaded runs within this call and fills remoteFiles_
  // from it again.
  Load(AssetBundleLoadType::Load, url, RemoteManifestName, onLoaded, {},
       VersionManagementType::Hash);
}

bool AssetBundleSystem::ReadManifest(const AssetBundle& bundle) {
  constexpr std::string_view kAssetName = "AssetBundleManifest";
  if (!bundle.ContainsAssetName(kAssetName)) return false;
  auto manifest = bundle.GetAsset<AssetBundleManifest>(kAssetName);
  if (!manifest) return false;
  hasRemoteManifest_ = true;
  // emplace keeps the first file of a key; a later duplicate is only logged.
  for (const AssetBundleManifest::File& file : manifest->files)
    if (std::string key = StripHash(file.name); !remoteFiles_.emplace(key, file).second)
      LogInfo("==== 이미 존재하는 에셋번들 키 입니다 : " + key + ", " + file.name);
  return true;
}

std::string AssetBundleSystem::StripHash(std::string_view fileName) {
  static const text::Pattern hash("[0-9a-fA-F]{32}"), beforeHash("([a-z0-9_]+[a-z0-9])_");
  // Without a run of 32 hexadecimal digits the name is cut at DEFAULT_VARIANT, or kept whole if
  // that does not occur.
  if (!hash.Matches(fileName))
    return std::string(fileName.substr(0, fileName.find(DEFAULT_VARIANT)));
  // The greedy pattern reaches to the last underscore it can: lobby_main_ followed by 32 digits
  // gives lobby_main.
  auto match = beforeHash.Find(fileName);
  return match ? std::string(match->groups[0]) : "";
}

bool AssetBundleSystem::IsStreamingAsset(std::string_view name) const {
  return streamingAssetBundles_ && streamingAssetBundles_->IsStreamingAssetByName(name);
}
bool AssetBundleSystem::IsRemoteAsset(std::string_view name) const {
  return remoteFiles_.contains(name);
}

std::string AssetBundleSystem::MakeUrl(std::string_view baseUrl, std::string_view name) const {
  if (IsStreamingAsset(name)) {
    // Shipped bundles are read from the device, so baseUrl, platform and directory play no part.
    // The path is made absolute for the file URL.
    auto folder = std::filesystem::absolute(App::Current().options.contentFolder) / "streaming";
    return "file://" + (folder / name).lexically_normal().string();
  }
  if (auto remote = remoteFiles_.find(name); remote != remoteFiles_.end())
    name = remote->second.name;
  std::string url(baseUrl);
  // Empty parts add no slash: base/, android, an empty directory and slot_a give
  // base/android/slot_a.
  for (std::string_view part : {std::string_view(platformName_), {DirectoryName}, name})
    if (!part.empty()) url.append(url.ends_with('/') ? "" : "/").append(part);
  return url;
}

BundleHash AssetBundleSystem::GetHash(std::string_view name) const {
  // The manifest bundle gets an empty hash without the warning below, since it is loaded before
  // any hashes are known.
  if (name == RemoteManifestName) return {};
  if (auto remote = remoteFiles_.find(name); remote != remoteFiles_.end())
    return remote->second.hash;
  LogWarning(Format(hasRemoteManifest_
                        ? "[AssetBundleSystem] 에셋번들 '{0}' 과 매치되는 해시는 존재하지 않습니다."
                        : "[AssetBundleSystem] 에셋번들 '{0}' 로드하기전 remoteAssetBundleManifest "
                          "다운로드가 필요합니다.",
                    name));
  return {};
}

// --- loading

void AssetBundleSystem::Load(AssetBundleLoadType loadType, const std::string& url,
                             const std::string& assetBundleName, OnLoadComplete onLoadComplete,
                             OnLoadProgress onLoadProgress,
                             VersionManagementType versionManagementType) {
  bool isStreaming = IsStreamingAsset(assetBundleName), isRemote = IsRemoteAsset(assetBundleName);
  // The caller's choice counts only for bundles that are neither shipped nor in the manifest.
  VersionManagementType versioning = isStreaming ? streamingVersioning_
                                     : isRemote  ? VersionManagementType::Hash
                                                 : versionManagementType;
  LogInfo(
      Format("==== AssetBundleSystem.Load, assetBundleName: {0} isStreaming: {1}, "
             "isRemote: {2}, loadType: {3}, versionMangeType: {4}\nurl: {5}",
             assetBundleName, isStreaming, isRemote, loadType, versioning, url));
  // A loaded bundle is reported before Load returns, and onLoadProgress is not called.
  if (Ref<AssetBundle> bundle = GetLoadedAssetBundle(assetBundleName)) {
    if (onLoadComplete) onLoadComplete(true, bundle);
    return;
  }
  // The first request creates the entry. Later ones for the same name only add their callback:
  // their loadType, url and onLoadProgress have no effect.
  Loading& loading = loading_[assetBundleName];
  if (onLoadComplete) loading.waiting.push_back(std::move(onLoadComplete));
  if (loading.loader) return;
  loading.loader = MakeLoader(loadType, url, assetBundleName, versioning);
  // The loader belongs to loading_ and thus to this object, which the lambdas capture. It
  // completes in a later frame, so the entry is not taken out while this chain still runs.
  loading.loader->OnStart([this, isStreaming](const auto& data) { OnStart(data.url, isStreaming); })
      .OnProgress(std::move(onLoadProgress))
      .OnComplete([this](const auto& data) { OnLoaderComplete(data); })
      .Load();
}

Task<Ref<AssetBundle>> AssetBundleSystem::Load(std::string url, std::string assetBundleName,
                                               OnLoadProgress onLoadProgress) {
  Completion<Ref<AssetBundle>> loaded;
  Load(
      AssetBundleLoadType::Load, url, assetBundleName,
      [loaded](bool, Ref<AssetBundle> bundle) { loaded.Set(bundle); }, std::move(onLoadProgress));
  // Once this object is destroyed, its loads may not complete any more; the second condition ends
  // the wait then.
  co_await Until([&] { return loaded.IsDone() || IsDestroyed(); });
  loaded.Cancel();  // counts only if the load has not completed
  co_return co_await loaded;
}

std::unique_ptr<AssetBundleLoader> AssetBundleSystem::MakeLoader(AssetBundleLoadType loadType,
                                                                 const std::string& url,
                                                                 const std::string& name,
                                                                 VersionManagementType versioning) {
  // Only here is url a base that MakeUrl extends; the other two loaders take it as the full
  // address. The constant version -1 turns the cache on, with copies told apart by URL alone.
  if (versioning == VersionManagementType::Hash)
    return std::make_unique<AssetBundleLoader>(loadType, this, MakeUrl(url, name), name,
                                               GetHash(name));
  if (versioning == VersionManagementType::Version)
    return std::make_unique<AssetBundleLoader>(loadType, this, url, name, -1);
  return std::make_unique<AssetBundleLoader>(loadType, this, url, name);
}

void AssetBundleSystem::OnLoaderComplete(const AssetBundleLoader::Data& data) {
  // Taking the entry out first lets a callback request the same name anew. The local keeps the
  // loader alive until the function ends and then destroys it, which Run allows for by handing out
  // copies.
  Loading finished = std::move(loading_.extract(data.assetBundleName).mapped());
  // Registered before anyone is told, so that OnSuccess handlers and requesters find the bundle in
  // loaded_.
  Ref<AssetBundle> bundle = data.isSuccess ? Register(data) : nullptr;
  (data.isSuccess ? OnSuccess : OnFail)(data.url);
  // If one fails, the other requesters must still learn the outcome.
  for (const OnLoadComplete& onLoadComplete : finished.waiting)
    Try("AssetBundleSystem", [&] { onLoadComplete(data.isSuccess, bundle); });
}

// --- loaded bundles

Ref<AssetBundle> AssetBundleSystem::Register(const AssetBundleLoader::Data& data) {
  AssetBundleInfo& info = loaded_[data.assetBundleName];
  // The AssetBundle belongs to loaded_, and callers get a Ref to it. Registering the name again
  // replaces it.
  info = {data.assetBundle, std::make_unique<AssetBundle>(this, data.assetBundleName, data.hash,
                                                          data.assetBundle, data.assetNames)};
  return info.assetBundle.get();
}
Ref<AssetBundle> AssetBundleSystem::Register(std::string_view assetBundleName,
                                             Ref<engine::AssetBundle> loaded) {
  return Register({.assetBundleName = std::string(assetBundleName),
                   .assetNames = loaded->AssetNames(),
                   .assetBundle = loaded});
}

void AssetBundleSystem::Unload(std::string_view assetBundleName, bool unloadAllLoadedObjects) {
  auto found = loaded_.find(assetBundleName);
  if (found == loaded_.end()) return;
  // None after a download-only load, when there is only the entry to remove.
  if (auto original = found->second.originalAssetBundle) original->Unload(unloadAllLoadedObjects);
  loaded_.erase(found);
}
void AssetBundleSystem::UnloadAll(bool unloadAllLoadedObjects) {
  // Unload erases from loaded_, so the loop runs over a copy of the names. Bundles still in
  // loading_ are left alone and may register later.
  for (const std::string& name : GetAllLoadedAssetBundleNames())
    Unload(name, unloadAllLoadedObjects);
}

bool AssetBundleSystem::IsLoadComplete(std::string_view name) const {
  return loaded_.contains(name);
}
Ref<AssetBundle> AssetBundleSystem::GetLoadedAssetBundle(std::string_view name) const {
  auto found = loaded_.find(name);
  return found == loaded_.end() ? nullptr : found->second.assetBundle.get();
}
Ref<engine::AssetBundle> AssetBundleSystem::GetLoadedOriginalAssetBundle(
    std::string_view name) const {
  auto found = loaded_.find(name);
  return found == loaded_.end() ? nullptr : found->second.originalAssetBundle;
}
std::vector<std::string> AssetBundleSystem::GetAllLoadedAssetBundleNames() const {
  std::vector<std::string> names;
  for (const auto& [name, info] : loaded_) names.push_back(name);
  return names;
}

}  // namespace slots
