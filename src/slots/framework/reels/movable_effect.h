#pragma once
#include "slots/framework/reels/curve_movement.h"

namespace slots {

// A flight with an effect at its start and one at its end. Kept in pools: one play at a time.
class MovableEffect : public Component {
  COMPONENT(MovableEffect, Component)
 public:
  enum class State { StartEffect, Move, EndEffect };
  using OnState = std::function<void(State)>;

  struct Preset {
    RECORD(Preset)
    float startDelay = 0;
    Ref<SceneObject> startEffect;
    bool startEffectAutoDisable = false;
    float moveDelay = 0;  // how long the start effect shows before the flight
    Ref<CurveMovement> movableEffect;
    bool movableEffectAutoDisable = false;
    float endDuration = 0;
    Ref<SceneObject> endEffect;

    float TotalDuration() const { return moveDelay + movableEffect->duration + endDuration; }
  };

  std::vector<Preset> presets;

  // From a point, or from where it is. onComplete is called once, also for a play that is cut
  // short.
  void Play(Vec3 from, Vec3 to, std::function<void()> onComplete = {}, OnState onState = {}) {
    Play(0, from, to, false, std::move(onComplete), std::move(onState));
  }
  void Play(Vec3 to, std::function<void()> onComplete = {}, OnState onState = {});
  void PlayLocal(Vec3 from, Vec3 to, std::function<void()> onComplete = {}, OnState onState = {}) {
    Play(0, from, to, true, std::move(onComplete), std::move(onState));
  }
  void PlayLocal(Vec3 to, std::function<void()> onComplete = {}, OnState onState = {});
  // False where it plays already or lacks the preset: then nothing is called.
  bool Play(int presetIndex, Vec3 from, Vec3 to, bool isLocalPosition,
            std::function<void()> onComplete, OnState onState = {});
  // The same to wait for; ends at once where the play is refused.
  Routine WaitForPlayComplete(Vec3 from, Vec3 to, OnState onState = {}) {
    return WaitForPlayComplete(0, from, to, false, std::move(onState));
  }
  Routine WaitForPlayComplete(int presetIndex, Vec3 from, Vec3 to, bool isLocalPosition = false,
                              OnState onState = {});
  void Stop(bool ignoreEffectActivationReset = false);

  Preset* GetPreset(int index = 0);  // none past the last

 protected:
  void OnCreated() override;
  void OnDisabled() override;
};
ENUM_NAMES(MovableEffect::State, StartEffect, Move, EndEffect)

}  // namespace slots
