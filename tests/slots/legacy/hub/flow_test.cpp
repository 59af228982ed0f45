/*
 * Plays whole spins on the rig and checks the order of states, the money and the requests to the
 * server. A test queues its results first, one for each spin or free game that will ask for one,
 * then presses a button and lets the app run until the hub is idle. The names of the entered
 * states collect in screen->path, while outside keeps the options, saved steps and ends.
 */
#include "slots/legacy/components/features/bonus_standard.h"
#include "slots/legacy/host/in_game_network.h"
#include "slots/legacy/hub/machine_rig.h"

namespace client::legacy {

// Holds the entering of a state for three seconds, which gives a test time to let something happen
// in the middle of a restore.
class SlowRestore : public SlotGameStateExtend {
  COMPONENT(SlowRestore, SlotGameStateExtend)
 public:
  Routine Enter(Ref<SlotGameStateBase>) override { co_await Seconds(3); }
};
FIELDS(SlowRestore)

namespace {

using OlderFlow = MachineRig;

// The states that a paid spin passes whatever it wins. MainStart comes before them, and what
// follows depends on the result.
const std::string kSpin = "GameStart GameRun GameLogic GameBreak GameStop AwardCheck ";

TEST_F(OlderFlow, PaysWhatEachKindOfResultWins) {
  SlotInfoGameStart jackpot = Won({600});
  jackpot.winJackpot = {1, 50};
  const struct {
    SlotInfoGameStart result;
    std::string path;
  } cases[] = {
      {Lost(), ""},
      {Won({900, 300}), "AwardPrize AwardDone GameEnd "},
      {jackpot, "JackpotCheck JackpotAward BonusCheck FreeCheck AwardPrize AwardDone GameEnd "},
  };
  for (const auto& [result, path] : cases) {
    int64_t before = money->PlayPoint;
    outside->results = {result};
    ASSERT_TRUE(Spin());
    EXPECT_EQ(screen->path, "MainStart " + kSpin + path + "MainEnd MainReady ");
    // The second case pays 900 + 300 = 1,200 for a bet of 300, a gain of 900. In the jackpot case
    // the 50 in winJackpot is not part of TotalScore, so 600 is paid.
    EXPECT_EQ(money->PlayPoint, before - kBet + result.TotalScore);
    EXPECT_EQ(money->WinPoint, result.TotalScore);
  }
  // The server hears of the end once for each spin, also for the lost one, whose path has no
  // GameEnd state.
  EXPECT_EQ(outside->ends, 3);
}

TEST_F(OlderFlow, FreeGamesCostNothingAndTheirSpinIsPaidAfterThem) {
  SlotInfoGameStart trigger = Won({700}), retrigger = Won({100}), second = Lost();
  trigger.FreeGameInfo = {1};
  trigger.TotalFreeCount = 1;
  retrigger.FreeGameInfo = {2};
  retrigger.TotalFreeCount = 2;
  second.TotalFreeCount = 1;
  outside->results = {trigger, retrigger, second, Won({20})};
  hub->OnClickSpin();
  ASSERT_TRUE(app.Until([&] { return hub->IsState(SlotGameState::FreeEnd); }));
  // At FreeEnd only the free games have been counted: 100 + 0 + 20. The 700 of the spin that won
  // them follows in the AwardPrize after it, which makes 820.
  EXPECT_EQ(money->WinPoint, 120);
  ASSERT_TRUE(RunUntilIdle());

  EXPECT_TRUE(
      screen->path.ends_with("FreeEnd GameEnd AwardPrize AwardDone GameEnd MainEnd MainReady "));
  EXPECT_EQ(money->PlayPoint, kBalance - kBet + 820);
  // Each free game reports the total of the result before it less one: 1 - 1, then 2 - 1 after the
  // retrigger, then 1 - 1.
  EXPECT_EQ(screen->freeCounts, (std::vector{0, 1, 0}));
  EXPECT_EQ(outside->savedSteps, (std::vector{50, 30, 50, 30, 50, 50}));
  // Four results were played, but they form one round with one bet and one end.
  EXPECT_EQ(outside->ends, 1);
  EXPECT_EQ(hub->reelManager->CurrentReelManager, hub->reelManager->mainReelManager);
}

TEST_F(OlderFlow, RunsABonusGameAndGoesOnWithoutOne) {
  // The rig sets this shared level to Max in its constructor, so the change does not reach the
  // next test.
  RestoreLevel::CurrentLevel() = RestoreLevel::Level::None;
  Ref<SlotGameControllerBonusBase> bonus = hub->bonusGameController;
  bonus->extension = Add<SlotGameControllerBonusStandard>();
  bonus->extension->bonusController = bonus;
  SlotInfoGameStart result = Lost();
  result.BonusGameInfo = {4, 0};
  outside->results = {result, result};

  bonus->bonusGameObject = outside->object;
  ASSERT_TRUE(Spin());
  // The rig's bonus game pays its first score times the bet: 4 * 300 = 1,200.
  EXPECT_EQ(money->PlayPoint, kBalance - kBet + 4 * kBet);

  // Without an object there is nobody to report the end of the bonus game, so the flow has to log
  // the error and move on by itself.
  bonus->bonusGameObject = nullptr;
  ASSERT_TRUE(Spin());
  EXPECT_TRUE(app.TookError("BonusGameObject is not exist."));
  EXPECT_NE(screen->path.find("BonusStart BonusEnd FreeCheck"), std::string::npos);
}

TEST_F(OlderFlow, ABonusGameThatEndsWhileItIsRestoredIsNotWaitedFor) {
  Ref<SlotGameControllerBonusBase> bonus = hub->bonusGameController;
  bonus->extension = Add<SlotGameControllerBonusStandard>();
  bonus->extension->bonusController = bonus;
  outside->results = {Lost()};
  ASSERT_TRUE(Spin());
  Ref<SlotGameStateMainInit> opening = FindInScene<SlotGameStateMainInit>();
  opening->extend = Add<SlowRestore>();
  opening->restoreState = SlotGameState::BonusStart;
  hub->SlotGameInit();
  app.Run(1);
  // The end arrives one second into the three of SlowRestore and is not sent again. A flow that
  // waited for another would never get idle, and RunUntilIdle would return false.
  hub->OnBonusGameEnd();
  EXPECT_TRUE(RunUntilIdle());
}

TEST_F(OlderFlow, AutoSpinPlaysItsCountAndShowsEveryLineOnce) {
  // Three spins are ordered and four results queued. A spin too many would find a result and then
  // show in the options and the money.
  outside->results = {Won({10, 20}), Lost(), Lost(), Lost()};
  hub->logic->gameOption.SetOption({SlotGameOption::GOD_FREE_DIR, 1});
  hub->button->OnClickAutoSpin(3);
  app.Step();
  // A press in the frame between two spins must not take a second bet.
  ASSERT_TRUE(app.Until([&] { return hub->isMainReady(); }));
  hub->OnClickSpin();
  ASSERT_TRUE(RunUntilIdle());
  // The chosen option goes out with the first request alone. The later two are back at the plain
  // one.
  EXPECT_EQ(outside->options, (Grid<int>{{7, 1}, {0}, {0}}));
  EXPECT_EQ(screen->linesShown, (std::vector{0, 1}));
  EXPECT_EQ(money->PlayPoint, kBalance - 3 * kBet + 30);
}

TEST_F(OlderFlow, EndlessAutoSpinStopsWithTheMoney) {
  // The money covers exactly two bets. The third attempt is refused once, and auto spin must be
  // off afterwards, or RunUntilIdle would fail.
  money->SetPlayPoint(2 * kBet);
  outside->results = {Lost(), Lost()};
  hub->button->OnClickAutoSpin(-1);
  ASSERT_TRUE(RunUntilIdle());
  EXPECT_EQ(money->PlayPoint, 0);
  EXPECT_EQ(screen->refusals, 1);
}

TEST_F(OlderFlow, APressDuringTheCountUpEndsItAndReservesASpin) {
  outside->results = {Won({90'000})};
  hub->OnClickSpin();
  ASSERT_TRUE(app.Until([&] { return money->WinPoint > 0; }));
  hub->OnClickSpin();
  app.Step();
  // At 1,500 a second this win would count for a minute, so the full sum after one step can only
  // come from the press.
  EXPECT_EQ(money->WinPoint, 90'000);
  EXPECT_TRUE(hub->reserveSpin);
}

TEST_F(OlderFlow, ScoresAddedDuringACountUpAreKept) {
  money->AddScore(1000, true);
  app.Step(5);
  // Five frames into the count-up the first 1,000 is still running. Both later scores have to join
  // it, with or without a count-up of their own: 1,000 + 500 + 70.
  money->AddScore(500, true);
  money->AddScore(70, false);
  ASSERT_TRUE(app.Until([&] { return !money->IsPlayingShowScore; }));
  EXPECT_EQ(money->WinPoint, 1570);
  EXPECT_EQ(money->PlayPoint, kBalance + 1570);
}

TEST_F(OlderFlow, GradesAWinByTheTotalBet) {
  using Grade = SlotGameMoneyBase::MultipleType;
  // The rig sets the limits to 5, 10 and 20 bets, and a limit belongs to the grade it opens: 1,499
  // is nothing, 1,500 is big, 5,700 is still huge and 6,000 is mega.
  for (auto [score, grade] : {std::pair{5 * kBet - 1, Grade::NONE},
                              {5 * kBet, Grade::BIG_WIN},
                              {19 * kBet, Grade::HUGE_WIN},
                              {20 * kBet, Grade::MEGA_WIN}}) {
    money->SetMultiple(score);
    EXPECT_EQ(money->Multiple.grade, grade) << score;
  }
}

TEST_F(OlderFlow, ANewFadeEndsTheRunningOne) {
  Ref<AudioSource> music = hub->sound->audioMainBgmSource = Add<AudioSource>();
  music->clip = MakeAsset<AudioClip>();
  // Long enough that the music cannot end by itself during the two seconds of the test.
  music->clip->length = 60;
  hub->sound->StopBgm();
  app.Run(0.5);
  // The fade-out is still under way. If it ran on beside the new fade, it would pull the volume
  // down or stop the music.
  hub->sound->PlayMainBgm();
  app.Run(1.5);
  EXPECT_TRUE(hub->sound->audioBgmSource->IsPlaying());
  EXPECT_EQ(hub->sound->audioBgmSource->volume, 1);
}

}  // namespace
}  // namespace client::legacy
