#pragma once
// Questions about one goods record of the shop's catalogue.
#include "app/base/held.h"
#include "engine/text/datetime.h"
#include "protocol/Kavrin/ShopDisplay.h"

namespace client {

using ShopGoods = Held<Kavrin::ShopDisplay>;
// The caller of a purchase may pass a source, which is cancelled if the balance is too low.
using ShopCancellation = Held<CancellationSource>;

// Goods records are the same goods when their ids are.
struct ShopDisplayComparer {
  static bool Equals(const ShopGoods& a, const ShopGoods& b) {
    return a.Get() == b.Get() || (a && b && a->goodsID == b->goodsID);
  }
  static int GetHashCode(const ShopGoods& goods) { return goods ? goods->goodsID : 0; }
};

namespace ShopHelper {

bool IsPremiumMembersGoods(const Kavrin::ShopDisplay& goods);
bool IsStandardMembersGoods(const Kavrin::ShopDisplay& goods);
bool IsStarterGoods(const Kavrin::ShopDisplay& goods);
// Whether buying it would lift the player's FyxCoins above his holding limit.
bool IsOverFyxcoin(const Kavrin::ShopDisplay& goods);
// Whether it would lift both the FyxCoins and the poker chips above their limits.
bool IsOverCurrency(const Kavrin::ShopDisplay& goods);
bool IsCountryAvailableForPurchase(std::string_view countryCode);
std::string GetProductCode(const Kavrin::ShopDisplay& goods);  // in the active publisher's store

// --- the catalogue's dates, against the server's clock. An unreadable one is the earliest date.
TimeSpan TimeUntil(std::string_view date);
bool IsNowBetween(std::string_view start, std::string_view end);  // both ends included
inline bool IsOnDisplay(const Kavrin::ShopDisplay& goods) {
  return IsNowBetween(goods.displayStartDate, goods.displayEndDate);
}

inline bool IsSoldOut(const Kavrin::ShopDisplay& specialGoods) {  // to this player
  return specialGoods.purchaseCount >= specialGoods.purchaseLimit;
}

}  // namespace ShopHelper
}  // namespace client
