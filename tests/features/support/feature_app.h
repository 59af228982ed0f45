#pragma once
#include "app/hub/my_info.h"
#include "practice/missions/activity.h"
#include "practice/platform/phone.h"
#include "startup/start_app.h"

namespace client {

// A player in the lobby who has signed in as a guest, and reads English. A data folder that already
// knows him signs him in by itself.
struct FeatureApp : StartApp {
  explicit FeatureApp(
      std::string dataFolder = {}, const std::function<void()>& beforeSignIn = [] {})
      : StartApp(std::move(dataFolder)) {
    app.SetLocale("en");
    beforeSignIn();
    Start();
    app.Until([&] { return IsIn("Scene_Lobby") || app.Shows(Text("LOGIN_AS_GUEST")); }, 60);
    if (!IsIn("Scene_Lobby")) app.Press("Guest");
    EXPECT_TRUE(Reaches("Scene_Lobby"));
    app.Run(8);
  }
  explicit FeatureApp(const std::function<void()>& beforeSignIn) : FeatureApp({}, beforeSignIn) {}

  practice::Phone& phone = practice::Phone::Current();

  static MyInfo& Me() { return MyInfo::Instance(); }
  practice::Player& Player() { return op.Player(Me().PID()); }  // what the operator knows of him

  template <class T>
  static Ref<T> Find() {
    return World::Current().FindComponent<T>();
  }
  template <class T>
  static bool IsOpen() {
    return static_cast<bool>(Find<T>());
  }
  // Waits for it to open.
  template <class T>
  Ref<T> Await() {
    Ref<T> found;
    EXPECT_TRUE(app.Until([&] { return found = Find<T>(); }, 5)) << app.ScreenInWords();
    app.Run(0.5);
    return found;
  }
  // Waits for the words.
  testing::AssertionResult Shows(std::string_view words) { return app.Sees(words, 5); }

  void Press(const auto&... controls) { ((app.Press(controls), app.Run(1)), ...); }
  // Lines of the terminal.
  void Play(std::initializer_list<const char*> lines) {
    app.Run(0.6);  // what was just opened has to start
    for (const char* line : lines) {
      ASSERT_EQ(app.Try(line), "") << line << "\n" << app.ScreenInWords();
      app.Run(0.6);
    }
  }
  void PlayRounds(int gameCode, int rounds, int64_t bet = 1000) {
    while (rounds-- > 0)
      practice::NoteRound(Player(), {.gameCode = gameCode, .channel = 3, .bet = bet, .gain = bet});
    app.Run(0.5);
  }
};

}  // namespace client
