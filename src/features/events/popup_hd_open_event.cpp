#include "features/events/popup_hd_open_event.h"

#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "tables/holdem/holdem_scene_root.h"

namespace client {

FIELDS(Popup_HDOpenEventPopup)
METHODS(Popup_HDOpenEventPopup, OnClick_MoveHDPokerChip)

void Popup_HDOpenEventPopup::CreatePopup() {
  Managers::Popup().CreatePopup<Popup_HDOpenEventPopup>("Popup_HDOpenEventPopup");
}

void Popup_HDOpenEventPopup::OnClick_MoveHDPokerChip() {
  auto& table = Managers::Context().HoldemScene()->Data;
  table.HoldemSelectMaxUser = 9;
  table.bMoveHDPokerChip = true;
}

}  // namespace client
