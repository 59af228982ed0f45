/*
 * Turns the device's language, country and time zone into the platform's forms and copies them
 * into the fields of VyrexDefaultLogData. Get2LetterISOCodeFromSystemLanguage has to run before
 * GetLocaleCode is of use, as both codes start empty. The platform's own zone is there from
 * construction, the device's only after LoadLocalTimeZone has been answered.
 */
#include "platform_sdk/core/locale.h"

#include "engine/platform/device.h"
#include "engine/platform/platform.h"
#include "engine/platform/platform_library.h"
#include "platform_sdk/core/log_data.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/language_codes.h"

namespace vyrex {

void Locale::Get2LetterISOCodeFromSystemLanguage() {
  const Device& device = Device::Current();
  auto language = ParseEnum<LanguageCode>(text::ToLower(device.language));
  auto country = ParseEnum<CountryCode>(text::ToUpper(device.country));
  // The pair is taken whole or not at all: a known "en" with an unknown country gives "ko" and
  // "KR", not "en" and "KR".
  bool known = language && country;
  vyrexLanguageCode = known ? EnumName(*language) : "ko";
  vyrexCountryCode = known ? EnumName(*country) : "KR";
  VyrexDefaultLogData::Current().SetLogData("I_CountryCD", vyrexCountryCode);
  VyrexDefaultLogData::Current().SetLogData("I_LanguageCD", vyrexLanguageCode);
}

std::string Locale::ConvertLocaleCode(std::string language, std::string country) {
  // Chinese is narrowed to the regions CN, SG and TW: "zh" with "HK" becomes "zh-TW", while
  // "zh-SG" stays.
  if (language == "zh" && country != "CN" && country != "SG") country = "TW";
  return language + "-" + country;
}

PageLocale::PageLocale(WebViewLocaleCode locale)
    : code(text::Replace(text::ToLower(EnumName(locale)), "_", "-")) {
  std::vector<std::string> parts = text::Split(code, "-");
  // Chinese keeps the full code because "zh" alone does not tell simplified from traditional
  // script.
  language = parts.front() == "zh" ? code : parts.front();
  country = parts.back();
}

TimeZone::TimeZone() { SetVyrexTimeZoneInfo(VyrexTimeZoneType::KST); }

// The offsets are fixed, without daylight saving: CST is six hours behind UTC all year. The log
// field gets displayName, so for KST it reads "+09:00" and not "KST".
void TimeZone::SetVyrexTimeZoneInfo(VyrexTimeZoneType type) {
  switch (type) {
    case VyrexTimeZoneType::UTC:
      VyrexTimeZoneInfo = {"UTC", {}, "+00:00", "Coordinated Universal Time"};
      break;
    case VyrexTimeZoneType::KST:
      VyrexTimeZoneInfo = {"KST", TimeSpan(9, 0, 0), "+09:00", "Korea Standard Time"};
      break;
    case VyrexTimeZoneType::CST:
      VyrexTimeZoneInfo = {"CST", TimeSpan(-6, 0, 0), "-06:00", "Central Standard Time"};
      break;
    case VyrexTimeZoneType::TST:
      VyrexTimeZoneInfo = {"TST", TimeSpan(8, 0, 0), "+08:00", "Taiwan Standard Time"};
      break;
  }
  VyrexDefaultLogData::Current().SetLogData("I_TimeZone", VyrexTimeZoneInfo.displayName);
}

void TimeZone::LoadLocalTimeZone() {
  engine::Platform::Current().library->GetLocalTimeZone(
      {.OnSuccess =
           [](std::string json) {
             Util::VyrexDebug("VyrexTimeZoneCallBack Result  :: " + json);
             Current().ConvertJsonToTimeZone(json);
           },
       .OnError =
           [](std::string error) {
             Util::VyrexDebug("VyrexTimeZoneCallBack Error  :: " + error);
           }});
}

void TimeZone::ConvertJsonToTimeZone(std::string_view json) {
  try {
    Json zone = Json::Parse(json);
    // The offset comes as a text of minutes: "540" makes nine hours. A text that is no number
    // counts as zero.
    auto minutes = text::Parse<int>(zone.At("baseUtcOffset").Text()).value_or(0);
    LocalTimeZoneInfo = {zone.At("id").Text(), TimeSpan(0, minutes, 0),
                         zone.At("displayName").Text(), zone.At("standardDisplayName").Text()};
    VyrexDefaultLogData::Current().SetLogData("I_UserTimeZone", LocalTimeZoneInfo->displayName);
  } catch (const JsonError& error) {
    LogError(std::string("ConvertJsonToTimeZone Error  :: ") + error.what());
  }
}

std::string TimeZone::GetLocalTimeZoneDisplayName() const {
  return LocalTimeZoneInfo ? LocalTimeZoneInfo->displayName : std::string();
}
// The zone's offset is added to UTC, so 09:30 reads 18:30 under KST. The invariant culture keeps
// the device's language out of the format.
std::string TimeZone::GetCurrentDateTime() const {
  return DateTime::UtcNow()
      .ToOffset(VyrexTimeZoneInfo.baseUtcOffset)
      .ToText("yyyy-MM-dd HH:mm:ss", InvariantCulture());
}

}  // namespace vyrex
