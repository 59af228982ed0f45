#pragma once
// Where the bundles of slot machines are, at the operator's and on the device, and which of them
// have to be downloaded. Each machine has up to three; the numbered ones share "slot_common".
#include "app/assets/bundle_config.h"
#include "app/base/held.h"
#include "slots/host/downloads/slot_download_manager.h"

namespace client {

class SlotBundleManager : public Component {
  COMPONENT(SlotBundleManager, Component)
 public:
  // The folders at the operator's, which are the slot types below.
  static constexpr std::string_view S2 = "s2";          // numbered machines
  static constexpr std::string_view Pelora = "pelora";  // the older ones
  static constexpr std::string_view Info = "info";      // loading screens and help of both
  static constexpr std::string_view CommonBundle = "slot_common";

  SlotDownLoadManager& Downloader() const { return *downloader_; }

  // Brings the configurations of the folders and the common bundle up to date, as far as they can
  // be had.
  Routine UpdateSlotBundleConfig();

  // --- names and places. Bundles are named with or without ".ludra3d".
  static std::string GetAssetBundleName(int gameID, SLOT_ASSET_TYPE type);
  static std::string_view GetSlotType(int gameID, SLOT_ASSET_TYPE type);
  static std::string GetSlotBundleDownLoadUrl(std::string_view slotType);
  static std::string GetSlotAssetBundleDownLoadUrl(std::string_view slotType,
                                                   std::string_view bundleName);
  static std::string GetSlotAssetBundleLocalPath(std::string_view bundleName);
  static std::string GetSlotAssetBundleLocalUrl(std::string_view bundleName);
  // Empty for an unknown type.
  static std::string GetSlotBundleConfigDownLoadUrl(std::string_view slotType);
  static std::string GetSlotBundleConfigLocalPath(std::string_view slotType);

  // --- what is installed
  void SetBundleConfigData(std::string_view slotType, Held<BundleConfig> config);
  Held<BundleConfig> GetBundleConfigData(std::string_view slotType) const;
  // Writes the file and notes its version. Throws where there is no place for it.
  void InstallSlotAsset(std::string_view slotType, std::string_view bundleName,
                        std::string_view bytes);
  void SaveSlotInstallInfo(std::string_view slotType, std::string_view bundleName);
  static std::string GetInstalledSlotAssetHash(std::string_view bundleName);  // empty: none
  bool IsRequiredDownLoad_SlotAsset(std::string_view slotType, std::string_view bundleName) const;
  SLOT_ASSET_INSTALL_STATE IsRequiredDownLoad_SlotAssetById(int gameID, SLOT_ASSET_TYPE type) const;

 protected:
  void OnCreated() override;

 private:
  const BundleInfo* FindInfo(std::string_view slotType, std::string_view bundleName) const;

  Ref<SlotDownLoadManager> downloader_;
  // By slot type; only what this run has downloaded.
  std::map<std::string, Held<BundleConfig>, std::less<>> configs_;
};

}  // namespace client
