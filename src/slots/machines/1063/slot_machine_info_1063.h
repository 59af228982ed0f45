#pragma once
#include "slots/framework/machine/slot_machine_info.h"

namespace slots::s1063 {

enum class FreeGameType { None, MoreFuLion, MoreWild };

// What one wild brings to the pot.
struct PotData {
  bool isUpgrade = false;
  int upgradeLevel = 0;
  bool isTrigger = false;
};

// Reads the extras of each answer. Those that it lacks count as 0.
class SlotMachineInfo1063 : public SlotMachineInfo {
 public:
  enum : int {
    EXTRAS_POT_LEVEL,
    EXTRAS_POT_TRIGGER,
    EXTRAS_JACKPOT_INDEX,
    EXTRAS_FULION_FEATURE_TRIGGER = 4,  // 1: while the reels stop; 2: after the wins
    EXTRAS_DP = 9,                      // the coin of each cell of the active rows, or 0
    EXTRAS_FREEGAME_TYPE = 39,
    EXTRAS_FREEGAME_ROW,
    EXTRAS_MORE_WILD_POS,
    EXTRAS_FREE_WHEEL_INDEX,
  };
  static constexpr int NORMAL_PAYLINE_INDEX = 0, EXPANDED_PAYLINE_INDEX = 1;
  static constexpr int FULION_REEL_VALID_ROW = 3, SYMBOL_ID_WILD_INT = 11;
  static constexpr std::string_view SYMBOL_ID_COLLECT = "21", SYMBOL_ID_WILD = "11";
  static constexpr std::array SYMBOL_ID_DP_LIST{"31", "32", "33", "34", "35", "36", "37", "38"};

  SlotMachineInfo1063(int reelColumn, int reelRow, SlotOrientationType orientation,
                      JackpotWinType jackpotWinType);

  bool IsFuLionFeatureTrigger = false, IsFuLionFeatureMysteryTrigger = false;
  bool IsFuLionFeatureNudge = false;
  int FuLionFeatureNudgeCount = 0;                 // below 0: downwards
  std::vector<std::vector<int64_t>> DpSymbolList;  // per column, from the bottom
  int ActiveRow = 0;                               // the rows in play, from the bottom
  bool IsExpandReel = false;
  FreeGameType CurrentFreeGameType = FreeGameType::None;
  bool IsMoreWildFeatureTrigger = false;
  std::vector<SymbolPosition> MoreWildSymbolPositions;
  int FreeWheelIndex = 0;
  int PotLevel = 0, JackpotWheelIndex = 0;
  bool IsPotUpgrade = false, IsPotReset = false, IsPotTrigger = false;
  std::deque<PotData> PotDataQueue;

  using SlotMachineInfo::SetData;
  void SetData(const EnterData& enterData) override;
  void SetData(const SpinData& spinData, int machineCount, int reelColumn, int reelRow,
               bool includeFeatureToLineWin) override;
  int64_t ConvertCreditToDP(int64_t credit) const;  // line bets to coins
  bool HasFuLion() const { return IsFuLionFeatureTrigger || IsFuLionFeatureMysteryTrigger; }

 private:
  void UpdateActiveRow();
  void UpdateFuLionFeature();
  void UpdateMoreWildFeature();
  void UpdatePotFeature(bool ignorePotDatas);
};

}  // namespace slots::s1063
