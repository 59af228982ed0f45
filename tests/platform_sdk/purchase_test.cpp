/*
 * Buys at a practice store and in web shops, and checks that each payment leads to one order and
 * one delivery, whatever goes wrong on the way. A purchase runs from the store's sheet to a
 * transaction, from there to the receipt sent to the service, and ends with an order that is
 * consumed on delivery. The transaction in the store is closed only after a clear answer to the
 * receipt, so it is the record from which an interrupted purchase is taken up again. Buyer
 * prepares a signed-in player with a store, and tests break single steps with Disturb or Refuse.
 */
#include <gmock/gmock.h>

#include "net/network_controller_lobby.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/exception_handlers.h"
#include "platform_sdk/iap/iap.h"
#include "platform_sdk/platform_app.h"
#include "practice/operator.h"
#include "protocol/Kavrin/Lobby/PurchaseCancel_Ans.h"
#include "protocol/Kavrin/Lobby/PurchaseCancel_Req.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;
using testing::HasSubstr;
using testing::Not;
using vyrex::IAPResult;
using vyrex::StoreOption;

constexpr const char* kProduct = "krw_3300";

// A signed-in player whose store is initialized. Two runs given the same data folder, one after
// the other, act as one installation that is started again. Buy opens the payment sheet and
// presses the control named by its argument, and DeliverPending hands out what is still owed.
struct Buyer : PhoneApp {
  explicit Buyer(StoreOption store = StoreOption::GooglePlayStore, std::string dataFolder = {})
      : PhoneApp({.dataFolder = std::move(dataFolder)}) {
    Finish(iap.Initialize({.storeOption = store}));
    // Leaves the store time to deliver transactions that were left open by an earlier run.
    app.Run(1);
  }
  VyrexIAPWrapper& iap = Managers::VyrexIAP();
  practice::Payments& payments = service.payments;

  IAPResult Buy(std::string answer) {
    return Play(vyrex::IAP::BuyProductID(kProduct, "guid-1"), answer);
  }
  // What the login does with the lobby server's help. Returns how many orders were delivered.
  int DeliverPending() {
    int delivered = 0;
    auto remain = Finish(iap.GetRemainTransactions());
    // An order counts only if Consume gives a value, so the sum tells how many deliveries really
    // took place and not how many were listed.
    for (const vyrex::KobAlItemData& item : remain->RemainTransactionList)
      delivered += payments.Consume(auth.GetPID(), item.OrderId).has_value();
    return delivered;
  }
  void ExpectNoSecretInLogs() {
    // Records and telemetry may be sent after the purchase has ended, so they get time to arrive
    // before they are searched.
    app.Run(2);
    std::string all = log;
    for (const Json& record : service.records) all += record.Write();
    for (const auto& report : phone.telemetry.reports)
      for (auto& [name, value] : report.properties) all += value;
    for (const auto& request : phone.telemetry.requests) all += request.url;
    // The access token is read from the current session. An empty one would be found in every
    // text, so call this while a player is signed in.
    for (std::string secret : {std::string("token-tx-"), std::string("signature"),
                               std::string("practice-sign-in"), auth.GetAccessToken()})
      EXPECT_THAT(all, Not(HasSubstr(secret)));
  }
};

TEST(PurchaseTest, TransactionStaysOpenUntilTheReceiptIsVerified) {
  Buyer run;
  EXPECT_EQ(run.iap.GetProductInfoFromLudraIAP(kProduct)->priceText, "₩3,300");
  size_t openWhileVerifying = 0;
  // The answer is left as it is. The hook only counts the open transactions at the moment the
  // receipt is being handled: one then, none once the result is back.
  run.service.Disturb("/receipt",
                      [&](auto&) { openWhileVerifying = run.device.store.Open().size(); });
  IAPResult result = run.Buy("Pay");
  ASSERT_TRUE(result.IsSuccess()) << result.message;
  EXPECT_EQ(openWhileVerifying, 1u);
  EXPECT_TRUE(run.device.store.Open().empty());
  EXPECT_EQ(result.KobAlItemData->ProductId, kProduct);
  EXPECT_EQ(result.KobAlItemData->OrderId, run.payments.Orders().at(0).orderId);
  EXPECT_EQ(run.payments.Orders().at(0).guid, "guid-1");
  EXPECT_THAT(run.log, HasSubstr("kobalReceipt_Sucess"));
  run.ExpectNoSecretInLogs();
}

