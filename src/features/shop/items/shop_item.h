#pragma once
#include "engine/ui/describable.h"
#include "features/shop/shop_helper.h"

namespace client {

struct GoodsReward;

// The line of a shop row for one kind of reward.
class PopupShopItemRewardView : public Component {
  COMPONENT(PopupShopItemRewardView, Component)
 public:
  enum class RewardType : int { Fyxcoin, Pokerchip, Crystal, CardDeck, Avatar, Bonus, Lottery };
  RewardType _rewardType = RewardType::Fyxcoin;
  Ref<Text> _txtReward;

  RewardType GetRewardType() const { return _rewardType; }
  void Show(std::string text);
  void Hide() { object->SetActive(false); }
};
ENUM_NAMES(PopupShopItemRewardView::RewardType, Fyxcoin, Pokerchip, Crystal, CardDeck, Avatar,
           Bonus, Lottery)

// A row of the shop's list. It buys nothing itself: its buttons call the shop's listeners. A
// template may leave out any part.
class APopupShopItem : public Component, public Describable {
  COMPONENT(APopupShopItem, Component)
 public:
  using Listener = std::function<void(APopupShopItem&)>;

  Ref<Text> _txtGoods;
  Ref<Image> _imgGoods, _imgTag;
  Ref<Button> _btnInfo, _btnPurchase;
  Ref<Text> _txtPrice;
  Ref<Image> _imgPriceType, _imgRemainTime;
  Ref<Text> _txtRemainTime;
  std::vector<Ref<PopupShopItemRewardView>> _rewardViews;

  void SetData(ShopGoods goods);
  const ShopGoods& GetData() const { return _data; }
  void AddPurchaseEventListener(Listener listener) { _purchaseEvent = std::move(listener); }
  void AddInfoViewEventListener(Listener listener) { _infoViewEvent = std::move(listener); }
  void OnClickPurchaseButton();
  void OnClickInfoButton();
  void RefreshRemainTime();  // once a second
  void Describe(Description& out) override;

 protected:
  using RewardType = PopupShopItemRewardView::RewardType;

  void OnStarted() override;

  // The steps that show _data; Bind runs them all, in this order.
  virtual void Bind();
  virtual void SetGoodsName();
  virtual void SetGoodsImage();
  void SetTag();
  void SetReward();
  virtual void SetRemainTime();
  virtual void SetPrice();

  virtual bool HasLine(RewardType) const { return true; }
  virtual int MoneyFontSize() const { return 30; }
  // The catalogue's present record of the goods, which a later fetch may have replaced.
  ShopGoods CurrentGoods() const;

  ShopGoods _data;

 private:
  static Ref<Sprite> GetTagSprite(int tag);
  std::string GetMoneyRewardName(const GoodsReward& reward) const;
  static std::string GetBonusRewardName(const GoodsReward& reward);
  static std::string GetItemRewardName(const GoodsReward& reward);
  static std::string GetLotteryRewardName(const GoodsReward& reward);
  void ShowReward(const GoodsReward& reward);
  void HideAllRewardViews();
  Ref<PopupShopItemRewardView> GetRewardView(RewardType type) const;

  Listener _purchaseEvent, _infoViewEvent;
};

}  // namespace client
