/*
 * Tests the engine's access to the platform: the store, the native library, and the device with
 * its screen. Each area is tried through the interface game code uses; for the store and the
 * library this happens both without a phone and with a FakePhone, whose store and library the test
 * steers from behind. Requests are made first and app.Step then delivers the answers, which Buyer
 * and LibraryListener collect for comparison. The platform's parts must be fetched after the
 * FakePhone is made, as it brings its own.
 */
#include "engine/io/files.h"
#include "engine/platform/device.h"
#include "engine/platform/fake.h"
#include "engine/text/json.h"
#include "test_app.h"

namespace engine {
namespace {

using namespace platform;

// Writes each callback down as a short text, so that a test can compare content and order in one
// expectation.
struct Buyer : StoreListener {
  std::vector<std::string> heard;
  // Pending leaves a delivered purchase open until ConfirmPending is called with its transaction
  // id.
  Processing answer = Processing::Pending;
  void OnInitialized() override { heard.push_back("initialized"); }
  void OnInitializeFailed(StoreInitFail reason, std::optional<std::string>) override {
    heard.push_back(EnumName(reason));
  }
  Processing ProcessPurchase(const StoreItem& item) override {
    heard.push_back(item.id + " " + item.transactionId);
    return answer;
  }
  void OnPurchaseFailed(const StoreItem& item, PurchaseFail reason,
                        std::optional<std::string>) override {
    heard.push_back(item.id + " " + EnumName(reason));
  }
  // Takes the list and leaves it empty, so the next comparison sees new events alone.
  std::vector<std::string> Take() { return std::exchange(heard, {}); }
};
using Heard = std::vector<std::string>;

TEST(Platform, WithoutAStorePurchasesFail) {
  TestApp app;
  auto buyer = std::make_shared<Buyer>();
  StoreBilling& store = *Platform::Current().store;
  store.Initialize({"coins"}, buyer);
  // The purchase is asked for before the failed start has been reported. Both answers then come in
  // one step, in the order of the requests.
  store.InitiatePurchase("coins");
  EXPECT_EQ(buyer->Take(), Heard{}) << "answers come in a later frame";
  app.Step();
  EXPECT_EQ(buyer->Take(), (Heard{"PurchasingUnavailable", "coins PurchasingUnavailable"}));
}

TEST(Platform, StoreKeepsPurchasesOpenUntilTheyAreConfirmed) {
  TestApp app;
  FakePhone phone;
  auto buyer = std::make_shared<Buyer>();
  StoreBilling& store = *Platform::Current().store;
  // A purchase left from an earlier run: it is delivered right after the initialization, without
  // being asked for.
  phone.store.LeaveOpen({.id = "gems", .transactionId = "old"});
  store.Initialize({"coins", "gems"}, buyer);
  app.Step();
  EXPECT_EQ(buyer->Take(), (Heard{"initialized", "gems old"}));

  store.InitiatePurchase("coins");
  app.Step();
  EXPECT_EQ(buyer->Take(), Heard{"coins tx-1"});
  // The receipt is JSON inside JSON: "Payload" is a text that must be parsed again, and so is the
  // "json" within it.
  Json receipt = Json::Parse(phone.store.Open().back().receipt);
  Json payload = Json::Parse(receipt["Payload"].Text());
  EXPECT_EQ(Json::Parse(payload["json"].Text())["productId"].Text(), "coins");
  // Redelivery reaches the buyer without a step. It repeats an open purchase and does nothing once
  // that is confirmed.
  phone.store.Redeliver("tx-1");
  EXPECT_EQ(buyer->Take(), Heard{"coins tx-1"});
  store.ConfirmPending("tx-1");
  phone.store.Redeliver("tx-1");
  EXPECT_EQ(buyer->Take(), Heard{});
  EXPECT_EQ(phone.store.Confirmed(), Heard{"tx-1"});

  store.InitiatePurchase("coins");
  phone.store.Fail(PurchaseFail::UserCancelled);
  // This id was not among those given to Initialize, so it fails with a reason of its own.
  store.InitiatePurchase("unknown");
  app.Step();
  EXPECT_EQ(buyer->Take(), (Heard{"coins UserCancelled", "unknown ProductUnavailable"}));
}

// The tests call neither method themselves. The library is given the name of the object and
// reaches them from there.
class LibraryListener : public Component {
  COMPONENT(LibraryListener, Component)
 public:
  std::vector<std::string> answers;
  void Callback(const std::string& json) { answers.push_back(json); }
  void OnRegisterLocalPush(const std::string& json) { answers.push_back(json); }
};
FIELDS(LibraryListener)
METHODS(LibraryListener, Callback, OnRegisterLocalPush)

TEST(Platform, LibraryAnswersTheNamedObject) {
  TestApp app;
  auto listener = SceneObject::Create("sdk")->AddComponent<LibraryListener>();
  Platform::Current().library->SetCallBackObject("sdk");
  // Without a phone no page can open, so the failure is reported to the number passed in, which
  // comes back as the text "7".
  Platform::Current().library->ShowWebView("https://a", 7);
  app.Step();
  ASSERT_EQ(listener->answers.size(), 1u);
  Json failed = Json::Parse(listener->answers[0]);
  EXPECT_EQ(failed["callBackNum"].Text(), "7");
  EXPECT_EQ(failed["WebViewState"].Text(), "2");

  FakePhone phone;
  PlatformLibrary& library = *Platform::Current().library;
  // The phone has another library, which has not heard of the object yet, so the name is given
  // again.
  library.SetCallBackObject("sdk");
  library.ShowWebView(3, "{}", 8, "https://b");
  app.Step(3);
  EXPECT_EQ(listener->answers.size(), 1u) << "the page is open";
  EXPECT_EQ(phone.library.Pages().back().mode, 3);
  // The page's answer and the two notifications bring one call each, which takes the list from 1
  // to 4.
  phone.library.AnswerPage(8, {{"WebViewState", "3"}, {"OptString", "\"x\""}});
  library.BuildNotiWithJSonData("{\"id\":55}", 9);
  library.BuildNotiWithJSonData("{\"id\":56}", 10);
  app.Step();
  ASSERT_EQ(listener->answers.size(), 4u);
  EXPECT_EQ(Json::Parse(listener->answers[1])["OptString"].Text(), "\"x\"");
  // The second notification gets the work id "2", although its own JSON says 56.
  EXPECT_EQ(Json::Parse(listener->answers[3])["OptString"].Text(), "2");
  // Cancelling accepts either kind of number: "55" is the id from the first notification's JSON,
  // "2" the work id of the second. Nothing may remain scheduled.
  library.CancelScheduledPushByWorkId("55");
  library.CancelScheduledPushByWorkId("2");
  EXPECT_TRUE(phone.library.Scheduled().empty());
}

TEST(Device, AnEmptyIdIsNone) {
  TestApp app;
  files::Write(files::DataFolder() + "/device_id", "");  // as a power cut can leave it
  // The empty file must count as no id. A new one is made, and since the next Device finds the
  // same, it has also been stored.
  std::string id = Device().id;
  EXPECT_FALSE(id.empty());
  EXPECT_EQ(Device().id, id);
}

// The second address of a network, for which packets leave from the first.
TEST(Device, ASecondAddressIsItsOwn) {
  TestApp app;
  const Device& device = Device::Current();
  EXPECT_EQ(device.addressTowards("127.0.0.2"), "127.0.0.1");
  EXPECT_TRUE(device.hasAddress("127.0.0.2"));
  EXPECT_FALSE(device.hasAddress("192.0.2.1")) << "one that no machine has";
}

TEST(Device, TheScreenTurnsAsFarAsItIsAllowed) {
  TestApp app;
  Device& device = Device::Current();
  Screen& screen = Screen::Current();
  // The longer edge, whichever way the screen starts. It must be the height in portrait and the
  // width in landscape.
  int side = std::max(screen.width, screen.height);
  device.SetOrientation(ScreenOrientation::Portrait);
  EXPECT_EQ(screen.height, side);
  // Turning the device changes nothing while the orientation is fixed, but the position is
  // remembered: switching to AutoRotation below applies it at once.
  device.SetPhysical(ScreenOrientation::LandscapeRight);
  EXPECT_EQ(device.Orientation(), ScreenOrientation::Portrait);
  device.AllowRotation(ScreenOrientation::Portrait, false);
  device.SetOrientation(ScreenOrientation::AutoRotation);
  EXPECT_EQ(device.Orientation(), ScreenOrientation::LandscapeRight);
  EXPECT_EQ(screen.width, side);
  // Portrait was forbidden above, so turning the device back leaves the screen in landscape.
  device.SetPhysical(ScreenOrientation::Portrait);
  EXPECT_EQ(device.Orientation(), ScreenOrientation::LandscapeRight);
}

}  // namespace
}  // namespace engine
