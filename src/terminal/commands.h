#pragma once
// Commands that an area adds to the terminal and to scripts, from a source file of its own:
//
//   COMMAND(deal, "ROUND", "the next spin begins that round") {
//     if (!Dealer().Has(arguments)) throw CommandError(Say("there is no round {0}", arguments));
//     Dealer().Queue(arguments);
//     return "";  // or what to tell the player
//   }
#include "engine/content/word_table.h"

namespace client {

// A command line can't be carried out. The text is shown to the user.
class CommandError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

struct AddedCommand {
  std::string_view parameters, help;
  std::string (*run)(std::string arguments);  // the rest of the line

  // By name; complete before the program begins.
  static std::map<std::string_view, AddedCommand>& All() {
    static std::map<std::string_view, AddedCommand> all;
    return all;
  }
  static bool Add(std::string_view name, AddedCommand command) {
    if (All().emplace(name, command).second) return true;
    throw std::logic_error("two commands are named " + std::string(name));
  }
};

#define COMMAND(name, parameters, help)                                        \
  static std::string Command_##name(std::string);                              \
  [[maybe_unused]] static const bool added_##name =                            \
      ::client::AddedCommand::Add(#name, {parameters, help, &Command_##name}); \
  static std::string Command_##name([[maybe_unused]] std::string arguments)

}  // namespace client
