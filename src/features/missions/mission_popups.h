#pragma once
// What other screens open of the missions and bonuses. Not built yet.
#include "engine/core/task.h"

namespace client {

class PopupMission {
 public:
  static void Open(int tab = -1);  // -1: its first one
};
class PopupMissionNotice {
 public:
  static void Open(float delay);  // in seconds
};
class PopupLuckyBonus {
 public:
  static void Open();
};

namespace DailyBonusTasks {
Routine OpenDailyBonusPopup();  // ends when it has closed
}

}  // namespace client
