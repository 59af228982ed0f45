/*
 * Runs a dealer through three lives of the program that share one data folder. The first spins
 * until a round wins and leaves it open with a noted step. The second finds the round with its
 * record and step, ends it and is paid. The third ends it again and gets nothing. Signing in has
 * to ask for balances to be kept before it fetches the player.
 */
#include "practice/ledger.h"
#include "practice/legacy/legacy_dealer.h"
#include "practice/operator.h"
#include "practice/platform_service.h"
#include "test_app.h"

namespace client::practice {
namespace {

TEST(LegacyDealerTest, AnOpenRoundOutlastsTheProgramAndIsPaidOnce) {
  const AppOptions options{.dataFolder = testing::TempDir() + "open_rounds"};
  std::string record;
  int64_t won = 0;
  auto signIn = []() -> Player& {
    KeepBalancesBetweenRuns();
    PlatformService::Current().accounts = {{.pid = "me"}};
    return Operator::Current().Player("me");
  };
  {
    TestApp app(options);
    Player& player = signIn();
    LegacyDealer& dealer = LegacyDealer::Current();
    const LegacyMachine& machine = *dealer.Find(901);
    for (int spins = 0; won == 0 && spins < 1000; ++spins) {
      record = *dealer.Start(player, machine, machine.bets.front());
      won = dealer.Round(player, 901)->progress.won;
    }
    ASSERT_GT(won, 0);
    EXPECT_GT(player.account.goldBank, 0) << "a share of each bet is saved";
    dealer.NoteStep(player, 901, "AQID");
  }
  for (int64_t due : {won, int64_t{0}}) {
    TestApp app(options);
    Player& player = signIn();
    // Puts whole coins and thousandths into one number, so 3 coins and 250 make 3250 and
    // differences are exact.
    auto bits = [&] { return player.account.coin * 1000 + player.account.coinFloat; };
    const int64_t before = bits();
    if (due > 0) {
      const LegacyDealer::OpenRound* round = LegacyDealer::Current().Round(player, 901);
      ASSERT_TRUE(round);
      EXPECT_EQ(round->mainRecord, record);
      EXPECT_EQ(round->step, "AQID");
    }
    LegacyDealer::Current().End(player, 901);
    EXPECT_EQ(bits() - before, due);
  }
}

}  // namespace
}  // namespace client::practice
