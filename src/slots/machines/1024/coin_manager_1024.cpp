/*
 * Turns the spin result's extra numbers into coin records and writes coin amounts on the reel
 * strips. SetCoinInfo has to run first, because the amounts for landing coins are taken from its
 * records. The amounts on the start strips are drawn at random, as multiples of the total bet.
 */
#include "slots/machines/1024/coin_manager_1024.h"

#include "slots/machines/common/common.h"

namespace slots::s1024 {

// Runs parallel to betRates: the drawn index is used there, so both need the same length. The
// weights add up to 280, so a rate of 0.1 comes up in 100 of 280 draws and a rate of 10 in 2 of
// 280.
constexpr int weights[] = {100, 70, 50, 30, 20, 8, 2};
constexpr float betRates[] = {0.1f, 0.2f, 0.5f, 1, 2, 5, 10};

std::string CoinInfo::ToString() const {
  return Format(
      "RespinCount {0} / CoinPos {1} / CoinValueString {2} / BingoLinePos {3} / ReelIndex {4} / "
      "MainSymbolIndex {5} / CoinValue {6} / BingoCount {7}",
      RespinCount, CoinPos, CoinValueString, BingoLinePos, ReelIndex, MainSymbolIndex, CoinValue,
      BingoCount);
}

void CoinManager1024::SetCoinInfo() {
  coinInfoList.clear();
  for (auto [respin, pos, value, line, lines] :
       SpinExtras(*info_).Groups<EXTRA_ITEM_LENGTH>(START_EXTRA_INDEX)) {
    CoinInfo coin{.RespinCount = static_cast<int>(respin),
                  .CoinPos = static_cast<int>(pos),
                  .CoinValue = value,
                  .CoinValueString = InWholeUnits(value),
                  .BingoLinePos = static_cast<int>(line),
                  .BingoCount = static_cast<int>(lines)};
    // Fills in ReelIndex and MainSymbolIndex, so it has to come before the log line and the move
    // into the list.
    SetCoinSymbolValue(coin.CoinPos, coin);
    LogDebug(coin.ToString());
    coinInfoList.push_back(std::move(coin));
  }
}

void CoinManager1024::SetCoinSymbolValue(int coinPos, CoinInfo& coin) const {
  SymbolPosition place = PlaceOfCell(*reelGroup_, coinPos);
  coin.ReelIndex = place.reelIndex;
  coin.MainSymbolIndex = place.mainIndex;
}

void CoinManager1024::SetReelStripStartCoinValue(ReelGroup& reels) const {
  DecorateStrips(reels, coinSymbolID, [this] { return GetRandomCoinValue(); });
}

void CoinManager1024::SetReelStripStopCoinValue() const {
  for (const CoinInfo& coin : GetCoinInfoList(0))
    SetLandingValue(*reelGroup_, info_->SpinResult, {coin.ReelIndex, coin.MainSymbolIndex},
                    coin.CoinValueString);
}

std::string CoinManager1024::GetRandomCoinValue() const {
  // Index 2 with a total bet of 2000 gives 0.5 * 2000 = 1000; the cast below drops any fraction of
  // a coin.
  float coins = betRates[GetRandomValue()] * static_cast<float>(info_->CurrentTotalBet());
  return InWholeUnits(static_cast<int64_t>(coins));
}

int CoinManager1024::GetRandomValue() { return static_cast<int>(DrawByWeight(weights) - weights); }

}  // namespace slots::s1024
