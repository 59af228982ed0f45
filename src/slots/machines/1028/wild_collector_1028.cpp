/*
 * Flies pooled effects from wild symbols to the pot. Collect launches one at once, while Add
 * stores flights until CollectAll launches them together under one sound. Both end in
 * CollectEffect, which records the cell, moves the effect, tells the pot on landing and gives the
 * effect back to the pool. CanCollect refuses recorded cells until Clear empties the record.
 */
#include "slots/machines/1028/wild_collector_1028.h"

#include "engine/ui/particle_system.h"
#include "slots/framework/foundation/sound/sound_player.h"

namespace slots::s1028 {

FIELDS(WildEffect1028, curve, particles, durationMove)
FIELDS(WildCollector1028, pot, collectStartSFX, effectTemplate)
FIELDS(AnimationEventHelper1028, target)
METHODS(AnimationEventHelper1028, AnimataionEventTargetDeactive)

void WildEffect1028::Appear(Ref<SceneObject> parent, Vec3 start) {
  object->SetParent(parent);
  object->SetPosition(start);
  for (Ref<ParticleSystem> each : particles) each->Play();
}

Routine WildEffect1028::Move(Vec3 dest, int col) {
  // The curve's range depends on the column: 0.7 to 1 for columns 0 and 4, 0.4 to 0.6 for 1 and 3,
  // and -0.3 to 0.3 for the rest.
  std::tie(curve->min, curve->max) = col == 0 || col == 4   ? std::pair(0.7f, 1.f)
                                     : col == 1 || col == 3 ? std::pair(0.4f, 0.6f)
                                                            : std::pair(-0.3f, 0.3f);
  curve->duration = durationMove;
  curve->Move(dest);
  co_await Seconds(durationMove);
}

Routine WildEffect1028::Disappear() {
  for (Ref<ParticleSystem> each : particles) each->Stop();
  co_await Seconds(1.5);  // until the last of them has faded
}

// --- the collector

void WildCollector1028::OnCreated() {
  effectPool_ = GameObjectPool<WildEffect1028>(effectTemplate, object, 10);
}

bool WildCollector1028::CanCollect(int col, int row) const {
  return std::ranges::none_of(collectedInfoList_, [=](const CollectInfo& info) {
    return info.col == col && info.row == row;
  });
}

auto WildCollector1028::MakeInfo(Vec3 symbolPosition, int col, int row) const -> CollectInfo {
  Vec3 dest = pot->Position();
  // The start takes the pot's depth, so both ends of the flight share one z.
  return {{symbolPosition.x, symbolPosition.y, dest.z}, dest, col, row};
}

void WildCollector1028::Collect(Vec3 symbolPosition, int col, int row) {
  Play(collectStartSFX);
  StartRoutine(CollectEffect(MakeInfo(symbolPosition, col, row)));
}

void WildCollector1028::Add(Vec3 symbolPosition, int col, int row) {
  addedInfoQueue_.push_back(MakeInfo(symbolPosition, col, row));
}

void WildCollector1028::CollectAll() {
  Play(collectStartSFX);
  // The exchange empties the queue first, so a second CollectAll can't launch the same flights
  // again.
  for (const CollectInfo& info : std::exchange(addedInfoQueue_, {}))
    StartRoutine(CollectEffect(info));
}

Routine WildCollector1028::CollectEffect(CollectInfo info) {
  collectedInfoList_.push_back(info);
  Ref<WildEffect1028> effect = effectPool_.Get();
  ++movingWilds_;
  effect->Appear(object, info.startPos);
  co_await effect->Move(info.destPos, info.col);
  // The count drops on landing, so HasMovingWilds doesn't wait for the particles to fade.
  --movingWilds_;
  pot->Collected();
  co_await effect->Disappear();
  effectPool_.Return(effect);
}

void AnimationEventHelper1028::AnimataionEventTargetDeactive() {
  (target ? target : Ref<SceneObject>(object))->SetActive(false);
}

}  // namespace slots::s1028
