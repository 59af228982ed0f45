#pragma once
// What other screens open of play protection and the poker-chip bank. Not built yet.
#include "engine/core/task.h"

namespace client {

class Popup_UPP {
 public:
  static Routine CheckUpp();  // shows the notice if it is due, and ends when it has closed
  static void Open();
  static bool IsShowUPPDate();  // not shown today
  static void SaveShowUPPDate();
};
class PopupGoldBank {
 public:
  static void CreatePopup();
};

}  // namespace client
