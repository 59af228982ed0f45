/*
 * Opens two dialogs that are only read, and fills the item one by building text keys from the item
 * code that travels with the popup as its parameter.
 */
#include "features/shop/goods/shop_notices.h"

#include "app/screen.h"

namespace client {

FIELDS(PopupShopItemInfo, txtItemName, txtItemInfo, txtPurchaseInfo)
FIELDS(PopupSubscriptionWithdrawal)

void PopupShopItemInfo::Open(std::shared_ptr<PopupShopItemInfo_Param> param) {
  Managers::Popup().CreatePopup<PopupShopItemInfo>(PopupName, POPUP_DEPTH::DIALOG, param);
}

void PopupShopItemInfo::OnStarted() {
  const auto param = GetPopupParam<PopupShopItemInfo_Param>();
  // Without a parameter the texts stay as they are.
  if (!param) return;
  // Code 7, for example, reads TEXT_ITEM_7_NAME, then the same key ending in _INFO and _DESC.
  txtItemName->text = LocalizeWapper::GetString(Format("TEXT_ITEM_{0}_NAME", param->ItemCode));
  txtItemInfo->text = LocalizeWapper::GetString(Format("TEXT_ITEM_{0}_INFO", param->ItemCode));
  txtPurchaseInfo->text = LocalizeWapper::GetString(Format("TEXT_ITEM_{0}_DESC", param->ItemCode));
}

void PopupSubscriptionWithdrawal::Open() {
  Managers::Popup().CreatePopup<PopupSubscriptionWithdrawal>(PopupName, POPUP_DEPTH::DIALOG);
}

}  // namespace client
