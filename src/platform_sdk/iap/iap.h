#pragma once
// Purchases, through the store that the settings name: the device's own (store_layers.h) or a shop
// on the web (web_shops.h).

#include "platform_sdk/iap_result.h"
#include "platform_sdk/web_view_types.h"

namespace engine::platform {
struct StoreItem;
}

namespace vyrex {

class BaseIAP;

struct IAP {
  // Replaces the active store. Throws for one that this client has no layer for.
  static Task<IAPResult> InitializePurchase(std::optional<VyrexIAPSettings> settings);
  static bool IsInitialized();

  // The device's store. `guid` is the game server's id of the purchase. Throws for a product that
  // the store lacks.
  static Task<IAPResult> BuyProductID(std::string productID, std::string guid);
  static Task<IAPResult> OpenWebShop(std::string productID, int productPrice,
                                     WebViewSettings settings);
  static Task<IAPResult> OpenWebShop(WebViewSettings settings);  // the web account's coin shop

  // Orders that are paid but that the game server has not delivered yet.
  static Task<KobAlRemainTransaction> GetRemainTransactions();
  static Task<IAPResult> ConsumeTestItem(std::string orderId);  // marks one as delivered

  static std::vector<StoreProduct> GetStoreItemData();
  static std::string GetReceiptData(const platform::StoreItem& product);
  static const platform::StoreItem* GetProductInfoFromLudraIAP(std::string_view productID);
  // Of the settings; None and empty texts without any.
  static StoreOption GetMarketStore();
  static std::string GetCurrencyCode();
  static std::string GetCountryCode();
  static std::string GetLocaleCode();

 private:
  static IAP& Current() { return RunState<IAP>(); }
  std::shared_ptr<BaseIAP> iapInstance;
  std::optional<VyrexIAPSettings> Settings;
};

}  // namespace vyrex
