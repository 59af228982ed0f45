#pragma once
// The records of the older slot machines as their server writes them: scrambled, in Base64.

#include "slots/legacy/records/game_init.h"

namespace client::practice {

// A spin in the server's terms: pays are in bets per line, the other scores in total bets.
struct LegacySpin {
  struct LineWin {
    int line = 0;
    int reelMask = 0;  // bit 0: the first reel
    int pay = 0;
  };

  int cryptoVersion = 4;  // the layout follows it; for 1, free and bonus scores are amounts
  int version = 1;
  int64_t totalScore = 0, totalFreeScore = 0, addFreeResultScore = 0;  // amounts
  int betPerLine = 1, selectLine = 1;
  int baseMultiplier = 1;
  int totalFreeCount = 0;     // left after this spin
  legacy::Grid<int> symbols;  // by reel, from the top
  // Games won, multiplier, scatter score, free symbols, digits of the result's multipliers.
  std::vector<int> freeInfo{0, 0, 0, 0, 0};
  std::vector<int> bonusInfo{0, 0};  // score, type, then what the game needs
  // By reel like the symbols, then the game's own rows. Empty: no cell has an event.
  legacy::Grid<int64_t> cellEvents;
  std::vector<LineWin> lines;
  std::vector<int> stopOrder;  // empty: from left to right
  legacy::Grid<int> extras;    // besides the stop order
  std::vector<double> jackpot{0};
};

std::string WriteGameInit(const legacy::SlotInfoGameInit& machine);
std::string WriteGameStart(const LegacySpin& spin);

}  // namespace client::practice
