#pragma once
#include "engine/component.h"

namespace client {

// Keeps the lobby's shared state between its scenes. Not built yet.
class LobbyManager : public Component {
  COMPONENT(LobbyManager, Component)
};

}  // namespace client
