#pragma once
#include "slots/framework/foundation/pools.h"
#include "slots/framework/reels/effects/curve_movement.h"
#include "slots/machines/1054/types_1054.h"

namespace slots::s1054 {

using TrailPool = GameObjectPool<CurveMovement>;

// Flies scatters and gold clovers to the gauges of the super bonus.
class TrailManager1054 : public Component, public ISlotMachineListener {
  COMPONENT(TrailManager1054, Component)
 public:
  static constexpr int POOL_INIT_SIZE = 5;

  Ref<SlotMachine1054> slotMachine;
  Ref<ReelGroup> baseReelGroup;
  Ref<SuperBonusHUD1054> superBonusHUD;
  Ref<SceneObject> scatterTrailPool, goldCloverTrailPool;
  Ref<CurveMovement> scatterTrailReference, goldCloverTrailReference;
  float scatterTrailDelayTime = 0, updateHeartGaugeAfterDelayTime = 0, unactiveTrailDelayTime = 0;
  float goldCloverTrailTermDelayTime = 0;  // shorter than a flight: see trailGauge_
  Ref<SoundPlayer> sfxTrail, sfxScatterHit;

  Routine PlayScatterTrail();
  Routine PlayGoldCloverTrail();
  // The trail returns to the pool when it has arrived.
  static void TrailMove(TrailPool& pool, Ref<CurveMovement> trail, Vec3 start, Vec3 end,
                        std::function<void()> onArrival = {});
  Routine DelayUnactiveTrail(Ref<CurveMovement> trail, float time);
  void SetupScatterSymbolList();
  void SetupGoldCloverSymbolList();

  void OnSlotMachineAwake() override;
  void OnSlotMachineExit() override;

 private:
  std::vector<Vec3> PositionsOf(std::string_view id) const;

  TrailPool cloverTrailObjectPool, goldCloverTrailObjectPool;
  std::vector<Vec3> scatterTrailStartPositionList, goldCloverTrailStartPositionList;
  // A trail shows this as it is on arrival, so the one that has filled the gauge empties it.
  int trailGauge_ = 0;
};

// A clover that throws frames onto cells while the reels still spin.
class MysteryFeature1054 : public Component, public ISlotMachineListener {
  COMPONENT(MysteryFeature1054, Component)
 public:
  static constexpr int POOL_INIT_SIZE = 10;

  Ref<SlotMachine1054> slotMachine;
  Ref<FrameholdManager1054> frameholdManager;
  Ref<SceneObject> mysteryClover, trailPool, goldTrailPool;
  Ref<CurveMovement> trailReference, goldTrailReference;
  float minDuration = 0.6f, maxDuration = 0.6f;
  Curve durationCurve = Curve::Linear(), scaleCurve = Curve::Linear();
  bool useScale = false;
  Vec3 startScale{1, 1, 1}, endScale{1, 1, 1};
  float mysteryCloverUnactiveDelayTime = 0, mysteryTrailDelayTime = 0;
  Ref<SoundPlayer> sfxBaseMystery, sfxFreeMystery;

  Routine Play(Cells mysteryFeaturePositionList, SlotType type);
  Routine PlayMysteryClover();
  Routine PlayTrail(SlotType type);
  void TrailMove(SlotType type);
  void PlaySFX();
  void SetupTrailOptions(CurveMovement& trail) const;

  void OnSlotMachineAwake() override;
  void OnSlotMachineExit() override;

 private:
  TrailPool trailObjectPool, goldTrailObjectPool;
  Cells targetPositionList;
};

}  // namespace slots::s1054
