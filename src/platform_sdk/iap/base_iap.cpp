/*
 * Fetches a store's product list from the payment service and turns it into the StoreItemData
 * entries that the layers and their callers read. UpdateProductList sends the request, with title,
 * currency and locale in the address and the player's authorization in the header. ReadProductList
 * then sorts the answer into an error, an unreadable text or products.
 */
#include "platform_sdk/iap/base_iap.h"

#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"

namespace vyrex {

FIELDS(KobAlProduct, productId, name, description, price, imageUrl)
FIELDS(KobAlRestData, orderId, timeStamp, productId, amount, currency, price)

std::string PaymentUrl(const std::string& path) {
  return VyrexURLS::Current().GatrenURL + "/kobal/" + path;
}

Task<IAPResult> BaseIAP::InitializePurchase() {
  co_return IAPResult{Result::Success(Result::Error_IAP, "Success Initialize Purchase")};
}

Task<IAPResult> BaseIAP::UpdateProductList() {
  // The base class gives an empty name, so a layer that does not override GetStorePlatformName has
  // no list to fetch and ends here.
  if (GetStorePlatformName().empty())
    co_return IAPResult{
        Result::Fail(Result::Error_IAP, DetailCode::ThisAPINotSupportOnTargetPlatform)};
  // Cleared before the request, so after a failed update the list is empty and not the old one.
  StoreItemData.clear();
  std::string text = co_await VyrexHttp::MakeApiCallForText(
      {.url = PaymentUrl(GetStorePlatformName() + "/" + Util::TitleId() + "/products?currency=" +
                         IAP::GetCurrencyCode() + "&locale=" + IAP::GetLocaleCode()),
       .headers = {Vyrex::Instance().UserInfo->Authorization()}});
  co_return IAPResult{ReadProductList(text)};
}

Result BaseIAP::ReadProductList(const std::string& text) {
  // Text that is no JSON becomes an empty value, which has neither member and so ends as
  // ParsingError below.
  Json answer = Json::TryParse(text).value_or(Json());
  if (answer.Has("error")) {
    Util::VyrexDebug(answer["error"].Text());
    return Util::ReadError(answer, Result::Error_IAP);
  }
  if (!answer.Has("products"))
    return Result::Fail(Result::Error_IAP, DetailCode::ParsingError,
                        "Web server received an invalid response");
  try {
    // The whole array is converted before the first entry is added, so one malformed product means
    // that none is listed.
    for (KobAlProduct& product : ReadRecord<std::vector<KobAlProduct>>(answer["products"]))
      StoreItemData.push_back({.Store = GetStorePlatformName(),
                               .ItemID = std::move(product.productId),
                               .Despcription = std::move(product.description),
                               .PurchasePrice = product.price,
                               .ImageURL = std::move(product.imageUrl)});
  } catch (const JsonError& error) {
    return Result::Fail(Result::Error_IAP, DetailCode::ParsingError, error.what());
  }
  return Result::Success(Result::Error_IAP);
}

}  // namespace vyrex
