#pragma once
#include "engine/component.h"

namespace client {

// Checks maintenance, the version of the application and the notification permission at the start.
// Not built yet.
class MaintenanceManager : public Component {
  COMPONENT(MaintenanceManager, Component)
};

}  // namespace client
