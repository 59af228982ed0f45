#pragma once

namespace client {

struct BundleConfig;

// Brings the bundles up to date before the lobby is entered.
class AssetBundleInitializer {
 public:
  static Event<>& OnInitialize();

  int DownloadRetryTime = 3;
  std::string buildConfigData;  // the configuration file as it came

  Routine Initialize();
  Routine CorDownloadConfigFile();
  void FilterAssetBundles(BundleConfig& config) const;  // drops those of other languages
  void FilterPreloadBundles(BundleConfig& config) const;
  // The bundles that are new, changed or missing.
  static std::vector<std::string> GetDownloadList(const BundleConfig& local,
                                                  const BundleConfig& remote);
  void SaveBuildConfigFile();

 private:
  void ApplyConfig(const std::string& file);  // throws JsonError
};

}  // namespace client
