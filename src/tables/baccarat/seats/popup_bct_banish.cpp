/*
 * Sends the request to remove a player from the room once the viewer confirms it. CreatePopup
 * passes the seat and id as parameters, OnCreatePopup copies them into the popup, and OnButtonOk
 * compares them with whoever sits there at that moment.
 */
#include "tables/baccarat/seats/popup_bct_banish.h"

#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "protocol/Kavrin/BanishFromRoom_Req.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/base/table_common.h"

namespace client {

FIELDS(Popup_Bct_Banish)
METHODS(Popup_Bct_Banish, OnButtonOk)

void Popup_Bct_Banish::CreatePopup(std::shared_ptr<Popup_Bct_Banish_Param> param) {
  Managers::Popup().CreatePopup<Popup_Bct_Banish>(std::string(PopupName), POPUP_DEPTH::STAGE_03,
                                                  std::move(param));
}

void Popup_Bct_Banish::OnCreatePopup(std::shared_ptr<Popup_Param> param) {
  Base::OnCreatePopup(std::move(param));
  // Without parameters of its own type the popup keeps seat -1 and an empty id.
  if (auto own = GetPopupParam<Popup_Bct_Banish_Param>()) {
    banishSeat = own->banishSeat;
    playerId = own->playerId;
  }
}

void Popup_Bct_Banish::OnButtonOk() {
  const bct::PlayerInfo* player = Managers::Context().BaccaratScene()->Data.PlayerAt(banishSeat);
  // He may have left, and somebody else have taken his seat.
  if (player && player->playerId == playerId) {
    Kavrin::BanishFromRoom_Req request;
    request.seatNum = static_cast<int16_t>(banishSeat);
    request.playerId = playerId;
    SendToGame(request);
  }
  // The popup closes even if nothing was sent.
  ClosePopup();
}

}  // namespace client
