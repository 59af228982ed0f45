#pragma once
// A membership's row in the shop, the dialog that sells it, and the notice that it has run out.
#include "features/shop/goods/goods_popup.h"
#include "features/shop/items/shop_item.h"

namespace client {

class PopupShopMembersItem : public APopupShopItem {
  COMPONENT(PopupShopMembersItem, APopupShopItem)
 public:
  Ref<Text> _txtDays;
  Ref<Button> _btnPurchaseComplete;  // in place of the buy button while the player owns it
  Ref<Text> _txtPurchaseComplete;
  Ref<SceneObject> _goBtnPurchaseDisable;

  void SetDays(const Kavrin::ShopDisplay& goods);
  void OnBtnPurchaseCompleteClicked() { OnClickPurchaseButton(); }

 protected:
  void OnStarted() override;
  void Bind() override;
  void SetRemainTime() override;  // of the player's own membership

 private:
  void SetButtonState();
};

class PopupShopMembersInfo : public GoodsPopup {
  COMPONENT(PopupShopMembersInfo, GoodsPopup)
 public:
  Ref<SceneObject> _goPurchase, _goConfirm, _goNotAvailable;  // one of them shows
  Ref<Button> _btnConfirm;
  Ref<Toggle> _toggle;  // the agreement, which unlocks the buy button
  Ref<Button> _btnPurchase;
  Ref<Image> _imgPriceType;
  Ref<Text> _txtPrice, _txtDays;
  Ref<Button> _btnNotAvailable;

  // Ends when it has closed: whether the membership was bought in it.
  static Task<bool> Open(ShopGoods goods, ShopCancellation cts = {});
  void SetDays(const Kavrin::ShopDisplay& goods);
  void SetPrice(const Kavrin::ShopDisplay& goods);
  void OnBtnPurchaseClicked() { Purchase(0, nullptr); }
  void OnBtnConfirmClicked() { OnClickClose(); }
  void OnBtnNotAvailableClicked();
  void OnToggleValueChanged(bool isOn);

 protected:
  void ShowGoods() override;
  void OnPurchased() override { ShowPanel(_goConfirm); }

 private:
  Ref<SceneObject> ChoosePanel() const;
  void ShowPanel(Ref<SceneObject> panel);
};

class PopupShopMembersEndInfo : public GoodsPopup {
  COMPONENT(PopupShopMembersEndInfo, GoodsPopup)
 public:
  Ref<Button> _btnInfo, _btnPurchase;
  Ref<Image> _imgPriceType;
  Ref<Text> _txtPrice;

  static Routine Open(ShopGoods goods, ShopCancellation cts = {});  // ends when it has closed
  void SetPrice(const Kavrin::ShopDisplay& goods);
  void OnBtnInfoClicked();
  void OnBtnPurchaseClicked() { OnBtnInfoClicked(); }

 protected:
  void ShowGoods() override;
};

}  // namespace client
