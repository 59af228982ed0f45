/*
 * Buys goods along two paths: store goods are registered with the lobby server, paid in the
 * platform's store and then verified, while goods for a game currency take a single request. The
 * flows don't write balances themselves; the two ON_LOBBY handlers do so when an answer with error
 * code 0 arrives. What was started but not answered is remembered for each player, so that the
 * next attempt first finds out whether the goods have come. Orders that are paid but not verified
 * are sent again by ReplayPurchases, and verifications take turns so that they can share one
 * state.
 */
#include "features/shop/shop_tasks.h"

#include "app/base/event.h"
#include "app/popups/busy_scope.h"
#include "app/popups/popup_common_msg.h"
#include "app/screen.h"
#include "features/shop/goods/popup_starter_complete.h"
#include "features/shop/members/membership.h"
#include "features/shop/shop_datas.h"
#include "features/shop/shop_exception_handler.h"
#include "lobby/flows/on_lobby.h"
#include "net/network_controller_lobby.h"
#include "net/turns.h"
#include "platform_sdk/exception_handlers.h"
#include "platform_sdk/iap_result.h"
#include "platform_sdk/vyrex_helper.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/BillingLocationLog_Req.h"
#include "protocol/Kavrin/Lobby/BuyItem_Req.h"
#include "protocol/Kavrin/Lobby/Purchase_Req.h"
#include "protocol/Kavrin/Lobby/ShopInfo_Req.h"
#include "protocol/Kavrin/Lobby/UserShopInfoPopup_Req.h"
#include "protocol/Kavrin/Lobby/VerifyTransactions_Req.h"
#include "protocol/Kavrin/PRICE_TYPE.h"
#include "protocol/Kavrin/ShopGroupCode.h"

