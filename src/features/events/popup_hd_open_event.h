#pragma once
#include "app/popups/popup_base.h"

namespace client {

// Invites a Hold'em player to the poker-chip tables.
class Popup_HDOpenEventPopup : public PopupBase {
  COMPONENT(Popup_HDOpenEventPopup, PopupBase)
 public:
  static void CreatePopup();
  void OnClick_MoveHDPokerChip();
};

}  // namespace client
