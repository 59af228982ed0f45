/*
 * Adds up spins, bets and wins since the last reset and writes each sum to its text as it changes.
 * The percentage does not follow by itself: OnTotalRTP has to be called after the bets and wins it
 * should cover.
 */
#include "slots/legacy/components/display/total_rtp.h"

#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(TotalRTP, spinCount, betScore, totalScore, totalRTP)
METHODS(TotalRTP, OnResetRTP, OnAddSpinCount, OnBetScore, OnTotalScore, OnTotalRTP)

void TotalRTP::OnResetRTP() {
  spins_ = bets_ = wins_ = 0;
  for (Ref<Text> text : {spinCount, betScore, totalScore, totalRTP}) text->text = "0";
}

void TotalRTP::OnAddSpinCount() { spinCount->text = std::to_string(++spins_); }

void TotalRTP::OnBetScore() {
  bets_ += Hub().money->BetMoney();
  betScore->text = GetCurrencyFormat(bets_, CountryType::AMERICA, false, false);
}

void TotalRTP::OnTotalScore(int64_t score) {
  wins_ += score;
  totalScore->text = GetCurrencyFormat(wins_, CountryType::AMERICA, false, false);
}

void TotalRTP::OnTotalRTP() {
  // Without bets the result is 0 instead of a division by zero. Bets of 400 and wins of 370 give
  // 92.5.
  totalRTP->text =
      ToText(bets_ != 0 ? 100 * static_cast<double>(wins_) / static_cast<double>(bets_) : 0, "N2");
}

}  // namespace client::legacy
