#pragma once
// Dialogs of the shop that are only read.
#include "app/popups/popup_base.h"

namespace client {

struct PopupShopItemInfo_Param : Popup_Param {
  int ItemCode = 0;
};

// An item's name, description and terms of purchase.
class PopupShopItemInfo : public PopupBase {
  COMPONENT(PopupShopItemInfo, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_shop_item_info";
  Ref<Text> txtItemName, txtItemInfo, txtPurchaseInfo;

  static void Open(std::shared_ptr<PopupShopItemInfo_Param> param);

 protected:
  void OnStarted() override;
};

// The buyer's right of withdrawal.
class PopupSubscriptionWithdrawal : public PopupBase {
  COMPONENT(PopupSubscriptionWithdrawal, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupSubscriptionWithdrawal";
  static void Open();
};

}  // namespace client
