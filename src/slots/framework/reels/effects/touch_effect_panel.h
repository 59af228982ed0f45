#pragma once
#include "slots/framework/foundation/pools.h"

namespace slots {

// The machine's background: shows a short effect where it is touched.
class TouchEffectPanel : public Component, public ISlotMachineListener {
  COMPONENT(TouchEffectPanel, Component)
 public:
  // On each copy of the effect.
  class TouchEffect : public Component {
    COMPONENT(TouchEffect, Component)
   public:
    using OnComplete = std::function<void(Ref<TouchEffect>)>;
    // The call is not made where the effect is switched off before.
    void Play(float duration, OnComplete onComplete) { StartRoutine(Run(duration, onComplete)); }

   protected:
    void OnDisabled() override { object->SetActive(false); }  // not to return with its panel

   private:
    Routine Run(float duration, OnComplete onComplete);
  };

  Ref<SceneObject> effectRefrence;
  float duration = 0.3f;
  Ref<SoundPlayer> effectSound;

  void OnSlotMachineAwake() override;

 private:
  void OnButonClick();

  GameObjectPool<TouchEffect> effectPool_;
};

}  // namespace slots
