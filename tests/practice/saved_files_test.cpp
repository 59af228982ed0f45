/*
 * Checks what the practice side keeps in its data folder from one run to the next. An inner block
 * is one run: its app is destroyed at the closing brace, and the next app on the same folder has
 * to find the state again. The Keep functions are called after the app exists and before players
 * are looked up, as they bring back what was saved. Some tests write the files by hand, damaged or
 * in an older form; others copy the folder in the middle of a run, or put an obstacle in the way
 * of saving.
 */
#include "app/data/game_code.h"
#include "engine/io/files.h"
#include "features/support/feature_app.h"
#include "net/network_helper.h"
#include "practice/content_server.h"
#include "practice/ledger.h"
#include "practice/legacy/legacy_dealer.h"
#include "practice/missions/activity.h"
#include "practice/platform/phone.h"
#include "practice/platform_service.h"
#include "practice/profile/profiles.h"
#include "practice/security/safeguards.h"
#include "practice/shop/shop.h"
#include "practice/slots/slot_dealer.h"
#include "practice/social/community.h"
#include "practice/tables/blackjack/blackjack_table.h"
#include "protocol/Kavrin/Lobby/GiftBagRewardAll_Req.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Req.h"
#include "tables/table_app.h"
#include "terminal/terminal.h"

