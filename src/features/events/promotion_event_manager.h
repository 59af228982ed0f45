#pragma once
#include "engine/core/component.h"

namespace client {

// Runs the promotions of the season. Not built yet.
class PromotionEventManager : public Component {
  COMPONENT(PromotionEventManager, Component)
 public:
  void Init();  // once the bundles are there
};

}  // namespace client
