#include "slots/machines/common/amounts.h"

#include "engine/text/format.h"
#include "slots/framework/types.h"

namespace slots {

int64_t SafeProduct(int64_t amount, int64_t multiplier) {
  if (std::abs(static_cast<double>(amount) * static_cast<double>(multiplier)) <= 1e17)
    return amount * multiplier;
  LogWarning(Format("[SlotMachine] {0} x {1} is out of range", amount, multiplier));
  return 0;
}

}  // namespace slots
