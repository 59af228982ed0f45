#pragma once
// Which store sells, and where.
#include <string>

#include "platform_sdk/language_codes.h"
#include "platform_sdk/log_data.h"

namespace vyrex {

enum class StoreOption : int {
  GooglePlayStore,
  AppleInAppStore,
  OneStore,
  Xsolla,
  VanTry = 5,
  PCOrbit,
  VPLWeb,
  OneStoreSDK,
  MicrosoftStore,
  None = 100
};
ENUM_NAMES(StoreOption, GooglePlayStore, AppleInAppStore, OneStore, Xsolla, VanTry, PCOrbit, VPLWeb,
           OneStoreSDK, MicrosoftStore, None)

enum class CurrencyCode : int { KRW = 410, USD = 840 };  // by their ISO 4217 numbers
ENUM_NAMES(CurrencyCode, KRW, USD)

struct VyrexIAPSettings {
  StoreOption storeOption = StoreOption::None;
  LanguageCode languageCode = LanguageCode::ko;
  CountryCode countryCode = CountryCode::KR;
  CurrencyCode currencyCode = CurrencyCode::KRW;

  // Log records name it from then on.
  void SetMarketStore(StoreOption store) {
    storeOption = store;
    VyrexDefaultLogData::Current().SetPaymentPlatform(store);
  }
};

}  // namespace vyrex
