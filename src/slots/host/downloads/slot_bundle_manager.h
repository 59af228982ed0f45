#pragma once
// Knows where the bundles of slot machines are, on the content server and on the device, and which
// have to be downloaded. Each machine has up to three; the numbered machines share "slot_common".
#include "app/assets/bundle_config.h"
#include "app/base/held.h"
#include "slots/host/downloads/slot_download_manager.h"

namespace client {

class SlotBundleManager : public Component {
  COMPONENT(SlotBundleManager, Component)
 public:
  // The slot types: the folders on the content server.
  static constexpr std::string_view S2 = "s2";          // numbered machines
  static constexpr std::string_view Pelora = "pelora";  // the older ones
  static constexpr std::string_view Info = "info";      // loading screens and help of both
  static constexpr std::string_view CommonBundle = "slot_common";
  static constexpr std::string_view BundleConfigS2FileName = "BundleConfig_S2.json";
  static constexpr std::string_view BundleConfigPeloraFileName = "BundleConfig_HD.json";
  static constexpr std::string_view BundleConfigInfoFileName = "BundleConfig_Info.json";

  SlotDownLoadManager& Downloader() const { return *downloader_; }

  // Brings the configurations of the folders and the common bundle up to date, as far as they can
  // be had. Without a new configuration, the one of an earlier log-in counts.
  Routine UpdateSlotBundleConfig();
  Routine UpdateSlotBundleConfig(std::string_view slotType);
  // Tries again for what the log-in could not get. All machines need it.
  Routine BringMissing();

  // --- names and places. Bundles are named with or without ".ludra3d".
  static std::string GetAssetBundleName(int gameID, SLOT_ASSET_TYPE type);
  static std::string GetAssetBundleFileExtensionName(int gameID, SLOT_ASSET_TYPE type);
  static std::string_view GetAssetPlatformSubPath() { return "Android"; }
  static std::string GetDataPath(std::string_view subPath);  // below the persistent data folder
  static std::string_view GetSlotType(int gameID, SLOT_ASSET_TYPE type);
  static std::string GetSlotBundleDownLoadUrl(std::string_view slotType);
  static std::string GetSlotAssetBundleDownLoadUrl(std::string_view slotType,
                                                   std::string_view bundleName);
  static std::string GetSlotAssetBundleLocalPath(std::string_view bundleName);
  static std::string GetSlotAssetBundleLocalUrl(std::string_view bundleName);
  // Empty for an unknown type.
  static std::string GetSlotBundleConfigDownLoadUrl(std::string_view slotType);
  static std::string GetSlotBundleConfigLocalPath(std::string_view slotType);

  // --- files. Writing and deleting throw on an I/O error.
  static bool IsExist(const std::string& path);
  static void FileDelete(const std::string& path,
                         std::function<void(const std::exception&)> onError = nullptr);
  static void WriteSlotFile(const std::string& path, std::string_view data, size_t size);

  // --- what is installed
  void SetBundleConfigData(std::string_view slotType, Held<BundleConfig> config);
  Held<BundleConfig> GetBundleConfigData(std::string_view slotType) const;
  // Writes the file and records its hash. False: it can't be written, or isn't the one that the
  // configuration states. That is fetched anew, as there may have been a release since the log-in.
  Task<bool> InstallSlotAsset(std::string_view slotType, std::string_view bundleName,
                              std::string_view bytes);
  void SaveSlotInstallInfo(std::string_view slotType, std::string_view bundleName);
  static std::string GetInstalledSlotAssetHash(std::string_view bundleName);  // empty: none
  bool IsRequiredDownLoad_SlotAsset(std::string_view slotType, std::string_view bundleName) const;
  SLOT_ASSET_INSTALL_STATE IsRequiredDownLoad_SlotAssetById(int gameID, SLOT_ASSET_TYPE type) const;

 protected:
  void OnCreated() override;

 private:
  const BundleInfo* FindInfo(std::string_view slotType, std::string_view bundleName) const;
  bool IsSaved(std::string_view slotType, std::string_view bundleName) const;
  Routine UpdateCommonBundle();

  Ref<SlotDownLoadManager> downloader_;
  HttpCall common_;  // of the common bundle
  // By slot type.
  std::map<std::string, Held<BundleConfig>, std::less<>> configs_;
};

}  // namespace client
