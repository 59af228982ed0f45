#pragma once
// What some themes pack into the free and bonus lists of a spin's result.
#include "slots/legacy/records/game_start.h"

namespace client::legacy::SlotGameInfoExtend {

// The digits of the free-result multiplier, lowest first. Empty where there is none.
std::vector<int> GetFreeResultMultiplierList(const SlotInfoGameStart& info);

// A grid of 3 x 3 symbols for each round. None where no bonus was won.
std::optional<std::vector<Grid<int>>> GetZevadAzuvizBonusSymbolList(const SlotInfoGameStart& info);

struct PearlBonusInfo {
  int64_t total_score = 0;
  std::vector<int64_t> score_info;   // by round
  std::vector<Grid<int>> reel_info;  // by round, 3 rows of 5 cells: the pearl symbol, or 0
};
// None where the list is too short, or of a type that has no pearl.
std::optional<PearlBonusInfo> GetPearlBonusInfo(const SlotInfoGameStart& info, int64_t totalBet);

}  // namespace client::legacy::SlotGameInfoExtend
