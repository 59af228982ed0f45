/*
 * Fades a popup's background in, holds it, fades it out and closes it; the jackpot variant fills
 * in its amount first.
 */
#include "slots/machines/1030/popups_1030.h"

#include "engine/animation/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/framework/ui/set_number.h"

namespace slots::s1030 {

FIELDS(BasePopup1030, duration, bg, bgFadeInTime, bgFadeOutTime)
FIELDS(JackpotPopup1030, coinText)

void BasePopup1030::Open() {
  if (bg) {
    if (!defaultBackgroundAlpah_) defaultBackgroundAlpah_ = bg->color.a;
    bg->color.a = 0;
  }
  StartRoutine(PlayCoroutine());
}

Routine BasePopup1030::PlayCoroutine() {
  if (bg) Tween::Fade(bg, *defaultBackgroundAlpah_, bgFadeInTime);
  // The fade-out is part of duration: 1 with a fade of 0.3 waits 0.7 first.
  co_await Seconds(std::max(duration - (bg ? bgFadeOutTime : 0), 0.f));
  if (bg) co_await Tween::Fade(bg, 0, bgFadeOutTime);
  Close();
}

void JackpotPopup1030::Open(int64_t coin) {
  SetNumber(coinText, coin);
  Base::Open();
}

}  // namespace slots::s1030
