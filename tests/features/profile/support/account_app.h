#pragma once
// A guest in the lobby, with the English wording.

#include "app/hub/my_info.h"
#include "practice/platform/phone.h"
#include "startup/start_app.h"

namespace client {

struct AccountApp : StartApp {
  explicit AccountApp(std::string dataFolder = {}) : StartApp(std::move(dataFolder)) {
    app.SetLocale("en");
    practice::Phone::Current();
  }

  void EnterLobby() {
    SignIn();
    ASSERT_TRUE(Reaches("Scene_Lobby"));
    app.Run(10);
  }
  // Lines of the terminal.
  void Play(std::initializer_list<const char*> lines) {
    app.Run(0.6);  // what was just opened has to start
    for (const char* line : lines) {
      ASSERT_EQ(app.Try(line), "") << line << "\n" << app.ScreenInWords();
      app.Run(0.6);
    }
  }
  void EnterDigits(std::string_view digits) {
    for (char digit : digits) app.Press(std::string("Digit") + digit);
  }
  template <class T>
  Ref<T> Find() {
    return World::Current().FindComponent<T>();
  }
  MyInfo& Me() { return MyInfo::Instance(); }
  practice::Player& AtOperator() { return op.Player(Me().PID()); }
};

}  // namespace client
