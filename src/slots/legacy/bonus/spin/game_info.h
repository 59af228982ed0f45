#pragma once
// What the server's bonus list says of a spin bonus.
#include "slots/legacy/hub/bonus_controller.h"

namespace client::legacy {

namespace SpinBonus {
enum Symbol : int { TwoSeven, OneSeven, ThreeBar, TwoBar, OneBar, Cherry, None };
enum GameType : int { Ruby, Sapphire, Emerald, Silver, Wood };  // its pays and its look
inline constexpr int kReels = 3, kLeastSpins = 3, kMostSpins = 5, kGameTypes = Wood + 1;
using Symbols = std::array<int, kReels>;
}  // namespace SpinBonus

// For each game type, the pay of each symbol in total bets. That of None is 0.
class SpinBonusGameScoreInfo : public Component {
  COMPONENT(SpinBonusGameScoreInfo, Component)
 public:
  std::vector<int> ru, sa, em, si, wo;
};

class SpinBonusGameScore : public Component {
  COMPONENT(SpinBonusGameScore, Component)
 public:
  Ref<SpinBonusGameScoreInfo> info;
  Grid<int> scores;  // by game type and symbol

  void InitSpinBonusGameScore();
};

// The list is: the total, the game type, one entry that is not read, each spin's win, and last the
// multipliers of the fourth and the fifth spin.
struct SpinBonusGameInfo {
  int64_t totalPoint = 0;
  int multiplication1 = 0, multiplication2 = 0;  // of the fourth and the fifth spin
  int gameType = 0;
  std::vector<int64_t> pointList;  // without the multiplier until the spin is awarded
  std::vector<int> winSymbolType;  // -1: no symbol pays that
  int count = 0;                   // spins not begun yet
  int absCount = 0;
  int64_t betMoney = 0;
  Ref<SpinBonusGameScore> gameScore;

  SpinBonusGameInfo() = default;
  explicit SpinBonusGameInfo(const SlotBonusGameInfo& start);

  bool IsPlayable() const;  // the design has its game type and its number of spins
  int CheckWinSymbolType(int score) const;
  int Begun() const { return absCount - count; }
  int MultiplierOf(int spin) const;  // from 0
};

}  // namespace client::legacy
