/*
 * Sends the player's sleep flag to the lobby server as one request, without looking at an answer.
 */
#include "lobby/lobby_network_handler.h"

#include "app/managers.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/Lobby/UserSleepMode_Req.h"

namespace client {

void LobbyNetworkHandler::Request_UserSleepMode(bool isSleep) {
  Kavrin::Lobby::UserSleepMode_Req request;
  request.isSleep = isSleep;
  Managers::LobbyNetwork().LobbySend(request);
}

}  // namespace client
