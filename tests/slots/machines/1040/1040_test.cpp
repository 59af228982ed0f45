/*
 * Plays machine 1040 through a simulated player and checks its reels, effects and states at chosen
 * moments. The fixture enters the machine and keeps a reference to it; a test then begins a named
 * scenario, lets time run until a condition holds, and inspects the machine before finishing the
 * spin. Tests that need a show set localPreEffectProbability to 1 before the spin begins. Two
 * tests bypass the spin and drive the show routines or the effect player directly.
 */
#include "slots/machines/1040/slot_machine_1040.h"

#include "engine/ui/renderer.h"
#include "slots/machines/1040/symbols_1040.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1040 {
namespace {

MACHINE_CASE(1040)

struct Machine1040Test : testing::Test {
  MachinePlayer player{{.id = 1040}};
  Ref<SlotMachine1040> machine;

  void SetUp() override {
    // A fatal failure here keeps the test body from running, so no test meets an unset machine.
    ASSERT_TRUE(player.Enter());
    machine = player.Machine<SlotMachine1040>();
  }
  // Joins the ids from row 2 down to row 0, so "231" stands for 2 in row 2, 3 in row 1 and 1 in
  // row 0.
  std::string Column(size_t reel) {
    std::string ids;
    for (int row = 2; row >= 0; --row) ids += machine->reels[reel]->GetMainSymbol(row)->id;
    return ids;
  }
};

TEST_F(Machine1040Test, StarReelsHaveLandedOnWildsBeforeTheWinShows) {
  int stripLength = machine->reels[0]->reelStrip.Length();
  player.Begin("free");
  ASSERT_TRUE(player.PlayUntil([&] { return WildBG1040::starSpinning(); }));
  EXPECT_EQ(machine->reels[1]->CurrentColor, ReelColor::Red);
  EXPECT_EQ(machine->reels[3]->CurrentColor, ReelColor::Orange);
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "ResultStartState"; }));
  EXPECT_EQ(Column(0) + " " + Column(1) + " " + Column(2) + " " + Column(3) + " " + Column(4),
            "1L3L2L 666 231 666 1R2R1R");
  EXPECT_FALSE(machine->usePreSequence) << "two stars are too few for a show";
  Ref<WildBG1040> middle = machine->reels[1]->GetMainSymbol(1)->GetComponent<WildBG1040>();
  EXPECT_EQ(middle->symbolIndex, 5) << "only there its background is that of a whole stack";
  // The flag turns true only further on in the same scenario, once reels 1, 2 and 3 are all star
  // reels.
  ASSERT_TRUE(player.PlayUntil([&] { return machine->usePreSequence; }));
  EXPECT_EQ(machine->starReelIndexList, (std::vector{1, 2, 3}));
  EXPECT_TRUE(player.Finish());
  EXPECT_EQ(machine->reels[0]->reelStrip.Length(), stripLength) << "its saved ids are curved ones";
}

TEST_F(Machine1040Test, ReelsFullOfOneSevenAndWildsHoldTheNextBack) {
  machine->localPreEffectProbability = -1;
  player.Begin("sevens");
  ASSERT_TRUE(player.PlayUntil([&] { return machine->waitingScatter; }));
  EXPECT_EQ(machine->waitingReelEffectPresetIndex, kSevenPreset);
  EXPECT_EQ(machine->reels[3]->CurrentColor, ReelColor::ACCScatter);
  EXPECT_TRUE(player.Finish());
}

