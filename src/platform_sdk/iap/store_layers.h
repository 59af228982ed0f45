#pragma once
// Purchases through the device's store. The store's transaction stays open until the payment
// service has accepted or refused its receipt. Until then the receipt is sent again at each login
// of the player who paid, and under no other player: it would become an order of that one. An
// accepted receipt becomes an order, which waits there for the game server.
#include "engine/platform/store_billing.h"
#include "platform_sdk/iap/base_iap.h"

namespace vyrex {

class BaseLudraIAP : public BaseIAP,
                     public IIAP,
                     public ILudraIAP,
                     public platform::StoreListener,
                     public std::enable_shared_from_this<BaseLudraIAP> {
 public:
  using Product = platform::StoreItem;

  Task<IAPResult> InitializePurchase() override;
  bool IsIAPInitialized() const override { return StoreController != nullptr; }
  Task<IAPResult> BuyProductID(std::string productID, std::string guid) override;
  const Product* GetProductInfoFromLudraIAP(std::string_view id) const override;
  std::string GetReceiptData(const Product& product) const override { return product.receipt; }
  Routine VerifyUnsettled() override;

  // --- called by the store
  void OnInitialized() override;
  void OnInitializeFailed(platform::StoreInitFail reason,
                          std::optional<std::string> message) override;
  platform::Processing ProcessPurchase(const Product& product) override;
  void OnPurchaseFailed(const Product& product, platform::PurchaseFail reason,
                        std::optional<std::string> message) override;

 protected:
  // The body of the request that verifies a receipt, with the purchase's Guid; it is empty for a
  // purchase that the store delivers again. Throws JsonError for an unreadable receipt.
  virtual std::string GetKobalReceiptData(const Product& product,
                                          const std::string& guid) const = 0;
  Task<IAPResult> StartStore();  // with the products of StoreItemData

  platform::StoreBilling* StoreController = nullptr;  // once the store has started
  std::string ProductID, Guid, Buyer;                 // of the purchase that waits for the store

 private:
  static Task<IAPResult> Verify(std::shared_ptr<BaseLudraIAP> self, Product product,
                                std::string guid);
  // Verifies a delivery. Only that of the purchase in progress answers the caller of BuyProductID.
  static Routine Settle(std::shared_ptr<BaseLudraIAP> self, Product product, bool isBought);
  IAPResult ConsumeItem(const Product& product, const KobAlRestData& order);
  IAPResult HandleFailed(const Product& product, const std::string& error, bool isRefused);
  IAPResult LeaveOpen(const Product& product);
  void EndPurchase(IAPResult result);

  Completion<IAPResult> InitializeCallBack;
  std::optional<Completion<IAPResult>> PurchaseCallBack;  // none: nobody waits for a purchase
  bool IsBuyFromUser = false;
  std::vector<Product> Unsettled;                             // deliveries that nobody verifies now
  std::shared_ptr<void> Verifying = std::make_shared<int>();  // shared by what is sent again
};

class IAPGooglePlayStore : public BaseLudraIAP {
 public:
  std::string GetStorePlatformName() const override { return "Google"; }

 protected:
  std::string GetKobalReceiptData(const Product& product, const std::string& guid) const override;
};

class IAPAppleInAppStore : public BaseLudraIAP {
 public:
  std::string GetStorePlatformName() const override { return "Apple"; }
  std::string GetReceiptData(const Product& product) const override;
  void OnInitialized() override;

 protected:
  std::string GetKobalReceiptData(const Product& product, const std::string& guid) const override;
};

class IAPMicrosoftStore : public BaseLudraIAP {
 public:
  std::string GetStorePlatformName() const override { return "msstore"; }
  Task<IAPResult> InitializePurchase() override;
  // The members that the receipt adds to the request, as a JSON object.
  std::string GetReceiptData(const Product& product) const override;

 protected:
  std::string GetKobalReceiptData(const Product& product, const std::string& guid) const override;
};

// --- the receipt of the Android store: each record holds the next one as a text

struct ItemJsonData {
  RECORD(ItemJsonData)
  std::string orderId, packageName, obfuscatedAccountId, productId;
  int64_t purchaseTime = 0;
  int purchaseState = 0;
  std::string purchaseToken;
};
struct PayloadData {
  RECORD(PayloadData)
  static PayloadData FromJson(std::string_view text);
  ItemJsonData JsonData;
  std::string signature, json;
};
struct GooglePurchaseData {
  RECORD(GooglePurchaseData)
  static GooglePurchaseData FromJson(std::string_view text);
  vyrex::PayloadData PayloadData;
  std::string Store, TransactionID, Payload;
};

}  // namespace vyrex