namespace client::ShopTasks {

using namespace Kavrin::Lobby;
using Kavrin::ShopDisplay;
using Kavrin::ShopGroupCode;
using LocalizeWapper::GetString;

namespace {

constexpr const char* kCheckType = "POST";
constexpr const char* kUserType = "quellmark";

PublisherBase& Publisher() { return Managers::Publisher().CurrentPublisher(); }

// The price type picks the flow in PurchaseAsync. It also decides which kind of missing answer
// HaveComeLate looks for, and whether CountAnew has to replay store orders first.
bool IsSoldInStore(const ShopDisplay& goods) {
  return goods.priceType == static_cast<int>(Kavrin::PRICE_TYPE::PRICE_TYPE_WON);
}

// Must be answered before the payment: PayInStore takes the product id, and for BuyProductID also
// the guid, from the answer to this request.
Purchase_Req RegistrationOf(const ShopDisplay& goods) {
  Purchase_Req request;
  request.itemCode = goods.goodsID;
  request.data.checkType = kCheckType;
  request.data.storeType = Publisher().MarketName();
  request.data.gameCode = "kavrin";
  request.data.itemId = ShopHelper::GetProductCode(goods);
  request.data.userType = kUserType;
  request.data.userKey = MyInfo::Instance().PID();
  request.data.gameUserSeq = "0";
  request.data.contryCode = "KR";
  return request;
}

// Leaves the list of purchases empty; the caller adds an entry for each order it wants verified.
Kavrin::BillingVerifyInfo NewVerification() {
  Kavrin::BillingVerifyInfo data;
  data.checkType = kCheckType;
  data.verifyType = "PU";
  data.storeType = Publisher().MarketName();
  data.userType = kUserType;
  data.userKey = MyInfo::Instance().PID();
  return data;
}

// The platform has checked the receipt already: the lobby server needs only its order.
Kavrin::BillingVerifyPurchase EntryOf(const vyrex::KobAlItemData& order) {
  Kavrin::BillingVerifyPurchase purchase;
  purchase.transactionId = purchase.marketTID = order.OrderId;
  purchase.itemId = order.ProductId;
  return purchase;
}

// The orders that are paid but not verified.
struct OpenOrders {
  // An entry goes only when a verification of its product succeeds, so after a timeout or a
  // refusal a replay in the same run still knows the coupon.
  std::map<std::string, int64_t> rewards;       // the reward index chosen last, by the product
  // Weak, because the purchase coroutine owns the id. The mark ends by itself when that coroutine
  // returns or throws, and no path has to clear it.
  std::weak_ptr<const std::string> inPurchase;  // the product whose purchase is under way
  Turns verifications;
  // Set before a request goes out and cleared by any answer, even a refusal. If sending throws, it
  // stays true, and HaveComeLate then doesn't start a new payment before asking.
  bool isUnanswered = false;  // the latest verification
};

// What a player has bought without an answer may be paid, and still come.
struct UnansweredPurchases {
  // Written before the payment or request and erased when an answer settles it. An entry that is
  // still there at the next attempt makes HaveComeLate compare the counts.
  std::map<int, int> countsBefore;  // by the goods, how often he had bought them
  // About goods for a game currency; none while it is due. The next purchase must not take it.
  Bought latestAnswer = std::make_shared<BuyItem_Ans>();
};
// Kept by PID, so that after a change of account nobody inherits another player's open purchases.
// Coroutines hold references into the map across awaits; adding another player doesn't move the
// nodes of a std::map.
UnansweredPurchases& MyUnanswered() {
  struct Players : std::map<std::string, UnansweredPurchases> {};
  return RunState<Players>()[MyInfo::Instance().PID()];
}

// These refusals concern only the reward, not the payment, so Verify may ask again without it.
bool IsRewardRefused(int errorCode) {
  using enum Kavrin::ErrorCode;
  const auto code = static_cast<Kavrin::ErrorCode>(errorCode);
  return code == ErrorCode_VerifyTransactionsReq_InvalidRewardIdx ||
         code == ErrorCode_VerifyTransactionsReq_AlreadyUseCoupon ||
         code == ErrorCode_VerifyTransactionsReq_AlreadyExpireDate;
}

// The common end of a fresh purchase and of a replay. It returns only an answer with error code 0
// and throws for any other.
Task<Verified> Verify(VerifyTransactions_Req request) {
  OpenOrders& open = RunState<OpenOrders>();
  // Held until the coroutine ends, so the second request below is covered too. Without the turn,
  // one verification could clear isUnanswered while another still waits.
  const std::shared_ptr<void> turn = co_await open.verifications.Take();
  open.isUnanswered = true;
  Verified answer = co_await NetworkHelper::SendToLobbyServer(request);
  // For example, index 77 with an expired coupon is refused and goes out again with 0. A request
  // that had 0 from the start isn't repeated, since nothing in it would change.
  if (request.iRewardIdx != 0 && IsRewardRefused(answer->errorCode)) {
    request.iRewardIdx = 0;  // the goods are paid, and come without the coupon's bonus
    answer = co_await NetworkHelper::SendToLobbyServer(request);
  }
  // Comes before the error check because a refusal is an answer too; otherwise each later purchase
  // in the store would look for a lost one.
  open.isUnanswered = false;
  if (answer->errorCode != 0) throw VerifyTransactionsAnsException(answer);
  for (const auto& purchase : request.data.purchases) open.rewards.erase(purchase.itemId);
  co_return answer;
}

// Only takes the payment; the lobby server credits nothing until the order has been verified. The
// web shop needs the price as well, the other way needs the guid that ties the payment to its
// registration.
Task<Held<vyrex::IAPResult>> PayInStore(const ShopDisplay& goods, const Purchase_Ans& registered) {
  const std::string& productId = registered.billingResult.productId;
  VyrexIAPWrapper& store = Managers::VyrexIAP();
  if (Publisher().Payment == PublisherBase::PaymentType::Paylumen) {
    DebugLog::KELog("03. 스토어 결제 - OpenWebShop");
    return store.OpenWebShop(productId, static_cast<int>(goods.price),
                             VyrexHelper::GetShopWebViewSettings());
  }
  DebugLog::KELog("03. 스토어 결제 - BuyProductID");
  return store.BuyProductID(productId, registered.guid);
}

// The answers of both flows carry the player's new state under the same names.
template <class Result>
void ApplyPurchase(const Result& result) {
  // The balances are totals and replace the old ones, so applying the same answer twice gives the
  // same result.
  Kavrin::UserInfo_VPClient& account = MyInfo::Instance().userInfo_client;
  account.money = result.userGoodsInfo.money;
  account.coin = result.userGoodsInfo.coin;
  account.coinFloat = result.userGoodsInfo.coinFloat;
  account.crystal = result.userGoodsInfo.crystal;
  account.crystal_purchase = result.userGoodsInfo.crystal_purchase;
  Membership::Apply(result);
  Managers::Data().Shop().SetUserShopGoods(result.userShopGoods);
}

// Reads the grade from MyInfo at the time of the call, so new state has to be applied before.
void AnnouncePurchase() {
  Managers::Command().InvokeCommand(ShopRefreshCommand());
  Managers::Command().InvokeCommand(
      MembersUpdateCommand(MyInfo::Instance().userInfo_client.members_grade));
}

void RefreshMenus() {
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_BOTTOM_MENU);
}

}  // namespace

