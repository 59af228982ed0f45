/*
 * Keeps the coins and lanterns of a link feature and writes values on the reels. AddLinkData works
 * out the reel, row and text of a cell once, and SetCoinValueOnMainReelStopped uses them as they
 * are.
 */
#include "slots/machines/1028/coin_manager_1028.h"

#include "slots/machines/common/common.h"

namespace slots::s1028 {

std::string CoinInfo::ToString() const {
  return Format("LinkData. spin: {0} symbol: '{1}' ({2}) at {3}", spin, id, value, pos);
}

void CoinManager1028::AddLinkData(int spin, std::string symbolID, int symbolPos, int64_t value) {
  SymbolPosition place = PlaceOfCell(*reelGroup_, symbolPos);
  coinInfoList_.push_back({spin, std::move(symbolID), symbolPos, value, place.reelIndex,
                           place.mainIndex, std::to_string(value)});
}

// Points into the list, so the result must not be used after AddLinkData or Clear.
const CoinInfo* CoinManager1028::GetCoinInfoByPos(int pos) const {
  auto found = std::ranges::find(coinInfoList_, pos, &CoinInfo::pos);
  return found == coinInfoList_.end() ? nullptr : &*found;
}

void CoinManager1028::SetCoinValueOnMainReelStopped() const {
  // Coins of later spins have not landed yet and are skipped.
  for (const CoinInfo& coin : coinInfoList_)
    if (coin.spin == 0)
      SetLandingValue(*reelGroup_, info_->SpinResult, {coin.reelIndex, coin.mainSymbolIndex},
                      coin.valueString);
}

void CoinManager1028::UpdateLinkSymbolValue(ReelGroup& reels) const {
  DecorateStrips(reels, BN1, [this] { return GetRandomCoinValue(); });
  for (const std::string& lantern : {BN2, BN3}) DecorateStrips(reels, lantern, [] { return ""; });
}

std::string CoinManager1028::GetRandomCoinValue() const {
  // The cast drops the fraction: 0.6 of a total bet of 12 is 7.2 and is written as 7.
  float coins = weightedRandom_.GetRandom() * static_cast<float>(info_->CurrentTotalBet());
  return std::to_string(static_cast<int64_t>(coins));
}

}  // namespace slots::s1028
