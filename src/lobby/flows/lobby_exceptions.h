#pragma once
// How the lobby's flows end when the server refuses a move. Making one reports it as telemetry.

#include "app/base/held.h"

namespace Kavrin::Lobby {
struct Login_Ans;
}

namespace client {

class LobbyCanceledException : public std::runtime_error {
 public:
  const int ErrorCode;

 protected:
  LobbyCanceledException(std::string name, int errorCode);
};

struct LobbyEnterMainLobbyCanceledException : LobbyCanceledException {
  explicit LobbyEnterMainLobbyCanceledException(int errorCode);
};
struct LobbyEnterGameChannelCanceledException : LobbyCanceledException {
  explicit LobbyEnterGameChannelCanceledException(int errorCode);
};
struct LobbyLeaveGameChannelCanceledException : LobbyCanceledException {
  explicit LobbyLeaveGameChannelCanceledException(int errorCode);
};
struct LobbyEnterGameRoomCanceledException : LobbyCanceledException {
  const int GameCode = 0;
  const int ChannelCode = 0;
  const int RoomType = 0;  // GAMEROOM_TYPE
  const int RoomPass = 0;
  explicit LobbyEnterGameRoomCanceledException(int errorCode);
  LobbyEnterGameRoomCanceledException(int gameCode, int errorCode, int channelNo, int roomType,
                                      int roomPass);
};
// The login was refused.
struct LobbyServerException : LobbyCanceledException {
  const Held<Kavrin::Lobby::Login_Ans> Result;
  explicit LobbyServerException(Held<Kavrin::Lobby::Login_Ans> result);
};
// A quick link leads to a target that does not exist.
struct QuickMenuCanceledException : std::runtime_error {
  const int GameCode;
  const int ErrorCode;
  QuickMenuCanceledException(int gameCode, int errorCode);
};

}  // namespace client
