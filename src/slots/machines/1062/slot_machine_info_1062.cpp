/*
 * Turns the server's answer to a spin into the coins that the machine shows, and keeps running
 * sums for its feature games. SetData takes certain feature pays out of a copy of the answer
 * before the base class reads it, so they aren't counted twice. SetJackpotCoins fills the jackpot
 * counters and also stores them without wins. The Add methods build up their own sums, while the
 * setters of the total win replace it outright.
 */
#include "slots/machines/1062/slot_machine_info_1062.h"

#include "engine/text/format.h"
#include "engine/text/text.h"

namespace slots::s1062 {

// Both ends belong to the range. For 5 to 8, "7" gives 2, while "9" and text that is no number
// give -1.
int IdRange::IndexOf(std::string_view id) const {
  std::optional<int> number = text::Parse<int>(id);
  return number && *number >= first && *number <= last ? *number - first : -1;
}

std::vector<std::string> IdRange::Ids() const {
  std::vector<std::string> ids;
  for (int id = first; id <= last; ++id) ids.push_back(std::to_string(id));
  return ids;
}

// The wins of mini games reach the total through the candies that opened them. They leave the
// server's sum too, which the result compares with its own.
void SlotMachineInfo1062::SetData(const SpinData& spinData, int machineCount, int reelColumn,
                                  int reelRow, bool includeFeatureToLineWin) {
  // A copy, as the caller's data must stay whole. Each pay goes to 0 and leaves the sum by the
  // same amount: earnings of 500 with such a pay of 200 become 300.
  SpinData data = spinData;
  for (Pay& pay : data.pays)
    if (pay.feature == SPIN_MATCH_PAY_FEATURE_ID || pay.feature == MAJOR_WIN_PAY_FEATURE_ID ||
        pay.feature == CANDY_FREE_TOTAL_PAY_FEATRUE_ID)
      data.earn -= std::exchange(pay.pay, 0);
  SlotMachineInfo::SetData(data, machineCount, reelColumn, reelRow, includeFeatureToLineWin);
  if (GetExtrasCount() < EXTRA_COUNT)
    LogWarning(Format("[1062] the answer has {0} extras only", GetExtrasCount()));
  bool opensGame = IsValidExtra(EXTRA_NEXT_GAME_MODE) && GetExtraValue(EXTRA_NEXT_GAME_MODE) != 0;
  // All free games still being left means that none has been played, so they start now. A named
  // game rules out the scatters as the cause.
  IsExtraScatter = data.free_start && data.free_remained == data.free_total && !opensGame;
}

void SlotMachineInfo1062::SetJackpotCoins(bool updateWithJackpotWin,
                                          const std::vector<int64_t>& values,
                                          std::vector<int64_t>& shown, std::vector<int64_t>& final,
                                          const slots::SpinResult* spinResult) {
  // Both lists start from the plain values; a win below changes only the shown one.
  shown = final = values;
  // The call for the average bet comes second, and must not wipe what the first one has stored.
  if (&shown == &jackpotCoins) notProgJackpotCoins = values;
  if (!updateWithJackpotWin || !spinResult || !spinResult->IsJackpot()) return;

  // One counter can show one win per grade, so of 100 and 300 the 300 is kept.
  std::map<int, int64_t> largestWins;  // by grade
  for (const SpinResult::WinInfo& win : spinResult->AllWins())
    if (win.jackpot >= 0 && win.jackpot < std::ssize(shown))
      largestWins[win.jackpot] = std::max(largestWins[win.jackpot], win.winCoins);
  for (auto [grade, won] : largestWins) {
    // Ranges run opposite to grades: with 5 ranges, grade 4 is range 0 and grade 0 is range 4. The
    // win is shown only if the bet reaches that range.
    int range = std::abs(grade - (GetBenefitRangeCount() - 1));
    if (range < GetBenefitRangeCount() && TotalBetIndex >= GetBenefitIndex(range))
      shown[grade] = won;
  }
}

void SlotMachineInfo1062::SetSymList(const std::vector<int>& syms) {
  symsList.clear();
  AddSymsToList(syms);
}

// Replaces the total; isStack only records whether it counts as stacked.
void SlotMachineInfo1062::SetTotalCandyPay(bool isStack, int64_t coin) {
  TotalWinCoins = coin;
  IsStackedTotalWin = isStack;
  LogDebug("[SetTotalCandyPay] coin : {0} / isStack : {1}", coin, isStack);
}

void SlotMachineInfo1062::SetTotalWinCoin(int64_t coin) {
  TotalWinCoins = coin;
  LogDebug("[SetTotalWinCoin] coin : {0}", coin);
}

// Starts from a total of 0, so that the base spin's win isn't carried into the free games.
void SlotMachineInfo1062::SetForceScatterFreeSpin() {
  IsFreespin = true;
  TotalWinCoins = 0;
}

void SlotMachineInfo1062::AddSpinMatchCoin(int64_t coin) {
  TotalSpinMatchCoins += coin;
  LogDebug("[AddSpinMatchCoin] total : {0} / add coin : {1}", TotalSpinMatchCoins, coin);
}

void SlotMachineInfo1062::AddCandyFreeCoin(int64_t coin) {
  TotalCandyFreeCoins += coin;
  LogDebug("[AddCandyFreeCoin] total : {0} / add coin : {1}", TotalCandyFreeCoins, coin);
}

void SlotMachineInfo1062::AddScatterFreeCoin(int64_t coin) {
  TotalScatterFreeCoins += coin;
  LogDebug("[AddScatterFreeCoin] total : {0} / add coin : {1}", TotalScatterFreeCoins, coin);
}

}  // namespace slots::s1062
