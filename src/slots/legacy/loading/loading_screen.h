#pragma once

namespace client::legacy {

// The progress of loading. At its end a panel fades in over it, and out over the machine.
class SlotGameLoading : public Component {
  COMPONENT(SlotGameLoading, Component)
 public:
  Ref<SceneObject> rootActive;
  Ref<Text> progress;
  Ref<SceneObject> progressBar;
  Ref<SceneObject> loadingAssetObject;  // the machine's own picture
  Ref<Camera> loadingCamera;
  Ref<SceneObject> particleObject, fadePanel;
  float fadeOutTime = 1;
  float startValue = 0, endValue = 0;  // widths of the bar

  void OnGameLoadingStart();
  void OnGameLoadingProgress(float value);
  void OnGameLoadingComplete();

 protected:
  void OnCreated() override;

 private:
  Routine FadeAway();
  Routine FadePanel(bool fadeIn);
};

}  // namespace client::legacy
