/*
 * Keeps coin arithmetic from overflowing by judging each product as a double before an integer is
 * formed; an int64_t has room for about 92 amounts at the limit of 1e17.
 */
#include "slots/machines/common/amounts.h"

#include "engine/text/format.h"
#include "slots/framework/types.h"

namespace slots {

bool CheckAmount(double amount) {
  // NaN fails this comparison too, and so is rejected.
  if (std::abs(amount) <= 1e17) return true;
  LogWarning(Format("[SlotMachine] an amount is out of range: {0}", amount));
  return false;
}

int64_t SafeProduct(int64_t amount, int64_t multiplier) {
  double product = static_cast<double>(amount) * static_cast<double>(multiplier);
  return CheckAmount(product) ? amount * multiplier : 0;
}

int64_t SafeAmount(double product) {
  return CheckAmount(product) ? static_cast<int64_t>(product) : 0;
}

}  // namespace slots
