#pragma once
#include "app/popups/popup_base.h"
#include "features/shop/shop_helper.h"

namespace client {

struct GoodsPopupParam : Popup_Param {
  ShopGoods data;
  ShopCancellation cts;
  bool purchased = false;  // the popup's answer to its opener
};

// A dialog about one goods record.
class GoodsPopup : public PopupBase {
  COMPONENT(GoodsPopup, PopupBase)
 public:
  bool Purchased() const { return param_ && param_->purchased; }

 protected:
  // Ends when the dialog is gone: whether the goods were bought in it.
  static Task<bool> OpenFor(std::string name, ShopGoods goods, ShopCancellation cts);

  void OnStarted() override;
  virtual void ShowGoods() {}
  // The purchase runs on if the dialog closes; if it does not, OnPurchased follows a success.
  void Purchase(int64_t rewardIdx, ShopCancellation cts);
  virtual void OnPurchased() { OnClickClose(); }

  ShopGoods _data;
  ShopCancellation _cts;

 private:
  static Routine RunPurchase(Ref<GoodsPopup> popup, int64_t rewardIdx, ShopCancellation cts);
  std::shared_ptr<GoodsPopupParam> param_;
};

// Closes a popup once the goods popup that it opened reports a purchase.
Routine CloseOnPurchase(Ref<PopupBase> opener, Task<bool> goodsPopup);

}  // namespace client
