#pragma once
// The publisher's platform. It starts once, with the list of its addresses; then players sign in
// (auth.h).
#include "platform_sdk/auth_results.h"
#include "platform_sdk/core/user_info.h"
#include "platform_sdk/settings.h"

namespace vyrex {

struct Vyrex {
  static Vyrex& Instance() { return RunState<Vyrex>(); }

  bool IsInitialize = false;             // has started
  client::Held<VyrexUserInfo> UserInfo;  // none: nobody is signed in
  VyrexSettings Settings;

  // A sign-in that fails does not make the start fail.
  static Task<VyrexInitResult> Initialize(VyrexSettings settings);
  void SetSettings(VyrexSettings settings) { Settings = std::move(settings); }
  bool IsLoggedIn() const { return static_cast<bool>(UserInfo); }
  client::Held<VyrexUserInfo> CreateUserInfo(const VyrexLoginResult& login);
};

}  // namespace vyrex
