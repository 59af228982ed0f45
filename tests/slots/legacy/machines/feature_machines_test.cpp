/*
 * Plays machines with bonus features through their named rounds, checks what a player would read
 * on the screen, and then drives single features by hand. Some tests collect the screen's words in
 * `seen`; others stop at a step that the machine has saved, leave, and enter again to see what
 * comes back. Where a feature throws something, the test saves the targets, starts the show, waits
 * for the animator to aim and sends the message of the landing itself.
 */
#include "practice/slots/named_rounds.h"
#include "slots/legacy/bonus/picks/three_picks.h"
#include "slots/legacy/bonus/spin/controller.h"
#include "slots/legacy/features/attach_events.h"
#include "slots/legacy/features/multiplier.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/host/restore_record.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/support/legacy_player.h"

namespace client::legacy {
namespace {

LEGACY_MACHINE_TESTS(903, "Lever 2", "Lever 1", "Lever 3")
LEGACY_MACHINE_TESTS(904, "Lever 1", "Lever 2", "Lever 3")
LEGACY_MACHINE_TESTS(905)
LEGACY_MACHINE_TESTS(906, "Box4", "Box0", "Box8", "Touch reel 3 row 2")

class LegacyFeatures : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(StandIns, LegacyFeatures, testing::Values(903, 904, 905, 906));

TEST_P(LegacyFeatures, EachIsShownInWordsAndCleared) {
  using Words = std::vector<std::string>;
  // The words that have to be seen in each round. A map is walked in the order of its keys, so 905
  // plays block, multiplier, sticky and then throw, whatever the order here.
  const std::map<int, std::map<std::string, Words>> cases = {
      {903,
       {{"bonus", {"Spin 1: 2BAR 2BAR 2BAR", "Spin 4: 7 7 7 x3 pays 30,000,000"}},
        {"sticky", {"Sticky wild on reel 2 row 2", "Sticky wild on reel 4 row 2"}}}},
      {904, {{"special", {"SPIN + 1", "4,000,000"}}}},
      {905,
       {{"throw", {"A special symbol", "A wild lands on reel 3 row 3"}},
        {"block", {"Reel 2 is all wild"}},
        {"sticky", {"reel 2 row 2 (2 left)", "reel 2 row 2 (1 left)"}},
        {"multiplier", {"x3 on reel 3 row 2"}}}},
      {906,
       {{"picks", {"Pick three boxes", "29,000,000"}},
        {"sticky", {"Sticky wild on reel 1 row 2"}},
        {"attach", {"Symbol 5 lands on reel 4 row 1"}},
        {"big", {"A big symbol 4"}},
        {"block", {"A block grows from reel 3 row 2"}},
        {"touch", {"Touch reel 4 row 3"}}}}};
  LegacyPlayer player(GetParam());
  player.app.SetLocale("en");
  player.answers = {"Collect", "Lever 1", "Lever 2", "Lever 3",
                    "Box0",    "Box1",    "Box2",    "Touch reel 3 row 2"};
  player.isWatching = true;
  ASSERT_TRUE(player.Enter());
  for (const auto& [round, expected] : cases.at(GetParam())) {
    // Emptied so that words of an earlier round can't count for this one.
    player.seen.clear();
    ASSERT_TRUE(player.Play(round));
    // The losing spin gives the feature its chance to go: its words must have been seen by now,
    // but no longer be on the screen.
    ASSERT_TRUE(player.Play("lose"));
    for (const std::string& words : expected) {
      EXPECT_NE(player.seen.find(words), player.seen.npos) << round << ": " << words;
      EXPECT_FALSE(player.app.Shows(words)) << round << ": " << words;
    }
  }
}

TEST(UnicornMachine, AStickyWildGoesWithItsLastSpin) {
  LegacyPlayer player(906);
  ASSERT_TRUE(player.Enter() && player.Begin("sticky"));
  // The paid spin is counted too, so 2 is the first free game and 3 the second. The wild is still
  // there at the end of the former and gone at the end of the latter.
  for (size_t spin : {2, 3}) {
    ASSERT_TRUE(player.PlayUntil([&] { return player.Round() && player.Round()->spins == spin; }));
    ASSERT_TRUE(player.PlayUntil([] { return Hub().isGameEnd(); }));
    EXPECT_EQ(player.app.Shows("Sticky wild on reel 1 row 2"), spin == 2);
  }
}

TEST(ThreePicks, ASecondTapOnABoxIsNoPickAndTheWinOfTheStepIsTold) {
  LegacyPlayer player(906);
  player.app.SetLocale("en");
  player.answers = {"Collect"};
  ASSERT_TRUE(player.Enter() && player.Begin("picks"));
  ASSERT_TRUE(player.PlayUntil([&] { return player.TryPress("Box0"); }));
  player.app.Run(1);
  // Touches the box directly, as its button may no longer be offered. Index 0 is shown as box 1.
  FindInScene<ZuzovuZedUriBonusGame>()->OnTouch(0);
  EXPECT_TRUE(player.app.Shows("Box 1: 10")) << player.app.ScreenInWords();
  player.answers = {"Collect", "Box4", "Box8"};
  // The screen is searched on every tenth frame only: the frame test comes first and skips the
  // search otherwise.
  EXPECT_TRUE(player.PlayUntil(
      [&] { return Clock::Frame() % 10 == 0 && player.app.Shows("You won 15,000,000"); }));
  player.answers.push_back("Box0");
  ASSERT_TRUE(player.PlayToEnd());
}

// Leaves the machine at a step of the first free game, and comes back.
bool ReopenInFreeGame(LegacyPlayer& player, const std::string& round, int step) {
  auto hasSaved = [&](int saved) {
    return player.PlayUntil([&] {
      return player.Round() && player.Round()->spins == 2 && Hub().restoreData.restoreStep == saved;
    });
  };
  // The wait for kReelsStopped comes first, since restoreStep may still hold a step of the spin
  // before. After it, the wanted step belongs to this game; if that is kReelsStopped itself, the
  // second wait passes at once.
  if (!player.Begin(round) || !hasSaved(SavedStep::kReelsStopped) || !hasSaved(step)) return false;
  player.app.Run(0.2);
  return player.Leave() && player.Enter();
}

TEST(RestoredFreeGames, KeepTheirStickyWildsWhereMoreGamesWereWon) {
  LegacyPlayer player(903);
  ASSERT_TRUE(player.Enter() && ReopenInFreeGame(player, "stickymore", SavedStep::kFreeWon));
  EXPECT_TRUE(player.app.Shows("Sticky wild on reel 2 row 2")) << player.app.ScreenInWords();
  EXPECT_TRUE(player.PlayToEnd());
}

TEST(RestoredFreeGames, DoNotShowAddedSpinsAgain) {
  LegacyPlayer player(904);
  ASSERT_TRUE(player.Enter() && ReopenInFreeGame(player, "special", SavedStep::kReelsStopped));
  // Watching begins after the return; the first showing of the added spin would otherwise be in
  // `seen`.
  player.isWatching = true;
  ASSERT_TRUE(player.PlayToEnd());
  EXPECT_EQ(player.seen.find("SPIN + 1"), player.seen.npos);
}

TEST(LegacyAttachedSymbols, WithoutAThrowEachCellGetsItsOwnSymbol) {
  LegacyPlayer player(905);
  ASSERT_TRUE(player.Enter());
  auto feature = FindInScene<SlotMachineAttachSymbolEvent>();
  feature->IsNotThrowing = true;
  // The arguments are reel and row from 0, then the symbol. The wild, saved as kWild, is read back
  // as symbol 0 on this machine.
  feature->SaveAttachSymbol(0, 2, 9);
  feature->SaveAttachSymbol(4, 0, SlotMachineAttachSymbolEvent::kWild);
  feature->StartRoutine(feature->OnShowAttachSymbolEvent());
  ASSERT_TRUE(player.PlayUntil([&] { return !feature->IsShowEvent(); }));
  EXPECT_EQ(CurrentReels().GetReelValue(0, 2), 9);
  EXPECT_EQ(CurrentReels().GetReelValue(4, 0), 0);
}

// No design of ours has these features, so the tests report the landings as their clips would.
class LegacyThrows : public testing::Test {
 protected:
  void SetUp() override { ASSERT_TRUE(player.Enter() && player.Play("lose")); }
  template <class Feature>
  static Ref<Feature> Add() {
    return SceneObject::Create("Feature", Hub().object)->AddComponent<Feature>();
  }
  static SlotMachineAnimatorDirector& Director() { return *Hub().slotMachineAnimatorDirector; }
  // The animator's `row` carries the reel, and its `col` counts rows from 1: a target saved for
  // reel 0, row 2 is awaited as (0, 3).
  bool ThrowsAt(int row, int col) {
    Ref<Animator> animator = Director().InGameAnimator();
    return player.app.Until(
        [&] { return animator->GetInteger("row") == row && animator->GetInteger("col") == col; });
  }

