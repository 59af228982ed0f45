#include "slots/framework/foundation/string_utils.h"

#include "engine/text/format.h"

namespace slots {

namespace {

constexpr std::string_view kUnits = "KMBT";
constexpr int kLastUnit = 3;

const Culture& English() {
  static const Culture* found = Culture::Find("en-US");
  return *found;
}

// Digits, in twos or threes, behind the point.
std::string Decimals(std::string_view digits, int kept, const KMBOption& option) {
  int wanted = option.minLength - kept;
  if (wanted < 1) return {};
  std::string decimals(digits.substr(static_cast<size_t>(kept), static_cast<size_t>(wanted)));
  if (option.ignorZeroDecimalPoint) decimals.resize(decimals.find_last_not_of('0') + 1);
  return decimals.empty() ? decimals : "." + decimals;
}

}  // namespace

std::string StringUtils::ToComma(int64_t value) { return ToText(value, "#,##0", English()); }
std::string StringUtils::ToComma(double value) { return ToText(value, "#,##0", English()); }
std::string StringUtils::ToCommaWithSign(int64_t value) {
  return (value < 0 ? "" : "+") + ToComma(value);
}
std::string StringUtils::ToCurrency(float value) {
  return (value < 0 ? "-$" : "$") + ToText(std::abs(value), "#,##0.00", English());
}
std::string StringUtils::ToSingleUnit(int64_t count) {
  return count < 10 ? std::to_string(count) : "9+";
}

std::string StringUtils::ToKMB(int64_t value, const KMBOption& option) {
  if (value < option.startingValue) return ToComma(value);
  std::string digits = std::to_string(value);
  int count = static_cast<int>(digits.size());
  int startingPoint = std::max(option.kiloStartingPoint, 0);

  bool shorten =
      option.forceKMBUnitIndex ? *option.forceKMBUnitIndex >= 0 : count >= startingPoint + 4;
  if (!shorten) {
    std::string text = ToComma(value);
    int missing = option.minLength - static_cast<int>(text.size());
    if (missing > 0 && !option.ignoreDecimalPointUnderKilos && !option.ignorZeroDecimalPoint)
      text += "." + std::string(static_cast<size_t>(missing), '0');
    return text;
  }

  int unit = option.forceKMBUnitIndex.value_or((count - startingPoint - 4) / 3);
  unit = std::min(unit, kLastUnit);
  int missing = 4 + 3 * unit - count;  // digits to a whole one of the unit
  std::string text;
  if (missing > 0) {
    text = "0." + std::string(static_cast<size_t>(missing - 1), '0') + digits[0];
  } else {
    int kept = 1 - missing;
    int64_t whole = value;
    for (int i = 0; i <= unit; ++i) whole /= 1000;
    text = ToComma(whole) + Decimals(digits, kept, option);
  }
  if (option.space) text += ' ';
  return text + kUnits[static_cast<size_t>(unit)];
}

void StringUtils::SetForceUnitKMB(KMBOption& option, int64_t winCoins, int kmbMaxLength,
                                  int forceUnitIndex) {
  int length = winCoins < 1 ? 1 : static_cast<int>(std::to_string(winCoins).size());
  if (length >= kmbMaxLength) option.forceKMBUnitIndex = std::max(forceUnitIndex, 0);
}

std::string StringUtils::InsertSpaceBeforeUppercase(std::string_view text) {
  std::string spaced;
  for (char c : text) {
    if (c >= 'A' && c <= 'Z' && !spaced.empty() && spaced.back() != ' ') spaced += ' ';
    spaced += c;
  }
  return spaced;
}

}  // namespace slots
