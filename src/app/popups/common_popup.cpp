/*
 * Fills in a dialog that already sits in a screen, writing straight to its linked texts, buttons
 * and background, which must therefore be set first.
 */
#include "app/popups/common_popup.h"

#include "app/texts/localize.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace client {

FIELDS(CommonPopup, Title, Message, OKText, CancelText, BtnOK, BtnCancel, Background)

void CommonPopup::OnCreated() {
  Base::OnCreated();
  // Both captions are set here, so a caller's own captions have to come after creation.
  SetOKButtonText(LocalizeWapper::GetString("TEXT_POPUPC_OK"));
  SetCancelText(LocalizeWapper::GetString("TEXT_POPUPC_CANCEL"));
}

void CommonPopup::SetOKButtonText(std::string text) { OKText->text = std::move(text); }
void CommonPopup::SetCancelText(std::string text) { CancelText->text = std::move(text); }
void CommonPopup::SetText(std::string title, std::string msg) {
  if (!title.empty()) Title->text = std::move(title);
  if (!msg.empty()) Message->text = std::move(msg);
}
void CommonPopup::SetButtonCount(int n) {
  // Only 1 has an effect; another count does not bring a hidden cancel button back.
  if (n == 1) BtnCancel->object->SetActive(false);
}
void CommonPopup::SetButtonSize(float width, float height) {
  BtnOK->object->SetSize({width, height});
  BtnCancel->object->SetSize({width, height});
}
void CommonPopup::SetBackgroundSize(float width, float height) {
  Background->object->SetSize({width, height});
}

}  // namespace client
