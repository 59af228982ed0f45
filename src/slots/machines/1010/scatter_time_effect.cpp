/*
 * Flies a time scatter from its cell to the clock, with a burst of trails around it. Play starts
 * one coroutine for the scatter, and through BurstEffect one for each trail. A coroutine takes an
 * object from its pool, readies it, waits through appearing, moving and disappearing, and gives it
 * back. The step methods just start tweens and return the time to wait, so the order of the steps
 * lies in the coroutines. The trails of one burst share a CollectData that counts their arrivals.
 */
#include "slots/machines/1010/scatter_time_effect.h"

#include "engine/ui/particle_system.h"
#include "engine/ui/renderer.h"
#include "slots/machines/common/common.h"

namespace slots::s1010 {

// --- the scatter

FIELDS(FlyingScatter1010, scatterTransform, scatterSprite, ptc, curve, intervalEachReel,
       appearColor, moveColor, disappearColor, durationAppear, durationMove, durationDisappear,
       initScale, endScale, easeAppear, easeMoveScale, easeMoveRotate, easeMoveColor)

void FlyingScatter1010::Ready(Ref<SceneObject> parent, Vec3 start) {
  object->SetParent(parent, true);
  object->SetPosition(start);
  // A pooled scatter still has the scale, turn and colour in which its last flight ended, so all
  // three are reset. The alpha of 0 lets Appear fade it in.
  scatterTransform->SetLocalScale({initScale, initScale, initScale});
  scatterTransform->SetLocalAngles({});
  scatterSprite->color = appearColor;
  scatterSprite->color.a = 0;
}

Seconds FlyingScatter1010::Appear() {
  Tween::Color(scatterSprite, appearColor, durationAppear).SetEase(easeAppear);
  return Seconds(durationAppear);
}

Seconds FlyingScatter1010::Move(Vec3 destination, int row, int order) {
  ptc->Play();
  using Bend = std::pair<float, float>;
  // The row picks the range of the bend: row 0 bends to the negative side, row 2 to the positive
  // one, and other rows slightly to either.
  std::tie(curve->min, curve->max) = row == 0   ? Bend(-0.6f, -0.1f)
                                     : row == 2 ? Bend(0.1f, 0.6f)
                                                : Bend(-0.2f, 0.2f);
  // With the defaults, order 0 flies 0.7 s and order 2 flies 0.7 + 0.05 * 2 = 0.8 s.
  curve->duration = durationMove + intervalEachReel * static_cast<float>(order);
  curve->Move(destination);
  Tween::Scale(scatterTransform, endScale, durationMove).SetEase(easeMoveScale);
  Tween::LocalRotate(scatterTransform, {0, 0, -360}, durationMove, Turn::Full)
      .SetEase(easeMoveRotate);
  Tween::Color(scatterSprite, moveColor, durationMove).SetEase(easeMoveColor);
  return Seconds(durationMove);
}

Seconds FlyingScatter1010::Disappear() {
  Tween::Color(scatterSprite, disappearColor, durationDisappear);
  return Seconds(durationDisappear);
}

// --- a trail

FIELDS(BurstScatter1010, trail, curve, curveMax, initScale, startSacle, disappearSacle,
       durationAppear, durationMove, durationDisappear, easeAppear, easeDisappear, trailColors)

void BurstScatter1010::Ready(Ref<SceneObject> parent, Vec3 start) {
  object->SetParent(parent, true);
  object->SetPosition(start);
  object->SetLocalScale({initScale, initScale, initScale});
  object->SetLocalAngles({});
  // The trail takes the two ends of a drawn gradient. If none is drawn, it keeps the colours it
  // has.
  if (const Gradient* colors = DrawOne(trailColors)) {
    trail->startColor = colors->Evaluate(0);
    trail->endColor = colors->Evaluate(1);
  }
}

Seconds BurstScatter1010::Appear(Vec3 localTarget) {
  Tween::LocalMove(object, localTarget, durationAppear).SetEase(easeAppear);
  Tween::Scale(object, startSacle, durationAppear);
  return Seconds(durationAppear);
}

Seconds BurstScatter1010::Move(Vec3 destination, float curveFactor) {
  curve->duration = durationMove;
  // Equal bounds leave the curve no choice, so the bend is fixed here. The sign of curveFactor
  // picks the side, and a factor of 0 gives a bend of 0.
  curve->min = curve->max = RandomFloat(0.1f, curveMax) * curveFactor;
  curve->Move(destination);
  return Seconds(durationMove);
}

Seconds BurstScatter1010::DisAppear() {
  Tween::Scale(object, disappearSacle, durationDisappear).SetEase(easeDisappear);
  return Seconds(durationDisappear);
}

// --- all flights

FIELDS(ScatterTimeEffect1010, poolRoot, burstRoot, destination, collectSFX, arriveSFX,
       flyingTemplate, burstTemplate, burstDuration, radiusMin, radiusMax, minCount, maxCount)

void ScatterTimeEffect1010::OnSlotMachineAwake() {
  // CollectScatter and FlyTrail take their objects from these pools, so Play has to come after
  // this call.
  poolFlying_ = GameObjectPool<FlyingScatter1010>(flyingTemplate, poolRoot, 5);
  poolBurst_ = GameObjectPool<BurstScatter1010>(burstTemplate, burstRoot, 10);
}

void ScatterTimeEffect1010::Play(Vec3 start, int row, int order, std::function<void()> onArrival) {
  Vec3 target = destination->Position();
  // With the depth of the target, the flight stays in one plane, and the angle in FlyTrail can be
  // taken from x and y alone.
  start.z = target.z;
  slots::Play(collectSFX);
  StartRoutine(CollectScatter(start, target, row, order, std::move(onArrival)));
  BurstEffect(start, target);
}

Routine ScatterTimeEffect1010::CollectScatter(Vec3 start, Vec3 target, int row, int order,
                                              std::function<void()> onArrival) {
  Ref<FlyingScatter1010> scatter = poolFlying_.Get();
  scatter->Ready(object, start);
  co_await scatter->Appear();
  co_await scatter->Move(target, row, order);
  slots::Play(arriveSFX);
  // The callback runs before the fade, so the caller's clock need not wait for Disappear. It may
  // be empty.
  if (onArrival) onArrival();
  co_await scatter->Disappear();
  poolFlying_.Return(scatter);
}

void ScatterTimeEffect1010::BurstEffect(Vec3 start, Vec3 target, std::function<void()> onFirstHit,
                                        std::function<void(int)> onHit) {
  burstRoot->SetPosition(start);
  // Each trail's coroutine holds a share of the data, which therefore outlives this call and lasts
  // until the last trail is done.
  auto data = std::make_shared<CollectData>(CollectData{.start = start,
                                                        .target = target,
                                                        .burstCount = RandomInt(minCount, maxCount),
                                                        .OnfirstHit = std::move(onFirstHit),
                                                        .OnhitCallback = std::move(onHit)});
  // With the defaults of 3 and 5 this starts 3 or 4 trails.
  for (int index = 0; index < data->burstCount; ++index) StartRoutine(FlyTrail(data, index));
}

// The trails spread evenly around the scatter, the first towards the clock.
Routine ScatterTimeEffect1010::FlyTrail(std::shared_ptr<CollectData> data, int index) {
  Ref<BurstScatter1010> burst = poolBurst_.Get();
  burst->Ready(object, data->start);
  // Each trail draws its own delay, so that they do not all leave at once.
  co_await Seconds(RandomFloat(0, burstDuration));

  Vec3 way = data->target - data->start;
  // The division is in whole degrees: 4 trails get 0, 90, 180 and 270, while 7 would get multiples
  // of 51. The count is at least 1 here, as the loop in BurstEffect starts no trail otherwise.
  float step = static_cast<float>(360 / data->burstCount * index) * std::numbers::pi_v<float> / 180;
  float angle = std::atan2(way.y, way.x) + step;
  Vec3 offset = Vec3(std::cos(angle), std::sin(angle)) * RangeValue{radiusMin, radiusMax}.Random();
  co_await burst->Appear(burst->object->LocalPosition() + offset);
  // The bend follows the side on which the trail came out: a step of 90 degrees gives -1, 270
  // gives 1, and the trail that starts towards the target gets 0 and flies without a bend.
  co_await burst->Move(data->target, -std::sin(step));
  data->MoveComplete();
  co_await burst->DisAppear();
  poolBurst_.Return(burst);
}

void ScatterTimeEffect1010::CollectData::MoveComplete() {
  // The count rises first, so the first arrival sees 1 and the last one sees burstCount. Either
  // callback may be empty.
  if (++completeCount == 1 && OnfirstHit) OnfirstHit();
  if (OnhitCallback) OnhitCallback(completeCount);
}

}  // namespace slots::s1010
