/*
 * Works out the names, URLs and local paths of machine bundles, compares what is on the device
 * with the configurations from the content server, and installs what has arrived. FindInfo looks a
 * bundle up in configs_, and the checks for installing and for downloading both go by its answer.
 * An install writes the file and then stores the stated hash in Preferences, where later checks
 * compare it. At the log-in the configurations come before the common bundle, since they decide
 * whether it is fetched.
 */
#include "slots/host/downloads/slot_bundle_manager.h"

#include "app/assets/assets.h"
#include "app/assets/file_path.h"
#include "app/base/log.h"
#include "app/data/config.h"
#include "app/device/build.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/texts/format.h"
#include "engine/io/files.h"
#include "engine/io/http.h"
#include "engine/io/preferences.h"
#include "engine/text/format.h"
#include "engine/text/json.h"

namespace client {

FIELDS(SlotBundleManager)

using enum SLOT_ASSET_TYPE;
using enum SLOT_ASSET_INSTALL_STATE;

namespace {

constexpr std::string_view kExtension = ".ludra3d";
struct Folder {
  std::string_view slotType, configFile;
};
// Ties each slot type to its configuration file. A type that isn't listed here has no
// configuration path, and the log-in fetches the folders in this order.
constexpr Folder kFolders[] = {
    {SlotBundleManager::S2, SlotBundleManager::BundleConfigS2FileName},
    {SlotBundleManager::Pelora, SlotBundleManager::BundleConfigPeloraFileName},
    {SlotBundleManager::Info, SlotBundleManager::BundleConfigInfoFileName}};

std::string_view ConfigFileOf(std::string_view slotType) {
  auto found = std::ranges::find(kFolders, slotType, &Folder::slotType);
  return found == std::end(kFolders) ? std::string_view() : found->configFile;
}

// Accepts a name with or without the extension: "slot_1012" and "slot_1012.ludra3d" both give
// "slot_1012.ludra3d". Paths, URLs, hash keys and configuration lookups go through it, so both
// spellings reach the same bundle.
std::string FileName(std::string_view bundleName) {
  if (bundleName.ends_with(kExtension)) bundleName.remove_suffix(kExtension.size());
  return Utils::String::SetString(bundleName, kExtension);
}
// The slot types share this one local folder, so bundle names have to differ between them.
std::string LocalPath(std::string_view file) {
  return SlotBundleManager::GetDataPath(Utils::String::SetString("AssetBundles/SlotGame/", file));
}
// Changing this key would lose the hashes already stored, and the installed bundles would count as
// out of date.
std::string HashKey(std::string_view bundleName) { return "HASH_" + FileName(bundleName); }

}  // namespace

void SlotBundleManager::OnCreated() { downloader_ = object->AddComponent<SlotDownLoadManager>(); }

// --- names and places ---------------------------------------------------------------------------

std::string SlotBundleManager::GetAssetBundleName(int gameID, SLOT_ASSET_TYPE type) {
  // Only numbers above 1000 get the prefix: 1012 gives "slot_1012", its loading screen
  // "slot_1012_ext", and the help of 950 is "950_help".
  std::string name = (gameID > 1000 ? "slot_" : "") + std::to_string(gameID);
  return name + (type == ASSET_TYPE_LOAD ? "_ext" : type == ASSET_TYPE_HELP ? "_help" : "");
}
std::string SlotBundleManager::GetAssetBundleFileExtensionName(int gameID, SLOT_ASSET_TYPE type) {
  return FileName(GetAssetBundleName(gameID, type));
}
std::string SlotBundleManager::GetDataPath(std::string_view subPath) {
  return Utils::FilePath::GetDataPath(subPath);
}
std::string_view SlotBundleManager::GetSlotType(int gameID, SLOT_ASSET_TYPE type) {
  if (type == ASSET_TYPE_LOAD || type == ASSET_TYPE_HELP) return Info;
  return gameID < 1000 ? Pelora : S2;  // game 1000 is stored with the numbered machines
}

std::string SlotBundleManager::GetSlotBundleDownLoadUrl(std::string_view slotType) {
  const ConfigDatas& config = Managers::Data().Config();
  return Format("{0}/slot/{1}/{2}/{3}/{4}/", config.CDNUrl,
                Utils::Build::HasSymbol_QM_QA() ? "qa" : "real",
                config.ConfigData->SlotAssetbundleVersion, GetAssetPlatformSubPath(), slotType);
}
std::string SlotBundleManager::GetSlotAssetBundleDownLoadUrl(std::string_view slotType,
                                                             std::string_view bundleName) {
  return GetSlotBundleDownLoadUrl(slotType) + FileName(bundleName);
}
std::string SlotBundleManager::GetSlotAssetBundleLocalPath(std::string_view bundleName) {
  return LocalPath(FileName(bundleName));
}
std::string SlotBundleManager::GetSlotAssetBundleLocalUrl(std::string_view bundleName) {
  return "file://" + GetSlotAssetBundleLocalPath(bundleName);
}
std::string SlotBundleManager::GetSlotBundleConfigDownLoadUrl(std::string_view slotType) {
  std::string_view file = ConfigFileOf(slotType);
  return file.empty() ? std::string()
                      : Utils::String::SetString(GetSlotBundleDownLoadUrl(slotType), file);
}
std::string SlotBundleManager::GetSlotBundleConfigLocalPath(std::string_view slotType) {
  std::string_view file = ConfigFileOf(slotType);
  return file.empty() ? std::string() : LocalPath(file);
}

// --- files --------------------------------------------------------------------------------------

bool SlotBundleManager::IsExist(const std::string& path) { return files::Exists(path); }
void SlotBundleManager::FileDelete(const std::string& path,
                                   std::function<void(const std::exception&)> onError) {
  Utils::FilePath::FileDelete(path, std::move(onError));
}
void SlotBundleManager::WriteSlotFile(const std::string& path, std::string_view data, size_t size) {
  Utils::FilePath::WriteFile(path, LocalPath(""), data.substr(0, size));
}

// --- what is installed --------------------------------------------------------------------------

void SlotBundleManager::SetBundleConfigData(std::string_view slotType, Held<BundleConfig> config) {
  // Unknown slot types are dropped, so configs_ holds at most one entry for each listed folder.
  if (!ConfigFileOf(slotType).empty())
    configs_.insert_or_assign(std::string(slotType), std::move(config));
}
Held<BundleConfig> SlotBundleManager::GetBundleConfigData(std::string_view slotType) const {
  auto found = configs_.find(slotType);
  return found == configs_.end() ? nullptr : found->second;
}
// Null if the type has no configuration yet or the configuration doesn't list the bundle. The
// pointer leads into the configuration held by configs_, so don't keep it across a co_await: a
// refresh may replace that configuration.
const BundleInfo* SlotBundleManager::FindInfo(std::string_view slotType,
                                              std::string_view bundleName) const {
  Held<BundleConfig> config = GetBundleConfigData(slotType);
  if (!config) return nullptr;
  auto found = std::ranges::find(config->AssetBundles, FileName(bundleName), &BundleInfo::name);
  return found == config->AssetBundles.end() ? nullptr : &*found;
}

// The parameters are views, and a coroutine copies only the views, so the caller has to keep the
// names and bytes alive until the task has ended.
Task<bool> SlotBundleManager::InstallSlotAsset(std::string_view slotType,
                                               std::string_view bundleName,
                                               std::string_view bytes) {
  try {
    const std::string fault =
        AssetBundleManager::CheckBundle(FindInfo(slotType, bundleName), bytes);
    if (!fault.empty()) throw std::runtime_error(FileName(bundleName) + " : " + fault);
    // The file is written before its hash is stored. If writing throws, the old hash stays, and
    // the new version isn't taken for installed.
    WriteSlotFile(GetSlotAssetBundleLocalPath(bundleName), bytes, bytes.size());
    SaveSlotInstallInfo(slotType, bundleName);
    co_return true;
  } catch (const std::exception& error) {  // a full disk, or another file than stated
    DebugLog::KELog(error.what());
  }
  // This stands after the handler because C++ allows no co_await inside a catch block.
  co_await UpdateSlotBundleConfig(slotType);
  co_return false;
}
void SlotBundleManager::SaveSlotInstallInfo(std::string_view slotType,
                                            std::string_view bundleName) {
  // The stored hash is the one that the configuration states, not one computed here. For an
  // unlisted bundle nothing is stored.
  const BundleInfo* info = FindInfo(slotType, bundleName);
  if (!info) return;
  Preferences::SetString(HashKey(bundleName), info->hash);
  Preferences::Save();
  DebugLog::KELog(Format("SaveSlotInstallInfo : {0} {1}", info->name, info->hash));
}
std::string SlotBundleManager::GetInstalledSlotAssetHash(std::string_view bundleName) {
  return bundleName.empty() ? std::string() : Preferences::GetString(HashKey(bundleName));
}

bool SlotBundleManager::IsSaved(std::string_view slotType, std::string_view bundleName) const {
  const BundleInfo* info = FindInfo(slotType, bundleName);
  return AssetBundleManager::IsSaved(info ? *info : BundleInfo(),
                                     GetSlotAssetBundleLocalPath(bundleName));
}
// A bundle that isn't listed, or whose configuration never came, counts as required. The file is
// checked before the hash, because Preferences can still hold a matching hash when the file is
// gone.
bool SlotBundleManager::IsRequiredDownLoad_SlotAsset(std::string_view slotType,
                                                     std::string_view bundleName) const {
  const BundleInfo* info = FindInfo(slotType, bundleName);
  if (!info) return true;
  if (!IsSaved(slotType, bundleName)) {
    DebugLog::KELog(Format("{0} is not installed as a whole", info->name));
    return true;
  }
  std::string installed = GetInstalledSlotAssetHash(bundleName);
  if (installed == info->hash) return false;
  DebugLog::KELog(Format("{0} is out of date : {1} != {2}", info->name, info->hash, installed));
  return true;
}

// NEED_DOWNLOAD is given only for a game bundle, when it or the common bundle it needs isn't
// there; a missing loading screen or help counts as NEED_UPDATE. For example, 1012 without the
// common bundle gives NEED_DOWNLOAD, and with both files in place but a new hash stated for 1012,
// NEED_UPDATE.
SLOT_ASSET_INSTALL_STATE SlotBundleManager::IsRequiredDownLoad_SlotAssetById(
    int gameID, SLOT_ASSET_TYPE type) const {
  if (gameID < 1) return NONE;
  std::string name = GetAssetBundleName(gameID, type);
  std::string_view slotType = GetSlotType(gameID, type);
  // An older common bundle works until the new one has come.
  if (type == ASSET_TYPE_GAME && slotType == S2 &&
      !AssetBundleManager::IsSaved({}, GetSlotAssetBundleLocalPath(CommonBundle)))
    return NEED_DOWNLOAD;
  if (!files::Exists(GetSlotAssetBundleLocalPath(name)))
    return type == ASSET_TYPE_GAME ? NEED_DOWNLOAD : NEED_UPDATE;
  return IsRequiredDownLoad_SlotAsset(slotType, name) ? NEED_UPDATE : NONE;
}

// --- at the log-in ------------------------------------------------------------------------------

Routine SlotBundleManager::UpdateSlotBundleConfig() {
  DebugLog::KELog("[UpdateSlotBundleConfig]");
  for (const Folder& folder : kFolders) co_await UpdateSlotBundleConfig(folder.slotType);
  co_await EndOfFrame();
  co_await UpdateCommonBundle();
}

Routine SlotBundleManager::UpdateSlotBundleConfig(std::string_view slotType) {
  // The login waits for it. What is missing then is asked for with the first machine.
  HttpAnswer answer =
      co_await Http::Send({.url = GetSlotBundleConfigDownLoadUrl(slotType), .timeout = 10});
  std::string path = GetSlotBundleConfigLocalPath(slotType);
  if (answer.Ok()) try {
      // Parsed before anything is stored: if ReadRecord throws, the configuration in memory and
      // the saved file both stay as they were.
      SetBundleConfigData(slotType, ReadRecord<BundleConfig>(answer.body));
      DebugLog::KELog(path);
      AssetBundles::Utility::TrySaveFile(path, answer.body);
      co_return;
    } catch (const std::exception&) {
      DebugLog::SendApplicationInsightLog("UpdateSlotBundleConfig Error");
    }
  // A configuration that is already in memory is kept; the saved file is read only when there is
  // none, as after a start without a connection.
  if (GetBundleConfigData(slotType)) co_return;
  try {
    if (std::optional<std::string> saved = files::Read(path))
      SetBundleConfigData(slotType, ReadRecord<BundleConfig>(*saved));
  } catch (const std::exception& error) {
    // A file that can't be parsed leaves the type without a configuration, and BringMissing asks
    // for it again.
    DebugLog::KELog(path + " : " + error.what());
  }
}

Routine SlotBundleManager::UpdateCommonBundle() {
  if (!IsRequiredDownLoad_SlotAsset(S2, CommonBundle)) co_return;
  // The log-in may still be waiting for it, or a download that was cancelled has brought it.
  if (!common_.Answer().Ok())
    common_ = Http::Send({.url = GetSlotAssetBundleDownLoadUrl(S2, CommonBundle),
                          .maxBytes = Http::kMaxBundleBytes});
  // This copy keeps the answer available after common_ is cleared, as InstallSlotAsset only gets a
  // view of the body.
  HttpCall call = common_;
  co_await SlotDownLoadManager::Arrival(call);
  common_ = {};
  const HttpAnswer& answer = call.Answer();
  if (answer.Ok()) co_await InstallSlotAsset(S2, CommonBundle, answer.body);
}

// Folders that have a configuration, even an old one, aren't asked again here. UpdateCommonBundle
// returns at once if the bundle is up to date.
Routine SlotBundleManager::BringMissing() {
  for (const Folder& folder : kFolders)
    if (!GetBundleConfigData(folder.slotType)) co_await UpdateSlotBundleConfig(folder.slotType);
  co_await UpdateCommonBundle();
}

}  // namespace client
