#pragma once
// Runs the client in a terminal, or by the lines of a script or pipe.
#include <string>
#include <vector>

namespace client {

struct TerminalOptions {
  std::string script;  // a file; empty: standard input

  bool IsConsole() const;  // a person at a terminal, not a script or a pipe
};

// To be called before anything starts a thread: signals then end the run as quitting does.
void HoldSignals();

// Until the application, the player or a signal ends it. Answers the exit code. `errors` gets the
// error lines that a script has not expected, also while the application ends: it must outlive
// that.
int RunTerminal(const TerminalOptions& options, std::vector<std::string>& errors);

}  // namespace client
