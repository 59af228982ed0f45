/*
 * Starts move and scale tweens on a target from the first preset whose triggerID matches; an
 * unknown trigger does nothing. Move and scale have their own switches, delays and durations, so
 * one can outlast the other.
 */
#include "slots/framework/reels/effects/transform_moving.h"

#include "engine/animation/tween.h"
#include "engine/text/format.h"

namespace slots {

FIELDS(TransformMoving::CameraMoveInfo, triggerID, useMove, useWorldPositoin, movePos, moveEase,
       moveDelayTime, moveDuration, useScale, scale, scaleCurve, scaleDelayTime, scaleDuration)
FIELDS(TransformMoving, target, moveInfos)
METHODS(TransformMoving, OnCameraMoving, Stop)

void TransformMoving::OnCreated() {
  // Has to run before Play where no target is set.
  if (!target) target = object;
}
void TransformMoving::Stop() { Tween::KillOf(target); }

void TransformMoving::Play(const std::string& trigger, bool clearOnStart) {
  auto info = std::ranges::find(moveInfos, trigger, &CameraMoveInfo::triggerID);
  if (info == moveInfos.end()) return;
  LogDebug("TransformMoving - trigger : {0} , clearOnStart : {1}", trigger, clearOnStart);
  // Without this, tweens already running on the target go on beside the new ones.
  if (clearOnStart) Stop();
  if (info->useMove) {
    Tween move = info->useWorldPositoin
                     ? Tween::Move(target, info->movePos, info->moveDuration)
                     : Tween::LocalMove(target, info->movePos, info->moveDuration);
    // With a delay of 0.5 and a duration of 1, the move runs from 0.5 to 1.5 seconds, whatever the
    // scale does.
    move.SetEase(info->moveEase).SetDelay(info->moveDelayTime);
  }
  if (info->useScale)
    Tween::Scale(target, info->scale, info->scaleDuration)
        .SetEase(info->scaleCurve)
        .SetDelay(info->scaleDelayTime);
}

}  // namespace slots
