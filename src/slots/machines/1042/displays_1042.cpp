/*
 * Turns game counts into animator triggers, texts and sounds for the displays around the reels.
 * Gauge updates go through Light, which also records how far the gauge is lit for the description.
 * The respin counter reads the remaining count from the slot machine and keeps a copy, so that an
 * unchanged count causes no redraw. The display of collected wins is cleared when enabled, then
 * expects SetNum before the hits that raise its total, and Out last.
 */
#include "slots/machines/1042/displays_1042.h"

#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1042 {

FIELDS(SlotUI1042, potAnim, potTwinkleTime, potLinkTime, coinAnim, gauge, gaugeHit, gaugeOnTime,
       gaugeResetEachTime, gaugeSound, superGaugeSound, linkPotSound, potUpgradeSound)
FIELDS(JackpotUI1042, animator, idleLoopDuration)
FIELDS(LinkSpinUI1042, slotMachine, respinText, animator, spinLeft, spinsLeft, lastSpin,
       resultTitle, textAnimationTime)
METHODS(LinkSpinUI1042, SuperRespinCountAdd)
FIELDS(BottomUI1042, nums, animator, titleObject, bottomText, bottomOutTime, appearSound)
METHODS(BottomUI1042, PlayAppearSound)

// --- pot and gauge

void SlotUI1042::OnStarted() {
  for (const Ref<Animator>& cell : gauge) cell->object->SetActive(true);
  EmptyGauge();
  coinAnim->Rebind();
}

void SlotUI1042::EmptyGauge() {
  for (const Ref<Animator>& cell : gauge) cell->Rebind();
  litCells_ = 0;
}

// Takes an index from 0 and ignores one without a cell. The lit count can only grow here: after
// cell 6 it is 7, and lighting cell 2 leaves it at 7. Lowering it is up to EmptyGauge and
// GaugeReset.
void SlotUI1042::Light(int cell) {
  Ref<Animator> light = ItemAt(gauge, cell);
  if (!light) return;
  // A reset trigger left over from GaugeReset could otherwise still fire and put the cell out
  // again.
  light->ResetTrigger(RESET_TRIGGER);
  light->SetTrigger(BONUS_TRIGGER);
  litCells_ = std::max(litCells_, cell + 1);
}

Routine SlotUI1042::GaugeReset(int potCount, int bonusCount) {
  co_await Until([this] { return gaugeHit->object->IsActive(); });
  LogDebug("GaugeReset] = pot {0} / bonus {1}", potCount, bonusCount);
  litCells_ = 0;
  // With 10 cells and a bonus count of 4, cells 0 to 3 light up, cells 4 to 9 get the reset
  // trigger, and the lit count ends at 4.
  for (int i = 0; i < std::ssize(gauge); ++i)
    i < bonusCount ? Light(i) : ItemAt(gauge, i)->SetTrigger(RESET_TRIGGER);
  OnPotCoinUp(potCount, true);
}

Routine SlotUI1042::GaugeRecharging(int potCount, int bonusCount) {
  co_await Until([this] { return gaugeHit->object->IsActive(); });
  LogDebug("GaugeRecharging] = pot {0} / bonus {1}", potCount, bonusCount);
  EmptyGauge();
  // A bonus count of 12 is cut to 10 cells. The wait follows the last cell too, so the pot changes
  // one beat after it.
  for (int i = 0; i < std::min(bonusCount, MAX_BONUS_COUNT); ++i) {
    Light(i);
    Play(gaugeSound);
    co_await Seconds(gaugeResetEachTime);
  }
  OnPotCoinUp(potCount, true);
}

void SlotUI1042::GaugeOn(int count) {
  LogDebug("GaugeOn] = bonuscount {0}", count);
  gaugeHit->SetTrigger(HIT_TRIGGER);
  // The count starts at 1 and the cells at 0: a count of 4 lights cell 3, and a count of 0 still
  // lights cell 0. Earlier cells aren't touched.
  Light(std::max(count, 1) - 1);
  Play(count == MAX_BONUS_COUNT ? superGaugeSound : gaugeSound);
}

void SlotUI1042::OnPotCoinUp(int count, bool reset) {
  // Despite its name this parameter is an integer that holds the pot's step, and Describe reads it
  // back from the animator.
  coinAnim->SetInteger(POT_UP_TRIGGER, count);
  if (!reset) Play(potUpgradeSound);
}

Routine SlotUI1042::OnPotTwinkle() {
  potAnim->SetTrigger(TWINKLE_TRIGGER);
  co_await Seconds(potTwinkleTime);
}

Routine SlotUI1042::OnPotLink(int bonusCount) {
  Play(linkPotSound);
  potAnim->SetTrigger(LINK_TRIGGER);
  co_await Seconds(potLinkTime);
  GaugeOn(bonusCount);
  co_await Seconds(gaugeOnTime);
}

