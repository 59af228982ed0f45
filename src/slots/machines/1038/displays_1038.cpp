/*
 * Drives the boards above the reels and the panels of the wheel bonus. A change of board goes
 * through SetState, which sends the old board out, brings the new one in and restarts the rolling
 * of the jackpots where the board has it. A panel is opened by Show, held by WaitForClose until a
 * close method or the timer raises a flag, and then taken away while the dim fades. Counters store
 * their new value at once and let the text catch up, so sums don't depend on a running animation.
 */
#include "slots/machines/1038/displays_1038.h"

#include "engine/ui/image.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1038 {

FIELDS(SlotMachineHUD1038, jackpotTextAnimDuration, jackpotRollingInterval, normalHUD, wheelHUD,
       jackpotHUD, normalJackpotTexts, wheelBoardJackpotTexts, jackpotBoardJackpotTexts,
       bottomScore, spinCountAnimator, multiplierAnimator, bottomScoreText, spinCountText,
       multiplierText, multiplierTextTime)
FIELDS(SlotPopups1038, dimmed, dimmedDuration, dimmedEase, autoCloseDuration, popupEndDelayTime,
       wheelStart, wheelResult, wheelResultCount, jackpots, wheelSpinText, wheelResulMulText,
       wheelResulCoinsText, wheelResultCoinDuration, jackpotCoinTexts, congratuParticles,
       jackpotParticles, startPopupSound, congratuPopupSound, jackpotPopupSound)
METHODS(SlotPopups1038, CloseWheelStart, CloseWheelResult, CloseWheelJackpot)
FIELDS(AnimationEventHelper1038, target)
METHODS(AnimationEventHelper1038, DeactvieTargetObject)

// --- the boards

void SlotMachineHUD1038::OnSlotMachineStart() {
  object->GetComponentInParent<SlotMachine>()->OnChangeJackpotCoins.Add(
      this, &SlotMachineHUD1038::OnChangeJackpotCoins);
  isFirst_ = true;
}

void SlotMachineHUD1038::UpdateAllJackpotTexts(int index, int64_t coins) {
  // Reads and clears the flag in one go. The first update after the start sets its texts at once,
  // and later ones count over jackpotTextAnimDuration.
  float duration = std::exchange(isFirst_, false) ? 0 : jackpotTextAnimDuration;
  // Writes to the boards that are out of sight as well, so SetState can bring one in without
  // refreshing its jackpots.
  for (auto* texts : {&normalJackpotTexts, &wheelBoardJackpotTexts, &jackpotBoardJackpotTexts})
    SetNumber(ItemAt(*texts, index), coins, {}, duration);
}

void SlotMachineHUD1038::SetScore(int64_t value, float duration) {
  // The full value is stored before the text starts to count. AddScore builds on it, so adding 100
  // and then 50 gives 150 even while the text is still on its way to 100.
  CurrentWheelScore = value;
  SetNumber(bottomScoreText, value, {}, duration);
}

void SlotMachineHUD1038::AddScore(int64_t value, float duration) {
  if (value <= 0) return;
  // A hidden board means a new bonus: the score goes back to 0 before the first amount is added,
  // or the sum of the last bonus would be carried on.
  if (!bottomScore->object->IsActive()) {
    bottomScore->object->SetActive(true);
    SetScore(0, 0);
  }
  SetScore(CurrentWheelScore + value, duration);
}

// Only fires the trigger and leaves the object active. AddScore starts from 0 again only once the
// object has been switched off.
void SlotMachineHUD1038::HideScoreBoard() { bottomScore->SetTrigger(ANIM_OUT); }

void SlotMachineHUD1038::SetMultiplier(int value) {
  CurrentMultiplier = value;
  // Zero is a reset and not a hit, so it skips the animation and sets the text without counting.
  if (value != 0) StartRoutine(MultiPlierHit());
  SetNumber(multiplierText, value, {.useComma = false}, value != 0 ? multiplierTextTime : 0);
}

Routine SlotMachineHUD1038::MultiPlierHit() {
  multiplierAnimator->SetBool(TRIGGER_HIT, true);
  co_await Seconds(multiplierTextTime);
  multiplierAnimator->SetBool(TRIGGER_HIT, false);
}

void SlotMachineHUD1038::SetSpinCount(int value) {
  spinCountText->text = value == 0 ? "" : std::to_string(value);
  // An empty count means that no spins are left after this one, so the display changes to its
  // last-spin look.
  if (value == 0) SetLastSpin(1);
}

void SlotMachineHUD1038::SetLastSpin(int index) {
  lastSpinIndex_ = index;
  spinCountAnimator->SetInteger(LAST_SPIN_TRIGGER, index);
}

Ref<Animator> SlotMachineHUD1038::BoardOf(HUDState state) const {
  switch (state) {
    case HUDState::Normal: return normalHUD;
    case HUDState::Wheel: return wheelHUD;
    case HUDState::Jackpot: return jackpotHUD;
    case HUDState::None: return {};
  }
  return {};
}

