/*
 * Plays machine 33 through its sphere wins, its free spins with belts, and the pearl bonus that
 * follows them. The chosen arrow sets the direction of the series: the left one travels down and
 * is saved as 1, the right one travels up and is saved as 2. That number stays the first saved
 * byte through the later steps, which lets the tests wait for an exact point, leave there and
 * check what comes back. The fixture enters the machine before each test body, so a loading hook
 * set in a test first matters on re-entry. The camera test at the end needs no machine, only a
 * screen size.
 */
#include "engine/core/screen.h"
#include "engine/io/crypto.h"
#include "slots/legacy/components/features/free_standard.h"
#include "slots/legacy/features/cells.h"
#include "slots/legacy/host/restore_record.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/states/restore_older.h"
#include "slots/legacy/support/legacy_player.h"
#include "slots/legacy/themes/vid_ur_oredidi/sphere_events.h"
#include "slots/legacy/themes/vid_ur_oredidi/transition.h"
#include "slots/legacy/themes/vid_ur_oredidi/wiring.h"

namespace client::legacy {

// Takes the saved step as it is.
class TrustingRestore : public SlotGameRestoreManager {
  COMPONENT(TrustingRestore, SlotGameRestoreManager)
 public:
  // Left empty so that the handling in the base class does not replace a step that a test has
  // written by hand.
  void OnException() override {}
};
FIELDS(TrustingRestore)

namespace {

LEGACY_BONUS_TESTS(33, "RightArrow", "red ball_symbol")

class VidUrOredidi : public testing::Test {
 protected:
  void SetUp() override {
    // The language is set before entering, because the tests match English words on the screen.
    player.app.SetLocale("en");
    ASSERT_TRUE(player.Enter());
  }

