/*
 * Plays purchases by pressing the shop's own buttons, with a practice operator, a payment platform
 * and a phone store answering behind them. A store purchase is registered with Purchase_Req, paid,
 * checked through a receipt and delivered by VerifyTransactions_Req, while goods paid in the game
 * go through BuyItem_Req. Tests break this chain at a chosen point with a refusal, silence, a
 * delay or a closed connection, then check that goods arrive once and nothing is paid twice. The
 * player's data exists on both sides: run.Player() and run.Customer() are the operator's, run.Me()
 * is the client's.
 */
#include "app/device/publisher.h"
#include "app/navigation/login_scene_param.h"
#include "app/popups/loading.h"
#include "engine/platform/device.h"
#include "engine/text/datetime.h"
#include "features/profile/equipment/avatar_selector_view.h"
#include "features/profile/popup_profile.h"
#include "features/profile/sign_out.h"
#include "features/shop/goods/popup_goods_info.h"
#include "features/shop/shop_app.h"
#include "features/shop/shop_tasks.h"
#include "features/social/storage/popup_inventory.h"
#include "platform_sdk/core/locale.h"
#include "platform_sdk/iap/iap.h"
#include "platform_sdk/vyrex_helper.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/Lobby/BillingLocationLog_Req.h"
#include "protocol/Kavrin/Lobby/BuyItem_Req.h"
#include "protocol/Kavrin/Lobby/PurchaseCancel_Req.h"
#include "protocol/Kavrin/Lobby/Purchase_Req.h"
#include "protocol/Kavrin/Lobby/VerifyTransactions_Req.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;

constexpr int kCrystalBag = 2002;  // 120 crystals for 11,000 won
constexpr int kFox = 1001;         // an avatar and 500 million FyxCoins for 30 crystals

// Adds the coupon to the operator's record and then copies the whole list into the client's bag,
// so that both sides know it. The number tells single coupons apart; the itemID sets the kind, for
// instance 11 for 5 % and 13 for 10 %.
void GiveCoupon(ShopApp& run, int no, int itemID, std::string end = "2999-01-01 00:00:00") {
  Kavrin::UserItem& coupon = run.Player().items.emplace_back();
  coupon.no = no;
  coupon.itemID = itemID;
  coupon.useExpirationDate = std::move(end);
  run.Me().ItemBag = run.Player().items;
}

