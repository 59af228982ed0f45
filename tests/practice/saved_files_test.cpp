#include "app/data/game_code.h"
#include "engine/io/files.h"
#include "features/support/feature_app.h"
#include "practice/content_server.h"
#include "practice/ledger.h"
#include "practice/legacy/legacy_dealer.h"
#include "practice/missions/activity.h"
#include "practice/platform/phone.h"
#include "practice/platform_service.h"
#include "practice/profile/profiles.h"
#include "practice/security/safeguards.h"
#include "practice/shop/shop.h"
#include "practice/social/community.h"
#include "test_app.h"

namespace client::practice {
namespace {

TEST(PracticeFiles, ThoseThatAreDamagedBeginAnew) {
  const std::string folder = testing::TempDir() + "damaged";
  const std::set<std::string> names{"clock",    "ledger",    "open_rounds", "orders",
                                    "platform", "purchases", "profiles",    "store"};
  for (const std::string& name : names)
    files::Write(folder + "/practice/" + name + ".json", R"([{"pid":)");
  std::set<std::string> reported;
  {
    TestApp app({.dataFolder = folder});
    app->OnProblem.Add([&](LogLevel, const std::string& line) {
      for (const std::string& name : names)
        if (line.find("/" + name + ".json is damaged") != line.npos) reported.insert(name);
    });
    ContentServer::Current();
    EXPECT_TRUE(PlatformService::Current().accounts.empty());
    KeepTimeBetweenRuns();
    KeepBalancesBetweenRuns();
    Phone::Current();
    Profiles::Current();
    Shop::Current();
    LegacyDealer::Current();
  }
  EXPECT_EQ(reported, names);
  files::Delete(folder);
}

TEST(PracticeFiles, AnOlderLedgerHasOnlyBalancesSafesAndPasses) {
  const std::string folder = testing::TempDir() + "older";
  files::Write(folder + "/practice/ledger.json",
               R"({"somebody": {"balances": {"money": 5}, "safe": {"money": 7},
                                "passes": [{"isPremium": true}, {}]}})");
  {
    TestApp app({.dataFolder = folder});
    KeepBalancesBetweenRuns();
    Player& player = Operator::Current().Player("somebody");
    EXPECT_EQ(player.account.money, 5);
    EXPECT_EQ(player.account.vipGrade, 1);
    EXPECT_EQ(player.account.members_limitMoney, Shop::kMoneyLimit);
    EXPECT_FALSE(Community::Current().Of(player).gifts.empty());
    EXPECT_TRUE(MissionsOf(player, false).pass.isPremium);
  }
  files::Delete(folder);
}

TEST(PracticeFiles, AnEveningContinuesTheOneBefore) {
  const std::string folder = testing::TempDir() + "evenings";
  const auto secondsAhead = [] { return static_cast<double>(WallSeconds() - std::time(nullptr)); };
  {
    TestApp app({.dataFolder = folder});
    KeepTimeBetweenRuns();
    KeepBalancesBetweenRuns();
    EXPECT_NEAR(secondsAhead(), 0, 5);
    PlatformService::Current().accounts.push_back({.pid = "somebody"});
    Player& player = Operator::Current().Player("somebody");
    NoteRound(player, {.gameCode = GAME_CODE_TAISAI, .bet = 700, .gain = 700});
    RecordOf<LuckyRecord>(player).diceCollected = 3;
    SafeguardsOf(player).dailyLossLimit = 5;
    Clock::ShiftWall(24 * 3600);
  }
  {
    TestApp app({.dataFolder = folder});
    KeepTimeBetweenRuns();
    KeepBalancesBetweenRuns();
    EXPECT_NEAR(secondsAhead(), 24 * 3600, 5);
    Player& player = Operator::Current().Player("somebody");
    ASSERT_EQ(RecordOf<Careers>(player).size(), 1u);
    EXPECT_EQ(RecordOf<Careers>(player).begin()->second.total.highestPrize, 700);
    EXPECT_EQ(RecordOf<LuckyRecord>(player).diceCollected, 3);
    EXPECT_EQ(RecordOf<LuckyRecord>(player).bets, 700);
    EXPECT_EQ(SafeguardsOf(player).dailyLossLimit, 5);
  }
  files::Delete(folder);
}

TEST(PracticeFiles, AFullDiskKeepsNobodyOut) {
  const std::string folder = testing::TempDir() + "full", obstacle = folder + "/practice";
  std::string pid;
  {
    FeatureApp run(folder, [&] {
      KeepBalancesBetweenRuns();
      files::Delete(obstacle);
      files::Write(obstacle, "");  // no file can be written below it
    });
    pid = run.Me().PID();
    run.Press("Shop", "Crystals", "11,000", "Buy", "Pay");
    EXPECT_EQ(run.Me().Crystal(), 220) << "paid, and nothing came";
    EXPECT_TRUE(run.app.TookError("practice files"));
    EXPECT_TRUE(run.app.TookError("the store's file"));
    files::Delete(obstacle);
  }
  const std::string accounts = files::Read(obstacle + "/platform.json").value_or("");
  EXPECT_NE(accounts.find(pid), accounts.npos) << "the next run would not know him";
  files::Delete(folder);
}

TEST(PracticeFiles, MissionsOfALaterDayGiveWayToTodays) {
  const std::string folder = testing::TempDir() + "later";
  files::Write(folder + "/practice/ledger.json",
               R"({"somebody": {"missions": [{"day": {"missionEndTime": 9000000000}}]}})");
  {
    TestApp app({.dataFolder = folder});
    KeepBalancesBetweenRuns();
    Player& player = Operator::Current().Player("somebody");
    GrantMissionChange(player, false);
    EXPECT_EQ(MissionsOf(player, false).day.missionEndTime, DayStart(1));
  }
  files::Delete(folder);
}

}  // namespace
}  // namespace client::practice
