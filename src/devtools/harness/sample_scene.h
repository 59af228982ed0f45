#pragma once
#include "devtools/harness/sample_slot_game_loader.h"
#include "devtools/harness/sample_slot_game_player.h"
#include "slots/framework/types.h"

namespace slots {
class SlotCanvasScaler;
}

namespace slots::sample {

// The slot harness: plays one numbered machine against the development endpoint, without a lobby.
class SampleScene : public Component {
  COMPONENT(SampleScene, Component)
 public:
  using Data = SampleSlotGameLoader::Data;

  int SCREEN_SIZE_WIDTH = 1280, SCREEN_SIZE_HEIGHT = 720;
  std::string slotID = "1020";
  Ref<SceneObject> slotMachineRoot;
  Ref<SlotCanvasScaler> slotCanvasScaler;
  Ref<SceneObject> uiRoot;  // gets the control bar
  Ref<SceneObject> loadingScreen;

  static void Open(std::string slotID);  // loads the harness's scene with that machine

  void ShowLoadingScreen() { loadingScreen->SetActive(true); }
  void HideLoadingScreen() { loadingScreen->SetActive(false); }

 protected:
  void OnCreated() override;
  void OnStarted() override { StartRoutine(Run()); }
  void OnDestroyed() override;

 private:
  void SetupLocalization();
  void SetupManagers();
  void ReleaseManagers();
  Routine Run();
  Task<std::optional<Data>> Loading(std::string id);  // after a failure the loading screen stays
  void SetupSlotCanvasScaler(SlotCanvasScaler& scaler, const Data& data);
  void PlayGame(const Data& data);
  static void OnLoadFailed(const std::string& error) { LogError(error); }

  SampleSlotGamePlayer player_;
};

// Shows the balance.
class SampleTopUI : public Component {
  COMPONENT(SampleTopUI, Component)
 public:
  Ref<Text> myCoin;

  void OnCoinsChanged(int64_t coin);

 protected:
  void OnCreated() override;
};

}  // namespace slots::sample
