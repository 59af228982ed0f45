/*
 * Shows a laser at a given place, plays its upward animation and hides it after a delay. Show must
 * cancel a pending hide, since Hide works through a timer.
 */
#include "slots/machines/1019/expanding_lazer.h"

#include "engine/ui/particle_system.h"
#include "slots/machines/common/common.h"

namespace slots::s1019 {

FIELDS(ExpandingLazer1019, anim, hideDuration, upDuration, startPtcs)

void ExpandingLazer1019::OnCreated() {
  anim->ResetTrigger(TRIGGER_UP);
  StopParticles();
  object->SetActive(false);
}

void ExpandingLazer1019::Show(Vec3 position) {
  // With a hideDuration of 1, a Show 0.4 seconds after Hide would otherwise vanish 0.6 seconds
  // later.
  StopAllRoutines();  // it may still be going out
  object->SetPosition(position);
  object->SetActive(true);
  for (const Ref<ParticleSystem>& particles : startPtcs) particles->Play();
}

// Returns the wait without starting it, so the caller chooses whether to await the animation.
Seconds ExpandingLazer1019::Up() {
  anim->SetTrigger(TRIGGER_UP);
  return Seconds(upDuration);
}

void ExpandingLazer1019::Hide() {
  StopParticles();
  // The particles stop at once, but the object stays for hideDuration so that those in the air can
  // fade. A laser that is already hidden starts no timer.
  if (object->IsActive()) After(hideDuration, [this] { object->SetActive(false); });
}

void ExpandingLazer1019::StopParticles() {
  for (const Ref<ParticleSystem>& particles : startPtcs) particles->Stop();
}

FIELDS(AutoDeactivator1019)
METHODS(AutoDeactivator1019, Deactive)

}  // namespace slots::s1019
