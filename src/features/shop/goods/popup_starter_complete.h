#pragma once
#include "features/shop/goods/goods_popup.h"

namespace client {

// The rewards of a starter package that has just been bought.
class PopupShopItemInfoForStarterComplete : public GoodsPopup {
  COMPONENT(PopupShopItemInfoForStarterComplete, GoodsPopup)
 public:
  static constexpr char PopupName[] = "PopupShopItemInfoForStarterComplete";
  Ref<Text> _txtTitle;
  Ref<Image> _imgAvatar;
  Ref<Text> _txtAvatar;
  Ref<SceneObject> _goFyxcoin, _goCrystal;  // the lines of the two
  Ref<Text> _txtFyxcoin, _txtCrystal;

  static Routine Open(ShopGoods goods);  // ends when it has closed

 protected:
  void ShowGoods() override;
};

}  // namespace client
