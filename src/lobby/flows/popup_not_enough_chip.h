#pragma once
#include "app/popups/popup_base.h"

namespace client {

struct Popup_NotEnoughChip_Param : Popup_Param {
  int gameCode = 0;
  int64_t coin = 0;
};

// A casino table was closed, or the player's chips ran out there: he may go on to another one.
class Popup_NotEnoughChip : public PopupBase {
  COMPONENT(Popup_NotEnoughChip, PopupBase)
 public:
  static constexpr std::string_view PopupName = "Popup_NotEnoughChip";
  static constexpr std::string_view PopupName_RoomDestroy = "Popup_RoomDestroy";

  // The popup makes the message-box queue ready when it starts, and when it closes.
  static void CreatePopup_RoomDestroy(std::shared_ptr<Popup_NotEnoughChip_Param> param);
  static void CreatePopup_NotEnoughChip(std::shared_ptr<Popup_NotEnoughChip_Param> param);

  void OnButtonGoGame();

 protected:
  void OnStarted() override;
  void OnDestroyed() override;
};

}  // namespace client
