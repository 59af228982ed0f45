/*
 * Compares the day's loss with a threshold, in 128 bits against overflow.
 */
#include "protocol/loss_limit.h"

namespace client {

bool HasReachedLossWarning(int64_t balanceOfDay, int64_t warningLoss) {
  return __int128{balanceOfDay} + warningLoss <= 0;
}

}  // namespace client
