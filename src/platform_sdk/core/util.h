#pragma once
// The basics of the platform's library: its build settings, facts about the device, the player's
// consents, and its log lines.

#include "platform_sdk/core/http.h"
#include "platform_sdk/core/info.h"
#include "platform_sdk/core/user_info.h"
#include "platform_sdk/result.h"
#include "platform_sdk/settings.h"
#include "platform_sdk/web_view_types.h"

namespace vyrex {

struct Util {
  static Util& Current() { return RunState<Util>(); }

  static constexpr const char* Version = "3.1.1";
  static constexpr const char* GetLocalIP = "172.0.0.1";  // the services know it as "unknown"
  static std::string GetLocalIPAddress() { return GetLocalIP; }

  // --- from the endpoint list
  std::string TamselLogKey;  // proves to the log service who sends
  std::string VanTryOpenClientID;
  std::string ProjectName;
  std::string AppInsightsInstrumentationKey;
  // --- from elsewhere
  std::string GetIP;       // the caller's public address, as the platform sees it
  std::string DeviceADID;  // the advertising id; empty until the Android library tells it

  static VyrexSharedSettings& VyrexSettings();
  static const std::string& TitleId() { return VyrexSettings().TitleId; }
  static std::string DeviceUniqueIdentifier();
  void SetPlatformADID(std::string id);
  static std::string GetChannelType(AuthPlatform platform);
  static std::string GetLogDictData(std::string_view key);
  static std::string GetBuildNumber() { return {}; }     // Android builds have none
  static Task<DeviceLoginInfo> LoginToDevicePlatform();  // to its game services, not the platform

  // --- the terms, on the platform; somebody has to be signed in
  static Task<TermsResult> UpsertTermsInfo(Json body = Json::Object());
  static Task<TermsResult> UpdateTermsInfo(std::map<TermsType, bool> agreed);
  static Task<TermsResult> GetTermsInfo(TermsType type);
  static Task<TermsResult> GetTermsInfoAll();
  // Adds the device's identification to the body, or returns why that failed.
  static Task<Result> AddDevice(Json& body);
  static std::string PlayerDataUrl(std::string_view path);
  // --- and what this device remembers of them
  static void SetTermsAgree();
  static void RemoveTermsAgree();
  static bool IsTermsAgree();
  static void SetAccessAuthorized();  // the notice about permissions was accepted
  static int GetAccessAuthorized();

  // The promotion pages, or the one that is named; none if they can't be loaded.
  static Task<std::optional<std::vector<PromotionInfoData>>> GetPromotionURL(
      WebViewLocaleCode locale, std::string promotionId);

  // The failure in a service's {"error": {"code", "message"}}. `unnamed` stands for a code that is
  // neither a name nor a number.
  static Result ReadError(const Json& answer, int area, DetailCode unnamed = DetailCode::Success);
  // For use between the quotes of a script's string.
  static std::string EscapeToJavascriptString(std::string_view text);

  // --- lines in the log, as far as the build settings want them
  static void VyrexDebug(std::string_view text);
  static void VyrexWarning(std::string_view text);
  static void VyrexError(std::string_view text);
  // A part of the library is used for the first time.
  static void LogKit(std::string_view name, std::string_view className = {},
                     std::string_view store = {});

 private:
  static Task<TermsResult> TermsAPI(VyrexHttp::Mode mode, std::string path, Json body);
};

}  // namespace vyrex
