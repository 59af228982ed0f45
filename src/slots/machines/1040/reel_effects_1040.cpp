/*
 * Plays the effects over the reels and lends them out of pools. The player keeps, for each kind of
 * effect, a map from reel to the effect lent to it; Lend fills an entry, and Return takes it out
 * and gives the effect back. Reel and star effects go back after a delay that their stop call
 * starts, whereas a wild effect goes back when its own animation reports its end. Init must run
 * first, since it sets up the pools and the reels whose positions the effects take.
 */
#include "slots/machines/1040/reel_effects_1040.h"

#include "engine/ui/renderer.h"
#include "slots/machines/1040/vertical_reel_1040.h"
#include "slots/machines/common/common.h"

namespace slots::s1040 {

FIELDS(StarSpinTriggerEffect1040, anim, colors, colorTargets)
FIELDS(StarSpinStopEffect1040, anim)
METHODS(StarSpinStopEffect1040, AnimationEnded)
FIELDS(ReelShaker1040, shakeDuration, shakeStrength, shakeVibrato, shakeRandomness, target)
FIELDS(ReelEffectPlayer1040, reelEffectRef, starEffectRef, stackedWildRef)

void StarSpinTriggerEffect1040::Play(int reelIndex, int colorIndex) {
  anim->SetInteger(INTEGER_REELINDEX, reelIndex);
  // The colour index must lie within `colors`, as at() throws otherwise.
  for (const Ref<SpriteRenderer>& target : colorTargets) target->color = colors.at(colorIndex);
  if (colorTargets.empty()) return;
  Ref<SpriteRenderer> flash = colorTargets.front();
  // Only the first target flashes: it is hidden for 0.25 s, then fades in and out for 0.2 s each,
  // 0.65 s in all. The others keep their colour until Hide.
  flash->color.a = 0;
  Sequence::Create(flash)
      .AppendInterval(0.25)
      .Append(Tween::Fade(flash, 1, 0.2))
      .Append(Tween::Fade(flash, 0, 0.2));
}

void StarSpinTriggerEffect1040::Hide(float duration) {
  for (const Ref<SpriteRenderer>& target : colorTargets) Tween::Fade(target, 0, duration);
}

void StarSpinStopEffect1040::Play(int reelIndex) {
  // The index is remembered because AnimationEnded takes no argument and has to report the reel.
  anim->SetInteger(INTEGER_REELINDEX, ReelIndex = reelIndex);
}

void StarSpinStopEffect1040::AnimationEnded() {
  if (OnAnimationEnded) OnAnimationEnded(ReelIndex);
}

void ReelShaker1040::Shake() {
  // Tweens left on the target are ended first, so two shakes never pull at it together.
  Tween::KillOf(target, true);
  Tween::ShakePosition(target, shakeDuration, shakeStrength, shakeVibrato, shakeRandomness)
      .SetEase(Ease::Linear)
      .SetLoops(-1);
}

void ReelShaker1040::ResetPos() {
  // The endless shake has to go before the position is restored, or it would move the target away
  // again.
  Tween::KillOf(target);
  target->SetLocalPosition(cachedTargetLocalPos_);
}

// --- the player

void ReelEffectPlayer1040::Init(std::vector<Ref<VerticalReel1040>> reels) {
  constexpr int kPoolSize = 5;
  reels_ = std::move(reels);
  if (reelEffectRef) reelEffects_.pool = {reelEffectRef, object, kPoolSize};
  if (starEffectRef) starEffects_.pool = {starEffectRef, object, kPoolSize};
  if (stackedWildRef) wildEffects_.pool = {stackedWildRef, object, kPoolSize};
}

template <class T>
Ref<T> ReelEffectPlayer1040::Lend(Kind<T>& kind, int reelIndex) {
  // Creates the entry if the reel has none; an effect that is already lent is used again instead
  // of taking a second one.
  auto& [effect, returning] = kind.lent[reelIndex];
  returning.Stop();  // or it would vanish while it plays again
  if (!effect) effect = kind.pool.Get();
  if (effect) effect->object->SetPosition(reels_.at(reelIndex)->object->Position());
  return effect;
}

template <class T>
Ref<T> ReelEffectPlayer1040::ReturnLater(Kind<T>& kind, int reelIndex, float delay) {
  auto found = kind.lent.find(reelIndex);
  if (found == kind.lent.end()) return {};
  auto& [effect, returning] = found->second;
  // A return that is already pending keeps its time: a second stop 0.3 s after the first does not
  // put off a return due at 0.5 s. The effect is handed back so that the caller can start its
  // ending meanwhile.
  if (!returning)
    returning = StartRoutine(DelayCall(delay, [&kind, reelIndex] { kind.Return(reelIndex); }));
  return effect;
}

void ReelEffectPlayer1040::PlayPreReelEffect(int reelIndex, int type) {
  // With a negative type nothing is lent, and an effect already on the reel is left as it is.
  if (Ref<Animator> effect = type < 0 ? nullptr : Lend(reelEffects_, reelIndex)) {
    effect->SetInteger(INTEGER_REELINDEX, reelIndex);
    effect->SetInteger(INTEGER_TYPE, type);
  }
}

void ReelEffectPlayer1040::StopReelEffect(int reelIndex) {
  if (auto effect = ReturnLater(reelEffects_, reelIndex, 0.5f)) effect->SetTrigger(INTEGER_END);
}

void ReelEffectPlayer1040::PlayStarEffect(int reelIndex, int colorIndex) {
  if (auto effect = Lend(starEffects_, reelIndex)) effect->Play(reelIndex, colorIndex);
}

void ReelEffectPlayer1040::StopStarTriggerEffect(int reelIndex) {
  constexpr float kFadeTime = 0.4f;
  // The fade lasts as long as the delay, so the effect is invisible by the time it returns to the
  // pool.
  if (auto effect = ReturnLater(starEffects_, reelIndex, kFadeTime)) effect->Hide(kFadeTime);
}

void ReelEffectPlayer1040::PlayWildEffect(int reelIndex) {
  if (auto effect = Lend(wildEffects_, reelIndex)) {
    effect->Play(reelIndex);
    effect->OnAnimationEnded = [this](int reel) { OnWildEffectEnded(reel); };
  }
}

// Both parameters are taken by value, because the routine outlives the call that starts it.
Routine ReelEffectPlayer1040::DelayCall(float delay, std::function<void()> action) {
  co_await Seconds(delay);
  action();
}

}  // namespace slots::s1040
