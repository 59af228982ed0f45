#pragma once
// Corrected and added texts from the content server.
#include "app/base/held.h"
#include "engine/content/localization.h"

namespace client {

class LocalizationUpdateManager : public Component {
  COMPONENT(LocalizationUpdateManager, Component)
 public:
  static constexpr int MaxRetryCount = 3;
  static constexpr std::string_view ConfigFileName = "LocalizationConfig.json";
  static constexpr std::string_view FileName = "Localization.csv";

  struct Config {
    RECORD(Config)
    std::string AppVersion;  // the versions that the file is for
    std::string checksum;    // its MD5
  };
  enum class eUpdateState : int {
    NotExsitsConfigFile,
    EqualVersion,
    NotEqualAppVersion,
    NullCheckSum,
    DoUpdate,
    ReadFile
  };

  Held<Config> configData;  // of the last download that worked

  // Throws JsonError if the server's configuration is malformed.
  Routine InitAsync();
  Task<Held<Config>> CorDownloadLocalizationConfig();  // none where it failed
  Task<std::string> CorDownloadLocalizationFile();     // empty where it failed
  eUpdateState CheckUpdateState() const;
  bool Import_CSV(std::string text);  // into the main table; what is shown already stays
  std::string ConfigURL() const;
  std::string LocalizationFileURL() const;
};
ENUM_NAMES(LocalizationUpdateManager::eUpdateState, NotExsitsConfigFile, EqualVersion,
           NotEqualAppVersion, NullCheckSum, DoUpdate, ReadFile)

// Imports a CSV table into a language source and refreshes the texts on screen.
namespace LocalizationImportCSV {
bool Import(std::string_view text, std::string_view sourceName, LanguageSource::Update update);
// `encoding` is a name such as "UTF-8" or "EUC-KR".
bool ImportFile(const std::string& path, const std::string& encoding, std::string_view sourceName,
                LanguageSource::Update update);
}  // namespace LocalizationImportCSV

}  // namespace client
