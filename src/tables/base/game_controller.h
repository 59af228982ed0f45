#pragma once
#include "startup/scene_root.h"

namespace client {

// Base of the card tables' scene roots. Not built yet.
class GameController : public SceneRootBase {
  COMPONENT(GameController, SceneRootBase)
 public:
  std::vector<Ref<SceneObject>> PlayerObj;  // the seats, from the player's own
};

}  // namespace client
