#pragma once
// Runs the client in a terminal, or by the lines of a script or pipe.

namespace client {

struct TerminalOptions {
  std::string script;  // a file; empty: standard input

  bool IsConsole() const;  // a person at a terminal, not a script or a pipe
};

// To be called before anything starts a thread: signals then end the run as quitting does.
void HoldSignals();

// Fast time stops wherever it waits for the player's next command.
struct FastTime {
  Event<> OnStop;
};

// What outlives the application: its end may log errors, and a script goes on after "restart".
struct TerminalSession {
  explicit TerminalSession(TerminalOptions options) : options(std::move(options)) {}
  TerminalSession(const TerminalSession&) = delete;
  ~TerminalSession();

  const TerminalOptions options;
  std::vector<std::string> errors;  // the error lines that a script has not expected
  bool restarts = false;            // the latest run has ended by "restart"
  int scriptFile = -1;
  int lineNumber = 0;
  std::string unread;
};

// Until the application, the player or a signal ends it. Answers the exit code.
int RunTerminal(TerminalSession& session);

}  // namespace client
