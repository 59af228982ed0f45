// Offers, memberships, VIP grades, refills and insurance, as the lobby brings them up.

#include "app/assets/assets.h"
#include "app/data/room_request.h"
#include "app/data/small_datas.h"
#include "app/hub/msg_box.h"
#include "app/navigation/locator.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "features/shop/money/free_charge_event.h"
#include "features/shop/shop_app.h"
#include "features/shop/vip/vip_views.h"
#include "features/social/popup_friends_alarm.h"
#include "lobby/bars/lobby_scene_top_menu.h"
#include "monkey.h"
#include "practice/security/safeguards.h"
#include "protocol/Kavrin/FreeChargeEventInfo_Ntf.h"
#include "protocol/Kavrin/Lobby/ConfirmInviteFriendlyGame_Req.h"
#include "protocol/Kavrin/Lobby/FreeCharge_Ntf.h"
#include "protocol/Kavrin/Lobby/GetFreeChargeEvent_UseTicket_Req.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/Lobby/UserShopInfoPopup_Req.h"
#include "protocol/Kavrin/SpecialShopGoodsType.h"

namespace client {
namespace {

// One run goes through several arrivals in a row, and what was shown or bought in one decides what
// the next may bring. The steps can't be reordered, as each arrival expects the state that the
// purchases before it have left.
TEST(ShopOfferTest, EachArrivalShowsOneOfferOnce) {
  ShopApp run;
  run.Customer().hasBought = true;
  // With this request unanswered, the offer has to come up within the time that ArriveAgain gives
  // it.
  run.op.Ignore<Kavrin::Lobby::UserShopInfoPopup_Req>();
  run.ArriveAgain();
  EXPECT_TRUE(run.Shows("An offer for your first purchase")) << "it must not wait for an answer";
  run.op.FollowRule<Kavrin::Lobby::UserShopInfoPopup_Req>();
  // The arrival whose request got no answer must not use the offer up, so the same one is expected
  // again.
  run.ArriveAgain();
  EXPECT_TRUE(run.Shows("An offer for your first purchase"));
  EXPECT_NE(run.app.ScreenInWords().find("(500M FyxCoins, 10 crystals, Glory deck)"),
            std::string::npos);
  run.Press("_btnGoods", "_btnPurchase", "Buy", "Pay", "btnConfirm");
  EXPECT_TRUE(Managers::Popup().PopupList.empty());

  run.ArriveAgain();
  run.Press("See the smaller package", "_btnPurchase", "Buy");
  EXPECT_TRUE(run.Shows("daily for 14 days"));
  run.Press("Confirm");
  // Called for its side effects: it opens the right tab and scrolls to the row, and it throws if
  // the shop doesn't list the goods, so the note on the reward is looked for on the right row.
  run.Row(4102);
  EXPECT_TRUE(run.Shows("Reward day 1"));

  // The client's list is replaced by hand with both packages. 4102 has been bought above, so the
  // filter has to drop it and leave 4101 alone.
  Managers::Data().Shop().OfferGoodsList = {};
  for (int goodsID : {4101, 4102})
    Managers::Data().Shop().OfferGoodsList.emplace_back().goodsID = goodsID;
  EXPECT_EQ(Managers::Data().Shop().GetOffers(Kavrin::SpecialShopGoodsType::SPECIAL_STARTER),
            std::vector{4101})
      << "what is sold out";

  // The offers run out from here: one arrival shows the short offer, the next has one that leads
  // to the shop, and the third must leave no popup at all.
  run.ArriveAgain();
  EXPECT_TRUE(run.Shows("An offer for a short time"));
  run.ArriveAgain();
  run.Press("To the shop");
  EXPECT_TRUE(run.Shows(run.Text("SHOP_TAB_NOTE_0")));
  run.ArriveAgain();
  EXPECT_TRUE(Managers::Popup().PopupList.empty());
}

TEST(ShopOfferTest, EachStarterPackagePaysItsDays) {
  ShopApp run;
  practice::Shop& shop = practice::Shop::Current();
  for (const practice::GoodsRow& goods : shop.Goods())
    for (int itemID : goods.items)
      EXPECT_FALSE(run.Me().HasItem(itemID)) << goods.id << " sells what every player has";
  // Hands the goods to the only session directly, past the shop's popups, and reads the daily sum
  // the customer is owed afterwards.
  auto paysDailyAfter = [&](int goodsID) {
    shop.Deliver(*run.op.lobby.Sessions().begin()->second, *shop.Find(goodsID), 0);
    return run.Customer().dailyMoney;
  };
  // Rewards that run side by side add up: 4101 alone pays 100,000,000 a day, and 4102 on top of it
  // makes 200,000,000.
  EXPECT_EQ(paysDailyAfter(4101), 100'000'000);
  EXPECT_EQ(paysDailyAfter(4102), 200'000'000);
  Clock::ShiftWall(15 * practice::Shop::kDay);  // both have run out
  // Buying 4101 anew must start from nothing. If the two that have run out still counted, the sum
  // would be 300,000,000.
  EXPECT_EQ(paysDailyAfter(4101), 100'000'000);
}

// Runs the same arrival twice, with the invitation left open and with it accepted, so that the
// queue checked at the end is shown to empty because of the acceptance and not by itself.
TEST(ShopOfferTest, AnInvitationAcceptedBesideTheOfferEndsThePopupsOfTheArrival) {
  for (bool accepts : {false, true}) {
    ShopApp run;
    run.Customer().hasBought = true;
    Kavrin::InvitationCard card;
    card.fromPID = card.fromNickname = "Ann";
    // The invitation has to wait in the client's data before the arrival, as both the alarm and
    // the offer are expected to come up during it.
    Managers::Data().GameRoom().WaitingInvitation = card;
    run.ArriveAgain();
    ASSERT_TRUE(run.Shows("An offer for your first purchase"));
    auto alarm = Managers::Popup().FindPopup<Popup_Friends_Alarm>(Popup_Friends_Alarm::PopupName);
    ASSERT_TRUE(alarm);

    // Message boxes are held for as long as the sequence runs.
    auto message = std::make_shared<Kavrin::Lobby::MoneyInsurance_Ntf>();
    // This message serves as a probe: as long as it stays in the queue the arrival's popups are
    // still running, and once it is gone they have ended.
    Managers::MsgBox().EnqueueInfo(message);
    run.op.Answer(Kavrin::Lobby::ConfirmInviteFriendlyGame_Ans());  // she has a seat for him
    if (accepts) {
      alarm->OnButtonOk();
      run.Settle();
      run.app.Press("OK");  // her answer names no table, and a message box holds them, too
    }
    run.Settle();
    EXPECT_EQ(Managers::MsgBox().HasInfoInQueue(message->GetMessageName()), !accepts);
  }
}

// Each row changes the player's state on the server's side so that the next arrival brings its
// offer, and then buys through the offer's own button. The rows share one run, so an earlier row
// must leave nothing behind that brings its offer up again.
TEST(ShopOfferTest, AnEarnedOfferSellsItsOwnPackage) {
  struct {
    std::string_view title, button;
    int goodsID;
    void (*earn)(ShopApp&);
  } offers[] = {
      {"Welcome back", "See the package", 4201,
       [](ShopApp& run) { run.Player().account.membersReBuyItemCode = 3001; }},
      {"your new level", "See the package", 4401,
       [](ShopApp& run) { run.Player().account.pokerChipLevel = 2; }},
      {"a silver hand", "_btnGoods", 4503,
       [](ShopApp& run) { run.Player().gamesPlayed[1001] = 1; }},
      {"a golden hand", "_btnGoods", 4502, [](ShopApp& run) { run.Player().account.vipGrade = 2; }},
      {"Another chance", "See the package", 4601,
       [](ShopApp& run) { run.Customer().moneyChargesUsed = 1; }}};
  ShopApp run;
  run.Customer().hasBought = true;
  run.Customer().paidThisMonth = 1'100;
  // Time is moved first and the shared popups are used up after it, so that each arrival in the
  // loop below has only the newly earned offer to show.
  Clock::ShiftWall(4 * practice::Shop::kDay);  // longer than an offer lasts
  // The day's bonus, and the offers that every payer gets.
  for (int common = 0; common < 4; ++common) run.ArriveAgain();
  for (const auto& offer : offers) {
    SCOPED_TRACE(offer.title);
    offer.earn(run);
    run.ArriveAgain();
    ASSERT_TRUE(run.Shows(offer.title));
    run.Press(offer.button, "_btnPurchase", "Buy", "Pay", "btnConfirm");
    // The count is looked up by the row's own goods, so an offer that opened some other package
    // would leave it at 0.
    EXPECT_EQ(run.Goods(offer.goodsID)->purchaseCount, 1);
    EXPECT_TRUE(Managers::Popup().PopupList.empty());
    // The code was set for the first row only. It is cleared both in the server's account and in
    // the client's copy, so that neither can bring the first offer back in a later row.
    run.Player().account.membersReBuyItemCode = run.Me().userInfo_client.membersReBuyItemCode = 0;
  }
}

TEST(ShopMembershipTest, IsBoughtBlocksALesserOneAndRunsOut) {
  ShopApp run;
  run.PressBuy(3000);
  EXPECT_TRUE(run.Shows("for 30 days"));
  // Try gives back the reason why a press failed, so an empty text would mean that the button
  // could already be pressed.
  EXPECT_NE(run.app.Try("press _btnPurchase"), "");  // not before he agrees
  auto& account = run.Player().account;              // he has nothing else
  // Emptied while the purchase is open, so neither the payment nor the popup after it can rest on
  // a balance or an item he had before.
  account.money = account.coin = account.coinFloat = account.crystal = account.crystal_purchase = 0;
  run.Player().items.clear();
  run.Press("I agree to the terms", "_btnPurchase", "Buy", "Pay", "btnConfirm");
  EXPECT_TRUE(run.Shows("This membership is yours."));
  run.Press("_btnConfirm");
  EXPECT_TRUE(run.Shows("in use"));
  EXPECT_EQ(run.Me().userInfo_client.members_limitMoney, 5 * practice::Shop::kMoneyLimit);

  // 3001 is the lesser membership. While 3000 runs, the shop has to explain the refusal instead of
  // selling it.
  run.PressBuy(3001);
  EXPECT_TRUE(run.Shows("while your Premium membership runs"));

  // The end is set to the present second, which has passed by the time the lobby is loaded again.
  run.Player().account.members_expireTime = practice::WallSeconds();
  run.ArriveAgain();
  EXPECT_TRUE(run.Shows("Your membership has run out."));
  EXPECT_EQ(run.Me().userInfo_client.members_grade, 0);

  // The end written above was the present second, so a day earlier it lies ahead once more. The
  // membership has already been taken away, though, and the new one must count as the only one:
  // its item code has to replace the old one.
  Clock::ShiftWall(-practice::Shop::kDay);  // before the end of the first one
  practice::Shop& shop = practice::Shop::Current();
  shop.Deliver(*run.op.lobby.Sessions().begin()->second, *shop.Find(3001), 0);
  EXPECT_EQ(account.members_itemCode, 3001);
}

// The order matters: the lesser 3001 comes first, as the greater one may be bought on top of it
// but not the other way round.
TEST(ShopMembershipTest, TwoThatOverlapLastForTheDaysOfBoth) {
  ShopApp run;
  for (int goodsID : {3001, 3000}) {
    run.PressBuy(goodsID);
    run.Press("I agree to the terms", "_btnPurchase", "Buy", "Pay", "btnConfirm", "_btnConfirm");
  }
  auto days = [&] {
    // Rounded to whole days, since some seconds pass between the purchases and the check.
    return std::lround(double(run.Player().account.members_expireTime - practice::WallSeconds()) /
                       practice::Shop::kDay);
  };
  // Thirty days of each make 60; an upgrade must not throw away the days that were left.
  EXPECT_EQ(days(), 60);
  EXPECT_FALSE(run.Shows("paused"));

  // The payment for a lesser one may arrive late.
  practice::Shop& shop = practice::Shop::Current();
  // Delivered directly, as the shop itself wouldn't sell it now. Its 30 days are added, 60 + 30 =
  // 90, but the money limit of the greater membership has to stay.
  shop.Deliver(*run.op.lobby.Sessions().begin()->second, *shop.Find(3001), 0);
  EXPECT_EQ(days(), 90);
  EXPECT_EQ(run.Player().account.members_limitMoney, 5 * practice::Shop::kMoneyLimit);
}

TEST(ShopVipTest, PaymentsFillTheGaugeAndSetNextMonthsGrade) {
  ShopApp run;
  run.Customer().paidThisMonth = 50'000;  // grade 3, and half of what grade 4 takes
  run.Press("Vip");
  EXPECT_TRUE(run.Shows("Pay ₩50,000 more for VIP 4."));
  auto gauge = World::Current().FindComponent<PopupNextVIPInfo>();
  // Grade 4 takes 100,000 in all: 50,000 of 100,000 are paid, which fills half the gauge and
  // leaves the 50,000 named above.
  EXPECT_FLOAT_EQ(gauge->_imgGauge->fillAmount, 0.5f);
  // The entries count from 0, so index 2 is grade 3, reached and due next month, and index 3 is
  // grade 4, still locked.
  EXPECT_EQ(gauge->_nextVIPGrade[2]->_txtVIPGradeValue->text, "next month");
  EXPECT_TRUE(gauge->_nextVIPGrade[3]->_imgLock->object->IsActive());
  run.Press("All benefits");
  EXPECT_TRUE(run.Shows("5 x 10% coupon"));

  // Moves the customer's stored month away from the present one, so that the next arrival is
  // handled as the turn of a month.
  run.Customer().month += 1;
  // Both names are references into the server's records, set here and read again after the
  // arrival. The turn of the month therefore has to reset these entries in place; if it erased
  // them, the references would dangle.
  int& limitChanges = practice::SafeguardsOf(run.Player()).limitChanges = 2;
  int& monthlyPackages = run.Customer().goods[4000].purchaseCount = 3;
  run.Customer().goods[4101].purchaseCount = 1;
  run.ArriveAgain();
  EXPECT_EQ(limitChanges, 0) << "they are counted by the month";
  EXPECT_EQ(monthlyPackages, 0) << "three are sold a month";
  EXPECT_EQ(run.Customer().goods[4101].purchaseCount, 1) << "one for good";
  EXPECT_TRUE(run.Shows("Your VIP grade has risen."));
  EXPECT_EQ(run.Me().GetVipGrade(), 3);
  EXPECT_EQ(World::Current().FindComponent<LobbySceneTopMenu>()->TxtVIPLevel->text, "VIP 3");
  EXPECT_EQ(run.Me().GetItemCount(11), 2);
}

TEST(ShopVipTest, TheProfileShowsTwoBenefitsOfTheGrade) {
  ShopApp run;
  run.Player().account.vipGrade = 2;
  run.Press("Profile");
  EXPECT_TRUE(run.Shows(run.Text("LOBBY_VIP_GRADEBENEFIT_FREEMSGDELIVERY_TITLE")));
  EXPECT_TRUE(run.Shows("1 x 3% coupon"));
}

TEST(ShopVipTest, AHighGradeIsChargedAfterTheDaysChargesAreUsed) {
  ShopApp run;
  // The grade is set in the server's account and in the client at once, so the two agree before
  // the arrival.
  run.Me().SetVipGrade(run.Player().account.vipGrade = 5);
  run.Customer().moneyChargesUsed = 3;
  run.Player().account.money = 5;
  run.ArriveAgain();
  EXPECT_TRUE(run.Shows("left: 1/2"));
  // The three ordinary charges are used up, so this is the first of two further ones: 5 +
  // 120,000,000.
  EXPECT_EQ(run.Me().Money(), 120'000'005);
}

TEST(ShopRefillTest, AMembersChargeShowsWithoutAPopup) {
  ShopApp run;
  Kavrin::Lobby::FreeCharge_Ntf charge;
  charge.freeChargeType = 2;
  charge.money = 7'000'000;
  charge.remainCount = 4;
  run.op.lobby.Push(charge);
  run.Settle();
  EXPECT_EQ(run.Me().Money(), charge.money);
  EXPECT_TRUE(run.Shows("7M"));
  EXPECT_EQ(run.Me().userInfo_client.members_freeChargeCount, 4);

  Managers::Locator().Push(std::make_shared<Location_Lobby_Slot>());
  Managers::Locator().Push(std::make_shared<Location_InGame_Slot>());
  // The notice carries the new balance and not an amount to add: after 7,000,000 this one makes
  // 9,000,000, not 16,000,000.
  charge.money = 9'000'000;
  run.op.lobby.Push(charge);
  run.Settle();
  EXPECT_EQ(run.Me().Money(), charge.money) << "a slot machine is played for chips";

  // At a card table the notice must wait until the player leaves. If he hasn't played on,
  // 9,000,000 stays during the game and becomes 10,000,000 in the lobby. If he has, the notice of
  // 11,000,000 is out of date and the 11,000,007 he holds must stay.
  for (bool playsOn : {false, true}) {
    const int64_t before = run.Me().Money();
    Managers::Locator().Push(std::make_shared<Location_Lobby_FyxCoin>());
    Managers::Locator().Push(std::make_shared<Location_Lobby_Channel_Holdem>());
    Managers::Locator().Push(std::make_shared<Location_InGame_Holdem>());
    charge.money += 1'000'000;
    run.op.lobby.Push(charge);
    run.Settle();
    EXPECT_EQ(run.Me().Money(), before) << "the table tells its own balances";
    const int64_t won = charge.money + 7;
    if (playsOn) run.Me().SetMoney(won);
    // The server is given the client's balance, so the arrival itself brings no other sum, and a
    // difference afterwards can only come from the notice that was held back.
    run.Player().account.money = run.Me().Money();
    run.ArriveAgain();
    EXPECT_EQ(run.Me().Money(), playsOn ? won : charge.money);
  }
}

TEST(ShopRefillTest, InsurancePaysFirstThenTheDaysCharges) {
  ShopApp run;
  run.PressBuy(1003);
  run.Press("_btnPurchase", "Buy", "Pay", "btnConfirm");
  EXPECT_TRUE(run.Shows("You are insured for"));
  run.Player().account.money = 0;
  run.ArriveAgain();
  EXPECT_TRUE(run.Shows("Your insurance has paid"));
  EXPECT_EQ(run.Me().Money(), 1'000'000'000);

  // A fresh customer has neither the insurance nor any used charges, so the day's three charges
  // can be counted from the first.
  run.Customer() = {};
  // The balance is set back to 5 before each arrival, so each charge of 30,000,000 ends at
  // 30,000,005, and only the number left goes down.
  for (std::string_view text : {"left: 2/3", "left: 1/3", "today's last charge of FyxCoins"}) {
    run.Player().account.money = 5;
    run.ArriveAgain();
    EXPECT_TRUE(run.Shows(text));
    EXPECT_EQ(run.Me().Money(), 30'000'005);
  }
  // Chips have a count of their own: the coins' three charges are spent, yet this is again the
  // first of three, and 7 + 50,000 makes 50,007.
  run.Player().account.coin = 7;
  run.ArriveAgain();
  EXPECT_TRUE(run.Shows("left: 2/3"));
  EXPECT_EQ(run.Me().Coin(), 50'007);
}

TEST(ShopRefillTest, QueuedInsuranceNoticesAreShownInTurn) {
  ShopApp run;
  for (int amount : {111, 222, 333}) {
    Kavrin::Lobby::MoneyInsurance_Ntf notice;
    notice.type = 4;
    notice.insurance.insuranceMoney = amount;
    Managers::Data().MoneyInsurance().ListMoneyInsurance.push_back(notice);
  }
  // The notices are already in the list when the lobby loads, and each one may come up only after
  // the one before it is confirmed.
  Scenes::Current().Load("Scene_Lobby");
  run.app.Run(5);
  for (std::string_view text : {"paid 111 chips", "paid 222 chips", "paid 333 chips"}) {
    EXPECT_TRUE(run.Shows(text));
    run.Press("Confirm");
  }
  EXPECT_TRUE(Managers::Popup().PopupList.empty());
}

TEST(ShopRefillTest, TicketMachineChecksBeforeItAsksAndSkipsOnlyAfterAWhile) {
  ShopApp run;
  Kavrin::FreeChargeEventInfo_Ntf event;
  event.ticket = 3;
  event.BronzeLimit = event.SilverLimit = 1;
  event.BronzePrice = 2;
  event.SilverPrice = 5;
  run.Me().FreeChargeEventInfo = event;
  run.op.Answer(Kavrin::Lobby::GetFreeChargeEvent_UseTicket_Ans());
  auto& machine = *Managers::AssetBundle().InstantiateFromBundle<FreeChargeEventTicketUseComponent>(
      "FreeChargeEventTicketUseComponent");
  machine.Init();
  // Index 2 has no limit set in the event above, so its button can't be pressed.
  EXPECT_FALSE(machine.BtnReward[2]->interactable);
  // Index 1 is silver at a price of 5. With 3 tickets 2 are missing, and this has to be told
  // before any question or request. Bronze at 2 can be paid, so the press below leads to the
  // question.
  machine.OnClickTicketUseButton(1);
  EXPECT_TRUE(run.app.Sees("You need 2 more tickets."));
  run.app.Run(3);
  machine.OnClickTicketUseButton(0);
  run.Settle();
  run.Press("Spend");
  EXPECT_TRUE(run.op.Take<Kavrin::Lobby::GetFreeChargeEvent_UseTicket_Req>());

  machine.TicketUseEffect(700);
  // Pressed as soon as the effect starts, so it must be ignored, and the win is still hidden a
  // second later. The second press comes late enough to end the effect.
  machine.OnClickSkipButton();
  run.app.Run(1);
  EXPECT_FALSE(run.app.Shows("You have won"));
  machine.OnClickSkipButton();
  EXPECT_TRUE(run.app.Sees("You have won 700.", 1));
  machine.TicketUseEffect(800);
  EXPECT_TRUE(run.app.Sees("You have won 800."));
}

TEST(ShopPlayTest, RandomPressesKeepTheBalancesInStep) {
  ShopApp run;
  // A fixed seed repeats the same presses in every run, so a failure can be reproduced.
  std::mt19937 random(19);
  for (int press = 0; press < 500; ++press, run.app.Run(0.5)) {
    // Random presses may close everything. A tab from 0 to 6 is then opened, so that there is
    // something of the shop to press.
    if (Managers::Popup().PopupList.empty()) {
      PopupShop::Open(static_cast<Kavrin::ShopGroupCode>(random() % 7));
      run.Settle();
    }
    UseAnyControl(random, [](auto&, const ScreenItem& item) {
      return item.name != "_btnCoin" && item.name != "_btnBank";  // other features
    });
  }
  run.Settle();
  const Kavrin::UserInfo_VPClient& account = run.Player().account;
  // Makes sure that the presses got as far as a purchase; without one the balances below would
  // agree without proving much.
  EXPECT_TRUE(run.Customer().hasBought);
  EXPECT_EQ(run.Me().Money(), account.money);
  EXPECT_EQ(run.Me().Coin(), account.coin);
  // The client shows one number for crystals, while the account keeps the purchased ones apart, so
  // the two are added.
  EXPECT_EQ(run.Me().Crystal(), account.crystal + account.crystal_purchase);
}

}  // namespace
}  // namespace client
