#pragma once
// The spins of a Zevad Azuviz bonus, worked out from the server's symbols. Each row pays by itself,
// and each winning spin raises the level and with it the multiplier.

#include "slots/legacy/records/serializer.h"

namespace client::legacy {

struct ZevadAzuvizFreeGameInfo {
  static constexpr std::array kMultiple{1, 3, 5, 7, 10};  // by the level, from 0
  static constexpr int kLevels = kMultiple.size();

  int index = 0;
  int levelIndex = 0;                                  // that it is played on
  Grid<int> winInfo;                                   // by reel, in the game type's symbols
  std::array<std::array<bool, 3>, 3> animationInfo{};  // by reel and row
  std::array<int64_t, 3> lineScores{};
  int64_t score = 0;
  bool isWin = false;
  std::array<bool, 3> isROT{};  // the rows that show anticipation

  // Each spin comes as rows of symbols.
  static std::vector<ZevadAzuvizFreeGameInfo> Prepare(const std::vector<Grid<int>>& reelInfo,
                                                      int gameType, int64_t betMoney);
};

}  // namespace client::legacy