void SlotUI1042::OnPotSuperLink() {
  // Returns at once; the last cell lights up later, after the pot and frame triggers below have
  // been set.
  After(1, [this] { GaugeOn(MAX_BONUS_COUNT); });
  potAnim->SetTrigger(POT_LINK_SUPER_TRIGGER);
  gaugeHit->SetTrigger(POT_LINK_SUPER_TRIGGER);
}

void SlotUI1042::Describe(Description& out) {
  out.Line(Format("Pot: step {0}", coinAnim->GetInteger(POT_UP_TRIGGER)));
  out.Add(Format("Gauge: {0}/{1}", litCells_, MAX_BONUS_COUNT));
}

// --- the jackpot board

void JackpotUI1042::OnEnabled() {
  isIdleLoopPause = false;
  // Enabling the board again must not leave a second idle loop running beside the new one.
  StopAllRoutines();
  StartRoutine(IdleLoop());
}

Routine JackpotUI1042::IdleLoop() {
  for (;;) {
    co_await Seconds(idleLoopDuration);
    if (isIdleLoopPause) co_await NextFrame();
    animator->SetTrigger(IDLE_TRIGGER);
  }
}

void JackpotUI1042::OnJackpotUI(int grade) {
  // A stop left pending by OffJackpotUI would cut the new hit short. Grade 2 sets the trigger
  // "Hit2".
  animator->ResetTrigger(STOP_TRIGGER);
  isIdleLoopPause = true;
  currentTriggerName = Format(HIT_TRIGGER, grade);
  animator->SetTrigger(currentTriggerName);
}

void JackpotUI1042::OffJackpotUI() {
  animator->SetTrigger(STOP_TRIGGER);
  isIdleLoopPause = false;
}

// --- the respin counter

int LinkSpinUI1042::RemainCount() const { return slotMachine->Info->LinkRespinRemainCount; }

void LinkSpinUI1042::ShowLabelFor(int count) {
  SetShown(spinLeft, count == 1);
  SetShown(spinsLeft, count > 1);
  SetShown(lastSpin, count == 0);
  respinText->object->SetActive(count != 0);
}

void LinkSpinUI1042::Initiailze(bool isSuperBonus) {
  ShowLabelFor(RemainCount());
  SetShown(resultTitle, false);
  // With 5 respins left, a super entrance starts at 3, and SuperRespinCountAdd later runs the
  // number up to 5. The label above already follows the full count.
  currentRespinCount_ = RemainCount() - (isSuperBonus ? SUPUER_BONUS_ADD : 0);
  // A game that is resumed may have fewer respins left than the entrance adds.
  SetNumber(respinText, std::max(currentRespinCount_, 0), {.useComma = false});
}

void LinkSpinUI1042::OnHitRespinText() { animator->SetTrigger(HIT_TRIGGER); }

void LinkSpinUI1042::UpdateRespinCount() {
  int count = RemainCount();
  LogDebug("UpdateRespinCount : {0}", count);
  // Stores the new count and compares the old one in a single step.
  if (std::exchange(currentRespinCount_, count) == count) return;
  ShowLabelFor(count);
  SetNumber(respinText, count, {.useComma = false});
}

void LinkSpinUI1042::SuperRespinCountAdd() {
  SetNumber(respinText, RemainCount(), {.useComma = false}, textAnimationTime);
  OnHitRespinText();
}

void LinkSpinUI1042::OnResult() {
  ShowLabelFor(0);
  // ShowLabelFor(0) hides the number but shows the last spin label, so that label has to be hidden
  // after the call.
  SetShown(lastSpin, false);
  SetShown(resultTitle, true);
  OnHitRespinText();
}

// --- collected wins

void BottomUI1042::OnEnabled() {
  SetShown(titleObject, false);
  HideAll(nums);
}

void BottomUI1042::OnHit() { animator->SetTrigger(BOTTOM_HIT_TRIGGER); }

void BottomUI1042::OnHit(int64_t totalWinCoin, float duration) {
  OnHit();
  SetNumber(bottomText, totalWinCoin, {}, duration);
}

void BottomUI1042::SetNum(int count) {
  constexpr int kLowestCount = 5;
  SetShown(titleObject, true);
  SetNumber(bottomText, 0);
  // A count of 5 shows the first entry and 9 the fifth. Nothing is hidden here, so a second count
  // needs OnEnabled in between.
  SetShown(ItemAt(nums, count - kLowestCount), true);
}

Routine BottomUI1042::Out() {
  animator->SetTrigger(BOTTOM_OUT_TRIGGER);
  co_await Seconds(bottomOutTime);
}

void BottomUI1042::PlayAppearSound() { Play(appearSound); }

}  // namespace slots::s1042
