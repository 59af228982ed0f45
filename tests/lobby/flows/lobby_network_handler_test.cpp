/*
 * Pushes server messages into a running lobby and checks what becomes of them: the stored data,
 * the messages on screen, the state of the connection and the commands sent on to the rest of the
 * client. The fixture's Push sends a message and steps the app, a watcher component writes the
 * commands it hears into one string, and Seen hands that string over and empties it. Many tests
 * reuse one notice and change single fields between pushes, so what was set earlier still applies.
 * The login test instead sends its notices from within the server's reply, because their place
 * before the answer is what matters.
 */
#include "lobby/flows/lobby_network_handler.h"

#include "app/data/small_datas.h"
#include "app/hub/data.h"
#include "app/hub/msg_box.h"
#include "app/hub/my_info.h"
#include "app/popups/loading.h"
#include "app/popups/popup_alram.h"
#include "engine/text/format.h"
#include "features/events/ranking_datas.h"
#include "features/shop/shop_datas.h"
#include "lobby/bars/level_commands.h"
#include "lobby/flows/law_limit_money_datas.h"
#include "lobby/flows/lobby_tasks.h"
#include "lobby/lobby_app.h"
#include "protocol/Kavrin/Lobby/AllCRankingInfo_Req.h"
#include "protocol/Kavrin/Lobby/CRankingScheduleStatus_Ntf.h"
#include "protocol/Kavrin/Lobby/ChangeEquipItem_Ntf.h"
#include "protocol/Kavrin/Lobby/FreeCharge_Ntf.h"
#include "protocol/Kavrin/Lobby/GoldBank_Ans.h"
#include "protocol/Kavrin/Lobby/InsuranceType.h"
#include "protocol/Kavrin/Lobby/LawLimitMoneyInfo_Ans.h"
#include "protocol/Kavrin/Lobby/LawLimitMoneyInfo_Ntf.h"
#include "protocol/Kavrin/Lobby/LevelExpUp_Ntf.h"
#include "protocol/Kavrin/Lobby/Login_Req.h"
#include "protocol/Kavrin/Lobby/Logout_Req.h"
#include "protocol/Kavrin/Lobby/Maintenance_Ntf.h"
#include "protocol/Kavrin/Lobby/Members_Expired_Ntf.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/Lobby/ServerNotice_Ntf.h"
#include "protocol/Kavrin/Lobby/UserShopInfo_Ntf.h"
#include "protocol/Kavrin/Lobby/UserSleepMode_Req.h"
#include "protocol/Kavrin/Lobby/VIPInfo_Ntf.h"
#include "startup/login_tasks.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;

// All four kinds of command go into one string, so a test checks their order and number as well as
// their content.
struct LevelWatcher : Component {
  COMPONENT(LevelWatcher, Component)
 public:
  std::string seen;
  void OnUp(const LevelUpCommand& c) {
    seen += "level " + std::to_string(c.LevelDataInfo.level) + "; ";
  }
  void OnExp(const LevelExpUpCommand& c) { seen += Format("gauge {0:F2}; ", c.LevelExpRate); }
  void OnMembers(const MembersUpdateCommand& c) {
    seen += "grade " + std::to_string(c.membersGrade) + "; ";
  }
  void OnRanking(const RankingScheduleStateCommand& c) {
    seen += Format("ranking {0} {1}; ", c.RankingID, EnumName(c.Status));
  }
};
FIELDS(LevelWatcher)

class LobbyNetworkHandlerTest : public testing::Test {
 protected:
  LobbyApp app;
  MyInfo& me = MyInfo::Instance();
  DataManager& data = Managers::Data();
  // The watcher comes after app because it is a scene object and needs the running app around it.
  Ref<LevelWatcher> watcher = SceneObject::Create("Watcher")->AddComponent<LevelWatcher>();

