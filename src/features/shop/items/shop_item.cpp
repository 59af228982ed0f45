/*
 * Fills one row of the shop's list from a goods record and reports presses on its buttons to
 * listeners. SetData stores the record and runs Bind, whose steps each write one part of the row;
 * derived rows can override several of them. Rewards are matched to the row's views by type. A
 * timer then refreshes only the remaining time, which is read from the catalogue's current record
 * and not from the stored one.
 */
#include "features/shop/items/shop_item.h"

#include "app/screen.h"
#include "features/shop/goods_display.h"
#include "features/shop/shop_datas.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/PRICE_TYPE.h"

namespace client {

using GoodsDisplay::MoneyText;
using LocalizeWapper::GetString;

FIELDS(PopupShopItemRewardView, _rewardType, _txtReward)
FIELDS(APopupShopItem, _txtGoods, _imgGoods, _imgTag, _btnInfo, _btnPurchase, _txtPrice,
       _imgPriceType, _imgRemainTime, _txtRemainTime, _rewardViews)
METHODS(APopupShopItem, RefreshRemainTime)

void PopupShopItemRewardView::Show(std::string text) {
  _txtReward->text = std::move(text);
  object->SetActive(true);
}

void APopupShopItem::OnStarted() {
  if (_btnInfo) _btnInfo->onClick.Add(this, &APopupShopItem::OnClickInfoButton);
  if (_btnPurchase) _btnPurchase->onClick.Add(this, &APopupShopItem::OnClickPurchaseButton);
  // The timer finds the method by name, so this string has to match the method and its METHODS
  // entry.
  InvokeRepeating("RefreshRemainTime", 1, 1);
}

void APopupShopItem::OnClickPurchaseButton() {
  // An empty std::function would throw when called. The row holds one listener per event, and
  // adding another replaces it.
  if (_purchaseEvent) _purchaseEvent(*this);
}
void APopupShopItem::OnClickInfoButton() {
  if (_infoViewEvent) _infoViewEvent(*this);
}

// The goods must not be null, because the steps of Bind dereference _data unchecked.
void APopupShopItem::SetData(ShopGoods goods) {
  _data = std::move(goods);
  Bind();
}

void APopupShopItem::Describe(Description& out) {
  // A row without goods adds nothing.
  if (_data) GoodsDisplay::DescribePrice(out, *_data, _txtPrice);
}

void APopupShopItem::Bind() {
  SetGoodsName();
  SetGoodsImage();
  SetTag();
  SetReward();
  SetRemainTime();
  SetPrice();
}

void APopupShopItem::SetGoodsName() { WriteText(_txtGoods, GetString(_data->goodsNameCode)); }

void APopupShopItem::SetGoodsImage() {
  if (_imgGoods) _imgGoods->sprite = GoodsDisplay::GoodsSprite("M", _data->goodsID);
}

Ref<Sprite> APopupShopItem::GetTagSprite(int tag) {
  constexpr std::string_view kRibbons[] = {"Shop_Ui_Ribbon_limited", "Shop_Ui_Ribbon_new",
                                           "Shop_Ui_Ribbon_popular", "Shop_Ui_Ribbon_discount",
                                           "Shop_Ui_Ribbon_best"};
  // Tags count from 1 and the array from 0, so tag 2 picks Shop_Ui_Ribbon_new. Tag 0 and numbers
  // above 5 give no sprite.
  if (tag < 1 || tag > std::ssize(kRibbons)) return {};
  return Managers::AssetBundle().GetSprite("VPX_Shop", kRibbons[tag - 1]);
}

void APopupShopItem::SetTag() {
  if (!_imgTag) return;
  _imgTag->object->SetActive(_data->tag != 0);
  // The sprite is replaced only when the tag has a ribbon, so an empty result never clears the
  // image.
  if (Ref<Sprite> ribbon = GetTagSprite(_data->tag)) _imgTag->sprite = ribbon;
}

void APopupShopItem::SetPrice() {
  using enum Kavrin::PRICE_TYPE;
  // Both parts are needed here, although ShowPrice itself can do without an icon.
  if (!_imgPriceType || !_txtPrice) return;
  const auto type = static_cast<Kavrin::PRICE_TYPE>(_data->priceType);
  // Prices in neither gold nor crystal go to ShowPrice, even an amount of 0. For gold and crystal,
  // 0 means free: the icon is hidden and a text takes the place of the number.
  if (type != PRICE_TYPE_GOLD && type != PRICE_TYPE_CRYSTAL) {
    GoodsDisplay::ShowPrice(*_data, _imgPriceType, _txtPrice);
  } else if (_data->price != 0) {
    GoodsDisplay::ShowCurrencyPrice(*_data, _imgPriceType, _txtPrice);
  } else {
    _imgPriceType->object->SetActive(false);
    _txtPrice->text = LocalizeWapper::GetString("무료 받기");
  }
}

// --- rewards ------------------------------------------------------------------------------------

void APopupShopItem::SetReward() {
  // Views are only turned on below, so lines left from earlier goods must be hidden first.
  HideAllRewardViews();
  for (const GoodsReward& reward : GoodsDisplay::RewardsOf(*_data)) ShowReward(reward);
}

void APopupShopItem::ShowReward(const GoodsReward& reward) {
  using enum Kavrin::Lobby::ITEM_EFFECT_INFO;
  using Category = Kavrin::Lobby::ITEM_MAIN_CATEGORY;
  auto show = [this](RewardType type, std::string text) {
    // A reward is dropped without notice when the row has no view of its type or HasLine refuses
    // it. The text has been built by then, since it is an argument of the call.
    if (auto view = GetRewardView(type); view && HasLine(type)) view->Show(std::move(text));
  };
  // The first matching case wins, and the reward fills one line at most. Rewards of the same type
  // write to the same view, so the last one stays; bonuses of both currencies share one view as
  // well.
  if (reward.Gives(GIVE_FYXCOIN))
    show(RewardType::Fyxcoin, GetMoneyRewardName(reward));
  else if (reward.Gives(GIVE_POCKERCHIP))
    show(RewardType::Pokerchip, GetMoneyRewardName(reward));
  else if (reward.Gives(GIVE_CRYSTAL))
    show(RewardType::Crystal, GetMoneyRewardName(reward));
  else if (reward.Gives(GIVE_FYXCOIN_WITH_BONUS) || reward.Gives(GIVE_CRYSTAL_WITH_BONUS))
    show(RewardType::Bonus, GetBonusRewardName(reward));
  else if (reward.Is(Category::AVATAR))
    show(RewardType::Avatar, GetItemRewardName(reward));
  else if (reward.Is(Category::CARD_DECK))
    show(RewardType::CardDeck, GetItemRewardName(reward));
  else if (reward.Is(Category::LOTTERY))
    show(RewardType::Lottery, GetLotteryRewardName(reward));
}

void APopupShopItem::HideAllRewardViews() {
  // The entries are dereferenced unchecked, so the list must hold no null views.
  for (const Ref<PopupShopItemRewardView>& view : _rewardViews) view->Hide();
}

Ref<PopupShopItemRewardView> APopupShopItem::GetRewardView(RewardType type) const {
  // If two views have the same type, only the first is ever used.
  for (const Ref<PopupShopItemRewardView>& view : _rewardViews)
    if (view->GetRewardType() == type) return view;
  return {};
}

std::string APopupShopItem::GetMoneyRewardName(const GoodsReward& reward) const {
  // Only the amount follows MoneyFontSize, which a derived row can override; the unit stays at 22.
  // Callers must have checked the reward with Gives, since the effect is not tested here.
  return Format("<size={0}>{1}</size><size=22> {2}</size>", MoneyFontSize(),
                MoneyText(reward.effect->Param1), GoodsDisplay::UnitOf(reward.item.SubCategoryID));
}

std::string APopupShopItem::GetBonusRewardName(const GoodsReward& reward) {
  return "(+" + MoneyText(reward.effect->Param1) + ")";
}

std::string APopupShopItem::GetItemRewardName(const GoodsReward& reward) {
  return GoodsDisplay::ItemLine(reward, "+", "#8f79e6", "#cc70ee");
}

std::string APopupShopItem::GetLotteryRewardName(const GoodsReward& reward) {
  const auto& displays = Managers::Data().Shop().LottoDisplays;
  // Takes the first display entry for this item as the source of the top prize; without one the
  // text is empty.
  auto top = std::ranges::find(displays, reward.item.ItemID, &Kavrin::Lobby::LottoDisplay::itemID);
  if (top == displays.end()) return {};
  // The entry's rewardType is read as an item subcategory to find the unit.
  return Format("<size=22>{0} </size><size=30>{1}</size><size=22> {2}</size>",
                GetString("SHOP_UI_MAX"), MoneyText(top->maxRewardMoney),
                GoodsDisplay::UnitOf(top->rewardType));
}

// --- remaining time -----------------------------------------------------------------------------

void APopupShopItem::RefreshRemainTime() {
  // The timer may fire before SetData has run or while the row is hidden.
  if (_data && object->IsActive()) SetRemainTime();
}

ShopGoods APopupShopItem::CurrentGoods() const {
  const auto& catalogue = Managers::Data().Shop().GoodsDict();
  // Looked up by ID on each call, so a replaced record is picked up. Null means that the catalogue
  // no longer has the goods.
  auto found = catalogue.find(_data->goodsID);
  return found == catalogue.end() ? nullptr : found->second;
}

void APopupShopItem::SetRemainTime() {
  if (!_imgRemainTime || !_txtRemainTime) return;
  // When the goods have left the catalogue, the badge stays as it last was.
  if (ShopGoods goods = CurrentGoods())
    GoodsDisplay::ShowRemainBadge(ShopHelper::TimeUntil(goods->displayEndDate), _imgRemainTime,
                                  _txtRemainTime);
}

}  // namespace client
