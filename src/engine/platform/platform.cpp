// The default services, for a device that has none of them.
#include "engine/platform/platform.h"

#include <fmt/format.h>

#include "engine/platform/android.h"
#include "engine/platform/hub_connection.h"
#include "engine/platform/phone.h"
#include "engine/platform/platform_library.h"
#include "engine/platform/reporting.h"
#include "engine/platform/sign_in.h"
#include "engine/platform/store_billing.h"

namespace engine {

using namespace platform;

// Sets up a device without phone services: the constructor fills each place with a base-class
// service, and a test or practice run may put another object there afterwards. Calls that owe an
// answer hand it to Later, which posts it for the next frame, so a caller is not called back from
// inside its own call. Most of these answers are failures. The library's numbered calls go through
// Answer instead, which sends a JSON message to a scene object. Interactive sign-ins also raise
// OnMissingPage before they queue their failure.
Platform::Platform()
    : store(std::make_unique<StoreBilling>()),
      library(std::make_unique<PlatformLibrary>()),
      gameServices(std::make_unique<GameServices>()),
      socialNetwork(std::make_unique<SocialNetwork>()),
      appleSignIn(std::make_unique<AppleSignIn>()),
      gameCenter(std::make_unique<GameCenter>()),
      attribution(std::make_unique<Attribution>()),
      telemetry(std::make_unique<Telemetry>()),
      crashReporter(std::make_unique<CrashReporter>()),
      android(std::make_unique<AndroidBridge>()),
      permissions(std::make_unique<Permissions>()),
      gallery(std::make_unique<Gallery>()),
      notifications(std::make_unique<LocalNotifications>()),
      offers(std::make_unique<OfferLauncher>()),
      makeHub([](std::string) { return std::make_shared<HubConnection>(); }) {}
// Defined here because the header only forward-declares the services, and unique_ptr needs their
// complete types to delete them.
Platform::~Platform() = default;

namespace platform {

namespace {
constexpr const char* kAbsent = "not available on this device";
}

// --- store

FIELDS(StoreItem, id, priceText, isoCurrency, price, transactionId, receipt)

void StoreBilling::Initialize(std::vector<std::string>, std::shared_ptr<StoreListener> listener) {
  listener_ = std::move(listener);
  // The lambda holds its own shared_ptr, so the listener lives until the answer even if another
  // Initialize replaces listener_ first.
  Later([listener = listener_] {
    listener->OnInitializeFailed(StoreInitFail::PurchasingUnavailable, std::nullopt);
  });
}
const StoreItem* StoreBilling::Find(std::string_view) const { return nullptr; }
void StoreBilling::InitiatePurchase(std::string_view id) {
  // Before Initialize there is nobody to tell, so the purchase is dropped without an answer.
  if (!listener_) return;
  // The id is copied because the caller's string_view may be gone by the next frame. The failed
  // item carries the id alone; its other fields keep their defaults.
  Later([listener = listener_, item = StoreItem{.id = std::string(id)}] {
    listener->OnPurchaseFailed(item, PurchaseFail::PurchasingUnavailable, std::nullopt);
  });
}
void StoreBilling::ConfirmPending(std::string_view) {}
void StoreBilling::RestoreTransactions(std::function<void(bool)> done) {
  Later(std::move(done), false);
}

// --- publisher's library

void PlatformLibrary::Answer(const char* method, std::string json) {
  // The object's name is captured now, but the object is looked up on delivery, so one that has
  // gone by then just misses the message. The method is kept as a bare pointer and must outlive
  // the frame, as a string literal does.
  Later([object = callBackObject_, method, json = std::move(json)] {
    if (Ref<SceneObject> receiver = World::Current().Find(object))
      receiver->SendMessage(method, json);
  });
}
void PlatformLibrary::FailPage(int number) {
  // Doubled braces are fmt's escape for single ones, and the number is sent as a JSON string: 7
  // gives {"callBackNum":"7","WebViewState":"2"}.
  Answer("Callback", fmt::format(R"({{"callBackNum":"{}","WebViewState":"2"}})", number));
}

bool PlatformLibrary::SetCallBackObject(std::string sceneObjectName) {
  // Affects only later answers; those already queued keep the name they captured.
  callBackObject_ = std::move(sceneObjectName);
  return true;
}
void PlatformLibrary::GetAndroidADIDInternal(NativeProxy proxy, int) {
  // The retry count is ignored: one error is the whole answer. If OnError is empty, Later drops it
  // and the caller hears nothing.
  Later(proxy.OnError, std::string(kAbsent));
}
void PlatformLibrary::GetLocalTimeZone(NativeProxy proxy) {
  Later(proxy.OnError, std::string(kAbsent));
}
void PlatformLibrary::SetClientID(std::string) {}
void PlatformLibrary::SetBrowseList(std::string) {}
void PlatformLibrary::SetURL(int, std::string) {}
void PlatformLibrary::OpenProfileGallery(NativeProxy proxy) {
  Later(proxy.OnError, std::string(kAbsent));
}
void PlatformLibrary::SetLanguage(std::string) {}
// Every way of showing a page ends in FailPage, so a caller waiting for its number still gets an
// answer.
void PlatformLibrary::ShowWebView(std::string, int number) { FailPage(number); }
void PlatformLibrary::ShowWebView(std::string, std::string, int number) { FailPage(number); }
void PlatformLibrary::ShowWebView(int, std::string, int number, std::string) { FailPage(number); }
void PlatformLibrary::ShowWebViewWithHTML(std::string, std::string, std::string, int number) {
  FailPage(number);
}
void PlatformLibrary::CloseWebView() {}
void PlatformLibrary::GetFCMToken(NativeProxy proxy) { Later(proxy.OnError, std::string(kAbsent)); }
void PlatformLibrary::BuildNotiWithJSonData(std::string, int number) {
  // Answers under a different message name than pages do, with the caller's number and an empty
  // OptString.
  Answer("OnRegisterLocalPush", fmt::format(R"({{"callBackNum":"{}","OptString":""}})", number));
}
void PlatformLibrary::CancelScheduledPushByWorkId(std::string) {}

// --- accounts

namespace {
// The client leaves it to the provider's page to say why a sign-in failed.
void TellOfMissingSignIn() {
  Platform::Current().OnMissingPage.Raise("This sign-in needs a phone. Sign in as a guest.");
}
}  // namespace

void GameServices::SignInSilently(std::function<void(std::string)> done) {
  // Raises no OnMissingPage, unlike SignIn, so a silent attempt shows the player nothing.
  Later(std::move(done), std::string("NotAvailable"));
}
void GameServices::SignIn(std::function<void(bool, std::string)> done) {
  TellOfMissingSignIn();
  Later(std::move(done), false, std::string(kAbsent));
}
// The callback has no way to report a failure; the client learns of it from SignIn or GraphGet.
void SocialNetwork::Initialize(std::function<void()> done) { Later(std::move(done)); }
void SocialNetwork::SignIn(std::function<void(Answer)> done) {
  TellOfMissingSignIn();
  Later(std::move(done), Answer{.error = kAbsent, .raw = kAbsent});
}
void SocialNetwork::GraphGet(std::string, std::function<void(Answer)> done) {
  Later(std::move(done), Answer{.error = kAbsent, .raw = kAbsent});
}
void AppleSignIn::GetCredentialState(
    std::string, std::function<void(CredentialState, std::string, std::string)> done) {
  Later(std::move(done), CredentialState::NotFound, std::string(), std::string(kAbsent));
}
void AppleSignIn::SignIn(std::function<void(Answer)> done) {
  TellOfMissingSignIn();
  Later(std::move(done), Answer{.error = kAbsent});
}
void GameCenter::Authenticate(std::function<void(bool)> done) { Later(std::move(done), false); }

// --- the rest

void CrashReporter::CheckDependencies(std::function<void(std::string)> done) {
  // Reports success, unlike most defaults here.
  Later(std::move(done), std::string("Available"));
}
void Permissions::Request(std::vector<std::string>, std::function<void()> done) {
  // Carries no result; the caller asks IsGranted afterwards, which by default is true for any
  // permission.
  Later(std::move(done));
}
void Gallery::SavePicture(Ref<Texture>, std::string, std::string,
                          std::function<void(Permission)> done) {
  Later(std::move(done), Permission::Denied);
}

}  // namespace platform

}  // namespace engine
