#pragma once
#include <cstdint>

namespace slots {

// The product, where a factor comes from an answer. One that is too large to be added up over a
// board counts as 0 and logs a warning. The bound on each extra can't see to that: it has to let
// amounts of coins pass, and doesn't know which extras are multipliers.
int64_t SafeProduct(int64_t amount, int64_t multiplier);
// The same for a product that was worked out in floating point; its fraction is cut off.
int64_t SafeAmount(double product);

}  // namespace slots