TEST(ShopPurchaseTest, FromTheShopButtonToTheNewBalance) {
  ShopApp run;
  run.Press("Shop");
  EXPECT_TRUE(run.Shows("₩5,500"));
  run.Player().account.members_limitGoldBank = 0;  // a server may leave it out
  run.PressBuy(kCrystalBag);
  run.Press("Buy", "Pay");
  EXPECT_TRUE(run.Shows("You have bought Bag of crystals."));
  run.Press("btnConfirm");
  // The 100 crystals a run starts with plus the 120 of the bag.
  EXPECT_EQ(run.Me().Crystal(), 220);
  EXPECT_TRUE(run.Shows("220"));
  // The operator's 0 above stands for a value left out and must not overwrite the one the client
  // has.
  EXPECT_GT(run.Me().userInfo_client.members_limitGoldBank, 0);
  EXPECT_EQ(run.Customer().paidThisMonth, 11'000);
  EXPECT_EQ(run.op.Take<Purchase_Req>()->data.itemId, "krw_11000");
  EXPECT_EQ(run.op.Take<BillingLocationLog_Req>()->transactionID,
            run.platform.payments.Orders().back().orderId);
  // A payment still open in the store would be replayed later, so a finished purchase has to close
  // it.
  EXPECT_TRUE(run.phone.store.Open().empty());
  // Purchase tokens must not reach the log; an empty line means that none was found.
  EXPECT_EQ(run.LogLineWith("token-tx-"), "");
}

TEST(ShopPurchaseTest, BackingOutCostsNothing) {
  ShopApp run;
  run.PressBuy(kCrystalBag);
  run.Press("Close");
  EXPECT_TRUE(run.Shows("You have cancelled the purchase."));
  run.CloseAll();
  // Closed before registration, so there is nothing to cancel. In the loop below the order is
  // already registered when the payment fails, and the operator has to be told.
  EXPECT_FALSE(run.op.Take<Purchase_Req>());
  for (std::string_view answer : {"Cancel the payment", "Decline the card"}) {
    run.PressBuy(kCrystalBag);
    run.Press("Buy", answer, "btnConfirm");
    EXPECT_TRUE(run.op.Take<PurchaseCancel_Req>()) << answer;
  }
  EXPECT_EQ(run.Me().Crystal(), 100);
  EXPECT_TRUE(run.platform.payments.Orders().empty());
}

TEST(ShopPurchaseTest, EveryRefusalOfTheServerHasItsPopup) {
  struct {
    int code;
    std::string_view text;
    // Whether the client follows the refusal with PurchaseCancel_Req. It does not for 31, 32 and
    // 2010.
    bool isAbandoned;
  } registrations[] = {{3, "NETWORK_ERROR_INSPECT", true},
                       {31, "VYREX_AUTH_CERTIFICATION", false},
                       {32, "VYREX_AUTH_CERTIFICATION", false},
                       {1501, "SHOP_ERROR_SHOP_ANOTHER_PURCHASE", true},
                       {1502, "SHOP_ERROR_SHOP_OVER_DAY_FOR_PURCHASE", true},
                       {2005, "SHOP_ERROR_BILLING_OVER_RECV_PRESENT", true},
                       {2006, "SHOP_ERROR_BILLING_OVER_PRESENT", true},
                       {2008, "ErrorCode_Billing_Setting", true},
                       {2010, "POPUP_PAYMENTLIMIT_TITLE", false}};
  ShopApp run;
  for (const auto& each : registrations) {
    Purchase_Ans refusal;
    refusal.errorCode = each.code;
    // The refusal has to be in place before the press that sends the request.
    run.op.Answer(refusal);
    run.PressBuy(kCrystalBag);
    run.Press("Buy");
    EXPECT_TRUE(run.Shows(run.Text(each.text))) << each.code;
    EXPECT_EQ(run.op.Take<PurchaseCancel_Req>() != nullptr, each.isAbandoned) << each.code;
    run.CloseAll();
  }
  std::pair<int, std::string_view> purchases[] = {
      {3, "NETWORK_ERROR_INSPECT"},        {31, "VYREX_AUTH_CERTIFICATION"},
      {32, "VYREX_AUTH_CERTIFICATION"},    {1007, "SHOP_ERROR_NOT_ENOUGH_CRYSTAL"},
      {1012, "SHOP_ERROR_USER_NOT_FOUND"}, {1013, "SHOP_ERROR_OVER_MONEY"}};
  for (auto [code, text] : purchases) {
    BuyItem_Ans refusal;
    refusal.errorCode = code;
    run.op.Answer(refusal);
    // Goods 6002 are not paid in the store, so the refusal comes as a BuyItem_Ans.
    run.PressBuy(6002);
    run.Press("Buy");
    EXPECT_TRUE(run.Shows(run.Text(text))) << code;
    run.CloseAll();
  }
  // After all the refusals of both kinds the balance is still the one from the start.
  EXPECT_EQ(run.Me().Crystal(), 100);
}

TEST(ShopPurchaseTest, LimitsRefuseBeforeAnythingIsPaid) {
  ShopApp run;
  // With the bag's 11,000 won the month would come to 506,000.
  run.Customer().paidThisMonth = 495'000;
  run.PressBuy(kCrystalBag);
  run.Press("Buy");
  EXPECT_TRUE(run.Shows("Monthly payment limit"));
  EXPECT_TRUE(run.Shows("495"));
  run.CloseAll();

  // The fox brings 500 million, which would leave the balance exactly one above the limit.
  run.Me().SetMoney(practice::Shop::kMoneyLimit - 500'000'000 + 1);
  run.PressBuy(kFox);
  run.Press("_btnPurchase", "Buy", "See memberships");
  EXPECT_TRUE(run.Shows(run.Text("SHOP_TAB_NOTE_3")));
  run.CloseAll();

  // One crystal short of the fox's price of 30. The high balance from the step before still
  // stands, so the missing crystals have to be noticed ahead of the limit.
  run.Me().SetCrystal(29, 0);
  run.PressBuy(kFox);
  run.Press("_btnPurchase", "btnConfirm");
  EXPECT_TRUE(run.Shows(run.Text("SHOP_TAB_NOTE_2")));
  // The limits are checked on the client: neither a request nor a store order may have gone out.
  EXPECT_FALSE(run.op.Take<BuyItem_Req>());
  EXPECT_TRUE(run.platform.payments.Orders().empty());
}

TEST(ShopPurchaseTest, ABlockedCountryOrAWarnedGuestRegistersNothing) {
  ShopApp run;
  vyrex::Locale::Current().vyrexCountryCode = "MY";
  run.PressBuy(kCrystalBag);
  run.Press("Buy");
  EXPECT_TRUE(run.Shows(run.Text("SHOP_ERROR_PURCHASE_RESTRICTED_COUNTRY")));
  run.Press("btnConfirm");

  vyrex::Locale::Current().vyrexCountryCode = "KR";
  // The guest warning belongs to this publisher, so it is put in place before the second attempt.
  Managers::Publisher().Replace(std::make_unique<AppStorePublisher>());
  run.PressBuy(kCrystalBag);
  run.Press("Buy");
  EXPECT_TRUE(run.Shows(run.Text("SHOP_ERROR_APP_STORE_GUEST_ACCOUNT")));
  run.Press("Cancel");
  EXPECT_EQ(Managers::Popup().PopupList.size(), 1u);  // the shop
  EXPECT_FALSE(run.op.Take<Purchase_Req>());

  // The warning is a question and not a refusal: confirming it leads on to the payment.
  run.PressBuy(kCrystalBag);
  run.Press("Buy", "btnConfirm", "Pay");
  EXPECT_EQ(run.Me().Crystal(), 220);
}

TEST(ShopPurchaseTest, APublisherWithoutAStoreSellsInTheWebShop) {
  ShopApp run;
  Managers::Publisher().Replace(std::make_unique<OneStorePublisher>());
  vyrex::VyrexIAPSettings settings;
  settings.SetMarketStore(vyrex::StoreOption::OneStore);
  // The store was initialised with other settings when the run began, so it is started again with
  // the new ones.
  Forget(vyrex::IAP::InitializePurchase(settings));

  run.PressBuy(kCrystalBag);
  // Closing the web page counts as a cancelled payment, and the registered order is withdrawn as
  // in the other stores.
  run.Press("Buy", "Close the page");
  EXPECT_TRUE(run.Shows(run.Text("VYREX_IAP_ERROR_VANTRY_PURCAHSE_CANCEL")));
  EXPECT_TRUE(run.op.Take<PurchaseCancel_Req>());
  run.Press("btnConfirm");

  run.PressBuy(kCrystalBag);
  run.Press("Buy", "Pay");
  EXPECT_TRUE(run.Shows("You have bought Bag of crystals."));
  EXPECT_EQ(run.Me().Crystal(), 220);
}

TEST(ShopPurchaseTest, TheCertificationPageTellsHowItEnded) {
  std::pair<std::string_view, std::string_view> ends[] = {
      {"Prove who you are", "VYREX_AUTH_CERTIFICATION_SUCCESS"},
      {"Fail the check", "VYREX_AUTH_CERTIFICATION_FAIL"}};
  ShopApp run;
  for (auto [answer, text] : ends) {
    Purchase_Ans refusal;
    // This refusal leads to the certification page; btnConfirm opens it and the last press decides
    // how the check ends.
    refusal.errorCode = 31;
    run.op.Answer(refusal);
    run.PressBuy(kCrystalBag);
    run.Press("Buy", "btnConfirm", answer);
    EXPECT_TRUE(run.Shows(run.Text(text)));
    run.CloseAll();
  }
}

TEST(ShopPurchaseTest, AStoreThatFailedAtTheLoginStartsWithAPurchaseAndSellsNothingTwice) {
  ShopApp run;
  VerifyTransactions_Ans refusal;
  refusal.errorCode = 2002;
  // The bag is paid but its delivery refused, which leaves an open payment for the steps below.
  // FollowRule then gives the request back to the operator's normal handling.
  run.op.Answer(refusal);
  run.PressBuy(kCrystalBag);
  run.Press("Buy", "Pay");
  run.CloseAll();
  run.op.FollowRule<VerifyTransactions_Req>();
  EXPECT_EQ(run.Me().Crystal(), 100);

  // Starts the store while its product list answers 503, so that it stays uninitialised. The
  // disturbance is lifted before returning, which lets the next purchase start the store again.
  auto failToStart = [&] {
    run.platform.Disturb("/products", [](auto& answer) { answer = {.status = 503}; });
    Forget(vyrex::IAP::InitializePurchase(VyrexHelper::GetVyrexIAPSettings()));
    run.Settle();
    run.platform.DisturbNothing();
    EXPECT_FALSE(Managers::VyrexIAP().IsInitailized());
  };
  // 100 + 120 = 220 is the bag paid for above, and 220 + 120 = 340 a second one.
  for (int crystals : {220, 340}) {  // what is paid already, then another bag
    failToStart();
    run.PressBuy(kCrystalBag);
    // In the first round pressing the price is enough: the store starts, finds the open payment
    // and delivers it without asking for another.
    if (crystals > 220) run.Press("Buy", "Pay");
    EXPECT_TRUE(run.Shows("You have bought Bag of crystals."));
    run.CloseAll();
    EXPECT_EQ(run.Me().Crystal(), crystals);
  }
  // One order from the beginning and one from the second round; a third would mean that the open
  // payment was charged again.
  EXPECT_EQ(run.platform.payments.Orders().size(), 2u);
}

TEST(ShopPurchaseTest, APaymentCutOffFromTheServerArrivesAtTheNextLogin) {
  ShopApp run;
  // The connection ends when the payment is made but not yet verified.
  run.op.On<VerifyTransactions_Req>(
      [](practice::Session& client, const VerifyTransactions_Req&) { client.Close(); });
  run.PressBuy(kCrystalBag);
  run.Press("Buy", "Pay");
  EXPECT_TRUE(run.Sees("TEXT_SCMHND_SOCKET_ERROR"));
  // A loading indicator left on screen would block the player after the connection is gone.
  EXPECT_FALSE(Managers::Indicator().IsShow());
  EXPECT_EQ(run.Me().Crystal(), 100);

  // Restored before the login, because the replay sends the same request and would otherwise be
  // cut off again.
  run.op.FollowRule<VerifyTransactions_Req>();
  run.Press("btnConfirm");
  ASSERT_TRUE(run.Reaches("Scene_Login"));
  run.Settle();
  run.Press("Connect again");
  // The delivery may come after the lobby has opened, so both conditions are awaited together.
  EXPECT_TRUE(
      run.app.Until([&] { return run.IsIn("Scene_Lobby") && run.Me().Crystal() == 220; }, 60))
      << run.app.ScreenInWords();
}

TEST(ShopPurchaseTest, ASlowPaymentServiceHoldsNobodyUpAtTheLogin) {
  ShopApp run;
  // The first check fails, which leaves the payment open for the login to replay.
  run.platform.Disturb("/receipt", [](auto& answer) { answer = {.status = 503}; }, 1);
  run.PressBuy(kCrystalBag);
  run.Press("Buy", "Pay");
  run.CloseAll();
  // The replayed check takes 20, but the lobby has to open within 15. The login therefore cannot
  // wait for it, and the crystals are still missing on arrival.
  run.platform.Disturb("/receipt", [](auto& answer) { answer.delay = 20; });
  GoToLoginScene();
  run.Settle();
  run.Press("Connect again");
  ASSERT_TRUE(run.app.Until([&] { return run.IsIn("Scene_Lobby"); }, 15));
  EXPECT_EQ(run.Me().Crystal(), 100);
  EXPECT_TRUE(run.app.Until([&] { return run.Me().Crystal() == 220; }, 20));
}

TEST(ShopPurchaseTest, APaymentThatOutlastsTheSignOutWaitsForItsBuyer) {
  ShopApp run;
  // ASSERT_TRUE inside the lambda leaves only the lambda, so after a failure here the test itself
  // goes on.
  auto signOut = [&] {
    run.CloseAll();
    Forget(SignOutOfPlatform());
    run.app.Run(1);
    GoToLoginScene();
    ASSERT_TRUE(run.Sees("LOGIN_AS_GUEST"));
    run.app.Run(1);
  };
  // Long enough for the buyer to sign out and another account to sign in before the receipt is
  // answered.
  run.platform.Disturb("/receipt", [](auto& answer) { answer.delay = 15; }, 1);
  run.PressBuy(kCrystalBag);
  run.Press("Buy", "Pay");
  signOut();
  run.Press("Sign in with VanTry", "Sign in");
  ASSERT_TRUE(run.Reaches("Scene_Lobby"));
  // Outlasts the delay of 15, so the receipt arrives while the other account is signed in. It must
  // not be verified there, or the crystals would go to the wrong player.
  run.app.Run(20);
  EXPECT_FALSE(run.op.Take<VerifyTransactions_Req>());
  EXPECT_EQ(run.Me().Crystal(), 100);

  signOut();
  run.Press("Guest");
  ASSERT_TRUE(run.Reaches("Scene_Lobby"));
  EXPECT_EQ(run.Me().Crystal(), 220);
}

TEST(ShopPurchaseTest, APaymentCutOffByAChangeOfNetworkArrivesInTheLobby) {
  ShopApp run;
  run.op.Ignore<VerifyTransactions_Req>();
  run.PressBuy(kCrystalBag);
  run.Press("Buy", "Pay");
  // The first request has already been swallowed, so only a repeated one can bring the crystals.
  run.op.FollowRule<VerifyTransactions_Req>();
  Device::Current().reachability = Reachability::NotReachable;
  // Gives the app time to notice the loss before the network returns; without it the change could
  // pass unseen.
  run.Settle();
  Device::Current().reachability = Reachability::ReachableViaCarrier;
  EXPECT_TRUE(run.app.Until([&] { return run.Me().Crystal() == 220; }, 10));
  EXPECT_TRUE(run.IsIn("Scene_Lobby"));
  run.Settle();
  EXPECT_TRUE(run.Shows("220"));
}

TEST(ShopPurchaseTest, TheBestUnexpiredCouponIsUsedOnce) {
  ShopApp run;
  GiveCoupon(run, 71, 11);
  GiveCoupon(run, 72, 10);
  // The strongest of the three, but long expired, so the choice falls on 11.
  GiveCoupon(run, 73, 13, "2001-01-01 00:00:00");
  const int64_t before = run.Me().Money();
  run.PressBuy(kFox);
  EXPECT_TRUE(run.Shows("5% coupon") && run.Shows("525M in all")) << run.app.ScreenInWords();
  run.Press("_btnPurchase", "Buy", "btnConfirm");
  // 500 million plus 5 % of it, 25 million.
  EXPECT_EQ(run.Me().Money() - before, 525'000'000);
  EXPECT_EQ(run.Me().Crystal(), 70);
  EXPECT_FALSE(run.Me().HasItem(11));
  EXPECT_TRUE(run.Me().HasItem(1505));
  EXPECT_FALSE(run.app.Shows("About the Fox avatar"));
}

TEST(ShopPurchaseTest, ATravellerUsesHisNewAvatarAtOnce) {
  ShopApp run;
  // If a Korean time were read as a local one, an avatar bought now would seem to start 17 hours
  // from now.
  SetDeviceZone(TimeSpan(-8, 0, 0));  // Los Angeles, while the operator is in Korea
  run.PressBuy(kFox);
  run.Press("_btnPurchase", "Buy", "btnConfirm");
  run.CloseAll();
  PopupProfile::Open(PopupProfile::CategoryType::Basic);
  run.Settle();
  auto avatars = World::Current().FindComponent<AvatarSelectorView>()->_listView;
  // The new avatar is expected at the end of the list, which has to be scrolled there before its
  // button can be pressed.
  avatars->MoveToItem(avatars->ItemCount() - 1);
  run.Press("Fox avatar");
  // Checked on the operator's side, so the choice has been sent and accepted and not merely drawn.
  EXPECT_EQ(run.Player().account.curAvatarItemGroupCode, 1505);
}

TEST(ShopPurchaseTest, PaidGoodsComeAfterASilenceAndWithoutARefusedCoupon) {
  const practice::Operator::Mishap silence{.request = "VerifyTransactions_Req", .isSilent = true};
  const practice::Operator::Mishap couponHasExpired{.request = "VerifyTransactions_Req",
                                                    .errorCode = 4042};
  // The money arrives in both rounds. After the silence the coupon is used up with it; after error
  // 4042 it is still in the bag, so the goods were delivered without it.
  for (const auto& mishap : {silence, couponHasExpired}) {
    SCOPED_TRACE(mishap.errorCode);
    ShopApp run;
    GiveCoupon(run, 71, 11);
    const int64_t before = run.Me().Money();
    run.op.nextMishap = mishap;
    run.PressBuy(1003);
    run.Press("_btnPurchase", "Buy", "Pay");
    // Long enough for the unanswered request to time out and for the goods to follow.
    run.app.Run(20);
    EXPECT_GT(run.Me().Money(), before);
    EXPECT_EQ(run.Me().HasItem(11), !mishap.isSilent);
    EXPECT_EQ(run.app.Shows(run.Text("NETWORK_ERROR_TIMEOUT")), mishap.isSilent);
    EXPECT_EQ(run.app.TookError("timed out"), mishap.isSilent);
    if (mishap.isSilent)
      EXPECT_FALSE(Managers::Popup().FindPopup<GoodsPopup>(PopupShopItemInfoForCoupon::PopupName))
          << "it would sell the same goods again";
  }
}

TEST(ShopPurchaseTest, AReplayDuringThePaymentTakesNoCouponFromIt) {
  ShopApp run;
  GiveCoupon(run, 71, 11);
  // Keeps the purchase waiting for its receipt while the replay below runs.
  run.platform.Disturb("/receipt", [](auto& answer) { answer.delay = 5; });
  run.PressBuy(1003);
  run.Press("_btnPurchase", "Buy", "Pay");
  // If the replay verified the order by itself, the coupon chosen for the purchase would be lost
  // to it, or the purchase would be refused as delivered already.
  Forget(ShopTasks::ReplayPurchases());  // as after a new login: the order is listed already
  run.app.Run(10);
  EXPECT_FALSE(run.Me().HasItem(11));
  EXPECT_FALSE(run.app.Shows(run.Text("SHOP_ERROR_VERIFY_TRANSACTIONS_FAIL")));
}

TEST(ShopPurchaseTest, APaymentThatIsCheckedLaterKeepsItsCoupon) {
  ShopApp run;
  GiveCoupon(run, 71, 11);
  run.platform.Disturb("/receipt", [](auto& answer) { answer = {.status = 503}; });
  run.PressBuy(1003);
  run.Press("_btnPurchase", "Buy", "Pay");
  EXPECT_TRUE(run.Shows("A payment is still being checked."));
  run.CloseAll();
  // The coupon is spent only on delivery, so an unchecked payment leaves it in the bag. It must
  // still be tied to the order, for the replay below uses it up.
  EXPECT_TRUE(run.Me().HasItem(11));
  // Lifted first, or the replay would meet the same 503.
  run.platform.DisturbNothing();
  Forget(ShopTasks::ReplayPurchases());  // as a new login does
  run.Settle();
  EXPECT_TRUE(run.Me().HasItem(1506));
  EXPECT_FALSE(run.Me().HasItem(11));
}

TEST(ShopPurchaseTest, ANoticeInPlaceOfTheShopsMessageStays) {
  ShopApp run;
  for (int goodsID : {kCrystalBag, 6001}) {  // a question, and that there are too few chips
    SCOPED_TRACE(goodsID);
    run.Me().SetCoin(0);
    run.PressBuy(goodsID);
    // Opened while the shop still waits for an answer to its own message. The shop must neither
    // close this popup nor take its appearance for a yes.
    Managers::Popup().CreateBasicMsgPopup("", "The server closes soon.");
    run.Settle();
    EXPECT_TRUE(run.Shows("The server closes soon."));
    run.CloseAll();
  }
  EXPECT_FALSE(run.op.Take<Purchase_Req>());
}

TEST(ShopPurchaseTest, GoodsWithoutFyxCoinsTakeNoCouponAndNameTheirPrice) {
  ShopApp run;
  GiveCoupon(run, 71, 11);
  run.app.Press(run.Row(6001)._btnInfo);
  run.Settle();
  // Coupons raise FyxCoins, so goods that contain none show no such line.
  EXPECT_FALSE(run.app.Shows(run.Text("ITEM_FYXCOIN")));
  EXPECT_TRUE(run.Shows("1M chips"));

  run.Press("_btnPurchase", "Buy");
  EXPECT_TRUE(run.Shows("Look in your storage box."));
  run.CloseAll();
  // These goods go to the storage box and enter the bag only when they are received there.
  EXPECT_FALSE(run.Me().HasItem(2507));
  PopupInventory::Open();
  run.Settle();
  run.Press("Receive");
  EXPECT_TRUE(run.Me().HasItem(2507));
  // Another can be given away.
  run.CloseAll();
  EXPECT_TRUE(CanPress(run.Row(6001)._btnPurchase));
  EXPECT_TRUE(run.Shows("Black skull deck (for good, you have it)"));
  EXPECT_TRUE(run.Shows("Christmas deck (for good)"));
}

TEST(ShopPurchaseTest, DetailsCountTheGoodsOwnBonusWithoutTheCoupons) {
  ShopApp run;
  GiveCoupon(run, 71, 13);  // 10 %
  run.app.Press(run.Row(1003)._btnInfo);
  run.Settle();
  auto& details = *Managers::Popup().FindPopup<PopupShopItemInfoForCoupon>(
      PopupShopItemInfoForCoupon::PopupName);
  EXPECT_EQ(details._txtFyxcoin->text, "10B");
  // The goods' own bonus alone. The total is 10B + 1B + 1B, the last being the coupon's 10 % of
  // the 10B and not of the 11B.
  EXPECT_EQ(details._txtFyxcoinBonus->text, "1B");
  EXPECT_EQ(details._txtFyxcoinTotal->text, "12B in all");
  run.CloseAll();
  run.app.Press(run.Row(kCrystalBag)._btnInfo);
  run.Settle();
  EXPECT_TRUE(run.Shows("120"));
}

TEST(ShopPurchaseTest, AnAnswerCountsAfterItsPopupsHaveClosed) {
  ShopApp run;
  run.op.On<BuyItem_Req>([](practice::Session& client, const BuyItem_Req&) {
    auto answer = std::make_shared<BuyItem_Ans>();
    // An arbitrary amount that can only come from this answer.
    answer->userGoodsInfo.money = 42;
    client.SendLater(5, answer);
  });
  run.PressBuy(kFox);
  run.Press("_btnPurchase", "Buy");
  // Closes the popups that started the purchase before the answer, sent 5 later, arrives; the new
  // balance must not depend on them.
  run.CloseAll();
  run.app.Run(5);
  EXPECT_EQ(run.Me().Money(), 42);
}

TEST(ShopPurchaseTest, SilenceLocksNothingAndASecondPressSendsNothing) {
  ShopApp run;
  run.op.Ignore<BuyItem_Req>();
  Ref<Button> freeTicket = run.Row(5001)._btnPurchase;
  run.app.Press(freeTicket);
  run.app.Step();
  // The first press is still unanswered, so the button refuses a second one.
  EXPECT_FALSE(engine::Press(freeTicket));
  run.app.Run(16);
  EXPECT_TRUE(run.app.TookError("timed out"));
  run.Press("OK");

  run.op.FollowRule<BuyItem_Req>();
  const int64_t before = run.Me().Coin();
  // A free ticket is bought by this one press, without a question. That it works shows that the
  // timeout has released the button.
  run.PressBuy(5001);
  EXPECT_GT(run.Me().Coin(), before);
  EXPECT_EQ(run.Me().Coin(), run.Player().account.coin);
  EXPECT_TRUE(run.Shows(run.Text("SCRATCH_GUIDE")));
  run.CloseAll();
  run.CloseAll();
  EXPECT_FALSE(run.Row(5001)._btnPurchase->object->IsActive());  // until tomorrow
}

TEST(ShopPurchaseTest, GoodsThatCameTooLateAreNotOfferedAgain) {
  ShopApp run;
  Ref<Button> freeTicket = run.Row(5001)._btnPurchase;
  // The answer comes just after the client has given up, and 18 covers both. The late answer must
  // still take the used-up ticket out of the shop.
  run.op.latency = 16;
  run.app.Press(freeTicket);
  run.app.Run(18);
  EXPECT_TRUE(run.app.TookError("timed out"));
  EXPECT_FALSE(freeTicket->object->IsActive());
}

TEST(ShopPurchaseTest, WhatIsAnsweredLateIsPaidOnceAndCanThenBeBoughtAgain) {
  constexpr int kTicket = 5002;  // 10 crystals
  // A marker and not a latency: 0 would mean an answer at once, so this case ignores the requests
  // instead.
  constexpr double kNever = 0;
  for (int goodsID : {kCrystalBag, kTicket})
    for (double delay : {16., 24., 50., kNever}) {
      SCOPED_TRACE(Format("{0} after {1} s", goodsID, delay));
      ShopApp run;
      const bool isInStore = goodsID == kCrystalBag;
      // A reference to the operator's count, so it follows the purchases during the run.
      int& timesBought = run.Customer().goods[goodsID].purchaseCount;
      run.PressBuy(goodsID);
      if (isInStore) run.Press("Buy");
      // Set only now, so that in the store case the registration has been answered and the delay
      // meets the delivery.
      run.op.latency = delay;
      if (delay == kNever) run.op.Ignore<BuyItem_Req>();
      if (delay == kNever) run.op.Ignore<VerifyTransactions_Req>();
      run.Press(isInStore ? "Pay" : "Buy");
      // Outlasts the client's timeout, so answers slower than that count as failed at first.
      run.app.Run(16);
      run.op.latency = 0;
      run.op.FollowRule<BuyItem_Req>();

      // Does what a player would: dismisses the timeout and presses the price again. That press
      // has to wait for or fetch the earlier purchase and not start a new one.
      while (run.app.Shows(run.Text("NETWORK_ERROR_TIMEOUT"))) {
        EXPECT_TRUE(run.app.TookError("timed out"));
        run.Press("OK");
        run.PressBuy(goodsID);
        run.app.Until([] { return !Managers::Indicator().IsShow(); }, 60);
        run.app.Run(1);
        run.op.FollowRule<VerifyTransactions_Req>();  // until here, only this was left unanswered
      }
      // This request never reached the shop's books, so pressing the price asks the ordinary
      // question again.
      if (delay == kNever && !isInStore) run.Press("Buy");  // the first one was lost
      EXPECT_TRUE(run.Shows("You have bought")) << run.app.ScreenInWords();
      EXPECT_EQ(timesBought, 1);
      run.Press("OK");
      if (!isInStore) EXPECT_TRUE(run.Shows(run.Text("SCRATCH_GUIDE")));

      // Longer than the slowest answer of 50, so a straggler has come in before the second
      // purchase and cannot be mistaken for it.
      run.app.Run(60);
      run.CloseAll();
      run.PressBuy(goodsID);
      run.Press("Buy");
      if (isInStore) run.Press("Pay");
      EXPECT_TRUE(run.Shows("You have bought"));
      EXPECT_EQ(timesBought, 2);
      // A ticket is paid in crystals and leaves no store order.
      EXPECT_EQ(run.platform.payments.Orders().size(), isInStore ? 2u : 0u);
    }
}

TEST(ShopPurchaseTest, ATicketThatCameLateDoesNotShowThePrizeOfTheNext) {
  constexpr int kSilver = 5002, kGold = 5003;
  ShopApp run;
  run.PressBuy(kSilver);
  // Slower than the timeout but answered within the 25 below, so the silver ticket is booked while
  // the client believes that it failed.
  run.op.latency = 20;
  run.Press("Buy");
  run.op.latency = 0;
  run.app.Run(25);
  EXPECT_TRUE(run.app.TookError("timed out"));
  run.CloseAll();
  run.PressBuy(kGold);
  run.Press("Buy", "OK");
  EXPECT_TRUE(run.Shows(run.Text("SCRATCH_GUIDE")));
  run.CloseAll();
  // The price now announces the late silver ticket and buys none. Its scratch card must stay
  // closed, since the prize at hand by then is that of the gold one.
  run.PressBuy(kSilver);
  EXPECT_TRUE(run.Shows("You have bought Silver ticket."));
  run.Press("OK");
  EXPECT_FALSE(run.app.Shows(run.Text("SCRATCH_GUIDE")));
}

TEST(ShopPurchaseTest, WhatIsBoughtWhenTheConnectionEndsIsPaidOnce) {
  constexpr int kTicket = 5002;
  ShopApp run;
  run.op.On<BuyItem_Req>([](practice::Session& client, const BuyItem_Req&) {
    practice::Shop& shop = practice::Shop::Current();
    // Books the ticket first and closes afterwards, so the operator counts a purchase whose answer
    // the client may never see.
    shop.Deliver(client, *shop.Find(kTicket), 0);
    client.Close();
  });
  run.PressBuy(kTicket);
  run.Press("Buy");
  EXPECT_TRUE(run.Sees("TEXT_SCMHND_SOCKET_ERROR"));
  run.op.FollowRule<BuyItem_Req>();
  run.Press("btnConfirm");
  ASSERT_TRUE(run.Reaches("Scene_Login"));
  run.Settle();
  run.Press("Connect again");
  ASSERT_TRUE(run.Reaches("Scene_Lobby"));
  run.app.Run(8);
  run.CloseAll();
  run.PressBuy(kTicket);
  EXPECT_TRUE(run.Shows("You have bought"));
  // Pressing the price after the login reported the earlier ticket; a count of 2 would mean that
  // it was charged again.
  EXPECT_EQ(run.Customer().goods[kTicket].purchaseCount, 1);
}

// The practice operator forgets balances with the run, so each run starts with 100 crystals.
TEST(ShopPurchaseTest, GoodsArriveOnceWhereverTheProgramEnds) {
  struct {
    const char* ends;
    std::function<void(ShopApp&)> disturb;
  } cases[] = {
      {"before the answer to the receipt",
       [](ShopApp& run) {
         run.platform.Disturb("/receipt", [](auto& answer) { answer.never = true; });
       }},
      {"before the verification", [](ShopApp& run) { run.op.Ignore<VerifyTransactions_Req>(); }},
      {"after a refused verification",
       [](ShopApp& run) {
         VerifyTransactions_Ans refusal;
         refusal.errorCode = 2002;
         run.op.Answer(refusal);
       }},
      {"after the delivery", [](ShopApp&) {}}};
  for (const auto& each : cases) {
    // mkdtemp overwrites the six X in place, so it needs a buffer that can be written to.
    std::string folder = testing::TempDir() + "shop-XXXXXX";
    ASSERT_TRUE(mkdtemp(folder.data()));
    int received = 0;
    // Each round is one life of the program: ShopApp is destroyed at its end, and only the folder
    // carries over to the next. The first start pays, the others just log in.
    for (int start = 0; start < 3; ++start) {
      ShopApp run(folder);
      if (start == 0) {
        each.disturb(run);
        run.PressBuy(kCrystalBag);
        run.Press("Buy", "Pay");
      }
      // Adds up what each start gained over its 100 crystals. Cut off before the delivery this is
      // 0 + 120 + 0, and after it 120 + 0 + 0; a second delivery would make 240.
      received += run.Me().Crystal() - 100;
      // The first start is left out because whether its goods have arrived depends on the case.
      if (start > 0) EXPECT_EQ(received, 120) << each.ends << ", start " << start;
    }
    std::filesystem::remove_all(folder);
  }
}

}  // namespace
}  // namespace client
