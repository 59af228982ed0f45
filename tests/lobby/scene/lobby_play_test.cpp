// The whole lobby against the practice operator, under random play.

#include "monkey.h"
#include "startup/start_app.h"

namespace client {
namespace {

TEST(LobbyPlayTest, TenMinutesOfPressesLeaveNoError) {
  StartApp start;
  TestApp& app = start.app;
  start.SignIn();
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  app.Run(10);

  std::mt19937 random(20);
  std::set<std::string> screens;
  for (double end = Clock::Game() + 600; Clock::Game() < end; app.Run(0.5)) {
    if (random() % 30 == 0) {
      app.Back();
      continue;
    }
    UseAnyControl(random, [&](const ScreenSection& section, const ScreenItem& item) {
      screens.insert(section.title);
      return item.name != "btnEnd";  // he stays
    });
  }
  EXPECT_GT(screens.size(), 3u);
  EXPECT_TRUE(app.Until([] { return !UsableControls().empty(); }));  // and he could go on
  app.TookError("LobbyEnterGameCanceledException");                  // the operator may refuse him
}

}  // namespace
}  // namespace client
