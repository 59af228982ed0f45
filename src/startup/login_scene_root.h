#pragma once
#include "startup/scene_root.h"

namespace client {

// Root of the login scene. Not built yet.
class LoginSceneRoot : public SceneRootBase {
  COMPONENT(LoginSceneRoot, SceneRootBase)
};

}  // namespace client
