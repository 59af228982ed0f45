/*
 * Shows the progress towards the super bonus and, during it, the clover gauge and the multiplier.
 * The server's values come from the extra data manager, while the HUD keeps its own copies of what
 * is on screen, so that animations can catch up with them. Flags for the lock, the visibility and
 * the hit effect make repeated calls harmless, because a trigger fires only when the state really
 * changes. The machine calls in from its entry, free spin, link and result states.
 */
#include "slots/machines/1054/super_bonus_1054.h"

#include "engine/ui/description.h"
#include "slots/machines/1054/extra_data_1054.h"
#include "slots/machines/1054/slot_machine_1054.h"
#include "slots/machines/common/common.h"

namespace slots::s1054 {

FIELDS(SuperBonusHUD1054, slotMachine, animator, scatterGaugeArray, superGaugeArray,
       superBonusUpgradeDelayTime, sfxUpgradeHeart, sfxLockHeart, sfxUnlockHeart, sfxGoldCloverHit,
       sfxLevelUpSweep, sfxMultipleSweep, sfxMultipleHUDUI)
METHODS(SuperBonusHUD1054, PlayUnlockSuperbonus)

void SuperBonusHUD1054::OnSlotMachineAwake() { extraDataManager = slotMachine->extraDataManager; }

// These four read the manager that OnSlotMachineAwake sets, so they must not be called before it.
int SuperBonusHUD1054::ScatterGauge() const { return extraDataManager->FreespinEntryCount; }
int SuperBonusHUD1054::ExtraMultiple() const { return extraDataManager->SuperFreespinMultiple; }
int SuperBonusHUD1054::SuperGauge() const { return extraDataManager->SuperBonusGauge; }
int SuperBonusHUD1054::SuperMaxGauge() const { return extraDataManager->SuperBonusTotalGauge; }

void SuperBonusHUD1054::SetupSuperBonus() {
  // Copies the server's values without any animation. Afterwards IsSuperBonusUpgrade is false
  // until the server's multiplier rises.
  CurrentSuperGauge = SuperGauge();
  CurrentMultiple = ExtraMultiple();
}

void SuperBonusHUD1054::Appear() {
  // Fires only on a change from hidden to shown. The HUD starts as shown, so a first call does
  // nothing.
  if (!std::exchange(isAppear, true)) animator->SetTrigger(ANIM_TRIGGER_APPEAR);
}
void SuperBonusHUD1054::Disappear() {
  if (std::exchange(isAppear, false)) animator->SetTrigger(ANIM_TRIGGER_DISAPPEAR);
}

// --- the gauges

void SuperBonusHUD1054::UpdateScatterGauge(bool isEffect) {
  // At zero the animation is skipped too, not just the pieces.
  if (ScatterGauge() < 1) return;
  // With a count of 3, pieces 0, 1 and 2 are shown and the others stay as they are. A lower count
  // therefore needs ResetScatterGauge first.
  for (int i = 0; i < ScatterGauge(); ++i) SetShown(ItemAt(scatterGaugeArray, i), true);
  if (isEffect) animator->SetTrigger(ANIM_TRIGGER_GET_SCATTER);
}

void SuperBonusHUD1054::ResetScatterGauge() { HideAll(scatterGaugeArray); }

void SuperBonusHUD1054::UpdateSuperGauge(int gaugeValue, bool isEffect) {
  CurrentSuperGauge = gaugeValue == -1 ? SuperGauge() : gaugeValue;
  // Sets each piece on or off, so the gauge can also fall. With a value of 2, the first two pieces
  // show and the rest are hidden.
  for (int i = 0; Ref<SceneObject> piece : superGaugeArray)
    SetShown(piece, i++ < CurrentSuperGauge);
  if (CurrentSuperGauge > 0 && isEffect) animator->SetTrigger(ANIM_TRIGGER_GET_GOLDCLOVER);
}

static Vec3 PositionOfPiece(const std::vector<Ref<SceneObject>>& pieces, int64_t number) {
  // Pieces are numbered from 1, so number 3 is index 2. If there is no such piece, the result is a
  // default Vec3 and not a place on the HUD.
  Ref<SceneObject> piece = ItemAt(pieces, number - 1);
  return piece ? piece->Position() : Vec3();
}
Vec3 SuperBonusHUD1054::GetScatterGaugePosition() const {
  return PositionOfPiece(scatterGaugeArray, ScatterGauge());
}
Vec3 SuperBonusHUD1054::GetSuperGaugePosition(int gauge) const {
  return PositionOfPiece(superGaugeArray, gauge);
}

void SuperBonusHUD1054::HitGoldClover() {
  Play(sfxGoldCloverHit);
  animator->SetTrigger(ANIM_TRIGGER_GET_GOLDCLOVER);
}

Routine SuperBonusHUD1054::UpgradeSuperBonus(int multiple, bool isSkip) {
  Play(sfxLevelUpSweep);
  CurrentMultiple = multiple;
  // Set before the trigger, so that the animation it starts finds the new multiplier.
  animator->SetInteger(ANIM_INTEGER_UPGRADE, multiple);
  animator->SetTrigger(isSkip ? ANIM_TRIGGER_SKIP_UPGRADE : ANIM_TRIGGER_UPGRADE);
  // The wait is the same for both triggers; skipping changes only the animation.
  co_await Seconds(superBonusUpgradeDelayTime);
}

Routine SuperBonusHUD1054::SetupSuperGauge(bool isSkip) {
  // The gauge changes without its effect, so that only the upgrade animation plays.
  UpdateSuperGauge(SuperGauge(), false);
  co_await UpgradeSuperBonus(ExtraMultiple(), isSkip);
}

// --- the heart

Routine SuperBonusHUD1054::UnlockHeart() {
  // The 0.7 seconds are spent only when the heart really opens.
  if (!std::exchange(isLock, false)) co_return;
  animator->SetTrigger(ANIM_TRIGGER_UNLOCK);
  Play(sfxUnlockHeart);
  co_await Seconds(0.7);
}

void SuperBonusHUD1054::LockHeart() {
  // The super gauge is emptied only on the change from open to locked.
  if (std::exchange(isLock, true)) return;
  ResetSuperGauge();
  animator->SetTrigger(ANIM_TRIGGER_LOCK);
  Play(sfxLockHeart);
}

void SuperBonusHUD1054::PlayUnlockSuperbonus() { Play(sfxMultipleHUDUI); }

void SuperBonusHUD1054::PlayLinkMultiple() {
  Play(sfxMultipleSweep);
  animator->SetTrigger(ANIM_TRIGGER_MULTIPLE);
}

void SuperBonusHUD1054::SuperHit() {
  // A multiplier of 1 does not change the win, so there is nothing to stress.
  if (CurrentMultiple <= 1) return;
  isSuperHit = true;
  animator->SetTrigger(ANIM_TRIGGER_SUPERHIT);
}
void SuperBonusHUD1054::SuperHitEnd() {
  // Ends only an effect that SuperHit has started, so the machine can call this after every
  // result.
  if (std::exchange(isSuperHit, false)) animator->SetTrigger(ANIM_TRIGGER_SUPERHIT_END);
}

void SuperBonusHUD1054::Describe(Description& out) {
  out.HideChildren();
  // An open heart gives the multiplier and clovers, a locked one the free games so far, and a
  // locked and hidden one no line. The numbers are those on screen: three active pieces of six
  // read as 3 of 6.
  if (!isLock)
    out.Line(Format("Multiplier x{0}, gold clovers: {1} of {2}", CurrentMultiple, CurrentSuperGauge,
                    superGaugeArray.size()));
  else if (isAppear)
    out.Line(Format("Free games to the super bonus: {0} of {1}",
                    std::ranges::count_if(scatterGaugeArray,
                                          [](const auto& piece) { return piece->IsActiveSelf(); }),
                    scatterGaugeArray.size()));
}

FIELDS(SuperBonusFeature1054, slotMachine, superBonusHUD)

void SuperBonusFeature1054::OnSlotMachineAwake() {
  extraDataManager = slotMachine->extraDataManager;
}

}  // namespace slots::s1054
