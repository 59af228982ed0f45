#pragma once

namespace client {

class LobbyNetworkHandler {
 public:
  static void Request_UserSleepMode(bool isSleep);
};

}  // namespace client
