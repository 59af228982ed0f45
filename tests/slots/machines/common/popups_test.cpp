/*
 * Tests when the shared popups accept a close, how they count up coins and how long they stay. The
 * fixture opens each popup by its class name, and the tests then move time in small steps around
 * the limits. A popup that has closed is used again when the same class is opened, so state left
 * from its last showing would be noticed.
 */
#include "engine/animation/animator.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"
#include "slots/machines/common/gated_popups.h"
#include "slots/machines/common/jackpot_popups.h"
#include "slots/machines/common/skippable_popups.h"
#include "test_app.h"

namespace slots {
namespace {

// Makes Begin public so that a test can start the popup without a machine's own subclass.
class CountingPopup : public CountingJackpotPopup {
  COMPONENT(CountingPopup, CountingJackpotPopup)
 public:
  using Base::Begin;
};
FIELDS(CountingPopup)

class MachinePopupsTest : public testing::Test {
 protected:
  MachinePopupsTest() { popups.Initialize("S_Popup", 1280, 720, ScreenMatchMode::Expand, 100, 0); }
  template <class T>
  T& Open() {
    auto opened = popups.Open<T>(T::StaticClass().name).Cache();
    // The popup isn't there at once; a few frames have to pass before it can be dereferenced.
    app.Step(3);
    return *opened.GetPopup();
  }

  TestApp app;
  PopupSystem& popups = PopupSystem::Instance();
};

TEST_F(MachinePopupsTest, ALinkResultStaysUntilItsIntroIsOver) {
  for (int opening = 1; opening <= 2; ++opening) {  // the second one is the first, from the cache
    auto& popup = Open<GatedResultPopup>();
    popup.openTime = 1;
    popup.closeTime = 0.5f;
    popup.Initialize(1000, false, {});
    app.Run(0.9);
    // At 0.9 the intro of one second is still running, so this close is dropped. Had it counted,
    // the popup would be gone at 1.4, before the check at 1.5.
    popup.Close();
    app.Run(0.2);
    EXPECT_EQ(popups.Count(), 1) << opening;
    popup.Close();
    app.Run(0.4);
    // The way out began at 1.1 and ends at 1.6. Starting it again here would keep the popup until
    // 2.0.
    popup.Close();  // must not begin the way out again
    EXPECT_EQ(popups.Count(), 1) << opening;
    app.Run(0.2);
    EXPECT_EQ(popups.Count(), 0) << opening;
  }
}

TEST_F(MachinePopupsTest, AJackpotCountsUpAndClosesByItself) {
  auto& popup = Open<CountingPopup>();
  popup.autoCloseDuration = 3;
  popup.Begin(1000, 1);
  app.Run(1);
  // The count waits for SetCoinCounting, however long the popup has been open.
  EXPECT_EQ(popup.jackpotCoin->text, "0");
  popup.SetCoinCounting();
  app.Run(0.5);
  EXPECT_NEAR(static_cast<double>(GetNumber(popup.jackpotCoin)), 500, 60);
  // This is 3.4 seconds after Begin. The popup closes at 3 and leaves by 3.6.
  app.Run(1.9);  // it has closed, and stays for a moment
  EXPECT_EQ(popup.jackpotCoin->text, "1,000");
  EXPECT_EQ(popups.Count(), 1);
  app.Run(0.2);
  EXPECT_EQ(popups.Count(), 0);
}

TEST_F(MachinePopupsTest, AJackpotShowsTheLooksAndKeepsTheTimesOfItsGrade) {
  auto& popup = Open<GradedJackpotPopup>();
  popup.infoList.resize(2);
  for (auto& info : popup.infoList) info.target = SceneObject::Create("title", popup.object);
  popup.infoList[1].closeTime = 1;
  popup.Open(1, 1000);
  EXPECT_FALSE(popup.infoList[0].target->IsActive());
  EXPECT_TRUE(popup.infoList[1].target->IsActive());
  app.Run(1.1);
  EXPECT_EQ(popups.Count(), 0);

  // The cached popup is opened again, so the older reference still points to it. An unknown grade
  // shows no title and stays for about four seconds, not the one second of the last grade.
  Open<GradedJackpotPopup>().Open(7, 1000);  // a grade that content doesn't know
  EXPECT_FALSE(popup.infoList[1].target->IsActive());
  app.Run(3.8);
  EXPECT_EQ(popups.Count(), 1);
  app.Run(0.3);
  EXPECT_EQ(popups.Count(), 0);
}

TEST_F(MachinePopupsTest, TheFirstPressCompletesTheCountAndTheNextOneCloses) {
  auto& popup = Open<FreeEndPopup>();
  popup.SetTotalWin(1000);
  app.Run(0.5);
  app.Press(popup.closeButton);
  EXPECT_EQ(GetNumber(popup.totalWinText->text), 1000);
  // The first press is spent on completing the count and must not start the way out.
  EXPECT_FALSE(popup.ani->GetBool("Skip"));
  app.Press(popup.closeButton);
  EXPECT_TRUE(popup.ani->GetBool("Skip"));

  // A trigger stays set until it is consumed, so it is cleared to make the last check meaningful.
  popup.ani->ResetTrigger("Skip");
  popup.SetTotalWin(2000);
  app.Run(popup.winTextDuration + 0.1);  // it is complete by itself
  app.Press(popup.closeButton);
  EXPECT_TRUE(popup.ani->GetBool("Skip"));
}

}  // namespace
}  // namespace slots
