/*
 * Moves the arrow along the super bonus gauge and keeps the display in step with the lock. Reset
 * clears the state, Setup restores it once from the extras, and NextStep then carries each advance
 * through Intro, Next or both. stepValue is the shared record of where the arrow stands. While
 * IsLock is set, Setup and NextStep do nothing; Unlock lifts the lock and calls Setup to catch up.
 */
#include "slots/machines/1053/views/super_bonus_hud_1053.h"

#include "engine/ui/description.h"
#include "slots/machines/1053/info_1053.h"

namespace slots::s1053 {

FIELDS(SuperBonusHUD1053, extraManager, animator, lockAnimator, lockObject, arrow, gauge, sfxLock,
       sfxUnlock, sfxSuperStepBoxOpen, sfxArrowArrive, introLightDuration, unlockAfterDuration,
       moveAfterDuration, moveSuperAfterDuration)
METHODS(SuperBonusHUD1053, Unactive, UnactiveLockObject)

void SuperBonusHUD1053::OnCreated() {
  if (!animator) animator = GetComponent<Animator>();
  Reset();
}

void SuperBonusHUD1053::Reset() {
  isSetup_ = false;
  stepValue = 0;
  // Parks the arrow at step 1, where Intro will show it, and hides it until then.
  arrow->SetupStep(*gauge->GetStep(1));
  arrow->object->SetActive(false);
  gauge->ResetGauge();
}

void SuperBonusHUD1053::Setup() {
  // The lock is tested first, so a call while locked does not use up the one setup, and the call
  // from Unlock can still do it.
  if (IsLock || std::exchange(isSetup_, true)) return;
  // GetLength counts step 0 too, so the last step is one less. With a length of 11, a stored step
  // of 12 becomes 10 and -1 becomes 0.
  stepValue = std::clamp(extraManager->extra.superBonusStep, 0, gauge->GetLength() - 1);
  arrow->object->SetActive(stepValue >= 1);
  if (stepValue < 1) return;
  Ref<Step1053> step = gauge->GetStep(stepValue);
  gauge->UpdateGauge(stepValue, true, true);
  arrow->SetupStep(*step);
  if (step->isMakeExpect) gauge->PlayExpectStep(stepValue);
}

// --- the arrow

Routine SuperBonusHUD1053::NextStep(int nextStep) {
  if (IsLock) co_return;
  // From 0 to step 3, Intro first puts the arrow on 1 and Next takes it on to 3. A nextStep of 1
  // plays Intro alone, even from step 5, and so starts a new climb.
  if (stepValue == 0 || nextStep == 1) co_await Intro();
  if (nextStep != 1) co_await Next(nextStep);
}

Routine SuperBonusHUD1053::Intro() {
  if (IsLock) co_return;
  stepValue = 1;
  arrow->Intro(*gauge->GetStep(1));
  co_await Seconds(introLightDuration);
  Play(sfxArrowArrive);
  gauge->UpdateGauge(stepValue, false, false);
  co_await Seconds(moveAfterDuration);
}

Routine SuperBonusHUD1053::Next(int nextStepValue) {
  Ref<Step1053> from = gauge->GetStep(stepValue), to = gauge->GetStep(nextStepValue);
  // On the last step there is nowhere to go. The test for an empty target must come before its
  // first use below.
  if (stepValue >= gauge->GetLength() - 1 || !to) co_return;
  // Taken from the step and not from the argument, because the super step is asked for as 0 yet
  // also stands at the end of the gauge.
  stepValue = to->GetStepValue();
  co_await arrow->Move(*from, *to);
  if (to->isMakeExpect) gauge->PlayExpectStep(stepValue);
  to->JumpReaction();
  Play(sfxArrowArrive);
  gauge->UpdateGauge(stepValue, false, false);
  bool isSuper = to->type == Step1053::StepType::Super;
  if (isSuper) Play(sfxSuperStepBoxOpen);
  // The super step has its own, separately set pause, in which its box opens.
  co_await Seconds(isSuper ? moveSuperAfterDuration : moveAfterDuration);
}

Routine SuperBonusHUD1053::Prev() {
  // Step 1 is the lowest the arrow can stand on, so it goes no further back.
  if (stepValue <= 1) co_return;
  co_await arrow->Move(*gauge->GetStep(stepValue), *gauge->GetStep(stepValue - 1));
  // Changes only after the move, so stepValue names the old step while the arrow travels. Next
  // does it the other way round.
  --stepValue;
  co_await Seconds(moveAfterDuration);
}

void SuperBonusHUD1053::DimmedMegaStep() {
  Ref<Step1053> step = gauge->GetStep(stepValue);
  if (!step || step->type != Step1053::StepType::Mega) return;
  arrow->Idle();
  step->Down(false);
}

Vec3 SuperBonusHUD1053::GetTrailTargetPosition(int step) const {
  // Without such a step the trail flies to the display itself.
  return gauge->GetStep(step) ? gauge->GetStep(step)->TrailPosition() : object->Position();
}

// --- the whole display

void SuperBonusHUD1053::Appear() {
  object->SetActive(true);
  SetShown(lockObject, IsLock);  // Lock does nothing for a display that is locked already
  SetTrigger(animator, "Appear");
}

void SuperBonusHUD1053::Disappear() {
  // Hides the lock picture but leaves IsLock alone, so Appear can bring the picture back.
  UnactiveLockObject();
  SetTrigger(animator, "Disappear");
}

void SuperBonusHUD1053::Lock() {
  if (std::exchange(IsLock, true)) return;
  SetShown(lockObject, true);
  Play(sfxLock);
  SetTrigger(animator, "Lock");
}

Routine SuperBonusHUD1053::Unlock() {
  // Clearing the flag comes first, as Setup refuses to work while it is set. An unlocked display
  // returns here without effects or delay.
  if (!std::exchange(IsLock, false)) co_return;
  SetTrigger(lockAnimator, "Disappear");
  SetTrigger(animator, "Unlock");
  Play(sfxUnlock);
  co_await Seconds(unlockAfterDuration);
  Setup();
}

void SuperBonusHUD1053::Describe(Description& out) {
  if (IsLock) return out.Line("Super bonus: locked at this bet");
  std::string words = Format("Super bonus: step {0} of {1}", stepValue, gauge->GetLength() - 1);
  // The search begins after the arrow's own step: from step 3 it starts at 4.
  if (Ref<Step1053> box = gauge->CanBeNextExpectStep(stepValue + 1))
    words += Format(", {0} free spins at step {1}", box->type, box->GetStepValue());
  out.Line(words);
}

}  // namespace slots::s1053
