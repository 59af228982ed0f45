#pragma once
// A wheel of the Vud Evori, with its pins and lights. A WheelPinSensor reports their contacts.
#include "engine/animation/ease.h"
#include "engine/content/audio.h"
#include "engine/ui/collider.h"
#include "engine/ui/describable.h"
#include "engine/ui/renderer.h"

namespace client::legacy {

// Flashes when the pointer, "pin1", comes by.
class BigWheelPinLED : public Component, public TriggerEnterHandler, public TriggerExitHandler {
  COMPONENT(BigWheelPinLED, Component)
 public:
  Ref<SpriteRenderer> sprite;
  bool CurrentPinLED = false;  // the pointer is at it

  void EndPinLED() { SetAlpha(0); }
  void StartPinLEDPingPong();
  void OnTriggerEnter(Ref<Collider> other) override;
  void OnTriggerExit(Ref<Collider> other) override;

 protected:
  void OnEnabled() override;

 private:
  void SetAlpha(float alpha);
};

// The pointer: it ticks once for each pin that passes.
class BigWheelPin : public Component, public TriggerEnterHandler {
  COMPONENT(BigWheelPin, Component)
 public:
  std::vector<Ref<SphereCollider>> pinCollider;
  float pinColliderStartSize = 0.2f, pinColliderEndSize = 0;  // over a spin
  Ease tweenType = Ease::InQuad;
  Ref<AudioClip> audioClipPin;
  std::vector<Ref<BigWheelPinLED>> pinLED;
  bool IsSoundActive = false;

  void PinUpdate(float duration);
  // These two are about the lights at the pointer.
  void EndPinLED();
  Routine StartPinLEDPingPong();
  void OnTriggerEnter(Ref<Collider> other) override;

 protected:
  void OnCreated() override;

 private:
  Ref<AudioSource> audioSourcePin;
  std::string currentPinName;
};

// Turns a wheel, towards lower angles, until a sector with the server's value is at the pointer.
class BigWheelRotateManager : public Component, public Describable {
  COMPONENT(BigWheelRotateManager, Component)
 public:
  Ref<SceneObject> bigWheel;
  Ref<BigWheelPin> pin;
  Ref<SceneObject> winPoint;  // marks the sector afterwards; may be none
  float dimensions = 11.25f;  // of a sector, in degrees
  int rotationCount = 2;
  Ease easeType = Ease::OutSine;
  float defaultRotationZ = -6;
  float rotationTime = 40;               // a speed: degrees a second
  std::vector<int64_t> wheelBonusPoint;  // by sector. 0 ends the game; negative: a jackpot

  // --- some spins run too far and turn back; the others miss the middle by a little
  bool backEventOnWheel = false;
  int backEventChance = 5;  // per cent
  float backRotationZ = 3, backRotationTime = 1, backRotationMakeUpPoint = 11.25f;
  float trickRotation = 0, minTrickRotation = 0, maxTrickRotation = -4;

  bool isWheelRunning = false;
  std::vector<float> wheelRotationPoint;  // the stop angle of each sector
  float rotationPoint = 0;
  float rotationSpeed = 0;           // a time: the seconds of the main turn
  float CompletedRotationPoint = 0;  // its degrees

  float WheelRotationZ() const;
  void SetWheelRotationZ(float degrees) { bigWheel->SetAngles({0, 0, degrees}); }

  void InitWheelRotationPoint() { wheelRotationPoint.assign(wheelBonusPoint.size(), 0); }
  void SetWheelRotationPoint();
  void SetJackpotWheelRotationPoint();

  void SetBigWheel(int64_t value, bool isJackpot);  // aims the next spin
  void FindRotationToPoint(int64_t value, bool isJackpot);
  void BackEventOnWheel();
  static float MakeUpRotationPoint(const SceneObject& wheel, std::string_view direction);
  Routine StartBigWheel();

  size_t SectorAtPointer() const;
  void Describe(Description& out) override;

 protected:
  void OnDisabled() override;

 private:
  Routine TurnBy(float degrees, float seconds, Ease ease);

  float tempBackRotationZ = 0, tempBackRotationTime = 0;
  float tempBackRotationMakeUpPoint = 0, tempTrickRotation = 0;
  bool isJackpotWheel_ = false;
};

}  // namespace client::legacy
