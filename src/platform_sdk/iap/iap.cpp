/*
 * Directs purchase calls to the layer of the chosen store. InitializePurchase keeps the settings
 * and the layer in the IAP that Current() returns, and has to come first. Later calls cast that
 * layer to the interface they need, so a missing layer or one of another kind leads to a failed
 * result or an empty value. Currency, country and locale are read from the kept settings.
 */
#include "platform_sdk/iap/iap.h"

#include "platform_sdk/core/locale.h"
#include "platform_sdk/core/log.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"
#include "platform_sdk/iap/store_layers.h"
#include "platform_sdk/iap/web_shops.h"

namespace vyrex {

namespace {

// A store without a case here gives null, which InitializePurchase turns into an exception.
std::shared_ptr<BaseIAP> MakeLayer(StoreOption store) {
  switch (store) {
    case StoreOption::GooglePlayStore: return std::make_shared<IAPGooglePlayStore>();
    case StoreOption::AppleInAppStore: return std::make_shared<IAPAppleInAppStore>();
    case StoreOption::MicrosoftStore: return std::make_shared<IAPMicrosoftStore>();
    case StoreOption::OneStore: return std::make_shared<IAPOneStore>();
    case StoreOption::Xsolla: return std::make_shared<IAPXsolla>();
    case StoreOption::VanTry: return std::make_shared<IAPVanTry>();
    case StoreOption::PCOrbit: return std::make_shared<IAPPCOrbit>();
    case StoreOption::VPLWeb: return std::make_shared<IAPVPLWeb>();
    default: return nullptr;
  }
}

IAPResult NoSettings(std::string why) {
  return {Result::Fail(Result::Error_IAP, DetailCode::IAPNotInitialized, std::move(why))};
}

IAPResult NotOfThisStore() {
  LogError("Not Support Platform.");
  return {Result::Fail(Result::Error_IAP, DetailCode::ThisAPINotSupportOnTargetPlatform)};
}

}  // namespace

Task<IAPResult> IAP::InitializePurchase(std::optional<VyrexIAPSettings> settings) {
  if (!settings) co_return NoSettings("VyrexIAPSettings not found");
  if (settings->storeOption == StoreOption::None) co_return NoSettings("market is none");
  // Kept before the layer starts, because the layer may fetch its product list while starting, and
  // UpdateProductList reads currency and locale from here.
  Current().Settings = settings;
  std::string store = EnumName(settings->storeOption);
  // This name serves the log and the exception text only; MakeLayer picks the class.
  std::string className = "vyrex.Client.IAP.IAP" + store;
  Util::VyrexDebug("IAPClassName :: " + className);
  // The local pointer keeps the layer alive through the wait below, even if another call replaces
  // iapInstance meanwhile. For a store without a layer, the previous one is dropped as well, since
  // null is assigned before the check.
  std::shared_ptr<BaseIAP> layer = Current().iapInstance = MakeLayer(settings->storeOption);
  if (!layer) {
    LogError(EnumName(DetailCode::ThisAPINotSupportOnTargetPlatform));
    throw std::runtime_error("there is no " + className);
  }
  Util::LogKit("Core_IAPKit", {}, store);
  co_return co_await layer->InitializePurchase();
}

bool IAP::IsInitialized() {
  // A layer that does not override IsIAPInitialized counts as initialized as soon as it is made,
  // even while its InitializePurchase is still running.
  return Current().iapInstance && Current().iapInstance->IsIAPInitialized();
}

Task<IAPResult> IAP::BuyProductID(std::string productID, std::string guid) {
  // The cast gives null both without a layer and for one that does not sell through the device's
  // store. As a shared pointer it also holds the layer until the purchase is over.
  auto store = std::dynamic_pointer_cast<IIAP>(Current().iapInstance);
  if (!store) co_return NotOfThisStore();
  if (!Vyrex::Instance().IsLoggedIn())
    co_return IAPResult{
        Result::Fail(Result::Error_PlayFab, DetailCode::LoginBeforeCallThisFunction)};
  co_return co_await store->BuyProductID(std::move(productID), std::move(guid));
}

Task<IAPResult> IAP::OpenWebShop(std::string productID, int productPrice,
                                 WebViewSettings settings) {
  auto shop = std::dynamic_pointer_cast<IAPWebExtensions>(Current().iapInstance);
  // The two overloads divide the web layers between them: VanTry is opened by the one without a
  // product, the others by this one.
  if (!shop || GetMarketStore() == StoreOption::VanTry) co_return NotOfThisStore();
  Log::SendVyrexLog("vyrex_buy", "open",
                    Json::Object({{"store", EnumName(GetMarketStore())},
                                  {"productID", productID},
                                  {"ProductPrice", productPrice}}));
  co_return co_await shop->BuyProductID(std::move(productID), productPrice, settings);
}

Task<IAPResult> IAP::OpenWebShop(WebViewSettings settings) {
  auto shop = std::dynamic_pointer_cast<IAPWebExtensions>(Current().iapInstance);
  if (!shop || GetMarketStore() != StoreOption::VanTry) co_return NotOfThisStore();
  Log::SendVyrexLog("vyrex_buy", "open", Json::Object({{"store", EnumName(GetMarketStore())}}));
  // This overload has neither product nor price, so constants fill the parameters that the shared
  // interface asks for.
  co_return co_await shop->BuyProductID("a", 0, settings);
}

std::vector<StoreProduct> IAP::GetStoreItemData() {
  // True only if there is a layer, so iapInstance can be dereferenced here.
  if (IsInitialized()) return Current().iapInstance->GetStoreItemData();
  Util::VyrexWarning("Call Initialize First");
  return {};
}

std::string IAP::GetReceiptData(const platform::StoreItem& product) {
  // Null without a layer or for one that is no ILudraIAP; both give an empty receipt.
  auto* store = dynamic_cast<ILudraIAP*>(Current().iapInstance.get());
  return store ? store->GetReceiptData(product) : std::string();
}

const platform::StoreItem* IAP::GetProductInfoFromLudraIAP(std::string_view productID) {
  if (auto* store = dynamic_cast<ILudraIAP*>(Current().iapInstance.get()))
    return store->GetProductInfoFromLudraIAP(productID);
  // Prices may be requested before a store is chosen; that is not an error.
  if (Current().iapInstance) LogError("Not Support Platform.");
  return nullptr;
}

StoreOption IAP::GetMarketStore() {
  return Current().Settings ? Current().Settings->storeOption : StoreOption::None;
}
std::string IAP::GetCurrencyCode() {
  return Current().Settings ? Current().Settings->GetCurrencyCode() : std::string();
}
std::string IAP::GetCountryCode() {
  return Current().Settings ? Current().Settings->GetCountryCode() : std::string();
}
std::string IAP::GetLocaleCode() {
  // Checked first because the language is read straight from Settings below, while GetCountryCode
  // makes its own check.
  if (!Current().Settings) return {};
  return Locale::ConvertLocaleCode(Current().Settings->GetLanguageCode(), GetCountryCode());
}

}  // namespace vyrex
