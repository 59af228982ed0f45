#pragma once
// A run with the practice platform and a scriptable phone.
#include "app/data/config.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "engine/platform/fake.h"
#include "platform_sdk/core/vyrex.h"
#include "platform_sdk/exceptions.h"
#include "platform_sdk/vyrex_helper.h"
#include "platform_sdk/wrappers.h"
#include "practice/platform/phone.h"
#include "practice/platform_service.h"
#include "test_app.h"

namespace client {

struct PlatformApp {
  explicit PlatformApp(AppOptions options = {}) : app(std::move(options)) {
    Managers::Data().Config().ConfigData = ConfigData{.LsZone = "real"};
    app->OnLog.Add([this](LogLevel, const std::string& line) { log += line + "\n"; });
  }

  TestApp app;
  std::string log;
  platform::FakePhone phone;
  practice::PlatformService& service = practice::PlatformService::Current();
  VyrexAuthWrapper& auth = Managers::VyrexAuth();

  // Steps the frames until the call has ended; throws what it throws.
  template <class T>
  T Finish(Task<T> call) {
    return Play(std::move(call), "");
  }
  // The same for a call that waits for the player to press that control.
  template <class T>
  T Play(Task<T> call, const std::string& control) {
    std::optional<T> value;
    std::exception_ptr error;
    RoutineHandle running = Forget(Keep(std::move(call), value, error));
    if (!control.empty()) app.Do("press " + control);
    if (!app.Until([&] { return !running.IsRunning(); }, 200)) {
      running.Stop();
      throw std::runtime_error("the call does not end");
    }
    if (error) std::rethrow_exception(error);
    return *value;
  }
  Held<vyrex::VyrexInitResult> Start() {
    return Finish(auth.Initialize(VyrexHelper::GetVyrexSettings()));
  }
  // The latest request to an address with that ending.
  const HttpServer::Request& Sent(std::string_view ending) {
    for (size_t i = service.requests.size(); i-- > 0;)
      if (service.requests[i].path.ends_with(ending)) return service.requests[i];
    throw std::runtime_error("nothing was sent to " + std::string(ending));
  }

 private:
  template <class T>
  static Routine Keep(Task<T> call, std::optional<T>& value, std::exception_ptr& error) {
    try {
      value = co_await std::move(call);
    } catch (...) {
      error = std::current_exception();
    }
  }
};

// A guest who is signed in on the practice phone. Of `phone`, the store and the library are gone.
struct PhoneApp : PlatformApp {
  explicit PhoneApp(AppOptions options = {}) : PlatformApp(std::move(options)) {
    Start();
    Finish(auth.Login(vyrex::AuthPlatform::Device));
  }
  practice::Phone& device = practice::Phone::Current();
};

}  // namespace client
