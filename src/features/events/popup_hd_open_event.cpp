/*
 * Opens the popup and, at a press, leaves the quick menu a link to the poker-chip channels of
 * Hold'em before closing the popup.
 */
#include "features/events/popup_hd_open_event.h"

#include "app/data/game_code.h"
#include "app/screen.h"
#include "lobby/navigation/quick_menu_link_mgr.h"
#include "lobby/scene/lobby_enum.h"

namespace client {

FIELDS(Popup_HDOpenEventPopup)
METHODS(Popup_HDOpenEventPopup, OnClick_MoveHDPokerChip)

void Popup_HDOpenEventPopup::CreatePopup() {
  Managers::Popup().CreatePopup<Popup_HDOpenEventPopup>("Popup_HDOpenEventPopup");
}

void Popup_HDOpenEventPopup::OnClick_MoveHDPokerChip() {
  Managers::QuickMenu().SetQuickLinkData(
      QuickMenuLinkMgr::MoveLobby{GAME_CODE_HOLDEM, CARD_GAME_CHANNEL_MODE::POKERCHIP});
  OnClickClose();
}

}  // namespace client
