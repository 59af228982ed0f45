/*
 * Claims the lucky bonuses from the practice server, lets their games play, and compares the
 * client's coins in MyInfo with the server's account. A claim raises the account at once, but the
 * client shows the new balance when the game ends or is cut short. Ids 1, 2 and 3 lead to the box,
 * the dice and the pang-pang game. Other cases cover a load that the player walks away from, the
 * developers' panel and the reminders sent on leaving the app.
 */
#include "app/data/game_code.h"
#include "app/data/settings_datas.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "engine/text/datetime.h"
#include "engine/text/format.h"
#include "engine/ui/text.h"
#include "features/missions/lucky/lucky_bonus_task.h"
#include "features/missions/lucky/lucky_bonus_test_script.h"
#include "features/missions/lucky/lucky_bonus_widgets.h"
#include "features/missions/lucky/lucky_games.h"
#include "features/missions/lucky/popup_lucky_bonus.h"
#include "features/support/feature_app.h"
#include "lobby/flows/lobby_network_handler.h"
#include "platform_sdk/core/vyrex.h"
#include "protocol/Kavrin/Lobby/LuckyBonusCollect_Ans.h"
#include "tables/taisai/dice/dice_cast_manager.h"

namespace client {

namespace {

using Kavrin::Lobby::LuckyBonusCollect_Ans;

// Gives the growth of the server's account, not of MyInfo, so the prize is known while the game
// still plays. A refused claim gives 0. Another payment within this half second would be counted
// as well.
int64_t CollectBonus(FeatureApp& run, int id) {
  int64_t before = run.Player().account.coin;
  LobbyNetworkHandler::Request_LuckyBonusCollect(id);
  run.app.Run(0.5);
  return run.Player().account.coin - before;
}

TEST(LuckyBonus, EachGameShowsTheServersPrizeAndCreditsIt) {
  FeatureApp run;
  run.app.Do("later midnight");  // the bets count for one day
  run.app.Run(5);
  run.PlayRounds(GAME_CODE_TAISAI, 1, 150'000);  // doubles the prizes
  // Sets the count to 1 and keeps a reference to the server's record, so later claims are seen
  // through it. The five dice games below make it six; five fill a wheel and 1 is left over.
  int& dice = practice::RecordOf<practice::LuckyRecord>(run.Player()).diceCollected = 1;
  // Called while a game plays. The factor must not drop to 1 meanwhile, and after ten seconds the
  // client's coins have to agree with the account.
  auto ends = [&] {
    EXPECT_FALSE(run.app.Shows("Today's bets multiply by 1"));
    run.app.Run(10);
    EXPECT_EQ(MyInfo::Instance().Coin(), run.Player().account.coin);
    EXPECT_TRUE(run.Shows("Today's bets multiply by 2"));
  };
  int64_t prize = CollectBonus(run, 1);
  EXPECT_EQ(run.Await<PopupLuckyBox>()->_bonusReward->_txtTotalPrize->text, std::to_string(prize));
  // Going back during the game must not close it.
  run.app.Back();
  EXPECT_TRUE(run.IsOpen<PopupLuckyBox>());
  ends();
  EXPECT_TRUE(run.Sees("LUCKYBONUS_GUIDE", 2));  // it is the player's first visit
  run.app.Back();
  run.app.Run(1);

  for (int round = 0; round < 5; ++round) {
    prize = CollectBonus(run, 2);
    int pips = 0;
    for (const auto& die : run.Await<PopupLuckyDice>()->_arrDice) pips += die->Value;
    // A pip is worth 1,000 and the day's bets double it, so ten pips would pay 20,000.
    EXPECT_EQ(pips * 1000 * 2, prize);
    if (round % 2) run.Press("Skip");
    ends();
    // The next dice game is due after four hours. Four such waits make 16.4 hours, so the loop
    // stays within the day whose bets give the double prize.
    if (round < 4) run.app.Do("later 4.1");
    Managers::Popup().CloseAllPopup();
    run.app.Run(2);
  }

  prize = CollectBonus(run, 3);
  run.Await<PopupLuckyPangPang>();
  EXPECT_EQ(dice, 1) << "the sixth one is the next wheel's first";
  run.app.Press("Skip");
  // The text shows the prize before doubling, hence the half.
  EXPECT_TRUE(run.Shows(Format("*{0}*", prize / 2)));
  ends();
  EXPECT_EQ(CollectBonus(run, 3), 0);
  EXPECT_TRUE(run.Sees("TEXT_BONUS_CANNOT_COLLECT", 2));
}

TEST(LuckyBonus, ItDoesNotFollowThePlayerIntoAGame) {
  FeatureApp run;
  PopupLuckyBonus::Open();
  // The popup is still loading here. The three moves below take the player into a game before it
  // can open.
  EXPECT_TRUE(Managers::Indicator().IsShow());
  Managers::Locator().Push(LocationFactory::CreateLocationMainLobby(LOBBY_POKERCHIP));
  Managers::Locator().Push(LocationFactory::CreateLocationLobbyChannel(GAME_CODE_BACCARAT, 1));
  Managers::Locator().Push(std::make_shared<Location_InGame_Baccarat>());
  run.app.Run(2);
  EXPECT_FALSE(run.IsOpen<PopupLuckyBonus>());
  EXPECT_FALSE(Managers::Indicator().IsShow());
}

TEST(LuckyBonus, AGameThatIsCutShortStillPays) {
  FeatureApp run;
  // Makes sure that something was paid. Otherwise the balances would agree without a credit.
  EXPECT_GT(CollectBonus(run, 1), 0);
  Managers::Popup().CloseAllPopup();
  run.app.Run(1);
  EXPECT_EQ(MyInfo::Instance().Coin(), run.Player().account.coin);

  LuckyBonusCollect_Ans unknown;
  // No game belongs to this id, so the balance has to be taken over directly.
  unknown.luckyBonusId = 9;
  unknown.coin = run.Player().account.coin + 5;
  run.op.lobby.Push(unknown);
  run.app.Run(1);
  EXPECT_EQ(MyInfo::Instance().Coin(), unknown.coin);
  EXPECT_FALSE(run.IsOpen<PopupLuckyBonus>());

  EXPECT_GT(CollectBonus(run, 2), 0);
  // Removes the object itself instead of closing the popup. The credit and the return to the bonus
  // page must not depend on a regular close.
  run.Await<PopupLuckyDice>()->object->Destroy();
  EXPECT_TRUE(run.Shows("Lucky pang-pang"));
  EXPECT_EQ(MyInfo::Instance().Coin(), run.Player().account.coin);
}

TEST(LuckyBonus, ABalanceThatChangesDuringAGameIsNewer) {
  FeatureApp run;
  EXPECT_GT(CollectBonus(run, 1), 0);
  run.Await<PopupLuckyBox>();
  // The balance that came with the claim is now the older one, and the end of the game must not
  // write it back.
  MyInfo::Instance().SetCoin(12345);
  run.app.Run(12);
  EXPECT_EQ(MyInfo::Instance().Coin(), 12345);
}

TEST(LuckyBonus, TheDevelopersPanelPlaysItsSamples) {
  FeatureApp run;
  auto& panel = run.app.Open<LuckyBonusTestScript>();
  run.app.Run(0.5);
  // The balances are totals and not gains: they fall from one sample to the next, so each replaces
  // the last.
  for (auto [button, balance] : {std::pair(&LuckyBonusTestScript::OnClickBox, 140'425),
                                 {&LuckyBonusTestScript::OnClickDice, 140'325},
                                 {&LuckyBonusTestScript::OnClickPangPang, 140'000}}) {
    Forget((panel.*button)());
    run.app.Run(15);
    EXPECT_EQ(MyInfo::Instance().Coin(), balance);
    Managers::Popup().CloseAllPopup();
    run.app.Run(1);
  }
}

TEST(LuckyBonus, RemindersRespectTheOptionsAndTheNight) {
  FeatureApp run;
  SetDeviceZone(TimeSpan(9, 0, 0));  // the night is the phone's, and midnight the operator's
  run.app.Do("later midnight");
  run.app.Run(5);
  run.app.Do("later 20");
  run.app.Run(5);
  CollectBonus(run, 1);  // due at 20:15
  run.app.Run(10);
  CollectBonus(run, 2);  // due at midnight
  // Without push nothing is sent. With push but not at night, the box at 20:15 goes out and the
  // dice at midnight are held back. With both, both go out.
  for (auto [push, night, box, dice] : {std::tuple(false, true, false, false),
                                        {true, false, true, false},
                                        {true, true, true, true}}) {
    Managers::Data().Settings().MyOption.push = push;
    Managers::Data().Settings().MyOption.pushNight = night;
    // Lines of the previous round would otherwise count for this one.
    run.log.clear();
    LocalPushManager::ExitApplication();
    EXPECT_EQ(!run.LogLineWith("SendLocalPushNotification(LuckyBox) Start").empty(), box);
    EXPECT_EQ(!run.LogLineWith("SendLocalPushNotification(LuckyDice) Start").empty(), dice);
  }
  // Both options are still on from the last round, so the silence can only come from the missing
  // user.
  vyrex::Vyrex::Instance().UserInfo = {};
  run.log.clear();
  LocalPushManager::ExitApplication();
  EXPECT_EQ(run.LogLineWith("SendLocalPushNotification"), "") << "he has signed out";
}

}  // namespace

}  // namespace client
