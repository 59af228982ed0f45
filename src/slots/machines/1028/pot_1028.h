#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/extensions.h"

namespace slots::s1028 {

class SlotMachine1028;

// The pot above the reels, which grows with its level.
class Pot1028 : public Component, public Describable {
  COMPONENT(Pot1028, Component)
 public:
  static constexpr int kTopLevel = 6;

  Ref<Animator> animPot, animLevel;
  Ref<ParticleSystem> twinclePtc, picIntroParticle, coinAddedParticle;
  float twincleCooltime = 0.5f;
  Ref<SceneObject> potPoint;         // where wilds arrive
  RangeValue rangeScale, rangeYpos;  // at level 0 and at the top
  float potTweenDuration = 1, potTweenDelay = 0;
  Curve potTweenCurve = Curve::Linear();

  int currentLevel = 0;
  bool IsPickMode = false, IsLinkMode = false;

  Vec3 Position() const { return potPoint->Position(); }
  void Setup(Ref<SlotMachine1028> machine);
  void UpdatePotLevel();  // to the machine's
  void UpdatePotLevel(int level) { UpdatePotLevel(level, potTweenDuration, false); }
  void UpdatePotLevel(int level, float duration, bool onInit);
  void Collected();  // a wild has arrived

  void PickMode(bool enable);
  void FreeMode(bool enable);
  void LinkMode(bool enable);
  void HideLevel();
  void ShowLevel();

  void Describe(Description& out) override;

 private:
  Ref<SlotMachine1028> slot_;
  double lastTwincleTime_ = 0;
};

}  // namespace slots::s1028