namespace client::practice {
namespace {

TEST(PracticeFiles, ThoseThatAreDamagedBeginAnew) {
  const std::string folder = testing::TempDir() + "damaged";
  const std::set<std::string> names{"clock",    "ledger",    "open_rounds", "orders",
                                    "platform", "purchases", "profiles",    "store"};
  // The text breaks off in the middle of a value, so no reader can take it for a complete file.
  for (const std::string& name : names)
    files::Write(folder + "/practice/" + name + ".json", R"([{"pid":)");
  std::set<std::string> reported;
  {
    TestApp app({.dataFolder = folder});
    // Listens before the services below are first used, because they report a damaged file when
    // they load it.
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
  // The damaged text is set aside under a new name and not overwritten, so it could still be
  // repaired by hand.
  for (const std::string& name : names)
    if (name != "store")  // which is the phone's
      EXPECT_EQ(files::Read(folder + "/practice/" + name + ".json.damaged-1"), R"([{"pid":)");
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
    // The file has neither a grade nor a limit, so these two must come from the defaults of a new
    // player and not be zero.
    EXPECT_EQ(player.account.vipGrade, 1);
    EXPECT_EQ(player.account.members_limitMoney, Shop::kMoneyLimit);
    EXPECT_FALSE(Community::Current().Of(player).gifts.empty());
    // Of the two saved passes the first is premium and the second is empty; false selects the
    // first.
    EXPECT_TRUE(MissionsOf(player, false).pass.isPremium);
  }
  files::Delete(folder);
}

TEST(PracticeFiles, AnEveningContinuesTheOneBefore) {
  const std::string folder = testing::TempDir() + "evenings";
  // How far the practice clock runs ahead of the real one. The checks allow 5 seconds for the time
  // that the test itself takes.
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
    // The shift has to be saved with the rest: the next run starts 86,400 seconds ahead, not at
    // the real time.
    Clock::ShiftWall(24 * 3600);
  }
  {
    TestApp app({.dataFolder = folder});
    KeepTimeBetweenRuns();
    KeepBalancesBetweenRuns();
    EXPECT_NEAR(secondsAhead(), 24 * 3600, 5);
    Player& player = Operator::Current().Player("somebody");
    // Asserted before begin() is read below, which an empty record would not allow.
    ASSERT_EQ(RecordOf<Careers>(player).size(), 1u);
    EXPECT_EQ(RecordOf<Careers>(player).begin()->second.total.highestPrize, 700);
    EXPECT_EQ(RecordOf<LuckyRecord>(player).diceCollected, 3);
    EXPECT_EQ(RecordOf<LuckyRecord>(player).bets, 700);
    EXPECT_EQ(SafeguardsOf(player).dailyLossLimit, 5);
  }
  files::Delete(folder);
}

// As a power cut leaves the data folder at this moment.
std::string CopyOf(const std::string& folder, int number) {
  std::string copy = folder + std::to_string(number);
  // A copy left by an earlier, broken-off test would make the recursive copy fail, as it does not
  // overwrite files.
  files::Delete(copy);
  std::filesystem::copy(folder, copy, std::filesystem::copy_options::recursive);
  return copy;
}

TEST(PracticeFiles, FastTimeIsSavedWhereItStops) {
  const std::string folder = testing::TempDir() + "stopped";
  std::string copy;
  {
    TestApp app({.dataFolder = folder});
    KeepTimeBetweenRuns();
    KeepBalancesBetweenRuns();
    PlatformService::Current().accounts.push_back({.pid = "somebody"});
    Operator::Current().Player("somebody").account.coin = 7;
    Clock::ShiftWall(24 * 3600);
    app.Run(200);
    // While time runs fast, nothing is written, so up to here the coins and the shifted clock
    // exist only in memory.
    ASSERT_FALSE(files::Exists(folder + "/practice/ledger.json")) << "minutes pass too fast";
    RunState<FastTime>().OnStop.Raise();
    // Copied while the app still lives, so that only the stop of fast time, and not the end of the
    // run, can have saved the files.
    copy = CopyOf(folder, 1);
  }
  {
    TestApp app({.dataFolder = copy});
    KeepTimeBetweenRuns();
    KeepBalancesBetweenRuns();
    EXPECT_EQ(Operator::Current().Player("somebody").account.coin, 7);
    // Only a lower bound, since the 200 that the app ran may have moved the clock further.
    EXPECT_GE(WallSeconds(), std::time(nullptr) + 24 * 3600 - 5);
  }
  for (const std::string& used : {folder, copy}) files::Delete(used);
}

TEST(PracticeFiles, AnOrderArrivesOnceWhereverThePowerGoes) {
  const std::string folder = testing::TempDir() + "power";
  std::vector<std::string> copies;
  {
    FeatureApp run(folder, KeepBalancesBetweenRuns);
    run.Press("Shop", "Crystals", "11,000", "Buy");
    run.app.Press("Pay");
    // Takes the copies right after the payment and then 0.1, 0.2 and 2.2 later, to catch the order
    // before, during and after its delivery.
    for (int number : {1, 2, 3, 4}) {
      copies.push_back(CopyOf(folder, number));
      run.app.Run(number < 3 ? 0.1 : 2);
    }
    EXPECT_EQ(run.Me().Crystal(), 220);
  }
  // The folder itself is the case of a run that ended in the ordinary way, so it is added only
  // after that run is over.
  copies.push_back(folder);
  for (const std::string& each : copies) {
    // The first start has to deliver an order that was still open; the second shows that it is not
    // delivered again.
    for (int start : {1, 2}) {
      FeatureApp run(each, KeepBalancesBetweenRuns);
      EXPECT_EQ(run.Me().Crystal(), 220) << each << ", start " << start;
    }
    files::Delete(each);
  }
}

TEST(PracticeFiles, AGiftThatComesDuringAHandOutlastsIt) {
  const std::string folder = testing::TempDir() + "hand";
  std::string pid;
  int64_t before = 0;
  {
    TableApp run({.dataFolder = folder});
    KeepBalancesBetweenRuns();
    pid = run.Me().account.pid;
    before = run.Me().account.coin;
    ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_POKER}));
    // Waits until chips have gone into the hand, as otherwise there would be no stake to give
    // back.
    ASSERT_TRUE(run.app.Until([&] { return run.Me().account.coin < before; }, 30));
    SocialLife& life = Community::Current().Of(run.Me());
    // Other gifts would be collected by the same request and spoil the sum that is expected below.
    life.gifts.clear();
    life.AddGift(Kavrin::GIFTTYPE::GIFTTYPE_GM, Kavrin::REWARDTYPE::REWARDTYPE_COIN, 700);
    Forget(NetworkHelper::SendToLobbyServer(Kavrin::Lobby::GiftBagRewardAll_Req()));
    run.app.Run(0.5);
    EXPECT_TRUE(life.gifts.empty());
  }
  {
    TestApp app({.dataFolder = folder});
    KeepBalancesBetweenRuns();
    // The hand was cut short, so its stake returns, but by adding it back: resetting the balance
    // to the value from before the hand would lose the 700.
    EXPECT_EQ(Operator::Current().Player(pid).account.coin, before + 700);
  }
  files::Delete(folder);
}

TEST(PracticeFiles, AStakeComesBackAlsoToWhoSatDownDuringTheBets) {
  const std::string folder = testing::TempDir() + "stake";
  std::string pid;
  int64_t before = 0;
  {
    TableApp run({.dataFolder = folder});
    KeepBalancesBetweenRuns();
    pid = run.Me().account.pid;
    before = run.Me().account.coin;
    const int64_t room =
        run.house.Open({.gameCode = GAME_CODE_BLACKJACK, .channel = 3, .players = 2}).rid;
    // Enters as an observer, so that when the bets open he has no seat and nothing at stake yet.
    ASSERT_TRUE(
        run.Enter({GAME_CODE_BLACKJACK, TableApp::Way::ROOM_REQUEST_TYPE_ENTER_OBSERVER, room}));
    run.app.SetLocale("en");
    ASSERT_TRUE(run.PlaysHands(1));
    using enum Kavrin::BlackJack::TBLACKJACKT_GAME_STATE;
    // The seat must be taken while bets are open, which is later than the moment at which the
    // seated players joined the round.
    ASSERT_TRUE(run.app.Until(
        [&] { return run.Table<BlackjackTable>()->state == TBLACKJACKT_GAME_STATE_BETTIME; }, 60));
    run.app.Press("Take seat 5");
    run.app.Run(0.3);
    run.app.Press("Bet");
    run.app.Run(0.5);
    // The run ends here with the bet on the table and the round undecided.
    EXPECT_LT(run.Me().account.coin, before);
  }
  {
    TestApp app({.dataFolder = folder});
    KeepBalancesBetweenRuns();
    EXPECT_EQ(Operator::Current().Player(pid).account.coin, before);
  }
  files::Delete(folder);
}

