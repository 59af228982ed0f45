#pragma once
#include "startup/scene_root.h"

namespace client {

// Base of the card tables' scene roots. Not built yet.
class GameController : public SceneRootBase {
  COMPONENT(GameController, SceneRootBase)
};

}  // namespace client
