#pragma once
#include "app/popups/popup_base.h"

namespace client {

struct Popup_Bct_Banish_Param : Popup_Param {
  int banishSeat = -1;
  std::string playerId;  // who sits there
};

// Asks whether to send a player out of the Baccarat room.
class Popup_Bct_Banish : public PopupBase {
  COMPONENT(Popup_Bct_Banish, PopupBase)
 public:
  static constexpr std::string_view PopupName = "Popup_Bct_Banish";
  static void CreatePopup(std::shared_ptr<Popup_Bct_Banish_Param> param);

  int banishSeat = -1;
  std::string playerId;

  void OnCreatePopup(std::shared_ptr<Popup_Param> param) override;
  void OnButtonOk();
};

}  // namespace client
