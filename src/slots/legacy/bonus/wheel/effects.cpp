/*
 * Turns the contacts between a wheel and its pointer's pin into light and sound, and adjusts the
 * pins and the clock to a spin. WheelPinSensor compares spheres on the fixed step and raises enter
 * and exit on the wheel's colliders; there WheelPieceLED switches its light and asks the shared
 * sound manager for a tick. The manager's IsSoundEnable, set between the wheel's start and end
 * notices, gates both light and tick. The pin scaler and the time manager listen to the rotators
 * instead.
 */
#include "slots/legacy/bonus/wheel/effects.h"

#include "slots/legacy/bonus/wheel/rotator.h"
#include "slots/legacy/hub/common.h"

namespace client::legacy {

FIELDS(WheelPieceLED, manager, spriteRenderer, PiecePinColliderName)
FIELDS(WheelPieceLEDSoundManager, pieceSoundClips, pinSoundDelayTime, eventManager)
FIELDS(WheelPinSensor, wheel)
FIELDS(WheelPinScaleUpdateManager, wheelRotator, pinCollider, pinArrow, usePinArrowPunchOneShot,
       oneShotTime, startScale, endScale, startPositionY, endPositionY, scaleTweenType,
       positionTweenType, pinPositionX, pinPositionZ)
FIELDS(WheelTimeManager)

// --- LEDs

bool WheelPieceLED::Follows(const Collider& other) const {
  // Once the sound is disabled, exits are ignored too, so an LED that is lit when the wheel ends
  // stays lit.
  return manager->IsSoundEnable && other.object->name == PiecePinColliderName;
}

void WheelPieceLED::OnTriggerEnter(Ref<Collider> other) {
  if (!Follows(*other)) return;
  spriteRenderer->SetEnabled(true);
  manager->PlayOneShot(object);
}

void WheelPieceLED::OnTriggerExit(Ref<Collider> other) {
  if (Follows(*other)) spriteRenderer->SetEnabled(false);
}

Routine WheelPieceLED::OnEventAward() {
  Ref<SpriteRenderer> light = spriteRenderer;
  // The tween loops without end, so KillOf below is what stops it. One frame, 2.8 and 0.2 seconds
  // make up the three seconds.
  Tween::Value(light, 0.f, 1.f, 0.2, [light](float alpha) {
    light->color = {1, 1, 1, alpha};
  }).SetLoops(-1, LoopKind::Yoyo);
  co_await NextFrame();
  co_await Seconds(2.8);
  Tween::KillOf(light);
  light->color = {};
  co_await Seconds(0.2);
  zqDebug::Log("OnEventAward");
}

void WheelPieceLEDSoundManager::OnEnabled() {
  ClassicWheelNotices& wheel = ClassicWheelNotices::Current();
  wheel.OnWheelStart.AddUntilDisabled(this, &WheelPieceLEDSoundManager::OnSoundStart);
  wheel.OnWheelEnd.AddUntilDisabled(this, &WheelPieceLEDSoundManager::OnSoundEnd);
}

Ref<WheelLEDListener> WheelPieceLEDSoundManager::Listener() const {
  return eventManager ? eventManager->GetComponent<WheelLEDListener>() : nullptr;
}

void WheelPieceLEDSoundManager::OnSoundStart() {
  isFirstPin = pieceSound = false;
  IsSoundEnable = true;
  pieceLEDCount = 0;
  // A countdown left from an earlier spin would otherwise let the ticks begin too soon in this
  // one.
  countDown_.Stop();
  countDown_ = StartRoutine(CountDown(pinSoundDelayTime));
}

Routine WheelPieceLEDSoundManager::CountDown(float soundUpTime) {
  const double end = Clock::Game() + soundUpTime;
  // The end of the spin also ends the wait, so the lights are told even if the wheel stops before
  // the delay is over. PlayOneShot still stays silent then, as it tests IsSoundEnable itself.
  co_await While([this, end] { return IsSoundEnable && Clock::Game() < end; });
  pieceSound = true;
  if (Ref<WheelLEDListener> lights = Listener()) lights->OnStartWheelLED2();
}

void WheelPieceLEDSoundManager::PlayOneShot(Ref<SceneObject> led) {
  if (!IsSoundEnable || !pieceSound || led == currentLed_) return;
  // The first contact after the delay just sets the flag and is not remembered as currentLed_. The
  // next LED gives the first tick. Touching the same LED twice in a row ticks once.
  if (!std::exchange(isFirstPin, true)) return;
  currentLed_ = led;
  if (!pieceSoundClips.empty())
    audioSource->PlayOneShot(pieceSoundClips[pieceLEDCount++ % pieceSoundClips.size()]->clip);
}

void WheelPieceLEDSoundManager::SetWheelPieceLED() {
  if (Ref<WheelLEDListener> lights = Listener(); lights && currentLed_)
    lights->ledRotate = WithinOneTurn(currentLed_->Parent()->Angles().z);
}

Routine WheelPieceLEDSoundManager::PlayOneShotAward() {
  if (currentLed_) co_await currentLed_->GetComponent<WheelPieceLED>()->OnEventAward();
}

// --- pins

void WheelPinSensor::OnStarted() {
  // Inactive spheres are included. The list is made once, so spheres added to the wheel later are
  // not noticed.
  for (const Ref<SphereCollider>& led : wheel->GetComponentsInChildren<SphereCollider>(true))
    leds_.emplace_back(led, false);
}

void WheelPinSensor::OnFixedFrame() {
  const Ref<SphereCollider> pin = GetComponent<SphereCollider>();
  for (auto& [led, isTouched] : leds_) {
    const Vec3 apart = led->object->ToWorld(led->center) - object->ToWorld(pin->center);
    // Radii are scaled by x alone, which assumes an even scale. Radius 10 at scale 0.5 and radius
    // 20 at scale 1 touch when their centres are less than 25 apart.
    const float reach =
        led->radius * led->object->LossyScale().x + pin->radius * object->LossyScale().x;
    const bool touches = apart.Length() < reach;
    // Only a change raises an event, so a contact that lasts for many steps gives one enter and
    // one exit.
    if (std::exchange(isTouched, touches) == touches) continue;
    touches ? led->RaiseEnter(pin) : led->RaiseExit(pin);
  }
}

void WheelPinScaleUpdateManager::OnCreated() {
  if (!wheelRotator) zqDebug::LogError("WheelRotator is null.");
  if (pinCollider.empty()) zqDebug::LogError("PinCollider is null.");
}

void WheelPinScaleUpdateManager::OnEnabled() {
  // Without a rotator nothing is subscribed, as PinUpdate reads its rotationTime.
  if (wheelRotator) wheelRotator->StartAction.AddUntilDisabled(this, [this] { PinUpdate(); });
}

void WheelPinScaleUpdateManager::PinUpdate() {
  PinArrowPunchOneShot();
  for (size_t i = 0; i < pinCollider.size(); ++i) PinUpdate(i);
}

void WheelPinScaleUpdateManager::PinUpdate(size_t index) {
  const Ref<SphereCollider> pin = pinCollider.at(index);
  const float time = wheelRotator->rotationTime;
  // Each spin starts again from the full size and the low position, whatever the last one left.
  // With the defaults, the radius goes from 45 to 7 and y from 170 to 200 in the time that the
  // wheel turns.
  pin->radius = startScale;
  pin->object->SetLocalPosition({pinPositionX, startPositionY, pinPositionZ});
  Tween::To(pin, &SphereCollider::radius, endScale, time).SetEase(scaleTweenType);
  Tween::LocalMoveY(pin->object, endPositionY, time).SetEase(positionTweenType);
}

void WheelPinScaleUpdateManager::PinArrowPunchOneShot() {
  if (!usePinArrowPunchOneShot) return;
  Tween::Value(pinArrow, 0.f, 50.f, oneShotTime,
               [arrow = pinArrow](float angle) { arrow->SetAngles({0, 0, angle}); });
}

// --- the fixed step

void WheelTimeManager::OnEnabled() {
  BaseWheelRotator::Any().StartAction.AddUntilDisabled(this, &WheelTimeManager::StartWheel);
  BaseWheelRotator::Any().EndAction.AddUntilDisabled(this, &WheelTimeManager::EndWheel);
}

// A machine that is left while its wheel turns must not keep the whole program on the fine step.
void WheelTimeManager::OnDisabled() {
  // While the program shuts down, the clock is left alone.
  if (App::IsRunning()) EndWheel();
}

}  // namespace client::legacy
