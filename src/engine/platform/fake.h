#pragma once
// Stand-ins that practice and tests drive. They record what the client does and answer as they are
// told.
//
//   FakePhone phone;
//   phone.store.Fail(PurchaseFail::UserCancelled);
#include "engine/platform/android.h"
#include "engine/platform/hub_connection.h"
#include "engine/platform/phone.h"
#include "engine/platform/platform.h"
#include "engine/platform/platform_library.h"
#include "engine/platform/reporting.h"
#include "engine/platform/sign_in.h"
#include "engine/platform/store_billing.h"

namespace engine::platform {

class FakeStore final : public StoreBilling {
 public:
  // The store's products. If this is empty, it sells whatever the client asks for.
  void Stock(std::vector<StoreItem> items) { stock_ = std::move(items); }
  std::function<void(StoreItem&)> setPrice;  // prices the products while the stock is empty
  // Keeps open transactions in that file, so that the next run is given them again.
  void KeepIn(std::string path);
  // If set, a purchase waits for the player's decision, given by Pay or Refuse.
  std::function<void(const StoreItem&)> onPurchase;
  void Pay(StoreItem item);
  void Refuse(const StoreItem& item, PurchaseFail reason);
  // Sets the outcome of waiting and future purchases. By default they succeed.
  void Deliver() { failure_.reset(); }
  void Fail(PurchaseFail reason) { failure_ = reason; }
  // A purchase that an earlier run left open; delivered after the next initialisation.
  void LeaveOpen(StoreItem item) { open_.push_back(std::move(item)); }
  void Redeliver(std::string_view transactionId);
  const std::vector<StoreItem>& Open() const { return open_; }  // delivered, not confirmed
  const std::vector<std::string>& Confirmed() const { return confirmed_; }  // transaction ids

  void Initialize(std::vector<std::string> consumableIds,
                  std::shared_ptr<StoreListener> listener) override;
  const StoreItem* Find(std::string_view id) const override;
  void InitiatePurchase(std::string_view id) override;
  void ConfirmPending(std::string_view transactionId) override;

 private:
  void Save() const;
  std::string path_;
  std::vector<StoreItem> stock_, open_;
  std::vector<std::string> confirmed_;
  std::optional<PurchaseFail> failure_;
  int transactions_ = 0;
};

class FakeLibrary final : public PlatformLibrary {
 public:
  struct Page {
    int number = 0;
    int mode = -1;  // -1: opened by its address
    std::string url, html, settingsJson;
  };
  const std::vector<Page>& Pages() const { return pages_; }  // all that were shown
  std::function<void(const Page&)> onPage;  // may answer at once; otherwise the page stays open
  std::function<void()> onClose;            // the client has closed the page
  void AnswerPage(int number, Properties answer);  // {{"WebViewState", "3"}}

  // The library's answers; an empty one is reported as an error.
  std::string pushToken, advertisingId, timeZoneJson, pickedPicture;

  const std::map<std::string, std::string>& Scheduled() const { return scheduled_; }  // id, JSON
  std::vector<std::string> calls;  // all other calls, such as "SetLanguage ko"
  void ForgetPagesAndCalls() { pages_.clear(), calls.clear(); }

  void GetAndroidADIDInternal(NativeProxy proxy, int retries) override;
  void GetLocalTimeZone(NativeProxy proxy) override;
  void SetClientID(std::string id) override;
  void SetBrowseList(std::string jsonArray) override;
  void SetURL(int webViewMode, std::string url) override;
  void OpenProfileGallery(NativeProxy proxy) override;
  void SetLanguage(std::string code) override;
  void ShowWebView(std::string url, int number) override;
  void ShowWebView(std::string url, std::string settingsJson, int number) override;
  void ShowWebView(int mode, std::string settingsJson, int number, std::string url) override;
  void ShowWebViewWithHTML(std::string url, std::string page, std::string settingsJson,
                           int number) override;
  void CloseWebView() override;
  void GetFCMToken(NativeProxy proxy) override;
  void BuildNotiWithJSonData(std::string json, int number) override;
  void CancelScheduledPushByWorkId(std::string id) override;

 private:
  void Show(Page page);
  std::vector<Page> pages_;
  std::map<int, std::string> urls_;  // by mode
  std::map<std::string, std::string> scheduled_;
  int notifications_ = 0;
};

class FakeGameServices final : public GameServices {
 public:
  bool signedIn = false;
  std::string error;  // of the next sign-in; "Authentication canceled" is the player's doing
  std::string token = "game-services-token";
  Configuration configuration;

  void Activate(Configuration wanted) override { configuration = std::move(wanted); }
  bool IsSignedIn() const override { return signedIn; }
  void SignInSilently(std::function<void(std::string status)> done) override;
  void SignIn(std::function<void(bool ok, std::string error)> done) override;
  std::string IdToken() const override { return signedIn ? token : std::string(); }
  void SignOut() override { signedIn = false; }
};

class FakeSocialNetwork final : public SocialNetwork {
 public:
  bool signedIn = false;
  Answer next;  // of the next sign-in or request
  std::string token = "social-token";

  bool IsInitialized() const override { return initialized_; }
  void Initialize(std::function<void()> done) override;
  bool IsSignedIn() const override { return signedIn; }
  void SignIn(std::function<void(Answer)> done) override;
  void GraphGet(std::string path, std::function<void(Answer)> done) override;
  std::string AccessToken() const override { return signedIn ? token : std::string(); }
  void SignOut() override { signedIn = false; }

