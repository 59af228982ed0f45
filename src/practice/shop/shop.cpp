/*
 * Keeps the practice shop's customers and hands out what they buy from a goods table loaded at
 * construction. Display creates and refreshes a customer's record of the goods, WhyNotSold judges
 * by that record, and Deliver counts the purchase and gives the contents. Purchases with real
 * money take a detour: Register writes down which goods were meant, and GoodsOfOrder finds them
 * again when the order arrives. Goods records, bag items and periodic items draw their numbers
 * from one counter, so Restore has to raise it before new ones are made for a returning player.
 */
#include "practice/shop/shop.h"

#include "app/texts/localize.h"
#include "engine/content/content.h"
#include "features/shop/goods_display.h"
#include "practice/kept_file.h"
#include "practice/missions/activity.h"
#include "practice/social/community.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/MEMBERS_GRADE.h"
#include "protocol/Kavrin/PRICE_TYPE.h"
#include "protocol/Kavrin/REWARDTYPE.h"
#include "protocol/Kavrin/ShopGroupCode.h"

namespace client::practice {

using Kavrin::ErrorCode;
using Kavrin::ShopGroupCode;

FIELDS(PracticeGoodsTable::Row, id, tab, kind, priceType, price, limit, tag, mainItem, items,
       topPrize)
FIELDS(PracticeGoodsTable, Datas)
FIELDS(Shop::Registration, guid, pid, productId, goodsID)

namespace {

// An offer runs for 259'200 seconds. The 30 days apply to items in the bag and to a membership
// alike.
constexpr int64_t kOfferSeconds = 3 * Shop::kDay, kItemSeconds = 30 * Shop::kDay;

constexpr KeptFile<std::vector<Shop::Registration>> kRegistrations{"purchases"};
bool IsOn(const GoodsRow& goods, ShopGroupCode tab) { return goods.tab == static_cast<int>(tab); }

// Straight from the content: at a login the client may not have downloaded the item tables yet.
const ItemEffect* EffectOf(int itemID) {
  const auto& effects =
      Content::Current()
          .Load<TB_ItemEffectList>("TB_ItemEffectList", TB_ItemEffectList::kBundle)
          ->Dict();
  // Null for an item without an effect. GiveReward and GiveItem both allow for that.
  auto found = effects.find(itemID);
  return found == effects.end() ? nullptr : &found->second;
}

// What an earlier package still pays comes on top.
void AddDailyMoney(Customer& customer, int64_t amount, int64_t seconds) {
  // The amounts add up, but the time starts afresh: 100 a day with three days left plus a package
  // of 50 for seven days makes 150 a day for seven days.
  if (customer.dailyMoneyEnd <= WallSeconds()) customer.dailyMoney = 0;
  customer.dailyMoney += amount;
  customer.dailyMoneyEnd = WallSeconds() + seconds;
}

// Takes the coupon out of the bag. Answers its bonus in percent; 0 if he has no such coupon.
int UseCoupon(Player& player, int64_t no) {
  // The number is that of the entry in the bag, not the item's id. The rate is read before the
  // erase, which invalidates the iterator, and an item with a rate of 0 stays in the bag.
  auto coupon = std::ranges::find(player.items, no, &Kavrin::UserItem::no);
  const int rate = coupon == player.items.end() ? 0 : GoodsDisplay::CouponRate(coupon->itemID);
  if (rate > 0) player.items.erase(coupon);
  return rate;
}

}  // namespace

Shop::Shop() : table_(Content::Current().Load<PracticeGoodsTable>("PracticeGoodsTable")) {
  // Registrations of earlier runs are needed to match orders that arrive only now.
  registrations_ = kRegistrations.Read();
}

// Creates an empty customer at the first call. The reference stays valid when other customers are
// added.
Customer& Shop::Of(const Player& player) { return customers_[player.account.pid]; }

void Shop::Restore(const Player& player, Customer customer) {
  // If the highest kept number is 1'000'040, the counter goes on at 1'000'041; lower ones leave it
  // as it is. The player's own items must be in place before Restore is called, or their numbers
  // could be given out twice.
  auto skip = [&](const auto& numbered) { nextNo_ = std::max(nextNo_, numbered.no + 1); };
  for (const auto& [goodsID, record] : customer.goods) skip(record);
  std::ranges::for_each(customer.periodicItems, skip);
  std::ranges::for_each(player.items, skip);
  Of(player) = std::move(customer);
}

// The pointer leads into the loaded table, and is null for an unknown id.
const GoodsRow* Shop::Find(int goodsID) const {
  auto found = std::ranges::find(Goods(), goodsID, &GoodsRow::id);
  return found == Goods().end() ? nullptr : &*found;
}

std::string Shop::ProductOf(const GoodsRow& goods) {
  // The product is named by its price alone, so two goods for 5'500 won share "krw_5500". An empty
  // name tells WhyNotRegistered that the stores don't have the goods.
  const bool isInStore = goods.priceType == static_cast<int>(Kavrin::PRICE_TYPE::PRICE_TYPE_WON);
  return isInStore ? "krw_" + std::to_string(goods.price) : "";
}

// Besides filling in the display, this creates or renews the player's record. WhyNotSold and
// Deliver rely on that and call it first.
Kavrin::ShopDisplay Shop::Display(const Player& player, const GoodsRow& goods) {
  // The player's own record of the goods starts when he first sees them.
  auto [own, isNew] = Of(player).goods.try_emplace(goods.id);
  Kavrin::UserShopGoods& record = own->second;
  if (isNew) {
    record.no = nextNo_++;
    record.goodsID = goods.id;
    record.maxPurchaseCount = goods.limit;
    if (IsOn(goods, ShopGroupCode::SHOPGROUP_VANTRYLOTTO))
      record.displayEndDate = DateText(WallSeconds() + 365 * kDay);
  }
  // A special offer that has run out begins anew, as a player comes back for weeks.
  if (IsOn(goods, ShopGroupCode::SHOPGROUP_SPECIAL) && record.purchaseCount < goods.limit &&
      record.displayEndDate < DateText(WallSeconds()))
    record.displayEndDate = DateText(WallSeconds() + kOfferSeconds);

  Kavrin::ShopDisplay display;
  display.goodsID = display.displayOrder = goods.id;
  display.mainItemID = goods.mainItem;
  display.priceType = goods.priceType;
  display.price = goods.price;
  display.displayGroup = display.mainCategory = goods.tab;
  display.subCategory = goods.kind;
  display.tag = goods.tag;
  display.goodsNameCode = "SHOP_GOODS_" + std::to_string(goods.id);
  display.purchaseLimit = goods.limit;
  // These two dates move along with the clock and so never end a sale. What holds for this player
  // is in the display dates of his record.
  display.salesStartTime = DateText(WallSeconds() - kDay);
  display.salesEndTime = DateText(WallSeconds() + 365 * kDay);
  display.googleStoreProductID = display.appStoreProductID = display.oneStoreProductID =
      display.payLumenProductID = ProductOf(goods);
  for (int itemID : goods.items) {
    Kavrin::ShopGoodsItem& entry = display.rewardItemList.emplace_back();
    entry.goodsID = goods.id;
    entry.itemID = itemID;
    entry.count = 1;
  }
  // Taken from the record after the renewal above, so that the new end date is the one shown.
  display.purchaseCount = record.purchaseCount;
  display.displayStartDate = record.displayStartDate;
  display.displayEndDate = record.displayEndDate;
  return display;
}

ErrorCode Shop::WhyNotSold(const Player& player, const GoodsRow& goods) {
  const Kavrin::ShopDisplay display = Display(player, goods);
  // With a limit of 1, one purchase is enough to refuse the next. A limit of 0 must skip the test,
  // or nothing could be bought.
  if (goods.limit > 0 && display.purchaseCount >= goods.limit)
    return ErrorCode::ErrorCode_Shop_Fail;
  // The dates are compared as text, which works only while DateText writes them in a form that
  // sorts by time. Deliver sets such a later start for a free lottery ticket.
  if (display.displayStartDate > DateText(WallSeconds()))
    return ErrorCode::ErrorCode_Shop_OverDayForPurchase;
  return ErrorCode::ErrorCode_Result_OK;
}

// --- delivery -----------------------------------------------------------------------------------

int64_t Shop::Deliver(Session& client, const GoodsRow& goods, int64_t couponNo) {
  Player& player = *client.player;
  Customer& customer = Of(player);
  // Called for the record, not the display: an order from an earlier run may be for goods that
  // have no record yet.
  Display(player, goods);
  Kavrin::UserShopGoods& record = customer.goods[goods.id];
  ++record.purchaseCount;
  customer.hasBought = true;

  if (IsOn(goods, ShopGroupCode::SHOPGROUP_MEMBERSHIP)) {
    StartMembership(player, goods);
    return 0;
  }
  if (IsOn(goods, ShopGroupCode::SHOPGROUP_VANTRYLOTTO)) {
    // Draws 1 to 100 hundredths of the top prize: for 5'000'000 a draw of 37 gives 50'000 * 37 =
    // 1'850'000. Dividing first drops what is below a full hundred.
    const int64_t prize = goods.topPrize / 100 * static_cast<int64_t>(1 + random_() % 100);
    (goods.price == 0 ? player.account.coin : player.account.money) += prize;
    // WhyNotSold refuses the ticket until this date has come.
    if (goods.price == 0) record.displayStartDate = DateText(WallSeconds() + kDay);  // one a day
    return prize;
  }

  if (IsOn(goods, ShopGroupCode::SHOPGROUP_CARDDECK)) {
    // Decks go to the player's gifts, one for each item, and not into the bag.
    for (int itemID : goods.items)
      Community::Current().Of(player).AddGift(Kavrin::GIFTTYPE::GIFTTYPE_BUY_ITEM,
                                              Kavrin::REWARDTYPE::REWARDTYPE_ITEM, 1, itemID);
    return 0;
  }

  // Remembered so that a change shows whether one of the rewards was a daily package. The record
  // then carries the day on which its payments end.
  const int64_t dailyEnd = customer.dailyMoneyEnd;
  int64_t money = 0;
  for (int itemID : goods.items) money += GiveReward(player, itemID);
  if (customer.dailyMoneyEnd != dailyEnd) record.displayEndDate = DateText(customer.dailyMoneyEnd);
  // The base amount was already credited by GiveReward, so only the bonus is added: 1'000'000 at
  // 10 percent brings 100'000 more. Without such money the coupon is not used up.
  if (money > 0) player.account.money += money * UseCoupon(player, couponNo) / 100;
  Insure(client, money);
  return 0;
}

// Returns the FyxCoins that a coupon applies to.
int64_t Shop::GiveReward(Player& player, int itemID) {
  using enum Kavrin::Lobby::ITEM_EFFECT_INFO;
  using Kind = Kavrin::Lobby::ITEM_SUB_CATEGORY;
  if (Kind kind{itemID};
      kind == Kind::FYXCOIN_PREMIUM_PASS || kind == Kind::POKERCHIP_PREMIUM_PASS) {
    GrantPremiumPass(player, kind == Kind::POKERCHIP_PREMIUM_PASS);
    return 0;
  }
  // Without an effect the amount and the effect id are both taken as 0.
  const ItemEffect* effect = EffectOf(itemID);
  const int64_t amount = effect ? effect->Param1 : 0;
  switch (static_cast<Kavrin::Lobby::ITEM_EFFECT_INFO>(effect ? effect->EffectID : 0)) {
    // The one case that returns its amount. The money given by the other cases is credited too,
    // but earns no coupon bonus.
    case GIVE_FYXCOIN: player.account.money += amount; return amount;
    case GIVE_FYXCOIN_WITH_BONUS: player.account.money += amount; break;
    case GIVE_POCKERCHIP: player.account.coin += amount; break;
    case GIVE_CRYSTAL: player.account.crystal_purchase += static_cast<int>(amount); break;
    case GIVE_CRYSTAL_WITH_BONUS: player.account.crystal += static_cast<int>(amount); break;
    case GIVE_FYXCOIN_DAILY:
      // The first day's money is paid at once; AddDailyMoney notes the amount and the end for the
      // days to come.
      player.account.money += amount;
      AddDailyMoney(Of(player), amount, effect->Duration);
      break;
    default: GiveItem(player, itemID);
  }
  return 0;
}

void Shop::GiveItem(Player& player, int itemID) {
  const ItemEffect* effect = EffectOf(itemID);
  Kavrin::UserItem& item = player.items.emplace_back();
  // UseCoupon finds an entry by this number, so it must be unique within the bag.
  item.no = nextNo_++;
  item.itemID = itemID;
  item.acquistionDate = DateText(WallSeconds());
  // Only the sign of the duration matters here: a negative one means practically for good, while
  // any other, or no effect at all, gives 30 days.
  item.useExpirationDate =
      DateText(WallSeconds() + (effect && effect->Duration < 0 ? kForGood : kItemSeconds));
}

void Shop::StartMembership(Player& player, const GoodsRow& goods) {
  const bool isPremium =
      goods.mainItem == static_cast<int>(Kavrin::MEMBERS_GRADE::MEMBERS_GRADE_PREMIUM);
  Kavrin::UserInfo_VPClient& account = player.account;
  // Two that overlap become one of the better grade, with the days of both.
  if (isPremium || account.members_expireTime <= WallSeconds()) {
    // Reached by a premium purchase or when no membership is running. A lesser one bought
    // meanwhile leaves grade and limits alone and just adds its days.
    account.members_itemCode = goods.id;
    account.members_grade = goods.mainItem;
    // Premium gives 500'000'000'000 in money and 50'000'000'000 in chips, other grades
    // 200'000'000'000 and 20'000'000'000. Withdrawals from the safe are held to these limits.
    account.members_limitMoney = kMoneyLimit * (isPremium ? 5 : 2);
    account.members_limitGold = kChipLimit * (isPremium ? 5 : 2);
  }
  // With ten days left the new end is 40 days away; a lapsed membership gets 30 days from now. The
  // test above needs the old end, so this line must stay below it.
  account.members_expireTime = std::max(account.members_expireTime, WallSeconds()) + kItemSeconds;
  account.membersReBuyItemCode = 0;

  Kavrin::UserPeriodicItem item;
  item.no = nextNo_++;
  item.itemID = account.members_grade;
  item.startUsedDate = DateText(WallSeconds());
  item.endUsedDate = DateText(account.members_expireTime);
  // Replaces the whole list, so an extended membership shows as one entry with its new end.
  Of(player).periodicItems = {item};
}

// --- store purchases ----------------------------------------------------------------------------

const Shop::Registration& Shop::Register(const Player& player, const GoodsRow& goods) {
  // The guid comes from the length of the list, so it stays unique only as long as no registration
  // is removed.
  registrations_.push_back({.guid = "purchase-" + std::to_string(registrations_.size() + 1),
                            .pid = player.account.pid,
                            .productId = ProductOf(goods),
                            .goodsID = goods.id});
  // The whole list is written before the caller learns the guid, so an order that carries it can
  // be matched in a later run.
  kRegistrations.Write(registrations_);
  return registrations_.back();
}

std::string Shop::NameOfLatest(const std::string& productId) const {
  // Searched from the newest, across all players. A product that was never registered is shown by
  // its bare id.
  for (auto each = registrations_.rbegin(); each != registrations_.rend(); ++each)
    if (each->productId == productId)
      return LocalizeWapper::GetString("SHOP_GOODS_" + std::to_string(each->goodsID));
  return productId;
}

const GoodsRow* Shop::GoodsOfOrder(std::string_view pid, std::string_view guid,
                                   std::string_view productId) const {
  // The direction matters for orders without a guid, where several registrations may fit and the
  // newest has to win. The result is null if none fits, or if the goods are no longer in the
  // table.
  for (auto each = registrations_.rbegin(); each != registrations_.rend(); ++each)
    if (each->pid == pid && each->productId == productId && (guid.empty() || each->guid == guid))
      return Find(each->goodsID);
  return nullptr;
}

}  // namespace client::practice
