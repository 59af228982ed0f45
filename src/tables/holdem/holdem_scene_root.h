#pragma once
#include "startup/scene_root.h"

namespace client {

// Root of the Hold'em scene. Not built yet.
class HoldemSceneRoot : public SceneRootBase {
  COMPONENT(HoldemSceneRoot, SceneRootBase)
};

}  // namespace client
