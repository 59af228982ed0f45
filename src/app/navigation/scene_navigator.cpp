/*
 * Moves the player between scenes by way of the loading scene, Scene_MoveScene. A request stops
 * the routine of the one before, held in loading_, then fades a curtain over the old scene, turns
 * the screen if needed and loads the loading scene. The target's name waits in MoveSceneInfo and
 * its parameter in SceneParam. Once a scene root reports ready, the loading scene is unloaded and
 * the time noted.
 */
#include "app/navigation/scene_navigator.h"

#include "app/base/command.h"
#include "app/base/log.h"
#include "app/data/config.h"
#include "app/device/platform.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/navigation/game_scenes.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "app/sound/sound.h"
#include "app/texts/format.h"
#include "engine/animation/tween.h"
#include "engine/core/scenes.h"
#include "engine/platform/device.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace client {

FIELDS(SceneNavigator)

namespace {
constexpr std::string_view kMoveScene = "Scene_MoveScene";
}

void MoveScene::SetMoveSceneInfo(std::string next, std::string previous) {
  nextscenename = std::move(next);
  beforscenename = std::move(previous);
}
void MoveScene::ClearLoadSceneInfo() { SetMoveSceneInfo({}, {}); }

// The listener ends when the component is disabled, so it is added anew at each enabling.
void SceneNavigator::OnEnabled() {
  Managers::Command().AddCommandListenerUntilDisabled(this, &SceneNavigator::OnSceneRootReady);
}
void SceneNavigator::OnSceneRootReady(const SceneRootReadyCommnad&) {
  UnloadMoveScene();
  timeCurSceneLoadEnd = static_cast<float>(Clock::Real());
}

// --- leaving a scene ----------------------------------------------------------------------------

bool SceneNavigator::IsLoading(std::string_view sceneName) const {
  // A repeated request is dropped only once the loading scene is active. During the fade the old
  // scene still is, so the same request then stops the routine and starts it over.
  const std::string& active = Scenes::Current().ActiveName();
  if (active != kMoveScene || MoveSceneInfo.nextscenename != sceneName) return false;
  DebugLog::KELog(Utils::String::SetString(
      "게임 화면 로딩중(같은 씬 로딩) : ActiveScene = ", active, "   NextScene = ", sceneName));
  return true;
}

void SceneNavigator::LoadScene(std::string sceneName) {
  if (IsLoading(sceneName)) return;
  loading_.Stop();
  loading_ = StartRoutine(CorLoadScene(std::move(sceneName), nullptr));
}

void SceneNavigator::LoadScene(std::string sceneName, std::shared_ptr<ISceneParam> param) {
  if (IsLoading(sceneName)) return;
  const Held<GlobalConfigData>& global = Managers::Data().Config().GlobalConfigData;
  // Just this overload swaps in the Christmas login; without global configuration the name stays.
  if (sceneName == "Scene_Login" && global && StringExtension::ToBool(global->IsXMasEvent))
    sceneName = "Scene_Login_Xmas2023";
  loading_.Stop();
  loading_ = StartRoutine(CorLoadScene(std::move(sceneName), std::move(param)));
}

// Leaves sound, popups and SceneParam as they are; CorLoadScene is what deals with those.
void SceneNavigator::LoadSlotScene(ScreenOrientation orientation, std::string sceneName) {
  loading_.Stop();
  loading_ = StartRoutine(CorLoadSlotScene(orientation, std::move(sceneName)));
}

Routine SceneNavigator::CorLoadScene(std::string sceneName, std::shared_ptr<ISceneParam> param) {
  Managers::Sound().StopBGM();
  Managers::Sound().StopSFX();
  timeCurSceneLoadStart = static_cast<float>(Clock::Real());
  Managers::Popup().CloseAllPopup();
  // Set before any waiting, so it is in place when the next scene starts. A load without a
  // parameter stores null, which clears that of the last scene.
  SceneParam = std::move(param);
  // LoadMoveScene sets the names again, because LoadSlotScene reaches it without passing here.
  MoveSceneInfo.SetMoveSceneInfo(sceneName, Scenes::Current().ActiveName());
  if (Managers::ScreenOrientation().Direction ==
      ScreenOrientationController::ScreenDirection::Portrait) {
    // Leaving a portrait scene takes the slot path, which turns the screen to landscape behind the
    // curtain. Its fade lasts 2 seconds instead of 0.5.
    co_await CorLoadSlotScene(ScreenOrientation::LandscapeLeft, sceneName);
  } else {
    co_await FadeOut(0.5f, 0.05f);
    co_await NextFrame();
    co_await LoadMoveScene(sceneName);
  }
  DebugLog::KELog(sceneName);
}

Routine SceneNavigator::CorLoadSlotScene(ScreenOrientation orientation, std::string sceneName) {
  co_await FadeOut(2, 0.01f);
  co_await NextFrame();
  // Turned after the fade has ended, so the opaque curtain covers the change. The popup canvas is
  // turned separately.
  Managers::ScreenOrientation().SetScreenDirectionByScreenOrientation(orientation);
  Managers::Popup().CanvasRotation(orientation);
  co_await NextFrame();
  co_await LoadMoveScene(sceneName);
  Managers::Indicator().ShowLoading(false);
}

Routine SceneNavigator::LoadMoveScene(std::string sceneName) {
  // The active name has to be read before the load, while the scene being left is still the active
  // one.
  MoveSceneInfo.SetMoveSceneInfo(std::move(sceneName), Scenes::Current().ActiveName());
  co_await Scenes::Current().Load(std::string(kMoveScene));
}

// The curtain belongs to the scene that is left, and goes with it.
Task<bool> SceneNavigator::FadeOut(float fadeDuration, float fadeDelay) {
  Ref<SceneObject> curtain = SceneObject::Create("Fade");
  // The high order puts the curtain above canvases with a lower one.
  curtain->AddComponent<Canvas>()->sortingOrder = 1000;
  Ref<Image> image = SceneObject::Create("Image", curtain)->AddComponent<Image>();
  image->object->SetAnchors({0, 0}, {1, 1});
  // Begins fully transparent; the tween raises the alpha to 1, and awaiting it holds the caller
  // until the old scene is covered.
  image->color = Color{0, 0, 0, 0};
  co_await Tween::Fade(image, 1, fadeDuration).SetDelay(fadeDelay);
  co_return true;
}

// --- arriving in the next one -------------------------------------------------------------------

void SceneNavigator::LoadSceneEnd(std::string_view sceneName) {
  DebugLog::KELog("LoadSceneEnd : " + std::string(sceneName));
}

// Stays true after the old scene is gone, until the loading scene has been unloaded as well.
bool SceneNavigator::IsChangingScene() const {
  return IsLeavingScene() || Scenes::Current().IsLoaded(kMoveScene);
}

void SceneNavigator::UnloadMoveScene() {
  // The scene that has become ready is being left already: the unloading could hit the loading
  // scene of the next one, and leave no scene at all.
  if (IsLeavingScene()) return;
  // The check covers a scene that was reached without the loading scene.
  if (Scenes::Current().IsLoaded(kMoveScene)) Scenes::Current().Unload(std::string(kMoveScene));
}

// The reverse of the table in game_scenes.h: "Scene_Holdem" gives GAME_CODE_HOLDEM. Lobbies and
// slot machines are not in it and give GAME_CODE_NULL.
int SceneNavigator::GetGameCodeAtSceneName(std::string_view sceneName) {
  for (auto [gameCode, scene] : kGameScenes)
    if (scene == sceneName) return gameCode;
  return GAME_CODE_NULL;
}

}  // namespace client
