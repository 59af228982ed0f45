/*
 * Plays a panel shortcut from the terminal, by pressing the key on the same Input that the panel
 * asks.
 */
#include "devtools/panel/keys.h"

#include "app/screen.h"
#include "terminal/commands.h"

namespace client {

COMMAND(key, "[shift] KEY",
        "a shortcut of the developer panel: a letter, digit, `, left or right") {
  constexpr std::string_view kShift = "SHIFT ";
  std::string name = text::ToUpper(arguments);
  // "shift a" becomes "SHIFT A", which leaves the name "A" with Shift held around it.
  bool shifted = name.starts_with(kShift);
  if (shifted) name.erase(0, kShift.size());
  if (name.size() != 1 && name != "LEFT" && name != "RIGHT")
    throw CommandError("there is no key " + arguments);

  Input& input = Input::Current();
  if (shifted) input.KeyDown(Key::Shift);
  input.PressKey(name == "LEFT"    ? slots::devtools::kLeftKey
                 : name == "RIGHT" ? slots::devtools::kRightKey
                                   : static_cast<Key>(name[0]));
  if (shifted) input.KeyUp(Key::Shift);
  return "";
}

}  // namespace client
