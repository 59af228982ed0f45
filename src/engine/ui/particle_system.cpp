/*
 * Runs the clock of a particle system and works out when its last particle would be gone. The
 * controls only change the state; OnAnimate reads it, advances the time, counts down the newest
 * particle's lifetime and finally applies the stop action.
 */
#include "engine/ui/particle_system.h"

#include "engine/content/assets.h"

namespace engine {

FIELDS(ParticleSystem, duration, simulationSpeed, loop, playOnAwake, stopAction, emission,
       rateOverTime, startLifetime, startColor, shapeSprite, shapeScale)
FIELDS(ParticleRenderer)
METHODS(ParticleSystem, Play, Pause, Stop, Clear)

template <class F>
void ParticleSystem::Each(F&& call) {
  for (const Ref<ParticleSystem>& system : object->GetComponentsInChildren<ParticleSystem>(true))
    call(*system);
}

void ParticleSystem::Begin() {
  // Only a start from Stopped rewinds the time; Play on a paused system resumes where it was.
  if (state_ == State::Stopped) {
    time_ = 0;
    startFrame_ = Clock::Frame();
  }
  state_ = State::Playing;
  alive_ = true;
}

void ParticleSystem::Play() {
  Each([](ParticleSystem& system) { system.Begin(); });
}
void ParticleSystem::Pause() {
  Each([](ParticleSystem& system) {
    if (system.IsPlaying()) system.state_ = State::Paused;
  });
}
void ParticleSystem::Stop() {
  Each([](ParticleSystem& system) { system.state_ = State::Stopped; });
}
void ParticleSystem::Clear() {
  Each([](ParticleSystem& system) { system.left_ = 0; });
}

void ParticleSystem::OnEnabled() {
  if (playOnAwake) Begin();
}
void ParticleSystem::OnDisabled() {
  state_ = State::Stopped;
  alive_ = false;
  left_ = 0;
}

void ParticleSystem::OnAnimate() {
  if (!alive_ || IsPaused()) return;
  // A system that started in this frame has no elapsed time yet.
  float seconds = startFrame_ == Clock::Frame() ? 0 : Clock::Delta() * simulationSpeed;
  left_ = std::max(left_ - seconds, 0.0f);
  if (IsPlaying()) {
    bool emitted = emission && (loop || time_ < duration);
    time_ += seconds;
    // With duration 5 and lifetime 1, a frame from 4.9 to 5.2 emits its last particle at 5, so 0.8
    // seconds remain after it.
    float sinceLast = loop ? 0 : std::max(time_ - duration, 0.0f);
    if (emitted) left_ = std::max(left_, startLifetime - sinceLast);
    if (loop || time_ < duration) return;
  }
  // Also reached after Stop, which leaves alive_ set so that the remaining lifetime can run out
  // first.
  if (left_ > 0) return;
  // Settled before the action, so that a Play from the message's receiver is not undone here.
  alive_ = false;
  state_ = State::Stopped;
  switch (stopAction) {
    case StopAction::None: break;
    case StopAction::Disable: object->SetActive(false); break;
    case StopAction::Destroy: object->Destroy(); break;
    case StopAction::Callback: object->SendMessage("OnParticleSystemStopped"); break;
  }
}

}  // namespace engine
