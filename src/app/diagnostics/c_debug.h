#pragma once
// Traces of a class for its developers: when its operations begin and end, and how long they take.

#include "app/base/singleton.h"
#include "engine/text/format.h"

namespace client {

class CDebug {
 public:
  template <class T>
    requires std::is_class_v<T>
  explicit CDebug(std::type_identity<T>) : _strClassName(TypeName<T>()) {
    _strClassName.erase(0, _strClassName.rfind(':') + 1);
  }

  template <class... Args>
  void DebugIn(std::string_view format, const Args&... args) {
    _lStartTime = std::chrono::steady_clock::now();
    Write("<{0}>          {1}::==> {2}", Format(format, args...));
  }
  template <class... Args>
  void DebugOut(std::string_view format, const Args&... args) {
    Write("<{0}>{3}       {1}::<== {2}", Format(format, args...));
  }
  template <class... Args>
  void DebugMsg(std::string_view format, const Args&... args) {
    Write("<{0}>         {1}::{2}", Format(format, args...));
  }
  template <class... Args>
  void DebugErr(std::string_view format, const Args&... args) {
    Write("<{0}>         {1}::<Err>{2}", Format(format, args...));
  }

 private:
  // {3} of the line: milliseconds since the last DebugIn.
  void Write(std::string_view line, std::string_view text) const {
    auto passed = std::chrono::steady_clock::now() - _lStartTime;
    LogInfo(Format(line, DateTime::Now().ToText("HH:mm:ss"), _strClassName, text,
                   std::chrono::duration_cast<std::chrono::milliseconds>(passed).count()));
  }

  std::string _strClassName;
  std::chrono::steady_clock::time_point _lStartTime = std::chrono::steady_clock::now();
};

// One for what belongs to no class.
class GlobalLog : public Singleton<GlobalLog>, public CDebug {
 public:
  GlobalLog() : CDebug(std::type_identity<GlobalLog>()) {}
};

}  // namespace client
