/*
 * Fills the dialogs that describe goods before they are bought. The base ShowGoods writes title,
 * picture and price and hands each reward to the virtual ShowReward, which the coupon and starter
 * dialogs extend. The coupon dialog collects amounts in its fields during that walk and computes
 * its totals from them, so its own work has to come after the base's. A press on the buy button
 * passes on RewardIndex, which is 0 unless the coupon dialog supplies the number of the chosen
 * coupon.
 */
#include "features/shop/goods/popup_goods_info.h"

#include "app/screen.h"
#include "engine/ui/dropdown.h"
#include "features/shop/goods_display.h"

namespace client {

using GoodsDisplay::MoneyText;
using enum Kavrin::Lobby::ITEM_EFFECT_INFO;
using Kavrin::Lobby::ITEM_MAIN_CATEGORY;
using LocalizeWapper::GetString;

FIELDS(PopupGoodsInfo, _txtTitle, _imgGoods, _goFyxcoin, _txtFyxcoin, _goCrystal, _txtCrystal,
       _txtItem, _txtItemDetail, _btnPurchase, _imgPriceType, _txtPrice)
FIELDS(PopupShopItemInfoForCoupon, _txtFyxcoinTotal, _txtFyxcoinBonus, _dropdownCoupon, _goLottery,
       _txtLottery)
FIELDS(PopupShopItemInfoForStarter, _btnPurchased, _txtPurchased)

namespace {

using Coupon = PopupShopItemInfoForCoupon::CouponOptionData;

std::string AmountText(int64_t amount) {
  return LocalizeWapper::Format("SHOP_ITEM_INFO_UI_FYXCOIN_FORMAT", MoneyText(amount));
}

// "No coupon", then the player's unexpired coupons, the best one last.
std::vector<Coupon> UsableCoupons() {
  // Starts with one default entry, number 0 and rate 0, so the list is never empty and its last
  // index is valid.
  std::vector<Coupon> coupons(1);
  for (const Kavrin::UserItem& held : MyInfo::Instance().ItemBag) {
    const auto* item = TB_ItemInfoList::Find(held.itemID);
    // The comparison is strict, so a coupon with exactly no time left still counts.
    if (!item ||
        item->MainCategoryID != static_cast<int>(ITEM_MAIN_CATEGORY::FYX_COIN_BONUS_COUPON) ||
        ShopHelper::TimeUntil(held.useExpirationDate) < TimeSpan())
      continue;
    const int rate = GoodsDisplay::CouponRate(item->SubCategoryID);
    // A coupon whose subcategory has no known rate becomes a default entry, so choosing it yields
    // number 0 instead of the item's number.
    coupons.push_back(rate > 0 ? Coupon{held.no, rate} : Coupon());
  }
  // Ascending by rate, with equal rates in bag order: held coupons of 10, 3 and 5 percent give 0,
  // 3, 5, 10.
  std::ranges::stable_sort(coupons, {}, &Coupon::bonusRate);
  return coupons;
}

std::string CouponLabel(const Coupon& coupon) {
  if (coupon.bonusRate == 0) return GetString("SHOP_ITEM_INFO_UI_COUPON_NOT_USED");
  return LocalizeWapper::Format("SHOP_ITEM_INFO_UI_COUPON_USED_FORMAT", coupon.bonusRate);
}

}  // namespace

// Needs _data to be set, since it is dereferenced without a check.
void PopupGoodsInfo::ShowGoods() {
  _txtTitle->text =
      LocalizeWapper::Format("SHOP_ITEM_INFO_UI_TITLE", GetString(_data->goodsNameCode));
  GoodsDisplay::ShowLargePicture(_imgGoods, _data->goodsID);
  // The amount lines start hidden because ShowReward only turns them on; goods without such a
  // reward leave them off.
  SetShown(_goFyxcoin, false);
  _goCrystal->SetActive(false);
  for (const GoodsReward& reward : GoodsDisplay::RewardsOf(*_data)) ShowReward(reward);
  GoodsDisplay::ShowPrice(*_data, _imgPriceType, _txtPrice);
  _btnPurchase->onClick.Add(this, &PopupGoodsInfo::OnBtnPurchase);
}

void PopupGoodsInfo::Describe(Description& out) {
  if (_data) GoodsDisplay::DescribePrice(out, *_data, _txtPrice);
}

void PopupGoodsInfo::ShowReward(const GoodsReward& reward) {
  // The chain fills at most one line per reward. Gives is true only with a non-null effect, which
  // is why Param1 is read without another check.
  if (reward.Gives(GIVE_FYXCOIN)) {
    _txtFyxcoin->text = AmountText(reward.effect->Param1);
    SetShown(_goFyxcoin, true);
  } else if (reward.Gives(GIVE_CRYSTAL) || reward.Gives(GIVE_CRYSTAL_WITH_BONUS)) {
    // Crystals and bonus crystals share a line, so the running sum is written each time: 100 and
    // then a bonus of 20 end as 120. The sum starts from the member's initial 0, so it counts on
    // one walk per dialog.
    _txtCrystal->text = AmountText(crystals_ += reward.effect->Param1);
    _goCrystal->SetActive(true);
  } else if (reward.Is(ITEM_MAIN_CATEGORY::AVATAR)) {
    SetItemReward(reward, "SHOP_ITEM_INFO_UI_AVATAR_DESCRIPTION");
  } else if (reward.Is(ITEM_MAIN_CATEGORY::CARD_DECK)) {
    SetItemReward(reward, "SHOP_ITEM_INFO_UI_CARD_DECK_DESCRIPTION");
  }
}

void PopupGoodsInfo::SetItemReward(const GoodsReward& reward, std::string_view descriptionKey) {
  // Avatars and decks share these two texts; the later one in the reward list stays.
  _txtItem->text = GoodsDisplay::ItemLine(reward, "", "#b6afef", "#ffb879");
  _txtItemDetail->text = GetString(descriptionKey);
}

// --- with a coupon ------------------------------------------------------------------------------

void PopupShopItemInfoForCoupon::ShowGoods() {
  // Must come before the base call, whose walk over the rewards may turn the lottery line on
  // again.
  _goLottery->SetActive(false);
  Base::ShowGoods();

  coupons_ = UsableCoupons();
  // _fyxcoin is known only once the rewards have been walked. Zero reduces the list to the "no
  // coupon" entry.
  if (_fyxcoin == 0) coupons_.assign(1, Coupon());  // a coupon adds to FyxCoins only
  std::vector<std::string> labels;
  for (const Coupon& coupon : coupons_) labels.push_back(CouponLabel(coupon));
  _dropdownCoupon->ClearOptions();
  _dropdownCoupon->AddOptions(labels);
  _dropdownCoupon->onValueChanged.Add(this,
                                      &PopupShopItemInfoForCoupon::OnDropdownCouponValueChanged);
  const int best = static_cast<int>(coupons_.size()) - 1;
  // Setting the value this way raises no event, so the handler is called directly to write the
  // bonus and total.
  _dropdownCoupon->SetValueWithoutNotify(best);
  OnDropdownCouponValueChanged(best);
}

void PopupShopItemInfoForCoupon::ShowReward(const GoodsReward& reward) {
  Base::ShowReward(reward);
  // The base amount is assigned while bonuses add up, and they stay apart because the coupon's
  // rate must not apply to the bonuses.
  if (reward.Gives(GIVE_FYXCOIN)) _fyxcoin = reward.effect->Param1;
  if (reward.Gives(GIVE_FYXCOIN_WITH_BONUS)) goodsBonus_ += reward.effect->Param1;
  if (reward.Is(ITEM_MAIN_CATEGORY::LOTTERY)) {
    _txtLottery->text = LocalizeWapper::Format("SHOP_ITEM_INFO_UI_LOTTERY_FORMAT",
                                               GetString(reward.item.Name), reward.count);
    _goLottery->SetActive(true);
  }
}

int64_t PopupShopItemInfoForCoupon::RewardIndex() const {
  // Works because the dropdown's options were added in the order of coupons_; an index outside the
  // list makes at() throw.
  return coupons_.at(_dropdownCoupon->Value()).no;
}

void PopupShopItemInfoForCoupon::OnDropdownCouponValueChanged(int index) {
  const auto rate = static_cast<double>(coupons_.at(index).bonusRate);
  // With 1000 coins, a goods bonus of 200 and a 5 percent coupon, bonus is 50 and the total 1250.
  // The cast drops fractions: 3 percent of 50 is 1.5 and gives 1.
  const auto bonus = static_cast<int64_t>(rate / 100 * static_cast<double>(_fyxcoin));
  _txtFyxcoinBonus->text = bonus == 0 ? "-" : AmountText(bonus);
  const int64_t total = _fyxcoin + goodsBonus_ + bonus;
  _txtFyxcoinTotal->text =
      bonus == 0
          ? AmountText(total)
          : LocalizeWapper::Format("SHOP_ITEM_INFO_UI_TOTAL_FYXCOIN_FORMAT", MoneyText(total));
}

// --- a starter package --------------------------------------------------------------------------

void PopupShopItemInfoForStarter::ShowGoods() {
  Base::ShowGoods();
  // Exactly one of the two buttons is shown. A count equal to the limit, such as 1 of 1, already
  // means sold out.
  const bool canBuy = _data->purchaseCount < _data->purchaseLimit;
  _btnPurchase->object->SetActive(canBuy);
  _btnPurchased->object->SetActive(!canBuy);
  if (!canBuy) _txtPurchased->text = GoodsDisplay::SoldOutText(*_data);
}

void PopupShopItemInfoForStarter::ShowReward(const GoodsReward& reward) {
  Base::ShowReward(reward);
  // The base has no case for the daily effect and leaves the line hidden, so it is filled and
  // shown here.
  if (!reward.Gives(GIVE_FYXCOIN_DAILY)) return;
  SetShown(_goFyxcoin, true);
  _txtFyxcoin->text =
      Format("{0} ({1})", MoneyText(reward.effect->Param1),
             LocalizeWapper::Format("SHOP_UI_DAILY_GET_FORMAT",
                                    GoodsDisplay::WholeDays(reward.effect->Duration)));
}

}  // namespace client
