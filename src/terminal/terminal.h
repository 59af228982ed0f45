#pragma once
// Runs the client in a terminal, or by the lines of a script or pipe.
#include <string>

namespace client {

struct TerminalOptions {
  std::string script;  // a file; empty: standard input
};

// To be called before anything starts a thread: signals then end the run as quitting does.
void HoldSignals();

// Until the application, the player or a signal ends it. Answers the exit code.
int RunTerminal(const TerminalOptions& options);

}  // namespace client
