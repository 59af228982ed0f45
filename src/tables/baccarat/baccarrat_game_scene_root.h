#pragma once
#include "startup/scene_root.h"

namespace client {

// Root of the Baccarat scene. Not built yet.
class BaccarratGameSceneRoot : public SceneRootBase {
  COMPONENT(BaccarratGameSceneRoot, SceneRootBase)
};

}  // namespace client
