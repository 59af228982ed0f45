// The whole lobby against the practice operator, as somebody who presses whatever there is.
#include <random>
#include <set>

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
    ScreenText screen = ScreenText::Read();
    std::vector<ScreenItem> usable;
    for (const ScreenSection& section : screen.sections)
      for (const ScreenItem& item : section.items)
        if (item.usable && item.name != "btnEnd") usable.push_back(item);  // he stays
    if (random() % 30 == 0) {
      app.Back();
    } else if (!usable.empty()) {
      screens.insert(screen.sections.front().title);
      usable[random() % usable.size()].Press();
    }
  }
  EXPECT_GT(screens.size(), 3u);
  EXPECT_TRUE(app.Until([] {  // and he could go on
    for (const ScreenSection& section : ScreenText::Read().sections)
      for (const ScreenItem& item : section.items)
        if (item.usable) return true;
    return false;
  }));
  app.TookError("LobbyEnterGameCanceledException");  // the operator may refuse him
}

}  // namespace
}  // namespace client