// Keeps the answer even if it is a refusal, because any answer ends the wait that a null
// latestAnswer stands for. The player's state follows only on error code 0.
ON_LOBBY(BuyItem_Ans) {
  MyUnanswered().latestAnswer = m;
  if (m->errorCode != 0) return;
  MyInfo::Instance().SetMoney(m->userGoodsInfo.money);
  MyInfo::Instance().SetCoin(m->userGoodsInfo.coin);
  ApplyPurchase(*m);
  RefreshMenus();
  AnnouncePurchase();
}

ON_LOBBY(VerifyTransactions_Ans) {
  if (m->errorCode != 0) return;
  // An answer that only lists the results leaves the player's state empty.
  const Result_Billing_Verify& state = m->billingResult;
  const Kavrin::UserGoodsInfo& balances = state.userGoodsInfo;
  // One filled field is enough: crystal 120 with zeros elsewhere counts as state. If all are zero
  // and the bag is empty, applying the answer would wipe the balances on the client, so only the
  // announcement goes out.
  const bool hasState = balances.money != 0 || balances.coin != 0 || balances.coinFloat != 0 ||
                        balances.crystal != 0 || balances.crystal_purchase != 0 ||
                        state.members_grade != 0 || !state.itemBag.empty();
  if (hasState) {
    ApplyPurchase(state);
    RefreshMenus();
  }
  AnnouncePurchase();
}

