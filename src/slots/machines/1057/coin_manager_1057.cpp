/*
 * Keeps a list of the coins that a game has produced, each with its spin, cell, amount and display
 * text. AddLinkData fills the list from the total bet and the reel layout, and the searches and
 * jackpot tests all go through Find. The texts then go onto the reels, either for the coins of
 * spin 0 or as random values for the strips.
 */
#include "slots/machines/1057/coin_manager_1057.h"

#include "engine/text/text.h"
#include "slots/framework/reels/symbols/coin_visual.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/common.h"

namespace slots::s1057 {

std::string CoinInfo::ToString() const {
  return Format("LinkData. spin: {0} jackpot: {1} ({2}) at ({3},{4}) pos: {5} valueStr: {6}", spin,
                jackpot, value, reelIndex, mainSymbolIndex, pos, valueString);
}

bool CoinManager1057::IsJackpotValue(std::string_view text) {
  return text == CoinVisual::VALUE_MAJOR || text == CoinVisual::VALUE_MINOR ||
         text == CoinVisual::VALUE_MINI;
}

std::string CoinManager1057::CoinValueToKMB(int64_t amount) {
  return StringUtils::ToGeneralKMB(amount);
}

// Joins the amount and the multiple of the bet: 5 bets at a total bet of 1000 give the text for
// 5000 followed by _5.
std::string CoinManager1057::OrdinaryValue(int64_t bets) const {
  return Format("{0}_{1}", CoinValueToKMB(SafeProduct(bets, info_->CurrentTotalBet())), bets);
}

// A negative jackpot marks an ordinary coin, whose value is a multiple of the total bet: 5 at a
// bet of 1000 is stored as 5000. For a jackpot coin the value is stored as it comes.
void CoinManager1057::AddLinkData(int spin, int symbolPos, int64_t value, int jackpot) {
  SymbolPosition place = PlaceOfCell(*reelGroup_, symbolPos);
  // A jackpot without a name leaves this empty, and the entry then shows the jackpot's number
  // instead.
  std::string text = jackpot < 0 ? OrdinaryValue(value) : JackpotCoinName(jackpot);
  coinInfoList_.push_back(
      {.spin = spin,
       .jackpot = jackpot,
       .pos = symbolPos,
       .value = jackpot < 0 ? SafeProduct(value, info_->CurrentTotalBet()) : value,
       .reelIndex = place.reelIndex,
       .mainSymbolIndex = place.mainIndex,
       .valueString = text.empty() ? std::to_string(jackpot) : text});
}

// --- searches

const CoinInfo* CoinManager1057::Find(const std::function<bool(const CoinInfo&)>& fits) const {
  // The earliest added match wins, and null means none. The pointer leads into the list itself, so
  // it is valid only while that entry stays in place.
  auto found = std::ranges::find_if(coinInfoList_, fits);
  return found == coinInfoList_.end() ? nullptr : &*found;
}

const CoinInfo* CoinManager1057::GetCoinInfoBySpin(int spin) const {
  return Find([=](const CoinInfo& coin) { return coin.spin == spin; });
}
const CoinInfo* CoinManager1057::GetCoinInfoByPos(int pos) const {
  // Entries with kGrandSpin are passed over even if their position matches, so a search by cell
  // never returns one.
  return Find([=](const CoinInfo& coin) { return coin.spin != kGrandSpin && coin.pos == pos; });
}
const CoinInfo* CoinManager1057::GetCoinInfoBySymbolPos(int reelIndex, int mainSymbolIndex) const {
  return Find([=](const CoinInfo& coin) {
    return coin.spin != kGrandSpin && coin.reelIndex == reelIndex &&
           coin.mainSymbolIndex == mainSymbolIndex;
  });
}

bool CoinManager1057::IsGrandJackpot() const {
  return Find([](const CoinInfo& coin) { return coin.jackpot == kGrandCoin; });
}
// True if a grand coin is there and every other coin comes from spin 0. One further coin from spin
// 2 makes it false.
bool CoinManager1057::IsBaseGrandJackpot() const {
  return IsGrandJackpot() &&
         !Find([](const CoinInfo& coin) { return coin.jackpot != kGrandCoin && coin.spin != 0; });
}

// --- the strips

void CoinManager1057::SetCoinValueOnMainReelStopped() const {
  for (const CoinInfo& coin : coinInfoList_)
    if (coin.spin == 0)
      SetLandingValue(*reelGroup_, info_->SpinResult, {coin.reelIndex, coin.mainSymbolIndex},
                      coin.valueString);
}

void CoinManager1057::UpdateLinkSymbolValueToRandom(ReelGroup& reels) const {
  DecorateStrips(reels, SYMBOL_COIN, [this] {
    std::string drawn = weightedRandom_.GetRandom();
    auto bets = text::Parse<int64_t>(drawn);
    // A drawn number is a multiple of the bet and becomes an amount. Anything else is taken as a
    // finished text and used unchanged.
    return bets ? OrdinaryValue(*bets) : drawn;
  });
}

}  // namespace slots::s1057
