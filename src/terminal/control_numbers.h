#pragma once
#include "terminal/screen_text.h"

namespace client {

// Gives controls the numbers that a player types. One that is itself called by a number, such as a
// spot of a keno board or a digit, has that one, and the others of its screen have higher ones. A
// control keeps its number for as long as it exists, also while it is hidden, and hands it on to
// one that is made anew in its place. Any other control gets a freed number only after a while.
class ControlNumbers {
 public:
  static constexpr double kRestSeconds = 60;

  void GiveTo(ScreenText& screen);

 private:
  struct Holder {
    Ref<Component> control;
    std::string name, path;
    std::optional<double> freedAt;
  };

  int NumberOf(const ScreenItem& item, size_t lowest);

  std::vector<Holder> holders_;  // by number
};

}  // namespace client
