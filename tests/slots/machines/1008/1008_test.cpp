/*
 * Checks the multiplier of machine 1008 in free spins: it counts up on screen in a state of its
 * own, carries over from answer to answer, and goes off when the free spins end.
 */
#include "slots/machines/1008/slot_machine_1008.h"

#include "engine/ui/text.h"
#include "slots/machines/1008/multiple_hud.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1008 {
namespace {

MACHINE_CASE(1008)

using Machine1008Test = EnteredMachineTest<SlotMachine1008, 1008>;

TEST_F(Machine1008Test, TheMultiplierCountsUpStepByStepAndEndsWithTheFreeSpins) {
  Ref<MultipleHUD> hud = machine->multipleHUD;
  player.Begin("free");
  ASSERT_TRUE(player.PlayUntil([&] { return hud->multipleText->text == "X2"; }));
  double start = Clock::Game();
  ASSERT_TRUE(player.PlayUntil([&] { return hud->multipleText->text == "X3"; }));
  // X2 is only a step on the way to X3: both fall in the same MultipleState, which is why that
  // state is counted once below.
  EXPECT_NEAR(Clock::Game() - start, 0.3, 0.05);
  EXPECT_EQ(player.states.back(), "MultipleState");
  EXPECT_TRUE(player.app.Shows("*8*"));

  ASSERT_TRUE(player.Finish());
  EXPECT_EQ(std::ranges::count(player.states, "MultipleState"), 1);
  EXPECT_FALSE(hud->IsOn());
}

TEST_F(Machine1008Test, FreeSpinsThatWinNothingOpenNoPopup) {
  int popups = 0;
  // The handler refers to a local counter, so it is added under a listener that goes away with the
  // test.
  Object listener;
  PopupSystem::Instance().onPopupOpen.Add(&listener, [&](Ref<PopupBehaviour>) { ++popups; });
  ASSERT_TRUE(player.Play("empty"));
  EXPECT_TRUE(player.HasEntered("FreespinEndState"));
  EXPECT_EQ(popups, 0);
}

TEST(Machine1008, TheMultiplierStaysInAnAnswerWithoutItAndWhenFreeSpinsBeginAnew) {
  SlotRig<SlotMachine1008> rig(1008);
  rig.enter.insert(1, R"("bet":100,"free_remained":3,"free_total":4,"extras":[3],)");
  // The first answer has no extras and the second repeats the 3, so there is nothing to count up.
  rig.answers = {R"({"free_remained":2,"free_total":4,"syms":[1,2,3, 2,3,1, 3,1,2]})",
                 R"({"free_start":true,"free_remained":4,"free_total":4,"extras":[3],
                     "syms":[1,2,3, 8,8,8, 3,1,2]})"};
  rig.Enter();
  rig.RunUntil("FreespinStartState");
  rig.RunUntil("ResultEndState");
  EXPECT_EQ(rig->multipleHUD->multipleText->text, "X3");
  EXPECT_EQ(std::ranges::count(rig.states, "MultipleState"), 0);
}

}  // namespace
}  // namespace slots::s1008
