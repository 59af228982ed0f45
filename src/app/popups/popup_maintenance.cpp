/*
 * Shows a notice whose texts and callbacks come from its parameter. Each callback is moved out of
 * its field before it runs, so it runs at most once, and the handlers of both buttons end in
 * OnClickClose, which also gives the cancel answer.
 */
#include "app/popups/popup_maintenance.h"

#include "app/hub/managers.h"
#include "app/popups/popup.h"
#include "engine/ui/text.h"

namespace client {

FIELDS(PopupMaintenance, TxtTitle, TxtMessage, ObjCancleButton)
METHODS(PopupMaintenance, OnClickConfirm, OnClickCancel)

void PopupMaintenance::CreatePopup(std::shared_ptr<PopupMaintenance_Param> param) {
  Managers::Popup().CreatePopup<PopupMaintenance>(std::string(PopupName), POPUP_DEPTH::DIALOG,
                                                  std::move(param));
}

void PopupMaintenance::OnCreatePopup(std::shared_ptr<Popup_Param> param) {
  Base::OnCreatePopup(std::move(param));
  auto notice = GetPopupParam<PopupMaintenance_Param>();
  if (!notice) return;
  TxtTitle->text = notice->Title;
  TxtMessage->text = notice->Msg;
  onConfirmFunc = notice->OnConfirm;
  onCancelFunc = notice->OnCancel;
  ObjCancleButton->SetActive(onCancelFunc != nullptr);
}

void PopupMaintenance::OnClickConfirm() {
  // Dropped first, because the OnClickClose below would otherwise run it and answer both ways.
  onCancelFunc = nullptr;
  if (auto once = std::exchange(onConfirmFunc, nullptr)) once();
  OnClickClose();
}
// The back button declines, too.
void PopupMaintenance::OnClickClose() {
  if (auto once = std::exchange(onCancelFunc, nullptr)) once();
  Base::OnClickClose();
}

}  // namespace client
