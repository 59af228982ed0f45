/*
 * Shows the pot and the jackpot displays of the machine, with the numbers taken from elsewhere. A
 * wild's flight and the pot's answer to it run as one sequence, and that answer is chosen from the
 * flags in ExtraInfo1064, which must be up to date when the effect lands. The jackpot popup shows
 * the object of one grade and hands the counting of the coins to its base class.
 */
#include "slots/machines/1064/displays_1064.h"

#include "engine/text/format.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1064 {

// --- the pot

FIELDS(PotTrail1064, anim, commonPoolRoot, movableEffectRoot, effectRef, potTr, saveTime,
       upgradeTime, pickTime, resetTime)
METHODS(PotTrail1064, OnPotReset)

void PotTrail1064::Initialize(Ref<ExtraInfo1064> extras) {
  extraInfo = extras;
  trail_ = Coroutines(this);
  effectPool = EffectPool(effectRef, commonPoolRoot, 5);
  shownLevel_ = extraInfo->CurrentPotLevel;
  anim->SetInteger(ANIM_HASH_INIT, shownLevel_);
}

void PotTrail1064::OnPotTrail(Ref<Symbol> symbol) {
  // Clearing first drops the pot's pending reaction to an earlier flight; Sequence then holds the
  // new reaction back until its own flight is over.
  trail_.Clear();
  trail_.Add(TrailPotBonuses(symbol)).Add(OnPotTrailCollect()).Sequence();
}

Routine PotTrail1064::TrailPotBonuses(Ref<Symbol> symbol) {
  LogDebug("TrailPotBonuses - Start");
  co_await FlyUntilEndEffect(effectPool, movableEffectRoot, symbol->object->Position(),
                             potTr->Position());
}

Routine PotTrail1064::OnPotTrailCollect() {
  // The level is copied on landing and not at take-off, so the description doesn't run ahead of
  // the effect.
  shownLevel_ = extraInfo->CurrentPotLevel;
  // A won pot comes first, since its level may have risen in the same answer.
  if (extraInfo->IsPotFeature)
    co_await PlayFor(ANIM_HASH_PICK, pickTime);
  else if (extraInfo->IsPotUpgrade)
    co_await PlayFor(ANIM_HASH_UPGRADE, upgradeTime);
  else
    co_await PlayFor(ANIM_HASH_SAVE, saveTime);
  co_await NextFrame();
}

Routine PotTrail1064::OnPotReset() {
  // Resets the display alone: CurrentPotLevel in the extras stays as it is.
  shownLevel_ = 0;
  anim->SetInteger(ANIM_HASH_INIT, 0);
  co_await PlayFor(ANIM_HASH_RESET, resetTime);
}

Routine PotTrail1064::PlayFor(std::string_view trigger, float seconds) {
  anim->SetTrigger(trigger);
  co_await Seconds(seconds);
}

void PotTrail1064::Describe(Description& out) { out.Line(Format("Pot: level {0}", shownLevel_)); }

// --- jackpots

FIELDS(JackpotHUD1064, anim)
METHODS(JackpotHUD1064, OnAnimatorStateNormal, OnAnimatorStateFree, OnAnimatorStatePick)

void JackpotHUD1064::OnAnimatorStateNormal() { anim->SetTrigger("Idle"); }
void JackpotHUD1064::OnAnimatorStateFree() { anim->SetTrigger("Free"); }
void JackpotHUD1064::OnAnimatorStatePick() { anim->SetTrigger("Pick"); }

FIELDS(JackpotPopup1064, jackpotObjects, upgradeBoard)

void JackpotPopup1064::Open(int grade, int64_t coin, float duration, bool upgrade) {
  LogDebug("JackpotPopup Open : {0} - {1}", grade, coin);
  SetShown(upgradeBoard, upgrade);
  // The object of the last grade may still be on, so all go off before the new one is shown.
  AllJackpotOff();
  SetJackpotObject(grade, true);
  Begin(coin, duration);
}

void JackpotPopup1064::AllJackpotOff() { HideAll(jackpotObjects); }

void JackpotPopup1064::SetJackpotObject(int index, bool enable) {
  SetShown(ItemAt(jackpotObjects, index), enable);
}

}  // namespace slots::s1064
