#pragma once
// What a machine saves at the server while it plays, so that an interrupted game can go on.
#include "slots/legacy/records/game_restore.h"

namespace client::legacy {

// A step that the saved results do not bear out becomes that of a started spin.
void NormalizeRestoreStep(RestoreDataManager& record);

// Which steps are saved: all at Max, at Min only those with data of free or bonus games.
class RestoreLevel : public Component {
  COMPONENT(RestoreLevel, Component)
 public:
  enum class Level { None, Max, Min };

  static Level& CurrentLevel();
  void InitRestoreLevel(Ref<SceneObject> marker);  // by the x of its local position

 private:
  Ref<SceneObject> levelCache;
};
ENUM_NAMES(RestoreLevel::Level, None, Max, Min)

// Counts what quests ask of a game.
struct QuestData {
  enum TYPE {
    BIG_WIN,
    HUGE_WIN,
    MEGA_WIN,
    KIND_3CNT,
    KIND_4CNT,
    KIND_5CNT,
    WILD_COUNT,
    BONUS_GAME_COUNT,
    FREE_GAME_COUNT,
    MAX
  };
  std::array<int, MAX> data{};

  void Init() { data = {}; }
  int& BigWinCnt() { return data[BIG_WIN]; }
  int& HugeWinCnt() { return data[HUGE_WIN]; }
  int& MegaWinCnt() { return data[MEGA_WIN]; }
  int& Kind3Cnt() { return data[KIND_3CNT]; }
  int& Kind4Cnt() { return data[KIND_4CNT]; }
  int& Kind5Cnt() { return data[KIND_5CNT]; }
  int& WildCnt() { return data[WILD_COUNT]; }
  int& BonusGameCnt() { return data[BONUS_GAME_COUNT]; }
  int& FreeGameCnt() { return data[FREE_GAME_COUNT]; }
};

}  // namespace client::legacy
