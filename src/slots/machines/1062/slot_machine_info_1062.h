/*
 * Sets the vocabulary of the machine: its modes, the server's ids for them, the positions of
 * values in the extras, and the ids of pays and symbols. The info class adds to the framework's
 * spin info three running totals, for spin match, candy free games and scatter free games. Each
 * total has its own call to add to it and its own call to reset it, so one feature can start over
 * while the others keep their sums.
 */
#pragma once
#include "slots/framework/machine/slot_machine_info.h"

namespace slots::s1062 {

// The order matters: BackgroundControl1062 tests mode >= SlotMode::Free to decide on the win
// panel, so Normal and Scatter must stay in front of Free, and the modes with a panel behind it.
enum class SlotMode { Normal, Scatter, Free, SpinMatch, CollectWin, UpgradeWin, MajorWin };
ENUM_NAMES(SlotMode, Normal, Scatter, Free, SpinMatch, CollectWin, UpgradeWin, MajorWin)

// The server names a game by the id of the candy that opens it.
enum class extraSlotMode : int64_t {
  NORMAL = 0,
  FREE_1 = 26,
  // The ids count on from FREE_1, so FREE_3 is 28, SPIN_MATCH 29 and MAJOR_WIN 32. An entry put in
  // between would shift those after it away from the server's ids.
  FREE_2,
  FREE_3,
  SPIN_MATCH,
  COLLECT_WIN,
  UPGRADE_WIN,
  MAJOR_WIN,
};

// The extras. Ranges are inclusive; grids run row by row from the top left.
enum : int {
  EXTRA_POT_STEP = 0,
  // The grids of the base and free reels take 15 places each, such as 2 to 16, and those of the
  // link reels 9, such as 32 to 40. The place of a cell is the start of its range plus its index.
  EXTRA_MISTERY_FLAG = 1,
  EXTRA_BASE_REEL_CANDY_PAY_INDEX_START = 2,
  EXTRA_BASE_REEL_CANDY_PAY_INDEX_END = 16,
  EXTRA_BASE_REEL_SYMBOL_INDEX_START = 17,
  EXTRA_BASE_REEL_SYMBOL_INDEX_END = 31,
  EXTRA_LINK_PAY_INDEX_START = 32,
  EXTRA_LINK_PAY_INDEX_END = 40,
  EXTRA_LINK_REEL_SYMBOL_INDEX_START = 41,
  EXTRA_LINK_REEL_SYBMOL_INDEX_END = 49,
  EXTRA_SPIN_MATCH_LEFT_SPIN = 50,
  EXTRA_NEXT_GAME_MODE = 51,
  EXTRA_CURRENT_GAME_MODE = 52,
  EXTRA_FREE_SYMBOL1_GAME_NUM = 53,
  EXTRA_FREE_SYMBOL2_GAME_NUM = 54,
  EXTRA_FREE_SYMBOL3_GAME_NUM = 55,
  EXTRA_BASE_CURRENT_CANDY_SYMBOL_INDEX = 56,
  EXTRA_MINI_GAME_DIRECT_PAY_LIST_INDEX_START = 57,
  EXTRA_MINI_GAME_DIRECT_PAY_LIST_INDEX_END = 63,
  EXTRA_MINI_GAME_UPGRADE_PAY_INDEX_START = 64,
  EXTRA_MINI_GAME_UPGRADE_PAY_INDEX_END = 71,
  EXTRA_FREE_REEL_CANDY_PAY_INDEX_START = 72,
  EXTRA_FREE_REEL_CANDY_PAY_INDEX_END = 86,
  EXTRA_FREE_REEL_SYMBOL_INDEX_START = 87,
  EXTRA_FREE_REEL_SYMBOL_INDEX_END = 101,
  EXTRA_FREE_CURRENT_CANDY_SYMBOL_INDEX = 102,
  EXTRA_CADNY_FREE_GAME_END_FLAG = 103,
  EXTRA_SCATTER_FREE_GAME_END_FLAG = 104,
  EXTRA_EX_FREE_REMAIN = 105,
  EXTRA_EX_FREE_TOTAL = 106,
  // Comes out as 107, one more than the last index, and so must stay last.
  EXTRA_COUNT
};

// The kinds of pays.
enum : int {
  NORMAL_PAY_FEATURE_ID = 0,
  // Shares 0 with the normal pays, so the id alone does not tell the two apart.
  SCATTER_FREE_PAY_FREATURE_ID = 0,
  CANDY_FREE_PAY_FEATURE_ID = 1,
  SPIN_MATCH_PAY_FEATURE_ID = 2,
  MAJOR_WIN_PAY_FEATURE_ID = 3,
  CANDY_FREE_TOTAL_PAY_FEATRUE_ID = 4,
};

// Symbol ids that follow each other.
struct IdRange {
  int first = 0, last = 0;

  int IndexOf(std::string_view id) const;  // -1: not among them
  bool Contains(std::string_view id) const { return IndexOf(id) >= 0; }
  std::vector<std::string> Ids() const;
};
inline constexpr IdRange NORMAL_SYMBOL_ID_LIST{1, 12};

// Adds the running totals of the features, which the machine keeps itself.
class SlotMachineInfo1062 : public SlotMachineInfo {
 public:
  using SlotMachineInfo::SlotMachineInfo;

  std::vector<int64_t> notProgJackpotCoins;  // exactly as sent
  int64_t TotalSpinMatchCoins = 0, TotalCandyFreeCoins = 0, TotalScatterFreeCoins = 0;
  bool IsExtraScatter = false;  // scatter free spins start, and no other game does

  using SlotMachineInfo::SetData;
  // Declaring this overload would hide the inherited ones of the same name, which is why the using
  // line stands above it.
  void SetData(const SpinData& spinData, int machineCount, int reelColumn, int reelRow,
               bool includeFeatureToLineWin) override;
  void SetSymList(const std::vector<int>& syms);

  // Takes the coins off the total without a lower bound, so they must have been counted in before:
  // a total of 500 less 200 leaves 300.
  void IgnoreFeatureCoin(int64_t coin) { TotalWinCoins -= coin; }
  void SetIsStackedTotalWin(bool isStacked) { IsStackedTotalWin = isStacked; }
  void SetTotalCandyPay(bool isStack, int64_t coin);
  void SetTotalWinCoin(int64_t coin);
  // Clears both flags, so afterwards the spin counts neither as a free spin nor as the end of the
  // free spins.
  void SetForceIsFreeSpin() { IsFreespinEnd = IsFreespin = false; }
  void SetForceScatterFreeSpin();

  void AddSpinMatchCoin(int64_t coin);
  void AddCandyFreeCoin(int64_t coin);
  void AddScatterFreeCoin(int64_t coin);
  void ResetTotalSpinMatichCoin() { TotalSpinMatchCoins = 0; }
  void ResetTotalCadnyFreeCoin() { TotalCandyFreeCoins = 0; }
  void ResetTotalScatterFreeCoin() { TotalScatterFreeCoins = 0; }

 protected:
  using SlotMachineInfo::SetJackpotCoins;
  // Takes shown and final by reference, so the lists of the caller can be changed in place.
  void SetJackpotCoins(bool updateWithJackpotWin, const std::vector<int64_t>& values,
                       std::vector<int64_t>& shown, std::vector<int64_t>& final,
                       const slots::SpinResult* spinResult) override;
};

}  // namespace slots::s1062
