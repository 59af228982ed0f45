#pragma once
#include "slots/framework/ui/popups/popup_behaviour.h"

namespace slots::s1003 {

// Names the jackpot that was won, with the whole win of its spin.
class JackpotPopup1003 : public PopupBehaviour {
  COMPONENT(JackpotPopup1003, PopupBehaviour)
 public:
  float autoCloseTime = 8;
  Ref<Button> closeButton;
  std::vector<Ref<SceneObject>> jackpots;  // by grade
  Ref<Text> coinText;
  Ref<SceneObject> includeLinePayObject;

  void Open(int jackpotGrade, int64_t coin, bool includeLinePay, bool enableAutoClose);
  void Close() override;
};

}  // namespace slots::s1003
