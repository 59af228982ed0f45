#pragma once
#include "slots/machines/1052/feature_kind_1052.h"
#include "slots/machines/common/common.h"
#include "slots/machines/common/jackpot_grades.h"

namespace slots::s1052 {

// Reads the extras of each answer: the gauge, the wheel's result, and what each cell holds. Cells
// count row by row from the top left.
class ExtraInfo1052 : public Component {
  COMPONENT(ExtraInfo1052, Component)
 public:
  static constexpr int EXTRAS_INDEX_SYMBOL_COUNT = 0, EXTRAS_INDEX_SYMBOL_VALUE = 15;
  static constexpr int EXTRAS_BONUS_CURRENT = 30, EXTRAS_BONUS_SUPERFREE = 31;
  static constexpr int EXTRAS_BONUS_WHEEL_INNER_INDEX = 33, EXTRAS_BONUS_WHEEL_OUTER_INDEX = 34;
  static constexpr int EXTRAS_BET_VALUE_INDEX = 35, EXTRAS_BET_COUNT_INDEX = 36;
  static constexpr int EXTRAS_INDEX_LINK_SYMBOL_VALUE = 37, EXTRAS_INDEX_LINK_JACKPOT_VALUE = 57;
  static constexpr int EXTRAS_INDEX_LINK_WHEEL_VALUE = 77, EXTRAS_INDEX_RESTORE_SYMBOL = 97;
  static constexpr int EXTRAS_COUNT_SYMBOL = 15, EXTRAS_COUNT_SUPER_SYMBOL = 20;

  // One cell. Pay and wheel values are coins, or below zero a JackpotValueType.
  struct RespinInfo {
    static constexpr int COLUMN_COUNT = 5, NORMAL_ROW_COUNT = 3, SUPER_ROW_COUNT = 4;

    int LinkIndex = 0, ReelIndex = 0, MainSymbolIndex = 0;
    int BedgeCount = 0;  // spins for which it stays in the base game
    int64_t PayValue = 0, JackpotValue = 0, WheelValue = 0;

    void SetIndex(int index, int count, bool super);
    void SetValue(int64_t pay) { PayValue = pay; }
    void SetJackpotValue(int64_t value) { JackpotValue = value; }
    void SetWheelValue(int64_t value) { WheelValue = value; }
    bool MatchedRespinInfo(int linkIndex) const { return LinkIndex == linkIndex; }
    bool MatchedRespinInfo(int reelIndex, int mainSymbolIndex) const {
      return ReelIndex == reelIndex && MainSymbolIndex == mainSymbolIndex;
    }
    bool MatchedJackpotIndex(int index) const { return PayValue == index; }
    std::string ToString() const;
  };
  using WedgeInfo = SymbolPosition;  // a cell that a wedge of the outer wheel makes wild

  int PrevBonusPoint = 0, CurrentBonusPoint = 0, SuperFreeBonusPoint = 0;
  int WheelInnerIndex = -1, WheelOuterIndex = -1;
  bool IsLinkNextFree = false;
  int64_t AvarageBet = 0;
  std::vector<int> restoreSymbols;  // the base grid to show again after a feature

  void Initialize();
  void ExtraInfoUpdate();
  void OnChangeFeatureState(FeatureKind kind);
  void SetRestoreSymbol();
  void ClearBonusPoints();
  void ResetWheelIndex() { WheelInnerIndex = WheelOuterIndex = -1; }
  void SetLinkNextFreeFlag() { IsLinkNextFree = true; }

  int GetRemainRespinCount() const;
  bool IsBonusPointIncreased() const { return PrevBonusPoint < CurrentBonusPoint; }
  bool IsSuperFreeFeature() const;

  // A cell of the reels that are in play. On a link board the reel's index is the cell's.
  std::optional<RespinInfo> GetRespinInfo(int reelIndex, int mainSymbolIndex) const;
  std::optional<RespinInfo> GetLinkInfo(int linkIndex) const;
  std::optional<RespinInfo> GetFreeInfo(int reelIndex, int mainSymbolIndex, bool isSuper) const;
  std::optional<RespinInfo> GetBaseInfo(int reelIndex, int mainSymbolIndex) const;

  // Several symbols of one grade are each paid their own amount, in the order of their cells.
  void SetOverlapLinkJackpotList();
  int64_t GetOverlapLinkJackpot(int grade) { return wonJackpots.Take(grade); }
  std::vector<int64_t> GetJackpotList(int length) const;  // the largest amount of each grade

  std::vector<WedgeInfo> GetCurrentWedgeInfo() const;  // empty without a wedge
  bool IsLinkSymbolCombineWild(int reelIndex, int mainSymbolIndex) const;

 private:
  void UpdateBonusPoints(const Extras& extras);
  void UpdateRespinInfo(const Extras& extras);
  void ExceptUpdateFullLink();
  void UpdateAvarageBet(const Extras& extras);

  Ref<SlotMachine1052> slotMachine;
  Held<SlotMachineInfo> info;
  FeatureKind currentFeature = FeatureKind::Normal;
  std::vector<RespinInfo> baseRespinInfos, linkRespinInfos;
  WonJackpots wonJackpots;
};

}  // namespace slots::s1052