  LegacyPlayer player{902};
};

TEST_F(LegacyThrows, TheWarriorStrikesItsReelsAndThenTheMultipliersLand) {
  auto warrior = Add<SlotMachineHeroesWarriorWildEvent>();
  warrior->SaveAttachWild(0, 0);  // the first reel gets none
  warrior->SaveAttachWild(3, 0);
  warrior->SaveAttachWild(3, 2);
  warrior->SaveMultiplier(0, 1, 5);
  const std::optional<int> first = CurrentReels().GetReelValue(0, 0);
  warrior->StartRoutine(warrior->ShowAttachWildEvent());
  ASSERT_TRUE(player.app.Until(
      [] { return Director().CharacterAnimator->GetInteger("effect_attack") == 3; }));
  // Reports a landing on both reels, although the strike is meant for reel 3 alone: the wild saved
  // for reel 0 must be left out.
  for (float reel : {0.f, 3.f}) warrior->object->SendMessage("OnChangeSymbolEvent", reel);
  EXPECT_EQ(CurrentReels().GetReelValue(0, 0), first);
  EXPECT_EQ(CurrentReels().GetReelValue(3, 0), WildSymbol());
  EXPECT_EQ(CurrentReels().GetReelValue(3, 2), WildSymbol());

  ASSERT_TRUE(ThrowsAt(0, 2));
  // The tenths of the message name the animator's `col`: 0.2 is row 1, where the multiplier 5 was
  // saved.
  warrior->object->SendMessage("OnChangeMultiplierEvent", 0.2f);
  auto symbol = CellOf(CurrentReels(), {0, 1}).symbol->object->GetComponentInChildren<Animator>();
  EXPECT_EQ(symbol->GetInteger("multiplier"), 5);
  EXPECT_TRUE(player.app.Until([&] { return !warrior->IsShowEvent(); }));
}

TEST_F(LegacyThrows, TheQueenPlaysWhileSheThrowsAndPassesOverAMultiplierOfOne) {
  auto queen = Add<SlotMachineHeroesMultiplierEvent>();
  queen->SaveMultiplier(0, 0, 1);
  // A multiplier of 1 changes no win, so saving it gives the queen nothing to show.
  EXPECT_FALSE(queen->IsShowEvent());
  queen->SaveMultiplier(0, 2, 3);
  RoutineHandle show = queen->StartRoutine(queen->ShowMultiplier());
  ASSERT_TRUE(ThrowsAt(0, 3));
  EXPECT_TRUE(Director().InGameAnimator()->GetBool("queen_play"));
  // No landing is reported here, and the routine still has to come to its end.
  ASSERT_TRUE(player.app.Until([&] { return !show; }));
  EXPECT_FALSE(Director().InGameAnimator()->GetBool("queen_play"));
}

TEST_F(LegacyThrows, AnAttachedWildLandsWhereItIsThrown) {
  auto wilds = Add<SlotMachineAttachWildEvent>();
  wilds->OnSaveSpecialWild(2, 0);
  wilds->OnSaveAttachWild(0, 2);
  wilds->StartRoutine(wilds->OnShowAttachWildEvent());
  ASSERT_TRUE(ThrowsAt(0, 3));
  wilds->object->SendMessage("OnChangeWildEvent", 0.3f);
  EXPECT_EQ(CurrentReels().GetReelValue(0, 2), WildSymbol());
  EXPECT_TRUE(player.app.Until([&] { return !wilds->IsShowEvent(); }));
}

class SpinBonusPlay : public testing::Test {
 protected:
  using State = SpinBonusGameController::State;

