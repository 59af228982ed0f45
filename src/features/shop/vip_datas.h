#pragma once
#include "engine/component.h"

namespace client {

// The player's VIP state. Not built yet.
class VIPDatas : public Component {
  COMPONENT(VIPDatas, Component)
};

}  // namespace client
