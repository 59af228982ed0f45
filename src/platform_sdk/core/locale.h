#pragma once
// Language, country and time zones, in the platform's formats.
#include "engine/text/datetime.h"
#include "platform_sdk/sdk.h"
#include "platform_sdk/web_view_types.h"

namespace vyrex {

struct Locale {
  static Locale& Current() { return RunState<Locale>(); }

  std::string vyrexLanguageCode, vyrexCountryCode;  // of the device: "ko", "KR"
  std::string GeoCountryCode;                       // where the platform sees the caller

  void Get2LetterISOCodeFromSystemLanguage();
  static std::string ConvertLocaleCode(std::string language, std::string country);
  std::string GetLocaleCode() const {  // "ko-KR"
    return ConvertLocaleCode(vyrexLanguageCode, vyrexCountryCode);
  }
};

// How the platform's pages name a locale: "en-us" has the language "en", but "zh-cn" is its own.
struct PageLocale {
  std::string code, language, country;
  explicit PageLocale(WebViewLocaleCode locale);
};

struct TimeZone {
  enum class VyrexTimeZoneType : int { UTC, KST, CST, TST };
  struct Info {
    std::string id;
    TimeSpan baseUtcOffset;
    std::string displayName, standardDisplayName;
  };
  static TimeZone& Current() { return RunState<TimeZone>(); }
  TimeZone();

  Info VyrexTimeZoneInfo;                 // that of the platform's records
  std::optional<Info> LocalTimeZoneInfo;  // the device's, once the Android library has told it

  void SetVyrexTimeZoneInfo(VyrexTimeZoneType type);
  void LoadLocalTimeZone();
  void ConvertJsonToTimeZone(std::string_view json);
  std::string GetVyrexTimeZoneDisplayName() const { return VyrexTimeZoneInfo.displayName; }
  std::string GetLocalTimeZoneDisplayName() const;
  std::string GetCurrentDateTime() const;  // in the platform's zone: "2026-12-26 18:30:00"
};

}  // namespace vyrex
