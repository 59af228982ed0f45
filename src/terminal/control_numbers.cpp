/*
 * Numbers the controls of a screen in two passes. The first takes the numbers found in names and
 * from them the lowest one left for the rest; the second looks the rest up in a table kept between
 * calls. The index in that table is the number, so entries are reused but never removed.
 */
#include "terminal/control_numbers.h"

#include "engine/text/text.h"

namespace client {

// The 62 of "No.62", or the 7 of "Digit7" or "Digit_7".
static std::optional<int> OwnNumber(std::string_view name) {
  // For digits alone, npos + 1 is 0: the kind is empty and the name gives no number.
  const size_t begin = name.find_last_not_of("0123456789") + 1;
  const std::string_view kind = name.substr(0, begin), digits = name.substr(begin);
  const bool isNumber = kind == "No." || kind == "Digit" || kind == "Digit_";
  return isNumber && digits.size() <= kNumberDigits ? text::Parse<int>(digits) : std::nullopt;
}

void ControlNumbers::GiveTo(ScreenText& screen) {
  size_t lowest = 1;
  auto forControls = [&](auto give) {
    for (ScreenSection& section : screen.sections)
      for (ScreenItem& item : section.items)
        if (item.control) give(item);
  };
  forControls([&](ScreenItem& item) {
    item.number = OwnNumber(item.name).value_or(-1);
    // "No.62" raises the lowest to 63; without an own number -1 + 1 is 0 and changes nothing.
    lowest = std::max(lowest, static_cast<size_t>(item.number + 1));
  });
  forControls([&](ScreenItem& item) {
    if (item.number < 0 && !item.outOfView) item.number = NumberOf(item, lowest);
  });
}

int ControlNumbers::NumberOf(const ScreenItem& item, size_t lowest) {
  if (holders_.size() < lowest) holders_.resize(lowest);
  const auto begin = holders_.begin() + static_cast<ptrdiff_t>(lowest);
  // The name counts as well: a list uses the same row for one entry after another.
  auto holder = std::find_if(begin, holders_.end(), [&](const Holder& each) {
    return each.control && each.control == item.control && each.name == item.name;
  });
  if (holder == holders_.end()) {
    double now = Clock::Real();
    // Noted only when a new holder is sought, so the rest period counts from then, not from the
    // control's end.
    for (Holder& each : holders_)
      if (!each.control && !each.freedAt) each.freedAt = now;
    std::string path = item.control->object->Path();
    holder = std::find_if(begin, holders_.end(), [&](const Holder& each) {
      return each.freedAt && each.name == item.name && each.path == path;
    });
    if (holder == holders_.end())
      holder = std::find_if(begin, holders_.end(), [&](const Holder& each) {
        return each.freedAt && now - *each.freedAt >= kRestSeconds;
      });
    if (holder == holders_.end()) holder = holders_.emplace(holders_.end());
    *holder = {item.control, item.name, std::move(path)};
  }
  return static_cast<int>(holder - holders_.begin());
}

}  // namespace client
