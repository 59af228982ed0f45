/*
 * Sells through the device's store and lets the payment service judge a receipt before the
 * transaction is closed. BuyProductID starts a purchase and waits; the store answers through
 * ProcessPurchase or OnPurchaseFailed, and EndPurchase wakes the waiter. ProcessPurchase always
 * answers Pending, so a transaction stays open until Verify has an order or a refusal and Close
 * confirms it. What remains undecided goes to Unsettled, from which VerifyUnsettled sends it
 * again. The stores at the end differ in how they start and how they build the receipt's body.
 */
#include "platform_sdk/iap/store_layers.h"

#include "engine/io/preferences.h"
#include "engine/platform/platform.h"
#include "engine/platform/reporting.h"
#include "engine/text/format.h"
#include "platform_sdk/core/log.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"

namespace vyrex {

FIELDS(ItemJsonData, orderId, packageName, obfuscatedAccountId, productId, purchaseTime,
       purchaseState, purchaseToken)
FIELDS(PayloadData, signature, json)
FIELDS(GooglePurchaseData, Store, TransactionID, Payload)

using platform::PurchaseFail;

namespace {

using Product = BaseLudraIAP::Product;

constexpr double kReceiptSeconds = 30;  // a purchase waits for it

platform::StoreBilling& DeviceStore() { return *engine::Platform::Current().store; }

// --- the fields of log records

Json About(const Product& product, std::optional<bool> success = {}) {
  Json fields = Json::Object();
  // Requests and cancellations pass no value, so their records have no success field at all.
  if (success) fields.Set("success", *success ? 1 : 0);
  return fields.Set("market_id", EnumName(IAP::GetMarketStore()))
      .Set("item_id", product.id)
      .Set("amount", product.priceText)
      .Set("currency", product.isoCurrency);
}
Json AboutDelivery(const Product& product, bool success) {
  return About(product, success)
      .Set("receiptLength", text::Length(product.receipt))
      .Set("tid", product.transactionId);
}
// Sets item_id, amount and currency again from the order, so amount is the order's own number here
// and not the store's price text.
Json AboutOrder(const Product& product, const KobAlRestData& order) {
  return About(product, true)
      .Set("item_id", order.productId)
      .Set("amount", order.amount)
      .Set("currency", order.currency)
      .Set("tid", product.transactionId)
      .Set("kobalOrderId", order.orderId);
}
void LogBuy(std::string_view detailId, const Json& fields) {
  Log::SendVyrexLog("vyrex_buy", detailId, fields);
}

// Whether the service may have judged the receipt. An expired token, a time-out, too many requests
// and faults of the server say nothing about it.
bool IsRefusal(int status) {
  // So 400, 403 and 404 may be refusals, while 401, 408, 429 and 500 are not. Verify also asks for
  // an error code in the body before it believes one.
  return status >= 400 && status < 500 && status != 401 && status != 408 && status != 429;
}

// Given both to a second purchase while one is waiting and to a transaction that is left open.
Result Pending() {
  constexpr auto kReason = PurchaseFail::ExistingPurchasePending;
  return Result::Fail(static_cast<int>(kReason), EnumName(kReason));
}

// The player who has paid an open transaction, kept until it is closed.
struct PurchaseBuyer {
  explicit PurchaseBuyer(const Product& product) : key("IAPBuyer_" + product.transactionId) {}
  std::string Pid() const { return Preferences::GetString(key); }
  void Remember(const std::string& pid) const {  // the first one counts
    // Verify calls this on every try, perhaps with another player logged in by then. Overwriting
    // would hand the payment to that player.
    if (Preferences::Has(key)) return;
    Preferences::SetString(key, pid);
    Preferences::Save();
  }
  void Delete() const {
    Preferences::Delete(key);
    Preferences::Save();
  }
  std::string key;
};

void Close(const Product& product) {
  // Confirming ends the transaction at the store, so this may run only once the service has
  // decided. The buyer is deleted afterwards: if the run stops in between, a needless entry
  // remains, but no open transaction without its buyer.
  DeviceStore().ConfirmPending(product.transactionId);
  PurchaseBuyer(product).Delete();
}

// The body for stores whose receipt does not tell what was paid.
std::string BodyWithPrice(const Json& receipt, const Product& product, const std::string& guid) {
  // For a receipt with only a payload, the body holds country, payload, price, currency and guid.
  // The price is written as text.
  Json body = Json::Object({{"country", IAP::GetCountryCode()}});
  for (auto& [name, value] : receipt.GetMembers()) body.Set(name, value);
  return body.Set("price", Format("{0}", product.price))
      .Set("currency", product.isoCurrency)
      .Set("guid", guid)
      .Write();
}

}  // namespace

// --- starting

Task<IAPResult> BaseLudraIAP::InitializePurchase() {
  // Has to come first, because StartStore hands the store the ids from this list.
  IAPResult listed = co_await UpdateProductList();
  if (!listed.IsSuccess()) co_return listed;
  DeviceStore().onDisconnected = [] {
    LogWarning(
        "Unable to connect to the Google Play Billing service. User may not have a Google account "
        "on their device.");
  };
  co_return co_await StartStore();
}

Task<IAPResult> BaseLudraIAP::StartStore() {
  std::vector<std::string> ids;
  for (const StoreProduct& product : StoreItemData) ids.push_back(product.ItemID);
  // Renewed before Initialize, so that even an answer given during that call reaches the
  // completion waited for below.
  InitializeCallBack = {};
  DeviceStore().Initialize(std::move(ids), shared_from_this());
  return InitializeCallBack.Wait();
}

void BaseLudraIAP::OnInitialized() {
  // While this is null, GetProductInfoFromLudraIAP finds nothing.
  StoreController = &DeviceStore();
  InitializeCallBack.Set(IAPResult{Result::Success(0, "IAP Init Success")});
}

void BaseLudraIAP::OnInitializeFailed(platform::StoreInitFail reason,
                                      std::optional<std::string> message) {
  // The reason is added to the base code, so a reason of value 2 is reported as Error_IAP + 2.
  InitializeCallBack.Set(IAPResult{Result::Fail(Result::Error_IAP + static_cast<int>(reason),
                                                message.value_or(EnumName(reason)))});
}

const Product* BaseLudraIAP::GetProductInfoFromLudraIAP(std::string_view id) const {
  return StoreController ? StoreController->Find(id) : nullptr;
}

// --- buying

Task<IAPResult> BaseLudraIAP::BuyProductID(std::string productID, std::string guid) {
  if (!IsIAPInitialized())
    co_return IAPResult{Result::Fail(Result::Error_IAP, "IAP Service is not Initialized")};
  const std::string pid = Vyrex::Instance().UserInfo->pid;
  if (pid.empty())
    co_return IAPResult{Result::Fail(Result::Error_IAP, DetailCode::LoginBeforeCallThisFunction)};
  if (PurchaseCallBack)  // the store's answer would go to the wrong caller
    co_return IAPResult{Pending()};
  const Product* product = StoreController->Find(productID);
  // Thrown before PurchaseCallBack is set, so an unknown product does not block the purchases
  // after it.
  if (!product) throw std::runtime_error("the store has no product " + productID);

  // The wait is on a copy, because EndPurchase empties the member before it delivers the result.
  Completion<IAPResult> result = PurchaseCallBack.emplace();
  // This and the next three fields must be set before InitiatePurchase, since ProcessPurchase and
  // Settle read them to recognise and book the purchase.
  IsBuyFromUser = true;
  ProductID = productID;
  Guid = std::move(guid);
  Buyer = pid;
  LogBuy("request", About(*product));
  StoreController->InitiatePurchase(productID);
  co_return co_await result;
}

void BaseLudraIAP::OnPurchaseFailed(const Product& product, PurchaseFail reason,
                                    std::optional<std::string> message) {
  std::string text = message.value_or(EnumName(reason));
  if (reason == PurchaseFail::UserCancelled)
    LogBuy("cancel", About(product));
  else
    LogBuy("response", About(product, false).Set("msg", text));
  // Without this, a later delivery of the same product would be taken for the purchase that has
  // just failed.
  IsBuyFromUser = false;
  Guid.clear();
  EndPurchase({Result::Fail(static_cast<int>(reason), text)});
}

platform::Processing BaseLudraIAP::ProcessPurchase(const Product& product) {
  // While the player is paying, the store may also deliver what an earlier run has left open.
  const bool isBought = IsBuyFromUser && product.id == ProductID;
  LogBuy(isBought ? "response" : "LudraIAP_remainTransaction", AboutDelivery(product, true));
  if (isBought) {
    // Only the first delivery of the requested product counts as bought; a second one is treated
    // as left over.
    IsBuyFromUser = false;
    // Stored before Settle runs. Verify's own Remember then changes nothing, and a player who has
    // logged in meanwhile is not taken for the buyer.
    PurchaseBuyer(product).Remember(Buyer);
    engine::Platform::Current().attribution->TrackPurchase(
        product.id, product.isoCurrency, product.price, product.transactionId, false);
  }
  // Not waited for: the store gets its answer at once, and Close confirms the transaction later by
  // its id.
  Forget(Settle(shared_from_this(), product, isBought));
  return platform::Processing::Pending;
}

// Takes self and the product by value, so that both live as long as the coroutine, even if another
// store is chosen or the store's own product goes away.
Routine BaseLudraIAP::Settle(std::shared_ptr<BaseLudraIAP> self, Product product, bool isBought) {
  // A left-over holds a copy of Verifying while it is under way, which VerifyUnsettled counts. The
  // player's own purchase holds none and so does not delay it.
  const std::shared_ptr<void> underWay = isBought ? nullptr : self->Verifying;
  // The guid is taken out, so that it goes with one receipt only; left-overs are sent with an
  // empty one.
  std::string guid = isBought ? std::exchange(self->Guid, "") : "";
  IAPResult result = co_await Verify(self, std::move(product), std::move(guid));
  // Nobody waits for a left-over, and its result must not reach a purchase that happens to be
  // waiting.
  if (isBought) self->EndPurchase(std::move(result));
}

Routine BaseLudraIAP::VerifyUnsettled() {
  const std::shared_ptr<BaseLudraIAP> self = shared_from_this();
  // The list is emptied first because LeaveOpen may append to Unsettled while the loop runs. Those
  // entries wait for the next call.
  for (const Product& product : std::exchange(Unsettled, {})) Forget(Settle(self, product, false));
  // With two left-overs under way the count is 3; it is back at 1, the member's own, when both
  // have ended. Those that the store delivered by itself are counted too.
  co_await While([&self] { return self->Verifying.use_count() > 1; });
}

Task<IAPResult> BaseLudraIAP::Verify(std::shared_ptr<BaseLudraIAP> self, Product product,
                                     std::string guid) {
  client::Held<VyrexUserInfo> user = Vyrex::Instance().UserInfo;
  // Without a player there is nobody to book the payment to, so the receipt is kept for later.
  if (!user) co_return self->LeaveOpen(product);
  const PurchaseBuyer buyer(product);
  buyer.Remember(user->pid);
  // If A has paid and B is logged in, the stored pid is A's and nothing is sent. The transaction
  // stays open until it is tried again with A logged in.
  if (buyer.Pid() != user->pid) co_return self->LeaveOpen(product);
  HttpAnswer answer;
  std::string error;
  // Stays false unless a refusal is certain, because a refused transaction is closed for good.
  bool isRefused = false;
  try {
    std::string body = self->GetKobalReceiptData(product, guid);
    Util::VyrexDebug("receipt data : " + std::to_string(body.size()) + " bytes");
    answer = co_await VyrexHttp::MakeApiCall(
        {.mode = VyrexHttp::Mode::Post,
         .url = PaymentUrl(self->GetStorePlatformName() + "/" + Util::TitleId() + "/" + user->pid +
                           "/receipt"),
         .headers = {user->Authorization()},
         .body = std::move(body),
         .timeout = kReceiptSeconds});
    if (answer.status == 200) {
      auto order = ReadRecord<KobAlRestData>(answer.body);
      // Handled like an unreadable answer: the catch below takes it, and the transaction stays
      // open although the status was 200.
      if (order.orderId.empty()) throw JsonError("the answer names no order");
      co_return self->ConsumeItem(product, order);
    }
    error = answer.error;
    if (!answer.body.empty()) {
      // Status 403 with a code is a refusal. With a web page as the body, Parse throws before
      // isRefused is set, and with status 500 IsRefusal says no; both leave the transaction open.
      error = AsObject(Json::Parse(answer.body).At("error")).At("code").Text();
      isRefused = IsRefusal(answer.status) && !error.empty();  // a firewall's page has no code
    }
  } catch (const JsonError& unreadable) {
    error = unreadable.what();
  }
  co_return self->HandleFailed(product, error, isRefused);
}

IAPResult BaseLudraIAP::ConsumeItem(const Product& product, const KobAlRestData& order) {
  LogBuy("kobalReceipt_Sucess", AboutOrder(product, order));
  Close(product);
  LogBuy("consume", AboutOrder(product, order));
  return {Result::Success(Result::Error_IAP, "IAP Purchase or Consume Success"),
          IAP::GetMarketStore(), order.ToItem()};
}

IAPResult BaseLudraIAP::HandleFailed(const Product& product, const std::string& error,
                                     bool isRefused) {
  LogBuy("kobalReceipt_Fail", AboutDelivery(product, false).Set("kobalFailReason", error));
  if (!isRefused) {
    IAPResult result = LeaveOpen(product);
    // Tells this case, where the service was asked without a clear verdict, from the plain Pending
    // that Verify returns when it has sent nothing.
    result.IsUnsettled = true;
    return result;
  }
  // A refusal is final, so the transaction is closed as well; left open, it would be sent and
  // refused again.
  Close(product);
  return {Result::Fail(Result::Error_IAP, DetailCode::IAPPurchaseFail, error),
          IAP::GetMarketStore(),
          KobAlItemData{.OrderId = "0",
                        .ProductId = product.id,
                        .Currency = IAP::GetCurrencyCode(),
                        .Price = product.price}};
}

IAPResult BaseLudraIAP::LeaveOpen(const Product& product) {
  // A copy is kept, since the caller's product ends with its coroutine. The store is not told
  // anything, so the transaction stays open there too.
  Unsettled.push_back(product);
  return {Pending()};
}

void BaseLudraIAP::EndPurchase(IAPResult result) {
  // The member is emptied before the waiter is woken, so the waiter can start its next purchase
  // right away. Without a waiter, the result is dropped.
  if (auto waiting = std::exchange(PurchaseCallBack, std::nullopt)) waiting->Set(std::move(result));
}

// --- the three stores

PayloadData PayloadData::FromJson(std::string_view text) {
  auto payload = ReadRecord<PayloadData>(text);
  // The member json is JSON written as text, so it is read a second time. The text itself is kept
  // as well, because the signature belongs to it.
  payload.JsonData = ReadRecord<ItemJsonData>(payload.json);
  return payload;
}
GooglePurchaseData GooglePurchaseData::FromJson(std::string_view text) {
  auto purchase = ReadRecord<GooglePurchaseData>(text);
  // The receipt is nested: its Payload is text that holds the signature and yet another text. The
  // type is qualified because the member of the same name hides it.
  purchase.PayloadData = vyrex::PayloadData::FromJson(purchase.Payload);
  return purchase;
}

std::string IAPGooglePlayStore::GetKobalReceiptData(const Product& product,
                                                    const std::string& guid) const {
  // A receipt that cannot be read throws JsonError, which Verify catches and treats as undecided.
  PayloadData payload = GooglePurchaseData::FromJson(GetReceiptData(product)).PayloadData;
  // The signature holds for the payload's exact bytes, so it is not written anew.
  return R"({"payload":)" + payload.json + R"(,"signature":)" + Json(payload.signature).Write() +
         R"(,"guid":)" + Json(guid).Write() + "}";
}

void IAPAppleInAppStore::OnInitialized() {
  platform::StoreBilling& store = DeviceStore();
  store.onDeferred = [](const Product& product) {
    Util::VyrexDebug("Purchase deferred: " + product.id);
  };
  store.RestoreTransactions([](bool ok) {
    Util::VyrexDebug(std::string("RestorePurchases continuing: ") + (ok ? "True" : "False") + ".");
  });
  // The store's own price replaces the listed one; a product that the store does not know keeps
  // the price from the service.
  for (StoreProduct& listed : StoreItemData)
    if (const Product* product = store.Find(listed.ItemID)) listed.PurchasePrice = product->price;
  // Comes last because it completes the start, and whoever waits for that should find the prices
  // already replaced.
  BaseLudraIAP::OnInitialized();
}
std::string IAPAppleInAppStore::GetReceiptData(const Product& product) const {
  return DeviceStore().TransactionReceipt(product);
}
std::string IAPAppleInAppStore::GetKobalReceiptData(const Product& product,
                                                    const std::string& guid) const {
  return BodyWithPrice(Json::Object({{"payload", GetReceiptData(product)}}), product, guid);
}

Task<IAPResult> IAPMicrosoftStore::InitializePurchase() {
  // The list comes from the settings and not from the payment service. Only ItemID is filled in,
  // which is all that StartStore reads.
  for (const std::string& id : Util::VyrexSettings().microsoftTestProductIds)
    StoreItemData.push_back({.ItemID = id});
  return StartStore();
}
std::string IAPMicrosoftStore::GetReceiptData(const Product& product) const {
  // Payload is renamed to payload and the other members are copied as text, so
  // {"Payload":"p","Store":"s"} becomes {"payload":"p","Store":"s"}.
  Json receipt = Json::Parse(product.receipt);
  Json members = Json::Object({{"payload", receipt["Payload"].Text()}});
  for (auto& [name, value] : receipt.GetMembers())
    if (name != "Payload") members.Set(name, value.Text());
  return members.Write();
}
std::string IAPMicrosoftStore::GetKobalReceiptData(const Product& product,
                                                   const std::string& guid) const {
  // The receipt is parsed again so that its members stand beside price, currency and guid in the
  // body, not inside a nested text.
  return BodyWithPrice(Json::Parse(GetReceiptData(product)), product, guid);
}

}  // namespace vyrex
