/*
 * Holds pools of effect prefabs and offers the game one call per effect, each taking the world
 * positions it is to be shown at. Most calls only start something and give no handle back, so a
 * caller that must wait does so by time or, for extra spins, by polling IsRemainCountCompleted.
 * The sizes and durations are fields beside the prefabs they belong to. The pools are members and
 * share the component's life.
 */
#pragma once
#include "engine/animation/curve.h"
#include "slots/framework/foundation/pools.h"

namespace slots::s1039 {

// Particles in two sizes: for the single board, and for the four small ones.
class ParticleEffect1039 : public Component {
  COMPONENT(ParticleEffect1039, Component)
 public:
  Ref<ParticleSystem> singleParticle, mutiParticle;

  void Play(bool multi);
};

// Places pooled effects, and takes them back when they are over.
class EffectPlayer1039 : public Component, public ISlotMachineListener {
  COMPONENT(EffectPlayer1039, Component)
 public:
  Ref<SceneObject> poolRoot, poolRootUI, poolRootOverUnlock;
  Ref<SceneObject> singlePanel, multiPanel;
  Ref<Animator> multiplierPrefab, sumTrailPrefab, unlockPrefab;
  Ref<ParticleEffect1039> multipliedPrefab, collectPrefab, collectJackpotPrefab;
  Ref<ParticleEffect1039> sumSendPrefab, sumReceivePrefab;
  Ref<SceneObject> addCountPrefab, mysteryPrefab;
  int multiplierSize = 8, multipliedSize = 8, collectSize = 8, collectJackpotSize = 4;
  int sumSendSize = 4, sumReceiveSize = 4, sumTrailSize = 4;
  int addCountSize = 2, unlockSize = 2, mysterySize = 5;
  float multiplierDuration = 2, multipliedDuration = 2;
  float collectDuration = 2, collectJackpotDuration = 2;
  float sumSendDuration = 2, sumReceiveDuration = 2, sumTrailDuration = 0.33f;
  float addCountDuration = 2, addCountStopDuration = 1;
  float mysteryDuration = 3;
  Curve sumTrailCurve = Curve::Linear(), addCountCurve = Curve::Linear();
  Ref<SceneObject> addCountTarget;

  bool IsBonanza = false;

  void HitMultiplier(int value, bool isLocked, Vec3 position);
  void Multiplied(int value, Vec3 position);
  void CollectLink(Vec3 position);
  void CollectJackpotLink(Vec3 position);
  void SumSend(Vec3 position);
  void SumReceive(Vec3 position);
  void MysteryFocus(Vec3 position);

  // --- flights
  void SumSendTrail(Vec3 from, Vec3 to, bool isYellow);
  void AddRemainCount(Vec3 from, std::function<void()> onArrival);
  // The link game polls this before it adds the spins to RemainCount. The test is for exactly
  // zero, so each rise of the count needs one fall; a missing one would hold the game in that
  // wait.
  bool IsRemainCountCompleted() const { return acitvatedLinkEffectCount == 0; }
  // Gives no handle: UnlockBoard waits for duration plus delay itself, with the same two values it
  // passes here.
  void Unlock(Vec3 from, Vec3 to, float duration, float delay, const Curve& curve);

  Ref<SceneObject> GetEffectParent(bool multi) const { return multi ? multiPanel : singlePanel; }

  void OnSlotMachineAwake() override;
  void OnSlotMachineExit() override;

 private:
  using ParticlePool = GameObjectPool<ParticleEffect1039>;

  void PlayParticles(ParticlePool& pool, Vec3 position, float duration);
  // Takes both arguments by value, because a coroutine keeps copies of them in its frame and can
  // go on after its caller has returned.
  Routine FlyToCounter(Vec3 from, std::function<void()> onArrival);

  GameObjectPool<Animator> multiplierPool_, sumTrailPool_, unlockPool_;
  ParticlePool multipliedPool_, collectPool_, collectJackpotPool_, sumSendPool_, sumReceivePool_;
  GameObjectPool<SceneObject> addCountPool_, mysteryPool_;
  int acitvatedLinkEffectCount = 0;  // extra spins on their way to the counter
};

}  // namespace slots::s1039
