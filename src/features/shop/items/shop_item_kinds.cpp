/*
 * Overrides the steps that fill in a shop row's picture, countdown, price and buttons from the
 * goods in _data. Rows with a coming sale compare displayStartDate with the present to choose
 * between a countdown and the buy button. Packages swap the buy button for a second one when sold
 * out, and then use the countdown badge for the day of their daily rewards. The purchase count is
 * a suffix, so it goes on after Base has set the price.
 */
#include "features/shop/items/shop_item_kinds.h"

#include "app/screen.h"
#include "features/shop/goods_display.h"

namespace client {

using Kavrin::Lobby::ITEM_EFFECT_INFO;

FIELDS(PopupShopAvatarItem)
FIELDS(PopupShopCrystalItem)
FIELDS(PopupShopUpcomingItem, _goRemainTime)
FIELDS(PopupShopCardDeckItem)
FIELDS(PopupShopLotteryItem)
FIELDS(PopupShopSpecialItem, _btnPurchased, _txtPurchased)
FIELDS(PopupShopSpecialBigItem)

namespace {

void AppendPurchaseCount(Ref<Text> price, const Kavrin::ShopDisplay& goods) {
  if (price)
    price->text += Format("<size=20><color=#a4c3ff>({0}/{1})</color></size>", goods.purchaseCount,
                          goods.purchaseLimit);
}

// The daily rewards end together with the goods' display; the first day is 1.
int64_t DayOfDailyRewards(const Kavrin::ShopDisplay& goods) {
  // With a reward of 14 days and 13.5 days of display left, 0.5 rounds up to day 1; with 3.2 left,
  // 10.8 gives day 11. Without a daily reward the period stays zero, so 13.5 days left gives -13,
  // which the caller treats as no day to show.
  TimeSpan period;
  for (const Kavrin::ShopGoodsItem& entry : goods.rewardItemList) {
    const ItemEffect* effect = GoodsDisplay::FindEffect(entry.itemID);
    if (effect && effect->EffectID == static_cast<int>(ITEM_EFFECT_INFO::GIVE_FYXCOIN_DAILY)) {
      period = TimeSpan::FromSeconds(static_cast<double>(effect->Duration));
      break;
    }
  }
  return std::llround(
      std::ceil((period - ShopHelper::TimeUntil(goods.displayEndDate)).TotalDays()));
}

}  // namespace

void PopupShopAvatarItem::SetGoodsImage() {
  GoodsDisplay::ShowLargePicture(_imgGoods, _data->goodsID);
}

void PopupShopUpcomingItem::SetRemainTime() {
  if (!_goRemainTime || !_txtRemainTime) return;
  const TimeSpan wait = ShopHelper::TimeUntil(_data->displayStartDate);
  _goRemainTime->SetActive(wait > TimeSpan());
  // The text is written only while there is time to wait; once the start is reached, the buy
  // button appears instead.
  if (wait > TimeSpan())
    _txtRemainTime->text = GoodsDisplay::CountdownText(wait);
  else
    SetShown(_btnPurchase, true);
}

void PopupShopCardDeckItem::SetGoodsName() {
  Base::SetGoodsName();
  if (_txtGoods && _txtGoods->text.empty()) _txtGoods->text = "Text 값 없음";
}

void PopupShopCardDeckItem::SetGoodsImage() {
  // The picture follows the item's subcategory: 3 selects Item_Carddeck_L3. An item that is not in
  // the table leaves the picture as it was.
  if (const auto* deck = TB_ItemInfoList::Find(_data->mainItemID); deck && _imgGoods)
    _imgGoods->sprite = Managers::AssetBundle().GetSprite(
        "VPX_CardDeck", Format("Item_Carddeck_L{0}", deck->SubCategoryID));
}

void PopupShopLotteryItem::SetPrice() {
  Base::SetPrice();
  if (!_goRemainTime) return;
  // Decided after Base::SetPrice, so this choice of button is the one that stands.
  const bool isUpcoming = ShopHelper::TimeUntil(_data->displayStartDate) > TimeSpan();
  _goRemainTime->SetActive(isUpcoming);
  SetShown(_btnPurchase, !isUpcoming);
}

// --- packages -----------------------------------------------------------------------------------

void PopupShopSpecialItem::OnStarted() {
  Base::OnStarted();
  if (_btnPurchased) _btnPurchased->onClick.Add(this, &APopupShopItem::OnClickPurchaseButton);
}

void PopupShopSpecialItem::SetGoodsImage() {
  GoodsDisplay::ShowLargePicture(_imgGoods, _data->goodsID);
}

void PopupShopSpecialItem::SetRemainTime() {
  if (!IsSoldOut()) return Base::SetRemainTime();
  if (!_imgRemainTime || !_txtRemainTime) return;
  ShopGoods goods = CurrentGoods();
  // Goods that can't be found count as day 0, which hides the badge just as a missing daily reward
  // does.
  const int64_t day = goods ? DayOfDailyRewards(*goods) : 0;
  _imgRemainTime->object->SetActive(day >= 1);
  if (day < 1) return;
  _txtRemainTime->text = LocalizeWapper::Format("SHOP_STARTER_PACKAGE_14REWARD", day);
  _imgRemainTime->color = Utils::Color::StrToColor(GoodsDisplay::kCalmBadge);
}

void PopupShopSpecialItem::SetPrice() {
  SetShown(_btnPurchased, IsSoldOut());
  SetShown(_btnPurchase, !IsSoldOut());
  // The count is added to the text already there, so the price has to be written first.
  if (!IsSoldOut()) {
    Base::SetPrice();
    AppendPurchaseCount(_txtPrice, *_data);
  } else if (_txtPurchased) {
    _txtPurchased->text = GoodsDisplay::SoldOutText(*_data);
  }
}

bool PopupShopSpecialItem::HasLine(RewardType type) const {
  return type != RewardType::Bonus && type != RewardType::Lottery;
}

bool PopupShopSpecialItem::HasCrystal() const {
  return std::ranges::any_of(GoodsDisplay::RewardsOf(*_data), [](const GoodsReward& reward) {
    return reward.Gives(ITEM_EFFECT_INFO::GIVE_CRYSTAL);
  });
}

void PopupShopSpecialBigItem::Bind() {
  // Replaces the inherited binding, so a row of this kind runs just these four steps.
  SetGoodsImage();
  SetTag();
  SetRemainTime();
  SetPrice();
}

void PopupShopSpecialBigItem::SetGoodsImage() {
  if (_imgGoods) _imgGoods->sprite = GoodsDisplay::GoodsSprite("XL", _data->goodsID);
}

void PopupShopSpecialBigItem::SetPrice() {
  Base::SetPrice();
  AppendPurchaseCount(_txtPrice, *_data);
}

}  // namespace client
