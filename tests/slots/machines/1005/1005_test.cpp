/*
 * Checks the pot of machine 1005, which sevens fill and a wheel spends, and the wheel grades that
 * it can pay for. The rig tests set the pot through the first of the extras; the last test plays
 * prepared rounds and lets the time for the choice run out.
 */
#include "slots/machines/1005/slot_machine_1005.h"

#include "engine/ui/text.h"
#include "slots/machines/1005/pot_display.h"
#include "slots/machines/1005/wheel_feature.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1005 {
namespace {

// The player would always end on a grade that the pot can't afford.
MACHINE_CASE(1005, .asksInAuto = {{"ChoiceStartState", "he chooses a wheel"}},
             .avoid = {"Silver", "Gold"})

TEST(Machine1005, ANegativePotStillPaysForTheFreeWheel) {
  SlotRig<SlotMachine1005> rig(1005);
  // Goes in right behind the opening brace of the entry answer, hence the trailing comma.
  rig.enter.insert(1, R"("extras":[-5],)");
  rig.Enter();
  EXPECT_GE(rig->myPoints, rig->GetCurrentWheelPoint(WheelGrade::Bronze));
}

TEST(Machine1005, SevensCarryTheNewValueToThePot) {
  SlotRig<SlotMachine1005> rig(1005);
  rig.Enter();
  auto spin = [&](int symbol, int pot) {
    rig.Spin(Format(R"({"extras":[{0}],"syms":[{1},1,1,1,1, 2,2,2,2,2, 3,3,3,3,3]})", pot, symbol));
    // Counted before the clock runs on, while the icons are still on their way: symbol 11 sends
    // one and symbol 12 three.
    size_t icons = rig->pointIconRoot->ChildCount();
    rig.app.Run(4);
    return icons;
  };
  EXPECT_EQ(spin(11, 99), 1u);
  EXPECT_TRUE(rig.app.Shows("Wheel grade: Bronze"));
  // At 99 the pot was one short of Silver; 100 reaches it.
  EXPECT_EQ(spin(12, 100), 3u);
  EXPECT_TRUE(rig.app.Shows("Wheel grade: Silver"));
  EXPECT_EQ(rig->gameHud->normalUpgradePotText->text, "200");
  EXPECT_EQ(spin(1, 200), 0u);  // without a seven the pot stays as it is shown
  EXPECT_EQ(rig->myPoints, 100);
  spin(11, 200);
  EXPECT_TRUE(rig.app.Shows("Highest grade"));
  EXPECT_EQ(rig->pointIconRoot->ChildCount(), 0u);

  rig.Spin(R"({"syms":[11,1,1,1,1, 2,2,2,2,2, 3,3,3,3,3]})");  // says nothing of the pot
  rig.app.Run(4);
  EXPECT_EQ(rig->myPoints, 200);

  rig->SetBet(Answer<BetData>(R"({"bet":500})"));
  rig.app.Run(1.2);
  EXPECT_TRUE(rig.app.Shows("Wheel grade: Bronze"));
}

TEST(Machine1005, OnlyAGradeThatThePotAffordsSpins) {
  MachinePlayer player({.id = 1005});
  // The sevens are played first to fill the pot up to Silver.
  ASSERT_TRUE(player.Enter() && player.Play("sevens"));
  auto machine = player.Machine<SlotMachine1005>();
  std::vector<int> choices;
  machine->OnChoice.Add([&](int index) { choices.push_back(index); });
  player.Begin("wheel");
  ASSERT_TRUE(player.app.Until([&] { return machine->wheelFeature->countDownRoot->IsActive(); }));
  EXPECT_EQ(machine->wheelFeature->gradeText->text, "Silver");
  player.app.Run(1);

  player.app.Press("Gold");
  player.app.Press("Turn the wheel");
  EXPECT_TRUE(player.app.Shows("The pot is too small"));
  // The refused grade sends no choice, and 29 seconds into the countdown nothing has been sent
  // yet.
  player.app.Run(28);
  EXPECT_TRUE(choices.empty());
  ASSERT_TRUE(player.app.Sees("The wheel has stopped"));
  EXPECT_EQ(choices, std::vector{1});  // the best that the pot affords
  ASSERT_TRUE(player.Finish());
  EXPECT_EQ(machine->myPoints, 0);
}

}  // namespace
}  // namespace slots::s1005
