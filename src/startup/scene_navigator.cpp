/*
 * Keeps the names of the scenes that a move leads to and comes from, and tells which game a scene
 * belongs to. While enabled it listens for the next scene's ready command, then removes the scene
 * in between and notes the real time.
 */
#include "startup/scene_navigator.h"

#include "app/command.h"
#include "app/game_code.h"
#include "app/managers.h"
#include "engine/scenes.h"

namespace client {

FIELDS(SceneNavigator)

void MoveScene::SetMoveSceneInfo(std::string next, std::string previous) {
  nextscenename = std::move(next);
  beforscenename = std::move(previous);
}
void MoveScene::ClearLoadSceneInfo() { SetMoveSceneInfo({}, {}); }

void SceneNavigator::OnEnabled() {
  Managers::Command().AddCommandListener(this, &SceneNavigator::OnSceneRootReady);
}
void SceneNavigator::OnDisabled() {
  Managers::Command().RemoveCommandListener(this, &SceneNavigator::OnSceneRootReady);
}
void SceneNavigator::OnSceneRootReady(const SceneRootReadyCommnad&) {
  UnloadMoveScene();
  timeCurSceneLoadEnd = static_cast<float>(Clock::Real());
}

void SceneNavigator::UnloadMoveScene() {
  // A scene can also become ready without the one in between, and then there is nothing to unload.
  if (Scenes::Current().IsLoaded("Scene_MoveScene")) Scenes::Current().Unload("Scene_MoveScene");
}

// Names must match exactly, in case and spelling. Any other, such as "Scene_Lobby", gives
// GAME_CODE_NULL, so a new table's scene needs its line here.
int SceneNavigator::GetGameCodeAtSceneName(std::string_view sceneName) {
  if (sceneName == "Scene_Game_7Poker") return GAME_CODE_POKER;
  if (sceneName == "Scene_Game_Badugi") return GAME_CODE_BADUKI;
  if (sceneName == "Scene_Game_NewPoker") return GAME_CODE_NEWPOKER;
  if (sceneName == "Scene_Holdem") return GAME_CODE_HOLDEM;
  if (sceneName == "Scene_Baccarrat") return GAME_CODE_BACCARAT;
  if (sceneName == "Scene_Blackjack") return GAME_CODE_BLACKJACK;
  if (sceneName == "Scene_Taisai") return GAME_CODE_TAISAI;
  return GAME_CODE_NULL;
}

}  // namespace client
