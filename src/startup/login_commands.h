#pragma once
// What the login scene is told over the command bus.
//
//   Managers::Command().InvokeCommand(
//       LoginLoadingUIShowCommand(LoginSceneRoot::eLoadingType::ConnectServer, text));
#include "app/base/command.h"
#include "startup/login_scene_root.h"

namespace client {

// The developer panel asks for a login.
struct LoginCommand : Command {
  enum class eConnectionType : int { None, Real, QA, IP };
  eConnectionType ConnectionType;
  explicit LoginCommand(eConnectionType type) : ConnectionType(type) {}
};

// Shows progress on one of the two panels.
struct LoginLoadingUIShowCommand : Command {
  using eLoadingType = LoginSceneRoot::eLoadingType;

  eLoadingType LoadingType;
  std::string Message;
  float Value = -1;  // of the bar; below 0: only the text
  float Duration = 0;

  LoginLoadingUIShowCommand(eLoadingType type, std::string message)
      : LoadingType(type), Message(std::move(message)) {}
  LoginLoadingUIShowCommand(eLoadingType type, float value, float duration = 0)
      : LoadingType(type), Value(value), Duration(duration) {}
  LoginLoadingUIShowCommand(eLoadingType type, std::string message, float value, float duration)
      : LoadingType(type), Message(std::move(message)), Value(value), Duration(duration) {}
  bool IsAnimate() const { return Duration > 0; }
};
struct LoginLoadingUIHideCommand : Command {};

}  // namespace client
