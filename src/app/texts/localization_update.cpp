/*
 * Fetches a small configuration, decides from it whether a corrected text table applies, and
 * imports that table from the saved copy or from a fresh download. InitAsync runs the steps in
 * order: CheckUpdateState reads the configData that the first download sets, and its answer
 * selects the source of the text. In the states that rule an update out the text stays empty, and
 * Import_CSV then changes nothing. LocalizationImportCSV is a separate way in, for tables that the
 * caller supplies.
 */
#include "app/texts/localization_update.h"

#include "app/assets/file_path.h"
#include "app/base/log.h"
#include "app/base/settings.h"
#include "app/data/config.h"
#include "app/device/publisher.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "engine/io/files.h"
#include "engine/io/http.h"
#include "engine/platform/device.h"
#include "engine/text/encoding.h"
#include "engine/text/format.h"
#include "engine/text/json.h"
#include "engine/text/text.h"

namespace client {

FIELDS(LocalizationUpdateManager::Config, AppVersion, checksum)
FIELDS(LocalizationUpdateManager)

namespace {

std::string LocalCopy() {
  return Managers::Publisher().CurrentPlatform().MakeSaveDataPath(
      LocalizationUpdateManager::FileName);
}

// With version 7 the path ends in "/localization/real/7/Localization.csv", so each version has its
// own folder.
std::string UrlOf(std::string_view file) {
  const ConfigDatas& config = Managers::Data().Config();
  return Format("{0}/localization/{1}/{2}/{3}", config.CDNUrl, "real",
                config.ConfigData->LocalizationVersion, file);
}

}  // namespace

std::string LocalizationUpdateManager::ConfigURL() const {
  DebugLog::KELog(Format("Global.LocalizationVersion {0}",
                         Managers::Data().Config().ConfigData->LocalizationVersion));
  return UrlOf(ConfigFileName);
}
std::string LocalizationUpdateManager::LocalizationFileURL() const { return UrlOf(FileName); }

Routine LocalizationUpdateManager::InitAsync() {
  DebugLog::KELog("[InitAsync]");
  // A failed download leaves the former configData in place, and the check below then works with
  // that.
  if (Held<Config> config = co_await CorDownloadLocalizationConfig()) configData = config;
  eUpdateState state = CheckUpdateState();
  DebugLog::KELog("Localization Update State " + EnumName(state));
  std::string text;
  if (state == eUpdateState::ReadFile) {
    text = files::Read(LocalCopy()).value_or("");
  } else if (state == eUpdateState::DoUpdate) {
    text = co_await CorDownloadLocalizationFile();
    // The copy is what CheckUpdateState hashes on the next run; an empty download must not
    // overwrite it.
    if (!text.empty()) AssetBundles::Utility::TrySaveFile(LocalCopy(), text);
  }
  Import_CSV(std::move(text));
}

Task<Held<LocalizationUpdateManager::Config>>
LocalizationUpdateManager::CorDownloadLocalizationConfig() {
  HttpAnswer answer = co_await Http::Send({.url = ConfigURL(), .timeout = 60});
  try {
    if (answer.Ok()) co_return ReadRecord<Config>(answer.body);
    DebugLog::KELog(answer.error);
  } catch (const JsonError& error) {
    // A malformed body ends like a failed request: logged, and null for the caller.
    DebugLog::KELog(error.what());
  }
  co_return nullptr;
}

Task<std::string> LocalizationUpdateManager::CorDownloadLocalizationFile() {
  // The attempts follow one another without a pause, and the first good answer ends the loop.
  for (int attempt = 1; attempt <= MaxRetryCount; ++attempt) {
    HttpAnswer answer =
        co_await Http::Send({.url = LocalizationFileURL(), .maxBytes = Http::kMaxBundleBytes});
    if (answer.Ok()) co_return std::move(answer.body);
    DebugLog::KELog(answer.error);
  }
  co_return "";
}

LocalizationUpdateManager::eUpdateState LocalizationUpdateManager::CheckUpdateState() const {
  using enum eUpdateState;
  if (!configData) return NotExsitsConfigFile;
  // A substring search, so one configuration can serve several versions: "1.4.0,1.4.1" contains
  // "1.4.1".
  if (configData->AppVersion.find(Device::Current().appVersion) == std::string::npos)
    return NotEqualAppVersion;
  if (configData->checksum.empty()) return NullCheckSum;
  std::string copy = LocalCopy();
  if (!files::Exists(copy)) return DoUpdate;
  // A copy whose MD5 differs is outdated or damaged, and either way it is fetched again.
  return Utils::FilePath::GetMD5FromFile(copy) == configData->checksum ? ReadFile : DoUpdate;
}

bool LocalizationUpdateManager::Import_CSV(std::string text) {
  Ref<LanguageSource> source =
      Localization::Current().FindSource(Settings::Current().mainLanguageSource);
  // The pairs go first; replacing single "\r" before them would turn each "\r\n" into two line
  // breaks.
  text = text::Replace(text::Replace(text, "\r\n", "\n"), "\r", "\n");
  // ImportCsv returns an error text, so an empty result means success.
  if (!source || text.empty() || !source->ImportCsv(text).empty()) return false;
  // The first source that has a key counts, and most corrected keys stand in the other ones.
  for (const Ref<LanguageSource>& other : Resources::LoadAll<LanguageSource>())
    if (other != source) Localization::Current().AddSource(other);
  return true;
}

// Unlike Import_CSV, this takes the source by name and applies the result at once, but only after
// an import without errors.
bool LocalizationImportCSV::Import(std::string_view text, std::string_view sourceName,
                                   LanguageSource::Update update) {
  Ref<LanguageSource> source = Localization::Current().FindSource(sourceName);
  if (text.empty() || !source) return false;
  if (std::string error = source->ImportCsv(text, update); !error.empty()) {
    DebugLog::KELog("Import_CSV : error : " + error);
    return false;
  }
  Localization::Current().Apply();
  return true;
}

bool LocalizationImportCSV::ImportFile(const std::string& path, const std::string& encoding,
                                       std::string_view sourceName, LanguageSource::Update update) {
  // An unreadable file counts as empty text, which Import refuses.
  return !path.empty() &&
         Import(text::Decode(files::Read(path).value_or(""), encoding), sourceName, update);
}

}  // namespace client
