#pragma once
// The dialogs that tell what goods give, and sell them. Open returns whether they were bought.
#include "engine/ui/describable.h"
#include "features/shop/goods/goods_popup.h"

namespace client {

struct GoodsReward;

// What the two dialogs share: title, picture, price and most rewards.
class PopupGoodsInfo : public GoodsPopup, public Describable {
  COMPONENT(PopupGoodsInfo, GoodsPopup)
 public:
  Ref<Text> _txtTitle;
  Ref<Image> _imgGoods;
  Ref<SceneObject> _goFyxcoin;  // all lines about FyxCoins, with the coupon
  Ref<Text> _txtFyxcoin;
  Ref<SceneObject> _goCrystal;
  Ref<Text> _txtCrystal, _txtItem, _txtItemDetail;
  Ref<Button> _btnPurchase;
  Ref<Image> _imgPriceType;
  Ref<Text> _txtPrice;

  void Describe(Description& out) override;

 protected:
  void ShowGoods() override;
  virtual void ShowReward(const GoodsReward& reward);
  virtual int64_t RewardIndex() const { return 0; }

 private:
  void SetItemReward(const GoodsReward& reward, std::string_view descriptionKey);
  int64_t crystals_ = 0;
  void OnBtnPurchase() { Purchase(RewardIndex(), _cts); }
};

// Lets the player apply one of his FyxCoin bonus coupons.
class PopupShopItemInfoForCoupon : public PopupGoodsInfo {
  COMPONENT(PopupShopItemInfoForCoupon, PopupGoodsInfo)
 public:
  static constexpr char PopupName[] = "PopupShopItemInfoForCoupon";
  struct CouponOptionData {
    int64_t no = 0;         // of the player's item; 0: no coupon
    int64_t bonusRate = 0;  // percent
  };

  Ref<Text> _txtFyxcoinTotal, _txtFyxcoinBonus;
  Ref<Dropdown> _dropdownCoupon;
  Ref<SceneObject> _goLottery;
  Ref<Text> _txtLottery;

  static Task<bool> Open(ShopGoods goods, ShopCancellation cts = {}) {
    return OpenFor(PopupName, std::move(goods), std::move(cts));
  }

 protected:
  void ShowGoods() override;
  void ShowReward(const GoodsReward& reward) override;
  int64_t RewardIndex() const override;

 private:
  void OnDropdownCouponValueChanged(int index);

  std::vector<CouponOptionData> coupons_;  // as the dropdown lists them
  int64_t _fyxcoin = 0, goodsBonus_ = 0;   // a coupon's rate applies to the first
};

class PopupShopItemInfoForStarter : public PopupGoodsInfo {
  COMPONENT(PopupShopItemInfoForStarter, PopupGoodsInfo)
 public:
  static constexpr char PopupName[] = "PopupShopItemInfoForStarter";

  Ref<Button> _btnPurchased;  // in place of the buy button once the limit is reached
  Ref<Text> _txtPurchased;

  static Task<bool> Open(ShopGoods goods, ShopCancellation cts = {}) {
    return OpenFor(PopupName, std::move(goods), std::move(cts));
  }

 protected:
  void ShowGoods() override;
  void ShowReward(const GoodsReward& reward) override;
};

}  // namespace client
