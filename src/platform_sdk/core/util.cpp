/*
 * Gives the platform library its settings, the calls about terms and promotions, and its log
 * lines. The terms methods build a body and hand it to TermsAPI, which adds the device's token,
 * sends the request to the player's own address and lets ReadTerms turn the text into a
 * TermsResult. These calls, the remembered consent and the promotions read UserInfo without
 * checking it, so a player has to be signed in before. The title id in the addresses comes from
 * VyrexSettings, which loads the settings once per run.
 */
#include "platform_sdk/core/util.h"

#include "engine/content/assets.h"
#include "engine/io/preferences.h"
#include "engine/platform/device.h"
#include "engine/platform/platform.h"
#include "engine/platform/sign_in.h"
#include "platform_sdk/auth/auth.h"
#include "platform_sdk/core/locale.h"
#include "platform_sdk/core/log.h"
#include "platform_sdk/core/log_data.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/vyrex.h"
#include "platform_sdk/push/push.h"

namespace vyrex {

FIELDS(VyrexSharedSettings, TitleId, UseTreskoKit, OneStoreLicenseKey, iosGoogleClientID,
       UseChatKit, browseWebList, NSUserTrackingUsageDescription, NSPhotoLibraryUsageDescription,
       microsoftTestProductIds, UseWarningLog, UseErrorLog, UseExceptionLog, VisibleVyrexTraceLog,
       VisibleVyrexTraceWarning, VisibleVyrexTraceError)

namespace {

constexpr std::string_view kAccessAuthorized = "AccessAuthorized";

// The pid is part of the key, so players who share a device have separate consents. For the pid 42
// the key is "GetTermsInfo+42".
std::string TermsKey() { return "GetTermsInfo+" + Vyrex::Instance().UserInfo->pid; }

// An empty text counts as success without any terms, while text that is not a JSON object becomes
// a ParsingError. Types missing from the answer are left out of the map, so a caller has to tell
// "not named" from "refused". Names in the answer that are no TermsType are ignored.
TermsResult ReadTerms(const std::string& text) {
  if (text.empty()) return {Result::Success()};
  auto answer = Json::TryParse(text);
  if (answer && answer->Has("error"))
    return {Util::ReadError(*answer, Result::Error_Vyrex, DetailCode::Unknown)};
  TermsResult result{Result::Success()};
  bool readable = answer && answer->IsObject();
  for (const EnumEntry& type : EnumEntries<TermsType>()) {
    const Json* agreed = readable ? answer->Find(type.name) : nullptr;
    if (!agreed) continue;
    // A null is accepted and read with the default true. One value of another kind, such as the
    // text "yes", makes the whole answer a ParsingError, even if the other types were readable.
    if (!agreed->IsBool() && !agreed->IsNull()) readable = false;
    result.DicTermsInfo[static_cast<TermsType>(type.value)] = agreed->Bool(true);
  }
  if (readable) return result;
  return {Result::Fail(Result::Error_Vyrex, DetailCode::ParsingError)};
}

}  // namespace

VyrexSharedSettings& Util::VyrexSettings() {
  struct Slot {
    Ref<VyrexSharedSettings> settings;
  };
  Ref<VyrexSharedSettings>& settings = RunState<Slot>().settings;
  if (!settings) {
    auto all = Resources::LoadAll<VyrexSharedSettings>();
    // Other assets of this type may exist; the one that counts is found by its name.
    std::erase_if(all, [](auto& each) { return each->name != "vyrexSettings"; });
    if (all.size() != 1)
      throw std::runtime_error("The number of vyrexShared objects should be 1: " +
                               std::to_string(all.size()));
    // Stored only after the count was checked, so a call that threw leaves the slot empty and the
    // next call loads again.
    settings = all.front();
  }
  return *settings;
}

std::string Util::DeviceUniqueIdentifier() { return Device::Current().id; }

void Util::SetPlatformADID(std::string id) {
  VyrexDefaultLogData::Current().SetLogData("I_PlatformADID", id);
  DeviceADID = std::move(id);
}

std::string Util::GetChannelType(AuthPlatform platform) {
  return VyrexDefaultLogData::GetChannelCode(Auth::ConvertToPlatform(platform));
}

std::string Util::GetLogDictData(std::string_view key) {
  return VyrexDefaultLogData::Current().GetLogDictData(key);
}

Task<DeviceLoginInfo> Util::LoginToDevicePlatform() {
  platform::GameServices& services = *engine::Platform::Current().gameServices;
  services.Activate({.debugLog = true});
  Completion<DeviceLoginInfo> result;
  // The completion is captured by value because the callback may come after this function has
  // returned. A refused sign-in is no exception: it arrives as ok == false together with its error
  // text.
  services.SignIn([result](bool ok, std::string error) {
    result.Set(DeviceLoginInfo{Platform::Google, ok, std::move(error)});
  });
  return result.Wait();
}

// A code is looked up by name or number: {"error": {"code": "NotFound", "message": "x"}} gives
// DetailCode::NotFound with the message x. If there is no error object to read, the result is a
// ParsingError and `unnamed` plays no part.
Result Util::ReadError(const Json& answer, int area, DetailCode unnamed) {
  Json error = AsObject(answer["error"]);
  if (error.IsNull()) return Result::Fail(area, DetailCode::ParsingError);
  return Result::Fail(area, ParseEnum<DetailCode>(error["code"].Text()).value_or(unnamed),
                      error["message"].Text());
}

std::string Util::EscapeToJavascriptString(std::string_view text) {
  std::string quoted = Json(text).Write();
  std::string escaped = quoted.substr(1, quoted.size() - 2);
  // A page ends its script at "</script>" even inside a string.
  return text::Replace(text::Replace(escaped, "<", "\\u003c"), "'", "\\u0027");
}

// --- terms

Task<Result> Util::AddDevice(Json& body) {
  // A token that the caller has put into the body is kept, and the push service is not asked. The
  // platform below is written in either case.
  if (!body.Has("deviceToken")) {
    PushResult push = co_await Push::GetPushToken();
    if (!push.IsSuccess()) co_return push;
    body.Set("deviceToken", push.pushToken);
  }
  // Sent as the enum's number in a text, not as its name.
  body.Set("platform", std::to_string(static_cast<int>(Push::GetPushPlatform())));
  co_return Result::Success();
}

std::string Util::PlayerDataUrl(std::string_view path) {
  return VyrexURLS::Current().GatrenURL + "/Orlith/" + TitleId() + "/PlayerData/" +
         Vyrex::Instance().UserInfo->pid + "/" + std::string(path);
}

// The body is a parameter by value, so it lives in the coroutine while AddDevice fills it by
// reference. If no push token can be had, that failure is returned and no request is sent.
Task<TermsResult> Util::TermsAPI(VyrexHttp::Mode mode, std::string path, Json body) {
  if (Result added = co_await AddDevice(body); !added.IsSuccess()) co_return TermsResult{added};
  co_return ReadTerms(co_await VyrexHttp::MakeApiCallForText(
      {.mode = mode,
       .url = PlayerDataUrl(path),
       .headers = {Vyrex::Instance().UserInfo->Authorization()},
       .body = std::move(body),
       .timeout = 10}));  // the login waits for it
}

Task<TermsResult> Util::UpsertTermsInfo(Json body) {
  return TermsAPI(VyrexHttp::Mode::Post, "DeviceTerms", std::move(body));
}
Task<TermsResult> Util::UpdateTermsInfo(std::map<TermsType, bool> agreed) {
  Json body = Json::Object();
  // The consents go out as the texts "true" and "false", although ReadTerms expects real booleans
  // or null in the answer.
  for (auto [type, yes] : agreed) body.Set(EnumName(type), yes ? "true" : "false");
  return TermsAPI(VyrexHttp::Mode::Put, "DeviceTerms", std::move(body));
}
Task<TermsResult> Util::GetTermsInfo(TermsType type) {
  return TermsAPI(VyrexHttp::Mode::Post, "DeviceTermsInfo/" + EnumName(type), Json::Object());
}
Task<TermsResult> Util::GetTermsInfoAll() {
  return TermsAPI(VyrexHttp::Mode::Post, "DeviceTermsInfo", Json::Object());
}

void Util::SetTermsAgree() {
  Preferences::SetString(TermsKey(), "1");
  Preferences::Save();
}
void Util::RemoveTermsAgree() {
  Preferences::Delete(TermsKey());
  Preferences::Save();
}
// The presence of the key decides, not its value. Writing "0" would therefore still mean agreed;
// to take the consent back the key has to be deleted, as RemoveTermsAgree does.
bool Util::IsTermsAgree() { return Preferences::Has(TermsKey()); }
void Util::SetAccessAuthorized() {
  Preferences::SetInt(kAccessAuthorized, 1);
  Preferences::Save();
}
int Util::GetAccessAuthorized() { return Preferences::GetInt(kAccessAuthorized); }

// --- promotion

Task<std::optional<std::vector<PromotionInfoData>>> Util::GetPromotionURL(WebViewLocaleCode locale,
                                                                          std::string promotionId) {
  const PageLocale page(locale);
  // Without a promotion id the body is a null Json instead of an object with an empty id.
  std::string text = co_await VyrexHttp::MakeApiCallForText(
      {.url = VyrexURLS::Current().GatrenURL + "/Orlith/" + TitleId() + "/Promotion/ContentData",
       .headers = {Vyrex::Instance().UserInfo->Authorization(),
                   {"X-Vyrex-Language", page.language},
                   {"X-Vyrex-Country", page.country}},
       .body = promotionId.empty() ? Json() : Json::Object({{"promotionId", promotionId}})});
  auto answer = Json::TryParse(text);
  if (answer && answer->Has("error")) VyrexDebug((*answer)["error"].Text());
  // An answer with an error is an object, so after it was logged it also ends here as nullopt. An
  // empty array is different: it gives a list without entries.
  if (!answer || !answer->IsArray()) co_return std::nullopt;
  // One record that can't be read discards the whole list, not just that entry.
  try {
    co_return ReadRecord<std::vector<PromotionInfoData>>(*answer);
  } catch (const JsonError& error) {
    VyrexDebug(error.what());
    co_return std::nullopt;
  }
}

// --- the log

void Util::VyrexDebug(std::string_view text) {
  if (VyrexSettings().VisibleVyrexTraceLog)
    LogInfo("<color=green>" + std::string(text) + "</color>");
}
void Util::VyrexWarning(std::string_view text) {
  if (VyrexSettings().VisibleVyrexTraceWarning)
    LogWarning("<color=yellow>" + std::string(text) + "</color>");
}
void Util::VyrexError(std::string_view text) {
  if (VyrexSettings().VisibleVyrexTraceError)
    LogError("<color=red>" + std::string(text) + "</color>");
}

// The class name and the store are left out of the record when they are empty, rather than sent as
// empty texts.
void Util::LogKit(std::string_view name, std::string_view className, std::string_view store) {
  Json fields = Json::Object({{"kitName", name}});
  if (!className.empty()) fields.Set("className", className);
  fields.Set("version", Version).Set("gamecode", TitleId());
  if (!store.empty()) fields.Set("store", store);
  Log::SendVyrexLog("vyrex_util", "getkit", fields);
}

}  // namespace vyrex
