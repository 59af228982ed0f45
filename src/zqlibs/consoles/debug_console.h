#pragma once

#include "engine/ui/describable.h"

namespace client::zq {

enum class LogType { Error, Assert, Warning, Log, Exception };

// A line as a console draws it.
struct ConsoleLabel {
  std::string text;
  Color color;
};
namespace ConsoleColors {
inline constexpr Color white{}, red{1, 0, 0, 1}, yellow{1, 0.92f, 0.016f, 1}, green{0, 1, 0, 1},
    magenta{1, 0, 1, 1};
}

// Shows testers the log, from the moment they activate its object. There is one, which outlives
// scenes.
class zqDebugConsole : public Component, public Describable {
  COMPONENT(zqDebugConsole, Component)
 public:
  struct ConsoleMessage {
    std::string message, stackTrace;
    LogType type = LogType::Log;
  };

  std::string windowTitle = "Debug Console";
  int windowID = 123456;  // not read: there are no windows to tell apart
  int windowMarginH = 20, windowMarginV = 30;
  int maxMessageCount = 500;  // it keeps one more; 0: all
  bool useSetActive = false;  // it stays active after its start
  bool collapse = false;      // a line that repeats the one before is left out
  bool autoScroll = true;
  Rect windowRect;

  void HandleLog(std::string message, std::string stackTrace, LogType type);
  void ToggleHide();
  std::vector<ConsoleLabel> Labels() const;  // of the whole list
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() override;

 private:
  std::deque<ConsoleMessage> messageQueue;
  size_t scrollPos = 0;  // the first label in view
  bool hide = false;
};

}  // namespace client::zq
