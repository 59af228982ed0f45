#pragma once
// The developers' window: a log with a command line, its plain copy, and watched variables.
#include "engine/text/format.h"
#include "engine/ui/input.h"
#include "zqlibs/consoles/debug_console.h"

namespace client::zq {

class zqWatchVar;

// There is one console, which outlives scenes. The static operations create it if the scene has
// none.
class zqDevelopeConsole : public Component, public Describable {
  COMPONENT(zqDevelopeConsole, Component)
 public:
  enum class MessageTypes { Normal, Error, Warning, Command, System };
  enum class Mode { Log, CopyLog, WatchVars };
  struct Message {
    std::string MessageText;
    MessageTypes MessageType = MessageTypes::Normal;
    Color DisplayColor;
    bool UseCustomColor = false;
  };
  using DebugCommand = std::function<void(const std::vector<std::string>& args)>;

  static constexpr float VERSION = 2;
  static constexpr Key kScrollLock{145};

  bool showWhenStart = false;
  bool useShortcutKey = true;     // Scroll Lock opens and closes it
  int _maxLinesForDisplay = 500;  // not read: the log has no bound
  Color _defaultTextColor;
  Mode _mode = Mode::Log;

  static zqDevelopeConsole& Instance();
  static bool IsOpen() { return Instance()._isOpen; }
  static void SetIsOpen(bool isOpen) { Instance()._isOpen = isOpen; }

  static void Log(std::string text, MessageTypes messageType = MessageTypes::Normal,
                  Color displayColor = {}, bool useCustomColor = false);
  static void Log(std::string text, Color displayColor);
  static void LogWarning(std::string text) { Log(std::move(text), MessageTypes::Warning); }
  static void LogError(std::string text) { Log(std::move(text), MessageTypes::Error); }
  static void Clear() { Instance().ClearLog(); }

  // A name that is taken throws std::invalid_argument. Commands ignore case, and get their
  // arguments in lower case.
  static void RegisterCommand(std::string_view commandString, DebugCommand commandCallback);
  static void UnRegisterCommand(std::string_view commandString);
  static void RegisterWatchVar(const std::string& name, const zqWatchVar& watchVar);
  static void UnRegisterWatchVar(const std::string& name) {
    Instance().RemoveWatchVarFromTable(name);
  }

  // --- the same, of this console
  void LogMessage(std::string text, MessageTypes messageType = MessageTypes::Normal,
                  Color displayColor = {}, bool useCustomColor = false);
  void LogMessage(std::string text, Color displayColor);
  void ClearLog() { _messages.clear(); }
  void RegisterCommandCallback(std::string_view commandString, DebugCommand commandCallback);
  void UnRegisterCommandCallback(std::string_view commandString);
  void AddWatchVarToTable(const std::string& name, const zqWatchVar& watchVar);
  void RemoveWatchVarFromTable(const std::string& name) { _watchVarTable.erase(name); }

  void EvalInputString(const std::string& inputString);
  std::vector<ConsoleLabel> Labels() const;
  std::string BuildDisplayString() const;
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnFrame() override;

 private:
  friend class zqWatchVar;
  void AddCommandLine();
  void SubmitCommandLine();

  std::map<std::string, DebugCommand> _cmdTable;
  std::map<std::string, const zqWatchVar*> _watchVarTable;
  std::vector<Message> _messages;
  Ref<InputField> commandLine_;
  bool _isOpen = false;
};
ENUM_NAMES(zqDevelopeConsole::Mode, Log, CopyLog, WatchVars)

// A variable that the console lists for as long as it lives.
class zqWatchVar {
 public:
  explicit zqWatchVar(std::string name);
  zqWatchVar(const zqWatchVar&) = delete;
  virtual ~zqWatchVar();

  const std::string Name;
  virtual std::string GetValue() const = 0;

 private:
  Ref<zqDevelopeConsole> console_;
};

template <class T>
class zqWatch : public zqWatchVar {
 public:
  using zqWatchVar::zqWatchVar;
  T Value{};
  std::string GetValue() const override { return Format("{0}", Value); }
};
using zqWatchInt = zqWatch<int>;
using zqWatchFloat = zqWatch<float>;
using zqWatchBool = zqWatch<bool>;

}  // namespace client::zq
