#pragma once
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

// Amounts in little room, always with "," for thousands and "." for decimals.
struct StringUtils {
  using KMBOption = slots::KMBOption;
  static KMBOption DefaultKMBOption() { return {}; }
  static KMBOption GeneralKMBOption(int64_t startingValue = 0) {
    return {.minLength = 3, .ignorZeroDecimalPoint = true, .startingValue = startingValue};
  }

  static std::string ToComma(int64_t value);
  static std::string ToComma(double value);
  static std::string ToCommaWithSign(int64_t value);
  static std::string ToCurrency(float value);
  static std::string ToSingleUnit(int64_t count);  // "9+" from 10 on
  static std::string ToKMB(int64_t value, const KMBOption& option = {});
  static std::string ToGeneralKMB(int64_t value) { return ToKMB(value, GeneralKMBOption()); }
  static void SetForceUnitKMB(KMBOption& option, int64_t winCoins, int kmbMaxLength,
                              int forceUnitIndex);
  static std::string InsertSpaceBeforeUppercase(std::string_view text);
};

}  // namespace slots
