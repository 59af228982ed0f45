/*
 * Turns the extras of an answer into coin records and writes coin values on the reel strips.
 * SetCoinInfo rebuilds the records, each with its place, text and amount. The strips first get
 * random values for show, and SetReelStripStopCoinValue then writes the real ones where this
 * spin's coins land, so the records must be filled before it.
 */
#include "slots/machines/1023/coin_manager_1023.h"

#include "engine/text/text.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/common.h"

namespace slots::s1023 {

namespace {

struct Decoration {
  std::string_view value;  // total bets, or the name of a jackpot
  int weight, bigWeight;
};
// Weights count against the sum of their column: a small coin shows 1 in 55 of 430 draws. The
// zeros keep 1, 2 and 3 off big coins, whose column adds up to 275.
constexpr Decoration kDecorations[] = {
    {"1", 55, 0},   {"2", 50, 0},   {"3", 50, 0},   {"4", 45, 45},     {"5", 40, 40},
    {"6", 35, 35},  {"7", 30, 30},  {"8", 25, 25},  {"mini", 20, 20},  {"13", 15, 15},
    {"15", 15, 15}, {"20", 15, 15}, {"25", 15, 15}, {"minor", 10, 10}, {"major", 10, 10}};

}  // namespace

std::string CoinInfo::ToString() const {
  return Format(
      "RespinCount {0} / CoinPos {1} / CoinValueString {2} / JackpotKind {3} / ReelIndex {4} / "
      "MainSymbolIndex {5} / CoinValue {6} / CoinValueLong {7}",
      RespinCount, CoinPos, CoinValueString, JackpotKind, ReelIndex, MainSymbolIndex, CoinValue,
      CoinValueLong);
}

// --- the answer

void CoinManager1023::SetCoinInfo(ReelMode mode) {
  coinInfoList.clear();
  // The list is already cleared, so an answer without new extras leaves no coins from an earlier
  // spin.
  if (!HasNewExtras(*info_)) return;
  for (auto [respin, pos, value, jackpot] : SpinExtras(*info_).Groups<EXTRA_ITEM_LENGTH>(0)) {
    int kind = static_cast<int>(jackpot);
    // The grand jackpot gets -1 whatever the answer says, which keeps it apart from the coins of
    // this spin and of the respins.
    CoinInfo coin{.RespinCount = kind == kGrandCoin ? -1 : static_cast<int>(respin),
                  .CoinPos = static_cast<int>(pos),
                  .CoinValue = static_cast<int>(value),
                  .CoinValueString = GetCoinValue(value, kind),
                  .CoinValueLong = GetCoinValueLong(value, kind),
                  .JackpotKind = kind};
    SetCoinSymbolValue(coin.CoinPos, mode, coin);
    coinInfoList.push_back(std::move(coin));
  }
}

void CoinManager1023::SetCoinSymbolValue(int pos, ReelMode mode, CoinInfo& coin) const {
  SymbolPosition place = PlaceOfCell(*reelGroup_, pos);
  // In free spins the big reel stands in for reels 1 to 3, so a coin in any row of reel 2 is
  // placed at reel 5, index 0.
  if (mode == ReelMode::Free && IsContainFreeHideReel(place.reelIndex)) place = {kBigReelIndex, 0};
  coin.ReelIndex = place.reelIndex;
  coin.MainSymbolIndex = place.mainIndex;
}

std::string CoinManager1023::GetCoinValue(int64_t value, int jackpotKind) const {
  // An ordinary coin shows its amount shortened, the grand jackpot its amount in whole units, and
  // other jackpots their name. An unknown kind is logged and yields an empty text.
  if (jackpotKind == kOrdinaryCoin)
    return StringUtils::ToGeneralKMB(GetCoinValueLong(value, jackpotKind));
  if (jackpotKind == kGrandCoin) return InWholeUnits(value);
  std::string name = JackpotCoinName(jackpotKind);
  if (name.empty()) LogInfo(Format("{0}jackpotkind is wrong!!", jackpotKind));
  return name;
}

int64_t CoinManager1023::GetCoinValueLong(int64_t value, int jackpotKind) const {
  // Only ordinary coins are given in total bets: 5 at a total bet of 200 makes 1000. Jackpot
  // values are amounts already.
  return jackpotKind == kOrdinaryCoin ? SafeProduct(value, info_->CurrentTotalBet()) : value;
}

// --- the strips

int CoinManager1023::GetRandomValue() {
  // The draw yields a pointer into the table, and the subtraction makes it an index.
  return static_cast<int>(DrawByWeight(kDecorations, &Decoration::weight) - kDecorations);
}
int CoinManager1023::GetRandomValue_Free() {
  return static_cast<int>(DrawByWeight(kDecorations, &Decoration::bigWeight) - kDecorations);
}

std::string CoinManager1023::GetRandomCoinValue(bool isBigSymbol) const {
  auto value = kDecorations[isBigSymbol ? GetRandomValue_Free() : GetRandomValue()].value;
  // Jackpot names do not parse as numbers and are written as they are; 13 at a total bet of 100
  // becomes 1300.
  auto bets = text::Parse<int64_t>(value);
  return bets ? InWholeUnits(*bets * info_->CurrentTotalBet()) : std::string(value);
}

void CoinManager1023::Decorate(ReelStrip& strip, bool isBigReel) const {
  DecorateStrip(strip, kCoinID, [&] { return GetRandomCoinValue(isBigReel); });
  // Big coins draw from the big weights whichever reel they are on.
  DecorateStrip(strip, kBigCoinID, [&] { return GetRandomCoinValue(true); });
}

void CoinManager1023::SetReelStripStartCoinValue(ReelMode mode) const {
  if (mode != ReelMode::Free) return SetReelStripStartCoinValue(*reelGroup_);
  // The reels under the big one are left out, and the big reel, which is not part of the group, is
  // done separately.
  for (int column = 0; column < reelGroup_->Column(); ++column)
    if (!IsContainFreeHideReel(column)) Decorate(reelGroup_->GetReel(column)->reelStrip, false);
  Decorate(bigReel_->reelStrip, true);
}

void CoinManager1023::SetReelStripStartCoinValue(ReelGroup& reels) const {
  for (BaseReel& reel : reels.Reels()) Decorate(reel.reelStrip, false);
}

void CoinManager1023::SetReelStripStopCoinValue(const ReelStopInfo& bigReelStop) const {
  for (const CoinInfo& coin : GetCoinInfoList(0)) {
    // The big reel's stop index is handed in by the caller; outside free spins no coin is placed
    // there, so the default argument does.
    if (coin.ReelIndex == kBigReelIndex)
      bigReel_->reelStrip.SetValue(bigReelStop.stopIndexOnReelStrip, coin.CoinValueString);
    else
      SetLandingValue(*reelGroup_, info_->SpinResult, {coin.ReelIndex, coin.MainSymbolIndex},
                      coin.CoinValueString);
  }
}

}  // namespace slots::s1023
