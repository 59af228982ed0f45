#pragma once
#include "app/popups/popup_base.h"

namespace client {

// Asks in the lobby whether to leave the application, and advertises the membership meanwhile.
class PopupEnd : public PopupBase {
  COMPONENT(PopupEnd, PopupBase)
 public:
  static constexpr std::string_view PopupName = "Popup_End";
  static void Open();  // premium members get a plain question

  Ref<Button> btnEnd, BtnContinue;
  Ref<SceneObject> Member1, Member2;  // for players without a membership, and for standard members

  void OnButtonMember();
  void OnButtonEnd();

 protected:
  void OnCreated() override;
};

}  // namespace client
