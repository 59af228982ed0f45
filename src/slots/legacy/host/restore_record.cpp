/*
 * Checks a saved step against the results saved beside it, and keeps the restore level in state
 * shared by the whole run. Whether freeGameData is present decides which steps can hold.
 */
#include "slots/legacy/host/restore_record.h"

namespace client::legacy {

FIELDS(RestoreLevel)

void NormalizeRestoreStep(RestoreDataManager& record) {
  using namespace SavedStep;
  const bool isFree = static_cast<bool>(record.freeGameData);
  bool holds = true;
  switch (record.restoreStep) {
    case 0: holds = false; break;
    // A free game that has won these is played again, with them.
    case kBonusRunning: holds = !isFree && record.mainGameData->IsWinBonus(); break;
    case kMysteryMain:
    case kBonusWon:
    case kBonusOver:
    case kJackpotGame: holds = !isFree; break;
    case kFreeWon:
    case kFreeResult:
    case kDragonFreeStart:
    case kPearlBonus:
    case kFreeResultShown: holds = isFree; break;
  }
  if (!holds) record.restoreStep = kSpinStarted;
}

RestoreLevel::Level& RestoreLevel::CurrentLevel() {
  struct Current {
    Level level = Level::None;
  };
  return RunState<Current>().level;
}

void RestoreLevel::InitRestoreLevel(Ref<SceneObject> marker) {
  levelCache = marker;
  // The match must be exact: x = 1 gives Max, 2 gives Min, and 1.5 leaves the level as it was.
  for (Level level : {Level::None, Level::Max, Level::Min})
    if (marker->LocalPosition().x == static_cast<float>(level)) CurrentLevel() = level;
}

}  // namespace client::legacy
