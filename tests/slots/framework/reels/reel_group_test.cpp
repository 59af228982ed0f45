/*
 * Spins groups of reels without a slot machine and checks the times and order in which they start
 * and land, and the symbols they show. The fixture notes for each reel when it enters Wind and
 * Slowdown, in game seconds since Start. A test calls Start, lets time pass, calls Stop and waits
 * with UntilIdle before it reads those times. The later tests use the helper that marks wins, the
 * layout that places reels, and the trigger that reports states.
 */
#include "slots/framework/reels/reel_group.h"

#include <gmock/gmock.h>

#include "engine/text/format.h"
#include "slots/framework/reels/reel_group_helper.h"
#include "slots/framework/reels/reel_triggers.h"
#include "slots/framework/reels/vertical_reel_group_layout.h"
#include "slots/test_reels.h"
#include "test_app.h"

namespace slots {
namespace {

using testing::ElementsAre;

// Five reels on strips of their own, with the times at which they begin to spin and to land.
class ReelGroupTest : public testing::Test {
 protected:
  ReelGroupTest() { Prepare(reels); }

  static void Prepare(Ref<ReelGroup> group) {
    for (BaseReel& reel : group->Reels()) {
      // All strips are the same, so what a reel shows depends on its stop index alone.
      reel.reelStrip.Setup({"1", "2", "3", "4", "5", "6"});
      reel.OnSlotMachineStart();
    }
  }
  void Start(std::vector<int> columns = {}) {
    app.Step(3);
    // Times of an earlier spin would otherwise pass for those of a reel that doesn't move in this
    // one.
    started.clear();
    landed.clear();
    begin = Clock::Game();
    // Added at each Start. A handler left from an earlier call would write the same times again.
    reels->OnStateStart.Add(&noter, [this](int column, ReelState state, Ref<BaseReel>) {
      if (state == ReelState::Wind) started[column] = Clock::Game() - begin;
      if (state == ReelState::Slowdown) landed[column] = Clock::Game() - begin;
    });
    reels->StartSpin(std::move(columns));
  }
  void Stop(std::vector<int> columns = {0, 1, 2, 3, 4}) {
    // The first entry belongs to another machine and must be skipped. If reel 0 took its index 5,
    // it would not end on "23456", which belongs to index 2: positions 2 to 4 and one neighbour on
    // each side.
    std::vector<ReelStopInfo> infos = {{.machineIndex = 1, .stopIndexOnReelStrip = 5}};
    for (int column : columns) infos.push_back({.reelIndex = column, .stopIndexOnReelStrip = 2});
    reels->StopSpin(infos, 0);
  }
  bool UntilIdle() {
    return app.Until([&] { return !reels->IsBusy(); });
  }
  // Times in hundredths of a second. A stop waits for the next step of its reel.
  static testing::Matcher<double> About(double seconds) {
    return testing::AllOf(testing::Ge(seconds - 0.001), testing::Le(seconds + 0.13));
  }

