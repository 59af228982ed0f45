#pragma once
#include "startup/scene_root.h"

namespace client {

// Root of the Blackjack scene. Not built yet.
class BlackjackGameSceneRoot : public SceneRootBase {
  COMPONENT(BlackjackGameSceneRoot, SceneRootBase)
};

}  // namespace client
