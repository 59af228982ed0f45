/*
 * Shows circles on grid cells and short sparkles where symbols change, both taken from pools.
 * AddCircle takes a circle, hooks OnCircleDisappear to it, places it and lists it. Disappear later
 * plays the closing, and after closeDuration the event hands the circle back to its pool. Setup
 * assigns the pools, so it has to run before a circle or sparkle is asked for. Intro and
 * UpdateCircles share StartMagic, which keeps a single hide timer for the single magic effect.
 */
#include "slots/machines/1016/fairy_circles.h"

#include "engine/ui/description.h"
#include "engine/ui/particle_system.h"
#include "slots/framework/framework.h"

namespace slots::s1016 {

FIELDS(FairyCircle1016, ptc, animator, closeDuration)
FIELDS(FairyCircleEffector1016, reelGruop, introEffectDuration, magicEffect, magicEffectDuration,
       magicEffectSFX, circlePrefab, circlePoolRoot, enchatEffectPoolRoot, enchatEffectPrefab,
       unEnchatEffectPrefab, enchatEffectDuration, unEnchatEffectDuration)
METHODS(FairyCircleEffector1016, Intro)

// --- a circle

void FairyCircle1016::OnCreated() { ptc->Stop(); }

void FairyCircle1016::OnDisabled() {
  if (ptc) ptc->Stop();
  // Circles are reused, and AddCircle adds a handler each time it takes one out. A handler left
  // over here would return the same circle to the pool twice.
  OnDisappear.Clear();
}

void FairyCircle1016::Appear() {
  animator->Play(ANIM_SHOW);
  ptc->Play();
}

Routine FairyCircle1016::DisappearCoroutine() {
  animator->SetTrigger(ANIM_CLOSE_TRIGGER);
  co_await Seconds(closeDuration);
  DisappearComplete();
}

// --- all circles

void FairyCircleEffector1016::OnCreated() { magicEffect->object->SetActive(false); }

void FairyCircleEffector1016::Setup() {
  magicEffect->object->SetActive(false);
  addedCircleList.clear();
  circlePool_ = {circlePrefab, circlePoolRoot, 10};
  enchatEffectPool_ = {enchatEffectPrefab, enchatEffectPoolRoot, 15};
  unEnchatEffectPool_ = {unEnchatEffectPrefab, enchatEffectPoolRoot, 15};
}

Vec3 FairyCircleEffector1016::GetSymbolPos(int column, int row) const {
  return reelGruop->GetSymbolPos(column, row);
}

void FairyCircleEffector1016::AddCircles(const std::vector<SymbolPosition>& positions) {
  for (SymbolPosition position : positions) AddCircle(position);
}

void FairyCircleEffector1016::AddCircle(SymbolPosition position) {
  Ref<FairyCircle1016> circle = circlePool_.Get();
  circle->OnDisappear.Add(this, &FairyCircleEffector1016::OnCircleDisappear);
  circle->object->SetParent(object, true);
  circle->symbolPos = position;
  circle->object->SetPosition(GetSymbolPos(position.reelIndex, position.mainIndex));
  circle->Appear();
  addedCircleList.push_back(circle);
}

void FairyCircleEffector1016::RemoveAll() {
  // The list is emptied before the first circle starts to close, so AddCircles can fill it again
  // at once while the old circles are still fading.
  for (Ref<FairyCircle1016> circle : std::exchange(addedCircleList, {})) circle->Disappear();
}

// Takes the positions by value, because they are still needed after the wait.
Routine FairyCircleEffector1016::UpdateCircles(std::vector<SymbolPosition> positions) {
  // Only a cell with mainIndex 0 brings on the magic effect. The circles then change at 60% of its
  // duration: with 1 second, after 0.6 seconds, while the effect is still visible.
  if (std::ranges::count(positions, 0, &SymbolPosition::mainIndex) > 0) {
    StartMagic(TRIGGER_ADDCIRCLE, TRIGGER_INTRO, magicEffectDuration);
    co_await Seconds(magicEffectDuration * 0.6f);
  }
  RemoveAll();
  AddCircles(positions);
}

void FairyCircleEffector1016::Describe(Description& out) {
  if (addedCircleList.empty()) return;
  out.Line("Fairy circles:");
  // Reels are printed from 1, and rows run against mainIndex: with 3 rows, mainIndex 0 prints as
  // row 3 and mainIndex 2 as row 1.
  for (Ref<FairyCircle1016> circle : addedCircleList)
    out.Add(Format("(reel {0}, row {1})", circle->symbolPos.reelIndex + 1,
                   reelGruop->Row() - circle->symbolPos.mainIndex));
}

// --- effects

void FairyCircleEffector1016::Intro() {
  StartMagic(TRIGGER_INTRO, TRIGGER_ADDCIRCLE, introEffectDuration);
}

void FairyCircleEffector1016::StartMagic(std::string_view trigger, std::string_view otherTrigger,
                                         float duration) {
  // The timer of an earlier effect would otherwise hide this one before its own duration is over.
  magic_.Stop();
  Play(magicEffectSFX);
  // The other trigger may still be pending from an earlier call, and would start its animation as
  // well.
  magicEffect->ResetTrigger(otherTrigger);
  magicEffect->object->SetActive(true);
  magicEffect->SetTrigger(trigger);
  magic_ = After(duration, [this] { magicEffect->object->SetActive(false); });
}

void FairyCircleEffector1016::DisplayEnchantEffect(Vec3 position) {
  StartRoutine(ShowAndHide(&enchatEffectPool_, position, enchatEffectDuration));
}
void FairyCircleEffector1016::DisplayUnEnchantEffect(Vec3 position) {
  StartRoutine(ShowAndHide(&unEnchatEffectPool_, position, unEnchatEffectDuration));
}

// Each call holds its own sparkle until the wait ends, so several can overlap. The pool is a
// member of this effector, which must outlive the routine.
Routine FairyCircleEffector1016::ShowAndHide(GameObjectPool<SceneObject>* pool, Vec3 position,
                                             float duration) {
  Ref<SceneObject> sparkle = pool->Get();
  sparkle->SetPosition(position);
  co_await Seconds(duration);
  pool->Return(sparkle);
}

}  // namespace slots::s1016
