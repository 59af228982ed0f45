#pragma once
#include "engine/component.h"

namespace client {

// Downloads and opens the bundles of the slot machines. Not built yet.
class SlotBundleManager : public Component {
  COMPONENT(SlotBundleManager, Component)
};

}  // namespace client
