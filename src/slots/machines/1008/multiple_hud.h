#pragma once
#include "slots/framework/types.h"

namespace slots::s1008 {

// The multiplier of the free spins. It rises out of the cabinet to count up step by step.
class MultipleHUD : public Component {
  COMPONENT(MultipleHUD, Component)
 public:
  float animationSpeed = 2;
  Ref<SceneObject> onRoot, offRoot;
  Ref<Image> highlightBg;
  Ref<SceneObject> multipleObject, multipleTextRoot;
  Ref<Text> multipleText;
  Ref<SoundPlayer> multipleSFX;
  Ref<Animator> multipleAnimator;

  bool IsOn() const { return onRoot->IsActiveSelf(); }
  void SetOn(bool isOn);
  void SetCount(int64_t count, bool animation, std::function<void()> onAnimationComplete = {});

 protected:
  void OnCreated() override;

 private:
  void ShowCount(int64_t count);
  Routine CountUp(int64_t count, std::function<void()> onAnimationComplete);

  Vec3 objectRest_, textRest_;
  int64_t currentCount_ = 1;
};

}  // namespace slots::s1008
