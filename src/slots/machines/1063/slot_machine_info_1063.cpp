/*
 * Turns the extras of each answer into the fields that the machine plays from. Both SetData
 * overloads let the base class read the answer first and then run the update steps. The active
 * rows come before the lion feature, because the coin lists are cut to that height. Entering the
 * machine reads the pot but queues nothing for the wilds, while a spin also reads the free wheel
 * and the extra wilds.
 */
#include "slots/machines/1063/slot_machine_info_1063.h"

#include "slots/framework/machine/slot_machine_utils.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/common.h"

namespace slots::s1063 {

// One list per column exists from the start; later updates refill these lists in place and never
// change their number.
SlotMachineInfo1063::SlotMachineInfo1063(int reelColumn, int reelRow,
                                         SlotOrientationType orientation,
                                         JackpotWinType jackpotWinType)
    : SlotMachineInfo(reelColumn, reelRow, orientation, jackpotWinType),
      DpSymbolList(static_cast<size_t>(reelColumn)) {}

void SlotMachineInfo1063::SetData(const EnterData& enterData) {
  SlotMachineInfo::SetData(enterData);
  UpdateActiveRow();
  UpdateFuLionFeature();
  UpdatePotFeature(true);
}

void SlotMachineInfo1063::SetData(const SpinData& spinData, int machineCount, int reelColumn,
                                  int reelRow, bool includeFeatureToLineWin) {
  SlotMachineInfo::SetData(spinData, machineCount, reelColumn, reelRow, includeFeatureToLineWin);
  Extras values(extras);
  values.Require(EXTRAS_FREE_WHEEL_INDEX + 1);
  UpdateActiveRow();
  IsExpandReel = ActiveRow > FULION_REEL_VALID_ROW;
  FreeWheelIndex = values.Int(EXTRAS_FREE_WHEEL_INDEX);
  UpdateFuLionFeature();
  UpdateMoreWildFeature();
  UpdatePotFeature(false);
}

// Splits the bet so that the whole credit * bet is never formed, yet loses no fraction early:
// credit 7, bet 100 and 30 lines give 7 * 3 + 7 * 10 / 30 = 21 + 2 = 23. No lines gives 0.
int64_t SlotMachineInfo1063::ConvertCreditToDP(int64_t credit) const {
  int64_t lines = GetPaylinesCount(), bet = CurrentTotalBet();
  if (lines == 0) return 0;
  return SafeProduct(credit, bet / lines) + SafeProduct(credit, bet % lines) / lines;
}

void SlotMachineInfo1063::UpdateActiveRow() {
  int rows = IsFreespin || IsFreespinEnd ? Extras(extras).Int(EXTRAS_FREEGAME_ROW) : 0;
  // The coin cells end where the free game type begins, which caps the rows: (39 - 9) / 5 columns
  // = 6. A row count of 0 falls back to ReelRow.
  int mostRows = (EXTRAS_FREEGAME_TYPE - EXTRAS_DP) / ReelColumn;
  ActiveRow = rows > 0 ? std::min(rows, mostRows) : ReelRow;
}

void SlotMachineInfo1063::UpdateFuLionFeature() {
  // Reset ahead of the early return, so an answer without extras or symbols keeps no trigger from
  // the last one.
  CurrentFreeGameType = FreeGameType::None;
  IsFuLionFeatureTrigger = IsFuLionFeatureMysteryTrigger = IsFuLionFeatureNudge = false;
  FuLionFeatureNudgeCount = 0;
  if (extras.empty() || GetSyms().empty()) return;

  Extras values(extras);
  CurrentFreeGameType = static_cast<FreeGameType>(values.Int(EXTRAS_FREEGAME_TYPE));
  IsFuLionFeatureTrigger = values.At(EXTRAS_FULION_FEATURE_TRIGGER) == 1;
  IsFuLionFeatureMysteryTrigger = values.At(EXTRAS_FULION_FEATURE_TRIGGER) == 2;
  if (IsFuLionFeatureTrigger) {
    // The nudge is as long as the number of collect symbols missing from the first reel. With 3
    // rows, collects in rows 1 and 2 give -1, and collects in rows 0 and 1 give 1.
    int missing = 0, direction = 1;
    for (int row = 0; row < FULION_REEL_VALID_ROW; ++row) {
      if (SlotMachineUtils::ConvertSymbolIDFromSyms(GetSyms(), ReelColumn, ReelRow, 0, row) !=
          SYMBOL_ID_COLLECT)
        ++missing;
      else if (row == ReelRow - 1)
        direction = -1;
    }
    IsFuLionFeatureNudge = missing > 0;
    FuLionFeatureNudgeCount = direction * missing;
  }
  for (int column = 0; std::vector<int64_t> & coins : DpSymbolList) {
    coins.clear();
    // The extras list the top row first, so reading backwards puts the bottom row first. For
    // column 1 of 5 with 3 active rows the indexes are 20, 15 and 10.
    for (int fromTop = ActiveRow - 1; fromTop >= 0; --fromTop)
      coins.push_back(values.At(EXTRAS_DP + fromTop * ReelColumn + column));
    ++column;
  }
}

void SlotMachineInfo1063::UpdateMoreWildFeature() {
  int64_t mask = Extras(extras).At(EXTRAS_MORE_WILD_POS);
  IsMoreWildFeatureTrigger = mask != 0;
  MoreWildSymbolPositions =
      SlotMachineUtils::ConvertBinaryPosAsSymbolPos(ReelColumn, ReelRow, mask);
}

void SlotMachineInfo1063::UpdatePotFeature(bool ignorePotDatas) {
  Extras values(extras);
  int before = std::exchange(PotLevel, values.Int(EXTRAS_POT_LEVEL));
  IsPotUpgrade = before < PotLevel;
  // Missing extras read as level 0, which must not pass for a reset.
  IsPotReset = !extras.empty() && PotLevel == 0 && before > 0;
  IsPotTrigger = values.At(EXTRAS_POT_TRIGGER) == 1;
  JackpotWheelIndex = values.Int(EXTRAS_JACKPOT_INDEX);
  if (extras.empty() || ignorePotDatas || IsFreespinResult()) return;

  int wilds = static_cast<int>(std::ranges::count(GetSyms(), SYMBOL_ID_WILD_INT));
  int chosen = IsPotUpgrade || IsPotTrigger ? RandomInt(0, wilds) : -1;
  // Each wild gets an entry, and at most one of them carries the news; a trigger goes before an
  // upgrade. Entries are added behind those still queued.
  for (int wild = 0; wild < wilds; ++wild)
    PotDataQueue.push_back(wild != chosen ? PotData()
                           : IsPotTrigger ? PotData{.isTrigger = true}
                                          : PotData{.isUpgrade = true, .upgradeLevel = PotLevel});
}

}  // namespace slots::s1063
