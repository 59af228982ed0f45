#pragma once
#include "terminal/screen_text.h"

namespace client {

// Gives controls the numbers that a player types. A control keeps its number for as long as it
// exists, also while it is hidden, and hands it on to one that is made anew in its place. Any other
// control gets a freed number only after a while.
class ControlNumbers {
 public:
  static constexpr double kRestSeconds = 60;

  int NumberOf(const ScreenItem& item);

 private:
  struct Holder {
    Ref<Component> control;
    std::string name, path;
    std::optional<double> freedAt;
  };
  std::vector<Holder> holders_;  // by number, from 1
};

}  // namespace client
