/*
 * Turns the flat list of extras in a spin's answer into named values for the pot, the lock rows
 * and the jackpot upgrades. OnUpdateInfo has to run once for each answer, because it finds a rise
 * of the pot by comparing the new level with the one it stored last time.
 */
#include "slots/machines/1064/extra_info_1064.h"

#include "engine/text/format.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/common.h"

namespace slots::s1064 {

FIELDS(ExtraInfo1064)
FIELDS(Feature1064)

void ExtraInfo1064::Initialize() {
  if (!slotMachine) slotMachine = GetComponent<SlotMachine>();
  // OnUpdateInfo keeps the old level when the extras are too short, so the level needs a definite
  // start here.
  CurrentPotLevel = 0;
  OnUpdateInfo();
}

void ExtraInfo1064::OnUpdateInfo() {
  CurrentUnlockSymbolCount.clear();
  JackpotAddValue.clear();
  CurrentUnlockRowCount = JackpotUpgradeCount = 0;
  IsPotFeature = false;
  Extras extras = SpinExtras(*slotMachine->Info);
  if (!extras.Has(EXTRA_INDEX_POT_WIN)) return;

  CurrentUnlockSymbolCount = extras.Ints(EXTRA_INDEX_UNLOCK_ROW, EXTRA_COUNT_UNLOCK_ROW);
  CurrentUnlockRowCount = extras.Int(EXTRA_INDEX_UNLOCK_ROW_COUNT);
  LogDebug("{0}\n UnlockSymbolCount : {1}\n UnlockRowCount : {2}\n{0}", std::string(76, '-'),
           LudraExtensions::ToEachString(CurrentUnlockSymbolCount, ", "), CurrentUnlockRowCount);

  // The exchange stores the new level and returns the old one: going from 2 to 3 is an upgrade,
  // while an equal or lower level is not.
  int previousLevel = std::exchange(CurrentPotLevel, extras.Int(EXTRA_INDEX_POT_LEVEL));
  IsPotUpgrade = previousLevel < CurrentPotLevel;
  JackpotUpgradeCount = extras.Int(EXTRA_INDEX_POT_UPGRADE_COUNT);
  IsPotFeature = extras.At(EXTRA_INDEX_POT_WIN) != 0;
  ResultJackpotGrade = slotMachine->Info->SpinResult.JackpotGrade;
  LogDebug(
      "prevPotLv = {0}, CurrentPotLv = {1}, IsPotUpgrade = {2}, isPotFeature = {3}, "
      "JpCount = {4}, JpGrade = {5}",
      previousLevel, CurrentPotLevel, IsPotUpgrade, IsPotFeature, JackpotUpgradeCount,
      ResultJackpotGrade);

  // The upgrade values take indexes 9 to 13, so fewer than 14 extras leave the list empty and
  // GetAddValue returns 0.
  if (extras.Count() < EXTRA_INDEX_JACKPOT_UPGRADE + EXTRA_COUNT_JACKPOT_UPGRADE) return;
  JackpotAddValue = extras.Range(EXTRA_INDEX_JACKPOT_UPGRADE, EXTRA_COUNT_JACKPOT_UPGRADE);
  LogDebug("JackpotAddValue = {0}", LudraExtensions::ToEachString(JackpotAddValue));
}

int64_t ExtraInfo1064::GetAddValue(int jackpotGrade) const {
  return ItemAt(JackpotAddValue, jackpotGrade);
}

int64_t ExtraInfo1064::GetUpgradeValue(int jackpotGrade) const {
  // An add value of 500 with 3 upgrades gives 1500; without upgrades the result is 0.
  int64_t value = GetAddValue(jackpotGrade), result = SafeProduct(value, JackpotUpgradeCount);
  LogDebug("** GetUpgradeValue :: jackpotGrade {0}, value {1}, upgradeCount {2}, result = {3}",
           jackpotGrade, value, JackpotUpgradeCount, result);
  return result;
}

}  // namespace slots::s1064
