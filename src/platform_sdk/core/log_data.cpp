/*
 * Keeps the one set of log fields that is shared for the whole run. The constructor fixes which
 * keys exist; device, locale, time zone and payment code then overwrite values, and the SetLogData
 * with three texts adds what belongs to a single record. The result is read as JSON for the log
 * service, as a map for telemetry, or masked for the trace.
 */
#include "platform_sdk/core/log_data.h"

#include "engine/platform/device.h"
#include "platform_sdk/core/locale.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/iap_settings.h"

namespace vyrex {

// A new field has to be listed here first, for SetLogData drops keys that it does not find. The
// empty values keep the field in the record even if nobody fills it.
VyrexDefaultLogData::VyrexDefaultLogData() {
  for (const char* key : {"I_LogId",       "I_LogDetailId",  "I_PID",         "I_GameVersion",
                          "I_UDID",        "I_PlatformADID", "I_OS",          "I_DeviceOSVersion",
                          "I_DeviceModel", "I_CountryCD",    "I_LanguageCD",  "I_Now",
                          "I_TimeZone",    "I_UserTimeZone", "I_SDKVersion",  "I_ConnectIP",
                          "I_LocalIP",     "I_GameCode",     "I_ChannelType", "I_PaymentPlatform",
                          "I_Store",       "I_PackageName",  "I_LogDes"})
    fields_.Set(key, "");
  fields_.Set("I_OS", "1");
}

// Values are copied at the call, so ProjectName has to be set before. Country, language and time
// zones are not touched; Locale and TimeZone write them.
void VyrexDefaultLogData::InitBaseLogData() {
  const Device& device = Device::Current();
  SetLogData("I_GameVersion", device.appVersion);
  SetLogData("I_UDID", Util::DeviceUniqueIdentifier());
  SetLogData("I_DeviceOSVersion", device.operatingSystem);
  SetLogData("I_DeviceModel", device.model);
  SetLogData("I_SDKVersion", Util::Version);
  SetLogData("I_LocalIP", Util::GetLocalIP);
  SetLogData("I_GameCode", Util::Current().ProjectName);
}

void VyrexDefaultLogData::SetLogData(std::string_view key, std::string value) {
  if (fields_.Has(key)) fields_.Set(key, std::move(value));
}
void VyrexDefaultLogData::SetLogData(std::string logId, std::string detailId,
                                     std::string description) {
  SetLogData("I_LogId", std::move(logId));
  SetLogData("I_LogDetailId", std::move(detailId));
  SetLogData("I_LogDes", std::move(description));
  // The time is that of the call, not of the posting, which may come later. If this is the first
  // use of TimeZone, its constructor also fills I_TimeZone, still in time for this record.
  SetLogData("I_Now", TimeZone::Current().GetCurrentDateTime());
}

std::map<std::string, std::string> VyrexDefaultLogData::GetApplicationInsightsStaticProperties()
    const {
  constexpr const char* kEngineVersion = "1.0";
  std::map<std::string, std::string> properties{{"TitleId", Util::TitleId()},
                                                {"LudraVersion", kEngineVersion}};
  // The names lose their prefix for telemetry: "PID" holds the value of "I_PID".
  for (std::string name : {"PID", "PlatformADID", "OS", "CountryCD", "LanguageCD", "TimeZone",
                           "UserTimeZone", "ConnectIP", "LocalIP", "GameCode", "ChannelType",
                           "PaymentPlatform", "Store", "PackageName"})
    properties[name] = GetLogDictData("I_" + name);
  return properties;
}

// The ids are replaced in the finished text, not in the fields, so the record that is sent keeps
// them. With "ab12" as I_UDID, an I_PID of "ab12" turns into "***" too.
std::string VyrexDefaultLogData::ForTrace() const {
  std::string shown = DicToJsonString();
  // A guest's account has the device's id, so it may stand anywhere.
  for (const char* key : {"I_UDID", "I_PlatformADID"})
    if (std::string id = GetLogDictData(key); !id.empty()) shown = text::Replace(shown, id, "***");
  return shown;
}

std::string VyrexDefaultLogData::GetChannelCode(Platform platform) {
  switch (platform) {
    case Platform::Google: return "1001";
    case Platform::FaceBook: return "1002";
    case Platform::IosGameCenter: return "1005";
    case Platform::IosApple: return "1006";
    case Platform::VanTry: return "1007";
    case Platform::Device: return "1008";
    case Platform::Email: return "1009";
    case Platform::UserID: return "1010";
    case Platform::IosGoogle: return "1011";
    case Platform::Line: return "1012";
    // A platform without a case of its own shares this code.
    default: return "1000";
  }
}

void VyrexDefaultLogData::SetPaymentPlatform(StoreOption store) {
  auto code = [&] {
    switch (store) {
      case StoreOption::GooglePlayStore: return "0";
      case StoreOption::AppleInAppStore: return "1";
      case StoreOption::OneStore: return "2";
      case StoreOption::VanTry:
      // Both stores share one code, so a record cannot tell them apart.
      case StoreOption::VPLWeb: return "3";
      case StoreOption::Xsolla: return "4";
      case StoreOption::MicrosoftStore: return "5";
      default: return "100";
    }
  };
  SetLogData("I_PaymentPlatform", code());
}

}  // namespace vyrex
