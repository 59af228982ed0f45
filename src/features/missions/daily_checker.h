#pragma once
#include "engine/core/component.h"

namespace client {

// Notices the change of the day. Not built yet.
class DailyChecker : public Component {
  COMPONENT(DailyChecker, Component)
};

}  // namespace client
