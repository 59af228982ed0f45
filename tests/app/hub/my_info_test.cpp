/*
 * Checks the client's record of the player: balances and the news of their changes, items with a
 * period of use, loss limits, notices about insured or overflowing money, and what a reset keeps.
 * The tests call MyInfo directly and read its getters, the lists in Managers::Data() or what a
 * listener has heard. Some results depend on where the player is, so those tests push places onto
 * the locator first.
 */
#include "app/hub/my_info.h"

#include "app/base/command.h"
#include "app/base/event.h"
#include "app/data/small_datas.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/navigation/locator.h"
#include "app/texts/time.h"
#include "features/security/over_money_data.h"
#include "features/security/over_money_get_datas.h"
#include "lobby/flows/law_limit_money_datas.h"
#include "lobby/scene/lobby_commands.h"
#include "practice/content_server.h"
#include "practice/missions/activity.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/Lobby/OverMoney_Ntf.h"
#include "protocol/Kavrin/REWARDTYPE.h"
#include "slots/host/slot_game_process.h"
#include "startup/developer/develop_helper.h"
#include "test_app.h"

namespace client {
namespace {

// Writes both kinds of news into one list, a balance as "before>after" and a channel refresh with
// its game code.
class Watcher : public Component {
  COMPONENT(Watcher, Component)
 public:
  std::vector<std::string> seen;
  // Fits REFRESH_COIN, whose parameter is a RefreshCoinEventParam; the cast would not suit an
  // event that carries another type.
  void OnRefresh(const EventParam* param) {
    const auto& coin = param->As<RefreshCoinEventParam>();
    seen.push_back(std::to_string(coin.preValue) + ">" + std::to_string(coin.curValue));
  }
  void OnChannel(const LobbySceneCommand_RefreshChannelView& command) {
    seen.push_back("channels of " + std::to_string(command.GameCode));
  }
};
FIELDS(Watcher)

class MyInfoTest : public testing::Test {
 protected:
  TestApp app;
  MyInfo& me = MyInfo::Instance();

