/*
 * Offers the platform's push and terms calls to the client as tasks. The methods that give a
 * result object hand the platform's task to WherePushIs, which runs it only if push is available
 * and turns a failed result into an exception of the call's own kind. Initialize asks only whether
 * the device has push; the other tasks also need push to be initialized, so it has to come first.
 * Without that they end with null, or with an empty text for a local notification.
 */
#include "app/device/platform.h"
#include "app/device/publisher.h"
#include "app/hub/managers.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/exceptions.h"
#include "platform_sdk/push/push.h"
#include "platform_sdk/whole.h"
#include "platform_sdk/wrappers.h"

namespace client {

FIELDS(VyrexPushWrapper)

using vyrex::PushResult;
using vyrex::TermsResult;

namespace {

constexpr double kRegisterSeconds = 15;  // the phone's push service may never answer

bool HasPush() {
  return Managers::Publisher().CurrentPlatform().GetPlatformType() !=
         PlatformBase::PlatformType::Standalone;
}

// A task starts when it is awaited, so nothing is called where push is not available.
template <class Exception, class R>
Task<Held<R>> WherePushIs(bool isAvailable, Task<R> call) {
  // Null is no error here, so a caller has to test for it before reading the result.
  if (!isAvailable) co_return nullptr;
  Held<R> result = co_await Whole(std::move(call));
  if (!result->IsSuccess()) throw Exception(result);
  co_return result;
}

}  // namespace

bool VyrexPushWrapper::IsInitialized() const { return HasPush() && vyrex::Push::IsInitialized(); }
void VyrexPushWrapper::CancelLocalPush(std::string_view id) {
  if (IsInitialized()) vyrex::Push::CancelLocalPush(id);
}
// Not gated like the rest: it names Google even where HasPush is false.
vyrex::PushPlatform VyrexPushWrapper::GetPushPlatform() const {
  return vyrex::Push::GetPushPlatform();
}

Task<Held<PushResult>> VyrexPushWrapper::Initialize() {
  // Gated by HasPush alone, since asking IsInitialized would keep the first registration from ever
  // starting.
  return WithTimeout(WherePushIs<VyrexException::Push::InitializePushException>(
                         HasPush(), vyrex::Push::Initialize()),
                     kRegisterSeconds);
}
Task<Held<PushResult>> VyrexPushWrapper::GetPushToken() {
  // The condition is read when this method is called, not when its task is awaited: a task made
  // before Initialize is done gives null, even if it is awaited later.
  return WherePushIs<VyrexException::Push::GetPushTokenException>(IsInitialized(),
                                                                  vyrex::Push::GetPushToken());
}
Task<std::string> VyrexPushWrapper::SendLocalPushNotification(vyrex::LocalPushSetting pushData) {
  if (!IsInitialized()) co_return std::string();
  Completion<std::string> identifier;
  // Turns the callback into a task: the identifier completes the object that the last line waits
  // for.
  vyrex::Push::SendLocalPushNotification(
      pushData, [identifier](std::string id) { identifier.Set(std::move(id)); });
  co_return co_await identifier;
}
Task<Held<PushResult>> VyrexPushWrapper::SendTargetPushNotification(std::string playfabID,
                                                                    std::string title,
                                                                    std::string message) {
  return WherePushIs<VyrexException::Push::SendTargetPushNotificationException>(
      IsInitialized(), vyrex::Push::SendTargetPushNotification(playfabID, title, message));
}
Task<Held<PushResult>> VyrexPushWrapper::SetTag(vyrex::TagKeyType tagKeyType,
                                                std::string tagValue) {
  return WherePushIs<VyrexException::Push::SetTagException>(
      IsInitialized(), vyrex::Push::SetTag(tagKeyType, std::move(tagValue)));
}
Task<Held<PushResult>> VyrexPushWrapper::GetTag(vyrex::TagKeyType tagKeyType) {
  return WherePushIs<VyrexException::Push::GetTagException>(IsInitialized(),
                                                            vyrex::Push::GetTag(tagKeyType));
}

Task<Held<TermsResult>> VyrexPushWrapper::UpdateTermsInfo(std::map<vyrex::TermsType, bool> body) {
  // The terms come from vyrex::Util but share the gate of push, so without it they give null too;
  // a failure throws an Auth exception, not a Push one.
  return WherePushIs<VyrexException::Auth::UpdateTermsInfoException>(
      IsInitialized(), vyrex::Util::UpdateTermsInfo(std::move(body)));
}
Task<Held<TermsResult>> VyrexPushWrapper::GetTermsInfo(vyrex::TermsType termsType) {
  return WherePushIs<VyrexException::Auth::GetTermsInfoException>(
      IsInitialized(), vyrex::Util::GetTermsInfo(termsType));
}
Task<Held<TermsResult>> VyrexPushWrapper::GetTermsInfoAll() {
  return WherePushIs<VyrexException::Auth::GetTermsInfoException>(IsInitialized(),
                                                                  vyrex::Util::GetTermsInfoAll());
}

}  // namespace client
