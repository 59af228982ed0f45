#pragma once
// The popups of the player's own offers. Each opens for a goods id and ends when it has closed.
#include "app/popups/popup_base.h"
#include "engine/ui/describable.h"
#include "features/shop/shop_helper.h"
#include "protocol/Kavrin/SpecialShopGoodsType.h"

namespace client {

struct PopupShopOfferParam : Popup_Param {
  int goodsId = 0;
  ShopCancellation cts;  // of the opener's sequence
};

class PopupShopOfferBase : public PopupBase, public Describable {
  COMPONENT(PopupShopOfferBase, PopupBase)
 public:
  Ref<Text> _txtRemainTime;

  void RefreshRemainTime();  // once a second
  void SetRemainTime(const ShopGoods& goods);
  void OnBtnGoods(ShopGoods goods);
  void Describe(Description& out) override;

 protected:
  static Routine OpenOffer(std::string name, int goodsId, ShopCancellation cts);

  void OnStarted() override;
  virtual void ShowOffer() {}
  // What the popup can sell, the most expensive first: all goods of the opening one's kind.
  virtual std::vector<ShopGoods> OffersFor(const ShopGoods& opening) const;
  virtual Task<bool> OpenGoodsPopup(ShopGoods goods);
  void SellAt(Ref<Button> button, ShopGoods goods);

  std::shared_ptr<PopupShopOfferParam> param_;
  std::vector<ShopGoods> OfferDatas;

 private:
  std::vector<std::pair<Ref<Button>, ShopGoods>> sold_;
};

// Sells the most expensive of its offers.
class PopupShopSingleOffer : public PopupShopOfferBase {
  COMPONENT(PopupShopSingleOffer, PopupShopOfferBase)
 public:
  Ref<Button> _btnGoods;
  Ref<Image> _imgPriceType;
  Ref<Text> _txtPrice;

 protected:
  void ShowOffer() override;
};

// Sells as many goods of its kind as it has buttons.
class PopupShopListOffer : public PopupShopOfferBase {
  COMPONENT(PopupShopListOffer, PopupShopOfferBase)
 public:
  std::vector<Ref<Button>> _btnGoods;
  std::vector<Ref<SceneObject>> _goPurchaseComplete;  // a sold-out mark per button, or none at all

 protected:
  void ShowOffer() override;
  virtual Kavrin::SpecialShopGoodsType Kind() const = 0;
};

// The packages of one kind, each with a popup of its own.
class PopupShopCardRankOffer : public PopupShopSingleOffer {
  COMPONENT(PopupShopCardRankOffer, PopupShopSingleOffer)
 protected:
  std::vector<ShopGoods> OffersFor(const ShopGoods& opening) const override { return {opening}; }
};

// Every kind's template has the name of its class.
#define SHOP_OFFER(Name, Shape)                            \
  COMPONENT(Name, Shape)                                   \
 public:                                                   \
  static constexpr char PopupName[] = #Name;               \
  static Routine Open(int goodsId, ShopCancellation cts) { \
    return OpenOffer(PopupName, goodsId, std::move(cts));  \
  }

class PopupShopOfferLifeFirst : public PopupShopSingleOffer {
  SHOP_OFFER(PopupShopOfferLifeFirst, PopupShopSingleOffer)
};
class PopupShopOfferCardRankGold : public PopupShopCardRankOffer {
  SHOP_OFFER(PopupShopOfferCardRankGold, PopupShopCardRankOffer)
  static constexpr int GoodsId = 4502;
};
class PopupShopOfferCardRankSilver : public PopupShopCardRankOffer {
  SHOP_OFFER(PopupShopOfferCardRankSilver, PopupShopCardRankOffer)
  static constexpr int GoodId = 4503;
};

class PopupShopOfferStarter : public PopupShopListOffer {
  SHOP_OFFER(PopupShopOfferStarter, PopupShopListOffer)
 protected:
  Kavrin::SpecialShopGoodsType Kind() const override;
  Task<bool> OpenGoodsPopup(ShopGoods goods) override;
};
class PopupShopOfferWelcomeBack : public PopupShopListOffer {
  SHOP_OFFER(PopupShopOfferWelcomeBack, PopupShopListOffer)
 protected:
  Kavrin::SpecialShopGoodsType Kind() const override;
};
class PopupShopOfferLimitedTime : public PopupShopListOffer {
  SHOP_OFFER(PopupShopOfferLimitedTime, PopupShopListOffer)
 protected:
  Kavrin::SpecialShopGoodsType Kind() const override;
};
class PopupShopOfferLevelUp : public PopupShopListOffer {
  SHOP_OFFER(PopupShopOfferLevelUp, PopupShopListOffer)
 protected:
  Kavrin::SpecialShopGoodsType Kind() const override;
};
class PopupShopOfferAllinChance : public PopupShopListOffer {
  SHOP_OFFER(PopupShopOfferAllinChance, PopupShopListOffer)
 protected:
  Kavrin::SpecialShopGoodsType Kind() const override;
};

// The face of one month's package.
class PopupShopOfferMonthlyItem : public Component {
  COMPONENT(PopupShopOfferMonthlyItem, Component)
 public:
  static constexpr std::string_view ItemName = "PopupShopOfferMonthlyItem_";  // then the goods id
  Ref<Button> purchaseButton, closeButton;

  void Initialize(std::function<void()> purchase, std::function<void()> close);
  void AddPurchaseButtonEvent(std::function<void()> action);
  void AddCloseButtonEvent(std::function<void()> action);
};

// Sells nothing itself: it leads to the shop's special tab.
class PopupShopOfferMonthly : public PopupShopOfferBase {
  SHOP_OFFER(PopupShopOfferMonthly, PopupShopOfferBase)
  void CreateMonthlyOfferItem();
  void OnBtnPurchaseClicked();

 protected:
  void ShowOffer() override { CreateMonthlyOfferItem(); }
};

#undef SHOP_OFFER

}  // namespace client
