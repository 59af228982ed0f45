#pragma once
#include "engine/task.h"
#include "protocol/irux_msg.h"

namespace client::LobbyTasks {

// Asks the lobby server for a table and goes there. Throws LobbyEnterGameRoomCanceledException.
Routine EnterGame(int gameCode, Msg<IRuxMsg> request);

}  // namespace client::LobbyTasks
