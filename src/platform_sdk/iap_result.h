#pragma once
// What the calls about purchases answer.
#include "app/base/held.h"
#include "platform_sdk/iap_settings.h"
#include "platform_sdk/remain_transactions.h"

namespace vyrex {

struct IAPResult : Result {
  StoreOption Store = StoreOption::None;
  client::Held<vyrex::KobAlItemData> KobAlItemData;  // what was bought, if anything
  std::string Signature, IOSTransactionID;           // no store fills these
  bool IsUnsettled = false;  // a failure, but the player has paid: the goods come later
};

// A product that the platform sells in the active store.
struct StoreProduct {
  std::string Store;
  std::string ProductId;  // stays empty
  std::string ItemID;     // the store's id of the product
  std::string Despcription;
  double PurchasePrice = 0;
  std::string ImageURL;
};

}  // namespace vyrex
