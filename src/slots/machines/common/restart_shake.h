#pragma once
#include "engine/animation/tween.h"
#include "slots/framework/types.h"

namespace slots {

// Completes the target's tweens first, so that shakes that overlap don't move it off its place.
inline Tween RestartShake(Ref<SceneObject> target, float duration, float strength, int vibrato,
                          float randomness) {
  Tween::KillOf(target, true);
  return Tween::ShakePosition(target, duration, strength, vibrato, randomness);
}

}  // namespace slots
