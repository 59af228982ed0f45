/*
 * Answers questions about a single goods record: what kind it is, whether its rewards would pass
 * the player's limits, which product code the active store uses and whether a date has come.
 * Nothing is stored here. The limit checks read the player's balance from MyInfo at each call, and
 * the date checks read the server's clock, so an answer holds only for the moment.
 */
#include "features/shop/shop_helper.h"

#include "app/device/publisher.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "features/shop/goods_display.h"
#include "protocol/Kavrin/ShopGroupCode.h"
#include "protocol/Kavrin/SpecialShopGoodsType.h"

namespace client::ShopHelper {

using Kavrin::ShopDisplay;
using Kavrin::Lobby::ITEM_EFFECT_INFO;

namespace {

// A membership widens three limits, whose items have consecutive sub-categories.
bool GivesLimitItems(const ShopDisplay& goods, int firstSubCategory) {
  // One matching reward is enough. For 4010 the range is 4010 to 4012, for 4020 it is 4020 to
  // 4022.
  return std::ranges::any_of(GoodsDisplay::RewardsOf(goods), [&](const GoodsReward& reward) {
    return reward.item.SubCategoryID >= firstSubCategory &&
           reward.item.SubCategoryID <= firstSubCategory + 2;
  });
}

// Adds up what the rewards give of one kind and compares the new balance with the limit. With 900
// held and a limit of 1000, goods giving 100 still fit and goods giving 101 do not. Goods that
// give nothing of the kind pass, even if the balance is already above the limit.
bool WouldPassLimit(const ShopDisplay& goods, ITEM_EFFECT_INFO gives, int64_t held, int64_t limit) {
  int64_t sum = 0;
  for (const Kavrin::ShopGoodsItem& entry : goods.rewardItemList)
    if (const ItemEffect* effect = GoodsDisplay::FindEffect(entry.itemID))
      if (effect->EffectID == static_cast<int>(gives)) sum += effect->Param1;
  return sum >= 1 && held + sum > limit;
}

bool WouldPassMoneyLimit(const ShopDisplay& goods) {
  const MyInfo& me = MyInfo::Instance();
  return WouldPassLimit(goods, ITEM_EFFECT_INFO::GIVE_FYXCOIN, me.Money(),
                        me.userInfo_client.members_limitMoney);
}

}  // namespace

bool IsPremiumMembersGoods(const ShopDisplay& goods) { return GivesLimitItems(goods, 4010); }
bool IsStandardMembersGoods(const ShopDisplay& goods) { return GivesLimitItems(goods, 4020); }

bool IsStarterGoods(const ShopDisplay& goods) {
  return goods.mainCategory == 0 &&
         goods.subCategory == static_cast<int>(Kavrin::SpecialShopGoodsType::SPECIAL_STARTER);
}

bool IsOverFyxcoin(const ShopDisplay& goods) {
  // Memberships are exempt, since they widen the limit that the check would hold against them.
  return goods.displayGroup != static_cast<int>(Kavrin::ShopGroupCode::SHOPGROUP_MEMBERSHIP) &&
         WouldPassMoneyLimit(goods);
}

bool IsOverCurrency(const ShopDisplay& goods) {
  const MyInfo& me = MyInfo::Instance();
  return WouldPassMoneyLimit(goods) &&
         WouldPassLimit(goods, ITEM_EFFECT_INFO::GIVE_POCKERCHIP, me.Coin(),
                        me.userInfo_client.members_limitGold);
}

bool IsCountryAvailableForPurchase(std::string_view countryCode) {
  constexpr std::string_view kBlocked[] = {"KW", "BH", "EC", "KH", "AZ", "MY", "UY"};
  // The match is exact, so the code has to come in capitals.
  return std::ranges::find(kBlocked, countryCode) == std::end(kBlocked);
}

std::string GetProductCode(const ShopDisplay& goods) {
  using enum PublisherBase::PublisherType;
  switch (Managers::Publisher().CurrentPublisher().Type) {
    case GooglePlay: return goods.googleStoreProductID;
    case AppStore: return goods.appStoreProductID;
    case OneStore: return goods.oneStoreProductID;
    case Portal: return goods.payLumenProductID;
    // Any other publisher yields an empty code.
    default: return {};
  }
}

TimeSpan TimeUntil(std::string_view date) {
  // Positive while the date lies ahead, zero or negative once it has come.
  return Utils::Time::ReadServerDate(date) - Utils::Time::GetNowDateTimeFromServer();
}

bool IsNowBetween(std::string_view start, std::string_view end) {
  // From 10:00 to 12:00, the time 12:00 still counts: the start is two hours past and the end is
  // zero away.
  return TimeUntil(start) <= TimeSpan() && TimeUntil(end) >= TimeSpan();
}

}  // namespace client::ShopHelper
