#pragma once
// Asking for the rooms of a game. The lobby server lists them only to players who are in the game's
// channels, so that asking moves the player there.

#include "net/network_helper.h"

namespace Kavrin::Baccarat {
enum class BaccaratCustomMode : int32_t;
}

namespace client {

enum class JOIN_BTN_STATE : int {
  STATE_NONE,
  STATE_CREATE,
  STATE_JOIN,
  STATE_OBSERVE,
  STATE_DISABLE,
  STATE_OBSERVE_PURE
};

class GameRoomListErrorException : public std::runtime_error {
 public:
  const int ErrorCode;
  explicit GameRoomListErrorException(int errorCode);
};

namespace GameRoomListTasks {

using CustomMode = Kavrin::Baccarat::BaccaratCustomMode;
// The names of the zones that have rooms. A notice with the rooms of each follows.
using Zones = std::vector<std::string>;

// Empty also for a game without a room list.
Task<Zones> GameRoomListTask(std::string pid, int gameCode, CustomMode customMode);
// Ends when no such move between channels is under way. A move always runs to its end, even if its
// caller is stopped, and the next one waits for it.
Routine WaitForMoves();

// Throws GameRoomListErrorException for a refusal.
template <class Request>
Task<Msg<typename Request::Answer>> GameRoomList(Request request) {
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  if (answer->errorCode != 0) throw GameRoomListErrorException(answer->errorCode);
  co_return answer;
}

}  // namespace GameRoomListTasks

namespace GameRoomListExceptionHandler {

// Refusals of the server become a popup, and no zones.
Task<GameRoomListTasks::Zones> TryCatchOnGameRoomListException(Task<GameRoomListTasks::Zones> task);
void OnGameRoomListAnsErrorException(int errcode);  // its OK closes the room-list popup

}  // namespace GameRoomListExceptionHandler

inline namespace GameRoomListEnum {
enum class TabGameIndex : int {
  None = -1,
  Baccarat,
  Blackjack,
  Taisai,
  Baduki,
  Poker,
  Holdem,
  Max
};
}  // namespace GameRoomListEnum

namespace GameRoomListHelper {

int GameCodeToTabIndex(int gameCode);  // -1: none
int TabIndexToGameCode(int tabIndex);  // GAME_CODE_NULL: none
// The label and the colours of a row's join button.
void SetButtonText(Ref<SceneObject> button, JOIN_BTN_STATE state, std::string caption);

}  // namespace GameRoomListHelper
}  // namespace client
