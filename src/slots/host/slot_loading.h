#pragma once
// Progress on the way into a machine.
#include "engine/animation/tween.h"

namespace client {

class SlotGameScene_S2;

class SlotLoadingSlider : public Component {
  COMPONENT(SlotLoadingSlider, Component)
 public:
  Ref<Slider> LoadingSlider;
  Ref<Text> TxtLoadingRate;

  void InitSlider(Ref<SlotGameScene_S2> scene);
  void UpdateLoading(float step);  // raises the target; the bar takes two seconds to get there
  float GetLoadingValue() const;
  void OnChangeValue();

 protected:
  void OnCreated() override;

 private:
  Ref<SlotGameScene_S2> ParentScript;
  float EndRate = 0;  // the sum of all steps; may be above 1
  Tween tween_;
};

// Placed in a loading scene: waits, loads the portrait slot scene and removes itself.
class SlotLoadingScene : public Component {
  COMPONENT(SlotLoadingScene, Component)
 public:
  enum class VIEWTYPE : int { V, H };
  VIEWTYPE enViewTye = VIEWTYPE::H;
  float Delay = 3;

  void UnLoadLoadingScene();

 protected:
  void OnStarted() override;

 private:
  Routine Load();
};
ENUM_NAMES(SlotLoadingScene::VIEWTYPE, V, H)

}  // namespace client
