#pragma once
#include "slots/framework/ui/popups/popup_behaviour.h"
#include "slots/framework/ui/set_number.h"

namespace slots {

// Counts a win up. The first press of its button completes the count, and the next one closes it by
// the animator's trigger "Skip".
class SkippablePopup : public PopupBehaviour {
  COMPONENT(SkippablePopup, PopupBehaviour)
 public:
  static constexpr std::string_view SKIP_TRIGGER_NAME = "Skip";
  Ref<Button> closeButton;
  float winTextDuration = 2;

  void OnClickCloseButton();

 protected:
  void OnCreated() override;
  void Count(int64_t win, Ref<SetNumberPlayer> counter, Ref<Animator> animator);

  RoutineHandle CheckSetTextRoutine();

  bool isSetText = false;  // the count has ended
  bool isNotSkip = false;  // it is shown to its end

 private:
  Ref<SetNumberPlayer> counter_;
  Ref<Animator> animator_;
};

// What a free game has won.
class FreeEndPopup : public SkippablePopup {
  COMPONENT(FreeEndPopup, SkippablePopup)
 public:
  Ref<Animator> ani;
  Ref<SetNumberPlayer> totalWinText;

  void SetTotalWin(int64_t win) { Count(win, totalWinText, ani); }
};

}  // namespace slots
