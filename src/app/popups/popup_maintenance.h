#pragma once
#include "app/popups/popup_base.h"

namespace client {

struct PopupMaintenance_Param : Popup_Param {
  std::string Msg, Title;
  std::function<void()> OnConfirm;
  std::function<void()> OnCancel;  // without one there is no cancel button
};

// The notice of a maintenance or of an update of the application.
class PopupMaintenance : public PopupBase {
  COMPONENT(PopupMaintenance, PopupBase)
 public:
  static constexpr std::string_view PopupName = "Popup_Maintenance";
  static void CreatePopup(std::shared_ptr<PopupMaintenance_Param> param);

  Ref<Text> TxtTitle, TxtMessage;
  Ref<SceneObject> ObjCancleButton;

  void OnCreatePopup(std::shared_ptr<Popup_Param> param) override;
  void OnClickConfirm();
  void OnClickCancel() { OnClickClose(); }
  void OnClickClose() override;

 private:
  std::function<void()> onConfirmFunc, onCancelFunc;  // each at most once
};

}  // namespace client