  void SetUp() override {
    ASSERT_TRUE(player.Enter());
    ASSERT_TRUE(practice::NamedRounds::Current().Request("bonus"));
  }
  static SpinBonusGameController& Game() { return *FindInScene<SpinBonusGameController>(); }
  // Waits until the game stands ready for a pull with that many spins left; it begins with 5.
  bool WaitsWith(int spinsLeft) {
    return player.PlayUntil(
        [&] { return Game().state == State::GameWait && Game().info.count == spinsLeft; });
  }

  LegacyPlayer player{903};
};

TEST_F(SpinBonusPlay, ItResumesWithTheLeversThatAreLeftAndPaysOnce) {
  player.app.Press("Button_Spin");
  player.answers = {"Lever 1", "Lever 2", "Lever 3"};
  ASSERT_TRUE(WaitsWith(1));
  player.answers = {};
  player.app.Press("Lever 2");
  Game().OnTouchSpin(1);  // a second pull counts for nothing
  player.app.Run(1);
  ASSERT_TRUE(player.Leave() && player.Enter() && WaitsWith(1));
  const int64_t bet = Hub().money->BetMoney();
  // Four of the five spins are paid, 5 + 0 + 2 + 30 = 37 bets; the last adds 10 for the 47 at the
  // end. Lever 2 was pulled before leaving, so it isn't offered again.
  EXPECT_EQ(Hub().money->WinPoint, (5 + 0 + 2 + 30) * bet);
  EXPECT_FALSE(player.TryPress("Lever 2"));
  player.answers = {"Lever 1", "Lever 3", "Collect"};
  ASSERT_TRUE(player.PlayUntil([&] { return player.IsIdle(); }));
  EXPECT_EQ(Hub().money->WinPoint, 47 * bet);
}

TEST_F(SpinBonusPlay, ABrokenRecordPaysTheTotalAtOnce) {
  player.app.Press("Button_Spin");
  ASSERT_TRUE(WaitsWith(5));
  // Overwrites the record with 22 bytes of the value 9, and the second that follows lets them be
  // saved. A refused record can't be resumed, so the 47 bets have to come without a pull.
  Hub().OnSaveBonusGame(Bytes(22, 9));
  player.app.Run(1);
  ASSERT_TRUE(player.Leave());
  zqDebug::ActiveLog() = false;  // the refusal is an error line
  ASSERT_TRUE(player.Enter());
  ASSERT_TRUE(player.PlayUntil([&] { return player.IsIdle(); }));
  EXPECT_EQ(Hub().money->WinPoint, 47 * Hub().money->BetMoney());
}

TEST_F(SpinBonusPlay, ThePanelOfAnEarlierGameDoesNotEndIt) {
  player.app.Press("Button_Spin");
  ASSERT_TRUE(WaitsWith(5));
  // The message arrives while the game waits for its first pull, and must leave its state alone.
  Game().object->SendMessage("ResultEnd");
  EXPECT_EQ(Game().state, State::GameWait);
}

TEST_F(SpinBonusPlay, InAutoSpinTheCountdownPullsTheLevers) {
  // No lever is among the answers, so the fall from 5 spins to 3 has to come from the countdown.
  ASSERT_TRUE(player.OpenAutoSpinList() && player.TryPress("Infinity"));
  EXPECT_TRUE(WaitsWith(3));
}

}  // namespace
}  // namespace client::legacy
