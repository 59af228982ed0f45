#pragma once
// The keys of the panel's shortcuts. Input has one key for both Shift keys, and one for each digit,
// whether it is on the main row or on the keypad.
#include "engine/ui/input.h"

namespace slots::devtools {

inline constexpr engine::Key kLeftKey{37}, kRightKey{39}, kBackQuoteKey{'`'};

inline bool WentDown(engine::Key key) { return engine::Input::Current().WentDown(key); }
inline bool WentDown(char letter) { return WentDown(static_cast<engine::Key>(letter)); }
inline bool DigitWentDown(int digit) { return WentDown(static_cast<char>('0' + digit)); }
inline bool AnyShiftKey() { return engine::Input::Current().IsHeld(engine::Key::Shift); }

}  // namespace slots::devtools