namespace {

// Catches what a refusal or a timeout throws, so that one failed request doesn't keep
// ReplayPurchases from sending the next. An empty list sends nothing.
Routine ReplayOrders(std::vector<vyrex::KobAlItemData> orders, int64_t rewardIdx) {
  try {
    if (!orders.empty()) co_await RemainTransactionAsync(std::move(orders), rewardIdx);
  } catch (const std::exception& e) {
    DebugLog::KELog("RemainTransactions  - " + std::string(e.what()));
  }
}

Routine ShowCompletion(ShopGoods goods) {
  if (ShopHelper::IsStarterGoods(*goods))
    co_await PopupShopItemInfoForStarterComplete::Open(goods);
  else
    co_await OpenPurchaseCompletePopup(*goods);
}

// Brings up to date how often the player has bought the goods.
Routine CountAnew(ShopGoods goods) {
  BusyScope busy(Blocker::Dim);
  // Store goods are credited by verification, so open orders have to be replayed before the count
  // can show them.
  if (IsSoldInStore(*goods)) {
    co_await VyrexIAPExceptionHandler::StartStore();
    co_await ReplayPurchases();
    // ReplayPurchases swallows its failures, so a missing answer shows only in this flag. Reading
    // the count now could miss goods that are still to come, and the player would pay twice.
    if (RunState<OpenOrders>().isUnanswered) throw TimeoutError();
  }
  // The answer comes behind whatever the lobby server still had to say.
  const auto shop = co_await NetworkHelper::SendToLobbyServer(ShopInfo_Req());
  // Writes into the goods object the caller holds. Goods that aren't in the list keep their old
  // count, which HaveComeLate takes as not arrived.
  for (const ShopDisplay& each : shop->goodsList)
    if (each.goodsID == goods->goodsID) goods->purchaseCount = each.purchaseCount;
}

// Whether an earlier purchase, which was not answered, has brought the goods after all. Then the
// player is told, in place of paying again.
Task<bool> HaveComeLate(ShopGoods goods) {
  // Works by comparing counts. If the player had bought the goods 2 times before the unanswered
  // attempt and has 3 now, they have come: the completion is shown and the result is true. With 2
  // and 2 the result is false and the caller goes on to a new purchase.
  auto& [countsBefore, latestAnswer] = MyUnanswered();
  bool isAnswerDue = !latestAnswer;
  if (IsSoldInStore(*goods))  // a store that failed to start at the login replayed nothing
    isAnswerDue = RunState<OpenOrders>().isUnanswered || !Managers::VyrexIAP().IsInitailized();
  const auto earlier = countsBefore.find(goods->goodsID);
  // The usual case, with nothing open, ends here without a request.
  if (!isAnswerDue && earlier == countsBefore.end()) co_return false;

  // Without an entry for these goods something else is unanswered. The present count is then the
  // baseline, and only a rise during CountAnew counts as arrival.
  const int countBefore = earlier == countsBefore.end() ? goods->purchaseCount : earlier->second;
  try {
    if (goods->purchaseCount <= countBefore) co_await CountAnew(goods);
  } catch (const TimeoutError&) {
    // The count may have risen while the request was waiting, and then the timeout no longer
    // matters. Otherwise it is thrown on before the erase below, so the next attempt checks again.
    if (goods->purchaseCount <= countBefore) throw;
  }
  countsBefore.erase(goods->goodsID);
  if (goods->purchaseCount <= countBefore) co_return false;
  co_await ShowCompletion(goods);
  AnnouncePurchase();
  co_return true;
}

}  // namespace

Task<bool> PurchaseAsync(ShopGoods goods, int64_t rewardIdx, ShopCancellation cts) {
  if (IsSoldInStore(*goods)) {
    Verified answer = co_await ShopExceptionHandler::TryCatchOnShop(
        PurchaseInAppItemAsync(goods, rewardIdx), cts);
    // Null stands for a refusal or a cancellation. Goods that came late give an empty but existing
    // answer, so they count as success.
    co_return answer != nullptr;
  }
  Bought answer =
      co_await ShopExceptionHandler::TryCatchOnShop(PurchaseItemAsync(goods, rewardIdx), cts);
  co_return answer != nullptr;
}

// The call with two arguments reaches the flow that throws; TryCatchOnShop turns its refusals into
// null.
Task<Bought> PurchaseItemAsync(ShopGoods goods) {
  return ShopExceptionHandler::TryCatchOnShop(PurchaseItemAsync(std::move(goods), 0));
}

