#pragma once
// What lights up and ticks around a turning wheel.
#include "engine/animation/ease.h"
#include "engine/content/audio.h"
#include "engine/ui/collider.h"
#include "engine/ui/renderer.h"

namespace client::legacy {

class BaseWheelRotator;
class WheelPieceLEDSoundManager;

// The wheel of a classic bonus game, as opposed to one of the main game, begins and ends a spin.
struct ClassicWheelNotices {
  static ClassicWheelNotices& Current() { return RunState<ClassicWheelNotices>(); }
  Event<> OnWheelStart, OnWheelEnd;
};

// What the LEDs ask of the lights of a classic bonus game.
struct WheelLEDListener {
  float ledRotate = 0;  // the angle of the winning piece
  virtual void OnStartWheelLED2() = 0;
};

// Lights while the pointer's pin is inside its collider.
class WheelPieceLED : public Component, public TriggerEnterHandler, public TriggerExitHandler {
  COMPONENT(WheelPieceLED, Component)
 public:
  Ref<WheelPieceLEDSoundManager> manager;
  Ref<SpriteRenderer> spriteRenderer;
  std::string PiecePinColliderName = "PiecePinCollider";

  void OnTriggerEnter(Ref<Collider> other) override;
  void OnTriggerExit(Ref<Collider> other) override;
  Routine OnEventAward();  // blinks for three seconds

 private:
  bool Follows(const Collider& other) const;
};

// Lets the LEDs tick once the wheel has turned for a while.
class WheelPieceLEDSoundManager : public Component {
  COMPONENT(WheelPieceLEDSoundManager, Component)
 public:
  std::vector<Ref<AudioSource>> pieceSoundClips;  // whose clips tick in turn
  float pinSoundDelayTime = 8;
  Ref<SceneObject> eventManager;  // has a WheelLEDListener; may be none
  bool IsSoundEnable = false;

  void OnSoundStart();
  void OnSoundEnd() { IsSoundEnable = false; }
  void PlayOneShot(Ref<SceneObject> led);
  // These two are about the LED that ticked last.
  void SetWheelPieceLED();
  Routine PlayOneShotAward();

 protected:
  void OnCreated() override { audioSource = object->AddComponent<AudioSource>(); }
  void OnEnabled() override;

 private:
  Routine CountDown(float soundUpTime);
  Ref<WheelLEDListener> Listener() const;

  Ref<AudioSource> audioSource;
  Ref<SceneObject> currentLed_;
  RoutineHandle countDown_;
  size_t pieceLEDCount = 0;
  bool pieceSound = false;  // the delay is over
  bool isFirstPin = false;  // the LED that stays silent after the delay has been passed
};

// The engine has no physics, so this tells when the sphere beside it meets and leaves a wheel's.
class WheelPinSensor : public Component {
  COMPONENT(WheelPinSensor, Component)
 public:
  Ref<SceneObject> wheel;  // above the spheres of its LEDs and pins

 protected:
  void OnStarted() override;
  void OnFixedFrame() override;

 private:
  std::vector<std::pair<Ref<SphereCollider>, bool>> leds_;  // each, and whether it is touched
};

// Shrinks and lifts the pins during each spin of its wheel.
class WheelPinScaleUpdateManager : public Component {
  COMPONENT(WheelPinScaleUpdateManager, Component)
 public:
  Ref<BaseWheelRotator> wheelRotator;
  std::vector<Ref<SphereCollider>> pinCollider;
  Ref<SceneObject> pinArrow;
  bool usePinArrowPunchOneShot = false;
  float oneShotTime = 0;
  float startScale = 45, endScale = 7;
  float startPositionY = 170, endPositionY = 200;
  Ease scaleTweenType = Ease::Unset, positionTweenType = Ease::Unset;
  float pinPositionX = 0, pinPositionZ = 0;

  void PinUpdate();
  void PinUpdate(size_t index);
  void PinArrowPunchOneShot();

 protected:
  void OnCreated() override;
  void OnEnabled() override;
};

// Makes the fixed step finer while any wheel turns, so that no contact is missed.
class WheelTimeManager : public Component {
  COMPONENT(WheelTimeManager, Component)
 public:
  void StartWheel() { Clock::SetFixedDelta(0.005); }
  void EndWheel() { Clock::SetFixedDelta(0.02); }

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace client::legacy
