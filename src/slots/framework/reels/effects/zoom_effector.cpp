/*
 * Imitates a camera zoom by moving and scaling a set of objects. Play sends each towards a place
 * and size weighted by its ratio, and Stop brings them back to the state noted in OnCreated.
 * ZoomReelEffect connects this to the ReelEffect on its own object: an appearing effect zooms to
 * its reel, a disappearing one zooms out.
 */
#include "slots/framework/reels/effects/zoom_effector.h"

#include "engine/animation/tween.h"
#include "engine/text/format.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/effects/reel_effect.h"

namespace slots {

FIELDS(ZoomEffector::ZoomInfo, target, ratio)
FIELDS(ZoomEffector, baseIndex, offset, zoomScale, zoomInDuration, zoomInDelay, zoomInEase,
       zoomOutDuration, zoomOutDelay, zoomOutEase, zoomInfoList)
METHODS(ZoomEffector, Stop)
FIELDS(ZoomReelEffect, zoomEffector)

void ZoomEffector::OnCreated() {
  // Noted once, so Stop returns to the layout at creation, even if a target has been moved since.
  // Every entry needs a target.
  for (ZoomInfo& info : zoomInfoList) {
    info.defaultPos = info.target->Position();
    info.defaultScale = info.target->LocalScale();
  }
}

void ZoomEffector::Play(Vec2 point) {
  if (zoomInfoList.empty()) return;
  if (baseIndex < 0 || baseIndex >= static_cast<int>(zoomInfoList.size())) baseIndex = 0;
  Vec2 base = zoomInfoList[baseIndex].target->Position();
  Vec2 way = base - (point + offset);
  for (const ZoomInfo& info : zoomInfoList) {
    Ref<SceneObject> target = info.target;
    // A zoom in either direction may still be running and would compete with the new tweens.
    Tween::KillOf(target);
    // A destination, not a step: base (0, 0) and point (3, 1) without offset give way (-3, -1),
    // and ratio 0.5 leads to (-1.5, -0.5).
    Vec3 to = way * info.ratio;
    to.z = target->Position().z;
    // Ratio 0 gives scale 1 and ratio 1 the full zoomScale; 0.5 with zoomScale 2 gives 0.5 * (2 -
    // 1) + 1 = 1.5.
    float scale = info.ratio * (zoomScale - 1) + 1;
    Tween::Move(target, to, zoomInDuration).SetDelay(zoomInDelay).SetEase(zoomInEase);
    Tween::Scale(target, Vec3(scale, scale, target->LocalScale().z), zoomInDuration)
        .SetDelay(zoomInDelay)
        .SetEase(zoomInEase);
  }
}

void ZoomEffector::Stop() {
  for (const ZoomInfo& info : zoomInfoList) {
    Tween::KillOf(info.target);
    Tween::Move(info.target, info.defaultPos, zoomOutDuration)
        .SetDelay(zoomOutDelay)
        .SetEase(zoomOutEase);
    Tween::Scale(info.target, info.defaultScale, zoomOutDuration)
        .SetDelay(zoomOutDelay)
        .SetEase(zoomOutEase);
  }
}

void ZoomReelEffect::OnCreated() {
  auto reelEffect = GetComponent<ReelEffect>();
  reelEffect->onReelEffecAppear.Add(this, &ZoomReelEffect::OnReelEffectAppear);
  reelEffect->onReelEffecDisappear.Add(this, [this] { zoomEffector->Stop(); });
}

void ZoomReelEffect::OnReelEffectAppear(int, int reelIndex, Ref<BaseReel> reel) {
  LogDebug("reelindex : {0} , reel : {1}", reelIndex, reel->object->name);
  zoomEffector->Play(reel->object);
}

}  // namespace slots
