/*
 * Covers machine 1045, whose extra reel deals a multiplier beside a grid of three by three,
 * together with its gauge and its pot. Each rig enters on construction with the extras given and
 * then spins until a named state. The extras start with the three symbols of the multiplier reel,
 * the middle one being what counts, followed by the gauge's step and its number of clears. The
 * last test uses a simulated player to press the unlock button.
 */
#include "slots/machines/1045/slot_machine_1045.h"

#include "slots/machines/support/machine_case.h"

namespace slots::s1045 {
namespace {

MACHINE_CASE(1045)

struct Rig : SlotRig<SlotMachine1045> {
  // The fourth strip belongs to the multiplier reel and has a 9 between any two multipliers.
  explicit Rig(std::string_view extras) : SlotRig(1045) {
    enter = Format(R"({"slotid":"1045","bets":[100,200],"paylines":[56],"extras":[{0}],
                       "reels":["1,2,3","1,2,3","1,2,3","10,9,12,9,11,9,16,9"]})",
                   extras);
    Enter();
  }
  // Deals the same grid each time. The fields follow a comma in the JSON, so they must not be
  // empty.
  void Spin(std::string_view fields, std::string_view until) {
    SlotRig::Spin(Format(R"({"syms":[1,1,1,2,2,2,3,3,3],{0}})", fields), until);
  }
};

TEST(Machine1045, TheGaugeAtEntry) {
  struct Case {
    std::string stepAndClears, shown;
    int background;
  };
  // Steps are counted over all stages: stage 1 has 2, so step 3 is the first of the 4 in stage 2
  // and step 5 the third. With no clears the gauge cannot leave stage 1, so step 99 shows it full.
  const Case cases[] = {{"3,1", "stage 2, 1 of 4", 0},
                        {"5,1", "stage 2, 3 of 4", 1},
                        {"17,5", "stage 4, 6 of 7", 2},
                        {"99,0", "stage 1, 2 of 2", 0}};
  for (const Case& c : cases) {
    Rig rig("9,10,9," + c.stepAndClears + ",2,1");
    EXPECT_TRUE(rig.app.Shows(c.shown));
    EXPECT_TRUE(rig->potStepBG.at(c.background)->IsActive()) << c.shown;
    EXPECT_TRUE(rig->slotUI->IsLock());
  }
}

TEST(Machine1045, TheMultiplierReelStopsLaterForHigherWins) {
  using enum ReelGroup::IntervalType;
  // The first pair is spelled out so that the compiler can deduce the type of the others. 499 and
  // 500 lie on either side of a limit.
  for (auto [win, interval] :
       {std::pair(0, Default), {60, Extra1}, {499, Extra1}, {500, Extra2}, {1000, Extra3}}) {
    Rig rig("9,10,9,0,0,0,0");
    std::string pays = win > 0 ? Format(R"({"line":1,"pos":56,"pay":{0}})", win) : "";
    rig.Spin(Format(R"("earn":{0},"pays":[{1}],"extras":[9,16,9,0,0,1,0])", win, pays),
             "SpinEndState");
    EXPECT_EQ(rig->extraReelGroup->intervalType, interval) << win;
    EXPECT_EQ(rig->extraReel->GetMainSymbol(1)->id, "16");
    // The sixth extra has gone from 0 at entry to 1, which makes the pot rise.
    EXPECT_EQ(rig->potState, MultiplierPotMachine::PotState::Upgade);
  }
}

TEST(Machine1045, TwentyFreeSpinsStrikeTheTwoLowestMultipliersOut) {
  Rig rig("9,10,9,0,0,0,0");
  rig.Spin(R"("free_start":true,"free_total":20,"free_remained":20,"extras":[9,10,9,1,0,5,0])",
           "ResultEndState");
  // Both ids are on the strip sent at entry, and the 10 was even dealt to the middle, so they must
  // have been replaced when the free spins began.
  for (const Ref<Symbol>& symbol : rig->extraReel->symbols)
    EXPECT_TRUE(symbol->id != "10" && symbol->id != "11");
  EXPECT_FALSE(rig->extraReel->ContainsStickySymbols());
  EXPECT_TRUE(rig.app.Shows("stage 1, 1 of 2"));
}

