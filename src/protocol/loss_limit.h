#pragma once

namespace Kavrin {
struct LawLimitMoneyInfo;
}

namespace client {

// Whether a player's seat carries the loss-limit mark: the loss of the day has reached the amount
// to warn at. The same at every table.
bool HasReachedLossWarning(const Kavrin::LawLimitMoneyInfo& limit);

}  // namespace client
