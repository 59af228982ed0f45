/*
 * Flies diamonds along a straight or curved path to the gauge, and switches the looks of a wild
 * that stays on the reels. TrailGauge turns reel and symbol indexes into a start delay and starts
 * Trail, which takes a diamond from the pool, runs its fade, scale and movement together and gives
 * it back. The pool must have been set up by OnSlotMachineAwake before that. The wild keeps the
 * kind of scatter it shows, and ShowScatterLook derives the variant from it.
 */
#include "slots/machines/1047/effects_1047.h"

#include "engine/animation/skeleton.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots::s1047 {

FIELDS(Dia1047, skeletonAnimation, curveMove)
FIELDS(EffectPlayer1047, gaugePoolRoot, diaTemplate, gaugeSize, gaugeMoveDelay, gaugeMoveDuration,
       gaugeMoveEndDelay, gaugeReelIndexInterval, gaugeSymbolIndexInterval, gaugeUseCurve, min, max,
       gaugeEndFade, gaugeEndScale, gaugeMoveCurve, gaugeFadeCurve, gaugeScaleCurve)
FIELDS(AnimationEventHelper1047)
METHODS(AnimationEventHelper1047, DeactiveSelf)
FIELDS(StickyWild1047, symbol)

// --- diamonds

void Dia1047::Appear(Vec3 position) {
  // A pooled diamond may still have the end scale of its last flight, so the scale is reset here.
  // Fade resets the alpha.
  object->SetPosition(position);
  object->SetLocalScale({1, 1, 1});
}

// The diamond jumps to start at once, even when the movement itself is delayed.
Tween Dia1047::Move(Vec3 start, Vec3 end, float duration, const Curve& curve, float delay) {
  object->SetPosition(start);
  return Tween::Move(object, end, duration).SetEase(curve).SetDelay(delay);
}

// The curve is taken by value because the routine may sleep before it uses it, and a reference
// could be gone by then.
Routine Dia1047::CurveMove(Curve curve, Vec3 end, float duration, float delay, float min,
                           float max) {
  curveMove->duration = duration;
  curveMove->min = min;
  curveMove->max = max;
  curveMove->animationCurve = std::move(curve);
  if (delay > 0) co_await Seconds(delay);
  curveMove->Move(end);
  // Sleeps through the movement started above, so that awaiting this routine means awaiting the
  // arrival.
  co_await Seconds(duration);
}

void Dia1047::Fade(float end, float duration, const Curve& curve, float delay) {
  // Two fades at once would pull at the same alpha. The new one starts from full alpha, which is
  // set even before the delay.
  fade_.Kill();
  SetSkeletonAlpha(1);
  fade_ = Tween::Fade(skeletonAnimation, end, duration).SetEase(curve).SetDelay(delay);
}

void Dia1047::Scale(float end, float duration, const Curve& curve, float delay) {
  // Unlike Fade, this goes on from whatever scale the object has.
  scale_.Kill();
  scale_ = Tween::Scale(object, end, duration).SetEase(curve).SetDelay(delay);
}

void Dia1047::SetSkeletonAlpha(float alpha) { skeletonAnimation->color.a = alpha; }
float Dia1047::GetSpinAlpha() const { return skeletonAnimation->color.a; }

void EffectPlayer1047::TrailGauge(Vec3 start, Vec3 end, int reelIndex, int mainIndex,
                                  std::function<void()> onStart, std::function<void()> onComplete) {
  // Spreads the starts so that diamonds leave one after another. With the default values, reel 2
  // and symbol 3 give 0 + 2 * 0.05 + 3 * 0.01 = 0.13 seconds.
  float delay = gaugeMoveDelay + static_cast<float>(reelIndex) * gaugeReelIndexInterval +
                static_cast<float>(mainIndex) * gaugeSymbolIndexInterval;
  StartRoutine(Trail(start, end, delay, std::move(onStart), std::move(onComplete)));
}

Routine EffectPlayer1047::Trail(Vec3 start, Vec3 end, float delay, std::function<void()> onStart,
                                std::function<void()> onComplete) {
  Ref<Dia1047> dia = poolGauge_.Get();
  dia->Appear(start);
  // Counted before the delay, so a diamond that still waits for its start is under way too.
  ++trailCount_;
  co_await Seconds(delay);
  if (onStart) onStart();
  dia->Fade(gaugeEndFade, gaugeMoveDuration, gaugeFadeCurve, 0);
  dia->Scale(gaugeEndScale, gaugeMoveDuration, gaugeScaleCurve, 0);
  if (gaugeUseCurve)
    co_await dia->CurveMove(gaugeMoveCurve, end, gaugeMoveDuration, 0, min, max);
  else
    co_await dia->Move(start, end, gaugeMoveDuration, gaugeMoveCurve, 0);
  co_await Seconds(gaugeMoveEndDelay);
  // Count and pool are settled before the callback, so the callback of the last diamond already
  // finds IsTrailGaugeComplete true.
  --trailCount_;
  poolGauge_.Return(dia);
  if (onComplete) onComplete();
}

// --- sticky wilds

void StickyWild1047::StickyToReel(Ref<SceneObject> parent, int additionalSortingOrder,
                                  bool fromScatter) {
  symbol->SetAdditionalSortingOrder(additionalSortingOrder);
  object->SetParent(parent, true);
  // Variant 1 of Etc3 is also the one that ScatterToWild picks for Gold.
  if (fromScatter)
    symbol->SetVisual(SymbolVisualType::Etc3, 1);
  else
    symbol->SetVisual(SymbolVisualType::Etc4, 0);
}

void StickyWild1047::UnSticky() { symbol->SetVisual(SymbolVisualType::Etc4, 1); }

void StickyWild1047::LoopIdle() {
  // A symbol in the Etc1 look is left alone, so the loop doesn't cut it off.
  if (symbol->GetVisual().visualType != SymbolVisualType::Etc1)
    symbol->SetVisual(SymbolVisualType::Etc5, 0);
}

void StickyWild1047::WildToScatter(s1047::ScatterType type) {
  // Stored first, because ShowScatterLook reads it.
  ScatterType = type;
  ShowScatterLook(SymbolVisualType::Etc2, 0);
}

void StickyWild1047::Hit() { ShowScatterLook(SymbolVisualType::Hit, 1); }

void StickyWild1047::ScatterToWild() {
  // The look needs the old kind, so the kind is cleared only afterwards.
  ShowScatterLook(SymbolVisualType::Etc3, 0);
  ScatterType = s1047::ScatterType::None;
}

// A look has one variant for each kind of scatter, in the order of the kinds.
void StickyWild1047::ShowScatterLook(SymbolVisualType look, int indexOfRed) {
  // Red is 1, hence the - 1. For Gold, which is 2, a hit gives 1 + 2 - 1 = 2 and the change to
  // scatter gives 0 + 2 - 1 = 1. With None there is no variant to show.
  if (ScatterType != s1047::ScatterType::None)
    symbol->SetVisual(look, indexOfRed + static_cast<int>(ScatterType) - 1);
}

void StickyWild1047::OnDisabled() {
  // Takes back the order given by StickyToReel, so that the symbol doesn't keep it for its next
  // use.
  if (symbol) symbol->SetAdditionalSortingOrder(0);
}

}  // namespace slots::s1047
