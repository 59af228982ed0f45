#pragma once
// Every change of scene goes through here.
//
//   Managers::Scene().LoadScene("Scene_Holdem", std::make_shared<HoldemSceneParam>(...));

namespace client {

struct ISceneParam;
struct SceneRootReadyCommnad;

struct MoveScene {
  std::string nextscenename, beforscenename;
  void SetMoveSceneInfo(std::string next, std::string previous);
  void ClearLoadSceneInfo();
};

class SceneNavigator : public Component {
  COMPONENT(SceneNavigator, Component)
 public:
  MoveScene MoveSceneInfo;
  float timeCurSceneLoadStart = 0;  // real time
  float timeCurSceneLoadEnd = 0;
  std::shared_ptr<ISceneParam> SceneParam;  // for the next scene's root

  // These return at once.
  void LoadScene(std::string sceneName);
  void LoadScene(std::string sceneName, std::shared_ptr<ISceneParam> param);
  void LoadSlotScene(ScreenOrientation orientation, std::string sceneName);

  bool IsLeavingScene() const { return loading_.IsRunning(); }
  bool IsChangingScene() const;  // until the next scene is ready

  static int GetGameCodeAtSceneName(std::string_view sceneName);
  float GetTimeSceneLoad() const { return timeCurSceneLoadEnd - timeCurSceneLoadStart; }
  void UnloadMoveScene();
  Task<bool> FadeOut(float fadeDuration, float fadeDelay);
  void LoadSceneEnd(std::string_view sceneName);

 protected:
  void OnEnabled() override;

 private:
  void OnSceneRootReady(const SceneRootReadyCommnad&);
  bool IsLoading(std::string_view sceneName) const;
  Routine CorLoadScene(std::string sceneName, std::shared_ptr<ISceneParam> param);
  Routine CorLoadSlotScene(ScreenOrientation orientation, std::string sceneName);
  Routine LoadMoveScene(std::string sceneName);

  RoutineHandle loading_;  // a new change of scene takes the place of one that is still fading out
};

}  // namespace client
