/*
 * Two rounds of machine 1030 are followed through their presentation: the bonus that adds up
 * values for a safe, and the jackpot with its two popups. The bonus test samples the counter while
 * the round runs, then checks the text of the safe after it and after a losing spin.
 */
#include <gmock/gmock.h>

#include "engine/ui/text.h"
#include "slots/framework/framework.h"
#include "slots/machines/1030/bonus_hud_1030.h"
#include "slots/machines/1030/slot_machine_1030.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1030 {
namespace {

MACHINE_CASE(1030)

using Machine1030Test = EnteredMachineTest<SlotMachine1030, 1030>;

// The answer has 500 on cell 0, 20 on cell 12, 10 on cell 2 above it, and 100 on cell 14.
TEST_F(Machine1030Test, CollectsSmallValuesFirstAndEachReelFromTheTop) {
  auto visualAt = [&](int column, int row) {
    return machine->reelGroup->GetReel(column)->GetMainSymbol(row)->GetVisual();
  };
  using enum SymbolVisualType;

  player.Begin("golden");
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Piggy bonus!"); }));
  EXPECT_EQ(visualAt(0, 2).visualType, Etc4);
  EXPECT_EQ(visualAt(2, 2).visualType, Etc3);
  EXPECT_EQ(visualAt(1, 1).visualType, Etc2);

  std::vector<int64_t> totals;  // at which the counter rests
  int64_t last = 0;
  int frames = 0;
  ASSERT_TRUE(player.PlayUntil([&] {
    int64_t shown = GetNumber(machine->bonusHUD->bonusHudText);
    // exchange stores the new number and returns the old one, so a change restarts the count of
    // frames at rest.
    if (shown != std::exchange(last, shown)) frames = 0;
    // Testing for exactly 8 records a resting number once; one that moves on sooner is skipped as
    // part of the count-up.
    if (++frames == 8 && shown > 0) totals.push_back(shown);
    return visualAt(0, 2) == SymbolVisualInfo{Hit, 11};
  }));
  // The values are added as 10, 10 + 20 = 30, 30 + 500 = 530 and 530 + 100 = 630.
  EXPECT_THAT(totals, testing::ElementsAre(10, 30, 530, 630));
  ASSERT_TRUE(player.Finish());
  EXPECT_TRUE(player.app.Shows("Safe: 630"));

  ASSERT_TRUE(player.Play("lose"));
  EXPECT_THAT(player.states, testing::Not(testing::Contains("BonusState")));
  EXPECT_TRUE(player.app.Shows("Safe: closed"));
}

TEST_F(Machine1030Test, ItsOwnJackpotPopupComesBeforeTheCommonOne) {
  player.Begin("jackpot");
  for (auto name : {"JackpotPopup1030", "CommonJackpotPopup"})
    ASSERT_TRUE(player.PlayUntil([&] { return PopupSystem::Instance().IsOpen(name); })) << name;
  EXPECT_TRUE(player.Finish());
}

}  // namespace
}  // namespace slots::s1030
