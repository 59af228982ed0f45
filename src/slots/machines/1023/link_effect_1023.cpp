/*
 * Flies a particle effect from a coin to the win in three stages: a burst at the start, the flight
 * and a burst at the target. Each stage shows its own particle for its time and hides it again
 * before the next begins. With the default times the flight arrives after 0.5 seconds and the
 * whole takes 0.8.
 */
#include "slots/machines/1023/link_effect_1023.h"

#include "engine/animation/tween.h"
#include "slots/framework/foundation/sound/sound_player.h"

namespace slots::s1023 {

FIELDS(LinkEffect1023, startParticle, moveParticle, endParticle, startTime, moveTime, endTime,
       bonus_win1_sound, bonus_win2_sound)

static Routine ShowParticle(Ref<SceneObject> particle, Vec3 place, float seconds) {
  particle->SetPosition(place);
  particle->SetActive(true);
  co_await Seconds(seconds);
  particle->SetActive(false);
}

void LinkEffect1023::OnCreated() {
  for (Ref<SceneObject> particle : {startParticle, moveParticle, endParticle})
    particle->SetActive(false);
}

Routine LinkEffect1023::Play(Vec3 start, Vec3 target,
                             std::function<void(Ref<LinkEffect1023>)> onReturn) {
  co_await OnStart(start);
  co_await OnMove(start, target);
  co_await OnEnd(target);
  // The callback comes last, when all particles are hidden, so the owner can reuse the effect at
  // once.
  if (onReturn) onReturn(this);
}

Routine LinkEffect1023::OnStart(Vec3 start) {
  slots::Play(bonus_win1_sound);
  co_await ShowParticle(startParticle, start, startTime);
}

Routine LinkEffect1023::OnMove(Vec3 start, Vec3 target) {
  slots::Play(bonus_win2_sound);
  // The place is set before the tween is made, so that the flight does not set out from the last
  // target.
  moveParticle->SetPosition(start);
  Tween::Move(moveParticle, target, moveTime);
  co_await ShowParticle(moveParticle, start, moveTime);
}

Routine LinkEffect1023::OnEnd(Vec3 target) { return ShowParticle(endParticle, target, endTime); }

}  // namespace slots::s1023
