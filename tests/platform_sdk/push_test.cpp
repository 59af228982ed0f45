/*
 * Drives push registration, tags, targeted messages and local notifications against a fake phone
 * and service, both through VyrexPushWrapper and through the static vyrex::Push calls. The wrapper
 * reports a failure as a typed exception or an empty result, while the static calls return a
 * result whose detailCode can be compared. Order matters: sign-in comes first, then Initialize
 * with a device token, and the other requests build on that.
 */
#include "platform_sdk/push/push.h"

#include "platform_sdk/exception_handlers.h"
#include "platform_sdk/platform_app.h"

namespace client {
namespace {

using vyrex::TagKeyType;

TEST(PushTest, NothingIsAskedUntilTheDeviceIsRegistered) {
  PlatformApp run;
  VyrexPushWrapper& push = Managers::VyrexPush();
  run.Start();
  EXPECT_THROW(run.Finish(push.Initialize()), VyrexException::Push::InitializePushException);
  run.Finish(run.auth.Login(vyrex::AuthPlatform::Device));
  // IgnoreException turns the failure into an empty result. The two wrapper calls after it also
  // come back empty without throwing, and the static GetTag shows the cause as 101004.
  EXPECT_FALSE(run.Finish(VyrexPushExceptionHandler::IgnoreException(push.Initialize())))
      << "the device has no token";
  EXPECT_FALSE(run.Finish(push.SetTag(TagKeyType::LocaleCode, "ko")));
  EXPECT_FALSE(run.Finish(push.GetTermsInfoAll()));
  EXPECT_EQ(run.Finish(vyrex::Push::GetTag(TagKeyType::None)).detailCode, 101004);

  run.phone.library.pushToken = "push-token";
  run.Finish(push.Initialize());
  EXPECT_EQ(run.Finish(push.GetPushToken())->pushToken, "push-token");
  EXPECT_EQ(run.log.find("push-token"), run.log.npos);
}

TEST(PushTest, APhoneThatNeverAnswersHoldsUpNobody) {
  struct Silent : platform::PlatformLibrary {
    void GetFCMToken(platform::NativeProxy) override {}
  };
  PhoneApp run;
  // Silent drops the callback it is given, so Initialize has to end by its own time limit. The
  // former library is kept and put back before run is destroyed.
  auto phone = std::exchange(Platform::Current().library, std::make_unique<Silent>());
  EXPECT_THROW(run.Finish(Managers::VyrexPush().Initialize()), TimeoutError);
  Platform::Current().library = std::move(phone);
}

TEST(PushTest, TagsAndTargets) {
  PhoneApp run;
  VyrexPushWrapper& push = Managers::VyrexPush();
  run.Finish(push.Initialize());
  EXPECT_THROW(run.Finish(push.GetTag(TagKeyType::None)), VyrexException::Push::GetTagException)
      << "there is none yet";
  EXPECT_THROW(run.Finish(push.SetTag(TagKeyType::None, "")),
               VyrexException::Push::SetTagException);
  run.Finish(push.SetTag(TagKeyType::None, "ko"));
  EXPECT_EQ(run.Finish(push.GetTag(TagKeyType::None))->tagInfo,
            std::pair(TagKeyType::LocaleCode, std::string("ko")));

  run.Finish(push.SendTargetPushNotification(run.auth.GetPID(), "Hello", "Come and play"));
  EXPECT_EQ(run.service.pushes.at(0)["message"].Text(), "Come and play");
  EXPECT_EQ(run.Finish(vyrex::Push::SendTargetPushNotification("nobody", "", "")).detailCode,
            107001);

  // Success cannot be read from detailCode alone: an error with an unknown name keeps 100000, the
  // code of a good answer, yet must not count as success.
  struct {
    const char* answer;
    int code;
    bool success;
  } cases[] = {{R"({"ok":1})", 100000, true},
               {R"({"error":{"code":"InitializePushFirst"}})", 101004, false},
               {R"({"error":{"code":"what"}})", 100000, false},
               {"<html>", 100003, false}};
  for (auto& each : cases) {
    run.service.Disturb("/DeviceTag", [&](auto& answer) { answer = {.body = each.answer}; }, 1);
    auto result = run.Finish(vyrex::Push::SetTag(TagKeyType::None, "en"));
    EXPECT_EQ(result.detailCode, each.code) << each.answer;
    EXPECT_EQ(result.IsSuccess(), each.success) << each.answer;
  }
}

TEST(PushTest, LocalNotificationIsScheduledAndCancelledByItsId) {
  PhoneApp run;
  VyrexPushWrapper& push = Managers::VyrexPush();
  run.Finish(push.Initialize());
  // The half second covers the time between Now() and the calculation of the interval: 90.5 less a
  // few milliseconds still gives 90. The returned id is the text form of the number given to
  // SetId, which is why "10000" cancels it.
  std::string id =
      run.Finish(push.SendLocalPushNotification(vyrex::LocalPushSetting::Builder()
                                                    .SetId(10000)
                                                    .SetTitle("A \"box\"")
                                                    .SetSendDate(DateTime::Now().AddSeconds(90.5))
                                                    .Build()));
  Json sent = Json::Parse(run.device.library.Scheduled().at(id));
  EXPECT_EQ(sent["title"].Text(), "A \"box\"");
  EXPECT_EQ(sent["intervalSec"].Number(), 90);
  push.CancelLocalPush("10000");
  EXPECT_TRUE(run.device.library.Scheduled().empty());
}

}  // namespace
}  // namespace client
