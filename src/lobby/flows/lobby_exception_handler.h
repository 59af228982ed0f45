#pragma once
// What the player sees of a lobby flow that fails. The caller of a flow wraps it:
//
//   Forget(LobbyExceptionHandler::TryCatchEnterGameRoomException(
//       LobbyTasks::EnterGame(gameCode, request)));
//
// Each wrapper handles the failures of its kind of move, including a time-out, and then ends
// normally. All other errors are passed on to the caller.

namespace client {

struct LobbyEnterGameChannelCanceledException;
struct LobbyEnterGameRoomCanceledException;
struct LobbyEnterMainLobbyCanceledException;
struct LobbyLeaveGameChannelCanceledException;
struct QuickMenuCanceledException;

namespace LobbyExceptionHandler {

Routine TryCatchEnterLobbyException(Routine flow);
Routine TryCatchEnterMainLobbyException(Routine flow);
Routine TryCatchEnterGameChannelLobbyException(Routine flow);
Routine TryCatchLeaveGameLobbyException(Routine flow);
Routine TryCatchEnterGameRoomException(Routine flow);
Routine TryCatchEnterFriendGameRoomException(Routine flow);

void OnLobbyEnterMainLobbyCanceledException(const LobbyEnterMainLobbyCanceledException& e);
void OnLobbyEnterGameChannelCanceledException(const LobbyEnterGameChannelCanceledException& e);
void OnLobbyLeaveGameChannelCanceledException(const LobbyLeaveGameChannelCanceledException& e);
void OnLobbyEnterGameRoomCanceledException(const LobbyEnterGameRoomCanceledException& e);
void OnLobbyEnterGameChannelTimeoutException(const TimeoutError& e);
void OnQuickMenuCanceledException(const QuickMenuCanceledException& e);

}  // namespace LobbyExceptionHandler
}  // namespace client