  // Listeners are added before a test body runs, so commands from the first push on are recorded.
  LobbyNetworkHandlerTest() {
    CommandManager& commands = Managers::Command();
    commands.AddCommandListener(watcher.Get(), &LevelWatcher::OnUp);
    commands.AddCommandListener(watcher.Get(), &LevelWatcher::OnExp);
    commands.AddCommandListener(watcher.Get(), &LevelWatcher::OnMembers);
    commands.AddCommandListener(watcher.Get(), &LevelWatcher::OnRanking);
  }
  // The notice travels over the connection, so the app is stepped before the test looks at the
  // result.
  void Push(const IRuxMsg& notice) {
    app.op.lobby.Push(notice);
    app.Step(3);
  }
  // Reading also clears, so each check covers just what came since the one before.
  std::string Seen() { return std::exchange(watcher->seen, {}); }
};

TEST_F(LobbyNetworkHandlerTest, AServerNoticeIsReadBeforeTheConnectionsEndCounts) {
  ServerNotice_Ntf notice;
  notice.strChat.key = "Good night";
  // A notice of kind 7 that does not end the connection leaves the screen and the flag alone.
  notice.Kind = 7;
  Push(notice);
  EXPECT_EQ(app.Shown(), "");
  EXPECT_FALSE(app.lobby.dontDisconnectMsg);

  notice.Kind = 1;
  notice.disconnected = 1;
  // The indicator is switched on first so that the check below shows the notice taking it down; it
  // would cover the message.
  Managers::Indicator().ShowLoading(true);
  Push(notice);
  EXPECT_FALSE(Managers::Indicator().IsShow());
  EXPECT_EQ(app.Shown(), "Announcement: Good night");
  EXPECT_FALSE(app.lobby.IsLSConnected());
  // The announcement already explains the loss, so the flag holds back a second message while it
  // is open. Closing it must reset the flag.
  EXPECT_TRUE(app.lobby.dontDisconnectMsg);
  app.CloseMessages();
  EXPECT_FALSE(app.lobby.dontDisconnectMsg) << "the next loss must be reported";
}

TEST_F(LobbyNetworkHandlerTest, MaintenanceWaitsForTheLobbyUntilItBegins) {
  Maintenance_Ntf notice;
  notice.info.step = 1;
  notice.info.remainTime = 600;
  Push(notice);
  // At step 1 the notice is queued under its message name and the connection stays untouched. Step
  // 4 below shows the message at once and ends the connection.
  EXPECT_TRUE(Managers::MsgBox().HasInfoInQueue("Kavrin::Lobby::Maintenance_Ntf"));
  notice.info.step = 4;
  Managers::Indicator().ShowLoading(true);
  Push(notice);
  EXPECT_FALSE(Managers::Indicator().IsShow());
  EXPECT_TRUE(app.Shown().starts_with("Maintenance: "));
  EXPECT_FALSE(app.lobby.IsLSConnected());
}

TEST_F(LobbyNetworkHandlerTest, MaintenanceIsAnnouncedWithinAGame) {
  Maintenance_Ntf notice;
  notice.info.remainTime = 600;
  auto shown = [&] {
    Ref<PopupAlramController> toast;
    // The assignment is intended: the search is repeated until a toast turns up or the time is
    // over, and its last result stays in toast. If none came, the text is empty and the caller's
    // check fails.
    app.Until([&] { return toast = World::Current().FindComponent<PopupAlramController>(); }, 1);
    std::string text = toast ? toast->Text_Contents->text : "";
    EXPECT_FALSE(toast && toast->IsShowBlocker()) << "the game goes on";
    app.CloseMessages();
    return text;
  };
  // The first element is spelled out as std::pair because the list's type is deduced from it; the
  // braced ones then convert.
  for (auto [isSlot, step] : {std::pair(false, 1), {true, 1}, {false, 3}}) {
    notice.info.step = step;
    app.GoTo(isSlot ? GAME_CODE_SLOT : LOBBY_POKERCHIP, isSlot ? 0 : GAME_CODE_HOLDEM);
    if (isSlot)
      Managers::Locator().Push(std::make_shared<Location_InGame_Slot>());
    else
      Managers::Locator().Push(std::make_shared<Location_InGame_Holdem>());
    Push(notice);
    EXPECT_NE(shown(), "") << app.Place();
    // Step 1 is told in the game and done with, while step 3 is also kept for the lobby.
    // CloseMessages has run by now, so the queued notice outlives it.
    EXPECT_EQ(Managers::MsgBox().HasInfoInQueue("Kavrin::Lobby::Maintenance_Ntf"), step == 3);
  }
}

