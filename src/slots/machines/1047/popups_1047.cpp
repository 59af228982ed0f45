/*
 * Fills and times the popups for free spins, the wheel and the results. Each Start method and
 * ExtraSpin first goes through Initialize, which hooks up the start button and hides it, then sets
 * its texts and ends with a timer, a visible button or both. Counting free spins runs as a routine
 * that makes this choice after the last number. Both ways out lead to Close, which undoes the hook
 * and the timer.
 */
#include "slots/machines/1047/popups_1047.h"

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1047 {

FIELDS(FeaturePopup1047, start, autoCloseTime, freeSpinRect, freeSpinCount, freeSpinAnimator,
       currentStageImage, stageImages, titleMega, titleEpick, beginSound, sfxFreeSpin,
       sfxFreeSpinCount, sfxFreeSpinCountStop, freeSpinCountStartValue, freeSpinCountingDelay,
       freeSpinTimePerCount, popTextScale, popTextScaleDuration, popTextScaleW,
       popTextScaleDurationW, potTextCurve, potTextCurveW)
FIELDS(ResultWinPopup1047, coinStartingRate, txtFreeSpinTotal)

void FeaturePopup1047::Initialize(bool enableAutoClose, bool) {
  // Kept so that ExtraSpin, which has no such parameter, can pass the last choice on.
  enableAutoClose_ = enableAutoClose;
  if (start) start->onClick.AddUntilDisabled(this, &FeaturePopup1047::Close);
  ShowStartButton(false);
  Play(beginSound);
}

void FeaturePopup1047::ExtraSpin(int count, bool muteBgm) {
  Initialize(enableAutoClose_, muteBgm);
  SetNumber(freeSpinCount, count);
  // Closes by timer whatever the stored flag says, since the start button stays hidden here.
  StartAutoClose();
}

void FeaturePopup1047::StartWheel(bool isEpick, bool enableAutoClose, bool muteBgm) {
  Initialize(enableAutoClose, muteBgm);
  ShowTitle(isEpick);
  // The wheel popup offers the button even when the timer runs too, so a player can go on early.
  ShowStartButton(true);
  if (enableAutoClose) StartAutoClose();
}

void FeaturePopup1047::StartPotFreespin(int count, bool isEpick, int stageIndex,
                                        bool enableAutoClose, bool muteBgm) {
  Initialize(enableAutoClose, muteBgm);
  SetNumber(freeSpinCount, count);
  currentStageImage->sprite = ItemAt(stageImages, stageIndex);
  ShowTitle(isEpick);
  CloseOrOfferStart(enableAutoClose);
}

void FeaturePopup1047::StartFreeSpin(int count, bool muteBgm, bool enableAutoClose) {
  // Passes false because CountUp receives the real choice and applies it after counting.
  Initialize(false, muteBgm);
  StartRoutine(CountUp(count, enableAutoClose));
}

void FeaturePopup1047::ShowTitle(bool isEpick) {
  SetShown(titleMega, !isEpick);
  SetShown(titleEpick, isEpick);
}
void FeaturePopup1047::ShowStartButton(bool on) { SetShown(start, on); }
void FeaturePopup1047::CloseOrOfferStart(bool enableAutoClose) {
  enableAutoClose ? StartAutoClose() : ShowStartButton(true);
}

// --- closing

void FeaturePopup1047::StartAutoClose(float additionalTime) {
  // Drops a timer that is still running, so a second call restarts the wait and does not add a
  // second Close.
  StopAutoClose();
  autoClose_ = After(autoCloseTime + additionalTime, [this] { Close(); });
}

void FeaturePopup1047::Close() {
  // The button and the timer are both cut off before the base closes, so neither can call Close
  // again afterwards.
  if (start) start->onClick.Remove(this, &FeaturePopup1047::Close);
  StopAutoClose();
  Base::Close();
}

// --- the count of free spins

Routine FeaturePopup1047::CountUp(int count, bool enableAutoClose) {
  Play(sfxFreeSpin);
  if (sfxFreeSpinCount) sfxFreeSpinCount->PlayWithDelay(freeSpinCountingDelay);
  freeSpinCount->text.clear();
  // Since ShowCounted skips a value equal to this one, the tween's opening 0 is not shown and the
  // text stays blank until 1.
  currentFreeSpinValue_ = 0;
  // The start value shortens the time, not the range: 12 spins with a start value of 2 at 0.1 each
  // take 1.0, yet the count still runs from 0. The max prevents a negative duration.
  float duration =
      freeSpinTimePerCount * static_cast<float>(std::max(count - freeSpinCountStartValue, 0));
  co_await Tween::Value(this, 0, count, duration, [=, this](int now) { ShowCounted(now, count); })
      .SetEase(Ease::Linear)
      .SetDelay(freeSpinCountingDelay);
  Stop(sfxFreeSpinCount);
  Play(sfxFreeSpinCountStop);
  CloseOrOfferStart(enableAutoClose);
}

void FeaturePopup1047::ShowCounted(int value, int target) {
  // The tween can report the same whole number on several updates; the exchange stores the value
  // and lets each change through once, so a pop is not restarted in between.
  if (std::exchange(currentFreeSpinValue_, value) == value) return;
  freeSpinCount->text = std::to_string(value);
  // Tested first, so that a target of 15 gets the strong pop, while 5 and 10 on the way get the
  // weak one.
  if (value == target)
    Pop(popTextScale, popTextScaleDuration, potTextCurve, "PopStrong");
  else if (value >= 1 && value % 5 == 0)
    Pop(popTextScaleW, popTextScaleDurationW, potTextCurveW, "PopWeak");
}

void FeaturePopup1047::Pop(float scale, float duration, const Curve& curve,
                           std::string_view trigger) {
  // A pop cut short would leave the rect enlarged, so the scale returns to 1 before the next tween
  // starts from it.
  pop_.Kill();
  freeSpinRect->SetLocalScale({1, 1, 1});
  pop_ = Tween::Scale(freeSpinRect, scale, duration).SetEase(curve);
  if (freeSpinAnimator && freeSpinAnimator->HasParameter(trigger))
    freeSpinAnimator->SetTrigger(trigger);
}

// --- the result

void ResultWinPopup1047::Initialize(int64_t wonCoins, bool enableAutoClose,
                                    std::function<void()> shareAction) {
  Base::Initialize(wonCoins, enableAutoClose, std::move(shareAction));
  // Puts a part of the win in the text after the base call: at the default rate of 0.5, 1001 coins
  // show as 500, as the cast drops the fraction.
  SetNumber(coinsText, static_cast<int64_t>(coinStartingRate * static_cast<double>(wonCoins)));
}

void ResultWinPopup1047::SetFreeSpinTotal(int value) {
  txtFreeSpinTotal->text = std::to_string(value);
}

}  // namespace slots::s1047
