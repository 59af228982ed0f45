#pragma once
#include <cstdint>

namespace client {

class GameNetworkHandler {
 public:
  // Asks the server of a card table to let the player go.
  static void Request_CardGameOutRoom(int gameCode, int64_t roomNum);
};

}  // namespace client
