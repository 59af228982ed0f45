/*
 * Drives the super bonus gauge with its bet lock, and the two-ring bonus wheel. On the gauge side
 * OnSlotMachineStart has to run first, because it finds the slot machine from which IsLock reads
 * the bet; after that a bet change refreshes the lock and SetGauge moves the bar. On the wheel
 * side OnPlay waits for a click or the automatic timer, lets both rings turn in routines of their
 * own and polls their isSpinning flags. Once both have come to rest it runs the closing triggers
 * and hides the object.
 */
#include "slots/machines/1052/super_bonus_1052.h"

#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "slots/framework/machine/wheel.h"
#include "slots/machines/1052/extra_info_1052.h"
#include "slots/machines/1052/slot_machine_1052.h"
#include "slots/machines/common/common.h"

namespace slots::s1052 {

// --- the gauge

FIELDS(SuperBonusHUD1052, bonusIcon, anim, superIconAnim, superWedges, tooltipWedges, tooltipCounts,
       gaugeBar, gaugeBarDuration, gaugeBarAnimCurve, wheelIconObject, tooltip1, tooltip2,
       lockViewAnim, wheelAnimTime, reelAnimTime, superAnimTime, onGaugeSound, offGaugeSound,
       tooltip1_vantry, tooltip2_vantry, tooltipWedges_vantry, tooltipCounts_vantry)
METHODS(SuperBonusHUD1052, OnClickedBtn)

void SuperBonusHUD1052::OnSlotMachineStart() {
  slotMachine = object->GetComponentInParent<SlotMachine1052>(true);
  slotMachine->OnTotalBetChange.Add(this, &SuperBonusHUD1052::OnTotalBetChangeListener);
  for (Ref<SceneObject> tooltip : {tooltip1, tooltip2, tooltip1_vantry, tooltip2_vantry})
    SetShown(tooltip, false);
  // Hidden first, so that at an unlocked bet UpdateLockView finds nothing to open and plays no
  // unlock sound on entry.
  lockViewAnim->object->SetActive(false);
  UpdateLockView();
  OnToolTip();
}

bool SuperBonusHUD1052::IsLock() const {
  const SlotMachineInfo& info = *slotMachine->Info;
  // The limit itself is still locked: grade 2 is locked, grade 3 is open.
  return info.GetBenefitGrade(info.TotalBetIndex) <= LOCK_BENEFIT_INDEX;
}

void SuperBonusHUD1052::UpdateLockView() {
  if (IsLock()) {
    Play(offGaugeSound);
    Reactivate(lockViewAnim->object);  // it may be in the middle of opening
  } else if (lockViewAnim->object->IsActiveSelf()) {
    OnToolTip();
    Play(onGaugeSound);
    lockViewAnim->SetTrigger(TRIGGER_UNLOCK);
  }
}

void SuperBonusHUD1052::OnClickedBtn() {
  const SlotMachineInfo& info = *slotMachine->Info;
  // The count check keeps index 2 within the ranges: with three ranges a bet is requested, with
  // two the click only toggles the tooltip.
  if (IsLock() && LOCK_BENEFIT_INDEX < info.GetBenefitRangeCount())
    slotMachine->OnTotalBetRequestMap(info.GetBenefitIndex(LOCK_BENEFIT_INDEX));
  tooltip1->SetActive(!tooltip1->IsActiveSelf());
}

Vec3 SuperBonusHUD1052::GetSuperIconPosition() const { return superIconAnim->object->Position(); }

void SuperBonusHUD1052::SetGauge(int current, int superFree, std::function<void()> onComplete) {
  SetGauge(current, superFree, false, std::move(onComplete));
}

void SuperBonusHUD1052::SetGauge(int current, int superFree, bool immediately,
                                 std::function<void()> onComplete) {
  // Without a positive goal the bar and the stored goal stay as they were, nothing is divided by
  // zero, and the callback still runs at once.
  if (superFree > 0) {
    goalSuperFree = superFree;
    anim->SetTrigger(TRIGGER_GET);
    // An older slide must end here, or it would go on writing to the bar against the new value.
    gaugeMove_.Kill();
    // Both sides are cast because integer division would drop the fraction: 30 of 120 gives 0.25,
    // not 0.
    float part = static_cast<float>(current) / static_cast<float>(superFree);
    if (!immediately) {
      gaugeMove_ = Tween::Slide(gaugeBar, part, gaugeBarDuration).SetEase(gaugeBarAnimCurve);
      // The slide now owns the callback; the return below keeps it from being called a second time
      // at the end.
      if (onComplete) gaugeMove_.OnComplete(std::move(onComplete));
      return;
    }
    gaugeBar->SetValue(part);
  }
  if (onComplete) onComplete();
}

Routine SuperBonusHUD1052::WaitForSetGauge(int current, int superFree) {
  SetGauge(current, superFree);
  if (superFree > 0) co_await gaugeMove_;
}

Routine SuperBonusHUD1052::PlayFor(std::string_view trigger, float seconds) {
  anim->SetTrigger(trigger);
  co_await Seconds(seconds);
}

void SuperBonusHUD1052::SuperIconUpdate(int wedgeIndex, int countIndex) {
  // For -1 only the animator is switched back on, and the wedges and counts keep their last state.
  superIconAnim->SetEnabled(wedgeIndex == -1);
  if (wedgeIndex == -1) return;
  ShowOnly(superWedges, wedgeIndex);
  ShowOnly(tooltipWedges, wedgeIndex);
  ShowOnly(tooltipWedges_vantry, wedgeIndex);
  ShowOnly(tooltipCounts, countIndex);
  ShowOnly(tooltipCounts_vantry, countIndex);
  if (Ref<SceneObject> wedge = ItemAt(superWedges, wedgeIndex))
    if (Ref<Image> image = wedge->GetComponent<Image>()) image->color.a = 1;
}

void SuperBonusHUD1052::Describe(Description& out) {
  if (!slotMachine) return;
  // Undoes the division in SetGauge: 0.25 of a goal of 120 reads as 30. Rounding absorbs the float
  // error, and during a slide this gives the value on the way.
  int points = static_cast<int>(std::lround(gaugeBar->Value() * static_cast<float>(goalSuperFree)));
  out.Label(gaugeBar, "");
  out.Line(Format("Super bonus: {0} of {1}{2}", points, std::max(goalSuperFree, 0),
                  IsLock() ? " (locked at this bet)" : ""));
  if (extraInfo && !superIconAnim->IsEnabled())
    out.Add(Format("wild pattern {0}", extraInfo->WheelOuterIndex + 1));
}

// --- the wheel

FIELDS(WheelBonus1052::WheelData, wheel, speed, duration)
FIELDS(WheelBonus1052, wheelInner, wheelOuter, anim, wedgeAnim, stopDelayTime, closeDelayTime,
       endDelayTime, spinButton, wheelSpinSound, autoPlayTime)
METHODS(WheelBonus1052, OnReadyToSpin, OnResultTrailEffect)

Routine WheelBonus1052::WheelData::Spin(int index, std::function<void()> onStopped) {
  isSpinning = true;
  stopIndex = index;
  onStop = std::move(onStopped);
  wheel->Spin(speed);
  co_await Seconds(duration);
  // The ring counts as spinning until the wheel reports its stop, so the slowing down after the
  // duration is included.
  wheel->Stop(index, [this] { Stop(); });
}

void WheelBonus1052::WheelData::Stop() {
  // Lowered before the callback, which therefore already finds this ring at rest.
  isSpinning = false;
  if (onStop) onStop();
}

void WheelBonus1052::OnCreated() {
  spinButton->onClick.Add(this, &WheelBonus1052::OnBtnClicked_Spin);
}

Routine WheelBonus1052::OnPlay(int innerIndex, int outIndex, std::function<void()> onResultTrail,
                               bool isAuto) {
  if (!OnWheelResultTrail) OnWheelResultTrail = std::move(onResultTrail);
  spinButton->interactable = true;
  // Both flags may still be set from an earlier play and would let this one start without a click.
  isReadySpin = isSpinEnable = false;
  if (isAuto) OnAutoPlay();
  co_await Until([this] { return isSpinEnable; });

  Play(wheelSpinSound);
  anim->SetTrigger(TRIGGER_SPIN);
  // Awaiting the rings one after the other would make the outer one wait for the inner one, hence
  // two separate routines.
  StartRoutine(wheelInner.Spin(innerIndex, [this] { OnStopInnerWheel(); }));
  StartRoutine(wheelOuter.Spin(outIndex, [this] { OnStopOuterWheel(); }));
  co_await Until([this] { return IsReadyToStop(); });

  co_await Seconds(stopDelayTime);
  anim->SetTrigger(TRIGGER_STOP);
  wedgeAnim->SetTrigger(TRIGGER_STOP);
  co_await Seconds(closeDelayTime);
  anim->SetTrigger(TRIGGER_CLOSE);
  co_await Seconds(endDelayTime);
  object->SetActive(false);
}

void WheelBonus1052::OnBtnClicked_Spin() {
  // Clicks that come before OnReadyToSpin are dropped, not remembered.
  if (!isReadySpin) return;
  isSpinEnable = true;
  spinButton->interactable = false;
}

void WheelBonus1052::OnResultTrailEffect() {
  if (OnWheelResultTrail) OnWheelResultTrail();
}

void WheelBonus1052::OnStopInnerWheel() { wedgeAnim->SetTrigger(TRIGGER_LOWER); }
void WheelBonus1052::OnStopOuterWheel() { wedgeAnim->SetTrigger(TRIGGER_UPPER); }

void WheelBonus1052::Describe(Description& out) {
  auto inWords = [this](const WheelData& ring) -> std::string {
    // isSpinEnable stays set until the next OnPlay, so the result remains readable after the stop;
    // a stopIndex of 0 reads as "shows 1".
    if (!isSpinEnable) return "waits";
    return ring.isSpinning ? "spins" : Format("shows {0}", ring.stopIndex + 1);
  };
  out.Line(Format("Bonus wheel: the inner ring {0}, the outer ring {1}", inWords(wheelInner),
                  inWords(wheelOuter)));
}

}  // namespace slots::s1052
