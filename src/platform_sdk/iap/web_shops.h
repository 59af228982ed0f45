#pragma once
// Purchases on a payment page. The first state of the page that means something to its shop ends
// the purchase.
#include "platform_sdk/iap/base_iap.h"
#include "platform_sdk/web_view/web_view.h"

namespace vyrex {

// A shop that sells one product a visit; its page answers with the order's id.
class BaseWebShop : public BaseIAP, public IAPWebExtensions {
 public:
  Task<IAPResult> BuyProductID(std::string productID, int productPrice,
                               WebViewSettings settings) override;

 protected:
  struct Traits {
    StoreOption store;
    std::string logName;          // in the ids of log records
    std::string attributionName;  // for marketing attribution
    WebState paid = WebState::WebPurchaseSuccess, failed = WebState::Fail;
    DetailCode cancelCode = DetailCode::IAPVantryPurchaseCancel;
    DetailCode failCode = DetailCode::IAPVantryPurchaseFail;
    std::string cancelName = "cancel";
    int amount = 1;
    std::string revenueCurrency = "KRW";
    bool tracesOpening = true;
  };
  virtual Traits GetTraits() const = 0;
  // `product` is escaped for use in an address.
  virtual void OpenPage(const std::string& product, int price, const WebViewSettings& settings,
                        WebViewDelegateWithOptStrings callBack) const = 0;
};

class IAPOneStore : public BaseWebShop {
 protected:
  Traits GetTraits() const override;
  void OpenPage(const std::string& product, int price, const WebViewSettings& settings,
                WebViewDelegateWithOptStrings callBack) const override;
};

class IAPPCOrbit : public BaseWebShop {
 protected:
  Traits GetTraits() const override;
  void OpenPage(const std::string& product, int price, const WebViewSettings& settings,
                WebViewDelegateWithOptStrings callBack) const override;
};

class IAPVPLWeb : public BaseWebShop {
 protected:
  Traits GetTraits() const override;
  void OpenPage(const std::string& product, int price, const WebViewSettings& settings,
                WebViewDelegateWithOptStrings callBack) const override;
};

class IAPXsolla : public BaseWebShop {
 public:
  Task<IAPResult> InitializePurchase() override;
  std::string GetStorePlatformName() const override { return "Xsolla"; }

 protected:
  Traits GetTraits() const override;
  void OpenPage(const std::string& product, int price, const WebViewSettings& settings,
                WebViewDelegateWithOptStrings callBack) const override;
};

// The web account's coin shop. The player chooses there, so product and price mean nothing.
class IAPVanTry : public BaseIAP, public IAPWebExtensions {
 public:
  Task<IAPResult> BuyProductID(std::string productID, int productPrice,
                               WebViewSettings settings) override;
};

}  // namespace vyrex
