#pragma once
// In-app purchases. The listener hears of everything in a later frame.
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/fields.h"

namespace engine::platform {

enum class StoreInitFail : uint8_t { PurchasingUnavailable, NoProductsAvailable, AppNotKnown };
ENUM_NAMES(StoreInitFail, PurchasingUnavailable, NoProductsAvailable, AppNotKnown)

enum class PurchaseFail : uint8_t {
  PurchasingUnavailable,
  ExistingPurchasePending,
  ProductUnavailable,
  SignatureInvalid,
  UserCancelled,
  PaymentDeclined,
  DuplicateTransaction,
  Unknown
};
ENUM_NAMES(PurchaseFail, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable,
           SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown)

enum class Processing : uint8_t { Complete, Pending };

struct StoreItem {
  RECORD(StoreItem)
  std::string id;         // of the product
  std::string priceText;  // as the store shows it
  std::string isoCurrency;
  double price = 0;
  // Set for a purchase only.
  std::string transactionId;
  std::string receipt;
};

struct StoreListener {
  virtual ~StoreListener() = default;
  virtual void OnInitialized() = 0;
  virtual void OnInitializeFailed(StoreInitFail reason, std::optional<std::string> message) = 0;
  // Pending keeps the transaction open until ConfirmPending. Purchases left open by an earlier run
  // come again.
  virtual Processing ProcessPurchase(const StoreItem& item) = 0;
  virtual void OnPurchaseFailed(const StoreItem& item, PurchaseFail reason,
                                std::optional<std::string> message) = 0;
};

class StoreBilling {
 public:
  virtual ~StoreBilling() = default;
  virtual void Initialize(std::vector<std::string> consumableIds,
                          std::shared_ptr<StoreListener> listener);
  virtual const StoreItem* Find(std::string_view id) const;  // null if it is not in the store
  virtual void InitiatePurchase(std::string_view id);
  virtual void ConfirmPending(std::string_view transactionId);

  // --- what only some stores do
  std::function<void()> onDisconnected;              // the billing service was lost during start-up
  std::function<void(const StoreItem&)> onDeferred;  // a purchase waits for somebody's approval
  // Restored purchases come to the listener like any other.
  virtual void RestoreTransactions(std::function<void(bool ok)> done);
  virtual std::string TransactionReceipt(const StoreItem& item) const { return item.receipt; }

 protected:
  std::shared_ptr<StoreListener> listener_;
};

}  // namespace engine::platform
