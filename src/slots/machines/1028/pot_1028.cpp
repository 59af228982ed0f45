/*
 * Shows the pot's level and modes. Setup keeps the machine, whose PotLevel is read again when a
 * wild arrives, and a change of level drives both the level animator and the tweens for size and
 * height. The mode flags also hold back the twinkle in Collected.
 */
#include "slots/machines/1028/pot_1028.h"

#include "engine/animation/animator.h"
#include "engine/ui/description.h"
#include "engine/ui/particle_system.h"
#include "slots/machines/1028/slot_machine_1028.h"

namespace slots::s1028 {

FIELDS(Pot1028, animPot, animLevel, twinclePtc, twincleCooltime, picIntroParticle,
       coinAddedParticle, potPoint, rangeScale, rangeYpos, potTweenDuration, potTweenDelay,
       potTweenCurve)

void Pot1028::Setup(Ref<SlotMachine1028> machine) {
  slot_ = machine;
  LogDebug("Pot1028 setup");
  UpdatePotLevel(machine->PotLevel, 0, true);
}

void Pot1028::UpdatePotLevel() { UpdatePotLevel(slot_->PotLevel); }

void Pot1028::UpdatePotLevel(int level, float duration, bool onInit) {
  // Stores the new level and compares the old one in one step, so an unchanged level starts no
  // tween.
  if (std::exchange(currentLevel, level) == level) return;
  LogDebug("PotLevel: {0}", level);
  animLevel->SetInteger("PotLevel", level);
  // Level 3 of 6 gives 0.5, halfway through both ranges; levels above the top count as 1.
  float part = Clamp01(static_cast<float>(level) / kTopLevel);
  if (onInit) duration = 0;
  Tween::KillOf(object, true);
  for (Tween tween : {Tween::Scale(object, Lerp(rangeScale.min, rangeScale.max, part), duration),
                      Tween::MoveY(object, Lerp(rangeYpos.min, rangeYpos.max, part), duration)})
    tween.SetEase(potTweenCurve).SetDelay(onInit ? 0 : potTweenDelay);
}

void Pot1028::Collected() {
  // Wilds arriving close together share one twinkle, as the next has to wait for twincleCooltime.
  if (Clock::Game() - lastTwincleTime_ >= twincleCooltime && !IsPickMode && !IsLinkMode) {
    animPot->SetTrigger("Twincle");
    lastTwincleTime_ = Clock::Game();
    twinclePtc->Play();
    coinAddedParticle->Play();
  }
  // With a pot bonus due, the level stays as it is until PotBonus1028::ShowResult updates it.
  if (!slot_->HasPotBonusFeature()) UpdatePotLevel();
}

void Pot1028::PickMode(bool enable) {
  animPot->SetBool("Pick", IsPickMode = enable);
  picIntroParticle->Play();
}
void Pot1028::FreeMode(bool enable) { animPot->SetBool("Free", enable); }
void Pot1028::LinkMode(bool enable) {
  animPot->SetBool("Link", IsLinkMode = enable);
  enable ? HideLevel() : ShowLevel();
}
void Pot1028::HideLevel() { animLevel->SetBool("Hide", true); }
void Pot1028::ShowLevel() { animLevel->SetBool("Hide", false); }

void Pot1028::Describe(Description& out) {
  if (!animLevel->GetBool("Hide"))
    out.Line(Format("Pot: level {0} of {1}", currentLevel, kTopLevel));
}

}  // namespace slots::s1028
