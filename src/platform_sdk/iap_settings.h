/*
 * Holds the choice of store, language, country and currency that purchases are initialized with,
 * and gives the locale values out as names. The store is also passed on to the default log data.
 */
#pragma once
// Which store sells, and where.

#include "platform_sdk/core/log_data.h"
#include "platform_sdk/currency_codes.h"
#include "platform_sdk/language_codes.h"

namespace vyrex {

enum class StoreOption : int {
  GooglePlayStore,
  AppleInAppStore,
  OneStore,
  Xsolla,
  // The value 4 is left out, and the stores after this one count on from 5, so MicrosoftStore is
  // 9. The ad token request sends these numbers, so the order must not change.
  VanTry = 5,
  PCOrbit,
  VPLWeb,
  OneStoreSDK,
  MicrosoftStore,
  None = 100
};
ENUM_NAMES(StoreOption, GooglePlayStore, AppleInAppStore, OneStore, Xsolla, VanTry, PCOrbit, VPLWeb,
           OneStoreSDK, MicrosoftStore, None)

struct VyrexIAPSettings {
  StoreOption storeOption = StoreOption::None;
  LanguageCode languageCode = LanguageCode::ko;
  CountryCode countryCode = CountryCode::KR;
  CurrencyCode currencyCode = CurrencyCode::KRW;

  // Log records name it from then on.
  void SetMarketStore(StoreOption store) {
    // Assigning storeOption directly would leave the log data with the earlier store.
    storeOption = store;
    VyrexDefaultLogData::Current().SetPaymentPlatform(store);
  }
  void SetStoreLocale(LanguageCode language, CountryCode country, CurrencyCode currency) {
    languageCode = language;
    countryCode = country;
    currencyCode = currency;
  }
  StoreOption GetMarketStore() const { return storeOption; }
  std::string GetLanguageCode() const { return EnumName(languageCode); }
  std::string GetCountryCode() const { return EnumName(countryCode); }
  std::string GetCurrencyCode() const { return EnumName(currencyCode); }
};

}  // namespace vyrex
