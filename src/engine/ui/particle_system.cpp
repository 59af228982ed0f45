#include "engine/ui/particle_system.h"

#include "engine/assets.h"

namespace engine {

FIELDS(ParticleSystem, duration, simulationSpeed, loop, playOnAwake, stopAction, emission,
       startColor, shapeSprite, shapeScale)
METHODS(ParticleSystem, Play, Stop)

void ParticleSystem::OnEnabled() {
  if (playOnAwake) Play();
}

void ParticleSystem::Play() {
  if (!IsPlaying() && object->IsActive()) running_ = StartRoutine(Run());
}

void ParticleSystem::Stop() {
  if (!IsPlaying()) return;
  running_.Stop();
  End();
}

Routine ParticleSystem::Run() {
  do co_await Seconds(duration / std::max(simulationSpeed, 0.001f));
  while (loop);
  End();
}

void ParticleSystem::End() {
  if (stopAction == StopAction::Disable) object->SetActive(false);
  if (stopAction == StopAction::Destroy) object->Destroy();
}

}  // namespace engine