void SlotMachineHUD1038::SetState(HUDState state) {
  HUDState before = std::exchange(currentState, state);
  // Asking for the current state again does nothing, so the rolling isn't restarted and no board
  // is sent out twice.
  if (state == before) return;
  rolling_.Stop();
  if (Ref<Animator> left = BoardOf(before)) left->SetTrigger(ANIM_OUT);
  // Coming from the normal board starts a new bonus and clears its counters. Coming back from the
  // jackpot board doesn't, because the same bonus goes on.
  if (before == HUDState::Normal && state == HUDState::Wheel) {
    lastSpinIndex_ = 0;
    SetMultiplier(0);
  }
  Ref<Animator> board = BoardOf(state);
  if (!board) return;
  board->object->SetActive(true);
  // The jackpot board doesn't roll. The old routine has already been stopped above, so nothing
  // rolls until another board comes in.
  if (state == HUDState::Jackpot) return;
  SetLastSpin(lastSpinIndex_);
  rolling_ = StartRoutine(RollingJackpotHUD(board));
}

Routine SlotMachineHUD1038::RollingJackpotHUD(Ref<Animator> board) {
  // Never ends by itself, so SetState has to stop it through rolling_. With an interval of 5
  // seconds, ANIM_MM fires at 5, ANIM_GM at 10 and ANIM_MM again at 15.
  for (bool toLower = true;; toLower = !toLower) {
    co_await Seconds(jackpotRollingInterval);
    board->SetTrigger(toLower ? ANIM_MM : ANIM_GM);
  }
}

// --- the panels

void SlotPopups1038::OnCreated() {
  for (const Ref<Animator>& panel : {wheelStart, wheelResult, jackpots})
    panel->object->SetActive(false);
  // Takes the alpha set on the image as the goal of later fades and leaves 0 in its place. An
  // image set to 0.7 thus starts clear and fades up to 0.7.
  dimmedTargetAlpha_ = std::exchange(dimmed->color.a, 0.f);
  dimmed->object->SetActive(false);
}

Routine SlotPopups1038::OpenWheelStart(int spinCount) {
  Show(wheelStart, startPopupSound);
  wheelSpinText->text = std::to_string(spinCount);
  SetNumber(wheelResulCoinsText, 0, {}, 0);
  // Cleared at the start of a bonus, set by a jackpot and read by the result, so the three panels
  // must be opened in that order.
  isJackpot_ = false;
  co_await WaitForClose(wheelStartCloseTrigger_);
  HideDimmed();
  wheelStart->object->SetActive(false);
}

Routine SlotPopups1038::OpenWheelResult(int64_t coins, int multiplier) {
  Show(wheelResult, congratuPopupSound);
  wheelResultCount->SetBool(TRIGGER_JACKPOT, isJackpot_);
  wheelResulMulText->text = Format("{0}", multiplier);
  SetNumber(wheelResulCoinsText, coins, {}, wheelResultCoinDuration);
  co_await WaitForClose(wheelResultCloseTrigger_);
  co_await PlayOut(wheelResult, congratuParticles);
}

Routine SlotPopups1038::OpenWheelJackpot(int grade, int64_t coins) {
  isJackpot_ = true;
  Show(jackpots, jackpotPopupSound);
  jackpots->SetInteger(ANIM_GRADE, grade);
  SetNumber(ItemAt(jackpotCoinTexts, grade), coins);
  co_await WaitForClose(wheelJackpotCloseTrigger_);
  co_await PlayOut(jackpots, jackpotParticles);
}

void SlotPopups1038::Show(Ref<Animator> panel, Ref<SoundPlayer> sound) {
  autoCloseTrigger_ = false;
  // The timer of an earlier panel may still run if that panel was closed by hand. Closed after 3
  // of 10 seconds, it would otherwise shut the next panel 7 seconds later.
  autoClose_.Stop();
  if (slotMachine_->IsAutoClose()) AutoCloseStart();
  Play(sound);
  ShowDimmed();
  panel->object->SetActive(true);
}

Routine SlotPopups1038::WaitForClose(bool& closeTrigger) {
  // Drops a press left from before the wait, which would close the panel at once. The flag is held
  // by reference across the wait, so it must be a member and not a caller's local.
  closeTrigger = false;
  co_await Until([&] { return closeTrigger || autoCloseTrigger_; });
}

Routine SlotPopups1038::PlayOut(Ref<Animator> panel, std::vector<Ref<ParticleSystem>> particles) {
  panel->SetTrigger(TRIGGER_OUT);
  for (const Ref<ParticleSystem>& each : particles) each->Stop();
  HideDimmed();
  // The panel stays active for this time so that its way out can be seen.
  co_await Seconds(popupEndDelayTime);
  panel->object->SetActive(false);
}

void SlotPopups1038::ShowDimmed() {
  dimmed->object->SetActive(true);
  // Stops a fade-out that is still running, whose completion would switch the image off under the
  // panel that has just opened.
  Tween::KillOf(dimmed);
  Tween::Fade(dimmed, dimmedTargetAlpha_, dimmedDuration).SetEase(dimmedEase);
}

void SlotPopups1038::HideDimmed() {
  Tween::KillOf(dimmed);
  Tween::Fade(dimmed, 0, dimmedDuration).SetEase(dimmedEase).OnComplete([image = dimmed] {
    image->object->SetActive(false);
  });
}

void SlotPopups1038::AutoCloseStart() {
  autoClose_.Stop();
  autoClose_ = After(autoCloseDuration, [this] { autoCloseTrigger_ = true; });
}

}  // namespace slots::s1038
