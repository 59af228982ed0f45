#pragma once
// The refusals of a purchase, and the popups that they become. Each exception is a telemetry event.
#include "features/shop/shop_helper.h"
#include "protocol/irux_msg.h"

namespace Kavrin {
enum class ErrorCode : int32_t;
namespace Lobby {
struct Purchase_Ans;
struct VerifyTransactions_Ans;
}  // namespace Lobby
}  // namespace Kavrin

namespace client {

struct PurchaseCancelException : std::exception {
  PurchaseCancelException();
};
struct LimitMoneyOverException : std::exception {
  LimitMoneyOverException();
};
struct PurchaseRestrictedCountryException : std::exception {
  PurchaseRestrictedCountryException();
};
struct NotEnoughCurrencyException : std::exception {
  int PriceType;
  explicit NotEnoughCurrencyException(int priceType);
};
struct PurchaseException : std::exception {
  Msg<Kavrin::Lobby::Purchase_Ans> Result;
  explicit PurchaseException(Msg<Kavrin::Lobby::Purchase_Ans> result);
};
struct VerifyTransactionsAnsException : std::exception {
  Msg<Kavrin::Lobby::VerifyTransactions_Ans> Result;
  explicit VerifyTransactionsAnsException(Msg<Kavrin::Lobby::VerifyTransactions_Ans> result);
};
struct BuyItemAnsErrorException : std::exception {
  Kavrin::ErrorCode ErrorCode;
  explicit BuyItemAnsErrorException(Kavrin::ErrorCode errorCode);
};

class ShopExceptionHandler {
 public:
  // The task's result, or none once one of the refusals above has been shown. Any other failure
  // passes through; of a time-out the player is told first.
  template <class T>
  static Task<T> TryCatchOnShop(Task<T> task, ShopCancellation cts = {}) {
    try {
      co_return co_await std::move(task);
    } catch (...) {
      ShowOrRethrow(cts);
    }
    co_return T();
  }

  // All of these return at once.
  static void OnPurchaseException(const PurchaseException& e);
  static void OnBuyItemAnsErrorException(const BuyItemAnsErrorException& e);
  static void OnInvalidSelfVerify();
  static void OpenPurchaseCancelPopup();
  static void OpenLimitMoneyPopup();
  static void OpenMembersPopup();
  static void OpenPurchaseRestrictedCountryPopup();
  static void OpenPopupForNotEnoughCrystal();
  static void OpenPopupForNotEnoughPokerChip();
  static void OpenPopupForNotEnoughMoney();
  static void OpenPopupForVerifyTransactionsAnsException(const VerifyTransactionsAnsException& e);

 private:
  static void ShowOrRethrow(const ShopCancellation& cts);  // the exception being handled
};

}  // namespace client
