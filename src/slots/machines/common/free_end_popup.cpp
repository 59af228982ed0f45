/*
 * Gives one button two uses: a press that finds no count to complete sets the animator's skip
 * trigger instead.
 */
#include "slots/machines/common/free_end_popup.h"

namespace slots {

FIELDS(FreeEndPopup, ani, closeButton, totalWinText, winTextDuration)

void FreeEndPopup::OnCreated() {
  Base::OnCreated();
  closeButton->onClick.Add(this, &FreeEndPopup::OnClickCloseButton);
}

void FreeEndPopup::OnClickCloseButton() {
  if (!count_.Complete()) ani->SetTrigger(SKIP_TRIGGER_NAME);
}

}  // namespace slots
