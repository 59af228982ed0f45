#pragma once
#include "engine/component.h"

namespace client {

// Base of the login flows, one for each kind of scene. Not built yet.
class LoginManager : public Component {
  COMPONENT(LoginManager, Component)
};

}  // namespace client
