/*
 * Tests machine 1056, whose pot climbs from step 0 to step 4 and then opens the 5x mode. Hand-made
 * answers check when the jackpots and the reel sounds change. Rounds played by name follow
 * CurrentEffectType through Mode5x and Respin5x back to Idle, also across a respin and a return to
 * the machine.
 */
#include "slots/machines/1056/slot_machine_1056.h"

#include "slots/machines/support/machine_case.h"

namespace slots::s1056 {
namespace {

MACHINE_CASE(1056)

using Machine1056Test = EnteredMachineTest<SlotMachine1056, 1056>;

TEST(Machine1056, JackpotsChangeOnlyAfterThe5xModeIsAnnounced) {
  struct Case {
    int from, to;
    bool showsAtOnce;
  };
  // Reaching or leaving step 4 delays the jackpot past SpinEndState. From 3 to 4 it appears by
  // ResultStartState; from 4 to 0 it has still not appeared there.
  for (Case c : {Case{1, 1, true}, {1, 2, true}, {3, 4, false}, {4, 0, false}, {4, 4, true}}) {
    SCOPED_TRACE(Format("{0} to {1}", c.from, c.to));
    SlotRig<SlotMachine1056> rig(1056);
    rig.enter = Format(R"({"slotid":"1056","bets":[100],"paylines":[56],"extras":[0,{0}],
                           "reels":["1,2,3","1,2,3","1,2,3"]})",
                       c.from);
    rig.Enter();
    rig.answers = {Format(R"({"syms":[1,1,1,2,2,2,3,3,3],"progs":[777],"extras":[0,{0}]})", c.to)};
    auto isShown = [&] { return std::ranges::count(rig.events, "jackpot 0 777") > 0; };
    rig->StartSpin();
    rig.RunUntil("SpinEndState");
    EXPECT_EQ(isShown(), c.showsAtOnce);
    rig.RunUntil("ResultStartState");
    EXPECT_EQ(isShown(), c.to != 0);
    EXPECT_EQ(rig->currentPotStep, c.to);
  }
}

TEST_F(Machine1056Test, TheSuperRespinHoldsTheMiddleReelAndEmptiesThePot) {
  player.Begin("super");
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentEffectType == EffectType::Mode5x; }));
  EXPECT_TRUE(player.app.Shows("5x mode"));
  // Reel 2 must be turning when reel 1 is checked, or a reel 1 at rest would prove nothing about
  // being held.
  ASSERT_TRUE(player.PlayUntil([&] {
    return machine->CurrentEffectType == EffectType::Respin5x &&
           machine->reelGroup->GetReel(2)->IsBusy();
  }));
  EXPECT_FALSE(machine->reelGroup->GetReel(1)->IsBusy());
  ASSERT_TRUE(player.Finish());
  EXPECT_EQ(machine->CurrentEffectType, EffectType::Idle);
  EXPECT_TRUE(player.app.Shows("Pot: step 0 of 4"));
}

TEST_F(Machine1056Test, APotThatGetsFullInARespinKeepsItsModeAfterIt) {
  for (bool leaves : {false, true}) {
    player.Begin("fullInRespin");
    if (leaves) {
      ASSERT_TRUE(player.PlayUntil([&] { return machine->currentPotStep == 4; }));
      ASSERT_TRUE(player.Leave() && player.Enter());
      // Entering again gives the player another machine, so the fixture's pointer has to be
      // renewed before it is used.
      machine = player.Machine<SlotMachine1056>();
    }
    ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "RespinEndState"; }));
    ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "IdleState"; }));
    EXPECT_EQ(machine->CurrentEffectType, EffectType::Mode5x) << leaves;
    EXPECT_TRUE(machine->mode5xBGM->IsInPlay()) << leaves;
    ASSERT_TRUE(player.Finish());
    EXPECT_EQ(machine->CurrentEffectType, EffectType::Idle);
  }
}

TEST(Machine1056, TheJackpotPopupShowsItsSymbolsAndTheLinePays) {
  // Collect is kept from the automatic play, so the popup stays open until the test presses it.
  MachinePlayer player({.id = 1056, .avoid = {"Collect"}});
  ASSERT_TRUE(player.Enter());
  player.Begin("jackpot");
  ASSERT_TRUE(player.PlayUntil([&] { return bool(player.app.Shows("Includes line pays")); }));
  EXPECT_TRUE(player.app.Shows("Wild 15") && player.app.Shows("Wild 11"));
  EXPECT_FALSE(player.app.Shows("Wild 13"));
  player.app.Press("Collect");
  EXPECT_TRUE(player.Finish());
}

TEST_F(Machine1056Test, ThePotRisesAfterItsFlamesAndTheirLooksEndWithTheNextSpin) {
  player.Begin("flames");
  ASSERT_TRUE(player.PlayUntil([&] { return bool(player.app.Shows("A flame flies")); }));
  double firstFlame = Clock::Game();
  ASSERT_TRUE(player.app.Until([&] { return bool(player.app.Shows("Pot: step 2")); }));
  // 6 * 0.2 + 0.5 is 1.7, so the step may come 1.5 to 1.9 of game time after the first flame.
  EXPECT_NEAR(Clock::Game() - firstFlame, 6 * 0.2 + 0.5, 0.2);
  ASSERT_TRUE(player.Finish());

  // The reference is held across the next spin, so both checks look at the same symbol object.
  Ref<Symbol> center = machine->reelGroup->GetReel(1)->GetMainSymbol(1);
  EXPECT_TRUE(center->ContainsSubstituteVisual(SymbolVisualType::Idle, 0));
  ASSERT_TRUE(player.Play("lose"));
  EXPECT_FALSE(center->ContainsSubstituteVisual(SymbolVisualType::Idle, 0));
}

TEST(Machine1056, TheLongSpinSoundStopsInEveryMode) {
  SlotRig<SlotMachine1056> rig(1056);
  rig.Enter();
  for (auto [type, sound] : {std::pair{EffectType::Idle, rig->baseLongSpinSFX},
                             {EffectType::Respin, rig->respinLongSpinSFX},
                             {EffectType::Respin5x, rig->respin5xLongSpinSFX},
                             {EffectType::Mode5x, rig->mode5xLongSpinSFX}}) {
    // The type is set first because it decides which sound starts.
    rig->CurrentEffectType = type;
    rig->PlayReelEffectSound();
    EXPECT_TRUE(sound->IsInPlay());
    rig->StopReelEffectSound();
    EXPECT_FALSE(sound->IsInPlay());
  }
}

}  // namespace
}  // namespace slots::s1056
