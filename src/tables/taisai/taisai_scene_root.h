#pragma once
#include "startup/scene_root.h"

namespace client {

// Root of the Taisai scene. Not built yet.
class TaisaiSceneRoot : public SceneRootBase {
  COMPONENT(TaisaiSceneRoot, SceneRootBase)
};

}  // namespace client
