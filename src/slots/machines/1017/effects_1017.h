/*
 * Holds the timing and scene references of the machine's effects, which an owner starts and which
 * switch their own parts off at the end.
 */
#pragma once
#include "slots/framework/reels/effects/curve_movement.h"
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots::s1017 {

// Flies from a bonus symbol to the gauge.
class BonusIcon1017 : public Component {
  COMPONENT(BonusIcon1017, Component)
 public:
  Ref<CurveMovement> curveMovement;
  Ref<SkeletonAnimation> skeletonAnimation;  // its hit on the gauge
  float effectTime = 1;

  Routine StartEffect();
  // Also runs on creation and from the icon's flight, before the icon goes back to its pool; a
  // repeated call just hides it again.
  void EndEffect();

 protected:
  void OnCreated() override { EndEffect(); }
};

// The wild that drops onto a reel.
class WildEffect1017 : public Component {
  COMPONENT(WildEffect1017, Component)
 public:
  using OnReturnObject = std::function<void(Ref<WildEffect1017>, Ref<SceneObject> particlePos)>;

  Ref<SceneObject> wildEffect, wildAppear;
  // In seconds and one after the other: by default the wild lands 0.5 + 0.3 = 0.8 s after Play.
  float wildEffectDelayTime = 0.5f, wildEffectMoveTime = 0.3f;
  Ref<SceneObject> appearStartPos, appearEndPos, particlePos;

  void Init();
  void Play(Vec3 position, OnReturnObject onLanded);

 protected:
  void OnCreated() override { Init(); }

 private:
  Routine PlayEffect(OnReturnObject onLanded);
};

class FreeSpinPopup1017 : public FreeSpinPopup {
  COMPONENT(FreeSpinPopup1017, FreeSpinPopup)
 public:
  Ref<Text> freeSpinCountAddText;

  void Initialize(int count, bool enableAutoClose, bool useVibrate, bool muteBgm);
};

}  // namespace slots::s1017
