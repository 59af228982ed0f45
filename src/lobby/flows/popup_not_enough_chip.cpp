/*
 * Offers the player another casino table, under one of two popup names that share the same class
 * and depth. The button asks for a table that suits the game and coins in the parameter, and then
 * closes the popup.
 */
#include "lobby/flows/popup_not_enough_chip.h"

#include "app/hub/msg_box.h"
#include "app/screen.h"
#include "lobby/flows/enter_table.h"

namespace client {

FIELDS(Popup_NotEnoughChip)
METHODS(Popup_NotEnoughChip, OnButtonGoGame)

void Popup_NotEnoughChip::CreatePopup_RoomDestroy(
    std::shared_ptr<Popup_NotEnoughChip_Param> param) {
  Managers::Popup().CreatePopup<Popup_NotEnoughChip>(std::string(PopupName_RoomDestroy),
                                                     POPUP_DEPTH::STAGE_03, std::move(param));
}
void Popup_NotEnoughChip::CreatePopup_NotEnoughChip(
    std::shared_ptr<Popup_NotEnoughChip_Param> param) {
  Managers::Popup().CreatePopup<Popup_NotEnoughChip>(std::string(PopupName), POPUP_DEPTH::STAGE_03,
                                                     std::move(param));
}

void Popup_NotEnoughChip::OnStarted() {
  Base::OnStarted();
  Managers::MsgBox().SetReady();
}
void Popup_NotEnoughChip::OnDestroyed() {
  Base::OnDestroyed();
  // At shutdown the managers may be gone before the popup, so they are checked first.
  if (Managers::IsCreate()) Managers::MsgBox().SetReady();
}

void Popup_NotEnoughChip::OnButtonGoGame() {
  // Read without a check: whoever creates the popup must supply the parameter.
  auto param = GetPopupParam<Popup_NotEnoughChip_Param>();
  CreateRoom(CasinoQuickStart(param->gameCode, param->coin));
  OnClickClose();
}

}  // namespace client
