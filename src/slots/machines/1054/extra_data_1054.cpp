/*
 * Turns the raw extras of a spin's answer into flags, cell lists and coin amounts.
 * SlotMachineInfo1054 works while an answer is taken in: it carries the packed reel words past the
 * base class and corrects the free spin flags. ExtraDataManager1054 later copies the extras into
 * named fields, by itself only if autoUpdate is set, so those fields are a snapshot while GetExtra
 * reads the current answer. CoinManager1054 takes its amounts from that snapshot, so they are as
 * fresh as the last update.
 */
#include "slots/machines/1054/extra_data_1054.h"

#include "engine/text/text.h"
#include "slots/machines/1054/slot_machine_1054.h"
#include "slots/machines/common/common.h"
#include "slots/machines/common/direct_pay_table.h"

namespace slots::s1054 {

// --- the play model

std::vector<int> SlotMachineInfo1054::GetBaseSyms(int startIndex, int listSize) const {
  return SpinExtras(*this).Ints(startIndex, listSize, -1);
}

void SlotMachineInfo1054::ExtSetSyms(const std::vector<int>& syms) {
  // One negative id rejects the whole list, and the symbols already held stay as they are.
  // GetBaseSyms fills missing entries with -1, so an incomplete answer ends here.
  if (std::ranges::any_of(syms, [](int id) { return id < 0; }))
    return LogWarning("[SlotMachine1054] the extras lack the symbols under the frames");
  symsList.clear();
  AddSymsToList(syms);
  LogDebug("Change Extra Syms - " + LudraExtensions::ToEachString(syms));
}

void SlotMachineInfo1054::SetFreespins(bool freeStart, int freeRemained, int freeTotal,
                                       bool isRespin, bool isLinkRespin) {
  // Here free spins come before a link feature that is won with them, whose answers may go on to
  // announce them.
  bool isRepeated = IsFreespin && !IsLinkRespinStart && (IsLinkRespin || IsLinkRespinEnd);
  // The repeat test above reads the flags as the previous answer left them, so it has to come
  // before this call. The base is told that there is no link respin; the lines below allow for it
  // instead.
  SlotMachineInfo::SetFreespins(freeStart && !isRepeated, freeRemained, freeTotal, isRespin, false);
  IsTodoLinkFreespinEnd = GetExtra(INDEX_TODO_LINKSPIN_FREESPIN_END) == 1;
  // An end found by the base is held back during a link respin, unless the extra says that the
  // waiting link feature has ended the free spins. IsFreespin is derived from this, so the order
  // of the two lines matters.
  IsFreespinEnd = IsTodoLinkFreespinEnd || (IsFreespinEnd && !isLinkRespin);
  IsFreespin = freeTotal >= 1 && !IsFreespinEnd;
}

void SlotMachineInfo1054::SetExtras(const std::optional<std::vector<int64_t>>& values) {
  // The frame reels are packed into words that use all 64 bits, so they go around the base's bound.
  std::optional<std::vector<int64_t>> numbers = values;
  std::vector<int64_t> packed;
  constexpr size_t kFirstPacked = ExtraDataManager1054::INDEX_FRAME_REELS;
  // A list of 136 values or fewer has no packed words and goes to the base whole. Of 153 values,
  // the base gets the first 136 and the last 17 are set aside.
  if (numbers && numbers->size() > kFirstPacked) {
    packed.assign(numbers->begin() + kFirstPacked, numbers->end());
    numbers->resize(kFirstPacked);
  }
  SlotMachineInfo::SetExtras(numbers);
  // Appending puts the words back at INDEX_FRAME_REELS, which relies on the base having kept all
  // the values before them.
  extras.insert(extras.end(), packed.begin(), packed.end());
  bool isTenthSpin =
      GetExtra(INDEX_NORMAL_SPIN_COUNT) == SlotMachine1054::BASE_FRAMEHOLD_FEATURE_SPINCOUNT;
  // A link respin or its end rules the frames out, even when the spin count has reached its goal.
  IsFrameholdFeature =
      !IsLinkRespin && !IsLinkRespinEnd && (IsFreespin || IsFreespinEnd || isTenthSpin);
}

// A link game that comes with the free spins begins their total, which the first of them adds to.
void SlotMachineInfo1054::SetTotalWin(int64_t coins, int64_t pearls, int64_t tickets) {
  if (IsFreespin && !IsFreespinStart && FreespinCurrentCount == 0 && coins > 0)
    isReadyForFirstSpinInFreeGame = false;
  SlotMachineInfo::SetTotalWin(coins, pearls, tickets);
}

// --- the extras

FIELDS(ExtraDataManager1054, slotMachine, autoUpdate)

void ExtraDataManager1054::OnSlotMachineAwake() {
  slotMachine->OnStateChange.Add(this, [this](const std::string& state) {
    if (autoUpdate && (state == SlotMachineState::ENTER || state == SlotMachineState::SPIN_PRESTOP))
      UpdateExtraData();
  });
}

void ExtraDataManager1054::UpdateExtraData() {
  SetupExtras();
  LogDebug("[" + object->name + "] - UpdateExtraData Complete");
}

// A missing extra and one that really holds -1 read alike, so callers have to treat -1 as no
// value.
int64_t ExtraDataManager1054::GetExtra(int index) const {
  const SlotMachineInfo& info = *slotMachine->Info;
  return info.IsValidExtra(index) ? info.GetExtraValue(index) : -1;
}

// Reads the list again from the current answer at each call, so baseSymsArr can be newer than the
// other fields.
const std::vector<int>& ExtraDataManager1054::GetBaseSymsArr() {
  return SetupExtraList(baseSymsArr, INDEX_BASE_SYMS, SIZE_MAIN_SYMBOLS);
}

std::vector<int>& ExtraDataManager1054::SetupExtraList(std::vector<int>& list, int startIndex,
                                                       int listSize) const {
  return list = SpinExtras(*slotMachine->Info).Ints(startIndex, listSize, -1);
}
std::vector<int64_t>& ExtraDataManager1054::SetupExtraList(std::vector<int64_t>& list,
                                                           int startIndex, int listSize) const {
  return list = SpinExtras(*slotMachine->Info).Range(startIndex, listSize, -1);
}

// The mark of a link symbol is exactly -1. A negative cell becomes a huge index and gives false,
// as does any cell while the list is still empty.
bool ExtraDataManager1054::HoldsLinkSymbol(int cell) const {
  auto at = static_cast<size_t>(cell);
  return at < appearedLinkSymbolList.size() && appearedLinkSymbolList[at] == -1;
}

void ExtraDataManager1054::SetupExtras() {
  Extras extras = SpinExtras(*slotMachine->Info);
  SpinCount = GetBaseSpinCount();
  FrameHoldCount = GetFrameHoldCount();
  AddedLinkSymbolCount = GetExtra(INDEX_ADDED_LINKSYMBOL_COUNT);
  TotalLinkspinCoins = GetExtra(INDEX_TOTAL_LINKSPIN_COINS);
  NormalFrameHoldPosition = GetExtra(INDEX_NORMAL_FRAMEHOLD_POSITION);
  FreespinFrameHoldPosition = GetExtra(INDEX_FREESPIN_FRAMEHOLD_POSITION);
  // The cap works only upwards: a missing count stays -1.
  FreespinEntryCount =
      std::min(extras.Int(INDEX_FREESPIN_ENTRYCOUNT, -1), SlotMachine1054::SUPERBONUS_ENTRY_COUNT);
  SuperFreespinMultiple = extras.Int(INDEX_SUPERFREESPIN_MULTIPLE, -1);
  MysteryPosition = GetExtra(INDEX_MYSTERY_POSITION);
  SuperBonusGauge = extras.Int(INDEX_SUPERBONUS_GAUGE, -1);
  SuperBonusTotalGauge = extras.Int(INDEX_SUPER_BONUS_TOTAL_GAUGE, -1);
  AverageBet = GetExtra(INDEX_AVERAGEBET);
  CurrentNormalspinCount = GetExtra(INDEX_CURRENT_NORMALSPIN_COUNT);
  CurrentTotalBet = GetExtra(INDEX_CURRENT_TOTALBET);
  AccumulateAverageBet = GetExtra(INDEX_ACCUMULATE_AVERAGEBET);
  IsTodoLinkFreespinEndTrigger = GetExtra(INDEX_TODO_LINKSPIN_FREESPIN_END) == 1;

  SetupExtraList(framespinResultAtNormal, INDEX_FRAMESPIN_RESULT_NORMAL, SIZE_MAIN_SYMBOLS);
  SetupExtraList(framespinResultAtFreespin, INDEX_FRAMESPIN_RESULT_FREESPIN, SIZE_MAIN_SYMBOLS);
  SetupExtraList(appearedLinkSymbolList, INDEX_LINKSYMBOL_POSITION, SIZE_MAIN_SYMBOLS);
  SetupExtraList(baseSymsArr, INDEX_BASE_SYMS, SIZE_MAIN_SYMBOLS);
  SetupExtraList(dpCoinsBySymbol, INDEX_DPCOINS_BY_SYMBOL_ID, COUNT_DP_SYMBOL);
  SetupExtraList(frameReelsRawData, INDEX_FRAME_REELS, SIZE_FRAME_REELS);

  SetupPositions(normalFrameHoldPositionList, NormalFrameHoldPosition);
  SetupPositions(freespinFrameHoldPositionList, FreespinFrameHoldPosition);
  SetupPositions(mysteryPositionList, MysteryPosition);
}

void ExtraDataManager1054::SetupPositions(Cells& cells, int64_t mask) const {
  // Without a mask the cells of the last update remain. A mask of 0 is not missing and is
  // converted like any other.
  if (mask == -1) return;
  const SlotMachineInfo& info = *slotMachine->Info;
  cells = SlotMachineUtils::ConvertBinaryPosAsSymbolPos(info.ReelColumn, info.ReelRow, mask);
}

// --- coins

FIELDS(CoinManager1054, extraDataManager)

int64_t CoinManager1054::GetDPCoin(std::string_view symbolID) const {
  constexpr int kFirstCoin = 21;
  int id = text::Parse<int>(symbolID).value_or(-1);
  // Coin amounts are stored in order of id from 21 on, so "23" reads entry 2. Text that is not a
  // number becomes -1 before the id is tested.
  if (IsCoinID(id)) return DpCoins().at(id - kFirstCoin);
  return IsJackpotID(id) ? 0 : -1;
}

static AmountsByID AmountsOf(const CoinManager1054& coins) {
  AmountsByID amounts;
  // A jackpot passes with its 0, but a coin whose extra is missing reads -1 and is left out of the
  // amounts.
  for (std::string_view id : CoinManager1054::DP_SYMBOL_IDS)
    if (int64_t amount = coins.GetDPCoin(id); amount >= 0) amounts.emplace(id, amount);
  return amounts;
}

void CoinManager1054::SetReelstripCoinValue(ReelGroup& reels) const {
  PutAmountsOnStrips(reels, AmountsOf(*this));
}
void CoinManager1054::SetReelGroupCoinValue(ReelGroup& reels) const {
  PutAmountsOnSymbols(reels, AmountsOf(*this));
}
// Each of the two calls builds the amounts anew from the snapshot, so the extras have to be
// updated before this.
void CoinManager1054::UpdateDPCoins(ReelGroup& reels) const {
  SetReelstripCoinValue(reels);
  SetReelGroupCoinValue(reels);
}

}  // namespace slots::s1054
