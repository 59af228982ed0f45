/*
 * Keeps a build's start parameters and copies the store and the package name into the default log
 * data, so both should be set through these methods and not by their fields.
 */
#include "platform_sdk/settings.h"

#include "platform_sdk/core/log_data.h"

namespace vyrex {

void VyrexSettings::SetDownloadPlatform(DownloadPlatform store) {
  downloadPlatform = store;
  VyrexDefaultLogData::Current().SetLogData("I_Store", std::to_string(static_cast<int>(store)));
}

void VyrexSettings::SetPackageName(std::string name) {
  packageName = std::move(name);
  VyrexDefaultLogData::Current().SetLogData("I_PackageName", packageName);
}

void VyrexSettings::SetTimeZoneInfo(TimeZone::VyrexTimeZoneType type) {
  TimeZone::Current().SetVyrexTimeZoneInfo(type);
}

}  // namespace vyrex
