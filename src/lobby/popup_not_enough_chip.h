#pragma once
#include "app/popup_base.h"

namespace client {

struct Popup_NotEnoughChip_Param : Popup_Param {
  int gameCode = 0;
  int64_t coin = 0;
};

class Popup_NotEnoughChip {
 public:
  // The popup makes the message-box queue ready when it starts, and when it closes.
  static void CreatePopup_RoomDestroy(std::shared_ptr<Popup_NotEnoughChip_Param> param);
  static void CreatePopup_NotEnoughChip(std::shared_ptr<Popup_NotEnoughChip_Param> param);
};

}  // namespace client
