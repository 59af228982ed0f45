#include "slots/machines/common/flight.h"

namespace slots {

void Fly(EffectPool& pool, Vec3 from, Vec3 to, std::function<void()> onArrival, int presetIndex) {
  Ref<MovableEffect> effect = pool.Get();
  auto arrive = [&pool, effect, onArrival = std::move(onArrival)] {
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

}  // namespace slots