 private:
  bool initialized_ = false;
};

// What attribution, telemetry and the crash reporter were told, in order.
struct Report {
  std::string name;  // of the event or key
  Properties properties;
};

class FakeAttribution final : public Attribution {
 public:
  std::vector<Report> reports;
  std::string userId;
  void SetUserId(std::string id) override { userId = std::move(id); }
  void TrackEvent(std::string name, Properties properties) override;
  void TrackRevenue(std::string currency, double amount, std::string receipt,
                    std::string signature) override;
  void TrackPurchase(std::string productId, std::string currency, double price,
                     std::string transactionId, bool restored) override;
};

class FakeTelemetry final : public Telemetry {
 public:
  std::vector<Report> reports;
  std::vector<Request> requests;
  Properties common;
  void SetCommonProperties(Properties properties) override { common = std::move(properties); }
  void TrackEvent(std::string name, Properties properties) override;
  void TrackRequest(Request request) override { requests.push_back(std::move(request)); }
  void TrackException(std::string kind, std::string stack, std::string text) override;
};

class FakeCrashReporter final : public CrashReporter {
 public:
  bool enabled = false, uncaughtAreFatal = false;
  std::string userId;
  Properties keys;
  void CheckDependencies(std::function<void(std::string status)> done) override;
  void SetCollectionEnabled(bool on) override { enabled = on; }
  void SetReportUncaughtAsFatal(bool on) override { uncaughtAreFatal = on; }
  void SetUserId(std::string id) override { userId = std::move(id); }
  void SetCustomKey(std::string key, std::string value) override { keys[key] = std::move(value); }
};

class FakeHub final : public HubConnection {
 public:
  explicit FakeHub(std::string url) : url(std::move(url)) {}
  std::string url;
  struct Sent {
    std::string method;
    std::vector<std::string> argumentsJson;
  };
  std::vector<Sent> sent;
  void Call(const std::string& method, std::string json);  // the hub calls the client

  void Connect() override;
  void Close() override;
  HubState State() const override { return state_; }
  void Send(std::string method, std::vector<std::string> argumentsJson) override;

 private:
  HubState state_ = HubState::Initial;
};

// An Android runtime with only the classes and members that a test gives it.
class FakeAndroidObject final : public AndroidObject {
 public:
  std::map<std::string, std::function<Value(const std::vector<Value>&)>, std::less<>> methods;
  std::map<std::string, Value, std::less<>> fields;
  std::vector<std::string> calls;
  Value Call(std::string_view method, std::vector<Value> arguments) override;
  Value Get(std::string_view field) override;
};
class FakeAndroid final : public AndroidBridge {
 public:
  std::map<std::string, std::shared_ptr<FakeAndroidObject>, std::less<>> classes;
  FakeAndroidObject& Add(std::string name);
  AndroidRef FindClass(std::string_view name) override;
};

class FakePermissions final : public Permissions {
 public:
  std::set<std::string, std::less<>> granted;
  std::set<std::string, std::less<>> refused;  // by the player, when asked
  std::vector<std::string> asked;
  bool IsGranted(std::string_view permission) const override;
  void Request(std::vector<std::string> permissions, std::function<void()> done) override;
};

class FakeGallery final : public Gallery {
 public:
  Permission permission = Permission::Granted;
  std::vector<std::string> saved;  // "album/file name"
  void SavePicture(Ref<Texture> picture, std::string album, std::string fileName,
                   std::function<void(Permission)> done) override;
};

class FakeOffers final : public OfferLauncher {
 public:
  std::vector<std::string> calls;  // "ShowOffers prod pokerchip-aos pid 1 30"
  void Initialize(std::string mode, std::string station, std::string user) override;
  void ShowOffers(std::string mode, std::string station, std::string user, std::string partnerUser,
                  std::string sex, int age) override;
  void ShowRewardedVideo(std::string mode) override;
};

class FakeNotifications final : public LocalNotifications {
 public:
  bool IsAvailable() const override { return true; }
  PendingNotification* Schedule(Notification notification) override;
  void Cancel(int id) override;
  // Delivers the first pending notification.
  void DeliverNext();
};

// Puts a stand-in in the place of a service.
template <class Fake, class Base>
Fake& Install(std::unique_ptr<Base>& place) {
  auto fake = std::make_unique<Fake>();
  Fake& installed = *fake;
  place = std::move(fake);
  return installed;
}

// Installs all the stand-ins in place of the running application's services.
struct FakePhone {
  FakePhone();
  FakeStore& store;
  FakeLibrary& library;
  FakeGameServices& gameServices;
  FakeSocialNetwork& socialNetwork;
  FakeAttribution& attribution;
  FakeTelemetry& telemetry;
  FakeCrashReporter& crashReporter;
  FakeAndroid& android;
  FakePermissions& permissions;
  FakeGallery& gallery;
  FakeNotifications& notifications;
  FakeOffers& offers;
  // The connections that the client has made to hubs.
  using Hubs = std::vector<std::shared_ptr<FakeHub>>;
  std::shared_ptr<Hubs> hubs = std::make_shared<Hubs>();
};

}  // namespace engine::platform
