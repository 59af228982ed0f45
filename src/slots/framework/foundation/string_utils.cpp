/*
 * Turns amounts into the short texts a slot machine shows, and fills the numbered keys of
 * messages. ToKMB chooses between a full number with commas and a K, M, B or T form; Decimals cuts
 * the digits behind the point from the same digit string, so no floating point is involved. The
 * commas come from one fixed English culture, the only thing kept between calls.
 */
#include "slots/framework/foundation/string_utils.h"

#include "engine/text/format.h"
#include "engine/text/text.h"

namespace slots {

namespace {

constexpr int kLastUnit = 3;

// The point and the digits after the first `kept`, up to the option's length. They are cut, not
// rounded.
std::string Decimals(std::string_view digits, int kept, const KMBOption& option) {
  int wanted = option.minLength - kept;
  if (wanted < 1) return {};
  std::string decimals(digits.substr(static_cast<size_t>(kept), static_cast<size_t>(wanted)));
  // When all are zeros, find_last_not_of gives npos, npos + 1 wraps to 0 and nothing is left, so
  // the point goes too.
  if (option.ignorZeroDecimalPoint) decimals.resize(decimals.find_last_not_of('0') + 1);
  return decimals.empty() ? decimals : "." + decimals;
}

}  // namespace

int MathUtils::DigitCount(int64_t n) { return static_cast<int>(std::to_string(n).size()); }

int64_t MathUtils::Ceiling(int64_t value, int until) {
  // 128 bits, because the step can be 10^19 and rounding INT64_MAX up goes beyond int64_t; such a
  // result is cut to INT64_MAX. Division goes toward zero, so a negative value is already rounded
  // up.
  __int128 step = 1;
  for (int k = DigitCount(value) - std::max(until, 0); k > 0; --k) step *= 10;
  __int128 rounded = (value / step + (value % step > 0 ? 1 : 0)) * step;
  return static_cast<int64_t>(std::min<__int128>(rounded, INT64_MAX));
}

const Culture& StringUtils::English() {
  static const Culture* found = Culture::Find("en-US");
  return *found;
}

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
    // 5 with minLength 3 becomes "5.00"; a comma in the text counts toward the length.
    int missing = option.minLength - static_cast<int>(text.size());
    if (missing > 0 && !option.ignoreDecimalPointUnderKilos && !option.ignorZeroDecimalPoint)
      text += "." + std::string(static_cast<size_t>(missing), '0');
    return text;
  }

  // 1234567 has 7 digits: with a starting point of 0 and minLength 3 the unit is 1 and the text
  // "1.23M"; a starting point of 2 gives unit 0 and "1,234K".
  int unit = option.forceKMBUnitIndex.value_or((count - startingPoint - 4) / 3);
  unit = std::min(unit, kLastUnit);
  int missing = 4 + 3 * unit - count;  // digits to a whole one of the unit
  std::string text;
  // Only a forced unit can be too large for the number. One digit is kept then: 1234 in M is
  // "0.001M".
  if (missing > 0) {
    text = "0." + std::string(static_cast<size_t>(missing - 1), '0') + digits[0];
  } else {
    int kept = 1 - missing;
    int64_t whole = value;
    for (int i = 0; i <= unit; ++i) whole /= 1000;
    text = ToComma(whole) + Decimals(digits, kept, option);
  }
  if (option.space) text += ' ';
  return text.append(KMB_UNIT[unit]);
}

void StringUtils::SetForceUnitKMB(KMBOption& option, int64_t winCoins, int kmbMaxLength,
                                  int forceUnitIndex) {
  int length = winCoins < 1 ? 1 : MathUtils::DigitCount(winCoins);
  // A shorter number leaves the option as it was. A negative index becomes K, not "none".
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

std::string StringUtils::ReplaceKeys(std::string_view format,
                                     const std::vector<std::string>& values) {
  constexpr size_t formatKeyCount = 10;
  std::string result(format);
  // Each pass also searches the values put in before, so a "{1}" inside the first value is
  // replaced by the second.
  for (size_t key = 0; key < std::min(values.size(), formatKeyCount); ++key)
    result = text::Replace(result, "{" + std::to_string(key) + "}", values[key]);
  if (values.size() > formatKeyCount)
    LogError("준비된 포맷 키가 부족합니다. formatKeyCount 사이즈를 늘려주세요.");
  return result;
}

StringMaker::StringInfo& StringMaker::StringInfo::Append(std::string_view value) {
  for (size_t i = 0; i < value.size(); ++i) {
    char c = value[i];
    // The end is tested before the next character is read, and ++i skips the second brace of a
    // pair.
    if ((c == '{' || c == '}') && (++i == value.size() || value[i] != c))
      throw std::invalid_argument("a single brace in the text");
    text_ += c;
  }
  return *this;
}

}  // namespace slots
