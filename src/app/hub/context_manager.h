#pragma once

namespace client {

class BaccarratGameSceneRoot;
class BlackjackGameSceneRoot;
class GameController;
class HoldemSceneRoot;
class LobbySceneRoot;
class LoginManager;
class LoginSceneRoot;
class SceneRootBase;
class TaisaiSceneRoot;

// The root and the login flow of the current scene. During a scene change they are still those of
// the scene being left, and none once that is gone.
class ContextManager : public Component {
  COMPONENT(ContextManager, Component)
 public:
  Ref<SceneRootBase> SceneRoot;
  Ref<client::LoginManager> LoginManager;

  // The current root, if it is of that kind.
  Ref<LoginSceneRoot> LoginScene() const;
  Ref<LobbySceneRoot> LobbyScene() const;
  Ref<GameController> ActiveGameController() const;  // of any card table
  Ref<TaisaiSceneRoot> TaisaiScene() const;
  Ref<HoldemSceneRoot> HoldemScene() const;
  Ref<BaccarratGameSceneRoot> BaccaratScene() const;
  Ref<BlackjackGameSceneRoot> BlackjackScene() const;
};

}  // namespace client
