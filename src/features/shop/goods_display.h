#pragma once
// What the shop's rows, goods popups and offers show alike: rewards, prices and remaining times.
#include "features/shop/shop_helper.h"
#include "features/social/tb_item_effect_list.h"
#include "features/social/tb_item_info_list.h"
#include "protocol/Kavrin/Lobby/ITEM_EFFECT_INFO.h"
#include "protocol/Kavrin/Lobby/ITEM_MAIN_CATEGORY.h"

namespace client {

using ItemEffect = TB_ItemEffectList::TB_ItemEffect;

// An entry of a goods' rewards, with its rows in the item tables.
struct GoodsReward {
  const TB_ItemInfoList::TB_ItemInfo& item;
  const ItemEffect* effect;  // null: it has none
  int count;

  bool Is(Kavrin::Lobby::ITEM_MAIN_CATEGORY category) const {
    return item.MainCategoryID == static_cast<int>(category);
  }
  // Whether it is money with that effect.
  bool Gives(Kavrin::Lobby::ITEM_EFFECT_INFO money) const {
    return Is(Kavrin::Lobby::ITEM_MAIN_CATEGORY::MONEY) && effect &&
           effect->EffectID == static_cast<int>(money);
  }
};

namespace GoodsDisplay {

const ItemEffect* FindEffect(int itemID);
std::vector<GoodsReward> RewardsOf(const Kavrin::ShopDisplay& goods);  // those in the catalogue
int CouponRate(int subCategory);  // the bonus in percent; 0 for what is no coupon

std::string UnitOf(int subCategory);  // of a currency
std::string MoneyText(int64_t amount);
int64_t WholeDays(int64_t seconds);
std::string PeriodText(const ItemEffect* effect);  // how long an item lasts; empty: not stated
// The item's name, and in brackets its period and whether the player has it for good, each in its
// colour.
std::string ItemLine(const GoodsReward& reward, std::string_view prefix, std::string_view nameColor,
                     std::string_view periodColor);
// All that the goods give: "500M FyxCoins, 10 crystals, Clover deck".
std::string ContentsInWords(const Kavrin::ShopDisplay& goods);
std::string SoldOutText(const Kavrin::ShopDisplay& goods);
std::string CountdownText(TimeSpan remaining);
std::string RemainText(TimeSpan remaining);  // the countdown, and a word for "left"

Ref<Sprite> GoodsSprite(std::string_view size, int goodsID);  // size: "M", "L" or "XL"
void ShowLargePicture(Ref<Image> image, int goodsID);         // where there are both
// The icon tells the currency, except for store money. It may be none.
void ShowPrice(const Kavrin::ShopDisplay& goods, Ref<Image> icon, Ref<Text> text);
void ShowCurrencyPrice(const Kavrin::ShopDisplay& goods, Ref<Image> icon, Ref<Text> text);
// Puts into words the currency that the screen tells only by an icon.
void DescribePrice(Description& out, const Kavrin::ShopDisplay& goods, Ref<Text> text);

inline constexpr std::string_view kCalmBadge = "#5300eb", kUrgentBadge = "#ca1d00";
// The badge turns red on the last day, and hides when the time is up.
void ShowRemainBadge(TimeSpan remaining, Ref<Image> badge, Ref<Text> text);

}  // namespace GoodsDisplay
}  // namespace client
