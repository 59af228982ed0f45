/*
 * Ties the diamonds' pool to the life of the machine: it is set up on awake and released on exit.
 * Between the two, each flight is a routine of its own, and callers learn of its progress through
 * the two callbacks or by polling the count. The wild has no routine and changes only when one of
 * its methods is called.
 */
#pragma once
#include "engine/animation/tween.h"
#include "slots/framework/foundation/pools.h"
#include "slots/framework/reels/effects/curve_movement.h"

namespace slots::s1047 {

// A diamond in flight.
class Dia1047 : public Component {
  COMPONENT(Dia1047, Component)
 public:
  Ref<SkeletonAnimation> skeletonAnimation;
  Ref<CurveMovement> curveMove;

  void Appear(Vec3 position);
  // Returns the tween without keeping it, so the caller has to await or stop it.
  Tween Move(Vec3 start, Vec3 end, float duration, const Curve& curve, float delay);
  Routine CurveMove(Curve curve, Vec3 end, float duration, float delay, float min, float max);
  void Fade(float end, float duration, const Curve& curve, float delay);
  void Scale(float end, float duration, const Curve& curve, float delay);
  void SetSkeletonAlpha(float alpha);
  float GetSpinAlpha() const;

 private:
  // Kept so that a new fade or scale can end the one before.
  Tween fade_, scale_;
};

// Flies diamonds from the reels to the gauge, and counts those under way.
class EffectPlayer1047 : public Component, public ISlotMachineListener {
  COMPONENT(EffectPlayer1047, Component)
 public:
  Ref<SceneObject> gaugePoolRoot;
  Ref<Dia1047> diaTemplate;
  int gaugeSize = 10;
  // In seconds. With these values a diamond of reel 0 and symbol 0 is back in the pool after 0 +
  // 0.75 + 0.1 = 0.85 seconds.
  float gaugeMoveDelay = 0, gaugeMoveDuration = 0.75f, gaugeMoveEndDelay = 0.1f;
  // Added for each index, so reel 4 starts 0.2 seconds after reel 0.
  float gaugeReelIndexInterval = 0.05f, gaugeSymbolIndexInterval = 0.01f;
  // When false, the flight is straight and min and max have no effect.
  bool gaugeUseCurve = false;
  float min = -0.5f, max = -1;  // bend of the arc
  float gaugeEndFade = 1, gaugeEndScale = 1;
  Curve gaugeMoveCurve = Curve::Linear(), gaugeFadeCurve = Curve::Linear();
  Curve gaugeScaleCurve = Curve::Linear();

  // The indexes only delay its start.
  void TrailGauge(Vec3 start, Vec3 end, int reelIndex, int mainIndex,
                  std::function<void()> onStart = {}, std::function<void()> onComplete = {});
  // Also true before the first flight.
  bool IsTrailGaugeComplete() const { return trailCount_ == 0; }

  // Must come before the first TrailGauge, which takes its diamond from this pool.
  void OnSlotMachineAwake() override { poolGauge_ = {diaTemplate, gaugePoolRoot, gaugeSize}; }
  void OnSlotMachineExit() override { poolGauge_.Release(); }

 private:
  Routine Trail(Vec3 start, Vec3 end, float delay, std::function<void()> onStart,
                std::function<void()> onComplete);

  GameObjectPool<Dia1047> poolGauge_;
  // Goes up before the start delay and down after the end delay.
  int trailCount_ = 0;
};

class AnimationEventHelper1047 : public Component {
  COMPONENT(AnimationEventHelper1047, Component)
 public:
  void DeactiveSelf() { object->SetActive(false); }
};

// The values matter: ShowScatterLook computes variant indexes from them. None has to stay 0, and
// the kinds have to follow without gaps in the order of the variants.
enum class ScatterType { None, Red, Gold, Red2 };

// A wild that stays over its cell, and poses as the scatter that lands beneath it.
class StickyWild1047 : public Component {
  COMPONENT(StickyWild1047, Component)
 public:
  Ref<Symbol> symbol;
  // Inside the class this member hides the enum of the same name, hence the qualified type.
  s1047::ScatterType ScatterType = s1047::ScatterType::None;  // that it shows

  void StickyToReel(Ref<SceneObject> parent, int additionalSortingOrder, bool fromScatter);
  void UnSticky();
  void LoopIdle();
  void WildToScatter(s1047::ScatterType type);
  void Hit();
  void ScatterToWild();

 protected:
  void OnDisabled() override;

 private:
  void ShowScatterLook(SymbolVisualType look, int indexOfRed);
};

}  // namespace slots::s1047
