#include "slots/legacy/bonus/spin/game_info.h"

namespace client::legacy {

FIELDS(SpinBonusGameScoreInfo, ru, sa, em, si, wo)
FIELDS(SpinBonusGameScore, info)

void SpinBonusGameScore::InitSpinBonusGameScore() {
  scores = {info->ru, info->sa, info->em, info->si, info->wo};
  for (std::vector<int>& pays : scores) pays.resize(SpinBonus::None + 1);
}

SpinBonusGameInfo::SpinBonusGameInfo(const SlotBonusGameInfo& start)
    : betMoney(start.betMoney), gameScore(FindInScene<SpinBonusGameScore>()) {
  constexpr int kFirstWin = 3;
  const std::vector<int>& list = start.scoreList;
  gameScore->InitSpinBonusGameScore();
  if (list.size() < 2) return;
  totalPoint = betMoney * list[0];
  gameType = list[1];
  count = absCount = static_cast<int>(list.size() / 2);
  if (!IsPlayable()) return;
  if (count >= 4) multiplication1 = std::max(list[list.size() - (count - 3)], 1);
  if (count == 5) multiplication2 = std::max(list.back(), 1);
  for (int spin = 0; spin < count; ++spin) {
    pointList.push_back(betMoney * list[kFirstWin + spin] / MultiplierOf(spin));
    winSymbolType.push_back(CheckWinSymbolType(list[kFirstWin + spin] / MultiplierOf(spin)));
  }
}

bool SpinBonusGameInfo::IsPlayable() const {
  using namespace SpinBonus;
  return absCount >= kLeastSpins && absCount <= kMostSpins && gameType >= 0 &&
         gameType < kGameTypes;
}

int SpinBonusGameInfo::CheckWinSymbolType(int score) const {
  const std::vector<int>& pays = gameScore->scores.at(gameType);
  auto found = std::ranges::find(pays, score);
  return found == pays.end() ? -1 : static_cast<int>(found - pays.begin());
}

int SpinBonusGameInfo::MultiplierOf(int spin) const {
  return spin == 3 ? multiplication1 : spin == 4 ? multiplication2 : 1;
}

}  // namespace client::legacy
