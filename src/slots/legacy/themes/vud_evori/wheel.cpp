/*
 * Spins a wheel until a sector with a given value rests at the pointer, and drives the pointer's
 * ticks and the lights around it. The stop angles are laid out first; SetBigWheel then picks a
 * stop and works out the turn, and StartBigWheel plays it. Trigger contacts run alongside and set
 * CurrentPinLED, which decides which lights blink at the end. A spin also changes the program's
 * fixed time step and puts it back afterwards.
 */
#include "slots/legacy/themes/vud_evori/wheel.h"

#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "slots/legacy/bonus/wheel/rotator.h"
#include "slots/legacy/themes/vud_evori/game.h"

namespace client::legacy {

FIELDS(BigWheelPinLED, sprite)
FIELDS(BigWheelPin, pinCollider, pinColliderStartSize, pinColliderEndSize, tweenType, audioClipPin,
       pinLED)
FIELDS(BigWheelRotateManager, bigWheel, pin, winPoint, dimensions, rotationCount, easeType,
       defaultRotationZ, rotationTime, wheelBonusPoint, backEventOnWheel, backEventChance,
       backRotationZ, backRotationTime, backRotationMakeUpPoint, trickRotation, minTrickRotation,
       maxTrickRotation)

namespace {
constexpr double kFlashTime = 0.5;
constexpr double kFineStep = 0.005, kUsualStep = 0.02;  // the fine one misses no contact

bool IsPointer(const Collider& collider) { return collider.object->name == "pin1"; }
}  // namespace

// --- lights and pins

void BigWheelPinLED::OnEnabled() {
  CurrentPinLED = false;
  SetAlpha(0);
}

void BigWheelPinLED::SetAlpha(float alpha) {
  // A fade still running would overwrite the colour set below, so it is ended first. This is also
  // what stops the endless ping-pong.
  Tween::KillOf(sprite);
  sprite->color = {1, 1, 1, alpha};
}

void BigWheelPinLED::StartPinLEDPingPong() {
  SetAlpha(1);
  Tween::Fade(sprite, 0, kFlashTime).SetLoops(-1, LoopKind::Yoyo);
}

void BigWheelPinLED::OnTriggerEnter(Ref<Collider> other) {
  if (!IsPointer(*other)) return;
  CurrentPinLED = true;
  SetAlpha(1);
  Tween::Fade(sprite, 0, kFlashTime);
}

void BigWheelPinLED::OnTriggerExit(Ref<Collider> other) {
  if (IsPointer(*other)) CurrentPinLED = false;
}

void BigWheelPin::OnCreated() {
  audioSourcePin = object->AddComponent<AudioSource>();
  audioSourcePin->clip = audioClipPin;
  if (pinCollider.empty()) zqDebug::LogError("pinCollider is null.");
}

void BigWheelPin::OnTriggerEnter(Ref<Collider> other) {
  // The name is remembered only while the sound is on, and a repeated contact with the same pin
  // stays silent. Neighbouring pins need different names to tick one by one.
  if (IsSoundActive && std::exchange(currentPinName, other->object->name) != other->object->name)
    audioSourcePin->PlayOneShot(audioClipPin);
}

void BigWheelPin::PinUpdate(float duration) {
  for (const Ref<SphereCollider>& collider : pinCollider) {
    collider->radius = pinColliderStartSize;
    Tween::To(collider, &SphereCollider::radius, pinColliderEndSize, duration).SetEase(tweenType);
  }
}

void BigWheelPin::EndPinLED() {
  for (const Ref<BigWheelPinLED>& light : pinLED)
    if (light->CurrentPinLED) light->EndPinLED();
}

Routine BigWheelPin::StartPinLEDPingPong() {
  // The flags are read a frame later, so contacts reported in the meantime still count.
  co_await NextFrame();
  for (const Ref<BigWheelPinLED>& light : pinLED)
    if (light->CurrentPinLED) light->StartPinLEDPingPong();
}

// --- aiming

float BigWheelRotateManager::WheelRotationZ() const { return WithinOneTurn(bigWheel->Angles().z); }

void BigWheelRotateManager::SetJackpotWheelRotationPoint() {
  isJackpotWheel_ = true;
  dimensions = 360.f / static_cast<float>(wheelRotationPoint.size());
  // Needs the list already sized by InitWheelRotationPoint. With 32 sectors the stops are 11.25,
  // 22.5 and so on up to 360.
  for (float sector = 0; float& angle : wheelRotationPoint) angle = ++sector * dimensions;
}

void BigWheelRotateManager::SetWheelRotationPoint() {
  SetJackpotWheelRotationPoint();
  // The call above marked this as a jackpot wheel. Here the same stops run backwards: of 32
  // sectors the first gets 360 and the last 11.25.
  isJackpotWheel_ = false;
  std::ranges::reverse(wheelRotationPoint);
}

float BigWheelRotateManager::MakeUpRotationPoint(const SceneObject& wheel,
                                                 std::string_view direction) {
  const float turn = direction == "left" ? 360.f : direction == "right" ? -360.f : 0;
  return WithinOneTurn(wheel.Angles().z) + turn;
}

// Gathers the stops of the sectors that hold the value and draws one at random. An ordinary wheel
// looks up -1 for a negative value. Without a match rotationPoint stays 0, and so does the spin
// time derived from it.
void BigWheelRotateManager::FindRotationToPoint(int64_t value, bool isJackpot) {
  const int64_t key = !isJackpot && value < 0 ? -1 : value;
  std::vector<float> randomPoint;
  for (size_t sector = 0; sector < wheelBonusPoint.size(); ++sector)
    if (wheelBonusPoint[sector] == key) randomPoint.push_back(wheelRotationPoint.at(sector));
  rotationPoint = 0;
  if (randomPoint.empty()) return zqDebug::LogError("List values \u200B\u200Bis empty.");
  rotationPoint = randomPoint[RandomInt(0, static_cast<int>(randomPoint.size()))] +
                  MakeUpRotationPoint(*bigWheel, "left");
}

// With the default settings a spin that turns back first ends 8.25 degrees past its stop (3 -
// 11.25), then returns 3. It rests 5.25 past the stop, still within half of an 11.25 degree
// sector.
void BigWheelRotateManager::BackEventOnWheel() {
  const bool turnsBack = RandomInt(0, 100) < backEventChance && backEventOnWheel;
  tempBackRotationZ = turnsBack ? backRotationZ : 0;
  tempBackRotationTime = turnsBack ? backRotationTime : 0;
  tempBackRotationMakeUpPoint = turnsBack ? -backRotationMakeUpPoint : 0;
  tempTrickRotation =
      turnsBack ? trickRotation : Lerp(minTrickRotation, maxTrickRotation, RandomFloat(0, 1));
}

void BigWheelRotateManager::SetBigWheel(int64_t value, bool isJackpot) {
  FindRotationToPoint(value, isJackpot);
  BackEventOnWheel();
  // rotationPoint contains the wheel's present angle, which cancels out when TurnBy adds this to
  // it; the wheel must therefore not move between aiming and spinning. At 100 degrees with a stop
  // of 45, rotationPoint is 505 and the turn -6 - 505 - 720 = -1231. It ends at -1131, which is
  // -51 after whole turns: the default -6 less the stop.
  CompletedRotationPoint = defaultRotationZ - rotationPoint -
                           360.f * static_cast<float>(rotationCount) + tempBackRotationZ +
                           tempBackRotationMakeUpPoint + tempTrickRotation;
  // The extra turns of rotationCount add no time: 505 degrees at 40 a second take about 12.6
  // seconds, however many turns there are.
  rotationSpeed = rotationPoint / rotationTime;
}

// --- a spin

Routine BigWheelRotateManager::TurnBy(float degrees, float seconds, Ease ease) {
  const float from = WheelRotationZ();
  co_await Tween::Value(this, from, from + degrees, seconds, [this](float angle) {
    SetWheelRotationZ(angle);
  }).SetEase(ease);
}

Routine BigWheelRotateManager::StartBigWheel() {
  // A second start during a spin ends here and leaves the running one alone.
  if (std::exchange(isWheelRunning, true)) co_return;
  pin->IsSoundActive = true;
  pin->EndPinLED();
  pin->PinUpdate(rotationSpeed);
  Clock::SetFixedDelta(kFineStep);
  co_await TurnBy(CompletedRotationPoint, rotationSpeed, easeType);
  StartRoutine(pin->StartPinLEDPingPong());
  pin->IsSoundActive = false;
  // Starts from where the main turn ended, and is zero degrees in zero seconds unless
  // BackEventOnWheel chose a turn back.
  co_await TurnBy(tempBackRotationZ, tempBackRotationTime, Ease::Linear);
  isWheelRunning = false;
  if (winPoint) {
    const float angle = WheelRotationZ() - defaultRotationZ;
    // Leaves the marker the part by which the wheel missed the stop: an angle of 313 with sectors
    // of 11.25 gives 313 - 28 * 11.25 = -2.
    winPoint->SetAngles({0, 0, angle - dimensions * (std::trunc(angle / dimensions) + 1)});
  }
  Clock::SetFixedDelta(kUsualStep);
}

// A machine that is left while its wheel turns must not keep the whole program on the fine step.
void BigWheelRotateManager::OnDisabled() {
  if (std::exchange(isWheelRunning, false) && App::IsRunning()) Clock::SetFixedDelta(kUsualStep);
}

size_t BigWheelRotateManager::SectorAtPointer() const {
  auto distance = [this](float stop) {
    // The remainder takes the shorter way round, so a difference of 359 degrees counts as 1.
    return std::abs(std::remainder(defaultRotationZ - stop - WheelRotationZ(), 360.f));
  };
  return std::ranges::min_element(wheelRotationPoint, {}, distance) - wheelRotationPoint.begin();
}

void BigWheelRotateManager::Describe(Description& out) {
  out.HideChildren();
  if (wheelRotationPoint.empty()) return;
  std::string line = isJackpotWheel_ ? "Jackpot wheel" : "Wheel";
  line = Say(line + (isWheelRunning ? " (turning)" : "")) + ":";
  const size_t top = SectorAtPointer();
  for (size_t sector = 0; sector < wheelBonusPoint.size(); ++sector) {
    const int64_t value = wheelBonusPoint[sector];
    // Only a jackpot wheel's values are looked up as grades; one without a grade is named by its
    // sign.
    const BigWheelGrade* grade = isJackpotWheel_ ? BigWheelGrade::Of(value) : nullptr;
    const std::string words = grade       ? std::string(grade->name)
                              : value > 0 ? Format("{0:N0}", value)
                              : value < 0 ? "Jackpot"
                                          : "Collect";
    line += Format(sector == top && !isWheelRunning ? " >{0}<" : " {0}", Say(words));
  }
  out.Line(line);
}

}  // namespace client::legacy
