#pragma once
#include "engine/ui/renderer.h"

namespace engine {

enum class StopAction { None, Disable, Destroy, Callback };
ENUM_NAMES(StopAction, None, Disable, Destroy, Callback)

// Simulates the timing of a particle system, without particles. Play, Pause, Stop and Clear also
// apply to the systems on descendant objects.
class ParticleSystem : public Component {
  COMPONENT(ParticleSystem, Component)
 public:
  float duration = 5;  // seconds of its own time
  float simulationSpeed = 1;
  bool loop = true;
  bool playOnAwake = true;  // whenever its object becomes active
  // What happens to the object once the last particle is gone. Callback: it gets the message
  // "OnParticleSystemStopped".
  StopAction stopAction = StopAction::None;
  bool emission = true;
  float rateOverTime = 10;
  float startLifetime = 1;  // of a particle
  Color startColor;
  Ref<Sprite> shapeSprite;
  Vec3 shapeScale{1, 1, 1};

  void Play();
  void Pause();
  void Stop();   // stops emitting; live particles run out
  void Clear();  // removes the live particles at once
  // True until it is stopped or, without a loop, its last particle is gone.
  bool IsPlaying() const { return state_ == State::Playing; }
  bool IsPaused() const { return state_ == State::Paused; }
  bool IsAlive() const { return alive_; }  // it plays, or still has particles

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnAnimate() override;

 private:
  enum class State : uint8_t { Stopped, Playing, Paused };
  template <class F>
  void Each(F&& call);
  void Begin();

  State state_ = State::Stopped;
  bool alive_ = false;
  float time_ = 0;
  float left_ = 0;  // remaining lifetime of the last particle
  int64_t startFrame_ = -1;
};

// The renderer of the particle system on the same object.
class ParticleRenderer : public Renderer {
  COMPONENT(ParticleRenderer, Renderer)
};

}  // namespace engine
