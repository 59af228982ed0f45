// The device layer, and what asks the device for something.
#include "engine/platform/device.h"
#include "app/base/settings.h"
#include "app/device/notification.h"
#include "app/device/permission.h"
#include "app/device/platform_objects.h"
#include "app/device/publisher.h"
#include "app/hub/managers.h"
#include "app/popups/loading.h"
#include "engine/io/files.h"
#include "engine/io/preferences.h"
#include "engine/platform/fake.h"
#include "engine/text/text.h"
#include "test_app.h"

namespace client {
namespace {

using platform::AndroidRef;
using platform::FakeAndroidObject;
using Texts = std::vector<std::string>;

class DeviceTest : public testing::Test {
 protected:
  TestApp app;
  platform::FakePhone phone;

  // The application's side in Android; to be there before the first use of the worker.
  FakeAndroidObject& AddActivity(int apiLevel) {
    auto activity = std::make_shared<FakeAndroidObject>();
    activity->methods["GetOSVersion"] = [apiLevel](auto&) { return apiLevel; };
    phone.android.Add(Settings::Current().activityClass).fields["currentActivity"] =
        AndroidRef(activity);
    return *activity;
  }
  PlatformBase& Worker() { return Managers::Publisher().CurrentPlatform(); }
};

// --- the worker ---------------------------------------------------------------------------------

TEST_F(DeviceTest, AsksTheActivityAndDoesWithoutOne) {
  PlatformBase& without = Worker();
  EXPECT_EQ(without.GetWidth(), Screen::Current().width);
  EXPECT_EQ(without.GetOSVersion(), -1);
  EXPECT_EQ(without.GetCPU() + without.GetSystemLanguage() + without.GetIntentValue(), "");
  EXPECT_FALSE(without.IsInstallPackage("com.other"));
  EXPECT_FALSE(without.IsGotPermission("android.permission.CAMERA"));
  without.CopyStringToClipboard("text");
  EXPECT_EQ(Device::Current().clipboard, "text");

  FakeAndroidObject& activity = AddActivity(30);
  activity.methods["GetWidth"] = [](auto&) { return 2400; };
  activity.methods["GetSystemLanguage"] = [](auto&) { return "ko"; };
  activity.methods["getInstallPackage"] = [](const std::vector<Value>& arguments) {
    return arguments[0].As<std::string>() == "com.other";
  };
  Ref<AndroidPlatform> with = SceneObject::Create("Worker")->AddComponent<AndroidPlatform>();
  EXPECT_EQ(with->GetWidth(), 2400);
  EXPECT_EQ(with->GetSDKVersion(), 30);
  EXPECT_EQ(with->GetSystemLanguage(), "ko");
  EXPECT_TRUE(with->IsInstallPackage("com.other"));
  EXPECT_THROW(with->GetHeight(), std::runtime_error)
      << "errors of the Android side are not hidden";
}

TEST_F(DeviceTest, RemembersItsFolderAsLongAsThatExists) {
  AddActivity(23);
  std::string moved = files::DataFolder() + "/moved";
  std::filesystem::create_directory(moved);
  Preferences::SetString("marshmallow_persistentDataPath", moved);
  EXPECT_EQ(Worker().GetPersistentDataPath(), moved);
  EXPECT_EQ(Worker().MakeSaveDataPath("a.csv"), moved + "/Data/a.csv");
  EXPECT_TRUE(std::filesystem::is_directory(moved + "/Data"));
  files::Delete(moved);
  EXPECT_EQ(Worker().GetPersistentDataPath(), files::DataFolder());
  EXPECT_EQ(Preferences::GetString("marshmallow_persistentDataPath"), files::DataFolder());
}

TEST_F(DeviceTest, ScreenshotsNeedThePermissionOfTheSystemVersion) {
  struct Case {
    int apiLevel;
    std::string permission;
  };
  for (const Case& c : {Case{-1, "WRITE_EXTERNAL_STORAGE"}, Case{32, "WRITE_EXTERNAL_STORAGE"},
                        Case{33, "READ_MEDIA_IMAGES"}}) {
    SCOPED_TRACE(c.apiLevel);
    AddActivity(c.apiLevel);
    std::string permission = "android.permission." + c.permission;
    phone.permissions.granted.clear();
    phone.permissions.asked.clear();
    phone.gallery.saved.clear();
    Ref<AndroidPlatform> worker = SceneObject::Create("Worker")->AddComponent<AndroidPlatform>();
    int answers = 0;
    auto capture = [&] {
      worker->CaptureScreenshot([&](GalleryPermission answer) {
        EXPECT_EQ(answer, GalleryPermission::Granted);
        ++answers;
      });
    };

    phone.permissions.refused = {permission};
    capture();
    capture();  // one at a time
    app.Step(5);
    EXPECT_EQ(phone.permissions.asked, Texts{permission});
    EXPECT_EQ(phone.gallery.saved, Texts{});

    phone.permissions.refused.clear();
    capture();
    app.Step(5);
    EXPECT_EQ(answers, 1);
    ASSERT_EQ(phone.gallery.saved.size(), 1u);
    EXPECT_TRUE(text::Pattern(R"(^ZuzaduDorur/Screenshot_\d\d-\d\d-\d{4}-\d{8}\.jpg$)")
                    .Matches(phone.gallery.saved[0]))
        << phone.gallery.saved[0];
  }
}

TEST_F(DeviceTest, TurnsTheScreenAsTheSceneWantsIt) {
  ScreenOrientationController& controller = Managers::ScreenOrientation();
  Device& device = Device::Current();
  controller.SetScreenDirectionByScreenOrientation(ScreenOrientation::PortraitUpsideDown);
  app.Step();
  EXPECT_EQ(device.Orientation(), ScreenOrientation::Portrait);

  controller.SetScreenDirectionByScreenOrientation(ScreenOrientation::Unknown);
  device.SetPhysical(ScreenOrientation::LandscapeRight);
  app.Step();
  EXPECT_EQ(device.Orientation(), ScreenOrientation::LandscapeLeft);
  app.Step();
  EXPECT_EQ(device.Orientation(), ScreenOrientation::LandscapeRight) << "now it follows the device";
  device.SetPhysical(ScreenOrientation::Portrait);
  app.Step(2);
  EXPECT_EQ(device.Orientation(), ScreenOrientation::LandscapeRight) << "but not upright";
}

TEST_F(DeviceTest, PublisherIsMadeOnceAndHasAWorkerForThisPlatformOnly) {
  PublisherManager& service = Managers::Publisher();
  EXPECT_FALSE(service.CreateController(PublisherBase::PublisherType::APK));
  EXPECT_EQ(service.CurrentPublisher().MarketName(), "googleplay");

  OneStorePublisher other;
  EXPECT_EQ(other.PackageName(), Settings::Current().oneStorePackageName);
  EXPECT_FALSE(other.CreatePlatformWorker(PlatformBase::PlatformType::Unknown));
  EXPECT_TRUE(other.CreatePlatformWorker(PlatformBase::PlatformType::iOS));
  EXPECT_FALSE(other.ActivePlatform);
  EXPECT_TRUE(other.CreatePlatformWorker(PlatformBase::PlatformType::Android));
  EXPECT_FALSE(other.CreatePlatformWorker(PlatformBase::PlatformType::Android));
}

// --- permissions --------------------------------------------------------------------------------

class PermissionTest : public DeviceTest {
 protected:
  PermissionTest() {
    FakeAndroidObject& device = phone.android.Add(Settings::Current().permissionClass);
    device.methods["CheckPermission"] = [this](const std::vector<Value>& arguments) {
      return phone.permissions.IsGranted(arguments[0].As<std::string>());
    };
    device.methods["RequestPermission"] = [this](const std::vector<Value>& arguments) -> Value {
      auto tell = [] { Managers::Permission().PermissionResult(""); };
      if (answers) phone.permissions.Request({arguments[0].As<std::string>()}, tell);
      return {};
    };
  }
  bool answers = true;
};

class PermissionListener : public Component {
  COMPONENT(PermissionListener, Component)
 public:
  std::vector<bool> heard;
  void OnPermissionCallBack(bool granted) { heard.push_back(granted); }
};
FIELDS(PermissionListener)
METHODS(PermissionListener, OnPermissionCallBack)

TEST_F(PermissionTest, AsksForOneAfterAnotherAndTellsTheOutcome) {
  PermissionManager& service = Managers::Permission();
  Ref<PermissionListener> listener =
      SceneObject::Create("Menu")->AddComponent<PermissionListener>();
  Ref<SceneObject> gone = SceneObject::Create("Gone");
  for (const Ref<SceneObject>& each : {listener->object, gone, Ref<SceneObject>()})
    PermissionManager::AddResultCallbackReceiever(each);
  gone->DestroyNow();

  phone.permissions.refused = {"android.permission.RECORD_AUDIO"};
  service.CheckPermission();
  service.CheckPermission();
  EXPECT_TRUE(Managers::Indicator().IsShow());
  ASSERT_TRUE(app.Until([&] { return !service.IsCheckingPermission(); }, 1));
  EXPECT_EQ(phone.permissions.asked, (Texts{"android.permission.RECORD_AUDIO",
                                            "android.permission.WRITE_EXTERNAL_STORAGE"}));
  EXPECT_EQ(listener->heard, std::vector{false});
  EXPECT_FALSE(Managers::Indicator().IsShow());

  phone.permissions.refused.clear();
  service.CheckPermission();
  app.Run(1);
  service.CheckPermission();  // all are granted: nothing is asked
  app.Step(2);
  EXPECT_EQ(phone.permissions.asked.size(), 3u);
  EXPECT_EQ(listener->heard, (std::vector{false, true, true}));

  PermissionManager::RemoveResultCallbackReceiever("Menu");
  PermissionManager::OnResultPermission(true);
  EXPECT_EQ(listener->heard.size(), 3u);
}

TEST_F(PermissionTest, AQuestionWithoutAnAnswerCountsAsRefused) {
  answers = false;
  PermissionManager& service = Managers::Permission();
  service.CheckPermission();
  app.Run(PermissionManager::kAnswerLimit);
  EXPECT_TRUE(service.IsCheckingPermission());
  app.Run(PermissionManager::kAnswerLimit + 1);
  EXPECT_FALSE(service.IsCheckingPermission());
}

// --- notifications ------------------------------------------------------------------------------

TEST_F(DeviceTest, ANotificationTakesThePlaceOfTheOneWithItsId) {
  Ref<NotificationMGR> manager = SceneObject::Create("Push")->AddComponent<NotificationMGR>();
  std::string log;
  app->OnLog.Add([&](LogLevel, const std::string& text) { log += text + "\n"; });
  DateTime at(2030, 1, 2, 3, 4, 5);
  manager->SendNotification(LOCAL_PUSH_TYPE::TEST, "old", "", at);
  manager->SendNotification("new", "body", at, "TEST", {.badgeNumber = 7, .reschedule = true});
  manager->SendNotification("nameless", "", at.AddSeconds(1), "", {.channelId = "own"});
  ASSERT_EQ(Platform::Current().notifications->Pending().size(), 2u);
  const platform::PendingNotification* found = manager->FindNotification(LOCAL_PUSH_TYPE::TEST);
  ASSERT_TRUE(found);
  EXPECT_EQ(found->notification.title, "new");
  EXPECT_EQ(found->notification.group, "channel_default");
  EXPECT_EQ(found->notification.smallIcon, "push_icon_48");
  EXPECT_EQ(found->notification.badgeNumber, 7);
  EXPECT_TRUE(found->reschedule);
  EXPECT_FALSE(manager->FindNotification(""));
  std::string id = std::to_string(*found->notification.id);
  EXPECT_NE(log.find("Queued event with ID \"TEST\"(Schedule ID : " + id + ") at time 03:04:05"),
            log.npos)
      << log;

  phone.notifications.DeliverNext();
  app.Step();
  EXPECT_NE(log.find("Notification with ID \"" + id + "\" shown in foreground."), log.npos) << log;
  EXPECT_FALSE(manager->FindNotification("TEST"));
  manager->CancelNotification("");
  EXPECT_EQ(Platform::Current().notifications->Pending().size(), 1u);
}

// --- objects of one platform --------------------------------------------------------------------

TEST_F(DeviceTest, ObjectsOfOtherPlatformsAreHidden) {
  auto isShown = [&]<class T>(auto&& set) {
    Ref<SceneObject> object = SceneObject::Create("Button");
    object->SetActive(false);
    set(*object->AddComponent<T>());
    object->SetActive(true);
    app.Step();
    return object->IsActive();
  };
  using Types = std::vector<PlatformBase::PlatformType>;
  using enum PlatformBase::PlatformType;
  EXPECT_TRUE(isShown.operator()<PlatformUnusedButton>([](auto&) {}));
  EXPECT_FALSE(isShown.operator()<PlatformUnusedButton>([](auto& it) { it.android = true; }));
  EXPECT_TRUE(
      isShown.operator()<PlatformObjectDisable>([](auto& it) { it.platformList = Types{iOS}; }));
  EXPECT_FALSE(isShown.operator()<PlatformObjectDisable>(
      [](auto& it) { it.platformList = Types{iOS, Android}; }));
  using Set = PlatformObjectSetActive;
  EXPECT_TRUE(isShown.operator()<Set>([](auto& it) { it.platform = Set::Google | Set::Editor; }));
  EXPECT_FALSE(isShown.operator()<Set>([](auto& it) { it.platform = Set::IOS | Set::Editor; }));
}

TEST_F(DeviceTest, AGroupOfPlatformObjectsIsSetAnewEachTime) {
  Ref<SceneObject> google = SceneObject::Create("Google"), other = SceneObject::Create("Other");
  Ref<PlatformGameobject> group = SceneObject::Create("Group")->AddComponent<PlatformGameobject>();
  group->GoogleObjects = {google, {}};
  group->SingleGameCenterObject = other;
  google->SetActive(false);
  group->object->SetActive(false);
  group->object->SetActive(true);
  EXPECT_TRUE(google->IsActive());
  EXPECT_FALSE(other->IsActive());
}

}  // namespace
}  // namespace client
