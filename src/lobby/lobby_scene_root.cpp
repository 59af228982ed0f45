#include "lobby/lobby_scene_root.h"

namespace client {

FIELDS(LobbySceneRoot)

// Not built yet: so far it only lets the player in.
Routine LobbySceneRoot::SetUp() {
  co_await Base::SetUp();
  Ready();
}

}  // namespace client