// The order of steps matters. What can refuse on this side comes before the registration, and the
// registration before the payment. Once the money is taken, a failure must leave enough behind for
// a replay to deliver the goods.
Task<Verified> PurchaseInAppItemAsync(ShopGoods goods, int64_t rewardIdx) {
  if (co_await HaveComeLate(goods)) co_return std::make_shared<VerifyTransactions_Ans>();
  DebugLog::KELog("01. 구매 확인");
  if (!co_await OpenPurchaseConfirmPopup(*goods)) throw PurchaseCancelException();
  if (ShopHelper::IsOverFyxcoin(*goods)) throw LimitMoneyOverException();
  VyrexAuthWrapper& auth = Managers::VyrexAuth();
  if (!ShopHelper::IsCountryAvailableForPurchase(auth.GetCountryCode()))
    throw PurchaseRestrictedCountryException();
  if (auth.IsGuestLogin() && Publisher().Type == PublisherBase::PublisherType::AppStore) {
    // Null instead of an exception: the player has just declined, so there is nothing to show him.
    if (!co_await ConfirmToProceedIfGuestAccount()) co_return nullptr;
  }

  DebugLog::KELog("02. 인앱상품 구매(게임서버)");
  Msg<Purchase_Ans> registered = co_await AskLobby(RegistrationOf(*goods));
  if (registered->errorCode != 0) throw PurchaseException(registered);

  // Meanwhile a replay must leave the order alone: it doesn't know the reward yet.
  auto product = std::make_shared<const std::string>(registered->billingResult.productId);
  RunState<OpenOrders>().inPurchase = product;
  RunState<OpenOrders>().rewards[*product] = rewardIdx;  // also if the payment is checked later
  auto& countsBefore = MyUnanswered().countsBefore;
  // From here on money may be taken without an answer reaching this coroutine. The entry also
  // stays when the store returns nothing, so the next attempt asks for the count before it offers
  // to pay again.
  countsBefore[goods->goodsID] = goods->purchaseCount;
  Held<vyrex::IAPResult> paid =
      co_await VyrexIAPExceptionHandler::TryCatchOnIAP(PayInStore(*goods, *registered));
  if (!paid) co_return nullptr;

  Kavrin::BillingVerifyInfo data = NewVerification();
  data.purchases.push_back(EntryOf(*paid->KobAlItemData));
  DebugLog::KELog("04. 영수 검증 - VerifyTransctionsAsync");
  Verified answer;
  try {
    answer = co_await VerifyTransctionsAsync(data, rewardIdx);
  } catch (const TimeoutError&) {
    // Drops the only lasting owner of the id, so inPurchase expires and the replay started next
    // doesn't skip this very order.
    product.reset();
    // Not awaited, so the caller learns of the timeout at once. The entry in countsBefore stays
    // and guards the next attempt in the meantime.
    Forget(ReplayPurchases());
    throw;
  }
  // Reached only with error code 0, since Verify throws otherwise; after a refusal the entry
  // stays.
  countsBefore.erase(goods->goodsID);
  SendBillingLocationLog(*paid, data.purchases.front());

  DebugLog::KELog("05. 구매완료");
  co_await ShowCompletion(goods);
  AnnouncePurchase();
  co_return answer;
}

Task<Bought> PurchaseItemAsync(ShopGoods goods, int64_t rewardIdx) {
  auto& [countsBefore, latestAnswer] = MyUnanswered();
  if (co_await HaveComeLate(goods)) {  // a lottery's prize is only in the answer about it
    // The latest answer can be about other goods, or still be due. It is handed back only if it
    // names these goods; otherwise the result is null, although the player has been told.
    const bool isKnown = latestAnswer && latestAnswer->userShopGoods.goodsID == goods->goodsID;
    co_return isKnown ? latestAnswer : nullptr;
  }
  MyInfo& me = MyInfo::Instance();
  // Checked before the question, so nobody confirms a purchase he can't pay. Example: a balance of
  // 300 and a price of 500 throws here.
  if (me.GetCurrencyByPriceType(goods->priceType) < goods->price)
    throw NotEnoughCurrencyException(goods->priceType);
  // Free goods skip both the question and the completion popup.
  const bool isFree = goods->price < 1;
  if (!isFree) {
    const bool isConfirmed = co_await OpenPurchaseConfirmPopup(*goods);
    if (!isConfirmed && IsSoldInStore(*goods)) throw PurchaseCancelException();
    if (!isConfirmed) co_return nullptr;
  }
  if (ShopHelper::IsOverFyxcoin(*goods)) throw LimitMoneyOverException();

  BuyItem_Req request;
  request.itemCode = goods->goodsID;
  request.iRewardIdx = rewardIdx;
  // Both marks are set before sending. If the request times out, the count and the null answer
  // remain, and the next attempt asks the server before it buys again. ON_LOBBY(BuyItem_Ans) fills
  // latestAnswer once an answer arrives.
  countsBefore[goods->goodsID] = goods->purchaseCount;
  latestAnswer = nullptr;
  // Under the busy indicator: free goods have no confirmation that would stop a second press.
  Bought answer = co_await AskLobby(request);
  // Any answer settles the purchase, so the entry goes before a refusal is thrown.
  countsBefore.erase(goods->goodsID);
  if (answer->errorCode != 0)
    throw BuyItemAnsErrorException(static_cast<Kavrin::ErrorCode>(answer->errorCode));
  if (!isFree) co_await ShowCompletion(goods);
  co_return answer;
}

