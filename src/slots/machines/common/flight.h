#pragma once
// Flights of pooled effects, such as a trail from a symbol to a pot. The effect returns to its pool
// when it has arrived; the pool must be a member of a component above the effects.
#include "slots/framework/foundation/pools.h"
#include "slots/framework/reels/effects/movable_effect.h"

namespace slots {

using EffectPool = GameObjectPool<MovableEffect>;

// onArrival is called once, also if the pool is empty or the effect can't play: so a count of
// flights always comes back to zero.
void Fly(EffectPool& pool, Vec3 from, Vec3 to, std::function<void()> onArrival = {},
         int presetIndex = 0);
Routine FlyAndWait(EffectPool& pool, Vec3 from, Vec3 to, int presetIndex = 0);

// Flies a pooled effect below `parent` and ends as soon as its end effect begins, so that a pot can
// react while that still shows. The flight goes on when the waiting routine is stopped.
Routine FlyUntilEndEffect(EffectPool& pool, Ref<SceneObject> parent, Vec3 from, Vec3 to,
                          std::function<void()> onEndEffect = {});

// Turns a bolt that lies along its x axis, and stretches it over the way. Its size is its length at
// scale 1.
void StretchBolt(SceneObject& bolt, Vec2 way, float size);

}  // namespace slots
