#include "lobby/lobby_manager.h"

namespace client {

FIELDS(LobbyManager)

}  // namespace client
