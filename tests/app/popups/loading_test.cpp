/*
 * Checks the loading indicator: its blocker, text and spinner, the events and time limits that end
 * it, and the BusyScope objects that hold it up. Run moves the app's time past the spinner's delay
 * and past those limits.
 */
#include "app/popups/loading.h"

#include "app/base/command.h"
#include "app/hub/managers.h"
#include "app/popups/busy_scope.h"
#include "app/popups/popup.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "test_app.h"

namespace client {
namespace {

class LoadingTest : public testing::Test {
 protected:
  TestApp app;
  Loading& loading = Managers::Indicator();
  bool Spins() const { return loading.ImgCircle->object->IsActive(); }
};

TEST_F(LoadingTest, TheFirstCallOfAShowingCounts) {
  EXPECT_FALSE(loading.Canvas->object->IsActive());
  app.Step();
  loading.ShowLoading(true, true, false, true);
  // The indicator is already up, so the different flags of this call change neither the dimmed
  // blocker nor the text.
  loading.ShowLoading(true, false, true, false);
  EXPECT_TRUE(loading.Canvas->object->IsActive());
  EXPECT_FLOAT_EQ(loading.ImgBlocker->Alpha(), 0.74f);
  EXPECT_TRUE(app.Shows("잠시만 기다려 주세요."));
  app.Run(1.4);
  EXPECT_FALSE(Spins());
  app.Run(0.35);
  EXPECT_TRUE(Spins());
  // A quarter turn, at one turn a second, means that the spinner appeared about 0.25 seconds ago:
  // some 1.5 of the 1.75 seconds went by first.
  EXPECT_NEAR(loading.ImgCircle->object->LocalAngles().z, -90, 20);  // once a second
  loading.ShowLoading(false);
  EXPECT_FALSE(loading.Canvas->object->IsActive());
  EXPECT_FALSE(Spins());
  // Long enough for a delayed spinner of the ended showing to turn up, which it must not.
  app.Run(2);
  EXPECT_FALSE(Spins());
}

TEST_F(LoadingTest, EndsByItself) {
  app.Step();
  loading.ShowLoading(true);
  Managers::Command().InvokeCommand(SceneRootReadyCommnad());
  EXPECT_FALSE(loading.IsShow());

  loading.ShowTimeLoading(1, true, true);
  app.Run(0.9);
  EXPECT_TRUE(loading.IsShow());
  loading.ShowLoading(false);
  loading.ShowLoading(0.5f, true);
  // 0.9 and 0.2 seconds together pass the limit of 1 second set for the earlier showing.
  app.Run(0.2);
  EXPECT_TRUE(loading.IsShow());  // the time of the showing before does not end this one
  // Now 29.7 seconds into this showing. The next half second passes the limit of 30.
  app.Run(29.5);
  EXPECT_TRUE(loading.IsShow());
  app.Run(0.5);
  EXPECT_FALSE(loading.IsShow());

  loading.ShowLoading(true);
  // Takes the limit away, so that 40 seconds don't end it.
  loading.SetCheckTime(false);
  app.Run(40);
  EXPECT_TRUE(loading.IsShow());
}

TEST_F(LoadingTest, ARequestFromBeforeKeepsNoLaterShowingUpAndHidesNone) {
  app.Step();
  // The optionals let each scope end at a chosen moment through reset().
  std::optional<BusyScope> before, first, second;
  before.emplace();
  app.Run(1);
  // Ends the showing that the first scope belongs to. The two scopes that follow share a new one,
  // which lasts until both are gone although the old scope is still alive.
  Managers::Command().InvokeCommand(SceneRootReadyCommnad());
  first.emplace();
  second.emplace();
  first.reset();
  EXPECT_TRUE(loading.IsShow());
  second.reset();
  EXPECT_FALSE(loading.IsShow());
  app.Run(1);
  loading.ShowLoading(true);
  // This scope's showing is long over, so its end must not hide the one that ShowLoading has just
  // begun.
  before.reset();
  EXPECT_TRUE(loading.IsShow());
}

}  // namespace
}  // namespace client