Task<Verified> VerifyTransctionsAsync(Kavrin::BillingVerifyInfo data, int64_t rewardIdx) {
  VerifyTransactions_Req request;
  request.data = std::move(data);
  request.iRewardIdx = rewardIdx;
  // Covers the wait for the turn as well as the request. Replays call Verify without it and so run
  // without this indicator.
  BusyScope busy;
  co_return co_await Verify(std::move(request));
}

// One request carries all the orders under a single reward index, so orders with different rewards
// must not be passed together.
Task<Verified> RemainTransactionAsync(std::vector<vyrex::KobAlItemData> transactions,
                                      int64_t rewardIdx) {
  VerifyTransactions_Req request;
  request.isRemain = true;
  request.iRewardIdx = rewardIdx;
  request.data = NewVerification();
  request.data.applicationId = Publisher().PackageName();
  for (const vyrex::KobAlItemData& order : transactions) {
    // The reference holds only for this round of the loop, since the next emplace_back may move
    // the entries.
    const auto& entry = request.data.purchases.emplace_back(EntryOf(order));
    Managers::VyrexLog().SendGameLog(
        "Request", "_RemainTransaction",
        {{"_Item.transactionId", entry.transactionId}, {"_Item.receiptData", entry.receiptData}});
  }
  co_return co_await Verify(std::move(request));
}

Routine ReplayPurchases() {
  std::vector<vyrex::KobAlItemData> plain, withReward;
  OpenOrders& known = RunState<OpenOrders>();
  try {
    // A store that isn't ready has no list to give. isUnanswered keeps its value then, because
    // nothing has been found out.
    if (!Managers::VyrexIAP().IsInitailized()) co_return;
    DebugLog::KELog("[GetRemainTransactions]");
    auto open = co_await Managers::VyrexIAP().GetRemainTransactions();
    // With an empty list nothing is open any more, so the flag must not stay set. If orders
    // follow, Verify sets it again for each request.
    known.isUnanswered = false;  // what is still open is asked about again
    if (open->RemainTransactionList.empty()) co_return;
    DebugLog::SendApplicationInsightLog("GetRemainTransactions Count = ",
                                        std::to_string(open->RemainTransactionList.size()));
    const auto product = known.inPurchase.lock();
    // Orders that chose index 0 in this run also count as withReward and are sent singly with 0.
    // Example: with A in rewards, C in purchase and the orders A, B and C, withReward gets A,
    // plain gets B and C is left out.
    for (const vyrex::KobAlItemData& order : open->RemainTransactionList)
      if (!product || order.ProductId != *product)
        (known.rewards.contains(order.ProductId) ? withReward : plain).push_back(order);
  } catch (const std::exception& e) {
    DebugLog::KELog("RemainTransactions  - " + std::string(e.what()));
  }
  co_await ReplayOrders(std::move(plain), 0);
  // A request has only one reward index.
  for (const vyrex::KobAlItemData& order : withReward) {
    // Looked up anew each time, because a successful Verify erases the entry. Of two orders for
    // the same product the first takes the reward, and the second goes out with 0.
    const auto found = known.rewards.find(order.ProductId);
    co_await ReplayOrders(std::vector(1, order), found == known.rewards.end() ? 0 : found->second);
  }
}

