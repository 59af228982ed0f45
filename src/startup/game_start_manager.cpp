/*
 * Adds a login manager to its object on creation, then on start loads the prefab called prefabName
 * and instantiates it under that object; if none comes back, nothing is placed.
 */
#include "startup/game_start_manager.h"

#include "app/screen.h"
#include "startup/login_manager.h"

namespace client {

FIELDS(GameStartManager, prefabName)

void GameStartManager::OnCreated() { object->AddComponent<LoginManagerForGameScene>(); }
void GameStartManager::OnStarted() { StartRoutine(Begin()); }

Routine GameStartManager::Begin() { return Place(prefabName); }

Routine GameStartManager::Place(std::string templateName) {
  Ref<SceneObject> original =
      co_await Managers::AssetBundle().GetPrefabFromBundleAsync(templateName);
  if (original) Instantiate(original, object)->name = templateName;
}

}  // namespace client
