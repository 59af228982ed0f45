/*
 * Sells products on payment pages shown in a web view. The shared purchase asks the shop for its
 * traits, lets it open its page, then sleeps until the page reports a state that ends the visit;
 * from that state come the log record, the revenue report and the result. A shop therefore
 * supplies just its traits and the address and form of its page. The coin shop shares none of this
 * and runs a shorter purchase of its own, which yields no order.
 */
#include "platform_sdk/iap/web_shops.h"

#include <fmt/format.h>

#include "engine/platform/platform.h"
#include "engine/platform/reporting.h"
#include "platform_sdk/auth/login_key_store.h"
#include "platform_sdk/core/log.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"

namespace vyrex {

namespace {

// The price is added with "&", so the address must already have a parameter. An address ending in
// "nositegood=abc" with the price 1200 becomes "nositegood=abc&amtpay=1200".
std::string WithPrice(const std::string& address, int price) {
  return address + "&amtpay=" + std::to_string(price);
}

// For shops that identify the player by the platform's token.
PostData PlatformForm() {
  return {{"Content-type", "application/json"},
          {"titleId", Util::TitleId()},
          {"sessionTicket", Vyrex::Instance().UserInfo->AccessToken}};
}

// For shops behind the web account's sign-in.
PostData WebAccountForm(std::string game, std::string shopUrl) {
  // This form is posted to the sign-in address, not to the shop. The shop's address travels inside
  // it as RedirectURL, complete with product and price where it has them.
  return {{"Content-type", "application/x-www-form-urlencoded"},
          {"AccessToken", LoginKeyStore::GetSocialLoginKey(Platform::VanTry)},
          {"Game", std::move(game)},
          {"RedirectURL", std::move(shopUrl)}};
}

}  // namespace

Task<IAPResult> BaseWebShop::BuyProductID(std::string productID, int productPrice,
                                          WebViewSettings settings) {
  const Traits shop = GetTraits();
  // Filled before the page opens, so the log record names the player who started the purchase even
  // if somebody else has signed in by the time it ends.
  Json fields = Json::Object({{"pid", Vyrex::Instance().UserInfo->pid},
                              {"productid", productID},
                              {"productprice", productPrice}});
  Completion<WebViewOptStringResult> ended;
  // Only the page gets the escaped id; the log record and the result keep the id as the caller
  // gave it. The callback holds copies of the traits and of the completion, so it doesn't lean on
  // this coroutine's frame if the page reports another state later.
  OpenPage(Http::Escape(productID), productPrice, settings,
           [shop, ended](WebState state, std::string text) {
             if (state == WebState::Open && shop.tracesOpening)
               Util::VyrexDebug("IAP" + EnumName(shop.store) + " view is opened.");
             // Closing the page ends the purchase in every shop, while the paid and failed states
             // come from the traits. Any other state, such as Open, leaves the purchase waiting.
             if (state == shop.paid || state == shop.failed || state == WebState::Close)
               ended.Set(WebViewOptStringResult{state, std::move(text)});
           });
  // The text that came with the ending state is named orderId here, but it is used as one only if
  // the state means paid.
  auto [state, orderId] = co_await ended;

  bool isPaid = state == shop.paid, isClosed = state == WebState::Close;
  if (isPaid) fields.Set("orderID", orderId);
  // Becomes the end of the log id: a closed page gives "buy_purchase_oneStore_cancel" for one shop
  // and "buy_purchase_xsolla_close" for another, because cancelName differs.
  std::string outcome = isPaid ? "success" : isClosed ? shop.cancelName : "fail";
  Log::SendVyrexLog("vyrex", "buy_purchase_" + shop.logName + "_" + outcome,
                    fields.Set("gamecode", Util::Current().ProjectName));
  // A failure carries neither a store nor an item, only a code that tells a closed page from a
  // failed payment.
  if (!isPaid)
    co_return IAPResult{
        Result::Fail(Result::Error_IAP, isClosed ? shop.cancelCode : shop.failCode)};
  // The revenue report takes its currency from the traits, the item below takes it from the
  // purchase settings. The price goes into both as the same number, without conversion.
  engine::Platform::Current().attribution->TrackRevenue(shop.revenueCurrency, productPrice, orderId,
                                                        shop.attributionName);
  co_return IAPResult{Result::Success(Result::Error_IAP, "Success"), shop.store,
                      KobAlItemData{.OrderId = orderId,
                                    .ProductId = productID,
                                    .Amount = shop.amount,
                                    .Currency = IAP::GetCurrencyCode(),
                                    .Price = static_cast<double>(productPrice)}};
}

BaseWebShop::Traits IAPOneStore::GetTraits() const {
  // The page of this shop reports a payment as Success, so the default paid state is replaced;
  // with the default, a payment would not end the purchase.
  return {StoreOption::OneStore, "oneStore", "OneStore", WebState::Success};
}
void IAPOneStore::OpenPage(const std::string& product, int price, const WebViewSettings& settings,
                           WebViewDelegateWithOptStrings callBack) const {
  // The product id is put straight behind the configured address, which must therefore end where
  // the id belongs. The finished address serves twice: the form is posted to it and also names it
  // as RedirectURL.
  std::string url = WithPrice(VyrexURLS::Current().OneStoreQBURL + product, price);
  PostData form = PlatformForm();
  form.emplace_back("RedirectURL", url);
  WebView::ShowWebViewFromHTML("Post", url, form, settings, std::move(callBack));
}

BaseWebShop::Traits IAPPCOrbit::GetTraits() const {
  return {StoreOption::PCOrbit, "pcorbit", "PCOrbit"};
}
void IAPPCOrbit::OpenPage(const std::string& product, int price, const WebViewSettings& settings,
                          WebViewDelegateWithOptStrings callBack) const {
  const VyrexURLS& urls = VyrexURLS::Current();
  // The product and the price are in the shop's address, which is only handed on in the form; the
  // page that opens first is the web account's sign-in.
  std::string shop = WithPrice(urls.PCOrbitShopURL + "nositegood=" + product, price);
  WebView::ShowWebViewFromHTML("Post", urls.VanTryCoinAuthURL, WebAccountForm("Kavrin", shop),
                               settings, std::move(callBack));
}

BaseWebShop::Traits IAPVPLWeb::GetTraits() const { return {StoreOption::VPLWeb, "vplpc", "VPLPC"}; }
void IAPVPLWeb::OpenPage(const std::string& product, int price, const WebViewSettings& settings,
                         WebViewDelegateWithOptStrings callBack) const {
  // Unlike the shop above, this one is opened directly and recognises the player by the platform's
  // ticket, with no web account sign-in in between.
  std::string url = WithPrice(VyrexURLS::Current().VPLWebShopURL + "nositegood=" + product, price);
  WebView::ShowWebViewFromHTML("Post", url, PlatformForm(), settings, std::move(callBack));
}

Task<IAPResult> IAPXsolla::InitializePurchase() {
  // The product list comes first. If it can't be fetched, its failure is the answer and the shared
  // initialization doesn't run.
  IAPResult listed = co_await UpdateProductList();
  if (!listed.IsSuccess()) co_return listed;
  co_return co_await BaseIAP::InitializePurchase();
}
BaseWebShop::Traits IAPXsolla::GetTraits() const {
  // Built anew for each purchase, so the revenue currency is the one set when the page opens. The
  // cancel and fail codes are this shop's own, and the amount in the result is 0 instead of 1.
  return {.store = StoreOption::Xsolla,
          .logName = "xsolla",
          .attributionName = "Xsolla",
          .failed = WebState::WebPurchaseFail,
          .cancelCode = DetailCode::IAPXsollaPurchaseCancel,
          .failCode = DetailCode::IAPXsollaPurchaseFail,
          .cancelName = "close",
          .amount = 0,
          .revenueCurrency = IAP::GetCurrencyCode(),
          .tracesOpening = false};
}
// This shop takes the token in its address, which therefore must not be logged.
void IAPXsolla::OpenPage(const std::string& product, int, const WebViewSettings& settings,
                         WebViewDelegateWithOptStrings callBack) const {
  const VyrexUserInfo& user = *Vyrex::Instance().UserInfo;
  // The price is not sent to this page; the shared purchase still uses it for the log and the
  // result. The product arrives escaped, the token is escaped here.
  std::string path =
      fmt::format("{}/{}/{}/purchase?product={}&accessToken={}&currency={}&locale={}",
                  GetStorePlatformName(), Util::TitleId(), user.pid, product,
                  Http::Escape(user.AccessToken), IAP::GetCurrencyCode(), IAP::GetLocaleCode());
  WebView::ShowWebView(PaymentUrl(path), settings, std::move(callBack));
}

Task<IAPResult> IAPVanTry::BuyProductID(std::string, int, WebViewSettings settings) {
  const VyrexURLS& urls = VyrexURLS::Current();
  Util::VyrexDebug("Util.VyrexURLS.VanTryCoinAuthURL :: " + urls.VanTryCoinAuthURL + ", " +
                   urls.VanTryCoinURL);
  // Holds a bare state, because this page's callback passes no text and so no order id.
  Completion<WebState> ended;
  WebView::ShowWebViewFromHTML(
      "Post", urls.VanTryCoinAuthURL, WebAccountForm("vantry", urls.VanTryCoinURL), settings,
      [ended](WebState state) {
        if (state == WebState::Open) Util::VyrexDebug("CoinShop view is opened.");
        if (state == WebState::Success || state == WebState::Close || state == WebState::Fail)
          ended.Set(state);
      });
  WebState state = co_await ended;
  if (state == WebState::Success) {
    Log::SendVyrexLog("vyrex", "buy_purchase_vantry_success", Json::Object());
    // The result has no KobAlItemData. A caller can't learn from it what was bought and must not
    // expect an item after every success.
    co_return IAPResult{Result::Success(Result::Error_IAP, "Success"), StoreOption::VanTry};
  }
  bool isClosed = state == WebState::Close;
  Log::SendVyrexLog("vyrex", isClosed ? "buy_purchase_vantry_cancel" : "buy_purchase_vantry_fail",
                    Json::Object());
  // Closing the page and a failed payment differ only in this code, from which the popup for the
  // player is chosen later.
  co_return IAPResult{Result::Fail(Result::Error_IAP, isClosed
                                                          ? DetailCode::IAPVantryPurchaseCancel
                                                          : DetailCode::IAPVantryPurchaseFail)};
}

}  // namespace vyrex
