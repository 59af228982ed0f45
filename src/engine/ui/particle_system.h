#pragma once
#include "engine/component.h"
#include "engine/math.h"

namespace engine {

class Sprite;

enum class StopAction { None, Disable, Destroy };
ENUM_NAMES(StopAction, None, Disable, Destroy)

// Has no particles, but plays and ends as one that has.
class ParticleSystem : public Component {
  COMPONENT(ParticleSystem, Component)
 public:
  float duration = 5;  // seconds of its own time
  float simulationSpeed = 1;
  bool loop = true;
  bool playOnAwake = true;
  StopAction stopAction = StopAction::None;  // what happens to the object when it has ended
  bool emission = true;
  Color startColor;
  Ref<Sprite> shapeSprite;
  Vec3 shapeScale{1, 1, 1};

  void Play();  // unless it is playing already
  void Stop();
  void Restart() {
    running_.Stop();
    Play();
  }
  bool IsPlaying() const { return running_.IsRunning(); }

 protected:
  void OnEnabled() override;

 private:
  Routine Run();
  void End();
  RoutineHandle running_;
};

}  // namespace engine
