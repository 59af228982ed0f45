#pragma once
#include "slots/framework/reels/effects/curve_movement.h"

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

    bool operator==(const Preset&) const = default;
    float TotalDuration() const { return moveDelay + movableEffect->duration + endDuration; }
  };

  std::vector<Preset> presets;

  // Flies from a point or from the object's own position, in world or local space. onComplete is
  // called once, also when the play is cut short; not when it is refused because the effect is
  // playing already or has no such preset.
  using OnComplete = std::function<void()>;
  void Play(Vec3 from, Vec3 to, OnComplete onComplete = {}, OnState onState = {}) {
    Play(0, from, to, std::move(onComplete), std::move(onState));
  }
  void Play(Vec3 to, OnComplete onComplete = {}, OnState onState = {}) {
    Play(0, to, std::move(onComplete), std::move(onState));
  }
  void Play(int presetIndex, Vec3 from, Vec3 to, OnComplete onComplete = {}, OnState onState = {}) {
    Play(presetIndex, from, to, false, std::move(onComplete), std::move(onState));
  }
  void Play(int presetIndex, Vec3 to, OnComplete onComplete = {}, OnState onState = {}) {
    Play(presetIndex, object->Position(), to, std::move(onComplete), std::move(onState));
  }
  void PlayLocal(Vec3 from, Vec3 to, OnComplete onComplete = {}, OnState onState = {}) {
    PlayLocal(0, from, to, std::move(onComplete), std::move(onState));
  }
  void PlayLocal(Vec3 to, OnComplete onComplete = {}, OnState onState = {}) {
    PlayLocal(0, to, std::move(onComplete), std::move(onState));
  }
  void PlayLocal(int presetIndex, Vec3 from, Vec3 to, OnComplete onComplete = {},
                 OnState onState = {}) {
    Play(presetIndex, from, to, true, std::move(onComplete), std::move(onState));
  }
  void PlayLocal(int presetIndex, Vec3 to, OnComplete onComplete = {}, OnState onState = {}) {
    PlayLocal(presetIndex, object->LocalPosition(), to, std::move(onComplete), std::move(onState));
  }
  bool Play(int presetIndex, Vec3 from, Vec3 to, bool isLocalPosition, OnComplete onComplete,
            OnState onState);  // false: refused

  // The same as routines, which end at once when the play is refused.
  Routine WaitForPlayComplete(Vec3 from, Vec3 to, OnState onState = {}) {
    return WaitForPlayComplete(0, from, to, false, std::move(onState));
  }
  Routine WaitForPlayComplete(Vec3 to, OnState onState = {}) {
    return WaitForPlayComplete(0, {}, to, false, std::move(onState));
  }
  Routine WaitForPlayComplete(int presetIndex, Vec3 to, OnState onState = {}) {
    return WaitForPlayComplete(presetIndex, {}, to, false, std::move(onState));
  }
  Routine WaitForPlayComplete(int presetIndex, Vec3 from, Vec3 to, OnState onState = {}) {
    return WaitForPlayComplete(presetIndex, from, to, false, std::move(onState));
  }
  Routine WaitForLocalPlayComplete(Vec3 from, Vec3 to, OnState onState = {}) {
    return WaitForPlayComplete(0, from, to, true, std::move(onState));
  }
  Routine WaitForLocalPlayComplete(Vec3 to, OnState onState = {}) {
    return WaitForPlayComplete(0, {}, to, true, std::move(onState));
  }
  Routine WaitForLocalPlayComplete(int presetIndex, Vec3 to, OnState onState = {}) {
    return WaitForPlayComplete(presetIndex, {}, to, true, std::move(onState));
  }
  Routine WaitForLocalPlayComplete(int presetIndex, Vec3 from, Vec3 to, OnState onState = {}) {
    return WaitForPlayComplete(presetIndex, from, to, true, std::move(onState));
  }
  // Without `from` it starts at the object's own position.
  Routine WaitForPlayComplete(int presetIndex, std::optional<Vec3> from, Vec3 to,
                              bool isLocalPosition, OnState onState);
  void Stop(bool ignoreEffectActivationReset = false);

  Preset* GetPreset(int index = 0);      // none past the last
  void AddPreset(const Preset& preset);  // a copy, unless the argument is one of `presets` itself
  void RemovePreset(const Preset& preset);  // that very one, or else the first that is equal

 protected:
  void OnCreated() override;
  void OnDisabled() override;

 private:
  Routine PlayRoutine(Vec3 from, Vec3 to, bool isLocalPosition, OnState onState);
  static void Reset(const Preset& preset);
  std::vector<Preset>::iterator FindSame(const Preset& preset);

  std::optional<Preset> currentPreset_;  // none: idle
  OnComplete onComplete_;
  RoutineHandle play_;
  int stopCount_ = 0;    // tells a play that a callback has stopped it
  bool isQuit_ = false;  // the application quits: no more callbacks
};
ENUM_NAMES(MovableEffect::State, StartEffect, Move, EndEffect)

}  // namespace slots