  // Declared before the reels, so that the app exists when they are made and outlives them.
  TestApp app;
  Ref<ReelGroup> reels = MakeReels(SceneObject::Create("Machine"));
  Object noter;
  std::map<int, double> started, landed;
  double begin = 0;
};

TEST_F(ReelGroupTest, ReelsStartAndStopOneAfterTheOther) {
  for (int i = 1; i < 5; ++i) reels->GetReelInfo(i).startIntervalExtra2 = 0.1f;
  reels->intervalType = ReelGroup::IntervalType::Extra2;
  std::string busy;
  reels->OnSpinStateChange.Add([&](bool on) { busy += on ? "on " : "off "; });
  Start();
  app.Run(1.2);
  // A start can be late by a step of the app, and the delay adds up from reel to reel, so the
  // tolerance grows too.
  for (int i = 0; i < 5; ++i) EXPECT_NEAR(started[i], i * 0.1, 0.04 + i * 0.02) << i;
  // Reel 3 waits 2 seconds on top of its interval of 0.25, hence the 2.25 below.
  reels->SetExtraStopDelayTime(3, 2);
  Stop();
  Stop();  // is being stopped already
  ASSERT_TRUE(UntilIdle());
  // The first interval has passed; the others begin when the reel before lands.
  EXPECT_THAT(landed[0], About(1.2));
  for (int i : {1, 2, 4}) EXPECT_THAT(landed[i] - landed[i - 1], About(0.25)) << i;
  EXPECT_THAT(landed[3] - landed[2], About(2.25));
  // The group reports once for the whole spin, not for each reel, and the second Stop adds
  // nothing.
  EXPECT_EQ(busy, "on off ");
  for (int i = 0; i < 5; ++i) EXPECT_EQ(Ids(*reels->GetReel(i)), "23456");
}

TEST_F(ReelGroupTest, AnEarlyAnswerWaitsForTheFirstInterval) {
  // The interval of the first reel runs from the start of the spin. An answer after 0.1 seconds
  // therefore waits until 1 second has passed.
  reels->GetReelInfo(0).stopIntervalDefault = 1;
  Start();
  app.Run(0.1);
  Stop();
  ASSERT_TRUE(UntilIdle());
  EXPECT_THAT(landed[0], About(1));
}

TEST_F(ReelGroupTest, ForcedStopsAndPauses) {
  for (ReelGroup::ReelInfo& info : reels->reelInfoList) info.stopIntervalDefault = 10;
  Start();
  app.Run(0.3);
  Stop();
  app.Run(1);
  reels->SetPauseSpins(true);
  // The pause is stronger than the forced stop: nothing lands until it ends. The reels then land
  // together at 0.3 + 1 + 1 = 2.3 seconds instead of waiting 10 seconds each.
  reels->ignoreInterval = true;
  app.Run(1);
  EXPECT_TRUE(landed.empty());
  reels->SetPauseSpins(false);
  ASSERT_TRUE(UntilIdle());
  for (int i = 0; i < 5; ++i) EXPECT_THAT(landed[i], About(2.3));
  // The flag holds for one spin, and the group clears it.
  EXPECT_FALSE(reels->ignoreInterval);
}

TEST_F(ReelGroupTest, SetsMoveAsOne) {
  reels->AddReelSet({1, 2, 3});
  // Reel 3 is in a set already, so the whole second set is refused and reel 4 stays on its own.
  reels->AddReelSet({3, 4});  // one is taken
  EXPECT_FALSE(reels->IsReelSet(4));
  Start();
  app.Run(1);
  Stop();
  ASSERT_TRUE(UntilIdle());
  EXPECT_NEAR(landed[1], landed[3], 0.1);
  // The set takes one turn in the order of stops, so reel 4 follows a single interval after it.
  EXPECT_THAT(landed[4] - landed[1], About(0.25));

  // Another reel in their place.
  reels->RemoveReelSet({3, 2, 1});
  Ref<ReelGroup> other = MakeReels(reels->object->Parent(), 1);
  Prepare(other);
  // The reel of the other group spins for columns 0 and 1, which stand still, and it stops where
  // they were told to.
  reels->AddReelSet({0, 1}, other->GetReelInfo(0), 1);
  Start();
  app.Run(1);
  EXPECT_TRUE(other->GetReel(0)->IsSpinning());
  EXPECT_FALSE(reels->GetReel(0)->IsSpinning() || reels->GetReel(1)->IsSpinning());
  Stop();
  ASSERT_TRUE(UntilIdle());
  EXPECT_EQ(Ids(*other->GetReel(0)), "23456");
}

TEST_F(ReelGroupTest, OnlySomeReelsSpin) {
  reels->useIntervalForSpinningReelOnly = true;
  // If reels that stand still were waited for, their 9 seconds would delay reel 2. It lands after
  // the 1 second of spinning and its own 0.25.
  for (int i : {0, 1, 4}) reels->GetReelInfo(i).stopIntervalDefault = 9;
  Start({2, 3});
  app.Run(1);
  Stop();
  ASSERT_TRUE(UntilIdle());
  EXPECT_EQ(started.size(), 2);
  EXPECT_THAT(landed[2], About(1.25));

  // Swallows one StartSpin and is then used up, so the second call spins.
  reels->isSpinSkipOnce = true;
  reels->StartSpin();
  EXPECT_FALSE(reels->IsBusy());
  reels->StartSpin();
  EXPECT_TRUE(reels->IsBusy());
}

TEST_F(ReelGroupTest, ReelsThatAreNotToldWhereStopAnyway) {
  std::string warnings;
  app->OnLog.Add([&](LogLevel level, const std::string& text) {
    if (level == LogLevel::Warning) warnings += text + "\n";
  });
  Start();
  app.Run(1);
  // Reel 2 is left out and reel 1 has a negative index, which counts as not being told. Both get a
  // warning and stop anyway. There is no reel 9, and its entry is passed over in silence.
  reels->StopSpin({{.reelIndex = 0, .stopIndexOnReelStrip = 2},
                   {.reelIndex = 1, .stopIndexOnReelStrip = -1},
                   {.reelIndex = 9, .stopIndexOnReelStrip = 1},
                   {.reelIndex = 3, .stopIndexOnReelStrip = 2},
                   {.reelIndex = 4, .stopIndexOnReelStrip = 2}});
  ASSERT_TRUE(UntilIdle());
  EXPECT_EQ(warnings,
            "[ReelGroup] reel 1 spins and is not told where to stop\n"
            "[ReelGroup] reel 2 spins and is not told where to stop\n");
  // Reels after the ones that weren't told still land in their own place.
  EXPECT_EQ(Ids(*reels->GetReel(4)), "23456");
}

TEST_F(ReelGroupTest, AGroupWaitsForTheOneBefore) {
  Ref<ReelGroup> first = MakeReels(reels->object->Parent(), 1);
  Prepare(first);
  reels->PrecedingReelGroup = first;
  Start();
  first->StartSpin();
  app.Run(1);
  Stop();
  app.Run(1);
  // The group has had its answer for a second, but the group before it still spins.
  EXPECT_TRUE(landed.empty());
  first->StopSpin({{.stopIndexOnReelStrip = 2}});
  ASSERT_TRUE(UntilIdle());
  // The first group is stopped at 2 seconds, and the interval of 0.25 begins only then.
  EXPECT_THAT(landed[0], About(2.25));
}

// --- all reels at once

TEST_F(ReelGroupTest, WinsAreShownOnTheirCells) {
  using enum SymbolVisualType;
  auto machine = reels->object->Parent();
  Ref<Symbol> symbol = MakeSymbolTemplate(machine, {Idle, Hit, Disable});
  symbol->isScatter = true;
  Ref<ReelGroup> own = MakeReels(machine, 2);
  for (BaseReel& reel : own->Reels()) reel.symbolPool = MakeSymbolPool(machine, symbol);
  Prepare(own);
  ReelGroupHelper helper(own);
  // One letter for each cell, I, H or D, reel by reel and from row 0 up. "DHDHDH" is a hit in row
  // 1 of the first reel and in rows 0 and 2 of the second.
  auto looks = [&] {
    std::string text;
    for (int column = 0; column < 2; ++column)
      for (int row = 0; row < 3; ++row)
        text += EnumName(own->GetReel(column)->GetMainSymbol(row, true)->GetVisual().visualType)[0];
    return text;
  };
  SpinResult::WinInfo win{.hitSymbolPositions = {{1}, {0, 2}}, .feature = 1};
  // The win belongs to feature 1, which is ignored here, so no cell changes. The next call ignores
  // other kinds only and shows it.
  helper.HitSymbols(win, PaylineIgnoreType::Feature1);
  EXPECT_EQ(looks(), "IIIIII");
  helper.HitSymbols(win, PaylineIgnoreType::Normal | PaylineIgnoreType::Feature2);
  EXPECT_EQ(looks(), "DHDHDH");
  // Reel 0 shows 1, 2, 3 from row 0 up, so the 3 is found in row 2. The cells of the win before
  // are disabled. An id that the reel doesn't show gives -1 and changes nothing.
  EXPECT_EQ(helper.HitSymbol(0, "3", 0, true, true), 2);
  EXPECT_EQ(helper.HitSymbol(0, "7"), -1);
  EXPECT_EQ(looks(), "DDHDDD");
  helper.HitScatterSymbols(0, 0, true);
  // Row 0 is hit on both reels. The H in row 2 of the first reel is left from the call before.
  EXPECT_EQ(looks(), "HDHHDD");
  helper.SetVisualSymbolsByID("2", Idle);
  EXPECT_EQ(looks(), "HIHHID");
  EXPECT_EQ(helper.GetCountBySymbolID("2"), 2);

  own->GetReel(1)->reelStrip.SetValue(4, "500");
  // Row 0 then shows position 3, so the value at position 4 belongs to row 1. Beyond position 5
  // the strip begins again, which gives "34561".
  own->GetReel(1)->reelStrip.Jump(3);
  helper.ChangeSymbolsWithCurrentReelStripIndex();
  EXPECT_EQ(Ids(*own->GetReel(0)) + Ids(*own->GetReel(1)), "6123434561");
  EXPECT_EQ(own->GetReel(1)->GetMainSymbol(1)->Value(), "500");
}

TEST_F(ReelGroupTest, LayoutsCentreTheirGrid) {
  auto layout = reels->object->AddComponent<VerticalReelGroupLayout>();
  app.Step();
  // As long as onlyEditorMode is on, a running app leaves the reels where they are.
  EXPECT_EQ(reels->GetReel(0)->object->LocalPosition(), Vec3());
  layout->onlyEditorMode = false;
  layout->reelOffsets = {{0, 0, 1}};
  app.Step(2);
  // Five reels lie 1.6 apart around the centre, so the first is at -2 * 1.6 = -3.2. The only
  // offset belongs to reel 0 and moves it in z.
  EXPECT_LT((reels->GetReel(0)->object->LocalPosition() - Vec3(-3.2f, 0, 1)).Length(), 0.001);
  EXPECT_NEAR(reels->GetReel(4)->object->LocalPosition().x, 3.2, 0.001);
  layout->reelColumn = 3;
  layout->spaceY = 1;
  app.Step();
  EXPECT_NEAR(reels->GetReel(0)->object->LocalPosition().y, 2, 0.001);
  // In three columns, reel 4 is the middle one of the second row: x is 0, and the two rows are
  // centred at 2 and -2.
  EXPECT_LT((reels->GetReel(4)->object->LocalPosition() - Vec3(0, -2)).Length(), 0.001);
}

TEST_F(ReelGroupTest, TriggersTellContent) {
  auto trigger = SceneObject::Create("Trigger")->AddComponent<ReelStateTrigger>();
  trigger->reelGroup = reels;
  trigger->targetReelState = ReelState::Stop;
  int stops = 0;
  trigger->onReelStateChanged.Add([&] { ++stops; });
  Start();
  app.Run(0.5);
  Stop();
  ASSERT_TRUE(UntilIdle());
  // One call for each of the five reels.
  EXPECT_EQ(stops, 5);
}

}  // namespace
}  // namespace slots
