/*
 * Plays the scripted free spins of machine 1075 and checks the expanding bonus symbol. Book enters
 * and begins the script, and the tests then stop at the flags isExpanding and isPaying of
 * expandPay, which mark the two phases one after the other. The first test checks what is on the
 * reels, the others how long the phases last with and without taps.
 */
#include "slots/machines/1075/slot_machine_1075.h"

#include "engine/ui/button.h"
#include "slots/framework/machine/spin_panel.h"
#include "slots/machines/1075/expand_pay_1075.h"
#include "slots/machines/1075/popups_1075.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1075 {
namespace {

MACHINE_CASE(1075, .avoid = {"TapReels"})

struct Book : MachinePlayer {
  // A constructor can't use the fatal assertions, so a failed entry is only noted here.
  Book() : MachinePlayer({.id = 1075, .avoid = {"TapReels"}}) {
    EXPECT_TRUE(Enter());
    machine = Machine<SlotMachine1075>();
    Begin("free");
  }
  std::string Grid() {
    return LudraExtensions::ToEachString(VisibleSymbolIds(*machine->reelGroup, true), " ");
  }
  Ref<SlotMachine1075> machine;
};

TEST(Machine1075, ThePopupsReelLandsOnTheBonusSymbolWhichThenExpandsAndPays) {
  Book player;
  auto isTold = [&] { return bool(player.app.Shows("Bonus symbol: 3")); };
  // The wait also ends on the later text, so a bonus symbol told too early is caught by the check
  // that follows.
  ASSERT_TRUE(player.PlayUntil([&] { return isTold() || player.app.Shows("Symbol 3 expands"); }));
  EXPECT_FALSE(isTold());
  EXPECT_EQ(World::Current().FindComponent<FreespinPopup1075>()->reel->GetMainSymbol(0)->id, "3");

  ASSERT_TRUE(player.PlayUntil([&] { return player.machine->expandPay->isPaying; }));
  EXPECT_TRUE(isTold());
  EXPECT_EQ(player.machine->CurrentState, "ResultEndState");  // asked for before the pay
  // The bonus pay doesn't go through the usual state for hits.
  EXPECT_EQ(std::ranges::count(player.states, "HitState"), 0);
  // Read in rows of five, the first, third and fifth columns are filled with 3.
  EXPECT_EQ(player.Grid(), "3 5 3 6 3 3 2 3 4 3 3 6 3 8 3");

  // The scatter under the expanded first reel comes back for its extra spins.
  ASSERT_TRUE(player.PlayUntil([&] { return player.states.back() == "ExtraspinState"; }));
  EXPECT_EQ(player.Grid(), "10 3 1 3 10 3 3 5 3 2 3 3 10 3 7");
  ASSERT_TRUE(player.Finish());
  EXPECT_FALSE(player.app.Shows("Bonus symbol"));
}

TEST(Machine1075, ATapShortensTheFillingAndAnotherThePay) {
  struct Case {
    bool taps;
    double filling, paying;  // six symbols turn; five lines show
  };
  for (Case c : {Case{false, 3.5, 3}, {true, 0.5, 0.5}}) {
    Book player;
    Ref<ExpandPay1075> pay = player.machine->expandPay;
    ASSERT_TRUE(player.PlayUntil([&] { return pay->isExpanding; }));
    // The pointers let the loop watch the live flags. The pay is timed from the end of the
    // filling, so isPaying has to be up within the first 0.1 seconds.
    for (auto [phase, seconds] :
         {std::pair{&pay->isExpanding, c.filling}, {&pay->isPaying, c.paying}}) {
      double start = Clock::Game();
      player.app.Run(0.1);
      if (c.taps) player.machine->spinPanel->button->onClick();
      ASSERT_TRUE(player.app.Until([phase] { return !*phase; }));
      EXPECT_NEAR(Clock::Game() - start, seconds, 0.3);
    }
  }
}

TEST(Machine1075, ATapInTheLastPauseOfAFillingLeavesTheNextOneWhole) {
  Book player;
  Ref<ExpandPay1075> pay = player.machine->expandPay;
  ASSERT_TRUE(player.PlayUntil([&] { return pay->isExpanding; }));
  // A filling takes 3.5 seconds, so at 3.3 only its last pause is left.
  player.app.Run(3.3);
  ASSERT_TRUE(pay->isExpanding);
  player.machine->spinPanel->button->onClick();
  ASSERT_TRUE(player.PlayUntil([&] { return pay->isPaying; }));
  ASSERT_TRUE(player.PlayUntil([&] { return pay->isExpanding; }));
  // A tap kept from the first filling would end this one after about half a second. Two seconds
  // in, it must still be running.
  player.app.Run(2);
  EXPECT_TRUE(pay->isExpanding);
}

}  // namespace
}  // namespace slots::s1075
