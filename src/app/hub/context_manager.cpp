/*
 * Gives the current scene root as the concrete type a caller asks for. The getters pass SceneRoot
 * through the one cast in As, so a root of another kind, or none at all, gives an empty Ref rather
 * than an error. Callers have to test the result before they use it.
 */
#include "app/hub/context_manager.h"

#include "lobby/scene/lobby_scene_root.h"
#include "startup/login_manager.h"
#include "startup/login_scene_root.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/blackjack/blackjack_game_scene_root.h"
#include "tables/holdem/holdem_scene_root.h"
#include "tables/poker/room/game_controller.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client {

FIELDS(ContextManager)

namespace {
template <class T>
Ref<T> As(const Ref<SceneRootBase>& root) {
  // The cast needs the complete class, so the scene roots' headers are included above, while
  // context_manager.h only declares them.
  return dynamic_cast<T*>(root.Get());
}
}  // namespace

Ref<LoginSceneRoot> ContextManager::LoginScene() const { return As<LoginSceneRoot>(SceneRoot); }
Ref<LobbySceneRoot> ContextManager::LobbyScene() const { return As<LobbySceneRoot>(SceneRoot); }
Ref<GameController> ContextManager::ActiveGameController() const {
  return As<GameController>(SceneRoot);
}
Ref<TaisaiSceneRoot> ContextManager::TaisaiScene() const { return As<TaisaiSceneRoot>(SceneRoot); }
Ref<HoldemSceneRoot> ContextManager::HoldemScene() const { return As<HoldemSceneRoot>(SceneRoot); }
Ref<BaccarratGameSceneRoot> ContextManager::BaccaratScene() const {
  return As<BaccarratGameSceneRoot>(SceneRoot);
}
Ref<BlackjackGameSceneRoot> ContextManager::BlackjackScene() const {
  return As<BlackjackGameSceneRoot>(SceneRoot);
}

}  // namespace client
