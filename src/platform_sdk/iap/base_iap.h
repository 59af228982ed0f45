#pragma once
// What all store layers have in common, and the payment service's records.
#include "platform_sdk/iap/iap.h"

namespace vyrex {

// An entry of the product list.
struct KobAlProduct {
  RECORD(KobAlProduct)
  std::string productId, name, description;
  double price = 0;
  std::string imageUrl;
};

// An order.
struct KobAlRestData {
  RECORD(KobAlRestData)
  std::string orderId;
  double timeStamp = 0;
  std::string productId;
  int amount = 0;
  std::string currency;
  double price = 0;

  KobAlItemData ToItem() const { return {orderId, timeStamp, productId, amount, currency, price}; }
};

class BaseIAP {
 public:
  virtual ~BaseIAP() = default;
  virtual Task<IAPResult> InitializePurchase();
  virtual bool IsIAPInitialized() const { return true; }
  virtual std::string GetStorePlatformName() const { return {}; }  // in the service's addresses
  // Sends what the player has paid, but the payment service has not judged yet.
  virtual Routine VerifyUnsettled() { co_return; }

  Task<IAPResult> UpdateProductList();
  const std::vector<StoreProduct>& GetStoreItemData() const { return StoreItemData; }

 protected:
  std::vector<StoreProduct> StoreItemData;

 private:
  Result ReadProductList(const std::string& text);
};

// Layers that sell through the device's store.
class IIAP {
 public:
  virtual ~IIAP() = default;
  virtual Task<IAPResult> BuyProductID(std::string productID, std::string guid) = 0;
};
class ILudraIAP {
 public:
  virtual ~ILudraIAP() = default;
  virtual const platform::StoreItem* GetProductInfoFromLudraIAP(std::string_view id) const = 0;
  virtual std::string GetReceiptData(const platform::StoreItem& product) const = 0;
};

// Layers that sell on a web page.
class IAPWebExtensions {
 public:
  virtual ~IAPWebExtensions() = default;
  virtual Task<IAPResult> BuyProductID(std::string productID, int productPrice,
                                       WebViewSettings settings) = 0;
};

std::string PaymentUrl(const std::string& path);  // an address of the payment service

}  // namespace vyrex
