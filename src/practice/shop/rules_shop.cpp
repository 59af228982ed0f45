// The catalogue, purchases, VIP grades and the poker-chip refill.
#include "practice/missions/activity.h"
#include "practice/platform_service.h"
#include "practice/rules.h"
#include "practice/shop/shop.h"
#include "protocol/Kavrin/Lobby/BillingLocationLog_Req.h"
#include "protocol/Kavrin/Lobby/BuyItem_Req.h"
#include "protocol/Kavrin/Lobby/CasinoFreeCharge_Req.h"
#include "protocol/Kavrin/Lobby/PurchaseCancel_Req.h"
#include "protocol/Kavrin/Lobby/Purchase_Req.h"
#include "protocol/Kavrin/Lobby/ShopInfo_Req.h"
#include "protocol/Kavrin/Lobby/UserShopInfoPopup_Req.h"
#include "protocol/Kavrin/Lobby/VIPInfo_Req.h"
#include "protocol/Kavrin/Lobby/VerifyTransactions_Req.h"
#include "protocol/Kavrin/PRICE_TYPE.h"
#include "protocol/Kavrin/REWARDTYPE.h"

namespace client::practice {

using namespace Kavrin;
using namespace Kavrin::Lobby;
using enum ErrorCode;

namespace {

// Copies the balances, the membership and the bags as they stand, so it belongs after the
// delivery. A template, because the answer to a purchase and the billing result are different
// types with the same field names.
template <class Result>
void TellBelongings(const Player& player, Result& result) {
  result.userGoodsInfo = BalancesOf<UserGoodsInfo>(player);
  Shop::Current().TellMembership(player, result);
}

// Either takes the whole price or leaves the balance alone and returns the reason. A balance equal
// to the price is enough.
ErrorCode TakePrice(Player& player, const GoodsRow& goods) {
  auto take = [&](int64_t& balance, ErrorCode refusal) {
    if (balance < goods.price) return refusal;
    balance -= goods.price;
    return ErrorCode_Result_OK;
  };
  switch (static_cast<PRICE_TYPE>(goods.priceType)) {
    case PRICE_TYPE::PRICE_TYPE_MONEY: return take(player.account.money, ErrorCode_NotEnoughMoney);
    case PRICE_TYPE::PRICE_TYPE_GOLD: return take(player.account.coin, ErrorCode_NotEnoughCoin);
    case PRICE_TYPE::PRICE_TYPE_CRYSTAL:
      return SpendCrystals(player, static_cast<int>(goods.price)) ? ErrorCode_Result_OK
                                                                  : ErrorCode_NotEnoughCrystal;
    // Goods priced in won end here: they are paid through Purchase_Req and VerifyTransactions_Req,
    // not from a balance.
    default: return ErrorCode_InvalidRequest;
  }
}

// The null test comes first, as the later tests read the goods. With 499'000 paid this month,
// goods for 1'000 reach the limit of 500'000 exactly and pass, while goods for 1'100 are refused.
ErrorCode WhyNotRegistered(const Player& player, const GoodsRow* goods) {
  if (!goods || Shop::ProductOf(*goods).empty()) return ErrorCode_Billing_NotRegisteredGoods;
  if (Shop::Current().Of(player).paidThisMonth + goods->price > Shop::kMonthlyPaymentLimit)
    return ErrorCode_Billing_OverPurchase;
  return Shop::Current().WhyNotSold(player, *goods);
}

// Nothing is kept of where a purchase was made.
[[maybe_unused]] const bool takesLocationLog =
    AddRule(BillingLocationLog_Req::msgid_, [](Session&, const IRuxMsg&) {});

}  // namespace

// The lobby asks at every arrival, before it shows what is waiting for the player.
RULE(ShopInfo_Req) {
  Shop& shop = Shop::Current();
  // Has to come before the lists are built, since they are to show the state after the review.
  shop.Review(client);
  for (const GoodsRow& goods : shop.Goods()) {
    answer.goodsList.push_back(shop.Display(player, goods));
    // A top prize is what marks lottery tickets; other goods get no entry in the second list.
    if (goods.topPrize == 0) continue;
    LottoDisplay& lottery = answer.lottoDisplayList.emplace_back();
    lottery.itemID = goods.mainItem;
    // A free ticket pays chips and a paid one money. Shop::Deliver makes the same choice by the
    // same test, so the two must change together.
    lottery.rewardType = static_cast<int>(goods.price == 0 ? REWARDTYPE::REWARDTYPE_COIN
                                                           : REWARDTYPE::REWARDTYPE_MONEY);
    lottery.maxRewardMoney = goods.topPrize;
  }
  Customer& customer = shop.Of(player);
  // Read after the loop, because Display creates and renews the records. An offer whose id is not
  // in the catalogue would get a blank record here.
  for (int goodsID : customer.offers) answer.offerGoodsList.push_back(customer.goods[goodsID]);
}

RULE(UserShopInfoPopup_Req) {
  // The request lists the numbers of the player's records, not the ids of the goods.
  for (auto& [goodsID, record] : Shop::Current().Of(player).goods)
    if (std::ranges::count(request.noList, record.no)) record.popupDate = DateText(WallSeconds());
}

RULE(BuyItem_Req) {
  Shop& shop = Shop::Current();
  const GoodsRow* goods = shop.Find(request.itemCode);
  ErrorCode refusal = goods ? shop.WhyNotSold(player, *goods) : ErrorCode_InvalidRequest;
  // The price is taken last, once nothing else can refuse the purchase. From here on a success is
  // followed by the delivery.
  if (refusal == ErrorCode_Result_OK) refusal = TakePrice(player, *goods);
  answer.errorCode = static_cast<int>(refusal);
  if (refusal != ErrorCode_Result_OK) return;
  answer.itemCode = request.itemCode;
  answer.iRewardIdx = request.iRewardIdx;
  answer.rewardVantryLottoResult = shop.Deliver(client, *goods, request.iRewardIdx);
  // Copied after the delivery, so that the purchase count includes this purchase.
  answer.userShopGoods = shop.Of(player).goods[goods->id];
  TellBelongings(player, answer);
}

RULE(Purchase_Req) {
  Shop& shop = Shop::Current();
  const GoodsRow* goods = shop.Find(request.itemCode);
  // Filled in before the tests, so a refusal also tells how much of the monthly limit is used.
  answer.amtBuyPay = shop.Of(player).paidThisMonth;
  answer.amtBuyPayLimit = Shop::kMonthlyPaymentLimit;
  answer.errorCode = static_cast<int>(WhyNotRegistered(player, goods));
  if (answer.errorCode != 0) return;
  // Nothing is delivered or counted as paid yet; that waits for VerifyTransactions_Req. The
  // reference points into a vector that the next registration may move, so its values are copied
  // at once.
  const Shop::Registration& registration = shop.Register(player, *goods);
  answer.guid = registration.guid;
  answer.billingResult.productId = registration.productId;
}

// The registration stays: a payment that seemed to fail may still arrive.
RULE(PurchaseCancel_Req) {}

// The platform hands out each order once, so a second verification delivers nothing.
RULE(VerifyTransactions_Req) {
  Shop& shop = Shop::Current();
  Payments& payments = PlatformService::Current().payments;
  const std::string& pid = player.account.pid;
  Result_Billing_Verify& result = answer.billingResult;
  for (const Payments::Order& order : payments.Pending(pid)) {
    const GoodsRow* goods = shop.GoodsOfOrder(pid, order.guid, order.productId);
    // An order without known goods, or one the client did not list, is skipped without being
    // consumed.
    if (!goods || !std::ranges::count(request.data.purchases, order.orderId,
                                      &BillingVerifyPurchase::transactionId))
      continue;
    payments.Consume(pid, order.orderId);
    // An order already among the delivered ones is still consumed and reported as a result, but it
    // adds neither goods nor payment.
    if (Customer& buyer = shop.Of(player);
        std::ranges::count(buyer.deliveredOrders, order.orderId) == 0) {
      buyer.deliveredOrders.push_back(order.orderId);
      // The month's total grows here, by what the order cost, and not when a purchase is
      // registered.
      buyer.paidThisMonth += order.price;
      shop.Deliver(client, *goods, request.iRewardIdx);
    }
    result.results.emplace_back().transactionId = order.orderId;
    result.userShopGoods = shop.Of(player).goods[goods->id];
  }
  answer.isRemain = request.isRemain;
  if (result.results.empty())
    answer.errorCode = static_cast<int>(ErrorCode_Billing_Invalid_Reciept);
  else
    TellBelongings(player, result);
}

RULE(VIPInfo_Req) { Shop::Current().TellVipStanding(player, answer); }

RULE(CasinoFreeCharge_Req) {
  constexpr int64_t kLowChips = 1'000, kChipCharge = 50'000;
  // A reference, so that counting up below changes the customer's record.
  int& used = Shop::Current().Of(player).chipChargesUsed;
  answer.totalCount = 3;
  // Chips in the bank count as well. With 600 in hand, 300 in the bank and two charges used, the
  // player gets 50'000, has 50'600 in hand and 0 charges left.
  answer.chargeAction =
      player.account.coin + player.account.goldBank < kLowChips && used < answer.totalCount;
  if (answer.chargeAction) {
    ++used;
    answer.chargeChip = kChipCharge;
  }
  // Runs without a charge too, and then needs chargeChip to be zero.
  answer.chips = player.account.coin += answer.chargeChip;
  answer.remainCount = answer.totalCount - used;
}

}  // namespace client::practice
