#include "engine/core/screen.h"
#include "practice/slots/named_rounds.h"
#include "slots/legacy/components/features/free_standard.h"
#include "slots/legacy/features/cells.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/machines/legacy_player.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/themes/vid_ur_oredidi/belt_camera.h"
#include "slots/legacy/themes/vid_ur_oredidi/wiring.h"

namespace client::legacy {
namespace {

LEGACY_BONUS_TESTS(33, "RightArrow", "red ball_symbol")

class VidUrOredidi : public testing::Test {
 protected:
  void SetUp() override {
    player.app.SetLocale("en");
    ASSERT_TRUE(player.Enter());
  }
  void Begin(const std::string& round) {
    ASSERT_TRUE(practice::NamedRounds::Current().Request(round));
    ASSERT_TRUE(player.app.Until([&] { return player.TryPress("Spin"); }, 5));
  }
  bool PlayToStep(int step, const Bytes& data) {
    return player.PlayUntil([&] {
      return Hub().restoreData.restoreStep == step && Hub().restoreData.restoreData == data;
    });
  }
  bool PlayToEnd() {
    return player.PlayUntil([&] { return player.IsIdle(); });
  }

  LegacyPlayer player{33};
};

TEST_F(VidUrOredidi, TheSpheresLandOnTheServersValuesAndEverythingIsPutInWords) {
  const std::vector<std::pair<std::string, std::vector<std::string>>> cases = {
      {"throw", {"Fire sphere: 2 wilds"}},
      {"water", {"Water sphere: x3"}},
      {"block", {"Fire sphere: 1 wild reels", "Reel 2 is all wild"}},
      {"nochance", {"Power chance: no win"}},
      {"free",
       {"Power chance: free symbol", "Reel 2 travels down through a wild belt below row 1",
        "Reel 4 travels down through a x2 belt", "Pick a pearl", "3 spins with blue pearls",
        "15 pearls"}}};
  player.answers = {"Collect", "LeftArrow", "green ball_symbol"};
  player.isWatching = true;
  for (const auto& [round, expected] : cases) {
    player.seen.clear();
    ASSERT_TRUE(player.Play(round) && player.Play("lose"));
    for (const std::string& words : expected) {
      EXPECT_NE(player.seen.find(words), player.seen.npos) << round << ": " << words;
      EXPECT_FALSE(player.app.Shows(words)) << round << ": " << words;
    }
    EXPECT_TRUE(player.app.Shows("Water sphere: x1")) << round;
  }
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
    Begin("free");
    ASSERT_TRUE(PlayToStep(SavedStep::kDragonFreeStart, {each.saved}));
    ASSERT_TRUE(player.PlayUntil([] { return Hub().isGameBreak(); }));
    const double start = Clock::Game();
    ASSERT_TRUE(PlayToStep(SavedStep::kReelsStopped, {each.saved}));
    EXPECT_GT(Clock::Game() - start, Hub().option.minSpinTime + 3) << "the belt holds its reel";
    for (int row = 0; row < 3; ++row)
      EXPECT_EQ(FreeReels().GetReelValue(1, row) == WildSymbol(), each.isWild[row]) << row;
    EXPECT_EQ(std::ranges::count(Hub().Result().LineScores, each.paidLine, &LineScore::lineNum), 1);
    ASSERT_TRUE(PlayToEnd());
  }
}

TEST_F(VidUrOredidi, ThePearlBonusSavesEachStage) {
  player.answers = {"Collect", "RightArrow", "green ball_symbol"};
  Begin("free");
  for (const Bytes& data : {Bytes{2, 1, 0}, {2, 2, 0}, {2, 3, 0}, {2, 2, 1}, {2, 3, 2}, {2, 2, 3}})
    ASSERT_TRUE(PlayToStep(SavedStep::kPearlBonus, data));
  ASSERT_TRUE(PlayToEnd());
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
    Begin(each.round);
    ASSERT_TRUE(PlayToStep(each.step, each.data));
    player.app.Run(0.2);
    ASSERT_TRUE(player.Leave() && player.Enter());
    ASSERT_TRUE(player.PlayUntil(
        [] { return Hub().restoreData.restoreStep == SavedStep::kFreeResultShown; }));
    EXPECT_EQ(Hub().restoreData.restoreData.at(0), 2);
    ASSERT_TRUE(PlayToEnd());
    EXPECT_EQ(Hub().money->WinPoint, player.Balance() - before + Hub().money->BetMoney());
  }
}

TEST(VidUrOredidiCamera, CoversTheRowsBeyondItsBelt) {
  using Belt = VidUrOredidiTransitionCamera;
  TestApp app;
  Screen::Current() = {.width = 720, .height = 1280};
  EXPECT_FLOAT_EQ(Belt::GetViewPortY(ReelDirection::UP, 3), 0.17f);
  EXPECT_FLOAT_EQ(Belt::GetViewPortY(ReelDirection::UP, 1), 0.394f);
  EXPECT_FLOAT_EQ(Belt::GetViewPortY(ReelDirection::DOWN, 2), 0.17f);
  EXPECT_FLOAT_EQ(Belt::GetCameraViewportX(4), 0.8024f);
  Screen::Current() = {.width = 720, .height = 1600};
  EXPECT_FLOAT_EQ(Belt::GetViewPortY(ReelDirection::DOWN, 2), 0.17f + 0.125f * 0.33f);
  EXPECT_FLOAT_EQ(Belt::GetViewPortY(ReelDirection::DOWN, 1), 0.17f * 1.125f);
  Screen::Current() = {.width = 1440, .height = 1280};
  EXPECT_FLOAT_EQ(Belt::GetCameraViewportX(4), 0.6012f);
}

}  // namespace
}  // namespace client::legacy
