// The controls, sounds and effects of the standard components, on a machine of each flow.
#include "practice/slots/named_rounds.h"
#include "slots/host/slot_game_process.h"
#include "slots/legacy/components/buttons/bottom_bar.h"
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/components/buttons/button_lists.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/buttons/choices.h"
#include "slots/legacy/components/buttons/machine_buttons.h"
#include "slots/legacy/components/display/money_standard.h"
#include "slots/legacy/components/display/sound_standard.h"
#include "slots/legacy/components/display/win_effects.h"
#include "slots/legacy/components/features/five_of_kinds.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/host/slot_game_scene_hd.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/support/legacy_player.h"

namespace client::legacy {
namespace {

// Enters the machine whose number is the test's parameter and waits until it can be played. Tests
// queue rounds by name with Deal, press controls through player as a user would, and read the
// state from Hub() or, for the controls, from Usable. The two designs have different button
// components, so the helpers look for one kind and fall back to the other.
class LegacyControls : public testing::TestWithParam<int> {
 protected:
  void SetUp() override {
    // The language is set before the machine is entered, since the tests look for English words on
    // the screen.
    app.SetLocale("en");
    ASSERT_TRUE(player.Enter());
    ASSERT_TRUE(app.Until([] { return Hub().isMainReady(); }));
    app.Run(1);
  }

  static void Deal(std::initializer_list<const char*> rounds) {
    // A failed ASSERT here leaves only Deal. The test is marked as failed but runs on.
    for (const char* round : rounds) ASSERT_TRUE(practice::NamedRounds::Current().Request(round));
  }
  static bool IsCounting() { return Hub().money->IsPlayingShowScore; }
  bool WaitIdle() {
    return player.PlayUntil([this] { return player.IsIdle(); });
  }
  // "spin", "bar", both or neither.
  static std::string Usable() {
    // Just one of the two kinds is expected in the scene. If the first is not found, the second is
    // used without a check.
    Ref<SlotGameButtonState> older = FindInScene<SlotGameButtonState>();
    const bool spin = older ? older->SpinIsAvailable()
                            : FindInScene<SlotMachineGameButtonState>()->buttonSpin->interactable;
    // The help button speaks for the whole bar.
    const bool bar = FindInScene<SlotGameBottomUICanvasButtons>()->help->interactable;
    return std::string(spin ? "spin" : "") + (bar ? "bar" : "");
  }
  static Ref<SceneObject> AutoStop() {
    if (Ref<ButtonAutoSpin> older = FindInScene<ButtonAutoSpin>()) return older->object;
    return FindInScene<SlotMachineGameButtonState>()->buttonAutoSpinStop->object;
  }

