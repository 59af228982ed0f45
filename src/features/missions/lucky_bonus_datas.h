#pragma once
#include "engine/component.h"

namespace client {

// The lucky bonuses and their times. Not built yet.
class LuckyBonusDatas : public Component {
  COMPONENT(LuckyBonusDatas, Component)
};

}  // namespace client