TEST(PurchaseTest, OnlyARefusalClosesAnUnverifiedTransaction) {
  // Only the first answer is a verdict on the receipt. The others come from a gateway, a broken
  // connection, a network's sign-in page or a session that is not accepted, and say nothing about
  // the payment, so closing the transaction there would lose what the player has paid for.
  struct {
    HttpServer::Answer answer;
    bool staysOpen;
  } cases[] = {{{.status = 400, .body = R"({"error":{"code":"InvalidReceiptData"}})"}, false},
               {{.status = 401, .body = R"({"error":{"code":401}})"}, true},
               {{.status = 403}, true},
               {{.status = 403, .body = "<html>Forbidden</html>"}, true},
               {{.status = 403, .body = R"({"message":"Forbidden"})"}, true},
               {{.status = 503}, true},
               {{.body = "<html>Sign in to this network</html>"}, true},
               {{.body = R"({"orderId":"x"})", .cutAt = 3}, true}};
  for (auto& each : cases) {
    Buyer run;
    run.service.Disturb("/receipt", [&](auto& answer) { answer = each.answer; });
    IAPResult result = run.Buy("Pay");
    EXPECT_EQ(result.detailCode, each.staysOpen ? 1 : 604005) << each.answer.body;
    EXPECT_EQ(!run.device.store.Open().empty(), each.staysOpen) << each.answer.body;
    if (!each.staysOpen) EXPECT_EQ(result.message, "InvalidReceiptData");
    run.ExpectNoSecretInLogs();
    // With the service answering again, the transactions left open must yield one delivery and
    // then be closed.
    run.service.DisturbNothing();
    if (each.staysOpen) EXPECT_EQ(run.DeliverPending(), 1) << each.answer.body;
    EXPECT_TRUE(run.device.store.Open().empty());
  }
}

TEST(PurchaseTest, AnUnverifiedPaymentWaitsForThePlayerWhoPaid) {
  Buyer run;
  // A reference to the address in use: replacing it keeps the receipt from being sent, and the
  // saved value restores the connection later.
  std::string& service = vyrex::VyrexURLS::Current().GatrenURL;
  const std::string address = std::exchange(service, "file:///nowhere");
  run.Buy("Pay");
  service = address;
  run.Finish(run.auth.Logout(true));

  run.Finish(run.auth.Login(vyrex::AuthPlatform::Google));
  run.Finish(run.iap.Initialize({.storeOption = StoreOption::GooglePlayStore}));
  run.app.Run(1);  // the store delivers it again
  // The store offers the transaction to whoever is signed in. It must neither be delivered nor
  // booked as an order for the second player.
  EXPECT_EQ(run.DeliverPending(), 0);
  EXPECT_TRUE(run.payments.Orders().empty());
  run.Finish(run.auth.Logout(true));

  // The same guest signs in again, and only now is the receipt turned into an order.
  run.Finish(run.auth.Login(vyrex::AuthPlatform::Device));
  EXPECT_EQ(run.DeliverPending(), 1);
  EXPECT_TRUE(run.device.store.Open().empty());
}