  LegacyPlayer player{GetParam()};
  // Refers into player, so it has to be declared after it.
  LobbyApp& app = player.app;
};
INSTANTIATE_TEST_SUITE_P(Standard, LegacyControls, testing::Values(901, 902));

TEST_P(LegacyControls, TheSpinControlStopsAndSkipsWhileTheBarRests) {
  EXPECT_EQ(Usable(), "spinbar");
  for (const char* words : {"Bet: 1,000,000", "Lines: 10"})
    EXPECT_TRUE(app.Shows(words)) << app.ScreenInWords();
  // The second round is for the spin that the skip further down orders.
  Deal({"win", "lose"});
  ASSERT_TRUE(player.TryPress("Spin"));
  app.Step(5);
  EXPECT_EQ(Usable(), "");
  // The spin control comes back alone when the reels may be stopped, and it stays on through the
  // count-up, where it skips.
  ASSERT_TRUE(app.Until([] { return Usable() == "spin"; }, 5));
  EXPECT_TRUE(Hub().isGameBreak());
  ASSERT_TRUE(app.Until(IsCounting));
  EXPECT_EQ(Usable(), "spin");

  // The same control now ends the count-up and also reserves the next spin.
  ASSERT_TRUE(player.TryPress("Spin"));
  app.Step(2);
  EXPECT_FALSE(IsCounting());
  // The spin that the skip has ordered starts with the controls still locked.
  ASSERT_TRUE(app.Until([] { return !Hub().reserveSpin; }));
  EXPECT_EQ(Usable(), "");
  ASSERT_TRUE(app.Until([] { return Hub().isGameBreak(); }));
  ASSERT_TRUE(WaitIdle());
  app.Step(5);
  // Only when the reserved spin has ended as well may the bar return.
  EXPECT_EQ(Usable(), "spinbar");
}

TEST_P(LegacyControls, ANoticeThatEndsAutoSpinAlsoEndsAnOrderedSpin) {
  Deal({"win"});
  ASSERT_TRUE(player.TryPress("Spin") && app.Until(IsCounting));
  // A press during the count-up reserves a spin, although no auto spin is running.
  Hub().OnClickSpin();
  EXPECT_TRUE(Hub().reserveSpin);
  // The call that ends auto spin must drop this reservation too, or a spin would start behind the
  // notice.
  SlotGameScene_HD::Current()->StopAutoSpin();
  EXPECT_FALSE(Hub().reserveSpin);
}

TEST(LegacyFeatureWins, SkippingTheirCountUpOrdersNoSpin) {
  // Each pair is a machine and the round that gives it a feature win. Unlike the tests above,
  // these do not depend on the parameter, so each pass makes a player of its own.
  for (auto [machine, round] : {std::pair(16, "free"), {48, "mystery"}, {56, "minor"}}) {
    SCOPED_TRACE(round);
    LegacyPlayer player(machine);
    player.answers = {"Chest2", "Turn", "Collect"};
    ASSERT_TRUE(player.Enter());
    do {  // the chests may hold a 1, which adds nothing
      ASSERT_TRUE(player.Begin(round));
      player.app.Run(1);
      // Also stops when the round ends without a feature win. The loop then plays it again, so the
      // checks below always have one.
      ASSERT_TRUE(player.PlayUntil([&] { return Hub().money->IsFeatureWin || player.IsIdle(); }));
    } while (!Hub().money->IsFeatureWin);
    // The feature's own flags are already off, so they cannot be what keeps the press from
    // ordering a spin.
    EXPECT_FALSE(Hub().IsFreeGame || Hub().IsBonusGame || Hub().IsJackpotGame);
    player.app.Step(5);
    Hub().OnClickSpin();
    // The press only skips here. After a plain win the same press would set reserveSpin.
    EXPECT_FALSE(Hub().reserveSpin);
    player.app.Step(2);
    EXPECT_FALSE(Hub().money->IsPlayingShowScore);
    ASSERT_TRUE(player.PlayToEnd());
  }
}

TEST_P(LegacyControls, TheBarStaysOffThroughFreeGames) {
  Deal({"free"});
  ASSERT_TRUE(player.TryPress("Spin"));
  ASSERT_TRUE(player.PlayUntil([] { return Hub().IsFreeGame; }));
  // Waits for the first moment at which the bar can be used. Had it come on between two free
  // games, the hub would not be in MainReady and the next check would fail.
  ASSERT_TRUE(player.PlayUntil([] { return Usable().ends_with("bar"); }));
  EXPECT_TRUE(Hub().isMainReady());
}

TEST_P(LegacyControls, ClosingTheListOfCountsBringsTheBarBack) {
  // The first pass looks at a fresh machine, the second at one that has just played the automatic
  // round from the end of the first.
  for (bool afterAutoSpin : {false, true}) {
    ASSERT_TRUE(player.OpenAutoSpinList());
    EXPECT_FALSE(Usable().ends_with("bar"));
    app.Back();
    app.Run(2);
    EXPECT_EQ(Usable(), "spinbar") << afterAutoSpin;
    EXPECT_FALSE(Hub().button->IsAutoSpin());
    ASSERT_TRUE(player.Play("lose", LegacyPlayer::Style::Automatic));
  }
}

TEST_P(LegacyControls, AutoSpinEndedDuringACountUpLeavesItsControlInPlace) {
  // Taken while the control is at rest, to compare with at the end.
  const Vec3 place = AutoStop()->LocalPosition();
  Deal({"win"});
  ASSERT_TRUE(player.OpenAutoSpinList() && player.TryPress("20"));
  ASSERT_TRUE(app.Until(IsCounting));
  app.Step(3);
  // The first of the 20 spins has been taken off, and its win is still counting.
  EXPECT_EQ(Hub().button->AutoSpinCount, 19);
  EXPECT_NE(AutoStop()->LocalPosition(), place);
  // Back ends auto spin in the middle of the count-up. The control has to find its way back to its
  // resting place all the same, and a new auto spin has to work.
  app.Back();
  app.Step(2);
  EXPECT_FALSE(Hub().button->IsAutoSpin());
  ASSERT_TRUE(WaitIdle());
  app.Step(5);
  EXPECT_EQ(AutoStop()->LocalPosition(), place);
  EXPECT_TRUE(player.Play("lose", LegacyPlayer::Style::Automatic));
}

TEST_P(LegacyControls, AutoSpinThatCannotBePaidLeavesNoControlBehind) {
  Hub().money->SetPlayPoint(0);
  Hub().money->isShowRecommend = false;
  ASSERT_TRUE(player.OpenAutoSpinList() && player.TryPress("20"));
  // The result is left unchecked, as the list may already be closed. What matters is that a second
  // tap leaves no auto spin behind.
  player.TryPress("20");  // a double tap
  ASSERT_TRUE(app.Sees("enough chips", 5));
  app.Press("OK");
  app.Run(1);
  // A stop control that can still be pressed would mean that the refused auto spin had left it on
  // the screen.
  EXPECT_FALSE(player.TryPress("AutoSpinStop"));
  ASSERT_TRUE(player.OpenAutoSpinList());
  EXPECT_TRUE(player.TryPress("20"));
}

TEST_P(LegacyControls, ASpinClosesTheListOfBets) {
  // The button that opens the list has a different name on each of the two machines.
  app.Press(GetParam() == 901 ? "Click_Bet" : "Bet");
  app.Step(2);
  EXPECT_TRUE(app.Shows("100,000 chips"));
  const int bet = Hub().money->betPerLine;
  ASSERT_TRUE(player.Play("lose"));
  // The entry must be gone with the list. If it could still be pressed, it might change the bet,
  // which the next line rules out.
  EXPECT_FALSE(player.TryPress("100,000 chips"));
  EXPECT_EQ(Hub().money->betPerLine, bet);
}

TEST_P(LegacyControls, EachGradeHasItsJingleAndItsEffect) {
  SlotGameMoneyBase& money = *Hub().money;
  const auto& sounds = FindInScene<SlotGameMoneyCommon>()->scoringSound;
  for (const auto& [name, source] : sounds)
    (source->clip = MakeAsset<AudioClip>(name))->length = 0.5;
  // Joins the names of the sounds that are playing. Comparing the whole string therefore also
  // catches a second sound that should be silent.
  auto playing = [&] {
    std::string names;
    for (const auto& [name, source] : sounds) names += source->IsPlaying() ? name : "";
    return names;
  };
  Ref<WinScoreEffect> older = FindInScene<WinScoreEffect>();
  Ref<Animator> effect =
      World::Current().Find(older ? "Effect" : "Director")->GetComponent<Animator>();
  const struct {
    int bets;
    std::string jingle, parameter;
    // How long the jingle's part lasts beyond the usual 0.6 seconds before only the coin loop is
    // left.
    double coinsAfter;
  } cases[] = {{9, "", "", 0},
               {10, "Point1", "big_win", 1},
               {20, "Point2", "huge_win", 1},
               {40, "Point3", "mega_win", 2}};
  // Starts from an empty result, so that the grade comes from the score added here and not from an
  // earlier spin.
  Hub().Model().gameStartInfo = SlotInfoGameStart();
  for (const auto& [bets, jingle, parameter, coinsAfter] : cases) {
    SCOPED_TRACE(bets);
    // The score is a multiple of the total bet: 9 bets stay below the first grade, while 10, 20
    // and 40 each reach a new one.
    money.AddScore(bets * money.BetMoney(), true);
    app.Run(0.1);
    // The newer design has coin music for plain wins.
    const bool hasCoins = older || !jingle.empty();
    // A plain win plays Coin in the older design and none of these sounds in the newer one. A
    // graded win plays its jingle alone in both.
    EXPECT_EQ(playing(), jingle.empty() && hasCoins ? "Coin" : jingle);
    // The coin music is at full volume only for a plain win in the newer design. In the older one
    // both sides are false.
    EXPECT_EQ(Hub().sound->audioCoinSoruce->volume == 1 && !older, !hasCoins);
    EXPECT_TRUE(Hub().sound->audioBgmSource->mute);
    // Exactly the parameter of this grade may be set. For the plain win it is empty, so all three
    // must be off.
    for (const char* grade : {"big_win", "huge_win", "mega_win"})
      EXPECT_EQ(effect->GetBool(grade), grade == parameter) << grade;
    app.Run(coinsAfter + 0.6);
    EXPECT_EQ(playing(), hasCoins ? "CoinLoop" : "");

    // Ending the count-up gives the music back at once, while the effect's parameter stays set
    // until the delay below has passed.
    money.StopShowScore();
    app.Step(3);
    EXPECT_EQ(playing(), "ScoreEnd");
    EXPECT_FALSE(Hub().sound->audioBgmSource->mute);
    if (!parameter.empty()) {
      EXPECT_TRUE(effect->GetBool(parameter));
    }
    app.Run(1.2);  // the design's delay
    if (!parameter.empty()) {
      EXPECT_FALSE(effect->GetBool(parameter));
    }
  }
  // The fade-in that starts here overlaps the count-up of the win. It must not undo the mute while
  // the score is counting.
  Hub().sound->PlayMainBgm();
  money.AddScore(40 * money.BetMoney(), true);
  app.Run(0.5);  // the fade-in goes on
  EXPECT_TRUE(Hub().sound->audioBgmSource->mute);
}

TEST_P(LegacyControls, FiveOfAKindRestsTheSpinControlUntilItsCountUp) {
  const Ref<SlotGameFiveOfKinds> celebration = FindInScene<SlotGameFiveOfKinds>();
  Deal({"five"});
  ASSERT_TRUE(player.TryPress("Spin"));
  ASSERT_TRUE(app.Until([&] { return Hub().isAwardPrize() && celebration->IsFiveOfKinds; }));
  // The celebration has to last through this half second, so that the check of the controls falls
  // within it.
  app.Run(0.5);
  ASSERT_TRUE(celebration->IsFiveOfKinds);
  EXPECT_EQ(Usable(), "");
  ASSERT_TRUE(app.Until(IsCounting));
  app.Step(5);
  // The bar stays off, as the round is not over yet.
  EXPECT_EQ(Usable(), "spin");
}

TEST_P(LegacyControls, MoreFreeGamesAreAnnouncedWithWhatTheScattersPay) {
  player.isWatching = true;
  ASSERT_TRUE(
      player.PlayAndExpectShown("retrigger", {"Free games won: 5", "Scatters pay: 2,000,000"}));
}

TEST_P(LegacyControls, EveryReelStopIsHeard) {
  SlotGameProcess::Instance().SetSlotSound(true);
  std::vector<std::string> played;
  // The object given here is the key by which the handler is removed again.
  SoundEffectPool::Current().OnPlay.Add(&*Hub().object,
                                        [&](const std::string& path) { played.push_back(path); });
  ASSERT_TRUE(player.Play("lose"));
  // The handler holds a reference to the local list, so it has to go before the test ends.
  SoundEffectPool::Current().OnPlay.RemoveAllOf(&*Hub().object);
  // One stop for each of the five reels. As the whole list is compared, another sound effect
  // during the round would fail the test too.
  EXPECT_EQ(played, std::vector<std::string>(5, "Sounds/Reel_stop_A"));
}

TEST(LegacyBigWin, BothOfItsButtonsSkipIt) {
  LegacyPlayer player(902);
  ASSERT_TRUE(player.Enter());
  // Both passes use the same player, so each round is played to its end before the next one
  // begins.
  for (const char* button : {"CloseWin", "ShareWin"}) {
    SCOPED_TRACE(button);
    ASSERT_TRUE(player.Begin("five"));
    ASSERT_TRUE(player.PlayUntil([] { return Hub().money->IsPlayingShowScore; }));
    // Gives the buttons a moment to appear once the count-up has started.
    player.app.Run(0.2);
    ASSERT_TRUE(player.TryPress(button)) << player.app.ScreenInWords();
    player.app.Step(3);
    EXPECT_FALSE(Hub().money->IsPlayingShowScore);
    ASSERT_TRUE(player.PlayToEnd());
  }
}

TEST_P(LegacyControls, AJackpotIsAnnouncedAndCounted) {
  player.isWatching = true;
  player.answers = {};
  ASSERT_TRUE(player.Play("jackpot"));
  EXPECT_NE(player.seen.find("Jackpot!"), player.seen.npos);
  // The notice was seen during the round but must not be left on the screen after it.
  EXPECT_FALSE(app.Shows("Jackpot!"));
  // seen gathers text across rounds. Without clearing it, the first notice would be found again
  // after the free games.
  player.seen.clear();
  ASSERT_TRUE(player.Play("free"));
  EXPECT_EQ(player.seen.find("Jackpot!"), player.seen.npos);
  EXPECT_NE(player.seen.find("You have won"), player.seen.npos);
}

TEST(LegacySpriteBets, AButtonChoosesItsBetAndThoseWithoutOneAreOff) {
  LegacyPlayer player(904);
  player.app.SetLocale("en");
  ASSERT_TRUE(player.Enter());
  player.app.Run(1);
  Ref<ButtonBet> list = FindInScene<ButtonBet>();
  ASSERT_TRUE(player.TryPress("Bet")) << player.app.ScreenInWords();
  player.app.Run(0.2);
  EXPECT_TRUE(list->IsActive && player.app.Shows("5,000 chips")) << player.app.ScreenInWords();
  // This bet has no button in use. The press must change nothing: the list stays open, and the
  // screen's words show the button in brackets, as one that is off.
  player.TryPress("9");
  player.app.Run(0.2);
  EXPECT_TRUE(list->IsActive && player.app.ScreenInWords().find("(Bet 9)") != std::string::npos)
      << player.app.ScreenInWords();
  ASSERT_TRUE(player.TryPress("2")) << player.app.ScreenInWords();
  player.app.Run(0.2);
  EXPECT_FALSE(list->IsActive);
  const int64_t before = player.Balance();
  ASSERT_TRUE(player.Play("lose"));
  // A lost round gives nothing back, so the balance falls by the whole bet: 10 * 500,000 =
  // 5,000,000.
  EXPECT_EQ(before - player.Balance(), 10 * 500'000);
}

TEST(LegacyClassicControls, TheLeverSpinsAndMaxBetTakesTheHighestBetThatTheBalanceCovers) {
  LegacyPlayer player(200);
  ASSERT_TRUE(player.Enter() && player.app.Until([] { return Hub().isMainReady(); }));
  player.app.Run(1);
  ASSERT_TRUE(player.TryPress("Lever")) << player.app.ScreenInWords();
  ASSERT_TRUE(player.app.Until([] { return Hub().isGameBreak(); }, 5));
  // The lever's spin is finished first, so the balance read below already includes its cost.
  ASSERT_TRUE(player.PlayToEnd());

  int expected = 0;
  for (int bet : OfferedBets())
    if (int64_t{bet} * Hub().money->SelectLine <= player.Balance()) expected = bet;
  ASSERT_TRUE(player.TryPress("MaxBet"));
  EXPECT_EQ(Hub().money->betPerLine, expected);
  // MaxBet starts the spin as well: the reels get going without another press.
  EXPECT_TRUE(player.app.Until([] { return Hub().isGameBreak(); }, 5));
}

}  // namespace
}  // namespace client::legacy
