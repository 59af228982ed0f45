#pragma once

namespace client {

// Keeps the lobby's shared state between its scenes.
class LobbyManager : public Component {
  COMPONENT(LobbyManager, Component)
 public:
  bool bLoadLobby = false;  // the lobby has been loaded
};

}  // namespace client
