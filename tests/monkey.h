#pragma once
// Random play: presses any control that the screen offers.

#include "engine/ui/event_system.h"
#include "engine/ui/input_field.h"
#include "terminal/screen_text.h"

namespace client {

using ControlFilter = std::function<bool(const ScreenSection&, const ScreenItem&)>;

// The controls that can be used now and that `allows` lets through.
inline std::vector<ScreenItem> UsableControls(const ControlFilter& allows = {}) {
  std::vector<ScreenItem> usable;
  for (ScreenSection& section : ScreenText::Read().sections)
    for (ScreenItem& item : section.items)
      if (item.usable && (!allows || allows(section, item))) usable.push_back(std::move(item));
  return usable;
}

// Presses one of them, or types into it. Answers its words; none if there is nothing to use.
inline std::optional<std::string> UseAnyControl(std::mt19937& random,
                                                const ControlFilter& allows = {}) {
  std::vector<ScreenItem> usable = UsableControls(allows);
  if (usable.empty()) return std::nullopt;
  const ScreenItem& item = usable[random() % usable.size()];
  if (dynamic_cast<InputField*>(item.control.Get()))
    EnterText(item.control, random() % 2 ? "ri" : "200000");
  else
    item.Press();
  return item.text;
}

}  // namespace client
