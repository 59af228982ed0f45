#pragma once
// The phone's services. Each class under platform/ behaves by default as a device without that
// service does; practice and tests replace them with scriptable ones (fake.h). All answers come on
// the main thread in a later frame.
#include <functional>
#include <memory>
#include <string>

#include "engine/core/app.h"

namespace engine {

namespace platform {
class AndroidBridge;
class AppleSignIn;
class Attribution;
class CrashReporter;
class Gallery;
class GameCenter;
class GameServices;
class HubConnection;
class LocalNotifications;
class OfferLauncher;
class Permissions;
class PlatformLibrary;
class SocialNetwork;
class StoreBilling;
class Telemetry;
}  // namespace platform

struct Platform {
  static Platform& Current() { return RunState<Platform>(); }

  std::unique_ptr<platform::StoreBilling> store;
  std::unique_ptr<platform::PlatformLibrary> library;
  std::unique_ptr<platform::GameServices> gameServices;
  std::unique_ptr<platform::SocialNetwork> socialNetwork;
  std::unique_ptr<platform::AppleSignIn> appleSignIn;
  std::unique_ptr<platform::GameCenter> gameCenter;
  std::unique_ptr<platform::Attribution> attribution;
  std::unique_ptr<platform::Telemetry> telemetry;
  std::unique_ptr<platform::CrashReporter> crashReporter;
  std::unique_ptr<platform::AndroidBridge> android;
  std::unique_ptr<platform::Permissions> permissions;
  std::unique_ptr<platform::Gallery> gallery;
  std::unique_ptr<platform::LocalNotifications> notifications;
  std::unique_ptr<platform::OfferLauncher> offers;
  std::function<std::shared_ptr<platform::HubConnection>(std::string url)> makeHub;

  // Raised where a phone would show a page of its own, with a text in its place: a sign-in that is
  // unavailable, a storage that is full.
  Event<const std::string&> OnMissingPage;

  Platform();
  ~Platform();
};

namespace platform {
// Calls back at the beginning of the next frame.
template <class F, class... A>
void Later(F callback, A... arguments) {
  if constexpr (requires { callback == nullptr; })
    if (callback == nullptr) return;
  App::Current().Post([callback = std::move(callback),
                       ... arguments = std::move(arguments)]() mutable { callback(arguments...); });
}
}  // namespace platform

}  // namespace engine
