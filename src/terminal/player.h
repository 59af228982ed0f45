#pragma once
// Plays the client by lines of text: a person at the terminal, or a script.
#include "terminal/commands.h"
#include "terminal/screen_text.h"

namespace client {

class TerminalPlayer {
 public:
  // `patience` is how long a command waits for the screen to show what it names.
  explicit TerminalPlayer(double patience) : patience_(patience) {}

  // Returns the command's output, which is mostly empty. Throws CommandError.
  Task<std::string> Do(std::string line);
  static std::string Help();
  // A line as it may be shown and remembered: without what it types into a password field, or on
  // keys with the tag "Secret".
  static std::string Echo(const std::string& line);

 private:
  struct Command;
  static std::span<const Command> Commands();
  Task<ScreenItem> FindControl(std::string name, bool toFill = false);
  Routine Press(std::string name);
  Task<bool> IsCode(std::string line);
  Routine PressDigits(std::string digits);
  Routine Hold(std::string arguments);
  Routine Drag(std::string arguments);
  Routine Type(std::string arguments);
  Routine Scroll(std::string arguments);
  static Routine Expect(std::string text, bool shown);
  Routine Open(std::string name);

  double patience_;
};

}  // namespace client
