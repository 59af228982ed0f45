#include "lobby/scene/lobby_manager.h"

namespace client {

FIELDS(LobbyManager)

}  // namespace client
