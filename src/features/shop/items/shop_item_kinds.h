#pragma once
// The rows of the shop's tabs; the membership row is in members/.
#include "features/shop/items/shop_item.h"

namespace client {

class PopupShopAvatarItem : public APopupShopItem {
  COMPONENT(PopupShopAvatarItem, APopupShopItem)
 protected:
  void SetGoodsImage() override;
};

class PopupShopCrystalItem : public APopupShopItem {
  COMPONENT(PopupShopCrystalItem, APopupShopItem)
};

// A row that counts down to the start of its sale instead of to the end.
class PopupShopUpcomingItem : public APopupShopItem {
  COMPONENT(PopupShopUpcomingItem, APopupShopItem)
 public:
  Ref<SceneObject> _goRemainTime;

 protected:
  void SetRemainTime() override;
};

class PopupShopCardDeckItem : public PopupShopUpcomingItem {
  COMPONENT(PopupShopCardDeckItem, PopupShopUpcomingItem)
 protected:
  void SetGoodsName() override;
  void SetGoodsImage() override;
};

// Has no buy button until its ticket is due.
class PopupShopLotteryItem : public PopupShopUpcomingItem {
  COMPONENT(PopupShopLotteryItem, PopupShopUpcomingItem)
 protected:
  void SetPrice() override;
};

// A package with a purchase limit. Once it is bought, its badge counts the days of its rewards.
class PopupShopSpecialItem : public APopupShopItem {
  COMPONENT(PopupShopSpecialItem, APopupShopItem)
 public:
  Ref<Button> _btnPurchased;
  Ref<Text> _txtPurchased;

 protected:
  void OnStarted() override;
  void SetGoodsImage() override;
  void SetRemainTime() override;
  void SetPrice() override;
  bool HasLine(RewardType type) const override;
  int MoneyFontSize() const override { return HasCrystal() ? 24 : 26; }

 private:
  bool HasCrystal() const;
  bool IsSoldOut() const { return ShopHelper::IsSoldOut(*_data); }
};

// The monthly package, whose picture tells its name and rewards.
class PopupShopSpecialBigItem : public APopupShopItem {
  COMPONENT(PopupShopSpecialBigItem, APopupShopItem)
 protected:
  void Bind() override;
  void SetGoodsImage() override;
  void SetPrice() override;
};

}  // namespace client
