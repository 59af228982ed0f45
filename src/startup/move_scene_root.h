#pragma once
// The small scene between two others: it shows a game's loading screen, frees memory and loads the
// next scene on top of itself.
#include "app/navigation/scene_root.h"

namespace client {

class GameLoadingScreen;
struct SceneRootReadyCommnad;

class MoveSceneRoot : public SceneRootBase {
  COMPONENT(MoveSceneRoot, SceneRootBase)
 public:
  Ref<SceneObject> Parent;  // of the loading screen
  Ref<GameLoadingScreen> LoadingScreenScript;

  Routine SetUp() override;

 protected:
  void OnEnabled() override;

 private:
  void OnSceneRootReady(const SceneRootReadyCommnad&);
  Routine ShowLoadingScreen(int code, bool bMoveLobby);
  Routine CorLoadScene(int code);
  Task<bool> HoldMessages(int code);
};

}  // namespace client
