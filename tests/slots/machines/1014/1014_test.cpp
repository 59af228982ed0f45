/*
 * Follows the bonus counter and the walking wilds of machine 1014. One test plays named spins as a
 * player and traces the bonus from the machine's label into the free spin popup. The other hands a
 * rig its answers before the first spin, since the free spins take them in order, and compares the
 * wild cells after each with a table.
 */
#include "slots/machines/1014/slot_machine_1014.h"

#include "engine/ui/text.h"
#include "slots/machines/1014/freespin_popup_1014.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1014 {
namespace {

MACHINE_CASE(1014)

TEST(Machine1014, ADishAddsASpinToTheNextFreeGame) {
  MachinePlayer player({.id = 1014});
  ASSERT_TRUE(player.Enter() && player.Play("ingredients"));
  EXPECT_TRUE(player.app.Shows("Ingredients: 2 of 4"));
  ASSERT_TRUE(player.Play("dish"));
  EXPECT_EQ(std::ranges::count(player.states, "IncreaseBonusState"), 1);
  EXPECT_TRUE(player.app.Shows("Ingredients: 0 of 4"));
  EXPECT_EQ(player.Machine<SlotMachine1014>()->bonusText->text, "+1");

  player.Begin("free");
  ASSERT_TRUE(player.app.Sees("The chef's bonus"));
  auto popup = PopupSystem::Instance().object->GetComponentInChildren<FreespinPopup1014>();
  auto counts = [&] { return popup->freeSpinCountText->text + " and " + popup->bonusText->text; };
  player.app.Run(0.2);
  EXPECT_EQ(counts(), "5 and 1");
  // The popup starts with the plain number beside the bonus and then moves the bonus over: 5 and 1
  // become 6 and 0.
  player.app.Run(3.5);
  EXPECT_EQ(counts(), "6 and 0");
}

TEST(Machine1014, OneWildEntersInTheSpinAfterARiseAndAllWalk) {
  const std::pair<std::string_view, std::string_view> spins[] = {
      // the extras from the count of wilds on; the cells that show one
      {"2", ""},         {"2,7,3", "7 "},       {"3,0,3,4", "0 "},
      {"3,1,1,4", "1 "}, {"3,2,14,4", "2 14 "}, {"3", "2 14 "}};
  SlotRig<SlotMachine1014> rig(1014);
  rig.Enter();
  rig.answers = {R"({"free_start":true,"free_total":7,"free_remained":7,"extras":[0,0,0,0,0]})"};
  // The decrement comes before the use, so the six rows get 6 down to 1 remaining spins; the
  // answer added after the loop ends the series with 0.
  for (int left = 7; auto [extras, cells] : spins)
    rig.answers.push_back(
        Format(R"({"free_total":7,"free_remained":{0},"extras":[0,0,0,0,0,{1}]})", --left, extras));
  rig.answers.push_back(R"({"free_total":7,"free_remained":0,"extras":[0,0,0,0,0,3,5,6]})");
  auto wilds = [&] {
    std::string cells;
    for (int cell = 0; cell < 15; ++cell)
      if (SymbolAtCell(*rig->reelGroup, cell, true)->isWild) cells += Format("{0} ", cell);
    return cells;
  };

  rig->StartSpin();
  // This first arrival belongs to the spin that won the free spins, so the first one in the loop
  // matches the first row.
  rig.RunUntil("ResultEndState");
  for (auto [extras, cells] : spins) {
    rig.RunUntil("ResultEndState");
    EXPECT_EQ(wilds(), cells) << extras;
  }
  rig.RunUntil("ResultEndState");
  EXPECT_EQ(wilds(), "");
}

}  // namespace
}  // namespace slots::s1014
