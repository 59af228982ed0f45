/*
 * Carries the player from one scene to the next. SetUp takes the target from MoveSceneInfo, puts
 * up the game's loading screen, clears the caches and, for a table, waits for the room before it
 * loads the target on top. From the end of that wait received messages are held.
 * SceneRootReadyCommnad then unloads this scene; if the room is not reached, the lobby is loaded
 * in place of the target.
 */
#include "startup/move_scene_root.h"

#include "app/assets/resources.h"
#include "app/assets/stated_bundles.h"
#include "app/data/game_code.h"
#include "app/navigation/locator.h"
#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "engine/core/scenes.h"
#include "net/network_controller_game.h"
#include "net/network_controller_lobby.h"
#include "startup/game_loading_screen.h"

namespace client {

FIELDS(MoveSceneRoot, Parent, LoadingScreenScript)

void MoveSceneRoot::OnEnabled() {
  Base::OnEnabled();
  Managers::Command().AddCommandListenerUntilDisabled(this, &MoveSceneRoot::OnSceneRootReady);
}
void MoveSceneRoot::OnSceneRootReady(const SceneRootReadyCommnad&) {
  Managers::Scene().UnloadMoveScene();
}

Routine MoveSceneRoot::SetUp() {
  Managers::Indicator().ShowLoading(false);
  const std::string next = Managers::Scene().MoveSceneInfo.nextscenename;
  int code = SceneNavigator::GetGameCodeAtSceneName(next);
  co_await ShowLoadingScreen(code, next == "Scene_Lobby");
  co_await CorLoadScene(code);
}

Routine MoveSceneRoot::ShowLoadingScreen(int code, bool bMoveLobby) {
  if (code == GAME_CODE_NULL) co_return;
  std::string name = Utils::String::SetString("RN_GameLoading_", std::to_string(code));
  if (code == GAME_CODE_BACCARAT)
    if (auto place = Managers::Locator().FindLast<ILocation_BaccaratModeData>();
        place && place->IsClassic())
      name += "_classic";
  // The prefab is found by this exact name: the prefix, the number of the game code and, for
  // classic baccarat, "_classic". Without one the move goes on with no loading screen.
  if (Ref<SceneObject> original = co_await Managers::AssetBundle().GetPrefabFromBundleAsync(name)) {
    Ref<SceneObject> screen = Instantiate(original, Parent);
    screen->name = name;
    LoadingScreenScript = screen->GetComponent<GameLoadingScreen>();
    if (LoadingScreenScript) LoadingScreenScript->SetToolTip(code, bMoveLobby);
  }
  // Gives the screen a frame to appear before CorLoadScene starts its work.
  co_await EndOfFrame();
}

Routine MoveSceneRoot::CorLoadScene(int code) {
  Managers::Resource().ClearCaches();
  Managers::AssetBundle().ClearCaches();
  UnloadSlotBundles();
  co_await EndOfFrame();

  if (!co_await HoldMessages(code)) {
    Managers::Scene().LoadScene("Scene_Lobby");
    co_return;
  }
  // Added before the load begins, so that its end is not missed, and removed afterwards, or this
  // handler would also report scenes that are loaded later.
  Event<const std::string&, bool>& loaded = Scenes::Current().OnLoaded;
  loaded.Add(this, [](const std::string& name, bool) { Managers::Scene().LoadSceneEnd(name); });
  co_await Scenes::Current().LoadOnTop(Managers::Scene().MoveSceneInfo.nextscenename);
  loaded.RemoveAllOf(this);
  Managers::Popup().CheckActiveCanvas();
}

// Holds received messages until the next scene is ready. Returns false if the game connection is
// lost before the table has loaded.
Task<bool> MoveSceneRoot::HoldMessages(int code) {
  NetworkController_Game& game = Managers::GameNetwork();
  // The lobby server may already have reported that the player was sent away. The table loads all
  // the same: its held messages tell the reason and lead out of the room.
  auto isInRoom = [&] {
    using enum NetworkController_Game::JoinGameType;
    return game.joinGameType == GameRoom || game.joinGameType == Accept_OutRoom;
  };
  // A slot, or a scene without a game code, has no room to wait for.
  if (code != GAME_CODE_NULL && code != GAME_CODE_SLOT) {
    while (!isInRoom() && game.IsGSSocketActive()) co_await EndOfFrame();
    // The loop ends for either reason, so the room is asked again: once joined it counts, even if
    // the socket has closed meanwhile. On this way out neither flag is set, and nothing is held
    // back from the lobby.
    if (!isInRoom()) co_return false;
  }
  game.dontDispatchMsg = Managers::LobbyNetwork().dontDispatchMsg = true;
  co_return true;
}

}  // namespace client
