/*
 * Runs a win counter beside a timer of the same length, and lets one button either cut the count
 * short or trigger the popup's closing animation. Count must come before a press, as it supplies
 * the counter and animator that the click handler uses.
 */
#include "slots/machines/common/skippable_popups.h"

#include "engine/ui/button.h"
#include "slots/machines/common/common.h"

namespace slots {

FIELDS(SkippablePopup, closeButton, winTextDuration)
FIELDS(FreeEndPopup, ani, totalWinText)

void SkippablePopup::OnCreated() {
  Base::OnCreated();
  closeButton->onClick.Add(this, &SkippablePopup::OnClickCloseButton);
}

void SkippablePopup::Count(int64_t win, Ref<SetNumberPlayer> counter, Ref<Animator> animator) {
  counter_ = counter;
  animator_ = animator;
  counter->startValue = 0;
  counter->endValue = win;
  counter->duration = winTextDuration;
  counter->Play();
  isSetText = false;
  CheckSetTextRoutine();
}

RoutineHandle SkippablePopup::CheckSetTextRoutine() {
  return After(winTextDuration, [this] { isSetText = true; });
}

void SkippablePopup::OnClickCloseButton() {
  if (isNotSkip) return;
  // Reads the flag and sets it in one step, so a press during the count stops the counter below
  // and the next one lands here.
  if (std::exchange(isSetText, true)) return animator_->SetTrigger(SKIP_TRIGGER_NAME);
  counter_->Stop(false);
}

}  // namespace slots
