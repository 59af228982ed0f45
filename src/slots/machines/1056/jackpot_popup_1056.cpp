/*
 * Shows a jackpot with the symbols of its grade and runs the coin text to the win, until Close, by
 * call or timer, sets the final number and closes the popup once.
 */
#include "slots/machines/1056/jackpot_popup_1056.h"

#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1056 {

FIELDS(JackpotPopup1056, coinText, autoCloseDuration, includeLinepayText, popupSoundList,
       leftSymbolList, centerSymbolList, rightSymbolList)

void JackpotPopup1056::Open(int grade, bool is5xMode, bool includesLinepay, int64_t coins,
                            bool autoClose) {
  coinValue = coins;
  isClosed = false;
  SetShown(includeLinepayText, includesLinepay);
  PlayAny(popupSoundList);
  EnableSymbolByJackpotGrade(grade, is5xMode);
  Ref<SetNumberPlayer> numberPlayer = coinText->GetComponent<SetNumberPlayer>();
  numberPlayer->endValue = coinValue;
  numberPlayer->Play();
  if (autoClose) After(autoCloseDuration, [this] { Close(); });
}

void JackpotPopup1056::EnableSymbolByJackpotGrade(int grade, bool is5xMode) {
  // Left and right item by grade: grade 3 shows left 2 and right 0. A grade outside 0 to 5 leaves
  // both sides unchanged.
  constexpr std::pair<int, int> kSides[] = {{2, 2}, {2, 1}, {1, 1}, {2, 0}, {1, 0}, {0, 0}};
  ActiveTargetSymbol(centerSymbolList, is5xMode ? 1 : 0);
  if (grade < 0 || grade >= std::ssize(kSides)) return;
  ActiveTargetSymbol(leftSymbolList, kSides[grade].first);
  ActiveTargetSymbol(rightSymbolList, kSides[grade].second);
}

void JackpotPopup1056::ActiveTargetSymbol(const std::vector<Ref<SceneObject>>& list, int index) {
  ShowOnly(list, index);
}

void JackpotPopup1056::Close() {
  // Sets the flag and tests its old value, so the timer does nothing after an earlier close.
  if (std::exchange(isClosed, true)) return;
  // Shows the full amount even if the count is still running.
  SetNumber(coinText, coinValue, {}, 0);
  Base::Close();
}

}  // namespace slots::s1056
