/*
 * Hands results to the boards listening at the EventProcess and counts them by winner and pair. It
 * also makes up rounds for tests and picks a winner that lets long runs form.
 */
#include "tables/baccarat/roads/score_board.h"

#include "app/screen.h"
#include "tables/baccarat/roads/main_roads.h"

namespace client {

using enum Kavrin::Baccarat::TWIN_STATE;
using enum Kavrin::Baccarat::TPAIR_STATE;

FIELDS(EventProcess)
FIELDS(ScoreBoardManager, baseWonmeBoard, eventProcess)

void ScoreBoardManager::ChildDataProcess(const Road& road) {
  if (eventProcess) eventProcess->AfterCreateResult.Raise(road);
}
void ScoreBoardManager::TotalPosProcess(const Road& road) { ChildDataProcess(road); }

auto ScoreBoardManager::AddMadeUpRound(std::vector<Road>& roads,
                                       Kavrin::Baccarat::TWIN_STATE winState, int rank,
                                       Kavrin::Baccarat::TPAIR_STATE pairState) -> Road {
  Road& road = roads.emplace_back();
  // Numbered from 1, the size after adding, because round 0 never counts as drawn. The road is
  // returned as a copy, since the reference ends when the vector grows.
  road.round = static_cast<int16_t>(roads.size());
  road.rank = static_cast<int16_t>(rank);
  road.winState = winState;
  road.pairState = pairState;
  return road;
}

Kavrin::Baccarat::TWIN_STATE ScoreBoardManager::WinnerForLongRuns() const {
  constexpr size_t kLongRun = 9;
  // Ties count towards the length. A last run of 8 still gives BANKER, one of 9 gives PLAYER.
  bool isLong = baseWonmeBoard && !baseWonmeBoard->wonmeList.empty() &&
                baseWonmeBoard->wonmeList.back().size() >= kLongRun;
  return isLong ? TWIN_STATE_PLAYER : TWIN_STATE_BANKER;
}

RoadCounts::RoadCounts(std::span<const Kavrin::Baccarat::Road> roads) {
  for (const Kavrin::Baccarat::Road& road : roads) {
    ++rounds;
    player += road.winState == TWIN_STATE_PLAYER;
    // A Super Six round counts as 1 - 1 here and as 1 below, which relies on its winner being
    // BANKER.
    banker += (road.winState == TWIN_STATE_BANKER) - road.superSix;
    superSix += road.superSix;
    tie += road.winState == TWIN_STATE_TIE;
    playerPair += road.pairState == TPAIR_STATE_PLAYER;
    bankerPair += road.pairState == TPAIR_STATE_BANKER;
    bothPairs += road.pairState == TPAIR_STATE_BOTH;
  }
}

std::string RoadCounts::WithShare(int count) const {
  // With no rounds the divisor is 1, so the share is 0.
  return Format("{0} ({1:N1}%)", count,
                static_cast<float>(count) / static_cast<float>(std::max(rounds, 1)) * 100);
}

}  // namespace client
