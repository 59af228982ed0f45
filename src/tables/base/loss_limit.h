#pragma once

namespace client {

// Whether a player's seat carries the loss-limit mark: the loss of the day has reached the amount
// to warn at.
inline bool HasReachedLossWarning(int64_t balanceOfDay, int64_t warningLoss) {
  return __int128{balanceOfDay} + warningLoss <= 0;
}

}  // namespace client
