#pragma once

namespace slots {

// Whether the amount is small enough to be added up over a board; logs a warning if it isn't.
bool CheckAmount(double amount);

// The product, where a factor comes from an answer; 0 if it fails CheckAmount. The bound on each
// extra can't see to that: it has to let amounts of coins pass, and doesn't know which extras are
// multipliers.
int64_t SafeProduct(int64_t amount, int64_t multiplier);
// The same for a product that was worked out in floating point; its fraction is cut off.
int64_t SafeAmount(double product);

}  // namespace slots
