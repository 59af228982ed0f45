#pragma once
#include "engine/core/wait.h"
#include "features/security/over_money_data.h"

namespace Kavrin::Lobby {
enum class ITEM_SUB_CATEGORY : int32_t;
}

namespace client {

// Each ends when its popup has closed.
class Popup_OverMoney {
 public:
  static Routine OpenAsync(Kavrin::Lobby::ITEM_SUB_CATEGORY type, OverMoneyPopupData data);
};
class Popup_OverMoneyReward {
 public:
  static Routine OpenAsync();
};

}  // namespace client
