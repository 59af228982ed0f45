#pragma once
#include "terminal/screen_text.h"

namespace client {

// A long soak plays past midnight, when a notice covers the machine until it is confirmed.
inline void ConfirmNewDay() {
  const ScreenText screen = ScreenText::Read();
  if (screen.Shows("A new day"))
    if (const ScreenItem* ok = screen.Find("OK")) ok->Press();
}

}  // namespace client
