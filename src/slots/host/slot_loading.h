#pragma once
// Progress on the way into a machine.
#include "engine/animation/tween.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine

namespace client {

class SlotLoadingSlider : public Component {
  COMPONENT(SlotLoadingSlider, Component)
 public:
  Ref<Slider> LoadingSlider;
  Ref<Text> TxtLoadingRate;

  void InitSlider();
  void UpdateLoading(float step);  // the bar moves on by that much, in its own time
  float GetLoadingValue() const;
  void OnChangeValue();

 private:
  float EndRate = 0;  // where it moves to; may be beyond the end
  Tween tween_;
};

// Of a loading scene: goes on into the portrait scene.
class SlotLoadingScene : public Component {
  COMPONENT(SlotLoadingScene, Component)
 public:
  float Delay = 3;

 protected:
  void OnStarted() override;

 private:
  Routine Load();
};

}  // namespace client
