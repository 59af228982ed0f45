/*
 * Turns goods records into the texts, sprites and badges that the shop's screens share. RewardsOf
 * joins a record's reward entries with the item and effect tables, and the callers then pick
 * wording by category and effect. The functions keep no state of their own: they read the tables
 * and the player's bag, and write only to the widgets or description they are given.
 */
#include "features/shop/goods_display.h"

#include "app/screen.h"
#include "app/texts/time.h"
#include "features/social/inventory_helper.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/PRICE_TYPE.h"
#include "protocol/Kavrin/UserPeriodicItem.h"

namespace client::GoodsDisplay {

using Kavrin::ShopDisplay;
using LocalizeWapper::GetString;

// Null when the table is not there or has no row for the item. The pointer leads into the table's
// own dictionary, so it must not outlive that row.
const ItemEffect* FindEffect(int itemID) {
  Ref<TB_ItemEffectList> table = TB_ItemEffectList::Get();
  if (!table) return nullptr;
  auto found = table->Dict().find(itemID);
  return found == table->Dict().end() ? nullptr : &found->second;
}

// Entries whose item is not in the item table are skipped, so the result may be shorter than the
// reward list or empty. Each reward refers to table rows instead of copying them, and its effect
// may be null.
std::vector<GoodsReward> RewardsOf(const ShopDisplay& goods) {
  std::vector<GoodsReward> rewards;
  for (const Kavrin::ShopGoodsItem& entry : goods.rewardItemList)
    if (const auto* item = TB_ItemInfoList::Find(entry.itemID))
      rewards.push_back({*item, FindEffect(entry.itemID), entry.count});
  return rewards;
}

// UsableCoupons depends on 0 for an unknown subcategory, so a new kind of coupon needs a case here
// to give a bonus.
int CouponRate(int subCategory) {
  using enum Kavrin::Lobby::ITEM_SUB_CATEGORY;
  switch (static_cast<Kavrin::Lobby::ITEM_SUB_CATEGORY>(subCategory)) {
    case VIP_FYXCOIN_BONUS_COUPON_3: return 3;
    case VIP_FYXCOIN_BONUS_COUPON_5: return 5;
    case VIP_FYXCOIN_BONUS_COUPON_7: return 7;
    case VIP_FYXCOIN_BONUS_COUPON_10: return 10;
    default: return 0;
  }
}

std::string UnitOf(int subCategory) {
  using Kavrin::Lobby::ITEM_SUB_CATEGORY;
  switch (static_cast<ITEM_SUB_CATEGORY>(subCategory)) {
    case ITEM_SUB_CATEGORY::FYXCOIN: return GetString("SHOP_UI_FYXCOIN_UNIT");
    case ITEM_SUB_CATEGORY::POKERCHIP: return GetString("SHOP_UI_POKERCHIP_UNIT");
    case ITEM_SUB_CATEGORY::CRYSTAL: return GetString("SHOP_UI_CRYSTAL_UNIT");
    default: return {};
  }
}

std::string MoneyText(int64_t amount) { return Utils::Money::GetMoneyMarkString(amount, 2); }
// Integer division drops a started day: 36 hours give 1, and anything under a day gives 0.
int64_t WholeDays(int64_t seconds) { return seconds / Utils::Time::SECOND_PER_DAY; }

std::string PeriodText(const ItemEffect* effect) {
  // This check has to come first: it keeps a null effect from being read and leaves durations
  // below -1 unstated.
  if (!effect || effect->Duration < -1) return {};
  if (effect->Duration == -1) return GetString("SHOP_UI_UNLIMITED");
  if (effect->Duration == 0) return GetString("SHOP_UI_IMMEDIATELY");
  return LocalizeWapper::Format("SHOP_UI_DAYS_FORMAT", WholeDays(effect->Duration));
}

namespace {

// Another item may have the same picture for a time.
bool IsOwnedForGood(int subCategory) {
  // Compares subcategories instead of item IDs, so a different item of the same subcategory counts
  // too, but only if it lasts forever.
  for (const Kavrin::UserPeriodicItem& held : MyInfo::Instance().PeriodicItemBag)
    if (const auto* item = TB_ItemInfoList::Find(held.itemID))
      if (item->SubCategoryID == subCategory && TB_ItemEffectList::LastsForEver(held.itemID))
        return true;
  return false;
}

}  // namespace

std::string ItemLine(const GoodsReward& reward, std::string_view prefix, std::string_view nameColor,
                     std::string_view periodColor) {
  std::string line = Format("<color={0}>{1}{2}</color>", nameColor, prefix,
                            InventoryHelper::GetSubCategoryName(reward.item.SubCategoryID));
  // The brackets hold the period, the owned mark, or both with a comma between; when neither
  // applies they are left out.
  std::string details = PeriodText(reward.effect);
  if (IsOwnedForGood(reward.item.SubCategoryID))
    details += (details.empty() ? "" : ", ") + GetString("SHOP_UI_OWNED");
  if (!details.empty()) line += Format("<color={0}> ({1})</color>", periodColor, details);
  return line;
}

std::string ContentsInWords(const ShopDisplay& goods) {
  using namespace Kavrin::Lobby;
  std::vector<std::string> contents;
  for (const GoodsReward& reward : RewardsOf(goods)) {
    // The reference points into the vector and is valid only until the next emplace_back, so each
    // entry is finished within its own pass.
    std::string& words = contents.emplace_back();
    // Money without an effect has no amount to show and falls back to its subcategory name.
    if (reward.Is(ITEM_MAIN_CATEGORY::MONEY) && reward.effect)
      words = MoneyText(reward.effect->Param1) + " " + UnitOf(reward.item.SubCategoryID);
    else
      words = InventoryHelper::GetSubCategoryName(reward.item.SubCategoryID);
    // Gives guarantees the effect, so its duration can be read here.
    if (reward.Gives(ITEM_EFFECT_INFO::GIVE_FYXCOIN_DAILY))
      words += " " + LocalizeWapper::Format("SHOP_UI_DAILY_GET_FORMAT",
                                            WholeDays(reward.effect->Duration));
  }
  return text::Join(contents, ", ");
}

std::string SoldOutText(const ShopDisplay& goods) {
  return Format("<color=#9c84c9>{0}</color><color=#e5456c>({1}/{2})</color>",
                GetString("SHOP_UI_PURCHASE_COMPLETE"), goods.purchaseCount, goods.purchaseLimit);
}

std::string CountdownText(TimeSpan remaining) {
  using namespace Utils::Time;
  // The cast drops fractions of a second, so 59.9 seconds count as 59.
  return GetRemainTimeInColon(static_cast<int64_t>(remaining.TotalSeconds()),
                              TIME_DAY | TIME_HOUR | TIME_MIN | TIME_SEC);
}

std::string RemainText(TimeSpan remaining) {
  return CountdownText(remaining) + " " + GetString("SHOP_UI_REMAIN");
}

// Bundle and sprite name both carry the size: "M" and goods 12 give Goods_M_12 from VPX_Goods_M.
Ref<Sprite> GoodsSprite(std::string_view size, int goodsID) {
  return Managers::AssetBundle().GetSprite(Format("VPX_Goods_{0}", size),
                                           Format("Goods_{0}_{1}", size, goodsID));
}

void ShowLargePicture(Ref<Image> image, int goodsID) {
  // When no sprite is found the image keeps the picture it had.
  if (Ref<Sprite> sprite = GoodsSprite("L", goodsID); image && sprite) image->sprite = sprite;
}

// The icon may be null, but the text must exist. The icon is shown again because an earlier price
// may have hidden it.
void ShowCurrencyPrice(const ShopDisplay& goods, Ref<Image> icon, Ref<Text> text) {
  if (icon) {
    icon->sprite =
        Managers::AssetBundle().GetSprite("VPX_Item_S", Format("Item_S_{0}", goods.priceType));
    icon->object->SetActive(true);
  }
  text->text = MoneyText(goods.price);
}

void ShowPrice(const ShopDisplay& goods, Ref<Image> icon, Ref<Text> text) {
  // Only won prices go past this line; they carry their sign in the text and need no icon.
  if (goods.priceType != static_cast<int>(Kavrin::PRICE_TYPE::PRICE_TYPE_WON))
    return ShowCurrencyPrice(goods, icon, text);
  SetShown(icon, false);
  // The amount is in won whatever currency the device's culture has.
  text->text = "₩" + Utils::Money::GetCommaNumber(goods.price);
}

void DescribePrice(Description& out, const ShopDisplay& goods, Ref<Text> text) {
  using enum Kavrin::PRICE_TYPE;
  const auto type = static_cast<Kavrin::PRICE_TYPE>(goods.priceType);
  // Free goods have no amount to explain, and other currencies get no unit here.
  if (!text || goods.price == 0 || (type != PRICE_TYPE_GOLD && type != PRICE_TYPE_CRYSTAL)) return;
  const std::string unit =
      GetString(type == PRICE_TYPE_GOLD ? "SHOP_UI_POKERCHIP_UNIT" : "SHOP_UI_CRYSTAL_UNIT");
  // The unit goes in before the first bracket: "500(1/3)" with the unit "chips" becomes "500
  // chips(1/3)". Without a bracket find returns npos, which min cuts down to the length, so the
  // unit is appended.
  std::string price = Text::WithoutTags(text->text);
  // A package's purchase count follows the amount in brackets.
  out.Label(text, price.insert(std::min(price.find('('), price.size()), " " + unit));
}

void ShowRemainBadge(TimeSpan remaining, Ref<Image> badge, Ref<Text> text) {
  const bool isRunning = remaining > TimeSpan();
  badge->object->SetActive(isRunning);
  // The text and colour of a hidden badge are left as they were.
  if (!isRunning) return;
  text->text = RemainText(remaining);
  // Strictly more than one day is calm: 25 hours left use the calm colour, exactly 24 the urgent
  // one.
  badge->color = Utils::Color::StrToColor(remaining.TotalDays() > 1 ? kCalmBadge : kUrgentBadge);
}

}  // namespace client::GoodsDisplay
