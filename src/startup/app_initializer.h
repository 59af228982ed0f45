#pragma once
#include "engine/component.h"

namespace client {

// Applies the client configuration at the start: the log and its viewer, crash reports, seasons.
// Not built yet.
class AppInitializer : public Component {
  COMPONENT(AppInitializer, Component)
};

}  // namespace client
