/*
 * Plays machines with special awards and checks three things: what they put in words, what they
 * pay, and what survives leaving and coming back. LegacyPlayer asks for a named round, plays to a
 * chosen saved step or condition, and can then leave and enter again. The state behind this is the
 * round with its saved step, the Hub's money and restore data, and the restore level. Most payment
 * checks compare the shown win with the change in balance, so the starting balance must be read
 * before the round begins.
 */
#include "engine/io/crypto.h"
#include "slots/legacy/host/restore_record.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/config.h"
#include "slots/legacy/support/legacy_player.h"
#include "slots/legacy/themes/jackpots/counters.h"
#include "slots/legacy/themes/jackpots/heart_game.h"
#include "slots/legacy/themes/raruv_irazerev/board.h"

namespace client::legacy {
namespace {

LEGACY_BONUS_TESTS(16, "Chest2")
LEGACY_BONUS_TESTS(30, "Turn")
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
};

class AwardMachines : public testing::TestWithParam<int> {};
// A machine added here needs an entry in the case map of each test below, because at() throws for
// an unknown id.
INSTANTIATE_TEST_SUITE_P(Each, AwardMachines, testing::Values(16, 30, 29, 921));

TEST_P(AwardMachines, ShowTheServersAwardInWordsAndClearIt) {
  using Words = std::vector<std::string>;
  const std::map<int, std::map<std::string, Words>> cases = {
      {16, {{"free", {"Pick a multiplier", "The free games pay", "Not picked"}}}},
      {30,
       {{"spins", {"The board awards 1 spin", "The board awards 10,000,000"}},
        {"wilds", {"The board awards 2 wilds", "The board awards 1 wild reel", "is all wild"}}}},
      {29, {{"free", {"Jackpot symbols: 3", "*10,000,000*"}}, {"top", {"*150,000,000*"}}}},
      {921,
       {{"mini", {"Mini 10,000,000 <- gauge"}},
        {"major", {"Major 50,000,000 <- gauge"}},
        {"grand", {"Grand 100,000,000 <- gauge"}}}}};
  AwardsPlayer player(GetParam());
  player.isWatching = true;
  ASSERT_TRUE(player.Enter());
  for (const auto& [round, expected] : cases.at(GetParam())) {
    ASSERT_TRUE(player.PlayAndExpectShown(round, expected));
    // The map is sorted by name, so "grand" is played before "major" and "mini". The check
    // therefore relies on the watched text starting afresh with each round.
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
      {30, {{"spins", SavedStep::kFreeResult, {}, "1 spin"}}},
      {29,
       {{"free", SavedStep::kSpinStarted, {1, 0, 2}, "Jackpot symbols: 1"},
        {"top", SavedStep::kFreeResult, {4, 3}, "*150,000,000*"}}},
      {921, {{"major", SavedStep::kJackpotGame, {}, "Major 50,000,000 <- gauge"}}}};
  AwardsPlayer player(GetParam());
  ASSERT_TRUE(player.Enter());
  for (const Case& each : cases.at(GetParam())) {
    SCOPED_TRACE(Format("{0}, with {1} bytes", each.round, each.data.size()));
    // Read before the bet is taken, which is why the bet is added back below. With 1000 at first,
    // a bet of 10 and a win of 50, the balance ends at 1040, and 40 + 10 = 50. A win paid twice,
    // or shown twice, would break the equality.
    const int64_t before = player.Balance();
    ASSERT_TRUE(player.Begin(each.round) && player.PlayToStep(each.step, each.data));
    player.app.Run(0.2);
    // Leaving in the middle and entering again makes the machine rebuild the feature from its
    // saved step.
    ASSERT_TRUE(player.Leave() && player.Enter());
    EXPECT_TRUE(player.app.Shows(each.shown)) << player.app.ScreenInWords();
    ASSERT_TRUE(player.PlayToEnd());
    EXPECT_EQ(Hub().money->WinPoint, player.Balance() - before + Hub().money->BetMoney());
  }
}

// A machine that saves little or nothing is left in the middle of its feature.
TEST_P(AwardMachines, PayOnceAtTheLowerRestoreLevels) {
  using enum RestoreLevel::Level;
  const std::map<int, std::pair<std::string, std::string>> cases = {
      {16, {"free", "The free games pay"}},
      {30, {"spins", "The board awards 10,000,000"}},
      {29, {"free", "Jackpot symbols: 3"}},
      {921, {"grand", "Major 50,000,000 <- gauge"}}};
  const auto& [round, words] = cases.at(GetParam());
  AwardsPlayer player(GetParam());
  for (RestoreLevel::Level level : {Min, None}) {
    SCOPED_TRACE(EnumName(level));
    // The level is captured by value because the hook is kept and used later, on the second entry
    // too.
    player.whileLoading = [level] { RestoreLevel::CurrentLevel() = level; };
    ASSERT_TRUE(player.Enter());
    // The bet is subtracted at once, so the difference from here on is the win alone.
    const int64_t before = player.Balance() - Hub().money->BetMoney();
    ASSERT_TRUE(player.Begin(round));
    ASSERT_TRUE(
        player.PlayUntil([&] { return Clock::Frame() % 10 == 0 && player.app.Shows(words); }));
    const int64_t won = player.Round()->progress.won;
    ASSERT_TRUE(player.Leave() && player.Enter() && player.PlayToEnd());
    // With Min the win is still shown after the return. With None the counter stays at 0, though
    // the balance must hold at least what had been won before leaving.
    EXPECT_EQ(Hub().money->WinPoint, level == Min ? player.Balance() - before : 0);
    EXPECT_GE(player.Balance() - before, won);
    // Another full round shows that the interrupted one has left nothing behind that blocks the
    // machine.
    ASSERT_TRUE(player.Play(round) && player.Leave());
  }
}

TEST(RaruvIrazerevBoard, EachKindOfAwardIsShownOnceWhereverItsSpinIsLeft) {
  using namespace SavedStep;
  struct Case {
    std::string round;
    size_t spin;  // the main game's is the first
    int step;
  };
  AwardsPlayer player(30);
  ASSERT_TRUE(player.Enter());
  for (const Case& each : {Case{"spins", 2, kReelsStopped},
                           {"spins", 2, kFreeWon},
                           {"spins", 3, kSpinStarted},
                           {"spins", 3, kReelsStopped},
                           {"spins", 4, kSpinStarted},
                           {"wilds", 2, kReelsStopped},
                           {"wilds", 3, kReelsStopped}}) {
    SCOPED_TRACE(Format("{0}: spin {1}, step {2}", each.round, each.spin, each.step));
    const int64_t before = player.Balance();
    ASSERT_TRUE(player.Begin(each.round));
    ASSERT_TRUE(
        player.PlayUntil([&] { return player.Round() && player.Round()->spins == each.spin; }));
    ASSERT_TRUE(player.Leave());
    // Leaving must not have moved the round on, or the step written next would belong to another
    // spin.
    ASSERT_EQ(player.Round()->spins, each.spin);
    // The step is written by hand, without data, so the restore starts at exactly this point of
    // the spin wherever the player happened to leave.
    player.Round()->step = crypto::Base64(SlotInfoGameRestore::GetBytes(each.step, Bytes()));
    ASSERT_TRUE(player.Enter() && player.PlayToEnd());
    EXPECT_EQ(Hub().money->WinPoint, player.Balance() - before + Hub().money->BetMoney());
  }
}

TEST(RaruvIrazerevBoard, AnUnknownAwardDoesNotRepeatTheLastOne) {
  AwardsPlayer player(30);
  ASSERT_TRUE(player.Enter() && player.Begin("wilds"));
  ASSERT_TRUE(player.PlayUntil([] {
    return FindInScene<MovementFreeGame>() && FindInScene<MovementFreeGame>()->IsStartGame();
  }));
  // An award is already running here, so the game has to drop it when it is given the type 4.
  FindInScene<MovementFreeGame>()->SetWinRowType(4);
  EXPECT_FALSE(FindInScene<MovementFreeGame>()->IsStartGame());
}

TEST(RaruvIrazerevBoard, MarksTheBestValueAndWeighsAWildReelAsThreeWilds) {
  using enum MovementFreeGame::Type;
  // A negative entry stands for wild reels and weighs three for each: -2 counts as 6 and beats 5.
  // It also wins the tie with 6, but loses to 7.
  EXPECT_EQ(MovementFreeGame::GetMaxBlockIndex({5, 3, -2, 1, 4, 2}, WILD), 2);
  EXPECT_EQ(MovementFreeGame::GetMaxBlockIndex({6, 3, -2, 1, -1, 2}, WILD), 2);
  EXPECT_EQ(MovementFreeGame::GetMaxBlockIndex({7, 3, -2, 1, 4, 2}, WILD), 0);
  // Among equal plain values the first is marked: both 5s tie, and index 1 is returned.
  EXPECT_EQ(MovementFreeGame::GetMaxBlockIndex({1, 5, 2, 5, 4, 2}, SPIN), 1);
}

TEST(HeartGame, LettingGoEarlyStopsTheGaugeAndALongHoldLocksIt) {
  AwardsPlayer player(921);
  // The heart is left out of the answers, so the helper does not press it and the holds below are
  // the only ones.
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
  // Two holds of one second are longer together than the 1.6 that locks the gauge, so this also
  // shows that separate holds do not add up.
  hold(1);
  hold(1);
  player.app.Run(10);
  EXPECT_NE(Hub().restoreData.restoreStep, SavedStep::kJackpotGame);
  EXPECT_EQ(Hub().money->WinPoint, 0);
  hold(1.6);
  EXPECT_EQ(Hub().restoreData.restoreStep, SavedStep::kJackpotGame);
  EXPECT_TRUE(player.PlayToEnd());
}

TEST(HeartGame, ARestoredGameEndsHoweverLongTheRestoreTakes) {
  AwardsPlayer player(921);
  player.whileLoading = [] { SlotGameConfig::Instance().RestoreNextDelay = 2; };
  ASSERT_TRUE(player.Enter() && player.Begin("major"));
  ASSERT_TRUE(player.PlayToStep(SavedStep::kJackpotGame, {}));
  player.app.Run(0.2);
  EXPECT_TRUE(player.Leave() && player.Enter() && player.PlayToEnd());
}

TEST(HeartGame, AutoSpinEndedBehindTheCoverLeavesTheHeartToThePlayer) {
  AwardsPlayer player(921);
  player.answers = {"Collect"};
  ASSERT_TRUE(player.Enter() && player.Begin("mini"));
  ASSERT_TRUE(player.PlayUntil([] { return Hub().IsJackpotGame; }));
  Ref<SlotMachineJackpotHeartButton> heart = FindInScene<SlotMachineJackpotHeartButton>();
  // The two handlers are called directly to force their order: the automatic press comes first,
  // and the cover goes only afterwards. The heart must then still accept a press.
  heart->OnAutoPressJackpotButton();
  FindInScene<SlotMachineDoRuvarezEzivJackpotGameManager>()->OnJackpotStartCoverOut();
  EXPECT_TRUE(player.TryPress("Hold the heart"));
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
  // Each "many" adds 15, one of them although the player leaves during it: 17 + 15 + 15 = 47.
  ASSERT_TRUE(player.Play("many", LegacyPlayer::Style::Leaving) && player.Play("many"));
  EXPECT_EQ(shown(), 47);

  const int64_t before = player.Balance();
  ASSERT_TRUE(player.Play("many", LegacyPlayer::Style::Leaving));
  // Another 15 makes 62; the win uses up 50 and leaves 12. It pays 20 bets, of which the spin
  // itself cost one.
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
  // The old amount has to disappear, not just be joined by the new one.
  EXPECT_FALSE(player.app.Shows("20,000,000"));
}

}  // namespace
}  // namespace client::legacy
