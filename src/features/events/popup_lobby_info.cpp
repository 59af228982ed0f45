/*
 * Carries a title and a text to the popup in a parameter object and writes them into its labels on
 * creation.
 */
#include "features/events/popup_lobby_info.h"

#include "app/screen.h"

namespace client {

FIELDS(PopupLobbyInfoPopup, txtTitle, txtText)

void PopupLobbyInfoPopup::CreatePopup(std::string title, std::string text) {
  auto param = std::make_shared<PopupLobbyInfoPopup_Param>();
  param->title = std::move(title);
  param->text = std::move(text);
  Managers::Popup().CreatePopup<PopupLobbyInfoPopup>("PopupLobbyInfoPopup", POPUP_DEPTH::STAGE_03,
                                                     param);
}

void PopupLobbyInfoPopup::OnCreatePopup(std::shared_ptr<Popup_Param> param) {
  // The parameter is moved into the base here, so it has to be read back by type after this call.
  Base::OnCreatePopup(std::move(param));
  auto texts = GetPopupParam<PopupLobbyInfoPopup_Param>();
  if (!texts) return;
  WriteText(txtTitle, texts->title);
  WriteText(txtText, texts->text);
}

}  // namespace client
