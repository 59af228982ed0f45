/*
 * Plays prepared rounds of machine 1002 to pin down two timings: a dragon that burps during a big
 * win and falls silent after it, and a choice popup whose time runs out early.
 */
#include "slots/machines/1002/slot_machine_1002.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/button.h"
#include "slots/machines/1002/choice_popup_1002.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1002 {
namespace {

MACHINE_CASE(1002)

using Machine1002Test = EnteredMachineTest<SlotMachine1002, 1002>;

TEST_F(Machine1002Test, TheDragonBurpsUntilTheBigWinIsOver) {
  auto dragon = machine->object->GetComponentInChildren<DragonBurpInCoinShower>(true);
  int burps = 0;
  dragon->onBurp.Add([&] { ++burps; });
  EXPECT_FALSE(dragon->object->IsActive());

  player.Begin("big");
  ASSERT_TRUE(player.PlayUntil([&] { return burps == 1; }));
  EXPECT_TRUE(dragon->object->IsActive());
  ASSERT_TRUE(player.Finish());
  player.app.Run(3);
  EXPECT_FALSE(dragon->object->IsActive());
  // A hidden dragon could still burp, so the count is watched for six more seconds.
  int all = burps;
  player.app.Run(6);
  EXPECT_EQ(burps, all);
}

TEST_F(Machine1002Test, ATimeOutBeforeTheScrollsAreInIsTakenAfterThem) {
  auto popup = PopupSystem::Instance().GetCachedPopup("ChoicePopup")->GetComponent<ChoicePopup>();
  popup->selectedIndex = 1;
  player.Begin("choice");
  ASSERT_TRUE(player.app.Until([&] { return popup->object->IsActive(); }));
  player.app.Run(1);
  EXPECT_FALSE(popup->choices[0]->interactable);
  // The scrolls can't be pressed yet, so the time-out is held back; a second later index 1 has
  // been taken, the scroll of 8 free spins.
  popup->OnTimesUp();

  player.app.Run(1);
  auto scrolls = popup->GetComponent<SpineAnimSetter1002>();
  EXPECT_EQ(scrolls->scroll_10->Current()->animation, "10_idle");
  EXPECT_EQ(scrolls->scroll_8->Current()->animation, "08_over");
  EXPECT_TRUE(player.app.Until([&] { return machine->GetTotalFreeSpins() == 8; }, 3));
}

}  // namespace
}  // namespace slots::s1002
