#pragma once
#include "slots/machines/common/own_popups.h"

namespace slots {

// The trigger of the animation that closes a popup, once its win is counted up.
inline constexpr std::string_view SKIP_TRIGGER_NAME = "Skip";

// Counts up what a free game has won. A press completes the count, and the next one closes.
class FreeEndPopup : public PopupBehaviour {
  COMPONENT(FreeEndPopup, PopupBehaviour)
 public:
  Ref<Animator> ani;
  Ref<Button> closeButton;
  Ref<SetNumberPlayer> totalWinText;
  float winTextDuration = 2;

  void SetTotalWin(int64_t win) { count_.Start(*this, totalWinText, win, winTextDuration); }
  void OnClickCloseButton();

 protected:
  void OnCreated() override;

 private:
  SkippableCount count_;
};

}  // namespace slots
