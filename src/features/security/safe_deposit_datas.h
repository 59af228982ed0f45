#pragma once
#include "engine/core/component.h"

namespace client {

// Balances and limits of the safe deposit. Not built yet.
class SafeDepositDatas : public Component {
  COMPONENT(SafeDepositDatas, Component)
};

}  // namespace client
