/*
 * Checks that a jackpot on machine 1003 counts up for a time that depends on its grade and then
 * opens its popup, without passing through HitJackpotState.
 */
#include "slots/machines/1003/slot_machine_1003.h"

#include "engine/animation/skeleton.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1003 {
namespace {

MACHINE_CASE(1003)

TEST(Machine1003, AJackpotCountsUpByItsGradeAndThenOpensItsPopup) {
  struct Case {
    int grade;
    std::string linePay;
    std::optional<double> pressAt;
    double untilPopup;
  };
  // The third case presses spin after 2 seconds, which cuts the count short: the popup follows 0.3
  // seconds later. The line pay ends in a comma because it is spliced in before the jackpot entry.
  const Case cases[] = {
      {0, "", {}, 20.6}, {4, R"({"line":1,"pos":992,"pay":200},)", {}, 8.6}, {1, "", 2, 2.3}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.grade);
    SlotRig<SlotMachine1003> rig(1003);
    rig.Enter();
    rig.Spin(Format(R"({"pays":[{0}{"pos":31,"pay":5000,"jp":{1}}]})", each.linePay, each.grade),
             "HitState");
    double start = Clock::Game();
    if (each.pressAt) {
      rig.app.Run(*each.pressAt);
      rig->StartSpin();
    }
    ASSERT_TRUE(rig.app.Until([] { return PopupSystem::Instance().Count() == 1; }));
    EXPECT_NEAR(Clock::Game() - start, each.untilPopup, 0.15);
    EXPECT_EQ(rig->jpSkeletons.at(each.grade)->Current()->animation, "win");
    rig.app.Step(2);
    // Grade 0 takes nine symbols and grade 4 five.
    EXPECT_TRUE(rig.app.Shows(Format("Jackpot of {0} symbols", 9 - each.grade)));
    EXPECT_EQ(rig.app.Shows("Line wins included"), !each.linePay.empty());

    rig.RunUntil("IdleState");
    EXPECT_EQ(std::ranges::count(rig.states, "HitJackpotState"), 0);
    // 1000 - 100 + 5000 = 5900, and the line adds 200.
    EXPECT_EQ(rig.balance, each.linePay.empty() ? 5900 : 6100);
  }
}

}  // namespace
}  // namespace slots::s1003
