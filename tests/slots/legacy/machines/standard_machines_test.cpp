/*
 * Plays the two standard machines, 901 and 902, through a simulated player: betting, auto spin and
 * help. Each test starts on a machine already entered, and outcomes are fixed by asking for rounds
 * by name.
 */
#include "practice/slots/named_rounds.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/support/legacy_player.h"

namespace client::legacy {
namespace {

LEGACY_MACHINE_TESTS(901)
LEGACY_MACHINE_TESTS(902)

class LegacyFlow : public testing::TestWithParam<int> {
 protected:
  // A failed entry is fatal here, so the test body is not run on a machine that never opened.
  void SetUp() override { ASSERT_TRUE(player.Enter()); }
  LegacyPlayer player{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(Standard, LegacyFlow, testing::Values(901, 902));

TEST_P(LegacyFlow, TheChosenBetIsTakenAndALinePaysByIt) {
  player.app.Press(GetParam() == 901 ? "Click_Bet" : "Bet");
  player.app.Step(2);
  player.app.Press("5,000 chips");
  const int64_t before = player.Balance();
  ASSERT_TRUE(player.Play("lose"));
  EXPECT_EQ(before - player.Balance(), 10 * 500'000);
  ASSERT_TRUE(player.Play("win"));
  // Two bets of 10 lines are taken and 20 line bets are paid, so the balance is back where it
  // began.
  EXPECT_EQ(player.Balance() - before, (20 - 2 * 10) * 500'000);  // three of symbol 4 pay 20
}

TEST_P(LegacyFlow, AutoSpinEndsAfterTheChosenCount) {
  ASSERT_TRUE(player.OpenAutoSpinList());
  // One round more than the chosen ten is queued, so a spin too many would lose as well and show
  // in the balance.
  for (int spin = 0; spin < 11; ++spin)
    ASSERT_TRUE(practice::NamedRounds::Current().Request("lose"));
  const int64_t before = player.Balance();
  ASSERT_TRUE(player.TryPress("10"));
  // The machine may still look idle just after the press; this second lets the series begin.
  player.app.Run(1);
  ASSERT_TRUE(player.PlayUntil([&] { return player.IsIdle(); }));
  player.app.Run(5);
  EXPECT_EQ(before - player.Balance(), 10 * Hub().money->BetMoney());
}

TEST_P(LegacyFlow, HelpOpensAndCloses) {
  player.app.Press("Help");
  EXPECT_TRUE(player.app.Sees("lines pay from the left", 2));
  player.app.Back();
  EXPECT_TRUE(player.app.Until([&] { return !player.app.Shows("lines pay from the left"); }, 2));
}

}  // namespace
}  // namespace client::legacy
