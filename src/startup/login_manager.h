#pragma once
#include "engine/component.h"

namespace client {

// Base of the login flows, one for each kind of scene. What a player is told when one fails is not
// built yet.
class LoginManager : public Component {
  COMPONENT(LoginManager, Component)
 public:
  // Signs in anew over a fresh lobby connection.
  Routine LoginAsync(bool isIncludePatch, bool SelfVerifyComplete);

 protected:
  virtual Routine LoginAsyncImpl(bool isIncludePatch, bool SelfVerifyComplete);
};

}  // namespace client
