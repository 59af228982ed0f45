#include <gmock/gmock.h>

#include "slots/machines/1024/slot_machine_1024.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1024 {
namespace {

MACHINE_CASE(1024)

using testing::ElementsAre;

class Machine1024Test : public testing::Test {
 protected:
  MachinePlayer player{{.id = 1024}};
  Ref<SlotMachine1024> machine;
  int64_t bet = 0;

  void SetUp() override {
    ASSERT_TRUE(player.Enter());
    machine = player.Machine<SlotMachine1024>();
    bet = machine->GetCurrentTotalBet();
  }
};

TEST_F(Machine1024Test, LineWinsArePaidBeforeTheWheelAndTheFeatureAfterIt) {
  std::vector<int64_t> earned;
  Object listener;
  machine->OnEarnCoins.Add(&listener, [&](int64_t coins) { earned.push_back(coins); });
  ASSERT_TRUE(player.Play("nudge"));
  EXPECT_THAT(earned, ElementsAre(bet, 2 * bet));
  EXPECT_THAT(player.states, testing::Contains("WildSplashState"));
}

TEST_F(Machine1024Test, WheelOnTheLastFreeSpinPaysAllOfThem) {
  int64_t last = 0;
  Object listener;
  machine->OnEarnCoins.Add(&listener, [&](int64_t coins) { last = coins; });
  ASSERT_TRUE(player.Play("free"));
  EXPECT_GE(last, (3 + 2 + 20) * bet);
}

TEST_F(Machine1024Test, CoinsAreCollectedByColumnAndThenMultiplied) {
  player.Begin("bingo");
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "BingoStateStart"; }));
  std::vector<int64_t> totals;
  Object listener;
  machine->OnTotalWinCoins.Add(&listener, [&](int64_t coins, float) {
    if (totals.empty() || totals.back() != coins / bet) totals.push_back(coins / bet);
  });
  ASSERT_TRUE(player.Finish());
  EXPECT_THAT(totals, ElementsAre(1, 2, 4, 5, 10, 20));
}

}  // namespace
}  // namespace slots::s1024
