/*
 * Keeps the progress and wins of a mini-slot feature in the preferences, so that they survive a
 * restart. Begin stores the win that led to the feature and the spins of each slot, CountSpin and
 * AddWin update the record as it is played, and FeatureWin adds up the result. The stored totals
 * double as the sign that a feature is running, so Begin writes nothing until ClearSpins has reset
 * them.
 */
#include "slots/machines/1051/mini_slot_record_1051.h"

#include "engine/io/preferences.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "slots/machines/1051/slot_machine_1051.h"

namespace slots::s1051 {

namespace {

constexpr int kMiniSlots = SlotMachine1051::MINISLOT_COUNT;

int64_t ReadAmount(std::string_view key) {
  // Amounts are stored as decimal text; one that does not parse reads as 0.
  return text::Parse<int64_t>(Preferences::GetString(key)).value_or(0);
}
void WriteAmount(std::string_view key, int64_t amount) {
  Preferences::SetString(key, std::to_string(amount));
}

void LogRecord(std::string_view words) {
  LogDebug("<color=#00ff00ff>[1051. 5 vurad ede]</color> - {0}", words);
}
void LogMiniWins(int64_t coins) {
  LogRecord(
      Format("저장된 미니슬롯 당첨금 : Mini Hit Earn Coins : <color=#ffff00ff>{0}</color>", coins));
}

}  // namespace

// --- spins

bool MiniSlotRecord::IsRestartMiniSlot() {
  for (int i = 0; i < kMiniSlots; ++i)
    if (TotalSpins(i) > 0) return true;
  return false;
}

void MiniSlotRecord::Begin(const SlotMachineInfo& info, const std::vector<int>& spinCounts) {
  // Without this return, a later call would overwrite the stored starting win with that of a spin
  // inside the feature.
  if (IsRestartMiniSlot()) return;
  int64_t coins = info.SpinResult.WinCoinsTotal;  // without the free spins before this one
  WriteAmount(KEY_SLOT_1051_HIT_COINS, coins);
  WriteAmount(KEY_SLOT_1051_HIT_PEARLS, info.TotalWinPearls);
  WriteAmount(KEY_SLOT_1051_HIT_TICKETS, info.TotalWinTickets);
  LogRecord(
      Format("일반 당첨금 저장 : TotalWinCoin : <color=#ffff00ff>{0}</color> / TotalWinPearls : "
             "<color=#ffff00ff>{1}</color> / TotalWinTickets : <color=#ffff00ff>{2}</color>",
             coins, info.TotalWinPearls, info.TotalWinTickets));
  for (int i = 0; int count : spinCounts)
    Preferences::SetInt(Format(KEY_SLOT_1051_MINI_SPIN_TOTAL_COUNT, i++), count);
}

int MiniSlotRecord::TotalSpins(int miniSlot) {
  return Preferences::GetInt(Format(KEY_SLOT_1051_MINI_SPIN_TOTAL_COUNT, miniSlot));
}

int MiniSlotRecord::PlayedSpins(int miniSlot) {
  return Preferences::GetInt(Format(KEY_SLOT_1051_MINI_SPIN_COUNT, miniSlot));
}

int MiniSlotRecord::CountSpin(int miniSlot) {
  // The count stops at the total: with 5 spins, 2 played gives 3, and 5 played stays at 5.
  int count = std::min(PlayedSpins(miniSlot), TotalSpins(miniSlot) - 1) + 1;
  Preferences::SetInt(Format(KEY_SLOT_1051_MINI_SPIN_COUNT, miniSlot), count);
  return count;
}

void MiniSlotRecord::ClearSpins() {
  for (int i = 0; i < kMiniSlots; ++i) {
    Preferences::SetInt(Format(KEY_SLOT_1051_MINI_SPIN_COUNT, i), 0);
    Preferences::SetInt(Format(KEY_SLOT_1051_MINI_SPIN_TOTAL_COUNT, i), 0);
  }
}

// --- wins

void MiniSlotRecord::AddWin(const SpinResult& result) {
  int64_t stored = ReadAmount(KEY_SLOT_1051_MINI_HIT_COINS);
  // The first win takes the whole total of its result, later ones add just their hit: 300 at
  // first, then a hit of 50, makes 350.
  int64_t coins = stored > 0 ? stored + result.WinCoinsHit : result.WinCoinsTotal;
  WriteAmount(KEY_SLOT_1051_MINI_HIT_COINS, coins);
  LogMiniWins(coins);
}

int64_t MiniSlotRecord::FeatureWin(int64_t counted) {
  int64_t mini = ReadAmount(KEY_SLOT_1051_MINI_HIT_COINS);
  int64_t normal = ReadAmount(KEY_SLOT_1051_HIT_COINS);
  LogMiniWins(mini);
  LogRecord(
      Format("저장된 일반 당첨금 : Normal Hit Earn Coins : <color=#ffff00ff>{0}</color>", normal));
  // With 350 recorded and a starting win of 1000 the answer is 1350, whatever was counted. With
  // nothing recorded, a counted 400 gives 1400.
  return (mini > 0 ? mini : counted) + normal;
}

// FeatureWin reads these amounts, so it has to be called before they are cleared. The spin counts
// are left to ClearSpins.
void MiniSlotRecord::ClearWins() {
  for (std::string_view key :
       {KEY_SLOT_1051_HIT_COINS, KEY_SLOT_1051_HIT_PEARLS, KEY_SLOT_1051_HIT_TICKETS})
    WriteAmount(key, 0);
  LogRecord("일반 당첨금 초기화.");
  WriteAmount(KEY_SLOT_1051_MINI_HIT_COINS, 0);
  LogRecord("미니슬롯 당첨금 초기화.");
}

}  // namespace slots::s1051
