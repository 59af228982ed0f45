#pragma once
// Amounts and lists as texts.

#include "engine/text/format.h"

namespace client::zq {

enum class CountryType { KOREA, AMERICA, GERMAN, JAPAN, FRANCE };
ENUM_NAMES(CountryType, KOREA, AMERICA, GERMAN, JAPAN, FRANCE)

// The name of the country's culture, such as "en-US"; none for a value that is no country.
std::optional<std::string_view> GetStringValue(CountryType country);
// "1,234", or "$1,234.40" with the symbol and the point.
std::string GetCurrencyFormat(double money, CountryType country, bool useSymbol, bool usePoint);
// Whole amounts, which a double would round.
std::string GetCurrencyFormat(int64_t money, CountryType country, bool useSymbol, bool usePoint);

namespace ArrayExtensions {

template <std::ranges::range List>
std::string ToString(const List& values, std::string_view token) {
  std::string text;
  for (std::string_view before; const auto& value : values) {
    text.append(before).append(ToText(value, {}, InvariantCulture()));
    before = token;
  }
  return text;
}

// The first token stands between values, the second between rows.
template <std::ranges::range Rows>
std::string ToString(const Rows& rows, std::string_view tokenFirst, std::string_view tokenSecond) {
  std::string text;
  for (std::string_view before; const auto& row : rows) {
    text.append(before).append(ToString(row, tokenFirst));
    before = tokenSecond;
  }
  return text;
}

}  // namespace ArrayExtensions

// "title :  (1) (2)"
template <std::ranges::range List>
std::string ShowArray(std::string_view title, const List& values) {
  std::string text = std::string(title) + " : ";
  for (const auto& value : values) text += Format(" ({0})", value);
  return text;
}

}  // namespace client::zq
