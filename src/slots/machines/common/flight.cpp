/*
 * Sends pooled effects from one point to another and reports their arrival by callback or routine.
 * An effect that is missing or can't play counts as arrived at once, so no caller is left waiting.
 */
#include "slots/machines/common/flight.h"

namespace slots {

void Fly(EffectPool& pool, Vec3 from, Vec3 to, std::function<void()> onArrival, int presetIndex) {
  Ref<MovableEffect> effect = pool.Get();
  auto arrive = [&pool, effect, onArrival = std::move(onArrival)] {
    // Returned before the callback, which may therefore take the same effect for another flight.
    pool.Return(effect);
    if (onArrival) onArrival();
  };
  if (!effect || !effect->Play(presetIndex, from, to, false, arrive, {})) arrive();
}

Routine FlyAndWait(EffectPool& pool, Vec3 from, Vec3 to, int presetIndex) {
  Completion<> arrived;
  Fly(pool, from, to, [arrived] { arrived.Set(); }, presetIndex);
  return arrived.Wait();
}

Routine FlyUntilEndEffect(EffectPool& pool, Ref<SceneObject> parent, Vec3 from, Vec3 to,
                          std::function<void()> onEndEffect) {
  Completion<> landed;
  Ref<MovableEffect> effect = pool.Get();
  auto onComplete = [&pool, effect, landed] {
    pool.Return(effect);
    landed.Set();
  };
  auto onState = [landed, onEndEffect = std::move(onEndEffect)](MovableEffect::State state) {
    if (state != MovableEffect::State::EndEffect) return;
    if (onEndEffect) onEndEffect();
    // Ends the wait early; the effect goes back to the pool later, in onComplete, whose second Set
    // comes after the wait is over.
    landed.Set();
  };
  if (effect) effect->object->SetParent(parent);
  if (!effect || !effect->Play(0, from, to, false, onComplete, onState)) onComplete();
  return landed.Wait();
}

void StretchBolt(SceneObject& bolt, Vec2 way, float size) {
  // A way of (0, 300) with size 150 gives 90 degrees and a scale of 2.
  bolt.SetAngles({0, 0, std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>});
  bolt.SetLocalScale({way.Length() / size, 1, 1});
}

}  // namespace slots
