#pragma once

namespace client {

class LobbyNetworkHandler {
 public:
  // Tells the server that the player leaves the game for a while, or is back.
  static void Request_UserSleepMode(bool isSleep);
};

}  // namespace client
