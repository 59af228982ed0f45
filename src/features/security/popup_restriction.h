#pragma once

#include "app/base/held.h"
#include "app/popups/popup_base.h"
#include "protocol/Kavrin/Lobby/Restriction_Status_Ntf.h"

namespace client {

// Explains a restriction of the account, or a warning.
class Popup_Restriction : public PopupBase {
  COMPONENT(Popup_Restriction, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_Restriction";

  Ref<Text> txtTitle, txtInfo, txtWarningtReason, txtRestrctionReason, txtPeriod,
      txtLeftButtonCaption, txtRightButtonCaption;
  Ref<SceneObject> goWarningGroup, goRestrctionGroup;
  Ref<Button> btnClose, btnLeft, btnRight;

  // Ends when the player is done with it; at once for none. A notice without a period ends the
  // session.
  static Routine Open(Held<Kavrin::Lobby::Restriction_Status_Ntf> restrictionstatus);
  void OnClickClose() override;
  void OnClickConfirm();
  void OnClickOtherLogin();
  void OnClickCustomerInquiry();
  void OnClickQuit();

 private:
  void Show(const Kavrin::Lobby::Restriction_Status_Ntf& notice);

  Completion<> read_;
};

}  // namespace client
