/*
 * Shows the progress towards the next map step as a gauge, with a vault icon for the chapter and a
 * lock that depends on the bet. OnSlotMachineStart finds the machine and subscribes to bet
 * changes, which refresh lock, button and icon together. Gauge values come from the current
 * feature info or from the caller, and end in MoveGauge, which slides, or in ShowGauge, which
 * jumps and resets the effects.
 */
#include "slots/machines/1049/map_hud_1049.h"

#include "engine/animation/skeleton.h"
#include "engine/content/picture.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "slots/machines/1049/slot_machine_1049.h"
#include "slots/machines/common/common.h"

namespace slots::s1049 {

FIELDS(MapHUD1049::VaultIconInfo, normal, normalLock, mega, megaLock)
FIELDS(MapHUD1049, trailPoint, mapButton, lockView, toolTip, vault, gauge, gaugeDuration,
       gaugeCurve, gaugeBar, gaugeSkeleton, gaugeUpdateEffect, gaugeWinEffect, gaugeTextureList,
       vaultIconList, winSFX, unlockSFX)
METHODS(MapHUD1049, OpenBonusMap, ChangeTotalBetForUnlock)

void MapHUD1049::OnSlotMachineStart() {
  // Needed before the calls below, since IsLock reads the bet from this machine.
  slotMachine_ = object->GetComponentInParent<SlotMachine1049>(true);
  slotMachine_->OnTotalBetChange.Add(this, &MapHUD1049::OnTotalBetChange);
  SetShown(toolTip, true);
  lockView->object->SetActive(true);
  UpdateLockView(false);
  UpdateMapButton();
  gaugeUpdateEffect->SetActive(false);
  gaugeWinEffect->SetActive(false);
}

// --- the lock

bool MapHUD1049::IsLock() const {
  const SlotMachineInfo& info = *slotMachine_->Info;
  // Grades up to 2 are locked; the map opens from grade 3.
  return info.GetBenefitGrade(info.TotalBetIndex) <= LOCK_BENEFIT_INDEX;
}

void MapHUD1049::OnTotalBetChange(int64_t) {
  UpdateLockView(true);
  UpdateMapButton();
  SetVaultIcon(currentChapter_, currentStep_);
}

void MapHUD1049::UpdateLockView(bool sound) {
  int state = IsLock() ? LOCKVIEW_STATE_LOCK : LOCKVIEW_STATE_UNLOCK;
  lockView->SetInteger(LOCKVIEW_STATE_TRIGGER, state);
  // The first update passes no sound, so this one marks only a later change from locked to
  // unlocked.
  if (sound && state != currentLockState_ && state == LOCKVIEW_STATE_UNLOCK) Play(unlockSFX);
  currentLockState_ = state;
}

void MapHUD1049::ChangeTotalBetForUnlock() {
  const SlotMachineInfo& info = *slotMachine_->Info;
  if (slotMachine_->autoSpin || info.IsFreespin || info.IsRespin || info.IsLinkRespin) return;
  if (slotMachine_->CurrentState != SlotMachineState::IDLE) return;
  if (info.GetBenefitRangeCount() <= LOCK_BENEFIT_INDEX) return;  // no bet unlocks it
  slotMachine_->MachineUI->RequestTotalBet(
      info.GetTotalBet(info.GetBenefitIndex(LOCK_BENEFIT_INDEX)));
}

void MapHUD1049::OpenBonusMap() {
  const SlotMachineInfo& info = *slotMachine_->Info;
  // Auto spin blocks the map only while IsFreespinEnd is false; a free spin or a machine that is
  // not idle blocks it in either case.
  bool isBusy = (slotMachine_->autoSpin && !info.IsFreespinEnd) || info.IsFreespin ||
                slotMachine_->CurrentState != SlotMachineState::IDLE;
  if (!isBusy)
    onBonusMapOpen();
  else if (toolTip)
    toolTip->SetTrigger(TOOLTIP_OPEN_TRIGGER);
}

// --- the chapter

void MapHUD1049::SetChapter(int chapter, int step) {
  currentChapter_ = chapter;
  currentStep_ = step;
  SetGaugeDisplay(chapter);
  SetVaultIcon(chapter, step);
}

void MapHUD1049::SetGaugeDisplay(int chapter) {
  if (Ref<Sprite> picture = ItemAt(gaugeTextureList, chapter)) gaugeBar->sprite = picture;
}

void MapHUD1049::SetVaultIcon(int chapter, int step) {
  // Steps 4, 9, 14 and so on show the mega icon: (4 + 1) % 5 is 0, while step 3 gives 4. Without
  // the first test, step -1 would count as mega too.
  bool isMega = step >= 1 && (step + 1) % FeatureInfo1049::MAP_CHATER_CNT == 0;
  for (int i = 0; const VaultIconInfo& icon : vaultIconList) {
    bool isShown = i++ == chapter;
    SetShown(icon.normal, isShown && !isMega);
    SetShown(icon.normalLock, isShown && !isMega && IsLock());
    SetShown(icon.mega, isShown && isMega);
    SetShown(icon.megaLock, isShown && isMega && IsLock());
  }
}

// --- the gauge

void MapHUD1049::UpdateGauge(bool animation) {
  const FeatureInfo1049& info = slotMachine_->CurrentFeatureInfo();
  UpdateGauge(info.CurrentMapGauge, info.GoalMapGauge, animation);
}

void MapHUD1049::UpdateGauge(int64_t current, int64_t goal, bool animation) {
  // 30 of 120 gives 0.25. A goal of 0 shows an empty gauge instead of dividing by zero.
  float value = goal > 0 ? static_cast<float>(current) / static_cast<float>(goal) : 0;
  if (!animation) return ShowGauge(value);
  Tween::KillOf(gauge);
  // A gauge that already stands at the value plays no hit animation.
  if (std::abs(gauge->Value() - value) < 1e-6f) return;
  MoveGauge(value);
  gaugeSkeleton->SetAnimation(0, "Gauge_Hit", false);
  // Queued behind the hit, which plays once, so that the gauge returns to its looping idle.
  gaugeSkeleton->AddAnimation(0, "Gauge_Idle", true);
  gaugeWinEffect->SetActive(false);
}

void MapHUD1049::FullGauge(bool animation) { animation ? MoveGauge(1) : ShowGauge(1); }

void MapHUD1049::MoveGauge(float value) {
  Tween::KillOf(gauge);
  // Stays on after the slide has ended, until ShowGauge turns it off.
  gaugeUpdateEffect->SetActive(true);
  Tween::Slide(gauge, value, gaugeDuration).SetEase(gaugeCurve);
}

// The jump also ends what WinGauge started on the skeleton, the vault and the win effect, so
// ResetGauge is enough to clear a win.
void MapHUD1049::ShowGauge(float value) {
  Tween::KillOf(gauge);
  gaugeUpdateEffect->SetActive(false);
  gauge->SetValue(value);
  gaugeSkeleton->SetAnimation(0, "Gauge_Idle", true);
  SetVaultAnimation(VAULT_IDLE_TRIGGER);
  gaugeWinEffect->SetActive(false);
}

void MapHUD1049::WinGauge() {
  Play(winSFX);
  gaugeSkeleton->SetAnimation(0, "Gauge_Win", true);
  SetVaultAnimation(VAULT_WIN_TRIGGER);
  Reactivate(gaugeWinEffect);
}

void MapHUD1049::SetVaultAnimation(std::string_view trigger) { SetOnlyTrigger(vault, trigger); }

void MapHUD1049::Describe(Description& out) {
  out.HideChildren();
  if (!slotMachine_) return;
  // Chapters count from 0 inside and from 1 in this text; the step is given as it is.
  out.Line(Format("Map: chapter {0}, step {1}, gauge {2}%", currentChapter_ + 1, currentStep_,
                  std::lround(gauge->Value() * 100)));
  if (IsLock())
    out.Label(lockView->GetComponent<Button>(), "Raise the bet to unlock the map");
  else
    out.Label(mapButton->GetComponent<Button>(), "Show the map");
}

}  // namespace slots::s1049
