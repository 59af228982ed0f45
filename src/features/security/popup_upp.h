#pragma once

#include "app/popups/popup_base.h"

namespace client {

class UPPStepControl;

// The notice of play protection. From level 3 on, only the self-test or quitting leads out of it.
class Popup_UPP : public PopupBase {
  COMPONENT(Popup_UPP, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_UPP";

  Ref<Button> btnCloseButton;
  Ref<SceneObject> rtPopupSize;
  std::vector<Ref<UPPStepControl>> StepControls;  // from level 1

  static Routine CheckUpp();  // shows the notice if it is due, and ends when it has closed
  static void Open(std::shared_ptr<Popup_Param> PopupParam = nullptr);
  static bool IsShowUPPDate();  // not shown today
  static void SaveShowUPPDate();
  static int GetCurrentUPPGameCode();

  void OnClickProgram();
  void OnClickConfirm();
  void OnClickGameStop();
  Routine OnClickUPPTest();
  bool ProcessBackButton() override { return false; }

 protected:
  void OnStarted() override;
};

}  // namespace client
