/*
 * Slides a frame with a light over a chosen reel and fires a shot when that reel has finished
 * slowing down. LightIn starts Light, which waits for MoveTo before it turns the light on. The
 * reel group's event leads to LightOut, which ends that routine and starts Shoot. The running flag
 * pairs them: a second LightIn is refused until LightOut, and LightOut does nothing without a
 * LightIn.
 */
#include "slots/machines/1010/golden_reel_effect.h"

#include "engine/ui/particle_system.h"
#include "slots/machines/common/common.h"

namespace slots::s1010 {

namespace {
void PlayParticles(const GoldenReelEffect1010::Particles& systems) {
  for (const Ref<ParticleSystem>& system : systems) system->Play();
}

void StopParticles(const GoldenReelEffect1010::Particles& systems) {
  for (const Ref<ParticleSystem>& system : systems) system->Stop();
}
}  // namespace

FIELDS(GoldenReelEffect1010, container, animatorTomBottom, animatorLight, moveDuration, moveEase,
       moveLeftParticles, moveRightParticles, lightParticles, shotParticles, effectDuration,
       stopDuration, goldenEffect, superGoldenEffect, moveSFX, goldenSFX, superGoldenSFX,
       stackWildShotSFX)

void GoldenReelEffect1010::OnCreated() {
  HideEffects();
  reelGroup_ = object->GetComponentInParent<ReelGroup>(true);
  reelGroup_->OnStateEnd.Add(this, &GoldenReelEffect1010::OnReelStateEnd);
  StopParticles(moveLeftParticles);
  StopParticles(moveRightParticles);
}

void GoldenReelEffect1010::HideEffects() {
  goldenEffect->SetActive(false);
  superGoldenEffect->SetActive(false);
  animatorLight->object->SetActive(false);
}

void GoldenReelEffect1010::In() { animatorTomBottom->SetBool(PARAM_IN, true); }
void GoldenReelEffect1010::Out() { animatorTomBottom->SetBool(PARAM_IN, false); }

RoutineHandle GoldenReelEffect1010::LightIn(GoldenMode mode, int reelIndex) {
  if (std::exchange(running, true)) return {};
  return light_ = StartRoutine(Light(mode, reelIndex));
}

Routine GoldenReelEffect1010::MoveTo(int reelIndex) {
  Vec3 reel = reelGroup_->GetReel(reelIndex)->object->LocalPosition();
  // The shake goes left, right and back to the reel's own position, in 0.2 + 0.1 + 0.1 = 0.4
  // seconds.
  if (reelIndex == currentReelIndex) {  // it only shakes
    Sequence shake = Sequence::Create(this);
    shake.Append(Tween::LocalMove(container, reel - Vec3(0.25f, 0), 0.2).SetEase(Ease::InOutCirc))
        .Append(Tween::LocalMove(container, reel + Vec3(0.15f, 0), 0.1).SetEase(Ease::OutCirc))
        .Append(Tween::LocalMove(container, reel, 0.1).SetEase(Ease::InCirc));
    co_return co_await shake;
  }
  // The side is chosen against the old index, so this has to come before the index is overwritten.
  PlayParticles(reelIndex > currentReelIndex ? moveRightParticles : moveLeftParticles);
  // Set before the slide is over, so that a reel that lands during the slide is already recognised
  // as the lit one.
  currentReelIndex = reelIndex;
  Tween::LocalMove(container, {reel.x, reel.y, 0}, moveDuration).SetEase(moveEase);
  Play(moveSFX);
  co_await Seconds(moveDuration);
}

Routine GoldenReelEffect1010::Light(GoldenMode mode, int reelIndex) {
  co_await MoveTo(reelIndex);
  shot_.Stop();  // that of the spin before would hide this light
  animatorLight->object->SetActive(true);
  animatorLight->SetBool(PARAM_IN, true);
  animatorLight->Play(PARAM_IN);
  PlayParticles(lightParticles);
  goldenEffect->SetActive(mode == GoldenMode::Golden);
  superGoldenEffect->SetActive(mode == GoldenMode::Super);
  // The sound is remembered so that Shoot can stop the one that was started. Other modes start
  // none.
  if (mode == GoldenMode::Golden) Play(currentEffectSFX_ = goldenSFX);
  if (mode == GoldenMode::Super) Play(currentEffectSFX_ = superGoldenSFX);
  co_await Seconds(effectDuration);
}

void GoldenReelEffect1010::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel>) {
  // Other reels and other states end without a shot; only the end of the slowdown on the current
  // reel counts.
  if (state == ReelState::Slowdown && reelIndex == currentReelIndex) LightOut();
}

void GoldenReelEffect1010::LightOut() {
  if (!std::exchange(running, false)) return;
  // The routine may still be waiting for the slide; left running, it would turn the light on after
  // the shot.
  light_.Stop();
  shot_ = StartRoutine(Shoot());
}

Routine GoldenReelEffect1010::Shoot() {
  animatorLight->SetBool(PARAM_IN, false);
  StopParticles(lightParticles);
  Stop(std::exchange(currentEffectSFX_, {}));
  for (const Ref<ParticleSystem>& shot : shotParticles) shot->object->SetActive(true);
  PlayParticles(shotParticles);
  Play(stackWildShotSFX);
  // The light object stays active meanwhile, so that the animation started by clearing PARAM_IN
  // has time to be seen before everything is hidden.
  co_await Seconds(stopDuration);
  HideEffects();
}

}  // namespace slots::s1010
