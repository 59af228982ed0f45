/*
 * Turns the flat list of numbers in a server answer into map progress, and converts step orders
 * into stages and places. Parse reads the fields strictly by position, clamps the values that
 * later serve as indexes, then derives the stage, the gauge fill and the average bet. The static
 * helpers rest on the running sums of stageTotalStep, which end the stages at orders 3, 7, 12, 18
 * and 25.
 */
#include "slots/machines/1047/map_progress_1047.h"

#include "engine/text/format.h"
#include "slots/framework/machine/slot_machine_utils.h"

namespace slots::s1047 {
namespace {

// Reads the extras one after the other. A mask keeps the low bits.
class ExtrasReader {
 public:
  explicit ExtrasReader(const Extras& extras) : extras_(extras) {}

  // The fold over the comma runs from left to right, so the order of the arguments has to match
  // the order of the extras.
  void Read(auto&... fields) { (ReadOne(fields), ...); }

 private:
  template <class T>
  void ReadOne(T& field) {
    // An array takes one extra per element. Types other than int go through At and a cast, which
    // cuts a uint32_t down to its low 32 bits.
    if constexpr (std::ranges::range<T>)
      for (auto& item : field) ReadOne(item);
    else if constexpr (std::same_as<T, int>)
      field = extras_.Int(next_++);
    else
      field = static_cast<T>(extras_.At(next_++));
  }

  const Extras& extras_;
  // Carries on between calls to Read, so the wheel's values are read from index 49 on.
  int next_ = 0;
};

void KeepInRange(int& value, int last, std::string_view name) {
  if (value < 0 || value > last) LogWarning(Format("{0} {1} is out of range", name, value));
  value = std::clamp(value, 0, last);
}

}  // namespace

void MapProgress1047::Parse(const Extras& extras, int columns, int rows) {
  // 49 is three arrays of 5, one of 25 and 9 single values; the wheel adds two rings of 8 and two
  // indexes, 18 in all. A new field in Read changes these counts.
  constexpr int kCountWithoutWheel = 49, kCountWithWheel = 67;
  // Done before the length check, so that extras that are too short leave previous and current
  // equal and no change is seen.
  previousStepOrder = currentStepOrder;
  previousGauePercent = currentGaugePercent;
  isGaugePotStart = false;
  if (!extras.Require(kCountWithoutWheel)) return;

  ExtrasReader reader(extras);
  uint32_t stickyMask = 0;
  int64_t potStart = 0;
  reader.Read(stickyPoses, multiplierStepIndexes, multiplierValues, currentStepOrder,
              AccumulatedFreeSpinCount, addedFreeSpins, gaugeCount, gaugeTotal, totalSpin, totalBet,
              stickyMask, potStart, freeSpinMode);
  KeepInRange(currentStepOrder, TOTAL_STEP_COUNT, "step order");
  currentStageIndex = GetStageIndexFrom(currentStepOrder);
  stickyWildPosList = SlotMachineUtils::ConvertBinaryPosAsSymbolPos(columns, rows, stickyMask);
  isGaugePotStart = potStart == 1;
  currentGaugePercent =
      gaugeTotal == 0 ? 0
                      : Clamp01(static_cast<float>(gaugeCount) / static_cast<float>(gaugeTotal));
  // Integer division drops the rest: 1000 over 3 spins gives 333.
  AverageBet = totalSpin <= 0 ? 0 : totalBet / totalSpin;

  // Without wheel values, wheelData keeps what an earlier answer left in it.
  if (!isGaugePotStart || extras.Count() == kCountWithoutWheel) return;
  extras.Require(kCountWithWheel);
  reader.Read(wheelData.InnerValues, wheelData.OuterValues, wheelData.InnerIndex,
              wheelData.OuterIndex);
  KeepInRange(wheelData.InnerIndex, WheelData::WHEEL_WEDGE_COUNT - 1, "inner wedge");
  KeepInRange(wheelData.OuterIndex, WheelData::WHEEL_WEDGE_COUNT - 1, "outer wedge");
}

// Finds the first stage whose last order is not below stepOrder: 3 gives stage 0, 4 gives stage 1,
// and the start place 0 also counts as stage 0.
int MapProgress1047::GetStageIndexFrom(int stepOrder) {
  for (int stage = 0; stage < TOTAL_STAGE; ++stage)
    if (stepOrder <= GetSeriliazedStepIndex(stage + 1, 0)) return stage;
  return -1;
}

StepType MapProgress1047::GetStepType(int stepOrder) {
  if (stepOrder == 0) return StepType::Empty;
  // Tested before the stage end, because 25 closes the last stage too and would otherwise come out
  // as Mega.
  if (stepOrder >= TOTAL_STEP_COUNT) return StepType::Epic;
  return IsLastStepIndexOfStage(stepOrder) ? StepType::Mega : StepType::Wheel;
}

bool MapProgress1047::IsLastStepIndexOfStage(int stepOrder) {
  return stepOrder == GetSeriliazedStepIndex(GetStageIndexFrom(stepOrder) + 1, 0);
}

// Adds the lengths of the stages before stageIndex: stage 2 with index 1 gives 3 + 4 + 1 = 8. The
// min keeps the loop inside the table.
int MapProgress1047::GetSeriliazedStepIndex(int stageIndex, int stepIndexInStage) {
  for (int stage = 0; stage < std::min(stageIndex, TOTAL_STAGE); ++stage)
    stepIndexInStage += stageTotalStep[stage];
  return stepIndexInStage;
}

int MapProgress1047::GetStepIndexInStage(int stepOrder, int stageIndex) {
  // Order 5 in stage 1 gives 5 - 1 - 3 = 1; the start place gives -1.
  return stepOrder - 1 - GetSeriliazedStepIndex(stageIndex, 0);
}

bool MapProgress1047::IsMultiplierStep(int stepOrder) const {
  int stage = GetStageIndexFrom(stepOrder);
  if (stage < 0) return false;
  int index = multiplierStepIndexes[stage];
  // The test for -1 matters at the start place, whose own index is -1 and would match a stage
  // without a multiplier.
  return index != -1 && index == GetStepIndexInStage(stepOrder, stage);
}

int MapProgress1047::GetMultiplierValue(int stepOrder) const {
  if (!IsMultiplierStep(stepOrder)) return 1;
  return multiplierValues[GetStageIndexFrom(stepOrder)];
}

}  // namespace slots::s1047
