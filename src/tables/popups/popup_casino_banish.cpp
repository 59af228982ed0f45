/*
 * Asks for a player to be removed from a Baccarat or Blackjack room. Seat and player id are taken
 * from the parameter when the popup is made, and compared with the table's current data when OK is
 * pressed. The derived classes supply the table to look at.
 */
#include "tables/popups/popup_casino_banish.h"

#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "protocol/Kavrin/BanishFromRoom_Req.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/base/table_common.h"
#include "tables/blackjack/blackjack_game_scene_root.h"

namespace client {

FIELDS(CasinoBanishPopup)
METHODS(CasinoBanishPopup, OnButtonOk)
FIELDS(Popup_Bct_Banish)
FIELDS(Popup_BJ_Banish)

void CasinoBanishPopup::OnCreatePopup(std::shared_ptr<Popup_Param> param) {
  Base::OnCreatePopup(std::move(param));
  // Without a parameter of this type the id stays empty, and OK then only closes the popup.
  if (auto own = GetPopupParam<CasinoBanish_Param>()) {
    banishSeat = own->banishSeat;
    playerId = own->playerId;
  }
}

// The stored id must not be empty, because PlayerAt answers with an empty id for a free seat and
// the two would match.
void CasinoBanishPopup::OnButtonOk() {
  // He may have left, and somebody else have taken his seat.
  if (!playerId.empty() && PlayerAt(banishSeat) == playerId) {
    Kavrin::BanishFromRoom_Req request;
    request.seatNum = static_cast<int16_t>(banishSeat);
    request.playerId = playerId;
    SendToGame(request);
  }
  ClosePopup();
}

void Popup_Bct_Banish::CreatePopup(std::shared_ptr<CasinoBanish_Param> param) {
  Managers::Popup().CreatePopup<Popup_Bct_Banish>(std::string(PopupName), POPUP_DEPTH::STAGE_03,
                                                  std::move(param));
}

std::string Popup_Bct_Banish::PlayerAt(int seat) const {
  Ref<BaccarratGameSceneRoot> table = Managers::Context().BaccaratScene();
  // A table that is gone and a seat without a player both give an empty id, so no request follows.
  const bct::PlayerInfo* player = table ? table->Data.PlayerAt(seat) : nullptr;
  return player ? player->playerId : "";
}

void Popup_BJ_Banish::CreatePopup(std::shared_ptr<CasinoBanish_Param> param) {
  Managers::Popup().CreatePopup<Popup_BJ_Banish>(std::string(PopupName), POPUP_DEPTH::STAGE_03,
                                                 std::move(param));
}

std::string Popup_BJ_Banish::PlayerAt(int seat) const {
  Ref<BlackjackGameSceneRoot> table = Managers::Context().BlackjackScene();
  // Without a table the answer is empty, which OnButtonOk cannot match to a stored id.
  return table ? ItemAt(table->Data.bljPlayerInfos, seat).playerId : "";
}

}  // namespace client
