#pragma once
// The platform's start parameters, and the settings of a build.

#include "engine/core/asset.h"
#include "platform_sdk/core/locale.h"

namespace vyrex {

enum class DownloadPlatform : int {
  GooglePlay,
  AppStore,
  OneStore,
  Portal,
  APK,
  MSStore,
  None = 100
};
ENUM_NAMES(DownloadPlatform, GooglePlay, AppStore, OneStore, Portal, APK, MSStore, None)

enum class Zone : int { QA, REAL, DEV, REVIEW };
ENUM_NAMES(Zone, QA, REAL, DEV, REVIEW)

struct VyrexSettings {
  DownloadPlatform downloadPlatform = DownloadPlatform::None;
  std::string packageName = "Local";
  vyrex::Zone zone = vyrex::Zone::DEV;
  bool bAutoLogin = true;

  // Log records name these two from then on.
  void SetDownloadPlatform(DownloadPlatform store);
  void SetPackageName(std::string name);
  static void SetTimeZoneInfo(TimeZone::VyrexTimeZoneType type);  // of all the platform's records
};

// The build's own settings. The built-in resources have one, named "vyrexSettings".
class VyrexSharedSettings : public engine::Asset {
  ASSET(VyrexSharedSettings, engine::Asset)
 public:
  std::string TitleId;  // of the game on the platform; part of every path
  bool UseTreskoKit = false;
  std::string OneStoreLicenseKey;
  std::string iosGoogleClientID;
  bool UseChatKit = false;
  std::vector<std::string> browseWebList;  // for the Android library
  std::string NSUserTrackingUsageDescription =
      "‘허용’ 시 데이터는 맞춤형 정보 제안을 위해 사용 됩니다.";
  std::string NSPhotoLibraryUsageDescription = "사진 및 동영상 촬영을 위한 카메라 사용 권한";
  std::vector<std::string> microsoftTestProductIds = {"test_product_1", "test_product_2"};
  // Which log levels go to telemetry.
  bool UseWarningLog = false;
  bool UseErrorLog = true;
  bool UseExceptionLog = true;
  // What the platform writes to the log.
  bool VisibleVyrexTraceLog = true;
  bool VisibleVyrexTraceWarning = true;
  bool VisibleVyrexTraceError = true;
};

}  // namespace vyrex
