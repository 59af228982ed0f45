#pragma once
#include "slots/framework/ui/popups/popup_behaviour.h"

namespace slots::s1030 {

// A popup that fades its background in and out, and closes by itself.
class BasePopup1030 : public PopupBehaviour {
  COMPONENT(BasePopup1030, PopupBehaviour)
 public:
  float duration = 1;
  Ref<Image> bg;  // may be none
  float bgFadeInTime = 0.3f, bgFadeOutTime = 0.3f;

  void Open();

 private:
  Routine PlayCoroutine();

  std::optional<float> defaultBackgroundAlpah_;  // read once: a closed popup is left transparent
};

class JackpotPopup1030 : public BasePopup1030 {
  COMPONENT(JackpotPopup1030, BasePopup1030)
 public:
  Ref<Text> coinText;

  void Open(int64_t coin);
};

}  // namespace slots::s1030