  void GoTo(std::shared_ptr<ILocation> place) { Managers::Locator().Push(std::move(place)); }
  void GoToLobby() { GoTo(std::make_shared<Location_Lobby_FyxCoin>()); }
};

TEST_F(MyInfoTest, ABalanceTellsItsChange) {
  Ref<Watcher> watcher = SceneObject::Create("watcher")->AddComponent<Watcher>();
  Managers::Event().AddEventListener(EventName::REFRESH_COIN, watcher.Get(), &Watcher::OnRefresh);
  Managers::Command().AddCommandListener(watcher.Get(), &Watcher::OnChannel);
  me.SetCoin(5);
  me.SetCoin(7);
  app.Step(2);
  me.SetCoin(7);
  app.Step(2);
  // Two changes before a step arrive as one event that tells the last of them, 5>7 and not 0>7.
  // Setting 7 again changes nothing and is not told.
  EXPECT_EQ(watcher->seen, (std::vector<std::string>{"5>7"}));

  GoToLobby();
  GoTo(std::make_shared<Location_Lobby_Channel_Holdem>());
  // In a channel lobby a new balance also refreshes the channels. The command comes within the
  // call, as no step follows before the check.
  me.SetCoin(9);
  EXPECT_EQ(watcher->seen.back(), "channels of 1004");
  me.userInfo_client.goldBank = 1;
  EXPECT_EQ(me.TotalCoin(), 10);
}

TEST_F(MyInfoTest, ItemsThatHaveNotRunOut) {
  practice::ContentServer::Current().BringBundles();  // the effects of items
  Utils::Time::SetServerTime(Utils::Time::GetTodaySecTime());
  // Takes start and end as seconds from one shared moment, so the items keep their distances
  // however long the test runs.
  auto periodic = [now = Utils::Time::GetNowTimeFromServer()](int64_t no, int start, int end) {
    Kavrin::UserPeriodicItem item;
    item.no = no;
    item.itemID = 5;
    item.startUsedDate = practice::DateText(now + start);
    item.endUsedDate = practice::DateText(now + end);
    return item;
  };
  Kavrin::UserItem plain;
  plain.itemID = 5;
  me.AddItem(plain);
  me.AddItem(std::vector{periodic(1, -60, 60), periodic(2, 60, 120), periodic(3, -60, -30)});
  // The plain item counts, and so does the first periodic one, which runs from 60 seconds ago to
  // 60 seconds ahead. The second hasn't begun and the third ended 30 seconds ago.
  EXPECT_EQ(me.GetItemCount(5), 2);
  me.PeriodicItemBag[1].endUsedDate = "";
  EXPECT_EQ(me.GetItemCount(5), 3);
  // A start that can't be read adds nothing: this item's end has passed and the count stays at 3.
  me.PeriodicItemBag[2].startUsedDate = "unreadable";
  EXPECT_EQ(me.GetItemCount(5), 3);
  me.RemoveItem(me.PeriodicItemBag[0]);
  EXPECT_EQ(me.GetItemCount(5), 2);
  EXPECT_FALSE(me.HasItem(6));
}

TEST_F(MyInfoTest, TheGameWhoseLossLimitBlocksAll) {
  auto& limits = Managers::Data().LawLimitMoney().lawLimitMoneyList;
  using enum Kavrin::LawLimitBlockType;
  auto with = [](int game, int64_t loss, Kavrin::LawLimitBlockType block = BLOCK_ALL) {
    Kavrin::LawLimitMoneyInfo info;
    info.gameCode = game;
    info.dailyLossMoney = loss;
    info.blockType = block;
    return info;
  };
  EXPECT_EQ(me.LimitBlockGame(), -1);
  // Game 1 has the greatest loss, 900, but its block covers just that game, so it is passed over.
  // Of the two that block everything, 500 goes before 300.
  limits = {with(1, 900, BLOCK_GAME), with(2, 500), with(3, 300)};
  EXPECT_EQ(me.LimitBlockGame(), 2);
  // Games 3 and 4 have lost the same, and the earlier entry wins.
  limits = {with(2, 0), with(3, 300), with(4, 300)};
  EXPECT_EQ(me.LimitBlockGame(), 3);
  // Game 3's block ended a second ago while game 4's runs for another minute, which turns the tie
  // around.
  limits[1].dailyLossBlockTime = Utils::Time::GetNowTimeFromServer() - 1;
  limits[2].dailyLossBlockTime = Utils::Time::GetNowTimeFromServer() + 60;
  EXPECT_EQ(me.LimitBlockGame(), 4) << "the block of the other has ended";
  limits.clear();
  EXPECT_FALSE(me.ActivateLossLimitMoneyPopup(1, 0, 0));
}

TEST_F(MyInfoTest, InsuranceCountsOutsideOfMachines) {
  Kavrin::Lobby::MoneyInsurance_Ntf notice;
  notice.type = 3;
  notice.userMoney = 50;
  me.MoneyInsurance_Ntf(notice);
  EXPECT_EQ(me.Coin(), 50) << "on the way to the lobby";
  notice.userMoney = 60;
  GoToLobby();
  me.MoneyInsurance_Ntf(notice);
  // The notice carries the new balance, not an addition: 50 becomes 60 and not 110. Type 3
  // concerns coins, so the money stays at 0.
  EXPECT_EQ(me.Coin(), 60);
  EXPECT_EQ(me.Money(), 0);
}

TEST_F(MyInfoTest, WhatWasMovedOutOfFullBalances) {
  DevelopHelper::Data().ID = "me";
  Kavrin::Lobby::OverMoney_Ntf notice;
  notice.pid = "another";
  notice.money = 70;
  notice.overGoldGet = 3;
  // The notice names another player, so neither the money nor the sum checked at the end may
  // change.
  me.ProcessOverMoney_Ntf(OverMoneyData(notice), 1);
  EXPECT_EQ(me.Money(), 0);
  notice.pid = "me";
  me.userInfo_client.coinFloat = 9;
  me.ProcessOverMoney_Ntf(OverMoneyData(notice), 1);
  EXPECT_EQ(me.Money(), 70);
  // The balance that the notice doesn't speak of keeps its value.
  EXPECT_EQ(me.CoinFloat(), 9);
  me.ProcessOverMoney_Ntf(OverMoneyData(notice), 1);
  // Two accepted notices of 3 add up to 6. Had the other player's been counted, it would be 9.
  EXPECT_EQ(Managers::Data().OverMoneyGet().overGoldGet, 6) << "all is told in the lobby";
}

TEST_F(MyInfoTest, AmountsAndPrices) {
  me.SetCrystal(3, 4);
  EXPECT_EQ(me.GetCurrencyByPriceType(3), 7);
  // The largest 32-bit integer: for this price type no int price is ever too high.
  EXPECT_EQ(me.GetCurrencyByPriceType(4), 2'147'483'647);
  EXPECT_EQ(me.GetRewardTypeAmount(Kavrin::REWARDTYPE::REWARDTYPE_COIN, 1234), "1,234칩");
  me.userInfo_client.fyxCoinCurExp = 5;
  // No maximum has been set yet, and the rate has to be 0 rather than a division by zero. With 5
  // of 20 it is 0.25.
  EXPECT_EQ(LevelHelper::GetFyxCoinExpRate(), 0);
  me.userInfo_client.fyxCoinMaxExp = 20;
  EXPECT_EQ(LevelHelper::GetFyxCoinExpRate(), 0.25f);
}

TEST_F(MyInfoTest, TheNextSignInStartsClean) {
  me.SetMoney(5);
  me.AutoShowNotice = me.IsFirstLoginScene = false;
  me.Message_size = 40;
  me.ItemBag.resize(1);
  Managers::Data().MoneyInsurance().ListMoneyInsurance.resize(1);
  me.BlackListCount = 1;
  // Clears what belongs to the account, including the insurance list kept in Managers::Data(), and
  // turns AutoShowNotice on again. IsFirstLoginScene and Message_size keep their values.
  me.Reset();
  EXPECT_EQ(me.BlackListCount, 0) << "the next account may write";
  EXPECT_EQ(me.Money(), 0);
  EXPECT_TRUE(me.ItemBag.empty() && me.AutoShowNotice);
  EXPECT_TRUE(Managers::Data().MoneyInsurance().ListMoneyInsurance.empty());
  EXPECT_FALSE(me.IsFirstLoginScene);
  EXPECT_EQ(me.Message_size, 40);
}

}  // namespace
}  // namespace client
