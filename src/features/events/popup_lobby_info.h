#pragma once
#include "app/popups/popup_base.h"

namespace client {

struct PopupLobbyInfoPopup_Param : Popup_Param {
  std::string title, text;
};

// A title and a text, above the popup that they explain.
class PopupLobbyInfoPopup : public PopupBase {
  COMPONENT(PopupLobbyInfoPopup, PopupBase)
 public:
  Ref<Text> txtTitle, txtText;

  static void CreatePopup(std::string title, std::string text);
  void OnCreatePopup(std::shared_ptr<Popup_Param> param) override;
};

}  // namespace client
