#include "terminal/control_numbers.h"

namespace client {

int ControlNumbers::NumberOf(const ScreenItem& item) {
  // The name counts as well: a list uses the same row for one entry after another.
  auto holder = std::ranges::find_if(holders_, [&](const Holder& each) {
    return each.control && each.control == item.control && each.name == item.name;
  });
  if (holder == holders_.end()) {
    double now = Clock::Real();
    for (Holder& each : holders_)
      if (!each.control && !each.freedAt) each.freedAt = now;
    std::string path = item.control->object->Path();
    holder = std::ranges::find_if(holders_, [&](const Holder& each) {
      return each.freedAt && each.name == item.name && each.path == path;
    });
    if (holder == holders_.end())
      holder = std::ranges::find_if(holders_, [&](const Holder& each) {
        return each.freedAt && now - *each.freedAt >= kRestSeconds;
      });
    if (holder == holders_.end()) holder = holders_.emplace(holders_.end());
    *holder = {item.control, item.name, std::move(path)};
  }
  return static_cast<int>(holder - holders_.begin()) + 1;
}

}  // namespace client
