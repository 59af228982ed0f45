/*
 * Starts the platform and holds the sign-in state that follows from it. Initialize checks and
 * stores the settings, then CreateVyrexGameObject connects the Android library and downloads the
 * endpoint list. That list fills Util and VyrexURLS, so whatever needs an address or a client id
 * from it has to come afterwards. Only when the list is loaded does the platform count as
 * initialized, and an automatic login may follow. Failures of the advertising id or the location
 * are logged and do not stop the start.
 */
#include "platform_sdk/core/vyrex.h"

#include "app/base/settings.h"
#include "engine/platform/platform.h"
#include "engine/platform/platform_library.h"
#include "platform_sdk/auth/auth.h"
#include "platform_sdk/core/game_object.h"
#include "platform_sdk/core/http.h"
#include "platform_sdk/core/locale.h"
#include "platform_sdk/core/log.h"
#include "platform_sdk/core/log_data.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/util.h"

namespace vyrex {

namespace {

constexpr const char* kStarted = "Success VyrexSDK Init";
// The {0} is replaced by the title id: for the title abc the path is
// /vyrex-client-config-url-list/abc/Urlist.
constexpr const char* VYREX_CONFIG_URL_TAIL = "/vyrex-client-config-url-list/{0}/Urlist";
constexpr const char* EMPTY_ADID = "00000000-0000-0000-0000-000000000000";
constexpr int VYREX_CONFIG_URL_RETRY_COUNT = 3, GET_ANDROID_ADID_RETRY_COUNT = 3;

// The number of VyrexSDKInitialize, 4, is passed as the area of the failure, not as its detail
// code.
Result StartFailed(std::string message) {
  return Result::Fail(static_cast<int>(DetailCode::VyrexSDKInitialize), std::move(message));
}

// The start does not wait for the answer, so the id may still be empty while the first steps run.
// After a failure EMPTY_ADID is set in its place, which tells "not available" from "not yet
// known".
void AskForAdvertisingId() {
  engine::Platform::Current().library->GetAndroidADIDInternal(
      {.OnSuccess =
           [](std::string id) {
             Util::Current().SetPlatformADID(std::move(id));
             LogInfo("android ID Setting Done  :: ***");
           },
       .OnError =
           [](std::string error) {
             Util::Current().SetPlatformADID(EMPTY_ADID);
             LogWarning("android ID Setting Error :: " + error);
           }},
      GET_ANDROID_ADID_RETRY_COUNT);
}

void ReadEndpoints(const std::string& text) {
  Json endpoints = Json::Parse(text);
  if (!endpoints.IsObject()) throw JsonError("the endpoint list is no object");
  // Every member is checked before the first one is stored, so a list with a nested value is
  // refused without leaving Util half updated.
  for (auto& [name, value] : endpoints.GetMembers())
    if (value.IsObject() || value.IsArray())
      throw JsonError("the endpoint " + name + " is no text");
  Util& util = Util::Current();
  util.TamselLogKey = endpoints["tamselLogKey"].Text(util.TamselLogKey);
  // A missing project name falls back to the title id, while the other fields here keep the value
  // they had.
  util.ProjectName = endpoints["projectName"].Text(Util::TitleId());
  util.VanTryOpenClientID = endpoints["vanTryOpenClientID"].Text(util.VanTryOpenClientID);
  util.AppInsightsInstrumentationKey =
      endpoints["azureAppInsightsInstrumentationKey"].Text(util.AppInsightsInstrumentationKey);
  VyrexURLS::Current().ParseURL(endpoints);
}

void LogStart(const std::string& detailId, const char* what, const std::string& error,
              const std::string& content) {
  Log::SendVyrexLog("vyrex_init", detailId, Json::Object({{what, error}, {"content", content}}));
}

// Tries the delivery network three times, then its origin server twice.
Task<Result> LoadEndpoints() {
  const client::Settings::PlatformService& service = client::Settings::Current().platformService;
  std::string path = text::Replace(VYREX_CONFIG_URL_TAIL, "{0}", Util::TitleId());
  bool isBusy = false;
  // The counter runs 3, 2, 1 for configUrl and then 0 and -1 for originConfigUrl. The failure at
  // -1 is final; the earlier ones are logged as retry_3 down to retry_0.
  for (int retries = VYREX_CONFIG_URL_RETRY_COUNT;; --retries) {
    HttpAnswer answer = co_await VyrexHttp::MakeApiCall(
        {.url = (retries > 0 ? service.configUrl : service.originConfigUrl) + path, .timeout = 10});
    if (answer.status == 200 && !answer.IsMissing()) {
      try {
        ReadEndpoints(answer.body);
        co_return Result::Success(Result::Error_Vyrex, kStarted);
      } catch (const JsonError& error) {
        Util::VyrexDebug(std::string("Create Vyrex Fail :: ") + error.what());
        LogStart("exception", "exception", error.what(), answer.body);
        // A list that arrived but can't be read ends the start at once, without further attempts.
        co_return StartFailed(error.what());
      }
    }
    // One missing answer among the attempts is enough to mark the final failure as busy, even if
    // the last attempt failed in another way.
    isBusy |= answer.IsMissing();
    const std::string& error = answer.body.empty() ? answer.error : answer.body;
    if (retries < 0) {
      Util::VyrexDebug("vyrex getURL Failed :: " + error);
      LogStart("error", "error", error, answer.body);
      Result failed = StartFailed(error);
      failed.isBusy = isBusy;
      co_return failed;
    }
    LogStart("retry_" + std::to_string(retries), "error", error, answer.body);
    // Without the list the application ends, and all of them may be busy for a moment.
    if (retries == 0 && answer.IsMissing()) co_await RealSeconds(3);
  }
}

// Looks up the client's location. The start goes on if that fails.
Routine LoadGeoInfo() {
  std::string text = co_await VyrexHttp::MakeApiCallForText(
      {.url = VyrexURLS::Current().GatrenURL + "/Orlith/Utility/CountryInfo", .timeout = 5});
  auto answer = Json::TryParse(text);
  if (!answer || !answer->IsObject()) {
    LogWarning("Parsing error with GetGeoInfo :: " + text);
  } else if (answer->Has("error")) {
    Json error = AsObject((*answer)["error"]);
    LogWarning("GetGeoInfo Failed :: " + error["code"].Text() + " / " + error["message"].Text());
  } else {
    // The two fields are independent: if one is absent, its former value stays and the other is
    // still taken.
    if (answer->Has("IP")) {
      Util::Current().GetIP = (*answer)["IP"].Text();
      VyrexDefaultLogData::Current().SetLogData("I_ConnectIP", Util::Current().GetIP);
    }
    if (answer->Has("CountryCode"))
      Locale::Current().GeoCountryCode = (*answer)["CountryCode"].Text();
  }
}

Task<Result> CreateVyrexGameObject() {
  platform::PlatformLibrary& library = *engine::Platform::Current().library;
  library.SetCallBackObject(VyrexGameObject::Instance().object->name);
  AskForAdvertisingId();
  Locale::Current().Get2LetterISOCodeFromSystemLanguage();
  TimeZone::Current().LoadLocalTimeZone();

  Result loaded = co_await LoadEndpoints();
  if (!loaded.IsSuccess()) co_return loaded;
  // Has to come after LoadEndpoints, because the client id is part of the downloaded list.
  library.SetClientID(Util::Current().VanTryOpenClientID);
  if (const auto& pages = Util::VyrexSettings().browseWebList; !pages.empty())
    library.SetBrowseList(WriteRecord(pages));
  VyrexDefaultLogData::Current().InitBaseLogData();
  co_await LoadGeoInfo();
  co_return loaded;
}

}  // namespace

// An empty title id fails at once, since the address of the endpoint list is built from it. A
// missing download platform or package name only causes a warning. The outcome of the automatic
// login goes into _AuthResult, apart from the result of the start itself.
Task<VyrexInitResult> Vyrex::Initialize(VyrexSettings settings) {
  if (Util::TitleId().empty())
    co_return VyrexInitResult{Result::Fail(Result::Error_Vyrex, "titleId is empty")};
  if (settings.downloadPlatform == DownloadPlatform::None)
    Util::VyrexWarning("VyrexSettings DownloadPlatform setting required");
  if (settings.packageName.empty())
    Util::VyrexWarning("VyrexSettings PackageName setting required");
  Vyrex& self = Instance();
  self.SetSettings(settings);

  VyrexInitResult result{co_await CreateVyrexGameObject()};
  if (!result.IsSuccess()) co_return result;
  self.IsInitialize = true;
  Log::SendVyrexLog("vyrex_util", "vyrexStart", Json::Object({{"gamecode", Util::TitleId()}}));
  if (settings.bAutoLogin) result._AuthResult = co_await Auth::AutoLogin();
  co_return result;
}

client::Held<VyrexUserInfo> Vyrex::CreateUserInfo(const VyrexLoginResult& login) {
  // Replaces the user who was held before. Building the new record also sets I_PID in the log
  // data.
  return UserInfo = VyrexUserInfo(login);
}

}  // namespace vyrex
