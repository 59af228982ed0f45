/*
 * Closes every open profile popup that shows the given player, matching on the player id in its
 * parameters and passing over popups without them.
 */
#include "tables/poker/popups/popup_mini_profile_card_game.h"

#include "app/hub/managers.h"
#include "app/popups/popup.h"

namespace client {

FIELDS(Popup_MiniProfileCardGame)

void Popup_MiniProfileCardGame::CloseAllOf(std::string_view pid) {
  for (const auto& popup : Managers::Popup().FindPopups<Popup_MiniProfileCardGame>())
    if (auto param = popup->GetPopupParam<Popup_MiniProfileCardGame_Param>())
      if (param->info.playerId == pid) popup->ClosePopup();
}

}  // namespace client
