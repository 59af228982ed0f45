/*
 * Carries push work to two places: the platform's service, for registration, tags and messages to
 * another player, and the Android library, for the token and local notifications. The static Push
 * functions forward to one shared GooglePush, created on first use. Initialize needs a logged-in
 * player and must succeed before SetTag and GetTag are let through. Tag calls also fetch the
 * device token first, since the service is told the device by it.
 */
#include "platform_sdk/push/push.h"

#include "engine/platform/platform.h"
#include "engine/platform/platform_library.h"
#include "platform_sdk/core/log.h"
#include "platform_sdk/core/native_callback.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"

namespace vyrex {

std::string PushResult::ToString() const {
  return "vyrex Push Result :: " + EnumName(resultCode) +
         " DetailCode :: " + std::to_string(detailCode) + " Message :: " + message;
}

std::string LocalPushSetting::ToString() const {
  Json style = Json::Object({{"titlefontcolor", BackImageFontColor.TitleColorHex},
                             {"messagefontcolor", BackImageFontColor.MessageColorHex}});
  // The library gets a delay from now, not a date, so the JSON has to be made right before it is
  // sent. A SendDate 90.4 seconds ahead gives 90.
  double seconds = std::nearbyint((SendDate - DateTime::UtcNow()).TotalSeconds());
  return Json::Object({{"mode", EnumName(PushMode)},
                       {"id", Id},
                       {"title", Title},
                       {"message", Message},
                       {"imageUrl", ImageURL},
                       {"style", style},
                       {"intervalSec", seconds}})
      .Write();
}

namespace {

// Holds null until GetPushInterface fills it, which lets IsInitialized look without creating
// anything.
std::unique_ptr<BasePush>& PushInterface() { return RunState<std::unique_ptr<BasePush>>(); }

BasePush& GetPushInterface() {
  if (!PushInterface()) {
    Util::VyrexDebug("PushClassName :: vyrex.Client.Push.GooglePush");
    Util::LogKit("Core_PushKit");
    PushInterface() = std::make_unique<GooglePush>();
  }
  return *PushInterface();
}

platform::PlatformLibrary& FCMPushNative() { return *engine::Platform::Current().library; }

std::string PushUrl(const std::string& path) {
  return VyrexURLS::Current().GatrenURL + "/Orlith/" + Util::TitleId() + "/Push/" + path;
}

// None where the answer is an object without an error.
std::optional<PushResult> FailureIn(const Json& answer) {
  // The callers pass an empty Json for text that did not parse; as it is no object, it ends here
  // as a ParsingError.
  if (!answer.IsObject()) return {{Result::Fail(Result::Error_Vyrex, DetailCode::ParsingError)}};
  if (answer.Has("error")) return {{Util::ReadError(answer, Result::Error_Vyrex)}};
  return std::nullopt;
}

PushResult Refused(DetailCode code, std::string message) {
  PushResult result{Result::Fail(Result::Error_Vyrex, code, std::move(message))};
  Util::VyrexWarning(result.ToString());
  return result;
}

}  // namespace

// --- with the platform's service

Task<PushResult> BasePush::Initialize() {
  TermsResult registered = co_await Util::UpsertTermsInfo();
  // Set from each attempt, so a later failed Initialize closes SetTag and GetTag again.
  _isInitialized = registered.IsSuccess();
  co_return PushResult{registered};
}

// Serves both reading and writing a tag. A Get puts the key into the address as well as the body
// and leaves tagValue out; other modes send the value in the body. A failed token request is
// returned as it is, before anything goes to the service.
Task<PushResult> BasePush::TagAPI(VyrexHttp::Mode mode, std::string tagKey, std::string tagValue) {
  PushResult token = co_await GetPushToken();
  if (!token.IsSuccess()) co_return token;
  bool reads = mode == VyrexHttp::Mode::Get;
  Json body = Json::Object({{"deviceToken", token.pushToken},
                            {"platform", std::to_string(static_cast<int>(GetPlatform()))},
                            {"tagKey", tagKey}});
  if (!reads) body.Set("tagValue", tagValue);
  // Looked up after the wait for the token, so the address and the authorization both come from
  // the user present at that point.
  client::Held<VyrexUserInfo> user = Vyrex::Instance().UserInfo;
  std::string text = co_await VyrexHttp::MakeApiCallForText(
      {.mode = mode,
       .url = PushUrl(user->pid + "/DeviceTag" + (reads ? "/" + tagKey : "")),
       .headers = {user->Authorization()},
       .body = std::move(body)});

  // An empty answer stands for an empty object. A write therefore takes it as success, while a
  // read finds no tagKey in it and ends with ResponseDataEmpty.
  Json answer = text.empty() ? Json::Object() : Json::TryParse(text).value_or(Json());
  if (auto failure = FailureIn(answer)) co_return *failure;
  if (!reads) co_return PushResult{Result::Success()};
  if (!answer.Has(tagKey))
    co_return PushResult{Result::Fail(Result::Error_Vyrex, DetailCode::ResponseDataEmpty)};
  co_return PushResult{
      Result::Success(), "", {Push::ConvertStringToTagKey(tagKey), answer[tagKey].Text()}};
}

Task<PushResult> BasePush::SendTargetPushNotification(std::string pid, std::string title,
                                                      std::string message) {
  client::Held<VyrexUserInfo> user = Vyrex::Instance().UserInfo;
  std::string text = co_await VyrexHttp::MakeApiCallForText(
      {.mode = VyrexHttp::Mode::Post,
       .url = PushUrl("Target"),
       .headers = {user->Authorization()},
       .body = Json::Object(
           {{"sender", user->pid}, {"title", title}, {"message", message}, {"target", pid}})});
  if (auto failure = FailureIn(Json::TryParse(text).value_or(Json()))) co_return *failure;
  // The log entry is sent only after the service has accepted the message; a failure returns
  // above.
  Log::SendVyrexLog("vyrex_push", "send_localpush",
                    Json::Object({{"gamecode", Util::TitleId()}, {"receiver_id", pid}}));
  Util::VyrexDebug("Send Push To " + pid + " Success");
  co_return PushResult{Result::Success()};
}

// --- with the Android library

GooglePush::GooglePush() {
  Util::VyrexDebug("Vyrex Push Native call");
  Util::VyrexDebug("FCMPushNative call Success");
}

Task<PushResult> GooglePush::GetPushToken() {
  // The token is kept in the object after the first success. Failures are not kept, so the next
  // call asks the library again.
  if (!pushToken.empty()) co_return PushResult{Result::Success(Result::Error_Push), pushToken};
  Completion<PushResult> answer;
  FCMPushNative().GetFCMToken(
      {.OnSuccess =
           [answer](std::string token) {
             answer.Set(PushResult{Result::Success(Result::Error_Push), std::move(token)});
           },
       .OnError =
           [answer](std::string error) {
             LogWarning("Failed to get push token from android native : " + error);
             answer.Set(PushResult{Result::Fail(Result::Error_Push, std::move(error))});
           }});
  PushResult result = co_await answer;
  if (result.IsSuccess()) pushToken = result.pushToken;
  co_return result;
}

int VyrexPushCallBack::SetCallBackWithOptString(PushIdentifier callBack) {
  // Zero tells the library that no one waits for an answer. Otherwise the number names the
  // registered callback, which receives the "OptString" value of the answer.
  if (!callBack) return 0;
  return VyrexNativeCallBackManager::Current().AddReturnMessage(
      [callBack = std::move(callBack)](const VyrexNativeCallBack& answer) {
        callBack(answer.GetString("OptString"));
      });
}

void GooglePush::SendLocalPushNotification(const LocalPushSetting& data, PushIdentifier callBack) {
  // The callback is registered before the library is called, as its number travels with the
  // notification.
  int number = VyrexPushCallBack::SetCallBackWithOptString(std::move(callBack));
  std::string json = data.ToString();
  Util::VyrexDebug("LocalPush Log :: " + json);
  FCMPushNative().BuildNotiWithJSonData(std::move(json), number);
}

void GooglePush::CancelLocalPush(std::string_view id) {
  if (!id.empty()) FCMPushNative().CancelScheduledPushByWorkId(std::string(id));
}

// --- the front

Task<PushResult> Push::Initialize() {
  // The shared object is created even when the login check below refuses the call.
  BasePush& push = GetPushInterface();
  if (!Vyrex::Instance().IsLoggedIn())
    co_return PushResult{
        Result::Fail(Result::Error_Push, "Have to Vyrex Login before call method")};
  co_return co_await push.Initialize();
}
// False as long as no push object exists; asking does not create one.
bool Push::IsInitialized() { return PushInterface() && PushInterface()->IsInitialized(); }
Task<PushResult> Push::GetPushToken() { co_return co_await GetPushInterface().GetPushToken(); }

void Push::SendLocalPushNotification(const LocalPushSetting& data, PushIdentifier callBack) {
  GetPushInterface().SendLocalPushNotification(data, std::move(callBack));
}
void Push::CancelLocalPush(std::string_view id) { GetPushInterface().CancelLocalPush(id); }
Task<PushResult> Push::SendTargetPushNotification(std::string playfabID, std::string title,
                                                  std::string message) {
  co_return co_await GetPushInterface().SendTargetPushNotification(playfabID, title, message);
}

Task<PushResult> Push::SetTag(TagKeyType tagKeyType, std::string tagValue) {
  // Checked before the value, so a call that is both too early and empty reports
  // InitializePushFirst. Both refusals are logged as warnings and send nothing.
  if (!IsInitialized()) co_return Refused(DetailCode::InitializePushFirst, "Call Initialize First");
  if (tagValue.empty()) co_return Refused(DetailCode::InvalidParameter, "tagValue cannot be empty");
  co_return co_await GetPushInterface().TagAPI(VyrexHttp::Mode::Post,
                                               ConvertTagKeyToString(tagKeyType), tagValue);
}
Task<PushResult> Push::GetTag(TagKeyType tagKeyType) {
  if (!IsInitialized()) co_return Refused(DetailCode::InitializePushFirst, "Call Initialize First");
  // The empty value is a filler: TagAPI does not send it for a Get.
  co_return co_await GetPushInterface().TagAPI(VyrexHttp::Mode::Get,
                                               ConvertTagKeyToString(tagKeyType), "");
}

}  // namespace vyrex
