#include "slots/legacy/records/game_info_extend.h"

namespace client::legacy::SlotGameInfoExtend {

namespace {

// Cells of so many bits each, row by row from the lowest bits on.
Grid<int> UnpackCells(int packed, int rows, int columns, int bits, int factor = 1) {
  Grid<int> grid(rows, std::vector<int>(columns));
  for (std::vector<int>& row : grid)
    for (int& cell : row) {
      cell = (packed & ((1 << bits) - 1)) * factor;
      packed >>= bits;
    }
  return grid;
}

}  // namespace

std::vector<int> GetFreeResultMultiplierList(const SlotInfoGameStart& info) {
  std::vector<int> digits;
  for (int rest = info.FreeResultMultiplier(); rest > 0; rest /= 10) digits.push_back(rest % 10);
  return digits;
}

std::optional<std::vector<Grid<int>>> GetZevadAzuvizBonusSymbolList(const SlotInfoGameStart& info) {
  if (!info.IsWinBonus()) return std::nullopt;
  std::vector<Grid<int>> rounds;
  for (size_t i = 3; i < info.BonusGameInfo.size(); ++i)
    rounds.push_back(UnpackCells(info.BonusGameInfo[i], 3, 3, 3));
  return rounds;
}

// Each round has its score in the upper half and its pearls in the lower; the total comes last.
std::optional<PearlBonusInfo> GetPearlBonusInfo(const SlotInfoGameStart& info, int64_t totalBet) {
  static constexpr std::array kPearlOfType{14, 13, 12};
  const std::vector<int>& list = info.BonusGameInfo;
  int type = info.BonusGameType();
  if (list.size() < 2 || type < 0 || type >= std::ssize(kPearlOfType)) return std::nullopt;
  PearlBonusInfo bonus{.total_score = list.back() * totalBet};
  for (size_t i = 2; i + 1 < list.size(); ++i) {
    bonus.score_info.push_back((list[i] >> 16) * totalBet);
    bonus.reel_info.push_back(UnpackCells(list[i], 3, 5, 1, kPearlOfType[type]));
  }
  return bonus;
}

}  // namespace client::legacy::SlotGameInfoExtend
