/*
 * Hands a road on to the listeners of the event process; with no event process set, the road is
 * dropped.
 */
#include "tables/baccarat/score_board.h"

namespace client {

FIELDS(EventProcess)
FIELDS(WonmeBoard)
FIELDS(ScoreBoardManager, baseWonmeBoard, eventProcess)

void ScoreBoardManager::ChildDataProcess(const Road& road) {
  if (eventProcess) eventProcess->AfterCreateResult.Raise(road);
}
void ScoreBoardManager::TotalPosProcess(const Road& road) { ChildDataProcess(road); }

}  // namespace client
