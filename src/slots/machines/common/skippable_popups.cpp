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
  counting_ = After(winTextDuration, [] {});
}

void SkippablePopup::OnClickCloseButton() {
  if (isNotSkip) return;
  if (!counting_.IsRunning()) return animator_->SetTrigger("Skip");
  counting_.Stop();
  counter_->Stop(false);
}

}  // namespace slots
