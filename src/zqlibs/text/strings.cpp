/*
 * Writes amounts in the number style of a country. Both overloads meet in FormatMoney through
 * FormatArgument, so a whole amount need not pass through a double.
 */
#include "zqlibs/text/strings.h"

namespace client::zq {

namespace {

std::string FormatMoney(const FormatArgument& money, CountryType country, bool useSymbol,
                        bool usePoint) {
  const Culture* culture = Culture::Find(GetStringValue(country).value_or(""));
  // C is the currency form and N the grouped number; a 0 behind either drops the decimals, so
  // 1234.4 as N0 is "1,234".
  std::string form = std::string(useSymbol ? "C" : "N") + (usePoint ? "" : "0");
  // A country without a known culture falls back to the invariant one.
  return ToText(money, form, culture ? *culture : InvariantCulture());
}

}  // namespace

std::optional<std::string_view> GetStringValue(CountryType country) {
  switch (country) {
    case CountryType::KOREA: return "ko-KR";
    case CountryType::AMERICA: return "en-US";
    case CountryType::GERMAN: return "de-DE";
    case CountryType::JAPAN: return "ja-JP";
    case CountryType::FRANCE: return "fr-FR";
  }
  return std::nullopt;
}

std::string GetCurrencyFormat(double money, CountryType country, bool useSymbol, bool usePoint) {
  return FormatMoney(money, country, useSymbol, usePoint);
}

std::string GetCurrencyFormat(int64_t money, CountryType country, bool useSymbol, bool usePoint) {
  return FormatMoney(money, country, useSymbol, usePoint);
}

}  // namespace client::zq
