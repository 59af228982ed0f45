#pragma once
// Plays the client by lines of text: a person at the terminal, or a script.
#include <stdexcept>

#include "terminal/screen_text.h"

namespace client {

// What a line asked for can't be done. The text is for whoever wrote it.
class CommandError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

class Player {
 public:
  // A patient one gives the screen time to show what a line names.
  explicit Player(double patience) : patience_(patience) {}

  ScreenText shown;  // last; numbers refer to it

  // Throws CommandError.
  Routine Do(std::string line);
  static std::string_view Help();

 private:
  Task<ScreenItem> FindControl(std::string name);
  Routine Press(std::string name);
  Routine Hold(std::string arguments);
  Routine Type(std::string arguments);
  Routine Scroll(std::string arguments);
  Routine Expect(std::string text, bool shown);
  void Open(const std::string& name);

  double patience_;
};

}  // namespace client
