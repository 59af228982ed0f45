#pragma once
#include "app/hub/my_info.h"
#include "practice/missions/activity.h"
#include "startup/start_app.h"

namespace client {

// A guest in the lobby, reading English.
struct FeatureApp : StartApp {
  explicit FeatureApp(const std::function<void()>& beforeSignIn = [] {}) {
    beforeSignIn();
    SignIn();
    EXPECT_TRUE(Reaches("Scene_Lobby"));
    app.SetLocale("en");
    app.Run(8);
  }

  practice::Player& Me() { return op.Player(MyInfo::Instance().PID()); }

  // Waits for it to open.
  template <class T>
  Ref<T> Await() {
    Ref<T> found;
    EXPECT_TRUE(app.Until([&] { return found = World::Current().FindComponent<T>(); }, 5))
        << app.ScreenInWords();
    app.Run(0.5);
    return found;
  }
  template <class T>
  static bool IsOpen() {
    return static_cast<bool>(World::Current().FindComponent<T>());
  }

  void Play(int gameCode, int rounds, int64_t bet = 1000) {
    while (rounds-- > 0)
      practice::NoteRound(Me(), {.gameCode = gameCode, .channel = 3, .bet = bet, .gain = bet});
    app.Run(0.5);
  }
  void Press(std::string_view control) {
    app.Press(control);
    app.Run(1);
  }
  bool Shows(std::string_view words) {
    return app.Until([&] { return app.Shows(words); }, 5);
  }
};

}  // namespace client
