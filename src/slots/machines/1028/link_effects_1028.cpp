/*
 * Plays the effects of a link feature: symbols and trails that fly to a target, the popup before
 * it and the cover after it. A trail goes through Ready, Spread, Move and DisAppear, and draws
 * nothing behind it until Move. The popup holds its caller in Open until Close is called by the
 * button or the timer, while the outro runs by itself and switches itself off.
 */
#include "slots/machines/1028/link_effects_1028.h"

#include "engine/animation/animator.h"
#include "engine/animation/skeleton.h"
#include "engine/ui/button.h"
#include "engine/ui/particle_system.h"
#include "slots/machines/1028/coin_manager_1028.h"

namespace slots::s1028 {

FIELDS(LinkBnsFx1028, spine)
FIELDS(LinkCountFX1028)
FIELDS(LinkResultFX1028, trail, curve, trailColors)
FIELDS(LinkIntroPopup1028, linkIntroAutoStart, linkIntroButton, anim)
FIELDS(LinkOutro1028, linkOutroPtcs, particleStopTime, openDuration)

// --- flights

std::string_view LinkBnsFx1028::GetSpineAnimName(std::string_view symbolID) {
  return symbolID == BN1 ? "BN1" : symbolID == BN2 ? "BN2" : "BN3";
}

Tween LinkBnsFx1028::Move(std::string_view symbolID, Vec3 start, Vec3 dest, float duration,
                          const Curve& curve) {
  object->SetPosition(start);
  spine->SetAnimation(0, GetSpineAnimName(symbolID), false);
  return Tween::Move(object, dest, duration).SetEase(curve);
}

// Taken before ClearFX sets the time to zero; Move puts it back.
void LinkResultFX1028::OnCreated() { trailTime_ = trail->time; }

void LinkResultFX1028::Ready(Vec3 start) {
  ClearFX();
  object->SetPosition(start);
  // Starts at no size, so that Spread can let it grow.
  object->SetLocalScale({});
  object->SetAngles({});
  // Without a gradient to draw, the trail keeps the colours it has.
  if (const Gradient* colors = DrawOne(trailColors)) {
    trail->startColor = colors->Evaluate(0);
    trail->endColor = colors->Evaluate(1);
  }
}

Tween LinkResultFX1028::Spread(Vec3 localPosition, float duration, Ease ease) {
  Tween::Scale(object, 1.f, duration);
  return Tween::LocalMove(object, localPosition, duration).SetEase(ease);
}

Seconds LinkResultFX1028::Move(Vec3 dest, float duration, float curveMin, float curveMax) {
  trail->time = trailTime_;
  curve->duration = duration;
  curve->min = curveMin;
  curve->max = curveMax;
  curve->Move(dest);
  // Lets the caller await the flight.
  return Seconds(duration);
}

Tween LinkResultFX1028::DisAppear(float duration, Ease ease) {
  return Tween::Scale(object, 0.f, duration).SetEase(ease);
}

void LinkResultFX1028::ClearFX() { trail->time = 0; }

// --- the intro

void LinkIntroPopup1028::OnCreated() {
  linkIntroButton->onClick.Add(this, &LinkIntroPopup1028::Close);
}

Routine LinkIntroPopup1028::Open(bool autoFreeGameAndFeature, std::function<void()> onCloseStart) {
  isOpen_ = true;
  object->SetActive(true);
  // A trigger left over from the last closing would hide the popup at once.
  anim->ResetTrigger(ANIM_HIDE);
  onCloseStart_ = std::move(onCloseStart);
  if (autoFreeGameAndFeature) autoStart_ = AutoStart();
  co_await While([this] { return isOpen_; });
  co_await Seconds(0.2);
}

RoutineHandle LinkIntroPopup1028::AutoStart() {
  return After(linkIntroAutoStart, [this] {
    // Emptied first, so that Close does not stop the routine it is being called from.
    autoStart_ = {};
    Close();
  });
}

void LinkIntroPopup1028::Close() {
  // The button and the timer may both get here. Only the first call after Open counts, so the
  // callback runs once.
  if (!std::exchange(isOpen_, false)) return;
  autoStart_.Stop();
  anim->SetTrigger(ANIM_HIDE);
  if (onCloseStart_) onCloseStart_();
}

// --- the outro

void LinkOutro1028::Open() {
  object->SetActive(true);
  StartRoutine(Show());
}

Routine LinkOutro1028::Show() {
  for (Ref<ParticleSystem> particles : linkOutroPtcs) particles->Play();
  co_await Seconds(particleStopTime);
  for (Ref<ParticleSystem> particles : linkOutroPtcs) particles->Stop();
  // The duration counts from the opening: 2 less 1.5 leaves half a second for the last particles
  // to fade.
  if (openDuration > particleStopTime) co_await Seconds(openDuration - particleStopTime);
  object->SetActive(false);
}

}  // namespace slots::s1028