void SendBillingLocationLog(const vyrex::IAPResult& result,
                            const Kavrin::BillingVerifyPurchase& purchase) {
  // The receipt fields are empty in every entry that EntryOf makes, so no secret is logged.
  DebugLog::KELog("transactionId : " + purchase.transactionId);
  DebugLog::KELog("purchaseData : " + purchase.purchaseData);
  DebugLog::KELog("signature : " + purchase.signature);
  DebugLog::KELog("receiptData : " + purchase.receiptData);
  DebugLog::KELog("ItemID : " + purchase.itemId);
  DebugLog::KELog("marketTID : " + purchase.marketTID);
  Managers::VyrexLog().SendGameLog("vyrex_buy", "_client",
                                   {{"_Item.transactionId", purchase.transactionId},
                                    {"_Item.purchaseData", purchase.purchaseData},
                                    {"_Item.signature", purchase.signature},
                                    {"_Item.receiptData", purchase.receiptData},
                                    {"_Item.marketTID", purchase.marketTID},
                                    {"_Item.itemId", purchase.itemId}});
  BillingLocationLog_Req request;
  request.simCountryIso = request.networkCountryIso = request.systemCountry =
      Managers::VyrexAuth().GetCountryCode();
  request.systemLanguage = Managers::VyrexAuth().GetLanguageCode();
  request.transactionID = result.KobAlItemData->OrderId;
  // Nothing waits for an answer, so the log can't hold up the completion popup.
  Managers::LobbyNetwork().LobbySend(request);
}

Task<bool> OpenPurchaseConfirmPopup(const ShopDisplay& goods) {
  const auto tab = static_cast<ShopGroupCode>(goods.displayGroup);
  // The default for all other tabs; at most one of the two conditions below replaces it, as both
  // test the same value.
  std::string_view key = "SHOP_UI_PURCHASE_CONFIRM_MESSAGE";
  if (tab == ShopGroupCode::SHOPGROUP_DIA) key = "SHOP_UI_PURCHASE_CONFIRM_MESSAGE_EXTINCTION";
  if (tab == ShopGroupCode::SHOPGROUP_VANTRYLOTTO)
    key = "SHOP_UI_PURCHASE_CONFIRM_MESSAGE_EXTINCTION_2";
  std::optional<bool> answer =
      co_await AskWithOneButton(GetString("SHOP_UI_PURCHASE_CONFIRM_TITLE"),
                                LocalizeWapper::Format(key, GetString(goods.goodsNameCode)),
                                {.txtConfirm = GetString("SHOP_UI_BUTTON_NAME_PURCHASE")});
  // An empty answer is not a no: the player never decided, so this is not reported as his
  // cancellation.
  if (!answer) throw CancelledError();
  co_return *answer;
}

Task<bool> OpenPurchaseCompletePopup(const ShopDisplay& goods) {
  std::string_view key = goods.displayGroup == static_cast<int>(ShopGroupCode::SHOPGROUP_CARDDECK)
                             ? "SHOP_UI_PURCHASE_COMPLETE_MESSAGE_FORMAT_STORAGEBOX"
                             : "SHOP_UI_PURCHASE_COMPLETE_MESSAGE_FORMAT";
  return Managers::Popup().OpenConfirmPopupWithOneBtn(
      GetString("SHOP_UI_PURCHASE_COMPLETE"),
      LocalizeWapper::Format(key, GetString(goods.goodsNameCode)));
}

Task<bool> OpenPurchaseErrorPopup(std::string errorCode) {
  return VyrexIAPExceptionHandler::OpenPurchaseErrorPopup(std::move(errorCode));
}

Task<bool> ConfirmToProceedIfGuestAccount() {
  return Managers::Popup().OpenConfirmPopupWithTwoBtn(
      GetString("COMMON_POPUP_TITLE_ALARM"), GetString("SHOP_ERROR_APP_STORE_GUEST_ACCOUNT"));
}

// The server is told each offer's own number, not its goods id. Ids without a current offer are
// left out, and the request goes out even if none is left.
Routine CheckedUserShopInfoPopup(std::vector<int> goodsIDs, CancellationSource cts) {
  const auto& offers = Managers::Data().Shop().OfferGoodsList;
  UserShopInfoPopup_Req request;
  for (int goodsID : goodsIDs) {
    auto offer = std::ranges::find(offers, goodsID, &Kavrin::UserShopGoods::goodsID);
    if (offer != offers.end()) request.noList.push_back(offer->no);
  }
  co_await WithToken(NetworkHelper::SendToLobbyServer(request), cts.Token());
}

}  // namespace client::ShopTasks