TEST(PurchaseTest, GoodsArriveOnceWhereverTheProgramEnds) {
  // Starts the purchase without waiting for its end, so the surrounding block can destroy the run
  // in the middle of it. The steps let the sheet appear before the button is pressed.
  auto pay = [](Buyer& run) {
    Forget(vyrex::IAP::BuyProductID(kProduct, "guid-1"));
    run.app.Step(2);
    run.app.Press("Pay");
  };
  struct {
    const char* ends;
    std::function<int(Buyer&)> firstRun;  // answers what it has delivered
  } cases[] = {{"before the receipt has left",
                [&](Buyer& run) {
                  vyrex::VyrexURLS::Current().GatrenURL = "file:///nowhere";
                  pay(run);
                  EXPECT_TRUE(run.payments.Orders().empty());
                  return 0;
                }},
               {"before the answer to the receipt",
                [&](Buyer& run) {
                  // The service books the order and only its answer is lost, so the program ends
                  // not knowing that the receipt was accepted.
                  run.service.Disturb("/receipt", [](auto& answer) { answer.never = true; });
                  pay(run);
                  EXPECT_TRUE(run.app.Until([&] { return !run.payments.Orders().empty(); }));
                  return 0;
                }},
               {"before the delivery", [](Buyer& run) { return run.Buy("Pay"), 0; }},
               {"after the delivery, with the transaction still open", [](Buyer& run) {
                  run.service.Disturb("/receipt", [](auto& answer) { answer = {.status = 502}; });
                  run.Buy("Pay");
                  return run.DeliverPending();
                }}};
  for (auto& each : cases) {
    // mkdtemp replaces the X characters in place, so the string itself becomes the name of a fresh
    // folder, and no case sees the purchases of another.
    std::string folder = testing::TempDir() + "purchase-XXXXXX";
    ASSERT_TRUE(mkdtemp(folder.data()));
    int delivered = 0;
    {
      // The run lives in its own block: it has to be gone before the next one opens the same
      // folder.
      Buyer run(StoreOption::GooglePlayStore, folder);
      delivered += each.firstRun(run);
    }
    // The first restart makes up for a missing delivery. The second shows that nothing is
    // delivered or ordered twice: the sum stays 1 from the first restart on.
    for (int restart = 0; restart < 2; ++restart) {
      Buyer run(StoreOption::GooglePlayStore, folder);
      delivered += run.DeliverPending();
      EXPECT_EQ(delivered, 1) << each.ends;
      EXPECT_EQ(run.payments.Orders().size(), 1u) << each.ends;
      EXPECT_TRUE(run.device.store.Open().empty()) << each.ends;
    }
    std::filesystem::remove_all(folder);
  }
}

TEST(PurchaseTest, AnOldPurchaseThatIsDeliveredMeanwhileAnswersNobody) {
  Buyer run;
  run.service.Disturb("/receipt", [](auto& answer) { answer = {.status = 502}; });
  // The failed answer leaves this purchase open in the store, which gives the next one something
  // to collide with.
  run.Play(vyrex::IAP::BuyProductID("krw_1100", "old"), "Pay");
  run.service.DisturbNothing();
  platform::FakeStore& store = run.device.store;
  auto openSheet = store.onPurchase;
  // Delivers the old transaction again right before the new sheet opens, when a purchase is
  // already waiting for its answer. That answer has to be matched by product, or the player would
  // be told about krw_1100 after paying for krw_3300.
  store.onPurchase = [&](const platform::StoreItem& item) {
    store.Redeliver(store.Open().at(0).transactionId);
    openSheet(item);
  };
  EXPECT_EQ(run.Buy("Pay").KobAlItemData->ProductId, kProduct);
  ASSERT_EQ(run.payments.Orders().size(), 2u);
  // Compares two conditions: "guid-1" belongs to the new product and to no other. For the old
  // order both sides have to be false, so a guid attached to the wrong order fails.
  for (const auto& order : run.payments.Orders())
    EXPECT_EQ(order.guid == "guid-1", order.productId == kProduct) << order.guid;
}

TEST(PurchaseTest, SecondPressBuysNothing) {
  Buyer run;
  // Left running with its sheet open; the second call has to end at once, without a sheet of its
  // own, and must not replace the guid "first".
  Forget(vyrex::IAP::BuyProductID(kProduct, "first"));
  EXPECT_EQ(run.Finish(vyrex::IAP::BuyProductID(kProduct, "second")).message,
            "ExistingPurchasePending");
  run.app.Do("press Pay");
  run.app.Run(1);
  ASSERT_EQ(run.payments.Orders().size(), 1u);
  EXPECT_EQ(run.payments.Orders()[0].guid, "first");
  // The sheet is gone after one payment, so no second one was waiting beneath it.
  EXPECT_FALSE(run.app.Shows("Decline the card"));
}

