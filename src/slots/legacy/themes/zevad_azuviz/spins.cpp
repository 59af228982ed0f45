/*
 * Works out the spins of a bonus in one pass over the server's rows: what each row pays, which
 * cells animate and which level applies. The level carries over from one spin to the next, so the
 * order of reelInfo matters.
 */
#include "slots/legacy/themes/zevad_azuviz/spins.h"

#include "slots/legacy/themes/zevad_azuviz/reels.h"

namespace client::legacy {

namespace {

constexpr int kPaysAlone = 6;  // this symbol pays a bet for each of its run from the left

// How many cells from the left take part in the row's show.
int RunOf(const std::vector<int>& row) {
  // Symbols 6 6 2 give a run of 2, while 4 4 2 gives 0, because only symbol 6 counts with fewer
  // than three.
  const int run = row[0] != row[1] ? 1 : row[1] != row[2] ? 2 : 3;
  return run == 3 || row[0] == kPaysAlone ? run : 0;
}

int LineMultiple(const std::vector<int>& row, int gameType) {
  constexpr int kThreeOfAKind[][kPaysAlone] = {
      {30, 20, 8, 6, 5, 4}, {25, 15, 8, 6, 5, 4}, {20, 10, 8, 6, 5, 4}};
  if (row[0] == kPaysAlone) return RunOf(row);
  const bool hasTable = gameType >= 0 && gameType < std::ssize(kThreeOfAKind);
  // Three of symbol 1 pay 20 bets in game type 0 and 10 in type 2.
  return hasTable && RunOf(row) == 3 && row[0] < kPaysAlone ? kThreeOfAKind[gameType][row[0]] : 0;
}

}  // namespace

std::vector<ZevadAzuvizFreeGameInfo> ZevadAzuvizFreeGameInfo::Prepare(
    const std::vector<Grid<int>>& reelInfo, int gameType, int64_t betMoney) {
  std::vector<ZevadAzuvizFreeGameInfo> spins;
  int level = 0;
  for (const Grid<int>& rows : reelInfo) {
    ZevadAzuvizFreeGameInfo spin{.index = static_cast<int>(spins.size()),
                                 .levelIndex = level,
                                 .winInfo = ZevadAzuvizReelManager::InColor(
                                     ReelManager::GetChangeWantedValue(rows), gameType)};
    for (size_t line = 0; line < spin.lineScores.size(); ++line) {
      const std::vector<int>& row = rows.at(line);
      // The server's grid is by row, but the flags are by reel first, hence the swapped indices.
      for (int reel = 0; reel < RunOf(row); ++reel) spin.animationInfo[reel][line] = true;
      // Three of symbol 2 in game type 0, with a bet of 100 on level 1, score 8 * 100 * 3 = 2400.
      spin.score += spin.lineScores[line] =
          LineMultiple(row, gameType) * betMoney * kMultiple[level];
      spin.isROT[line] = row[0] == row[1] && row[0] != kPaysAlone;
    }
    spin.isWin = spin.score > 0;
    // Raised after scoring, so a win pays at its own level and the next spin gets the higher one.
    // The last level holds.
    if (spin.isWin && level + 1 < kLevels) ++level;
    spins.push_back(std::move(spin));
  }
  return spins;
}

}  // namespace client::legacy
