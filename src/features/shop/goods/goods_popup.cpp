/*
 * Opens a goods dialog, runs purchases from it and tells the opener whether one succeeded. The
 * answer travels in the parameter object, which OpenFor and the dialog share, so it outlives the
 * dialog.
 */
#include "features/shop/goods/goods_popup.h"

#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "features/shop/shop_tasks.h"

namespace client {

FIELDS(GoodsPopup)

Task<bool> GoodsPopup::OpenFor(std::string name, ShopGoods goods, ShopCancellation cts) {
  auto param = std::make_shared<GoodsPopupParam>();
  param->data = std::move(goods);
  param->cts = std::move(cts);
  co_await Dialogs::ShowUntilGone(std::move(name), param);
  co_return param->purchased;
}

void GoodsPopup::OnStarted() {
  param_ = GetPopupParam<GoodsPopupParam>();
  if (!param_) return;
  _data = param_->data;
  _cts = param_->cts;
  ShowGoods();
}

void GoodsPopup::Purchase(int64_t rewardIdx, ShopCancellation cts) {
  Forget(RunPurchase(this, rewardIdx, std::move(cts)));
}

Routine GoodsPopup::RunPurchase(Ref<GoodsPopup> popup, int64_t rewardIdx, ShopCancellation cts) {
  bool purchased = false;
  try {
    purchased = co_await ShopTasks::PurchaseAsync(popup->_data, rewardIdx, cts);
  } catch (const TimeoutError&) {
    // The goods may be paid and come later. Still on sale here, they would be paid twice.
    if (popup) popup->OnClickClose();
    throw;
  }
  // The dialog may have gone during the wait, so the reference is tested again.
  if (!purchased || !popup) co_return;
  // Set before OnPurchased, which by default closes the dialog and so lets OpenFor read the flag.
  popup->param_->purchased = true;
  popup->OnPurchased();
}

Routine CloseOnPurchase(Ref<PopupBase> opener, Task<bool> goodsPopup) {
  const bool purchased = co_await std::move(goodsPopup);
  // The opener may have closed first.
  if (purchased && opener) opener->OnClickClose();
}

}  // namespace client
