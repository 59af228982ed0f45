/*
 * Runs the bundle part of the start: it fetches the configuration, works out which bundles are out
 * of date, has the manager download and load them, and then saves the configuration. The saved
 * copy is the record of what was downloaded, and the next start compares the new configuration
 * with it. It is therefore written last, and only when the download list is empty.
 */
#include "app/assets/bundle_initializer.h"

#include "app/assets/assets.h"
#include "app/assets/bundle_loader.h"
#include "app/assets/file_path.h"
#include "app/assets/resources.h"
#include "app/base/log.h"
#include "app/device/build.h"
#include "app/device/publisher.h"
#include "app/hub/managers.h"
#include "app/popups/popup.h"
#include "app/texts/localize.h"
#include "engine/content/localization.h"
#include "engine/io/files.h"
#include "engine/io/http.h"
#include "engine/text/json.h"
#include "engine/text/text.h"

namespace client {

namespace Utility = AssetBundles::Utility;

namespace {

struct Initializing {
  Event<> event;
};

std::string SavePath(std::string_view name) {
  return Managers::Publisher().CurrentPlatform().MakeSaveDataPath(name);
}

// Whether to download the bundle. Its name becomes a file path, so it must be safe; of the bundles
// made per language, only the player's is wanted.
bool IsWanted(std::string_view bundleName) {
  if (!files::Join("", bundleName)) {
    LogWarning("a bundle has a name that is no relative path: " + std::string(bundleName));
    return false;
  }
  auto has = [&](std::string_view part) { return bundleName.find(part) != bundleName.npos; };
  // Tested first, since these names also contain "localize_". Just one of the two sound languages
  // is wanted, so "sounds_localize_en" is left out for a Chinese player.
  if (has("sounds_localize_")) return has(Utils::Localize::IsCNLanguage() ? "_zh-cn" : "_en");
  // English is kept for all players because GetLocalizedSprite falls back to it. Otherwise a
  // player with the code "ko" gets the names with "_ko".
  if (!has("localize_") || has("_en")) return true;
  return has("_" + text::ToLower(Localization::Current().LanguageCode()));
}

}  // namespace

Event<>& AssetBundleInitializer::OnInitialize() { return RunState<Initializing>().event; }

Routine AssetBundleInitializer::Initialize() {
  AssetBundleManager& bundles = Managers::AssetBundle();
  OnInitialize().Raise();
  bundles.IsInitiliazed = false;
  bundles.DownloadRootUrl = Managers::Publisher().CurrentPublisher().GetAssetBundleUrl();
  co_await CorDownloadConfigFile();
  // A failed fetch leaves Config alone, so one held from an earlier call is enough to go on with.
  if (!bundles.Config) {  // nothing to go on with
    bundles.OnError_RetryCountExceeded();
    co_return;
  }

  if (Utils::Platform::IsIOSPlatform && !bundles.DownloadList.empty()) {
    // Bytes to binary megabytes: 5,767,168 / 1,048,576 = 5.5.
    double megabytes = static_cast<double>(bundles.GetBundleSize(bundles.DownloadList)) / (1 << 20);
    co_await Managers::Popup().OpenConfirmPopupWithOneBtn(
        LocalizeWapper::GetString("TEXT_BUNDLEMGR_NOTICE_T"),
        LocalizeWapper::Format("TEXT_BUNDLEMGR_NOTICE_MSG", ToText(megabytes, "0.##")));
    Managers::Resource().InstantiateFromResources("Prefabs/FindCardGame", Managers::Popup().object);
  }

  if (bundles.DownloadList.empty())
    co_await bundles.LoadAssetBundle();
  else
    co_await bundles.DownloadAndLoadAssetBundles();
  // Bundles that failed to download are still on the list, and the next start must retry them.
  if (bundles.DownloadList.empty()) SaveBuildConfigFile();
}

// Returns either with the configuration applied or, once the attempts are used up, with the
// manager unchanged. A broken answer is retried just like a failed request.
Routine AssetBundleInitializer::CorDownloadConfigFile() {
  AssetBundleManager& bundles = Managers::AssetBundle();
  std::string url = bundles.DownloadRootUrl + std::string(bundles.BundleConfigFileName);
  for (int attempt = 0;;) {
    HttpCall request = Http::Send({.url = url, .timeout = 60});
    do co_await EndOfFrame();
    while (!request.IsDone());
    std::string error = request.Answer().error;
    if (error.empty()) try {
        ApplyConfig(request.Answer().body);
        co_await NextFrame();
        co_return;
      } catch (const JsonError& broken) {
        // The text is carried out of the handler because a coroutine cannot wait inside a catch
        // block; the pause follows below.
        error = broken.what();
      }
    LogWarning(
        Format("Config file download failed with error :: {0} retry time :: {1}", error, attempt));
    // The network is tested first, so attempts made while offline are not counted and the loop
    // goes on until the connection returns.
    if (IsNetworkReachable() && ++attempt >= DownloadRetryTime) co_return;
    const double next = Clock::Real() + kDownloadPause;
    co_await Until([next] { return Clock::Real() >= next && IsNetworkReachable(); });
  }
}

void AssetBundleInitializer::ApplyConfig(const std::string& file) {
  auto remote = ReadRecord<BundleConfig>(file);
  constexpr size_t kMostBundles = 500;  // they are all downloaded at once
  if (std::max(remote.AssetBundles.size(), remote.PreloadBundles.size()) > kMostBundles)
    throw JsonError("too many bundles");
  // Filtering comes before any use of the names, as they are turned into file paths further down.
  FilterAssetBundles(remote);
  FilterPreloadBundles(remote);
  AssetBundleManager& bundles = Managers::AssetBundle();
  std::string path = SavePath(bundles.BundleConfigFileName);
  DebugLog::KELog("Assetbundle Save Path :: " + path);

  // Stands when there is no readable saved copy: then the preload bundles alone are fetched. A
  // broken copy throws before the assignment below, so this choice survives.
  std::vector<std::string> wanted = remote.PreloadBundles;
  std::string saved;
  if (Utility::TryReadTextFile(path, saved)) try {
      wanted = GetDownloadList(ReadRecord<BundleConfig>(saved), remote);
    } catch (const JsonError& broken) {
      LogWarning("the saved bundle configuration is broken: " + std::string(broken.what()));
    }
  // Moves remote away, so the comparison with the saved copy has to be finished by now.
  bundles.SetConfig(std::move(remote));
  bundles.SetDownloadList(std::move(wanted));
  // The text is kept unfiltered. After a change of language the saved copy thus already lists the
  // new bundles with equal hashes, and it is IsSaved that finds their files missing and has them
  // downloaded.
  buildConfigData = file;
}

void AssetBundleInitializer::FilterAssetBundles(BundleConfig& config) const {
  std::erase_if(config.AssetBundles, [](const BundleInfo& info) { return !IsWanted(info.name); });
}
void AssetBundleInitializer::FilterPreloadBundles(BundleConfig& config) const {
  std::erase_if(config.PreloadBundles, [](const std::string& name) { return !IsWanted(name); });
}

std::vector<std::string> AssetBundleInitializer::GetDownloadList(const BundleConfig& local,
                                                                 const BundleConfig& remote) {
  // The keys are views into local, so the map must not outlive this call. Of entries with the same
  // name the first one counts.
  std::unordered_map<std::string_view, const BundleInfo*> known;
  for (const BundleInfo& info : local.AssetBundles) known.emplace(info.name, &info);
  std::vector<std::string> names;
  for (const BundleInfo& info : remote.AssetBundles) {
    auto same = known.find(info.name);
    // A saved hash "a1" against a new "b2" means a download even if a file is there. The disk is
    // read only when the hashes agree.
    bool current = same != known.end() && same->second->hash == info.hash &&
                   AssetBundleManager::IsSaved(info, SavePath(info.name));
    if (!current) names.push_back(info.name);
  }
  return names;
}

// Written too early, the new hashes would vouch for old files: one that happened to have the
// stated size would pass as current and never be replaced.
void AssetBundleInitializer::SaveBuildConfigFile() {
  std::string path = SavePath(AssetBundleManager::BundleConfigFileName);
  if (path.empty() || buildConfigData.empty()) return;
  DebugLog::KELog("## SaveBuildConfigFile");
  Utility::TrySaveFile(path, buildConfigData);
}

}  // namespace client
