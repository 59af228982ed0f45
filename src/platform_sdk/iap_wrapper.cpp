/*
 * Connects the game client to the purchase calls of the platform. The wrapper turns a failed
 * answer into an exception that carries the whole result, so whoever awaits a purchase sees only
 * successes. The exception handler takes such a failure, picks a popup by store and error code,
 * and then tells the lobby server that the purchase is cancelled, unless the player has already
 * paid.
 */
#include "app/hub/managers.h"
#include "app/popups/popup.h"
#include "app/texts/localize.h"
#include "engine/platform/store_billing.h"
#include "net/network_helper.h"
#include "platform_sdk/exception_handlers.h"
#include "platform_sdk/iap/iap.h"
#include "platform_sdk/vyrex_helper.h"
#include "platform_sdk/whole.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/Lobby/PurchaseCancel_Ans.h"
#include "protocol/Kavrin/Lobby/PurchaseCancel_Req.h"

namespace client {

FIELDS(VyrexIAPWrapper)

using vyrex::IAPResult;
using VyrexException::IAP::BuyProductIDException;

namespace {

constexpr double kInitializeSeconds = 15;

// If another player has signed in meanwhile, the answer is none of his business. What was paid
// comes at the buyer's next login.
template <class T>
Task<T> ForSamePlayer(Task<T> call) {
  // Read before the wait, since the player may change during it. Only the two ends are compared: a
  // player who signs out and is back before the answer comes still gets it.
  const std::string pid = Managers::VyrexAuth().GetPID();
  T answer = co_await std::move(call);
  if (Managers::VyrexAuth().GetPID() != pid) throw CancelledError();
  co_return answer;
}

// The player is checked before the result. A failure that belongs to somebody who has left thus
// ends as CancelledError and never as a BuyProductIDException, which would show the new player a
// popup about a purchase he didn't make.
Task<Held<IAPResult>> Bought(Task<IAPResult> purchase) {
  Held<IAPResult> result = co_await ForSamePlayer(Whole(std::move(purchase)));
  if (!result->IsSuccess()) throw BuyProductIDException(result);
  co_return result;
}

}  // namespace

Task<Held<IAPResult>> VyrexIAPWrapper::Initialize(vyrex::VyrexIAPSettings settings) {
  // Of the calls here only this one has a time limit. It isn't tied to a player either, so a
  // change of login while the store starts doesn't cancel it.
  Held<IAPResult> result =
      co_await WithTimeout(Whole(vyrex::IAP::InitializePurchase(settings)), kInitializeSeconds);
  if (!result->IsSuccess()) throw VyrexException::IAP::InitializeIAPException(result);
  co_return result;
}
Task<Held<IAPResult>> VyrexIAPWrapper::BuyProductID(std::string productID, std::string guid) {
  return Bought(vyrex::IAP::BuyProductID(std::move(productID), std::move(guid)));
}
Task<Held<IAPResult>> VyrexIAPWrapper::OpenWebShop(std::string productID, int productPrice,
                                                   vyrex::WebViewSettings settings) {
  return Bought(vyrex::IAP::OpenWebShop(std::move(productID), productPrice, settings));
}
Task<Held<vyrex::KobAlRemainTransaction>> VyrexIAPWrapper::GetRemainTransactions() {
  // Needs the same player too, as the transactions belong to whoever asked. Success is read from
  // ResultCode here, not from IsSuccess as with purchases.
  Held<vyrex::KobAlRemainTransaction> result =
      co_await ForSamePlayer(vyrex::IAP::GetRemainTransactions());
  if (result->ResultCode != vyrex::ResultCode::Success)
    throw VyrexException::IAP::GetRemainTransactionsException(result);
  co_return result;
}

bool VyrexIAPWrapper::IsInitailized() const { return vyrex::IAP::IsInitialized(); }
std::vector<vyrex::StoreProduct> VyrexIAPWrapper::GetStoreItemData() const {
  return vyrex::IAP::GetStoreItemData();
}
std::string VyrexIAPWrapper::GetReceiptData(const platform::StoreItem& product) const {
  return vyrex::IAP::GetReceiptData(product);
}
const platform::StoreItem* VyrexIAPWrapper::GetProductInfoFromLudraIAP(
    std::string_view productID) const {
  return vyrex::IAP::GetProductInfoFromLudraIAP(productID);
}
vyrex::StoreOption VyrexIAPWrapper::GetMarketOption() const { return vyrex::IAP::GetMarketStore(); }
std::string VyrexIAPWrapper::GetCurrencyCode() const { return vyrex::IAP::GetCurrencyCode(); }
std::string VyrexIAPWrapper::GetCountryCode() const { return vyrex::IAP::GetCountryCode(); }
std::string VyrexIAPWrapper::GetLocaleCode() const { return vyrex::IAP::GetLocaleCode(); }

// --- failures -----------------------------------------------------------------------------------

namespace {

constexpr std::string_view kPurchaseFailed = "VYREX_IAP_ERROR_PURCHASE_FAIL_TITLE";
constexpr std::string_view kPurchaseCancelled = "VYREX_IAP_ERROR_PURCHASE_CANCEL_TITLE";
constexpr std::string_view kUnknownFailure = "VYREX_IAP_ERROR_UNKNOWN";

// Expects a key for the title but a finished text, because some texts need a number filled in
// first. It is no coroutine, so the title is looked up before it returns and the view need not
// live longer.
Task<bool> TellOfPurchase(std::string_view titleKey, std::string text) {
  return Managers::Popup().OpenConfirmPopupWithOneBtn(LocalizeWapper::GetString(titleKey),
                                                      std::move(text));
}

// The keys of the title and the text.
std::pair<std::string_view, std::string_view> KeysOf(vyrex::DetailCode code) {
  using platform::PurchaseFail;
  constexpr std::string_view kUnavailable = "VYREX_IAP_ERROR_PURCHASING_UNAVAILABLE_TITLE";
  // The code is a DetailCode while the cases are reasons of the store, a different enum, so both
  // are compared as numbers. A number that matches no case, whatever its source, gets the general
  // failure title and the unknown text.
  switch (static_cast<int>(code)) {
    case static_cast<int>(PurchaseFail::PurchasingUnavailable):
      return {kUnavailable, "VYREX_IAP_ERROR_PURCHASING_UNAVAILABLE"};
    case static_cast<int>(PurchaseFail::ExistingPurchasePending):
      return {"VYREX_IAP_ERROR_PURCHASE_PENDING_TITLE",
              "VYREX_IAP_ERROR_EXISTING_PURCHASE_PENDING"};
    case static_cast<int>(PurchaseFail::ProductUnavailable):
      return {kUnavailable, "VYREX_IAP_ERROR_PRODUCT_UNAVAILABLE"};
    case static_cast<int>(PurchaseFail::SignatureInvalid):
      return {kPurchaseFailed, "VYREX_IAP_ERROR_SIGNATURE_INVALID"};
    case static_cast<int>(PurchaseFail::UserCancelled):
      return {kPurchaseCancelled, "VYREX_IAP_ERROR_USER_CANCELLED"};
    case static_cast<int>(PurchaseFail::PaymentDeclined):
      return {kPurchaseFailed, "VYREX_IAP_ERROR_PAYMENT_DECLINED"};
    default: return {kPurchaseFailed, kUnknownFailure};
  }
}

}  // namespace

Routine VyrexIAPExceptionHandler::StartStore() {
  // A failure to start is left to IgnoreException instead of reaching the caller. As the store
  // then still counts as not initialized, the next call tries again.
  if (!Managers::VyrexIAP().IsInitailized())
    co_await IgnoreException(Managers::VyrexIAP().Initialize(VyrexHelper::GetVyrexIAPSettings()));
}

// The failure must hold an exception: rethrowing a null pointer is undefined. Only exceptions
// derived from std::exception are handled; others pass through to the caller.
Routine VyrexIAPExceptionHandler::GiveUp(std::exception_ptr failure) {
  // Carries the outcome out of the handler below, because C++ allows no co_await inside a catch
  // block. The popup for other errors and the request to the server therefore have to wait until
  // after it.
  bool isTold = false;
  try {
    std::rethrow_exception(failure);
  } catch (const std::exception& e) {
    DebugLog::KELog(std::string("TryCatchOnIAP : ") + e.what());
    if (auto* refused = dynamic_cast<const BuyProductIDException*>(&e)) {
      OnBuyProductIDException(*refused);
      isTold = true;
      // Checked after the popup has been started, so a player who has paid is still told what
      // happened, but no cancellation is sent.
      if (refused->Result->IsUnsettled) co_return;  // the lobby server still has to deliver it
    }
  }
  // Reached by failures that aren't refused purchases, such as a timeout. This popup is awaited
  // before the cancellation goes out, whereas those for refused purchases run on their own.
  if (!isTold) co_await OpenPurchaseErrorPopup("Unknown Error");
  try {
    // Only a timeout is swallowed here; any other error of the request leaves the routine.
    co_await NetworkHelper::SendToLobbyServer(Kavrin::Lobby::PurchaseCancel_Req());
  } catch (const TimeoutError&) {  // the player has been told already, and nothing depends on it
  }
}

void VyrexIAPExceptionHandler::OnBuyProductIDException(const BuyProductIDException& e) {
  // Asked from the settings, because a failed result from a web shop leaves its own Store at None.
  vyrex::StoreOption store = Managers::VyrexIAP().GetMarketOption();
  if (store == vyrex::StoreOption::GooglePlayStore || store == vyrex::StoreOption::AppleInAppStore)
    OnBuyProductIDExceptionForGoogleAndApple(*e.Result);
  else
    OnBuyProductIDExceptionForPaylumen(*e.Result);
}

void VyrexIAPExceptionHandler::OnBuyProductIDExceptionForGoogleAndApple(const IAPResult& result) {
  DebugLog::KELog("OnBuyProductIDExceptionForGoogleAndApple : " +
                  std::to_string(result.detailCode));
  // The title also decides how the text is made. UserCancelled yields the cancelled title and a
  // fixed text; every other code has its number put into the text, so that the player can quote
  // it.
  auto [title, text] = KeysOf(result.GetErrorCode());
  Forget(TellOfPurchase(title, title == kPurchaseCancelled
                                   ? LocalizeWapper::GetString(text)
                                   : LocalizeWapper::Format(text, result.detailCode)));
}

void VyrexIAPExceptionHandler::OnBuyProductIDExceptionForPaylumen(const IAPResult& result) {
  // The coin shop reports this code when its page is closed, and so do the web shops that keep the
  // default traits. Other codes are shown as a failed purchase with their number.
  if (result.GetErrorCode() == vyrex::DetailCode::IAPVantryPurchaseCancel)
    Forget(TellOfPurchase(kPurchaseCancelled,
                          LocalizeWapper::GetString("VYREX_IAP_ERROR_VANTRY_PURCAHSE_CANCEL")));
  else
    Forget(TellOfPurchase(
        kPurchaseFailed,
        LocalizeWapper::Format("VYREX_IAP_ERROR_NOT_VANTRY_PURCAHSE_CANCEL", result.detailCode)));
}

Task<bool> VyrexIAPExceptionHandler::OpenPurchaseErrorPopup(std::string errorCode) {
  // The argument can be any text, not just a number: GiveUp passes "Unknown Error".
  return TellOfPurchase(kPurchaseFailed, LocalizeWapper::Format(kUnknownFailure, errorCode));
}

}  // namespace client