TEST_F(LobbyNetworkHandlerTest, ARefusedSleepEndsTheRun) {
  UserSleepMode_Ans answer;
  answer.errorCode = 1;
  // The answer is prepared before the request goes out, so the server has it ready when the
  // request arrives.
  app.op.Answer(answer);
  Managers::Indicator().ShowLoading(true);
  LobbyNetworkHandler::Request_UserSleepMode(true);
  EXPECT_TRUE(app.Shown().starts_with("Connection closed: "));
  EXPECT_FALSE(Managers::Indicator().IsShow());
  EXPECT_FALSE(app.lobby.IsLSConnected());
}

TEST_F(LobbyNetworkHandlerTest, TheLevelGaugeShowsItsShare) {
  LevelExpUp_Ntf notice;
  notice.moneyType = 2;
  notice.level = 3;
  notice.exp = 30;
  notice.nextLevelInfo.exp = 120;
  Push(notice);
  // The gauge is exp over the next level's exp: 30 / 120 = 0.25. Money type 2 files the next level
  // under the poker chips.
  EXPECT_EQ(Seen(), "gauge 0.25; ");
  EXPECT_EQ(data.Level().PokerChipNextLevelInfo->exp, 120);
  notice.levelUpList.resize(2);
  notice.levelUpList[0].level = 4;
  notice.levelUpList[1].level = 5;
  Push(notice);
  // One command goes out per level gained, in list order, and the gauge follows them.
  EXPECT_EQ(Seen(), "level 4; level 5; gauge 0.25; ");
  notice.exp = 0;
  Push(notice);
  // An exp of 0 sends no gauge, but the level commands still go out, since the notice keeps its
  // list.
  EXPECT_EQ(Seen(), "level 4; level 5; ");
  notice.levelUpList.clear();
  notice.exp = 30;
  // A next level without exp would mean a division by zero, so no gauge may be sent.
  notice.nextLevelInfo.exp = 0;
  Push(notice);
  EXPECT_EQ(Seen(), "") << "the highest level has no gauge";
}

TEST_F(LobbyNetworkHandlerTest, TheChipBankTellsWhatWasTakenOut) {
  me.userInfo_client.goldBank = 5000;
  GoldBank_Ans answer;
  // The sum in the message is the old bank less the new, 5000 - 2000 = 3,000. The old value must
  // therefore be read before the answer replaces it.
  answer.currentGoldBank = 2000;
  answer.currentGold = 8000;
  Push(answer);
  EXPECT_EQ(me.Coin(), 8000);
  EXPECT_TRUE(app.Shown().starts_with("You took out 3,000 chips."));
}

Routine LogIn() { co_await LoginTasks::LoginLobbyServerForDummy("dummy"); }

