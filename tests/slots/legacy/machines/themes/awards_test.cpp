#include "practice/slots/named_rounds.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/machines/legacy_player.h"
#include "slots/legacy/themes/jackpots/counters.h"
#include "slots/legacy/themes/jackpots/heart_game.h"
#include "slots/legacy/themes/raruv_irazerev/board.h"

namespace client::legacy {
namespace {

LEGACY_BONUS_TESTS(16, "Chest2")
LEGACY_MACHINE_TESTS(30)
LEGACY_MACHINE_TESTS(29)
LEGACY_MACHINE_TESTS(46)
LEGACY_MACHINE_TESTS(55)
LEGACY_MACHINE_TESTS(920)
LEGACY_BONUS_TESTS(921, "Hold the heart")

struct AwardsPlayer : LegacyPlayer {
  explicit AwardsPlayer(int id) : LegacyPlayer(id) {
    app.SetLocale("en");
    answers = {"Collect", "Chest2", "Hold the heart"};
  }
  bool Begin(const std::string& round) {
    return practice::NamedRounds::Current().Request(round) &&
           app.Until([&] { return TryPress("Spin"); }, 5);
  }
  bool PlayToStep(int step, const Bytes& data) {
    return PlayUntil([&] {
      return Hub().restoreData.restoreStep == step && Hub().restoreData.restoreData == data;
    });
  }
  bool PlayToEnd() {
    app.Run(1);
    return PlayUntil([&] { return IsIdle(); });
  }
};

class AwardMachines : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(Each, AwardMachines, testing::Values(16, 30, 29, 921));

TEST_P(AwardMachines, ShowTheServersAwardInWordsAndClearIt) {
  using Words = std::vector<std::string>;
  const std::map<int, std::map<std::string, Words>> cases = {
      {16, {{"free", {"Pick a multiplier", "The free games pay"}}}},
      {30,
       {{"spins", {"The board awards 1 spins", "The board awards 10,000,000"}},
        {"wilds", {"The board awards 2 wilds", "The board awards 1 wild reels", "is all wild"}}}},
      {29, {{"free", {"Jackpot symbols: 3", "*10,000,000*"}}, {"top", {"*150,000,000*"}}}},
      {921,
       {{"mini", {"Mini 10,000,000 <- gauge"}},
        {"major", {"Major 50,000,000 <- gauge"}},
        {"grand", {"Grand 100,000,000 <- gauge"}}}}};
  AwardsPlayer player(GetParam());
  player.isWatching = true;
  ASSERT_TRUE(player.Enter());
  for (const auto& [round, expected] : cases.at(GetParam())) {
    player.seen.clear();
    ASSERT_TRUE(player.Play(round) && player.Play("lose"));
    for (const std::string& words : expected) {
      EXPECT_NE(player.seen.find(words), player.seen.npos) << round << ": " << words;
      EXPECT_FALSE(player.app.Shows(words)) << round << ": " << words;
    }
    EXPECT_TRUE(round == "grand" || player.seen.find("100,000,000 <- gauge") == player.seen.npos);
  }
}

TEST_P(AwardMachines, ShowTheWholeWinOnceAfterARestore) {
  struct Case {
    std::string round;
    int step;
    Bytes data;
    std::string shown;  // right after the restore
  };
  const std::map<int, std::vector<Case>> cases = {
      {16, {{"free", SavedStep::kFreeResult, {}}, {"free", SavedStep::kFreeResult, {1}}}},
      {30, {{"spins", SavedStep::kFreeResult, {}, "1 spins"}}},
      {29,
       {{"free", SavedStep::kSpinStarted, {1, 0, 2}, "Jackpot symbols: 1"},
        {"top", SavedStep::kFreeResult, {4, 3}, "*150,000,000*"}}},
      {921, {{"major", SavedStep::kJackpotGame, {}, "Major 50,000,000 <- gauge"}}}};
  AwardsPlayer player(GetParam());
  ASSERT_TRUE(player.Enter());
  for (const Case& each : cases.at(GetParam())) {
    SCOPED_TRACE(Format("{0}, with {1} bytes", each.round, each.data.size()));
    const int64_t before = player.Balance();
    ASSERT_TRUE(player.Begin(each.round) && player.PlayToStep(each.step, each.data));
    player.app.Run(0.2);
    ASSERT_TRUE(player.Leave() && player.Enter());
    EXPECT_TRUE(player.app.Shows(each.shown)) << player.app.ScreenInWords();
    ASSERT_TRUE(player.PlayToEnd());
    EXPECT_EQ(Hub().money->WinPoint, player.Balance() - before + Hub().money->BetMoney());
  }
}

TEST(RaruvIrazerevBoard, MarksTheBestValueAndWeighsAWildReelAsThreeWilds) {
  using enum MovementFreeGame::Type;
  EXPECT_EQ(MovementFreeGame::GetMaxBlockIndex({5, 3, -2, 1, 4, 2}, WILD), 2);
  EXPECT_EQ(MovementFreeGame::GetMaxBlockIndex({6, 3, -2, 1, -1, 2}, WILD), 2);
  EXPECT_EQ(MovementFreeGame::GetMaxBlockIndex({7, 3, -2, 1, 4, 2}, WILD), 0);
  EXPECT_EQ(MovementFreeGame::GetMaxBlockIndex({1, 5, 2, 5, 4, 2}, SPIN), 1);
}

TEST(HeartGame, LettingGoEarlyStopsTheGaugeAndALongHoldLocksIt) {
  AwardsPlayer player(921);
  player.answers = {"Collect"};
  ASSERT_TRUE(player.Enter() && player.Begin("mini"));
  ASSERT_TRUE(player.PlayUntil([] { return Hub().IsJackpotGame; }));
  auto hold = [&](double seconds) {
    Ref<SlotMachineJackpotHeartButton> heart = FindInScene<SlotMachineJackpotHeartButton>();
    PointerEvent event;
    heart->OnPointerDown(event);
    player.app.Run(seconds);
    heart->OnPointerUp(event);
    player.app.Run(0.1);
  };
  hold(1);
  hold(1);
  player.app.Run(10);
  EXPECT_NE(Hub().restoreData.restoreStep, SavedStep::kJackpotGame);
  EXPECT_EQ(Hub().money->WinPoint, 0);
  hold(1.6);
  EXPECT_EQ(Hub().restoreData.restoreStep, SavedStep::kJackpotGame);
  EXPECT_TRUE(player.PlayToEnd());
}

class JackpotCounters : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(Each, JackpotCounters, testing::Values(55, 920));

TEST_P(JackpotCounters, CountEachSymbolOnceAndKeepWhatAWinLeavesOver) {
  AwardsPlayer player(GetParam());
  auto shown = [] { return FindInScene<JackpotCounterDesign>()->Shown(); };
  ASSERT_TRUE(player.Enter() && player.Play("many") && player.Play("collect"));
  EXPECT_EQ(shown(), 17);
  ASSERT_TRUE(player.Leave() && player.Enter());
  EXPECT_EQ(shown(), 17);
  ASSERT_TRUE(player.Play("many", LegacyPlayer::Style::Leaving) && player.Play("many"));
  EXPECT_EQ(shown(), 47);

  const int64_t before = player.Balance();
  ASSERT_TRUE(player.Play("many", LegacyPlayer::Style::Leaving));
  EXPECT_EQ(player.Balance() - before, (20 - 1) * Hub().money->BetMoney());
  EXPECT_EQ(Hub().money->WinPoint, 20 * Hub().money->BetMoney());
  EXPECT_EQ(shown(), 12);
  EXPECT_EQ(Hub().sound->audioBgmSource->volume, 1);
}

TEST(ZuzedudPayTable, FollowsTheBetPerLine) {
  AwardsPlayer player(46);
  ASSERT_TRUE(player.Enter());
  EXPECT_TRUE(player.app.Shows("20,000,000"));
  player.app.Press("Click_Bet");
  player.app.Step(2);
  player.app.Press("5,000 chips");
  EXPECT_TRUE(player.app.Shows("25,000,000"));
  EXPECT_FALSE(player.app.Shows("20,000,000"));
}

}  // namespace
}  // namespace client::legacy
