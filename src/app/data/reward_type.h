#pragma once
#include "protocol/Kavrin/REWARDTYPE.h"

namespace client::InventoryHelper {

// Whether the reward is a currency, and not an item.
constexpr bool IsCurrencyRewardType(Kavrin::REWARDTYPE type) {
  using enum Kavrin::REWARDTYPE;
  return type == REWARDTYPE_MONEY || type == REWARDTYPE_COIN || type == REWARDTYPE_CRYSTAL ||
         type == REWARDTYPE_CRYSTAL_PURCHASE;
}

}  // namespace client::InventoryHelper
