#pragma once
#include "startup/scene_root.h"

namespace client {

// Root of the Blackjack scene. Not built yet.
class BlackjackGameSceneRoot : public SceneRootBase {
  COMPONENT(BlackjackGameSceneRoot, SceneRootBase)
 public:
  void ShowToast1(std::string message, float x, float y);  // at a local position
};

}  // namespace client
