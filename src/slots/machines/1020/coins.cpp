/*
 * Turns the spin's extras into a list of coins and writes their values on the symbols of the reel
 * strips. UpdateCoins rebuilds the list for an answer; SetReelStripsStopValueWithCoinDatas then
 * labels the coins that land in this spin, while the other coins on the strips get random values
 * drawn by weight. Values are counted in total bets, except for jackpots, whose amounts are in
 * coins already.
 */
#include "slots/machines/1020/coins.h"

#include "engine/text/format.h"
#include "engine/text/text.h"
#include "slots/framework/foundation/string_utils.h"
#include "slots/framework/machine/slot_machine_info.h"
#include "slots/framework/machine/slot_machine_utils.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/coin_link/coins.h"
#include "slots/machines/common/common.h"

namespace slots::s1020 {

FIELDS(CoinWeightInfo, weight, value)

// --- values

void CoinHelper::SetupCoinValuesAndTotalWeights(const std::vector<CoinWeightInfo>& weights) {
  coinValues_.clear();
  // Weights 3 and 1 give a list of four entries, three of them the first value, so one even draw
  // respects the weights. A negative weight counts as 0; cast to size_t it would become a huge
  // count.
  for (const CoinWeightInfo& each : weights)
    coinValues_.insert(coinValues_.end(), static_cast<size_t>(std::max(each.weight, 0)),
                       each.value);
}

std::string CoinHelper::CalculateCoinValue(int64_t totalBet, int jackpot, int64_t coin) {
  return jackpot >= 1 ? ConvertJackpotToString(jackpot) : CalculateCoinValue(totalBet, coin);
}
std::string CoinHelper::CalculateCoinValue(int64_t totalBet, int64_t coin) {
  // The grand jackpot comes here too, in coins: at a high bet the product doesn't fit.
  int64_t coins = 0;
  return __builtin_mul_overflow(totalBet, coin, &coins) ? "" : StringUtils::ToGeneralKMB(coins);
}
std::string CoinHelper::CalculateCoinValue(int64_t totalBet, const std::string& value) {
  auto coin = text::Parse<int64_t>(value);
  // At a bet of 200, "5" stands for 1000 coins. Text that is no number, such as a jackpot's name,
  // is used as it is.
  return coin ? CalculateCoinValue(totalBet, *coin) : value;
}

std::string CoinHelper::ConvertJackpotToString(int jackpot) {
  std::string name = JackpotCoinName(jackpot);
  return name.empty() ? std::to_string(jackpot) : name;
}

// --- strips

void CoinHelper::SetRandomReelStripsValueForCoins(ReelGroup& reels, std::string_view coinSymbolID,
                                                  int64_t totalBet) const {
  // The draw below is dereferenced, so it needs at least one value.
  if (coinValues_.empty()) return;
  DecorateStrips(reels, coinSymbolID,
                 [&] { return CalculateCoinValue(totalBet, *DrawOne(coinValues_)); });
}

void CoinHelper::SetReelStripsStopValueWithCoinDatas(ReelGroup& reels,
                                                     std::string_view coinSymbolID,
                                                     int64_t totalBet, const CoinManager& coins,
                                                     const std::vector<ReelStopInfo>& stopInfos) {
  for (const CoinInfo& coin : coins.Coins()) {
    auto stop = std::ranges::find(stopInfos, coin.ReelIndex, &ReelStopInfo::reelIndex);
    // Coins of later respins and the grand jackpot have another order, and belong to no stop of
    // this spin.
    if (coin.Order != 0 || stop == stopInfos.end()) continue;
    ReelStrip& strip = reels.GetReel(coin.ReelIndex)->reelStrip;
    // A reel that stops at 40 has its row 2 at place 42 of the strip.
    int position = stop->stopIndexOnReelStrip + coin.MainSymbolIndex;
    // A place where a beetle will make the coin still has another symbol.
    if (strip.GetID(position) == coinSymbolID)
      strip.SetValue(position, CalculateCoinValue(totalBet, coin));
  }
}

// --- the answer

void CoinManager::UpdateCoins(const SlotMachineInfo& info) {
  // Pointers that the getters returned for the previous answer end here.
  coins_.clear();
  int cells = info.ReelColumn * info.ReelRow;
  for (auto [order, pos, amount, jackpot] :
       SpinExtras(info).Groups<EXTRA_LENGTH_PER_ITEM>(START_EXTRA_INDEX)) {
    CoinInfo coin{
        .Order = static_cast<int>(order), .Coin = amount, .Jackpot = static_cast<int>(jackpot)};
    // The link game adds the coins up in 64 bits.
    const auto unit = static_cast<double>(coin.IsJackpot() ? 1 : info.CurrentTotalBet());
    // The product is formed in double, since in 64-bit integers it could overflow before it is
    // checked. A coin that fails is left out.
    if (!CheckAmount(static_cast<double>(amount) * unit)) continue;
    coin.Value = CoinHelper::CalculateCoinValue(info.CurrentTotalBet(), coin);
    LogDebug("[coin] pos : {0}, coin : {1}, jackpot : {2}, value : {3}", pos, coin.Coin,
             coin.Jackpot, coin.Value);
    if (coin.IsGrand()) {
      // With -1 in both, no respin and no cell of the board matches this coin.
      coin.Order = coin.Pos = -1;
    } else if (pos < 0 || pos >= cells) {
      LogWarning(Format("[coin] no cell {0}", pos));
      continue;
    } else {
      coin.Pos = static_cast<int>(pos);
      // With five columns, cell 7 is reel 2, row 1.
      SymbolPosition place = SlotMachineUtils::ConvertIndexToSymbolPositionIndexes(
          coin.Pos, info.ReelColumn, info.ReelRow);
      coin.ReelIndex = place.reelIndex;
      coin.MainSymbolIndex = place.mainIndex;
    }
    coins_.push_back(std::move(coin));
  }
}

const CoinInfo* CoinManager::GetCoinInfoAtPos(int pos) const {
  auto found = std::ranges::find(coins_, pos, &CoinInfo::Pos);
  return found == coins_.end() ? nullptr : &*found;
}

const CoinInfo* CoinManager::GetGrand() const {
  // Looks at the last coin alone, so it relies on the answer listing the grand jackpot at the end;
  // UpdateCoins doesn't sort.
  const CoinInfo* last = GetLastCoinInfo();
  return last && last->IsGrand() ? last : nullptr;
}

int CoinManager::GetCountAtOrder(int order) const {
  return static_cast<int>(std::ranges::count(coins_, order, &CoinInfo::Order));
}

}  // namespace slots::s1020
