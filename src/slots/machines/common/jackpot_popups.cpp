/*
 * Runs two jackpot popups whose timers close them without a press. One waits for an animation
 * event to start its count; the other starts at once with the times of its grade.
 */
#include "slots/machines/common/jackpot_popups.h"

#include "slots/machines/common/common.h"

namespace slots {

FIELDS(CountingJackpotPopup, jackpotCoin, autoCloseDuration, closeTime)
METHODS(CountingJackpotPopup, SetCoinCounting)

void CountingJackpotPopup::Begin(int64_t coin, float countingDuration) {
  winCoin = coin;
  winCoinDuration = countingDuration;
  // Allows Close to work again when the popup is reused.
  isClosed = false;
  SetNumber(jackpotCoin, 0, {}, 0);
  After(autoCloseDuration, [this] { Close(); });
}

void CountingJackpotPopup::SetCoinCounting() {
  SetNumber(jackpotCoin, winCoin, {}, winCoinDuration);
}

void CountingJackpotPopup::Close() {
  // The timer and another caller may both ask to close; only the first starts the delay.
  if (!std::exchange(isClosed, true)) After(closeTime, [this] { Base::Close(); });
}

FIELDS(GradedJackpotPopup::Info, coinDuration, closeTime, target, frame, sfx)
FIELDS(GradedJackpotPopup, jackpotCoinText, infoList)

void GradedJackpotPopup::Open(int grade, int64_t coins) {
  LogDebug("JackpotPopup Grade : {0}", grade);
  for (int i = 0; const Info& info : infoList) {
    // A grade outside the list matches no entry, so all targets and frames are hidden.
    bool isWon = i++ == grade;
    SetShown(info.target, isWon);
    SetShown(info.frame, isWon);
  }
  Info won = ItemAt(infoList, grade);
  SetNumber(jackpotCoinText, 0, {}, 0);
  SetNumber(jackpotCoinText, coins, {}, won.coinDuration);
  Play(won.sfx);
  After(won.closeTime, [this] { Close(); });
}

}  // namespace slots
