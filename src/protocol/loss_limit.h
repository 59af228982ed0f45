#pragma once

namespace client {

// Whether a player's seat carries the loss-limit mark: the loss of the day has reached the amount
// to warn at. The same at every table.
bool HasReachedLossWarning(int64_t balanceOfDay, int64_t warningLoss);

}  // namespace client
