#pragma once
#include "engine/core/task.h"

namespace client {

class Popup_LossLimit_Alarm {
 public:
  // A restriction that blocks all games, or a warning.
  static void Open(bool isResctriction, int gameCode, int channelCode, int gameRoomType);
  // Ends when it has closed.
  static Routine OpenAsync(bool isResctriction, int gameCode, int channelCode, int gameRoomType);
};

}  // namespace client