// Also at a later login, after a lost connection.
TEST_F(LobbyNetworkHandlerTest, WhatIsToldBeforeTheLoginsAnswerOutlivesIt) {
  ChangeEquipItem_Ntf expiry;
  for (int avatar : {1503, 1505}) {  // the first counts
    expiry.changeEquipItemList.emplace_back().itemMainCategory = ITEM_MAIN_CATEGORY::AVATAR;
    expiry.changeEquipItemList.back().itemID = avatar;
  }
  VIPInfo_Ntf vip;
  Members_Expired_Ntf membership;
  membership.members_grade = 118;
  membership.members_limitGoldBank = 88;
  // Each notice brings two items and the login's answer one, so the size of the bag tells whose
  // version won.
  for (auto* bag : {&expiry.itemBag, &vip.itemBag, &membership.itemBag}) bag->resize(2);
  FreeCharge_Ntf charge;
  charge.money = 30'000;
  MoneyInsurance_Ntf insurance;
  insurance.type = static_cast<int>(InsuranceType::InsuranceType_GoldPayment);
  insurance.userMoney = 40'000;

  for (const IRuxMsg* notice : std::initializer_list<const IRuxMsg*>{&expiry, &vip, &membership})
    for (int errorCode : {5, 0}) {
      // The reply is set anew in each round because it captures that round's notice and error code
      // by reference.
      app.op.On<Login_Req>([&](practice::Session& client, const Login_Req&) {
        // These three leave before the answer, so the client gets them while it does not yet know
        // whether the login holds.
        client.Send(*notice);
        client.Send(charge);
        client.Send(insurance);
        Login_Ans answer;
        answer.errorCode = errorCode;
        answer.userInfo_client.dtLogin = "2026-12-26";
        answer.userInfo_client.curAvatarItemGroupCode = 1501;
        answer.itemBag.resize(1);
        client.Send(answer);
      });
      // The last round's bag and balances are wiped, so the values below can come from this login
      // alone.
      me.ItemBag.clear();
      me.SetMoney(0);
      me.SetCoin(0);
      app.lobby.joinLobbyType = NetworkController_Lobby::JoinLobbyType::JoinLobby;
      app.Outcome(LogIn());
      if (errorCode != 0) app.lobby.Disconnect();  // as the login's manager does
      app.Step(2);
      // After a success the notice's two items must replace the answer's single one. After a
      // refusal neither bag may be taken over, and the same goes for both balances.
      EXPECT_EQ(me.ItemBag.size(), errorCode == 0 ? 2u : 0u) << notice->GetMessageName();
      EXPECT_EQ(me.Money(), errorCode == 0 ? charge.money : 0);
      EXPECT_EQ(me.Coin(), errorCode == 0 ? insurance.userMoney : 0);
      if (notice == &expiry && errorCode == 0)
        EXPECT_EQ(me.userInfo_client.curAvatarItemGroupCode, 1503);
      // The refused round closed the connection, and the next login needs a new one.
      if (errorCode != 0) ASSERT_TRUE(app.ConnectLobby());
    }
  // The membership notice was sent in two rounds, but the refused one must not be announced, so
  // the grade appears once.
  EXPECT_EQ(Seen(), "grade 118; ");
  EXPECT_EQ(me.userInfo_client.members_limitGoldBank, 88);
}

TEST_F(LobbyNetworkHandlerTest, NewGoodsJoinTheShopOnce) {
  auto goods = [](int id, int64_t price) {
    Kavrin::ShopDisplay display;
    display.goodsID = id;
    display.price = price;
    return display;
  };
  // Goods 7 comes twice, and the first entry with price 1 is kept.
  data.Shop().SetGoods({goods(7, 1), goods(3, 1), goods(7, 2)});
  UserShopInfo_Ntf notice;
  notice.goodsList = {goods(3, 9), goods(5, 9)};
  notice.offerGoodsList.resize(2);
  Push(notice);
  std::string list;
  for (const auto& each : data.Shop().GoodsList())
    list += Format("{0}:{1} ", each->goodsID, each->price);
  // Goods 3 is known and keeps its old price, while 5 is new and goes to the end. The two offers
  // share the same default ID, so one of them remains.
  EXPECT_EQ(list, "7:1 3:1 5:9 ");
  EXPECT_EQ(data.Shop().OfferGoodsList.size(), 1u);
  EXPECT_EQ(data.Shop().GoodsDict().at(5)->price, 9);
}

TEST_F(LobbyNetworkHandlerTest, RankingsFollowTheirSchedules) {
  app.Outcome(LobbyTasks::GetAllRankingData());
  // The first request is taken out of the operator's record, so that the check further down finds
  // a request only if the notice caused one.
  app.op.Take<AllCRankingInfo_Req>();
  Seen();
  for (int ranking : {1, 2}) data.Ranking().AddMyRankingData(ranking, "MASTER", {});
  CRankingScheduleStatus_Ntf notice;
  notice.scheduleData.rankingID = 1;
  notice.scheduleData.endDate = 5;
  notice.scheduleStatus = ScheduleStatus::Progress;
  Push(notice);
  EXPECT_EQ(data.Ranking().GetRankingInfo(1)->scheduleData.endDate, 5);
  // The schedule of a known ranking is updated in place, without asking the server again.
  EXPECT_FALSE(app.op.Take<AllCRankingInfo_Req>());
  notice.scheduleStatus = ScheduleStatus::Close;
  Push(notice);
  EXPECT_EQ(Seen(), "ranking 1 Progress; ranking 1 Close; ");
  // Closing a ranking drops the player's own data for it and leaves that of ranking 2.
  EXPECT_FALSE(data.Ranking().GetMyRankingInfo(1, "MASTER"));
  EXPECT_TRUE(data.Ranking().GetMyRankingInfo(2, "MASTER"));
  notice.scheduleData.rankingID = 5;  // the slots: all are asked for anew
  notice.scheduleStatus = ScheduleStatus::Progress;
  Push(notice);
  EXPECT_TRUE(app.op.WaitFor<AllCRankingInfo_Req>());
  app.Step(3);
  // The command carries ranking 0 instead of the 5 in the notice, because the whole set was
  // reloaded.
  EXPECT_EQ(Seen(), "ranking 0 Progress; ");
}

