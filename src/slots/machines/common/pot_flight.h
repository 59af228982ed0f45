#pragma once
#include "slots/machines/common/flight.h"

namespace slots {

// Flies a pooled effect below `parent` and ends as soon as its end effect begins, so that a pot can
// react while that still shows. The flight goes on when the waiting routine is stopped.
inline Routine FlyUntilEndEffect(EffectPool& pool, Ref<SceneObject> parent, Vec3 from, Vec3 to,
                                 std::function<void()> onEndEffect = {}) {
  Completion<> landed;
  Ref<MovableEffect> effect = pool.Get();
  auto onComplete = [&pool, effect, landed] {
    pool.Return(effect);
    landed.Set();
  };
  auto onState = [landed, onEndEffect = std::move(onEndEffect)](MovableEffect::State state) {
    if (state != MovableEffect::State::EndEffect) return;
    if (onEndEffect) onEndEffect();
    landed.Set();
  };
  if (effect) effect->object->SetParent(parent);
  if (!effect || !effect->Play(0, from, to, false, onComplete, onState)) onComplete();
  return landed.Wait();
}

}  // namespace slots
