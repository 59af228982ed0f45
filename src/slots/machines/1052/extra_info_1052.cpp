/*
 * Turns the flat list of extras in a spin's answer into bonus points, wheel wedges, an average bet
 * and one record for each cell, and answers questions about them. ExtraInfoUpdate rebuilds the
 * records from the current answer, so lookups hand out copies. The feature kind, set by
 * OnChangeFeatureState, decides which records a cell lookup reads and when a grid counts as full.
 * It must therefore be up to date before an answer is read.
 */
#include "slots/machines/1052/extra_info_1052.h"

#include "engine/text/format.h"
#include "slots/framework/foundation/extensions.h"
#include "slots/machines/1052/slot_machine_1052.h"

namespace slots::s1052 {

FIELDS(ExtraInfo1052)
METHODS(ExtraInfo1052, OnChangeFeatureState)

namespace {

using CellRecord = ExtraInfo1052::RespinInfo;

constexpr std::string_view kLogRule = "-----------------------------------------------------";

// By wedge of the outer wheel.
const std::vector<ExtraInfo1052::WedgeInfo> wildWedgeInfos[] = {
    {{1, 2}, {3, 2}},
    {{2, 1}, {2, 2}, {4, 0}, {4, 1}, {4, 2}, {4, 3}},
    {{1, 1}, {1, 2}, {3, 1}, {3, 2}},
    {{1, 0}, {1, 1}, {1, 2}, {1, 3}, {3, 0}, {3, 1}, {3, 2}, {3, 3}},
    {{1, 1}, {1, 2}, {2, 1}, {2, 2}, {3, 1}, {3, 2}},
    {{1, 2}, {2, 2}, {3, 2}},
    {{2, 0}, {2, 1}, {2, 2}, {2, 3}},
    {{1, 1}, {1, 3}, {2, 2}, {3, 1}, {3, 3}}};

// One number is matched as a link index, two as reel and row. The result is a copy and outlives
// the next rebuild of the lists.
template <class... Place>
std::optional<CellRecord> FindRecord(const std::vector<CellRecord>& records, Place... place) {
  for (const CellRecord& record : records)
    if (record.MatchedRespinInfo(place...)) return record;
  return std::nullopt;
}

// Logs the records that pay, and counts them.
int CountPaying(const std::vector<CellRecord>& records) {
  int count = 0;
  for (const CellRecord& record : records) {
    // Only 0 means an empty cell. Negative values name jackpots and are counted too.
    if (record.PayValue == 0) continue;
    LogDebug(record.ToString());
    ++count;
  }
  return count;
}

}  // namespace

// Cells are numbered from the top left, row by row, while main indexes count from the bottom. With
// 5 columns and 4 rows, index 7 is reel 2 and main index 4 - 1 - 1 = 2.
void ExtraInfo1052::RespinInfo::SetIndex(int index, int count, bool super) {
  LinkIndex = index;
  ReelIndex = index % COLUMN_COUNT;
  MainSymbolIndex = (super ? SUPER_ROW_COUNT : NORMAL_ROW_COUNT) - 1 - index / COLUMN_COUNT;
  BedgeCount = count;
}

std::string ExtraInfo1052::RespinInfo::ToString() const {
  // The placeholders go by argument number, which is why the last argument is printed third.
  return Format("Reel {0} Main {1} Link {6} Count {2} Pay {3} Jackpot {4} Wheel {5}", ReelIndex,
                MainSymbolIndex, BedgeCount, PayValue, JackpotValue, WheelValue, LinkIndex);
}

// --- reading an answer

void ExtraInfo1052::Initialize() {
  if (!slotMachine) slotMachine = GetComponent<SlotMachine1052>();
  if (!info) info = slotMachine->Info;
  // Marks that there is no earlier value yet, so the first answer does not look like an increase.
  PrevBonusPoint = -1;
  ResetWheelIndex();
  ExtraInfoUpdate();
}

void ExtraInfo1052::ExtraInfoUpdate() {
  Extras extras = SpinExtras(*info);
  UpdateBonusPoints(extras);
  UpdateRespinInfo(extras);
  UpdateAvarageBet(extras);
}

void ExtraInfo1052::UpdateBonusPoints(const Extras& extras) {
  if (extras.Has(EXTRAS_BONUS_CURRENT)) {
    int points = extras.Int(EXTRAS_BONUS_CURRENT);
    // If the first answer has 40 points, both values become 40. With 45 in the next one, the
    // previous value is 40 and the current one 45.
    PrevBonusPoint = PrevBonusPoint == -1 ? points : CurrentBonusPoint;
    CurrentBonusPoint = points;
    SuperFreeBonusPoint = extras.Int(EXTRAS_BONUS_SUPERFREE);
    // The server counts wedges from 1, and need not repeat them during a super game.
    auto readWedge = [&](int at, int& index) {
      // Wedge 3 becomes index 2, and 0 or less becomes -1 for no wedge. In a super game a 0 leaves
      // the earlier index as it was.
      int wedge = std::max(extras.Int(at), 0);
      if (wedge != 0 || !IsSuperKind(currentFeature)) index = wedge - 1;
    };
    readWedge(EXTRAS_BONUS_WHEEL_INNER_INDEX, WheelInnerIndex);
    readWedge(EXTRAS_BONUS_WHEEL_OUTER_INDEX, WheelOuterIndex);
  } else {
    PrevBonusPoint = CurrentBonusPoint = SuperFreeBonusPoint = 0;
  }
  LogDebug("보너스 - 현재 : {0} ,슈퍼프리 : {1}", CurrentBonusPoint, SuperFreeBonusPoint);
  LogDebug("보너스 - 증가 : {0} , Inner {1}, Outer {2}", IsBonusPointIncreased(), WheelInnerIndex,
           WheelOuterIndex);
}

void ExtraInfo1052::UpdateRespinInfo(const Extras& extras) {
  baseRespinInfos.clear();
  linkRespinInfos.clear();
  IsLinkNextFree = false;

  for (int cell = 0; cell < EXTRAS_COUNT_SYMBOL; ++cell) {
    RespinInfo& record = baseRespinInfos.emplace_back();
    record.SetIndex(cell, extras.Int(EXTRAS_INDEX_SYMBOL_COUNT + cell), false);
    record.SetValue(extras.At(EXTRAS_INDEX_SYMBOL_VALUE + cell));
  }
  int baseCount = CountPaying(baseRespinInfos);
  // A shorter answer carries no link records, so that list stays empty and the grid is not tested
  // for being full.
  if (extras.Count() < EXTRAS_INDEX_LINK_WHEEL_VALUE + EXTRAS_COUNT_SUPER_SYMBOL) return;

  for (int cell = 0; cell < EXTRAS_COUNT_SUPER_SYMBOL; ++cell) {
    RespinInfo& record = linkRespinInfos.emplace_back();
    record.SetIndex(cell, 0, true);
    record.SetValue(extras.At(EXTRAS_INDEX_LINK_SYMBOL_VALUE + cell));
    record.SetJackpotValue(extras.At(EXTRAS_INDEX_LINK_JACKPOT_VALUE + cell));
    record.SetWheelValue(extras.At(EXTRAS_INDEX_LINK_WHEEL_VALUE + cell));
  }
  LogDebug(kLogRule);
  int linkCount = CountPaying(linkRespinInfos);
  LogDebug(kLogRule);

  // Each kind has its own measure of full: the normal game counts base records, the free games
  // count link records, and the super free game needs the larger grid.
  bool isFull =
      (currentFeature == FeatureKind::Normal && baseCount == EXTRAS_COUNT_SYMBOL) ||
      (currentFeature == FeatureKind::Free && linkCount == EXTRAS_COUNT_SYMBOL) ||
      (currentFeature == FeatureKind::SuperFree && linkCount == EXTRAS_COUNT_SUPER_SYMBOL);
  if (!isFull) return;
  slotMachine->AllLinkAppear();
  ExceptUpdateFullLink();
}

// A link game reads the link records, also where a full base grid has started it.
void ExtraInfo1052::ExceptUpdateFullLink() {
  LogDebug(kLogRule);
  LogDebug("[ExceptUpdateFullLink]");
  LogDebug(kLogRule);
  if (currentFeature == FeatureKind::Normal) {
    for (const RespinInfo& base : baseRespinInfos) {
      // The same index is used in both lists because both count from the top. Index 0 is main
      // index 2 in three rows and 3 in four, yet it is the top left cell in each. Only the pay
      // value is copied.
      RespinInfo& record = linkRespinInfos.at(base.LinkIndex);
      record.SetValue(base.PayValue);
      LogDebug(record.ToString());
    }
  } else {
    for (const RespinInfo& record : linkRespinInfos) LogDebug(record.ToString());
  }
  LogDebug(kLogRule);
}

void ExtraInfo1052::UpdateAvarageBet(const Extras& extras) {
  int64_t sum = extras.At(EXTRAS_BET_VALUE_INDEX), count = extras.At(EXTRAS_BET_COUNT_INDEX);
  // Both numbers must be at least 1, which also rules out a division by 0; otherwise the last
  // average stays. The division drops the remainder, so 1000 over 3 bets gives 333.
  if (sum >= 1 && count >= 1) AvarageBet = sum / count;
  LogDebug("UpdateAvarageBet : {0}", AvarageBet);
}

// --- features

void ExtraInfo1052::OnChangeFeatureState(FeatureKind kind) {
  currentFeature = kind;
  SetRestoreSymbol();
}

void ExtraInfo1052::SetRestoreSymbol() {
  Extras extras = SpinExtras(*info);
  // At the end of a link game, or with an answer too short to hold the block, the earlier list is
  // kept.
  if (info->IsLinkRespinEnd || extras.Count() < EXTRAS_INDEX_RESTORE_SYMBOL + EXTRAS_COUNT_SYMBOL)
    return;
  restoreSymbols = extras.Ints(EXTRAS_INDEX_RESTORE_SYMBOL, EXTRAS_COUNT_SYMBOL);
  // Cuts the list at its first 0, so 5, 3, 0, 7 leaves 5, 3. Without a 0 nothing is removed.
  restoreSymbols.erase(std::ranges::find(restoreSymbols, 0), restoreSymbols.end());
  LogDebug("** restoreSyms : " + LudraExtensions::ToEachString(restoreSymbols, ", "));
}

void ExtraInfo1052::ClearBonusPoints() {
  LogDebug("ClearBonusPoints");
  // The next answer with points takes this 0 as its previous value.
  CurrentBonusPoint = 0;
  ResetWheelIndex();
}

int ExtraInfo1052::GetRemainRespinCount() const { return info->LinkRespinRemainCount; }

// The server may have emptied the gauge already; the fourth row still tells.
bool ExtraInfo1052::IsSuperFreeFeature() const {
  if (CurrentBonusPoint >= SuperFreeBonusPoint) return true;
  // No points alone are not enough: the answer must also have as many symbols as the larger grid.
  return CurrentBonusPoint == 0 && info && std::ssize(info->GetSyms()) == EXTRAS_COUNT_SUPER_SYMBOL;
}

// --- cells

std::optional<CellRecord> ExtraInfo1052::GetRespinInfo(int reelIndex, int mainSymbolIndex) const {
  // In a link game each reel is a single cell, so the reel index serves as the link index and the
  // main index is not used.
  if (IsLinkKind(currentFeature)) return GetLinkInfo(reelIndex);
  if (IsFreeKind(currentFeature))
    return GetFreeInfo(reelIndex, mainSymbolIndex, IsSuperKind(currentFeature));
  return GetBaseInfo(reelIndex, mainSymbolIndex);
}

std::optional<CellRecord> ExtraInfo1052::GetLinkInfo(int linkIndex) const {
  std::optional<RespinInfo> found = FindRecord(linkRespinInfos, linkIndex);
  // The base records stand in when no link record matches, as after an answer without link
  // records.
  if (!found) found = FindRecord(baseRespinInfos, linkIndex);
  if (!found) LogDebug("GetLinkInfo return null => linkIndex {0}", linkIndex);
  return found;
}

std::optional<CellRecord> ExtraInfo1052::GetFreeInfo(int reelIndex, int mainSymbolIndex,
                                                     bool isSuper) const {
  // Row 0 of the three-row grid is therefore row 1 in the link records, and a super game needs no
  // shift.
  int row =
      isSuper ? mainSymbolIndex : mainSymbolIndex + 1;  // three rows are the top three of four
  std::optional<RespinInfo> found = FindRecord(linkRespinInfos, reelIndex, row);
  if (!found) LogDebug("GetFreeInfo return null => reelIndex {0} mainIndex {1}", reelIndex, row);
  return found;
}

std::optional<CellRecord> ExtraInfo1052::GetBaseInfo(int reelIndex, int mainSymbolIndex) const {
  std::optional<RespinInfo> found = FindRecord(baseRespinInfos, reelIndex, mainSymbolIndex);
  if (!found)
    LogDebug("GetBaseInfo return null => reelIndex {0} mainIndex {1}", reelIndex, mainSymbolIndex);
  return found;
}

// --- jackpots

void ExtraInfo1052::SetOverlapLinkJackpotList() {
  // Built anew from the link records. A negative pay value is passed on as the key of its jackpot.
  wonJackpots.Clear();
  for (const RespinInfo& record : linkRespinInfos)
    if (record.PayValue < 0) wonJackpots.Add(record.PayValue, record.JackpotValue);
}

// Gives one amount for each grade from -1 down to -length, so the first entry belongs to -1. It is
// the largest among the matching records, or 0 where there is none.
std::vector<int64_t> ExtraInfo1052::GetJackpotList(int length) const {
  std::vector<int64_t> amounts;
  for (int grade = -1; grade >= -length; --grade) {
    // The reference holds through the inner loop, because the vector grows only at the start of
    // the next round.
    int64_t& largest = amounts.emplace_back();
    for (const RespinInfo& record : linkRespinInfos)
      if (record.PayValue < 0 && (record.MatchedJackpotIndex(grade) || record.WheelValue == grade))
        largest = std::max(largest, record.JackpotValue);
  }
  return amounts;
}

// --- wild cells

std::vector<ExtraInfo1052::WedgeInfo> ExtraInfo1052::GetCurrentWedgeInfo() const {
  // The index is -1 when no wedge is set. The empty list returned then means that no cell is wild.
  if (WheelOuterIndex >= 0 && WheelOuterIndex < std::ssize(wildWedgeInfos))
    return wildWedgeInfos[WheelOuterIndex];
  LogWarning(Format("[ExtraInfo1052] the outer wheel has no wedge {0}", WheelOuterIndex));
  return {};
}

bool ExtraInfo1052::IsLinkSymbolCombineWild(int reelIndex, int mainSymbolIndex) const {
  bool isBoard = currentFeature == FeatureKind::SuperLink;  // whose reels are cells
  for (WedgeInfo cell : GetCurrentWedgeInfo()) {
    if (cell == WedgeInfo{reelIndex, mainSymbolIndex}) return true;
    // Turns the wedge's row, counted from the bottom, into a cell number counted from the top.
    // With 4 rows and 5 columns, cell {1, 2} lies in row 1 from the top and is number 1 * 5 + 1 =
    // 6.
    int rowFromTop = RespinInfo::SUPER_ROW_COUNT - 1 - cell.mainIndex;
    if (!isBoard || rowFromTop * RespinInfo::COLUMN_COUNT + cell.reelIndex != reelIndex) continue;
    LogDebug("IsLinkSymbolCombineWild : reelIndex {0}. mainIndex {1}, linkIndex {2}", reelIndex,
             mainSymbolIndex, reelIndex);
    return true;
  }
  return false;
}

}  // namespace slots::s1052