TEST_F(LobbyNetworkHandlerTest, SwitchedOffAndOnItHearsEverythingOnce) {
  Ref<LobbyNetworkHandler> handler = World::Current().FindComponent<LobbyNetworkHandler>();
  LawLimitMoneyInfo_Ntf limits;
  limits.dailyLoseMoneyLimit = 5;
  handler->SetEnabled(false);
  Push(limits);
  // While the handler is off the notice passes it by, so the limit keeps its 0.
  EXPECT_EQ(data.LawLimitMoney().dailyLoseMoneyLimit, 0);
  handler->SetEnabled(true);
  Push(limits);
  LawLimitMoneyInfo_Ans refusal;
  refusal.errorCode = 1;
  Push(refusal);
  // The refusal carries no limits of its own, and its defaults must not overwrite the 5.
  EXPECT_EQ(data.LawLimitMoney().dailyLoseMoneyLimit, 5);
  LevelExpUp_Ntf notice;
  notice.exp = 1;
  notice.nextLevelInfo.exp = 2;
  Push(notice);
  // A handler registered twice after being switched on again would write the gauge twice.
  EXPECT_EQ(Seen(), "gauge 0.50; ");
}

TEST_F(LobbyNetworkHandlerTest, ThePlayerLearnsWhatHasRunOutOneByOne) {
  // The notice below lists just an avatar, but this frame is worn too and ends up reported as
  // well.
  me.userInfo_client.curFrameItemGroupCode = 801;
  ChangeEquipItem_Ntf notice;
  notice.changeEquipItemList.resize(1);
  notice.changeEquipItemList[0].itemMainCategory = ITEM_MAIN_CATEGORY::AVATAR;
  notice.changeEquipItemList[0].itemID = 1503;
  notice.itemBag.resize(3);
  Push(notice);
  // Avatar and bag are taken over when the notice arrives. The messages come later, from the task,
  // which must not apply them again.
  EXPECT_EQ(me.userInfo_client.curAvatarItemGroupCode, 1503);
  EXPECT_EQ(me.ItemBag.size(), 3u);
  me.userInfo_client.curAvatarItemGroupCode = 1504;  // bought and put on before the lobby tells him
  me.ItemBag.resize(4);
  // The task waits for the player to confirm each message, so it is started without waiting for
  // its end.
  Forget(LobbyTasks::ChangeEquipItemDatasAsnyc());
  EXPECT_EQ(app.Shown(), "Notice: Your avatar has run out.");
  app.Press(app.Message()->btnConfirm);
  app.Run(1);
  EXPECT_EQ(app.Shown(), "Notice: Your frame has run out.");
  ChangeEquipItem_Ntf newer;
  newer.itemBag.resize(2);
  Push(newer);  // must not get lost
  EXPECT_EQ(me.ItemBag.size(), 2u);
  app.Press(app.Message()->btnConfirm);
  app.Run(1);
  // Both changes made since the first notice survive the task: the avatar put on meanwhile and the
  // bag of the newer notice. Just the frame is taken off.
  EXPECT_EQ(me.userInfo_client.curAvatarItemGroupCode, 1504);
  EXPECT_EQ(me.userInfo_client.curFrameItemGroupCode, 0);
  EXPECT_EQ(me.ItemBag.size(), 2u);
  // The newer notice came while the task was busy, so the flag must still stand when it ends. The
  // next run clears it.
  EXPECT_TRUE(data.ChangeEquipItemDatas().ChangeEquip);
  Forget(LobbyTasks::ChangeEquipItemDatasAsnyc());
  EXPECT_FALSE(data.ChangeEquipItemDatas().ChangeEquip);
}

}  // namespace
}  // namespace client
