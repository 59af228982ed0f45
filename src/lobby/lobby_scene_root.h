#pragma once
#include "startup/scene_root.h"

namespace client {

// Root of the lobby scene. Not built yet.
class LobbySceneRoot : public SceneRootBase {
  COMPONENT(LobbySceneRoot, SceneRootBase)
};

}  // namespace client