TEST(PurchaseTest, FailuresAreToldAndGivenUpAtTheLobbyServer) {
  Buyer run;
  practice::Operator& op = practice::Operator::Current();
  // Every cancel request is answered from here on, which lets the failed purchases in expectTold
  // come to their end.
  op.Answer(PurchaseCancel_Ans());
  auto& lobby = Managers::LobbyNetwork();
  lobby.LSIP = "127.0.0.1";
  lobby.LSPort = op.lobby.Port();
  lobby.LSConnect();
  ASSERT_TRUE(run.app.Until([&] { return lobby.IsLSConnected(); }));
  // Plays one failed purchase through the handler that shows errors. The result is empty, the text
  // is on the screen, and the lobby server has been told to give the purchase up unless isGivenUp
  // is false. Take removes the request, so each round sees only its own.
  auto expectTold = [&](std::string answer, std::string text, bool isGivenUp = true) {
    auto buying = VyrexIAPExceptionHandler::TryCatchOnIAP(run.iap.BuyProductID(kProduct, "guid"));
    EXPECT_FALSE(run.Play(std::move(buying), answer));
    EXPECT_EQ(op.Take<PurchaseCancel_Req>() != nullptr, isGivenUp) << text;
    EXPECT_TRUE(run.app.Sees(text));
    run.app.Do("press OK");  // nothing covers the popup
    run.app.Run(1);
  };
  run.app.SetLocale("en");
  expectTold("Cancel the payment", "You have cancelled the purchase.");
  expectTold("Decline the card", "The payment was declined. (5)");
  EXPECT_TRUE(run.payments.Orders().empty());
  run.service.Refuse("/receipt", 4023, "forged");
  expectTold("Pay", "could not be completed. (604005)");
  run.service.DisturbNothing();
  run.service.Disturb("/receipt", [](auto& answer) { answer = {.status = 503}; });
  // With a 503 nobody knows whether the payment counts. The purchase must not be given up at the
  // lobby server, since the receipt may still be accepted later.
  expectTold("Pay", "A payment is still being checked.", false);

  // What the player has begun meanwhile stays covered when the late answer comes.
  op.Ignore<PurchaseCancel_Req>();
  Forget(VyrexIAPExceptionHandler::TryCatchOnIAP(run.iap.BuyProductID(kProduct, "guid")));
  run.app.Do("press Cancel the payment");
  ASSERT_TRUE(op.WaitFor<PurchaseCancel_Req>());
  BusyScope next;
  op.lobby.Push(PurchaseCancel_Ans());
  run.app.Run(1);
  // The indicator now belongs to that scope, and the late answer must not take it away.
  EXPECT_TRUE(Managers::Indicator().IsShow());
}

TEST(PurchaseTest, ProductListAnswers) {
  // Code 0 is a success even with "error" in a description. Known and unknown error codes are told
  // apart, a wrong shape gives 600003, and a valid list without products is a failure too, since
  // there is nothing to sell.
  struct {
    const char* answer;
    int code;
  } cases[] = {{R"({"products":[{"productId":"p","description":"no error"}]})", 0},
               {R"({"error":{"code":"NotFound","message":"m"}})", 604021},
               {R"({"error":{"code":"what"}})", 600000},
               {R"({"error":"text"})", 600003},
               {R"({"products":[{"price":"x"}]})", 600003},
               {"<html>error</html>", 600003},
               {R"({"products":[]})", 600001}};
  for (auto& each : cases) {
    // PhoneApp and not Buyer, because Buyer would already have initialized the store before the
    // answer is changed.
    PhoneApp run;
    run.service.Disturb("/products", [&](auto& answer) { answer = {.body = each.answer}; });
    IAPResult result =
        run.Finish(vyrex::IAP::InitializePurchase(VyrexHelper::GetVyrexIAPSettings()));
    EXPECT_EQ(result.detailCode, each.code) << each.answer;
    EXPECT_EQ(result.IsSuccess(), each.code == 0) << each.answer;
    EXPECT_EQ(run.Sent("/products").query, "currency=KRW&locale=ko-KR");
  }
}

TEST(PurchaseTest, StoreThatNeverAnswersTimesOut) {
  PhoneApp run;
  run.service.Disturb("/products", [](auto& answer) { answer.never = true; });
  // The wrapper has to give up by itself. If it waited too long, Finish would throw a plain
  // runtime_error, which does not count as a TimeoutError.
  EXPECT_THROW(run.Finish(Managers::VyrexIAP().Initialize(VyrexHelper::GetVyrexIAPSettings())),
               TimeoutError);
  EXPECT_FALSE(Managers::VyrexIAP().IsInitailized());
}

