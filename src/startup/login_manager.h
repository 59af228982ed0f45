#pragma once
#include "engine/component.h"

namespace client {

// Base of the login flows, one for each kind of scene. Not built yet.
class LoginManager : public Component {
  COMPONENT(LoginManager, Component)
 public:
  Routine LoginAsync(bool isIncludePatch, bool SelfVerifyComplete);
};

}  // namespace client
