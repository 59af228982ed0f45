/*
 * Turns the extras of the last answer into pot levels, counters and one record for each cell of
 * the link grid. Initialize finds the machine and calls OnUpdateInfo, which rebuilds all records
 * and then lets SetUpgradeBindList work out which cells each upgrade symbol reaches. The queries
 * read those records and do not touch the answer. Jackpots take two steps:
 * SetOverlapLinkJackpotList collects the amounts, and GetOverlapLinkJackpot then takes them out
 * one at a time.
 */
#include "slots/machines/1061/extra_info_1061.h"

#include "engine/text/format.h"
#include "slots/machines/1061/link_symbol_manager_1061.h"
#include "slots/machines/common/common.h"

namespace slots::s1061 {

// --- records

void ExtraInfo1061::RespinInfo::SetIndex(int index) {
  LinkIndex = index;
  ReelIndex = index % COLUMN_COUNT;
  // The row is turned over, since cells count from the top and this counts from the bottom, from
  // 0. Cell 7 gives reel 2 and row 8 - 1 - 1 = 6; cell 39 gives reel 4 and row 0.
  MainSymbolIndex = ROW_COUNT - 1 - index / COLUMN_COUNT;
}

void ExtraInfo1061::RespinInfo::SetValue(int64_t payValue, int64_t resultUpgradeValue,
                                         int64_t jackpotValue) {
  PayValue = payValue;
  ResultUpgradeValue = resultUpgradeValue;
  ResultJackpotValue = jackpotValue;
}

std::string ExtraInfo1061::RespinInfo::ToString() const {
  return Format("Reel {0} Main {1} Link {2} Pay {3} ResultUpgrade {4},  ResultJackpot {5}",
                ReelIndex, MainSymbolIndex, LinkIndex, PayValue, ResultUpgradeValue,
                ResultJackpotValue);
}

void ExtraInfo1061::UpgradeSymbolInfo::SetInfo(int reelIndex, int id, int64_t currentValue) {
  ReelIndex = reelIndex;
  DirectPayID = id;
  CurrentValue = currentValue;
}

void ExtraInfo1061::UpgradeSymbolInfo::UpdateSyms(const std::vector<int>& respinList) {
  // The list also marks the cells already visited, so leftovers would cut the search short.
  UpgradeSyms.clear();
  UpdateConnectedPos(ReelIndex, respinList);
}

void ExtraInfo1061::UpgradeSymbolInfo::UpdateConnectedPos(int target,
                                                          const std::vector<int>& respinList) {
  int column = target % kLinkColumns;
  // Side neighbours beyond the edge become -1, which no list of cells contains. Without that, cell
  // 4 at the right edge would connect to cell 5, the first of the next row. Above and below need
  // no such test, as those numbers fall outside the grid.
  for (int next : {column > 0 ? target - 1 : -1, column < kLinkColumns - 1 ? target + 1 : -1,
                   target - kLinkColumns, target + kLinkColumns}) {
    if (!LudraExtensions::Contains(respinList, next) ||
        LudraExtensions::Contains(UpgradeSyms, next))
      continue;
    // Stored before the recursion; otherwise two neighbours would call each other without end. The
    // starting cell is not stored at the outset, but a neighbour adds it if respinList contains
    // it.
    UpgradeSyms.push_back(next);
    UpdateConnectedPos(next, respinList);
  }
}

std::string ExtraInfo1061::UpgradeSymbolInfo::ToString() const {
  return Format("Upgrade:: dp {0}, reelIndex {1}, currentValue {2}, UpgradeSyms {3}", DirectPayID,
                ReelIndex, CurrentValue, LudraExtensions::ToEachString(UpgradeSyms, ", "));
}

// --- reading the extras

FIELDS(ExtraInfo1061, linkSymbolManager)

static void LogSeparator() { LogDebug(std::string(76, '-')); }

void ExtraInfo1061::Initialize() {
  if (!slotMachine) slotMachine = GetComponent<SlotMachine>();
  OnUpdateInfo();
}

void ExtraInfo1061::OnUpdateInfo() {
  Extras extras = SpinExtras(*slotMachine->Info);
  // The last block starts at 173 and has 40 values, so a full answer has at least 213. With fewer,
  // the levels return to the default and the other members keep their values.
  if (extras.Count() < EXTRA_INDEX_RESULT_JACKPOT_VALUE + MAX_LINK_SYMBOL_COUNT) {
    PurplePotLevel = RedPotLevel = BluePotLevel = DEFAULT_POT_LEVEL;
    return;
  }

  auto readLevel = [&](int index, int& level) {
    // Extras count levels from 0, the members from 1. An extra of 2 after level 2 gives level 3
    // and reports an upgrade. The minimum keeps the added 1 from overflowing. Reaching the default
    // level is not reported, so going from the initial 0 to 1 is no upgrade.
    int before = std::exchange(level, std::min(extras.Int(index), INT32_MAX - 1) + 1);
    return before < level && level != DEFAULT_POT_LEVEL;
  };
  PurplePotUpgrade = readLevel(EXTRA_INDEX_POT_LEVEL_PURPLE, PurplePotLevel);
  RedPotUpgrade = readLevel(EXTRA_INDEX_POT_LEVEL_RED, RedPotLevel);
  BluePotUpgrade = readLevel(EXTRA_INDEX_POT_LEVEL_BLUE, BluePotLevel);
  SuperBonusLevel = extras.Int(EXTRA_INDEX_SUPER_BONUS_LEVEL);
  AverageBet = extras.At(EXTRA_INDEX_AVERAGE_BET);
  CurrentPotFeature = static_cast<PotFeatureType>(extras.Int(EXTRA_INDEX_PROGRESS_POT));
  CurrentLinkSymbolCount = extras.Int(EXTRA_INDEX_LINK_SYMBOL_COUNT);
  CurrentLinkLockRowCount = extras.Int(EXTRA_INDEX_LINK_LOCK_ROW_COUNT);
  UnlockMaxCount = extras.Int(EXTRA_INDEX_UNLOCK_MAX_COUNT);
  CurrentUnlockRowCount =
      extras.Ints(EXTRA_INDEX_LINK_UNLOCK_ROW_COUNT, EXTRA_COUNT_LINK_UNLOCK_ROW_COUNT);
  LogSeparator();
  LogDebug("[OnUpdateInfo]");
  LogDebug("PurplePotlv = {0}, RedPotLv = {1}, BluePotLv = {2}", PurplePotLevel, RedPotLevel,
           BluePotLevel);
  LogDebug("SuperBonusLv = {0}, AverageBet = {1}", SuperBonusLevel, AverageBet);
  LogDebug(
      "CurFeature = {0}, CurLikSymbolCount = {1}, CurLinkLockRowCount = {2}, UnlockMaxCount {3}",
      CurrentPotFeature, CurrentLinkSymbolCount, CurrentLinkLockRowCount, UnlockMaxCount);
  LogDebug("CurrentUnlockRowCount = {0}",
           LudraExtensions::ToEachString(CurrentUnlockRowCount, ", "));
  LogSeparator();

  // Pointers from GetRespinInfo and the reference from GetUpgradeRespinInfo lead into these
  // vectors, so don't hold on to their elements across an update.
  respinInfos.clear();
  upgradeInfos.clear();
  for (int cell = 0; cell < MAX_LINK_SYMBOL_COUNT; ++cell) {
    RespinInfo& record = respinInfos.emplace_back();
    record.SetIndex(cell);
    record.SetValue(extras.At(EXTRA_INDEX_LINK_VALUE + cell),
                    extras.At(EXTRA_INDEX_RESULT_UPGRADE_VALUE + cell),
                    extras.At(EXTRA_INDEX_RESULT_JACKPOT_VALUE + cell));
    int upgradeId = extras.Int(EXTRA_INDEX_UPGRADE_ID + cell);
    if (upgradeId > 0) {
      // The symbol table is searched by the id as text. An id that it does not know adds 0.
      const auto* added = linkSymbolManager->GetLinkSymbolInfo(std::to_string(upgradeId));
      upgradeInfos.emplace_back().SetInfo(cell, upgradeId, added ? added->DP : 0);
    }
    if (record.PayValue != 0 || upgradeId > 0) LogDebug(record.ToString());
  }
  // Has to follow the loop, because a connection may lead through cells that come later in the
  // grid.
  SetUpgradeBindList();
  LogSeparator();
}

void ExtraInfo1061::SetUpgradeBindList() {
  std::vector<int> upgraded;
  for (const RespinInfo& record : respinInfos)
    if (record.ResultUpgradeValue > 0) upgraded.push_back(record.LinkIndex);
  if (upgraded.empty()) return;
  LogSeparator();
  for (UpgradeSymbolInfo& upgrade : upgradeInfos) {
    // Each upgrade symbol searches by itself, so a cell that two of them reach is listed for both.
    upgrade.UpdateSyms(upgraded);
    LogDebug(upgrade.ToString());
  }
}

void ExtraInfo1061::SetNormalFeature() {
  // Without a pot feature the levels stay as they are; resetting them here would lose the progress
  // that was read.
  if (!HasPotFeature()) return;
  CurrentPotFeature = PotFeatureType::None;
  PurplePotLevel = RedPotLevel = BluePotLevel = DEFAULT_POT_LEVEL;
}

void ExtraInfo1061::SetPotFeature() {
  // Reads the whole answer again to bring back what SetNormalFeature removed. While a feature is
  // set, nothing is read.
  if (!HasPotFeature()) OnUpdateInfo();
}

// --- queries

bool ExtraInfo1061::GetPotUpgrade(PotFeatureType type) const {
  switch (type) {
    case PotFeatureType::Purple: return PurplePotUpgrade;
    case PotFeatureType::Red: return RedPotUpgrade;
    case PotFeatureType::Blue: return BluePotUpgrade;
    // A combination such as Purple with Red, 3, matches no case and gives false, so ask for one
    // pot at a time.
    default: return false;
  }
}

auto ExtraInfo1061::GetRespinInfo(int cell) const -> const RespinInfo* {
  for (const RespinInfo& record : respinInfos)
    if (record.MatchedRespinInfo(cell)) return &record;
  LogDebug("GetRespinInfo return null => reelIndex {0} mainIndex (x)", cell);
  return nullptr;
}

std::vector<int64_t> ExtraInfo1061::GetJackpotList(int length) const {
  std::vector<int64_t> amounts(static_cast<size_t>(length));
  for (const RespinInfo& record : respinInfos) {
    // Keeps the index below inside the list. With a length of 5, grades -1 to -5 pass and land on
    // 0 to 4; coins and wheel ids are above 0 and are skipped.
    if (record.PayValue >= 0 || record.PayValue < -length) continue;
    int64_t& amount = amounts[-record.PayValue - 1];
    // Two cells with grade -2 that pay 500 and 800 leave 800 at index 1. A grade that was not won
    // stays 0.
    amount = std::max(amount, record.ResultJackpotValue);
  }
  return amounts;
}

void ExtraInfo1061::SetOverlapLinkJackpotList(const std::function<bool(int cell)>& isOpen) {
  // Amounts that nobody took from an earlier round must not mix with the new ones.
  wonJackpots.Clear();
  // The records are in cell order, and that order decides which amount of a grade is added first.
  for (const RespinInfo& record : respinInfos)
    if (record.PayValue < 0 && isOpen(record.LinkIndex))
      wonJackpots.Add(record.PayValue, record.ResultJackpotValue);
}

}  // namespace slots::s1061
