#pragma once
#include "startup/scene_root.h"

namespace client {

struct LoginSceneParam : ISceneParam {
  bool IsIncludePatch = true;  // the login downloads what is new
};

// Root of the login scene. Not built yet.
class LoginSceneRoot : public SceneRootBase {
  COMPONENT(LoginSceneRoot, SceneRootBase)
};

}  // namespace client
