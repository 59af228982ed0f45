#pragma once
#include "engine/core/component.h"

namespace client {

// Runs the queued steps of a card table. Not built yet.
class GameQueueManager : public Component {
  COMPONENT(GameQueueManager, Component)
};

}  // namespace client