  LegacyPlayer player{33};
};

TEST_F(VidUrOredidi, TheSpheresLandOnTheServersValuesAndEverythingIsPutInWords) {
  const std::vector<std::pair<std::string, std::vector<std::string>>> cases = {
      {"throw", {"Fire sphere: 2 wilds"}},
      {"water", {"Water sphere: x3"}},
      {"block", {"Fire sphere: 1 wild reel", "Reel 2 is all wild"}},
      {"nochance", {"Power chance: no win"}},
      {"free",
       {"Power chance: free symbol", "Reel 2 travels down through a wild belt below row 1",
        "Reel 4 travels down through a x2 belt", "Pick a pearl", "3 spins with blue pearls",
        "Not picked: 7 spins", "7+ pearls pay", "shows 15 pearls"}}};
  player.answers = {"Collect", "LeftArrow", "green ball_symbol"};
  player.isWatching = true;
  for (const auto& [round, expected] : cases) {
    ASSERT_TRUE(player.PlayAndExpectShown(round, expected));
    // The multiplier has to be back at x1 after each round, including the one that showed x3.
    EXPECT_TRUE(player.app.Shows("Water sphere: x1")) << round;
  }
}

TEST_F(VidUrOredidi, AMultipliedWinShowsItsWater) {
  const auto water = FindInScene<VidUrOredidiWaterSphereController>();
  ASSERT_TRUE(player.Begin("water"));
  // The effect is awaited during the round, since it need not be visible any more at the end.
  EXPECT_TRUE(player.PlayUntil([&] { return water->waterWinEffect->IsActive(); }));
  ASSERT_TRUE(player.PlayToEnd());
}

TEST_F(VidUrOredidi, WhatPassesAWildBeltTurnsWildAndPays) {
  struct Case {
    std::string arrow;
    uint8_t saved;
    std::vector<bool> isWild;  // the rows of the reel with the belt
    int paidLine;
  };
  for (const Case& each :
       {Case{"LeftArrow", 1, {false, true, true}, 2}, {"RightArrow", 2, {true, false, false}, 1}}) {
    SCOPED_TRACE(each.arrow);
    player.answers = {"Collect", each.arrow, "red ball_symbol"};
    ASSERT_TRUE(player.Begin("free"));
    ASSERT_TRUE(player.PlayToStep(SavedStep::kDragonFreeStart, {each.saved}));
    ASSERT_TRUE(player.PlayUntil([] { return Hub().isGameBreak(); }));
    // The clock is started once the reels can be interrupted, so the time measured is that of the
    // spin and not of the choice before it.
    const double start = Clock::Game();
    ASSERT_TRUE(player.PlayToStep(SavedStep::kReelsStopped, {each.saved}));
    EXPECT_GT(Clock::Game() - start, Hub().option.minSpinTime + 3) << "the belt holds its reel";
    // Reel 1 counts from 0 and is the one the screen calls Reel 2. Rows that are not beyond the
    // belt must stay unlike the wild symbol.
    for (int row = 0; row < 3; ++row)
      EXPECT_EQ(FreeReels().GetReelValue(1, row) == WildSymbol(), each.isWild[row]) << row;
    EXPECT_EQ(std::ranges::count(Hub().Result().LineScores, each.paidLine, &LineScore::lineNum), 1);
    ASSERT_TRUE(player.PlayToEnd());
  }
}

TEST_F(VidUrOredidi, ThePearlBonusSavesEachStage) {
  player.answers = {"Collect", "RightArrow", "green ball_symbol"};
  ASSERT_TRUE(player.Begin("free"));
  // The bytes are the direction, the stage and the pearl spins so far. The stage goes from 1 to 2
  // and 3 and returns to 2 for the next spin; the last entry has all three spins behind it. The
  // order matters, since each step is awaited after the one before.
  for (const Bytes& data : {Bytes{2, 1, 0}, {2, 2, 0}, {2, 3, 0}, {2, 2, 1}, {2, 3, 2}, {2, 2, 3}})
    ASSERT_TRUE(player.PlayToStep(SavedStep::kPearlBonus, data));
  ASSERT_TRUE(player.PlayToEnd());
}

// The second spin has six pearls, which the pay table lists but no spin pays.
TEST_F(VidUrOredidi, ARestoredSeriesKeepsItsDirectionAndShowsItsWinOnce) {
  struct Case {
    std::string round;
    int step;
    Bytes data;
  };
  player.answers = {"Collect", "RightArrow", "green ball_symbol"};
  for (const Case& each : {Case{"free", SavedStep::kSpinStarted, {2}},
                           {"free", SavedStep::kReelsStopped, {2}},
                           {"retrigger", SavedStep::kFreeWon, {2}},
                           {"free", SavedStep::kPearlBonus, {2, 1, 0}},
                           {"free", SavedStep::kPearlBonus, {2, 3, 2}},
                           {"free", SavedStep::kFreeResult, {2, 2, 3}}}) {
    SCOPED_TRACE(Format("step {0} with {1} bytes", each.step, each.data.size()));
    const int64_t before = player.Balance();
    ASSERT_TRUE(player.Begin(each.round));
    ASSERT_TRUE(player.PlayToStep(each.step, each.data));
    player.app.Run(0.2);
    ASSERT_TRUE(player.Leave() && player.Enter());
    ASSERT_TRUE(player.PlayUntil(
        [] { return Hub().restoreData.restoreStep == SavedStep::kFreeResultShown; }));
    EXPECT_EQ(Hub().restoreData.restoreData.at(0), 2);
    ASSERT_TRUE(player.PlayToEnd());
    EXPECT_EQ(Hub().money->WinPoint, player.Balance() - before + Hub().money->BetMoney());
  }
}

TEST_F(VidUrOredidi, AtTheLowestSavingLevelOnlyChoicesAndPearlSpinsAreSaved) {
  player.answers = {"Collect", "RightArrow", "green ball_symbol"};
  player.whileLoading = [] { RestoreLevel::CurrentLevel() = RestoreLevel::Level::Min; };
  // The fixture has already entered, so the hook is also called by hand to lower the level for the
  // current visit.
  player.whileLoading();
  const int64_t before = player.Balance();
  ASSERT_TRUE(player.Begin("free"));
  ASSERT_TRUE(player.PlayUntil([&] { return player.Round() && player.Round()->spins == 2; }));
  ASSERT_TRUE(player.Leave() && player.Enter());
  // Upward travel after the return shows that the direction was saved, although the spin itself
  // was not.
  ASSERT_TRUE(player.app.Sees("Reel 2 travels up"));

  std::set<Bytes> saved;
  ASSERT_TRUE(player.PlayUntil([&] {
    // Each distinct record is collected once, however many frames it stays. Stage 3 is missing
    // from the expected set: at this level a pearl spin is saved, but not the stage after it.
    saved.insert(Hub().restoreData.restoreData);
    return saved.contains({2, 2, 2});
  }));
  EXPECT_EQ(saved, (std::set<Bytes>{{2}, {2, 1, 0}, {2, 2, 0}, {2, 2, 1}, {2, 2, 2}}));
  player.app.Run(0.2);
  ASSERT_TRUE(player.Leave() && player.Enter() && player.PlayToEnd());
  EXPECT_EQ(Hub().money->WinPoint, player.Balance() - before + Hub().money->BetMoney());
}

TEST_F(VidUrOredidi, WithoutSavingTheSeriesIsPlayedAllTheSame) {
  player.answers = {"Collect", "RightArrow", "green ball_symbol"};
  RestoreLevel::CurrentLevel() = RestoreLevel::Level::None;
  ASSERT_TRUE(player.Begin("free"));
  ASSERT_TRUE(player.PlayUntil([&] { return player.Round(); }));
  // Ends either when the round is over or when a step turns up; the round must be gone, so no step
  // was saved while it lasted.
  ASSERT_TRUE(player.PlayUntil([&] { return !player.Round() || !player.Round()->step.empty(); }));
  EXPECT_FALSE(player.Round()) << "a step is saved";
  ASSERT_TRUE(player.PlayToEnd() && player.Play("retrigger"));
}

TEST_F(VidUrOredidi, ASeriesThatIsRestoredAtItsChoiceAsksOnlyWithoutASavedDirection) {
  player.whileLoading = [] {
    Ref<SlotGameRestoreState> standard = FindInScene<SlotGameRestoreState>();
    // The guard keeps a repeated call from adding a second replacement, or from failing before the
    // standard component exists.
    if (!standard || FindInScene<TrustingRestore>()) return;
    standard->object->AddComponent<TrustingRestore>();
    // Destroyed at once, so that the standard component cannot take part in the restore next to
    // its replacement.
    standard->DestroyNow();
  };
  for (const Bytes& saved : {Bytes{}, Bytes{2}}) {
    const int64_t before = player.Balance();
    // Without an arrow among the answers the choice stays open, and the player leaves before any
    // direction is saved.
    player.answers = {};
    ASSERT_TRUE(player.Begin("free") && player.PlayToStep(SavedStep::kDragonFreeStart, {}));
    ASSERT_TRUE(player.Leave());
    player.Round()->step =
        crypto::Base64(SlotInfoGameRestore::GetBytes(SavedStep::kDragonFreeStart, saved));
    ASSERT_TRUE(player.Enter());
    player.answers = {"Collect", "LeftArrow", "green ball_symbol"};
    ASSERT_TRUE(player.PlayUntil([&] { return player.Round()->spins == 2; }));
    // LeftArrow is now on offer and would send the series down. It does so when nothing was saved;
    // with a saved 2 the series goes up, so the question was not put again.
    EXPECT_EQ(player.Round()->progress.travelsUp, !saved.empty());
    ASSERT_TRUE(player.PlayToEnd());
    EXPECT_EQ(Hub().money->WinPoint, player.Balance() - before + Hub().money->BetMoney());
  }
}

TEST_F(VidUrOredidi, ACameraShowsItsColumnWhileItsReelSpinsAndNotInALaterSpin) {
  player.answers = {"Collect", "LeftArrow", "green ball_symbol"};
  // Looks the camera up anew on each call and counts reels from 0; at() throws for a reel without
  // an entry.
  auto wildCamera = [](int reel) -> const VidUrOredidiTransitionCamera& {
    return FindInScene<VidUrOredidiStickyTransition>()->transitionInterface.cameraWildInfoList.at(
        reel);
  };
  ASSERT_TRUE(player.Begin("retrigger") && player.PlayToStep(SavedStep::kSpinStarted, {1}));
  ASSERT_TRUE(player.PlayUntil([] { return Hub().isGameBreak(); }));
  // Two seconds of spinning give the cells time to come round before they are inspected.
  player.app.Run(2);
  for (int cell = 0; const CameraSymbolInfo& entry : wildCamera(2).symbolList) {
    EXPECT_TRUE(entry.cameraInSymbol->IsActive());
    EXPECT_TRUE(entry.symbolChange) << "cell " << cell++ << " has come round, and is followed";
  }
  ASSERT_TRUE(player.PlayToEnd());

  ASSERT_TRUE(player.Begin("free") && player.PlayToStep(SavedStep::kSpinStarted, {1}));
  ASSERT_TRUE(player.PlayUntil([] { return Hub().isGameBreak(); }));
  EXPECT_TRUE(wildCamera(1).transformCamera->IsActive());
  // The earlier series used the camera of reel 2, and this one uses reel 1, so a camera left on
  // from before would show here.
  EXPECT_FALSE(wildCamera(2).transformCamera->IsActive());
}

TEST_F(VidUrOredidi, StoppingTheReelsEarlyStillTurnsTheRowsBeyondABeltWild) {
  player.answers = {"Collect", "LeftArrow", "green ball_symbol"};
  ASSERT_TRUE(player.Begin("free") && player.PlayToStep(SavedStep::kSpinStarted, {1}));
  // The press is tried again on each pass until the button accepts it, but not before the reels
  // may be interrupted.
  ASSERT_TRUE(player.PlayUntil([&] { return Hub().isGameBreak() && player.TryPress("Spin"); }));
  ASSERT_TRUE(player.PlayToStep(SavedStep::kReelsStopped, {1}));
  for (int row = 0; row < 3; ++row)
    EXPECT_EQ(FreeReels().GetReelValue(1, row) == WildSymbol(), row > 0) << row;
}

TEST(VidUrOredidiCamera, CoversTheRowsBeyondItsBelt) {
  using Belt = VidUrOredidiTransitionCamera;
  TestApp app;
  // The view methods take no screen size and read the current one, so it must be set before each
  // group of checks.
  Screen::Current() = {.width = 720, .height = 1280};
  EXPECT_FLOAT_EQ(Belt::GetViewPortY(ReelDirection::UP, 3), 0.17f);
  EXPECT_FLOAT_EQ(Belt::GetViewPortY(ReelDirection::UP, 1), 0.394f);
  EXPECT_FLOAT_EQ(Belt::GetViewPortY(ReelDirection::DOWN, 2), 0.17f);
  EXPECT_FLOAT_EQ(Belt::GetCameraViewportX(4), 0.8024f);
  Screen::Current() = {.width = 720, .height = 1600};
  // The screen is 1600 / 1280 = 1.25 times as tall, and half of the extra quarter is 0.125. Row 2
  // moves to 0.17 + 0.04125 = 0.21125, row 1 to 0.19125.
  EXPECT_FLOAT_EQ(Belt::GetViewPortY(ReelDirection::DOWN, 2), 0.17f + 0.125f * 0.33f);
  EXPECT_FLOAT_EQ(Belt::GetViewPortY(ReelDirection::DOWN, 1), 0.17f * 1.125f);
  Screen::Current() = {.width = 1440, .height = 1280};
  // Doubling the width brings the column nearer the middle: 0.8024 / 2 + 0.2 = 0.6012.
  EXPECT_FLOAT_EQ(Belt::GetCameraViewportX(4), 0.6012f);
}

}  // namespace
}  // namespace client::legacy
