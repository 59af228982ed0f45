/*
 * Ties the gauge to the course of the free games. ReadGauge takes the clear count and the step
 * from the spin's extras, and the state routines hand them to megaBonus: the step when free spins
 * are introduced, the stage once they have ended. SlotUI1045 separately keeps the lock animation
 * in line with the bet.
 */
#include "slots/machines/1045/slot_machine_1045.h"

#include "slots/machines/common/common.h"

namespace slots::s1045 {

FIELDS(VerticalReel1045)
FIELDS(PotAnimationCtrl1045)
FIELDS(SlotUI1045, epicgaugelockAnimator)
FIELDS(SlotMachine1045, megaBonus)

void SlotUI1045::OnSlotMachineStart() {
  Base::OnSlotMachineStart();
  InitLock();
}

void SlotUI1045::InitLock() {
  if (IsLock()) epicgaugelockAnimator->SetTrigger(BET_LOCK);
}

void SlotUI1045::OnBetIndexChanged(bool isUp) {
  // Raising the bet while still locked, or lowering it while still unlocked, leaves nothing to
  // animate.
  if (isUp == IsLock()) return;
  LogDebug(isUp ? "Unlock" : "Lock");
  // A trigger stays set until a transition consumes it, so a leftover opposite one could undo the
  // new state later.
  epicgaugelockAnimator->ResetTrigger(isUp ? BET_LOCK : BET_UNLOCK);
  epicgaugelockAnimator->SetTrigger(isUp ? BET_UNLOCK : BET_LOCK);
  Play(unlockSound);
}

Routine SlotMachine1045::EnterState() {
  auto [clearCount, step] =
      Info->IsValidExtra(EXTRA_INDEX_EPIC_CLEAR_COUNT) ? ReadGauge() : std::pair(0, 0);
  megaBonus->OnEnter(clearCount, step);
  // Has to follow OnEnter, because the background is chosen from the gauge's current step.
  SetPotStepBG();
  return Base::EnterState();
}

Routine SlotMachine1045::SpinStartState() {
  if (IsFree()) {
    flexibleAnimator->SetBool(FREE_MULTI_TRIGGER, false);
    slotUI->OffFreeMultiple();
  }
  return Base::SpinStartState();
}

Routine SlotMachine1045::IntroduceFreeSpins() {
  auto [clearCount, step] = ReadGauge();
  co_await megaBonus->UpdateStep(clearCount, step);
  Play(ItemAt(freeIntro_title_Sound, slotUI->GetTitleIndex(Info->FreespinTotalCount)));
  co_await Seconds(titleIntroDelayTime);
}

Routine SlotMachine1045::FreespinEndState() {
  ShowFreeResult();
  co_await WaitForSeconds(freeToResultTime);
  co_await Base::FreespinEndState();
  LeaveFreeResult();
  SetPotStepBG();
  co_await Until([this] { return machineTopObject->IsActive(); });
  // This still shows the old stage, since megaBonus takes over the new values only in UpgradeStep
  // below.
  megaBonus->RestoreStep();
  Play(freeEndFireEffectSound);
  co_await PlayResetCoins();
  slotUI->GetComponent<SlotUI1045>()->RestoreLockFreespinEnd();
  auto [clearCount, step] = ReadGauge();
  co_await megaBonus->UpgradeStep(clearCount, step);
  slotUI->OffFreeResult();
}

void SlotMachine1045::SetPotStepBG() { ShowOnly(potStepBG, megaBonus->GetNexStep()); }

std::pair<int, int> SlotMachine1045::ReadGauge() const {
  Extras extras = SpinExtras(*Info);
  // Index 4 is the higher of the two, so asking for five entries covers both reads.
  extras.Require(EXTRA_INDEX_EPIC_CLEAR_COUNT + 1);
  return {extras.Int(EXTRA_INDEX_EPIC_CLEAR_COUNT, megaBonus->currentEpicStep),
          extras.Int(EXTRA_INDEX_EPIC_STEP, megaBonus->currentStepIndex)};
}

}  // namespace slots::s1045
