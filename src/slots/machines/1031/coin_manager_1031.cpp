/*
 * Turns the extra values of a spin result into coin records, finds the locked cells and the coins
 * that slide together in the starting row, and puts value texts on the reel strips. SetCoinInfo
 * has to run first, since growth, payouts and landing values are looked up in its records.
 * SetReelStripStopCoinValue then derives the locks, from the locks the slides, and from the slides
 * the cells where the coins land. Records name the final cell of a coin, so CellBeforeSlide has to
 * map it back while the coin has not moved yet.
 */
#include "slots/machines/1031/coin_manager_1031.h"

#include "engine/text/text.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/common.h"

namespace slots::s1031 {

std::vector<int> CellsOfMask(int64_t mask) {
  std::vector<int> cells = CellsByColumn(kColumns, kRows);
  std::erase_if(cells, [mask](int cell) { return !SlotMachineUtils::IsInMask(mask, cell); });
  return cells;
}

std::string CoinInfo::ToString() const {
  return Format(
      "Respin {0} / CoinPos {1} / CoinString {2} / JackpotKind {3} / ReelIndex {4} / MainIndex {5} "
      "/ CoinValue {6} / CoinLockPos {7} / CurrentCoinValue {8} / FinalTotalBet {9}",
      RespinCount, CoinPos, CoinValueString, JackpotKind, ReelIndex, MainSymbolIndex, CoinValue,
      CoinLockPos, CurrentCoinValue, FinalTotalBet);
}

// --- coins

void CoinManager1031::SetCoinInfo() {
  coinInfoList.clear();
  Extras extras = SpinExtras(*info_);
  // With an empty lock mask no group is read: the list stays empty, and SetReelStripStopCoinValue
  // returns false.
  if (extras.At(EXTRA_INDEX_FIRST_LOCKPOS) == 0) return;
  for (auto [respin, pos, value, locks, jackpot, finalBets] :
       extras.Groups<EXTRA_ITEM_LENGTH>(START_EXTRA_INDEX)) {
    int kind = static_cast<int>(jackpot);
    // CurrentCoinValue counts total bets. An ordinary coin worth 3 grows to 4, while a jackpot
    // coin starts at 0, so that its first step makes it worth one total bet.
    coinInfoList.push_back({.RespinCount = static_cast<int>(respin),
                            .CoinPos = static_cast<int>(pos),
                            .CoinValue = value,
                            .CoinValueString = GetCoinValue(value, kind),
                            .CoinLockPos = static_cast<int>(locks),
                            .JackpotKind = kind,
                            .FinalTotalBet = static_cast<int>(finalBets),
                            .CurrentCoinValue = kind == kOrdinaryCoin ? value : 0});
    CoinInfo& coin = coinInfoList.back();
    SetCoinSymbolValue(coin.CoinPos, coin);
    LogDebug(coin.ToString());
  }
}

void CoinManager1031::SetCoinSymbolValue(int pos, CoinInfo& coin) const {
  SymbolPosition place = PlaceOfCell(*mainReelGroup_, pos);
  coin.ReelIndex = place.reelIndex;
  coin.MainSymbolIndex = place.mainIndex;
}

// An ordinary value is multiplied by the total bet, a grand one is already an amount, and the
// other kinds show a name. A kind without a name is logged and gives an empty text.
std::string CoinManager1031::GetCoinValue(int64_t value, int jackpotKind) const {
  if (jackpotKind == kOrdinaryCoin)
    return StringUtils::ToGeneralKMB(SafeProduct(value, info_->CurrentTotalBet()));
  if (jackpotKind == kGrandCoin) return StringUtils::ToGeneralKMB(value);
  std::string name = JackpotCoinName(jackpotKind);
  if (name.empty()) LogInfo(Format("{0}jackpotkind is wrong!!", jackpotKind));
  return name;
}

// The text follows the ordinary rule whatever the kind of the coin, which is how a jackpot name
// becomes an amount.
std::string CoinManager1031::UpdateCoinValuePerTotalBet(int pos) {
  auto coin = std::ranges::find(coinInfoList, pos, &CoinInfo::CoinPos);
  if (coin == coinInfoList.end()) return {};
  return coin->CoinValueString = GetCoinValue(++coin->CurrentCoinValue, kOrdinaryCoin);
}

// Reads the final value of the record, not the value grown so far, so the payout does not depend
// on how many growth steps were shown.
int64_t CoinManager1031::GetFinalCoinValue(int pos) const {
  const CoinInfo* coin = GetCoinInfoByPos(pos);
  return coin ? SafeProduct(coin->FinalTotalBet, info_->CurrentTotalBet()) : 0;
}

// --- the first chain

void CoinManager1031::SetupStartCoinLockPos() {
  coinLockPosList = CellsOfMask(SpinExtras(*info_).At(EXTRA_INDEX_FIRST_LOCKPOS));
}

// Of the rows with three locks, the one whose first lock comes last.
void CoinManager1031::SetupCoinMoveTarget() {
  moveTargets.clear();
  auto rowOf = [](int cell) { return cell / kColumns; };
  std::set<int> met;
  std::optional<int> chainRow;
  // Locks come column by column, and the insert succeeds only for the first lock of a row. With
  // locks 0, 1, 6, 2, 7, 8, row 0 is met in column 0 and row 1 in column 1, so row 1 is chosen.
  // Without a row of three there are no targets.
  for (int cell : coinLockPosList)
    if (met.insert(rowOf(cell)).second &&
        std::ranges::count(coinLockPosList, rowOf(cell), rowOf) >= 3)
      chainRow = rowOf(cell);
  if (chainRow) SetCoinSymbolMovePos(*chainRow, GetChainSymbolMoveType(*chainRow));
}

bool CoinManager1031::ShowsCoin(int cell) const {
  const std::vector<int>& syms = info_->GetSyms();
  return cell < std::ssize(syms) && std::to_string(syms[cell]) == coinSymbolID;
}

// Coins in columns 0, 1, 4 give Left, 0, 3, 4 give Right, and 0, 2, 4 give Center. Left is tested
// first, so 1, 2, 3 is Left too.
auto CoinManager1031::GetChainSymbolMoveType(int row) const -> MoveType {
  auto hasPairAround = [&](int column) {
    int cell = row * kColumns + column;
    return ShowsCoin(cell) && (ShowsCoin(cell - 1) || ShowsCoin(cell + 1));
  };
  return hasPairAround(1) ? MoveType::Left : hasPairAround(3) ? MoveType::Right : MoveType::Center;
}

void CoinManager1031::SetCoinSymbolMovePos(int row, MoveType type) {
  int first = row * kColumns, last = first + kColumns - 1;
  if (type == MoveType::Left) CloseUp(first, 1);
  if (type == MoveType::Right) CloseUp(last, -1);
  // In row 0 the coin of cell 0 goes to 1 and that of cell 4 to 3, next to the one in the middle.
  if (type == MoveType::Center)
    moveTargets.insert(moveTargets.end(), {{first + 1, first}, {last - 1, last}});
}

// The first coin from that end stays; each further one slides into the nearest gap behind it.
void CoinManager1031::CloseUp(int first, int step) {
  // Coins in cells 0, 1, 4 from the left: 0 and 1 stay, 2 and 3 become gaps, and 4 slides into 2.
  // Cell 4 is then a gap itself, and gaps that nothing fills keep -1.
  bool hasMetCoin = false;
  for (int i = 0, cell = first; i < kColumns; ++i, cell += step) {
    if (!hasMetCoin) {
      hasMetCoin = ShowsCoin(cell);
      continue;
    }
    if (ShowsCoin(cell)) {
      auto gap = std::ranges::find(moveTargets, -1, &MoveTarget::from);
      if (gap == moveTargets.end()) continue;
      // Has to be set before the push_back below, which can invalidate the iterator.
      gap->from = cell;
    }
    moveTargets.push_back({cell});
  }
}

int CoinManager1031::CellBeforeSlide(int pos) const {
  auto move = std::ranges::find(moveTargets, pos, &MoveTarget::to);
  return move == moveTargets.end() || move->from == -1 ? pos : move->from;
}

bool CoinManager1031::SlidesAway(int cell) const {
  return std::ranges::count(moveTargets, cell, &MoveTarget::from) > 0;
}

// --- the strips

std::string CoinManager1031::GetRandomCoinValue() const {
  // A drawn number is a count of total bets and becomes an amount; a word such as mini does not
  // parse and is shown as it is.
  std::string drawn = coinValues_.GetRandom();
  auto bets = text::Parse<int64_t>(drawn);
  return bets ? GetCoinValue(*bets, kOrdinaryCoin) : drawn;
}

void CoinManager1031::SetReelStripStartCoinValue() const {
  DecorateStrips(*mainReelGroup_, coinSymbolID, [this] { return GetRandomCoinValue(); });
}

void CoinManager1031::SetReelStripInitialize(ReelGroup& reels) {
  DecorateStrips(reels, coinSymbolID, [] { return ""; });
}

bool CoinManager1031::SetReelStripStopCoinValue() {
  SetupStartCoinLockPos();
  SetupCoinMoveTarget();
  // The reels stop before the slide, so the value goes to the source cell; this needs the move
  // targets set up just above.
  for (const CoinInfo& coin : GetCoinInfoList(0))
    SetLandingValue(*mainReelGroup_, info_->SpinResult,
                    PlaceOfCell(*mainReelGroup_, CellBeforeSlide(coin.CoinPos)),
                    coin.CoinValueString);
  return !coinInfoList.empty();
}

}  // namespace slots::s1031