TEST(Machine1045, PlaysOnWithOddExtras) {
  // There is nothing to compare here: the test is that every spin still reaches IdleState, with no
  // extras, an unknown symbol, negative numbers or a list that is too short.
  Rig rig("");
  for (std::string_view extras : {"", "9,77,9", "9,10,9,-5,-5,99", "9,16,9,0,0,-1"})
    rig.Spin(Format(R"("extras":[{0}])", extras), "IdleState");
}

TEST(Machine1045, ANudgeEndsOnTheDealtMultiplierAndThePotRisesAgainAfterTheFreeSpins) {
  for (int up : {0, 100}) {
    SCOPED_TRACE(up);
    // Declared before the rig so that it outlives it, because the callback below writes to it by
    // reference.
    SymbolVisualType landed{};
    Rig rig("9,10,9,0,0,2,0");
    // With rates of 0 and 100 the direction is certain in each round. SetNudgeWeights has to
    // follow, since it puts the new rates to use.
    rig->rateNudgeUp = up;
    rig->rateNudgeDown = 100 - up;
    rig->SetNudgeWeights();
    rig.Spin(R"("free_start":true,"free_total":1,"free_remained":1,"extras":[9,10,9,0,0,2,0])",
             "ScatterState");
    rig.answers = {R"({"syms":[1,1,1,2,2,2,3,3,3],"free_total":1,"free_remained":0,"earn":60,
                       "pays":[{"line":1,"pos":56,"pay":60}],"extras":[9,16,9,0,0,0,0]})"};
    // Notes the look at the very end of the nudge, before later states can change it.
    rig->extraReelGroup->OnStateEnd.Add([&](int, ReelState state, Ref<BaseReel> reel) {
      if (state == ReelState::Nudge) landed = reel->GetMainSymbol(1)->GetVisual().visualType;
    });
    rig.RunUntil("HitState");
    EXPECT_EQ(rig->extraReel->NudgeCount, up ? 1 : -1);
    EXPECT_EQ(rig->extraReel->GetMainSymbol(1)->id, "16");
    EXPECT_EQ(landed, SymbolVisualType::Etc1) << "it pays";

    rig.RunUntil("IdleState");
    rig.Spin(R"("extras":[9,16,9,0,0,2,0])", "SpinEndState");
    EXPECT_EQ(rig->potState, MultiplierPotMachine::PotState::Upgade);
  }
}

TEST(Machine1045, TheSpinButtonEndsTheLongSpinOfTheMultiplierReel) {
  Rig rig("9,10,9,0,0,0,0");
  rig.Spin(R"("earn":1000,"pays":[{"line":1,"pos":56,"pay":1000}],"extras":[9,16,9,0,0,0,0])",
           "SpinStopState");
  // The win of 1000 gives the longest interval, so the multiplier reel is still turning when the
  // others have stopped. The press must end that within half a second.
  ASSERT_TRUE(rig.app.Until([&] { return !rig->reelGroup->IsBusy(); }));
  ASSERT_TRUE(rig->extraReelGroup->IsSpinning());
  rig->StartSpin();
  EXPECT_TRUE(rig.app.Until([&] { return !rig->extraReelGroup->IsSpinning(); }, 0.5));
}

TEST(Machine1045, TheUnlockButtonRaisesTheBet) {
  MachinePlayer player({.id = 1045});
  ASSERT_TRUE(player.Enter());
  player.app.Run(0.1);
  player.app.Press("Raise the bet");
  EXPECT_TRUE(player.app.Until([&] { return !player.app.Shows("Raise the bet"); }));
  EXPECT_EQ(player.Machine()->Info->TotalBetIndex, 1);
}

}  // namespace
}  // namespace slots::s1045
