#pragma once
#include "engine/component.h"

namespace client {

// The results of the login, the game to resume, the ban list and the notices that wait for the
// lobby. Not built yet.
class LoginDatas : public Component {
  COMPONENT(LoginDatas, Component)
};

}  // namespace client
