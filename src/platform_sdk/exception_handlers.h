#pragma once
// What becomes of the failures of the platform's services.
#include "app/base/log.h"
#include "app/popups/busy_scope.h"
#include "platform_sdk/exceptions.h"

namespace client {

namespace detail {
std::string DescribeCurrentException();  // its type and what it says

template <class T>
Task<Held<T>> IgnoreException(Task<Held<T>> call) {
  try {
    co_return co_await std::move(call);
  } catch (const CancelledError&) {
    throw;
  } catch (const std::exception&) {
    DebugLog::KELog(DescribeCurrentException());
  }
  co_return nullptr;
}
}  // namespace detail

struct VyrexIAPExceptionHandler {
  // Runs a purchase behind the busy indicator. Where it fails, the player is told why, the lobby
  // server is told that the purchase is given up, unless it is paid, and the result is none.
  template <class T>
  static Task<Held<T>> TryCatchOnIAP(Task<Held<T>> call) {
    std::exception_ptr failure;
    try {
      BusyScope busy(Blocker::Dim);
      co_return co_await std::move(call);
    } catch (const CancelledError&) {
      throw;
    } catch (const std::exception&) {
      failure = std::current_exception();
    }
    co_await GiveUp(failure);
    co_return nullptr;
  }
  // None where the call fails.
  template <class T>
  static Task<Held<T>> IgnoreException(Task<Held<T>> call) {
    return detail::IgnoreException(std::move(call));
  }
  static Routine StartStore();  // unless it has started; a failure is only logged

  // These three open a popup and return at once.
  static void OnBuyProductIDException(const VyrexException::IAP::BuyProductIDException& e);
  static void OnBuyProductIDExceptionForGoogleAndApple(const vyrex::IAPResult& result);
  static void OnBuyProductIDExceptionForPaylumen(const vyrex::IAPResult& result);
  static Task<bool> OpenPurchaseErrorPopup(std::string errorCode);

 private:
  static Routine GiveUp(std::exception_ptr failure);
};

struct VyrexPushExceptionHandler {
  template <class T>
  static Task<Held<T>> IgnoreException(Task<Held<T>> call) {
    return detail::IgnoreException(std::move(call));
  }
};

}  // namespace client
