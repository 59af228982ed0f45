#include "protocol/loss_limit.h"

#include "protocol/Kavrin/LawLimitMoneyInfo.h"

namespace client {

bool HasReachedLossWarning(const Kavrin::LawLimitMoneyInfo& limit) {
  return __int128{limit.dailyTotalMoney} + limit.lawLimitWarning <= 0;
}

}  // namespace client
