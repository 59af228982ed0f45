#pragma once
#include "slots/framework/machine/slot_machine_info.h"

namespace slots::s1051 {

// What the preferences keep of a running mini-slot feature, for a player who leaves and comes back:
// the server tells neither how it began nor what it has won so far.
struct MiniSlotRecord {
  static constexpr std::string_view KEY_SLOT_1051_HIT_COINS = "KEY_SLOT_1051_HIT_COINS",
                                    KEY_SLOT_1051_HIT_PEARLS = "KEY_SLOT_1051_HIT_PEARLS",
                                    KEY_SLOT_1051_HIT_TICKETS = "KEY_SLOT_1051_HIT_TICKETS",
                                    KEY_SLOT_1051_MINI_HIT_COINS = "KEY_SLOT_1051_MINI_HIT_COINS",
                                    KEY_SLOT_1051_MINI_SPIN_COUNT =
                                        "KEY_SLOT_1051_MINI_SPIN_COUNT_{0}",
                                    KEY_SLOT_1051_MINI_SPIN_TOTAL_COUNT =
                                        "KEY_SLOT_1051_MINI_SPIN_TOTAL_COUNT_{0}";

  static bool IsRestartMiniSlot();  // a feature is under way
  // Does nothing while one is under way.
  static void Begin(const SlotMachineInfo& info, const std::vector<int>& spinCounts);
  static int TotalSpins(int miniSlot);
  static int PlayedSpins(int miniSlot);
  static int CountSpin(int miniSlot);  // returns the new count
  static void ClearSpins();

  static void AddWin(const SpinResult& result);
  // With the win that the feature began with. `counted` stands in for mini-slot wins not recorded.
  static int64_t FeatureWin(int64_t counted);
  static void ClearWins();
};

}  // namespace slots::s1051
