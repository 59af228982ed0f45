/*
 * Fills the jackpot popup with the grade, the coins and the line pay note, and closes it by button
 * or after a set time.
 */
#include "slots/machines/1003/jackpot_popup_1003.h"

#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1003 {

FIELDS(JackpotPopup1003, autoCloseTime, closeButton, jackpots, coinText, includeLinePayObject)

void JackpotPopup1003::Open(int jackpotGrade, int64_t coin, bool includeLinePay,
                            bool enableAutoClose) {
  closeButton->onClick.AddUntilDisabled(this, &JackpotPopup1003::Close);
  SetNumber(coinText, coin);
  includeLinePayObject->SetActive(includeLinePay);
  // A grade outside the list matches no entry and leaves them all hidden.
  for (int grade = 0; const Ref<SceneObject>& jackpot : jackpots)
    jackpot->SetActive(grade++ == jackpotGrade);
  if (enableAutoClose) After(autoCloseTime, [this] { Close(); });
}

void JackpotPopup1003::Close() {
  StopAllRoutines();
  closeButton->onClick.RemoveAllOf(this);
  Base::Close();
}

}  // namespace slots::s1003
