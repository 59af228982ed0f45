/*
 * Shows short effects taken from object pools and gives them back when a time or a flight has
 * ended. OnSlotMachineAwake has to build the pools before an effect is played, and
 * OnSlotMachineExit releases them. Most methods place an effect, set it up and leave its return to
 * a separate routine, so the caller does not wait. IsBonanza influences the parent or the particle
 * variant of several effects.
 */
#include "slots/machines/1039/effect_player_1039.h"

#include "engine/ui/particle_system.h"
#include "slots/machines/common/common.h"

namespace slots::s1039 {
namespace {

// Without a parent the effect stays below the root of its pool.
template <class T>
Ref<T> PlaceEffect(GameObjectPool<T>& pool, Vec3 position, Ref<SceneObject> parent = {}) {
  Ref<T> effect = pool.Get();
  Ref<SceneObject> placed = slots::detail::ObjectOf(effect);
  // The parent comes first, so that position and scale are set under the new parent. A pooled
  // object may still carry the values of its last use.
  if (parent) placed->SetParent(parent);
  placed->SetPosition(position);
  placed->SetLocalScale({1, 1, 1});
  return effect;
}

// `wait` is a time or a tween.
template <class T, class Wait>
Routine ReturnEffect(GameObjectPool<T>* pool, Ref<T> effect, Wait wait) {
  // Effect and wait are held by value in the coroutine, but the pool only by pointer, so the pool
  // must outlive the wait.
  co_await wait;
  pool->Return(effect);
}

}  // namespace

FIELDS(ParticleEffect1039, singleParticle, mutiParticle)
FIELDS(EffectPlayer1039, poolRoot, poolRootUI, poolRootOverUnlock, singlePanel, multiPanel,
       multiplierPrefab, sumTrailPrefab, unlockPrefab, multipliedPrefab, collectPrefab,
       collectJackpotPrefab, sumSendPrefab, sumReceivePrefab, addCountPrefab, mysteryPrefab,
       multiplierSize, multipliedSize, collectSize, collectJackpotSize, sumSendSize, sumReceiveSize,
       sumTrailSize, addCountSize, unlockSize, mysterySize, multiplierDuration, multipliedDuration,
       collectDuration, collectJackpotDuration, sumSendDuration, sumReceiveDuration,
       sumTrailDuration, addCountDuration, addCountStopDuration, mysteryDuration, sumTrailCurve,
       addCountCurve, addCountTarget)

void ParticleEffect1039::Play(bool multi) {
  // Falls back to the single particles when there is no multi variant, and plays nothing if the
  // chosen one is empty.
  if (Ref<ParticleSystem> particles = multi && mutiParticle ? mutiParticle : singleParticle)
    particles->Play();
}

void EffectPlayer1039::OnSlotMachineAwake() {
  acitvatedLinkEffectCount = 0;
  // Each pool gets its prefab, the root its objects hang from, and a size. The roots differ:
  // addCountPool_ uses the UI root, and the unlock and mystery pools share poolRootOverUnlock.
  multiplierPool_ = {multiplierPrefab, poolRoot, multiplierSize};
  multipliedPool_ = {multipliedPrefab, poolRoot, multipliedSize};
  collectPool_ = {collectPrefab, poolRoot, collectSize};
  collectJackpotPool_ = {collectJackpotPrefab, poolRoot, collectJackpotSize};
  sumSendPool_ = {sumSendPrefab, poolRoot, sumSendSize};
  sumReceivePool_ = {sumReceivePrefab, poolRoot, sumReceiveSize};
  sumTrailPool_ = {sumTrailPrefab, poolRoot, sumTrailSize};
  addCountPool_ = {addCountPrefab, poolRootUI, addCountSize};
  unlockPool_ = {unlockPrefab, poolRootOverUnlock, unlockSize};
  mysteryPool_ = {mysteryPrefab, poolRootOverUnlock, mysterySize};
}

void EffectPlayer1039::OnSlotMachineExit() {
  // The fold expression calls Release on each pool passed in, so a new pool must be added to this
  // list as well as to the setup above.
  auto release = [](auto&... pools) { (pools.Release(), ...); };
  release(multiplierPool_, multipliedPool_, collectPool_, collectJackpotPool_, sumSendPool_,
          sumReceivePool_, sumTrailPool_, addCountPool_, unlockPool_, mysteryPool_);
}

// --- effects that stay in place

void EffectPlayer1039::HitMultiplier(int value, bool isLocked, Vec3 position) {
  Ref<Animator> effect = PlaceEffect(multiplierPool_, position, GetEffectParent(IsBonanza));
  effect->SetInteger("multiplier", value);
  effect->SetBool("isLock", isLocked);
  // The time runs from the moment of placing and is not tied to the animator, so
  // multiplierDuration has to cover the whole animation.
  StartRoutine(ReturnEffect(&multiplierPool_, effect, Seconds(multiplierDuration)));
}

void EffectPlayer1039::PlayParticles(ParticlePool& pool, Vec3 position, float duration) {
  Ref<ParticleEffect1039> effect = PlaceEffect(pool, position, singlePanel);
  effect->Play(IsBonanza);
  // Passes the address of the caller's pool on to a routine that outlasts this call, so only pools
  // that live as long as the player may be given, never a local one.
  StartRoutine(ReturnEffect(&pool, effect, Seconds(duration)));
}

void EffectPlayer1039::Multiplied(int, Vec3 position) {
  PlayParticles(multipliedPool_, position, multipliedDuration);
}
void EffectPlayer1039::CollectLink(Vec3 position) {
  PlayParticles(collectPool_, position, collectDuration);
}
void EffectPlayer1039::CollectJackpotLink(Vec3 position) {
  PlayParticles(collectJackpotPool_, position, collectJackpotDuration);
}
void EffectPlayer1039::SumSend(Vec3 position) {
  PlayParticles(sumSendPool_, position, sumSendDuration);
}
void EffectPlayer1039::SumReceive(Vec3 position) {
  PlayParticles(sumReceivePool_, position, sumReceiveDuration);
}

void EffectPlayer1039::MysteryFocus(Vec3 position) {
  // Without a parent it stays below poolRootOverUnlock.
  Ref<SceneObject> effect = PlaceEffect(mysteryPool_, position);
  StartRoutine(ReturnEffect(&mysteryPool_, effect, Seconds(mysteryDuration)));
}

// --- flights

void EffectPlayer1039::SumSendTrail(Vec3 from, Vec3 to, bool isYellow) {
  Ref<Animator> trail = PlaceEffect(sumTrailPool_, from, GetEffectParent(IsBonanza));
  trail->SetBool("yellow", isYellow);
  Tween flight = Tween::Move(trail->object, to, sumTrailDuration).SetEase(sumTrailCurve);
  // Waits for the tween itself, so the trail goes back when it arrives and needs no duration of
  // its own here.
  StartRoutine(ReturnEffect(&sumTrailPool_, trail, flight));
}

void EffectPlayer1039::Unlock(Vec3 from, Vec3 to, float duration, float delay, const Curve& curve) {
  Ref<Animator> key = PlaceEffect(unlockPool_, from);
  // The key is already placed at the start during the delay. A delay of 0.5 and a duration of 1
  // keep it out of the pool for 1.5 seconds.
  Tween flight = Tween::Move(key->object, to, duration).SetEase(curve).SetDelay(delay);
  StartRoutine(ReturnEffect(&unlockPool_, key, flight));
}

void EffectPlayer1039::AddRemainCount(Vec3 from, std::function<void()> onArrival) {
  StartRoutine(FlyToCounter(from, std::move(onArrival)));
}

Routine EffectPlayer1039::FlyToCounter(Vec3 from, std::function<void()> onArrival) {
  // Taken straight from the pool, so it keeps the pool's root and its own scale, unlike effects
  // from PlaceEffect.
  Ref<SceneObject> trail = addCountPool_.Get();
  trail->SetPosition(from);
  std::vector<Ref<ParticleSystem>> particles = trail->GetComponentsInChildren<ParticleSystem>();
  // Started by hand on each use, because the end of the previous flight stopped them.
  for (const Ref<ParticleSystem>& each : particles) each->Play();
  // The counter's position is read once at the start; the trail does not follow a counter that
  // moves later.
  Tween flight =
      Tween::Move(trail, addCountTarget->Position(), addCountDuration).SetEase(addCountCurve);
  ++acitvatedLinkEffectCount;
  co_await flight;
  // Lowered before the callback, so onArrival no longer sees its own flight. With two trails in
  // the air, the first callback finds 1 and the second 0.
  --acitvatedLinkEffectCount;
  if (onArrival) onArrival();
  for (const Ref<ParticleSystem>& each : particles) each->Stop();
  // Leaves particles already emitted some time to fade before the trail returns to the pool; the
  // count no longer includes this phase.
  co_await Seconds(addCountStopDuration);
  addCountPool_.Return(trail);
}

}  // namespace slots::s1039