TEST_F(Machine1040Test, RepeatedLinesShowSevensInALookOfTheirOwnUntilAllLightUp) {
  ASSERT_TRUE(player.Play("sevens"));
  std::set<std::pair<int, int>> shown;  // lit symbols of the first reel, the look of its sevens
  // Samples 14 seconds in steps of 0.1. The set drops repeats, so a single sample with another
  // pairing, such as three lit symbols in look 1, is enough to fail the comparison.
  for (int i = 0; i < 140; ++i) {
    player.app.Run(0.1);
    int lit = 0;
    for (int row = 0; row < 3; ++row)
      lit += machine->reels[0]->GetMainSymbol(row)->GetVisual().visualType == SymbolVisualType::Hit;
    shown.emplace(lit, Symbol::GetSubstituteVisualAtGlobal("4L", {SymbolVisualType::Hit}).index);
  }
  EXPECT_EQ(shown, (std::set<std::pair<int, int>>{{1, 1}, {3, 0}}));
}

TEST_F(Machine1040Test, AShowCanBeCutShortAfterASecondAndLeavesNoSpeedBehind) {
  machine->localPreEffectProbability = 1;
  for (int show = 0; show < 8; ++show) {
    player.Begin("sevens");
    ASSERT_TRUE(player.PlayUntil([&] { return machine->usePreSequence; }));
    // A press at the very start of the show must not force the stop. The second one, 1.1 seconds
    // later, must bring the result within 2 seconds.
    machine->StartSpin();
    EXPECT_FALSE(machine->IsForceStop);
    player.app.Run(1.1);
    machine->StartSpin();
    EXPECT_TRUE(player.app.Until([&] { return machine->CurrentState == "ResultStartState"; }, 2));
    player.app.Run(0.5);
    EXPECT_EQ(machine->reels[0]->timeRate, 1);
    ASSERT_TRUE(player.Finish());
  }
}

TEST_F(Machine1040Test, EachShowLastsItsTime) {
  using M = SlotMachine1040;
  const std::pair<Routine (M::*)(), double> shows[] = {{&M::PreSequenceTypeA, 7},
                                                       {&M::PreSequenceTypeB, 5},
                                                       {&M::PreSequenceTypeC, 7},
                                                       {&M::PreSequenceTypeD, 10.2},
                                                       {&M::PreSequenceTypeE, 5.3}};
  for (auto [show, seconds] : shows) {
    // Measured in game time, which the simulated run advances. The limit of 20 seconds below
    // leaves room for the longest show, 10.2 seconds.
    double start = Clock::Game();
    RoutineHandle running = machine->StartRoutine(((*machine).*show)());
    ASSERT_TRUE(player.app.Until([&] { return !running; }, 20));
    EXPECT_NEAR(Clock::Game() - start, seconds, 0.15);
  }
}

TEST_F(Machine1040Test, AnEffectThatPlaysAgainWhileItFadesStays) {
  Ref<ReelEffectPlayer1040> effects = machine->reelEffectPlayer;
  // Counts the animators below the player's object, which stand for the effects still present.
  auto shown = [&] { return effects->object->GetComponentsInChildren<Animator>().size(); };
  effects->PlayPreReelEffect(0, 3);
  effects->StopReelEffect(0);
  // After 0.2 seconds the stopped effect is still fading. The next call reuses reel 0, and a
  // second later the earlier stop must neither have removed the new effect nor left the old one
  // beside it.
  player.app.Run(0.2);
  effects->PlayPreReelEffect(0, 0);
  player.app.Run(1);
  EXPECT_EQ(shown(), 1u);
  effects->StopReelEffect(0);
  player.app.Run(1);
  EXPECT_EQ(shown(), 0u);
}

TEST_F(Machine1040Test, AfterAShowTheServerCanStopAllReelsAtOnce) {
  machine->localPreEffectProbability = 1;
  player.Begin("show");
  ASSERT_TRUE(player.PlayUntil([&] { return machine->usePreSequence; }));
  ASSERT_TRUE(player.app.Until([&] { return !machine->reels[0]->IsSpinning(); }, 20));
  // Once the first reel has halted, the others get just 0.1 seconds, too little for stopping one
  // after another.
  EXPECT_TRUE(player.app.Until([&] { return !machine->IsReelSpinning(); }, 0.1));
}

}  // namespace
}  // namespace slots::s1040