TEST(PracticeFiles, FreeSpinsThatTheEndCutsShortCostNothing) {
  const std::string folder = testing::TempDir() + "free_spins";
  // In thousands of chips; the free spins have cost 80, and the chip bank gets a thousandth.
  for (auto [won, left, inBank] : {std::tuple(0, 0, 0), {30, 0, 30}, {100, 20, 80}}) {
    SCOPED_TRACE(won);
    // Read anew in each pass, because the folder is shared and the balance carries over from the
    // pass before.
    int64_t before = 0, bankBefore = 0;
    {
      TestApp app({.dataFolder = folder});
      KeepBalancesBetweenRuns();
      PlatformService::Current().accounts.push_back({.pid = "somebody"});
      Player& player = Operator::Current().Player("somebody");
      before = player.account.coin;
      bankBefore = player.account.goldBank;
      // Format turns doubled braces into single ones and puts the win in place of {0}. The balance
      // counts in chips and the bet in thousandths: 1,000,000 is 1000 chips, so 80x costs 80,000.
      SlotDealer::Current().AddMachine("test", Format(R"({{"id": 9, "name": "Test",
          "bets": [1000000], "buy": {{"list": [{{"feature": "free", "coin": "80x"}}]}}, "rounds": {{
          "free": [{{"syms": ".*15", "free": 5, "pays": [{{"pay": "{0}x"}}]}}]}} }})",
                                                      won));
      Kavrin::Lobby::Slot_S2_Req request;
      request.slotid = 9;
      request.req = "spin";
      request.buyFeatureValue = "free";
      Kavrin::Lobby::Slot_S2_Ans answer;
      SlotDealer::Current().Answer(player, request, answer);
      ASSERT_EQ(player.account.coin, before + (won - 80) * 1000);
    }
    {
      TestApp app({.dataFolder = folder});
      KeepBalancesBetweenRuns();
      const auto& account = Operator::Current().Player("somebody").account;
      // What the win does not cover is given back. A win of 30 returns 50 of the 80, which leaves
      // the player where he began, and the bank counts only the 30 that stayed spent; a win of 100
      // returns nothing, leaves 20, and the bank counts the full 80.
      EXPECT_EQ(account.coin, before + left * 1000);
      EXPECT_EQ(account.goldBank, bankBefore + inBank);
    }
  }
  files::Delete(folder);
}

TEST(PracticeFiles, AFullDiskKeepsNobodyOut) {
  const std::string folder = testing::TempDir() + "full", obstacle = folder + "/practice";
  std::string pid;
  int warnings = 0;
  {
    FeatureApp run(folder, [&] {
      KeepBalancesBetweenRuns();
      Platform::Current().OnMissingPage.Add([&](const std::string& text) {
        warnings += text.starts_with("Nothing can be saved in " + folder);
      });
      // An empty file takes the place of the folder, so that writing below it fails as on a full
      // disk.
      files::Delete(obstacle);
      files::Write(obstacle, "");  // no file can be written below it
    });
    pid = run.Me().PID();
    run.Press("Shop", "Crystals", "11,000", "Buy", "Pay");
    EXPECT_EQ(run.Me().Crystal(), 220) << "paid, and nothing came";
    EXPECT_EQ(warnings, 1);
    run.Press("OK", "11,000", "Buy", "Pay");
    EXPECT_EQ(warnings, 2) << "he goes on buying";
    EXPECT_TRUE(run.app.TookError("practice files"));
    EXPECT_TRUE(run.app.TookError("the store's file"));
    // Removed before the run ends, so that the closing app can still write what it holds in
    // memory.
    files::Delete(obstacle);
  }
  // A missing file reads as empty text, which fails the search below without breaking off the
  // test.
  const std::string accounts = files::Read(obstacle + "/platform.json").value_or("");
  EXPECT_NE(accounts.find(pid), accounts.npos) << "the next run would not know him";
  // The first purchase gave 220 crystals and the second 120. Both must be there, though neither
  // could be saved when it was paid.
  EXPECT_EQ(FeatureApp(folder, KeepBalancesBetweenRuns).Me().Crystal(), 340);
  files::Delete(folder);
}

TEST(PracticeFiles, MissionsOfALaterDayGiveWayToTodays) {
  const std::string folder = testing::TempDir() + "later";
  // The end time lies centuries ahead, so a check for expired missions alone would keep this day's
  // missions practically for ever.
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