TEST(PurchaseTest, ReceiptsOfTheOtherStores) {
  // The first receipt is sent as the payload unchanged. The second is JSON itself and is taken
  // apart, so that its Payload and Store become fields of the request. The guid is empty because
  // the transaction was left from before and no purchase in this run belongs to it.
  struct {
    StoreOption store;
    const char *receipt, *body;
  } cases[] = {
      {StoreOption::AppleInAppStore, "abc",
       R"({"country":"KR","payload":"abc","price":"1.5","currency":"USD","guid":""})"},
      {StoreOption::MicrosoftStore, R"({"Store":"s","Payload":"<a b=\"c\"/>"})",
       R"({"country":"KR","payload":"<a b=\"c\"/>","Store":"s","price":"1.5","currency":"USD","guid":""})"}};
  for (auto& each : cases) {
    PhoneApp run;
    // Must be in the store before it is initialized: the receipt is then sent without a purchase
    // being started.
    run.device.store.LeaveOpen(
        {.isoCurrency = "USD", .price = 1.5, .transactionId = "old", .receipt = each.receipt});
    run.Finish(Managers::VyrexIAP().Initialize({.storeOption = each.store}));
    run.app.Run(1);
    EXPECT_EQ(run.Sent("/receipt").body, each.body);
  }
}

TEST(WebShopTest, EachShopSellsFailsAndIsClosed) {
  // The codes for a closed page and a failed payment depend on the shop; Xsolla has a pair of its
  // own.
  struct {
    StoreOption store;
    int closed, failed;
  } cases[] = {{StoreOption::OneStore, 604007, 604008},
               {StoreOption::PCOrbit, 604007, 604008},
               {StoreOption::VPLWeb, 604007, 604008},
               {StoreOption::Xsolla, 604012, 604013}};
  for (auto& each : cases) {
    SCOPED_TRACE(EnumName(each.store));
    Buyer run(each.store);
    run.Play(run.auth.Link(vyrex::AuthPlatform::VanTry, false), "Sign in");
    auto buy = [&](const char* answer) {
      return run.Play(vyrex::IAP::OpenWebShop(kProduct, 3300, {}), answer);
    };
    EXPECT_EQ(buy("Close the page").detailCode, each.closed);
    EXPECT_EQ(buy("Decline the card").detailCode, each.failed);
    // Neither closing the page nor a declined card may leave an order to deliver.
    EXPECT_EQ(run.DeliverPending(), 0);
    IAPResult paid = buy("Pay");
    ASSERT_TRUE(paid.IsSuccess());
    EXPECT_EQ(paid.Store, each.store);
    EXPECT_EQ(paid.KobAlItemData->OrderId, run.payments.Orders().at(0).orderId);
    EXPECT_EQ(run.DeliverPending(), 1);
    run.ExpectNoSecretInLogs();
  }
}

TEST(WebShopTest, ProductIdCannotChangeThePage) {
  Buyer run(StoreOption::OneStore);
  // Put in unchanged, this id would end a quoted string and the script in the page, and add a
  // second amount to the address. Both places need their own escaping.
  Forget(vyrex::IAP::OpenWebShop("x\";steal()</script>&amtpay=1", 3300, {}));
  const auto& page = run.device.library.Pages().back();
  EXPECT_THAT(page.html, Not(HasSubstr("steal()")));
  EXPECT_THAT(page.url, Not(HasSubstr("&amtpay=1")));
}

TEST(WebShopTest, PendingOrderAnswers) {
  // Most of these failures come with status 200, so the body has to be examined. VPLWeb reports
  // its own ResultCode within it, and even a good code fails if the amount is not a number.
  struct {
    StoreOption store;
    const char *answer, *error;  // none: a success without orders
    int status = 200;
  } cases[] = {{StoreOption::Xsolla, "{}", nullptr},
               {StoreOption::Xsolla, R"({"error":{"code":"NotFound"}})", "NotFound"},
               {StoreOption::Xsolla, "<html>", ""},
               {StoreOption::Xsolla, R"({"message":"Forbidden"})", "", 403},  // a gateway's
               {StoreOption::VPLWeb, R"({"ResultCode":500,"ResultMsg":"no"})", ""},
               {StoreOption::VPLWeb, R"({"ResultCode":200,"ResultMsg":[{"amtPay":"x"}]})", ""}};
  for (auto& each : cases) {
    Buyer run(each.store);
    run.service.Disturb(
        "", [&](auto& answer) { answer = {.status = each.status, .body = each.answer}; });
    auto remain = run.Finish(vyrex::IAP::GetRemainTransactions());
    // A null error marks the case that succeeds, so the pointer decides here and not the text
    // behind it.
    EXPECT_EQ(remain.ResultCode == vyrex::ResultCode::Success, !each.error) << each.answer;
    EXPECT_EQ(remain.ErrorMessage, each.error ? each.error : "") << each.answer;
  }
}

}  // namespace
}  // namespace client
