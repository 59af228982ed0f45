#pragma once
#include "engine/animation/ease.h"
#include "engine/ui/gradient.h"
#include "engine/ui/renderer.h"
#include "slots/framework/foundation/pools.h"
#include "slots/framework/reels/effects/curve_movement.h"

namespace slots::s1010 {

// The picture of a time scatter on its way to the clock.
class FlyingScatter1010 : public Component {
  COMPONENT(FlyingScatter1010, Component)
 public:
  Ref<SceneObject> scatterTransform;
  Ref<SpriteRenderer> scatterSprite;
  Ref<ParticleSystem> ptc;
  Ref<CurveMovement> curve;
  float intervalEachReel = 0.05f;  // by which each further scatter of a spin flies longer
  Color appearColor, moveColor, disappearColor;
  float durationAppear = 0.3f, durationMove = 0.7f, durationDisappear = 0.3f;
  float initScale = 0, endScale = 1;
  Ease easeAppear = Ease::InCubic, easeMoveScale = Ease::InCubic, easeMoveRotate = Ease::InCubic;
  Ease easeMoveColor = Ease::InQuint;

  void Ready(Ref<SceneObject> parent, Vec3 start);
  Seconds Appear();
  Seconds Move(Vec3 destination, int row, int order);
  Seconds Disappear();
};

// One of the trails that burst out of a time scatter and follow it.
class BurstScatter1010 : public Component {
  COMPONENT(BurstScatter1010, Component)
 public:
  Ref<TrailRenderer> trail;
  Ref<CurveMovement> curve;
  float curveMax = 0.5f;
  float initScale = 0, startSacle = 1, disappearSacle = 0;
  float durationAppear = 0.3f, durationMove = 0.7f, durationDisappear = 0.5f;
  Ease easeAppear = Ease::OutQuint, easeDisappear = Ease::OutCubic;
  std::vector<Gradient> trailColors;

  void Ready(Ref<SceneObject> parent, Vec3 start);
  Seconds Appear(Vec3 localTarget);
  Seconds Move(Vec3 destination, float curveFactor);
  Seconds DisAppear();
};

// Flies time scatters to the clock, and tells when each arrives.
class ScatterTimeEffect1010 : public Component, public ISlotMachineListener {
  COMPONENT(ScatterTimeEffect1010, Component)
 public:
  Ref<SceneObject> poolRoot, burstRoot, destination;
  Ref<SoundPlayer> collectSFX, arriveSFX;
  Ref<FlyingScatter1010> flyingTemplate;
  Ref<BurstScatter1010> burstTemplate;
  float burstDuration = 0.2f;  // the longest delay of a trail
  float radiusMin = 1, radiusMax = 1;
  int minCount = 3, maxCount = 5;  // of trails; the maximum is never drawn

  void Play(Vec3 start, int row, int order, std::function<void()> onArrival);
  Routine CollectScatter(Vec3 start, Vec3 target, int row, int order,
                         std::function<void()> onArrival);
  // onHit gets the number of trails that have arrived.
  void BurstEffect(Vec3 start, Vec3 target, std::function<void()> onFirstHit = {},
                   std::function<void(int)> onHit = {});

  void OnSlotMachineAwake() override;

 private:
  // What the trails of one burst share.
  struct CollectData {
    Vec3 start, target;
    int burstCount = 0, completeCount = 0;
    std::function<void()> OnfirstHit;
    std::function<void(int)> OnhitCallback;
    void MoveComplete();
  };

  Routine FlyTrail(std::shared_ptr<CollectData> data, int index);

  GameObjectPool<FlyingScatter1010> poolFlying_;
  GameObjectPool<BurstScatter1010> poolBurst_;
};

}  // namespace slots::s1010
