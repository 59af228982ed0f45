/*
 * Shows pooled copies of a prefab over reels for a fixed time. Every spawn runs its own routine,
 * which takes a copy, places and shows it, waits and gives it back, so that spawns can overlap.
 * The pool is created in OnStarted, which has to run before the first spawn.
 */
#include "slots/framework/reels/effects/reel_prefab_spawner.h"

#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"

namespace slots {

FIELDS(ReelPrefabSpawner, reelGroup, poolSize, prefab, duration, offsetPosition)

void ReelPrefabSpawner::OnStarted() {
  effectPool_.emplace(poolSize, [this] {
    Ref<SceneObject> effect = Instantiate(prefab, object);
    effect->SetActive(false);
    return effect;
  });
}

Ref<slots::ReelGroup> ReelPrefabSpawner::ReelGroup() {
  // Looked up on first use and then kept.
  if (!reelGroup) reelGroup = slots::ReelGroup::OfMachineAround(*object);
  return reelGroup;
}

void ReelPrefabSpawner::SpawnReelEffect(int reelIndex) {
  SpawnReelEffect(ReelGroup()->GetReel(reelIndex));
}
ReelPrefabSpawner& ReelPrefabSpawner::SetOffsetPosition(float x, float y, float z) {
  offsetPosition = {x, y, z};
  return *this;
}

Routine ReelPrefabSpawner::Show(Ref<BaseReel> reel) {
  IsPlaying = true;
  // value() throws if the pool has not been created yet.
  Ref<SceneObject> effect = effectPool_.value().Get();
  Vec3 at = reel->object->Position() + offsetPosition;
  at.z = effect->Position().z + offsetPosition.z;
  effect->SetPosition(at);
  effect->SetActive(true);
  co_await Seconds(duration);
  effect->SetActive(false);
  effectPool_->Return(effect);
  IsPlaying = false;
}

}  // namespace slots
