#pragma once
#include "slots/machines/common/common.h"

namespace slots::s1047 {

enum class StepType { Empty, Wheel, Mega, Epic };
ENUM_NAMES(StepType, Empty, Wheel, Mega, Epic)
enum class FreeSpinMode { None, Freespin, PotFreespin };

// The wedges of the pot wheel's two rings, and those that the server has chosen.
struct WheelData {
  static constexpr int WHEEL_WEDGE_COUNT = 8;

  std::array<int, WHEEL_WEDGE_COUNT> InnerValues{};      // extra free spins
  std::array<int64_t, WHEEL_WEDGE_COUNT> OuterValues{};  // coins, in average bets
  int InnerIndex = 0, OuterIndex = 0;

  int ExtraSpin() const { return InnerValues.at(InnerIndex); }
  int64_t WinLineBetFactor() const { return OuterValues.at(OuterIndex); }
};

// Where the player is on the map, as the extras of the last answer tell. Step orders run from 1 to
// 25, after the start place 0; step indexes count from 0.
struct MapProgress1047 {
  static constexpr int TOTAL_STEP_COUNT = 25, TOTAL_STAGE = 5;
  static constexpr std::array<int, TOTAL_STAGE> stageTotalStep{3, 4, 5, 6, 7};

  std::array<int64_t, TOTAL_STAGE> stickyPoses{};
  std::array<int, TOTAL_STAGE> multiplierStepIndexes{-1, -1, -1, -1, -1};  // within each stage
  std::array<int, TOTAL_STAGE> multiplierValues{};
  int previousStepOrder = 0, currentStepOrder = 0, currentStageIndex = 0;
  int AccumulatedFreeSpinCount = 0;
  std::array<int, TOTAL_STEP_COUNT> addedFreeSpins{};  // by step index
  int gaugeCount = 0, gaugeTotal = 0;
  int64_t totalSpin = 0, totalBet = 0;
  std::vector<SymbolPosition> stickyWildPosList;
  bool isGaugePotStart = false;
  FreeSpinMode freeSpinMode = FreeSpinMode::None;
  WheelData wheelData;  // of the last answer that carried one
  float previousGauePercent = 0, currentGaugePercent = 0;
  int64_t AverageBet = 0;

  // Extras that are too short leave the progress as it is, and start no pot bonus.
  void Parse(const Extras& extras, int columns, int rows);

  static int GetStageIndexFrom(int stepOrder);  // -1 past the end of the map
  static StepType GetStepType(int stepOrder);
  static bool IsLastStepIndexOfStage(int stepOrder);
  static int GetSeriliazedStepIndex(int stageIndex, int stepIndexInStage);
  static int GetStepIndexInStage(int stepOrder, int stageIndex);

  bool IsMultiplierStep(int stepOrder) const;
  int GetMultiplierValue(int stepOrder) const;  // 1 without a multiplier
  int GetAddedFreeSpin(int stepIndex) const { return addedFreeSpins.at(stepIndex); }
  bool HasPotBonus() const { return isGaugePotStart && currentGaugePercent >= 1; }
  bool IsWheelBonusEnd() const { return isGaugePotStart && freeSpinMode == FreeSpinMode::None; }
  bool IsPotFreespin() const { return freeSpinMode == FreeSpinMode::PotFreespin; }
};

}  // namespace slots::s1047
