#pragma once
#include "engine/text/format.h"
#include "slots/framework/types.h"

namespace slots {

// How a number is shortened to K, M, B or T.
struct KMBOption {
  int kiloStartingPoint = 0;  // digits more than four that are written in full
  bool space = false;
  int minLength = 1;  // digits in all
  bool ignoreDecimalPointUnderKilos = false;
  bool ignorZeroDecimalPoint = false;
  int64_t startingValue = 0;             // below it nothing is shortened
  std::optional<int> forceKMBUnitIndex;  // 0: K; below 0: none
};

struct MathUtils {
  static int DigitCount(int64_t n);  // a minus sign counts
  // Keeps `until` leading digits and rounds up: Ceiling(1234, 2) is 1300.
  static int64_t Ceiling(int64_t value, int until);
};

// Formats amounts, always with "," for thousands and "." for decimals.
struct StringUtils {
  using KMBOption = slots::KMBOption;
  static constexpr std::array<std::string_view, 4> KMB_UNIT{"K", "M", "B", "T"};

  static KMBOption DefaultKMBOption() { return {}; }
  static KMBOption GeneralKMBOption(int64_t startingValue = 0) {
    return {.minLength = 3, .ignorZeroDecimalPoint = true, .startingValue = startingValue};
  }

  template <class Number>
    requires std::is_arithmetic_v<Number>
  static std::string ToComma(Number value) {
    return ToText(value, "#,##0", English());
  }
  static std::string ToCommaWithSign(int64_t value);
  static std::string ToCurrency(float value);
  static std::string ToSingleUnit(int64_t count);  // "9+" from 10 on
  static std::string ToKMB(int64_t value, const KMBOption& option = {});
  static std::string ToKMB(int64_t value, int kiloStartingPoint, bool space, int minLength,
                           bool ignoreDecimalPointUnderKilos) {
    return ToKMB(value, {kiloStartingPoint, space, minLength, ignoreDecimalPointUnderKilos});
  }
  static std::string ToGeneralKMB(int64_t value) { return ToKMB(value, GeneralKMBOption()); }
  static void SetForceUnitKMB(KMBOption& option, int64_t winCoins, int kmbMaxLength,
                              int forceUnitIndex);
  static std::string InsertSpaceBeforeUppercase(std::string_view text);

  template <class... Texts>
  static std::string Merge(const Texts&... strings) {
    std::string merged;
    (merged.append(strings), ...);
    return merged;
  }
  // Replaces "{0}" to "{9}", one after the other. Unlike the engine's Format it has no number forms
  // and no escapes.
  template <class... Values>
  static std::string Format(std::string_view format, const Values&... values) {
    return ReplaceKeys(format, {ToText(values, {}, English())...});
  }

 private:
  static const Culture& English();
  static std::string ReplaceKeys(std::string_view format, const std::vector<std::string>& values);
};

// Builds texts of several lines, for logs:   StringMaker::New().Append("a").AppendLine().Build()
struct StringMaker {
  class StringInfo {
   public:
    // Doubled braces become single ones; a single brace throws std::invalid_argument.
    StringInfo& Append(std::string_view value);
    StringInfo& AppendLine() { return Append("\n"); }
    StringInfo& Init() { return *this = {}; }
    std::string Build() const { return text_; }

   private:
    std::string text_;
  };
  static StringInfo New() { return {}; }
};

}  // namespace slots
