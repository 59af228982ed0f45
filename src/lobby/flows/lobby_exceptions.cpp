/*
 * Builds the exceptions that carry a refusal from a lobby flow to its handler. The constructors
 * compose the text, keep the codes as constants and send the telemetry, so making an object
 * reports it even if it is not thrown. Types derived from LobbyCanceledException report through
 * its constructor, while QuickMenuCanceledException stands apart and sends its own.
 */
#include "lobby/flows/lobby_exceptions.h"

#include "app/screen.h"
#include "protocol/Kavrin/Lobby/Login_Ans.h"

namespace client {

LobbyCanceledException::LobbyCanceledException(std::string name, int errorCode)
    : runtime_error(name + " : " + std::to_string(errorCode)), ErrorCode(errorCode) {
  // Copying an exception doesn't run this constructor, so catching or storing one by value sends
  // no second report.
  DebugLog::SendApplicationInsightLog(name + " : ", std::to_string(errorCode));
}

LobbyEnterMainLobbyCanceledException::LobbyEnterMainLobbyCanceledException(int errorCode)
    : LobbyCanceledException("LobbyEnterMainLobbyCanceledException", errorCode) {}
LobbyEnterGameChannelCanceledException::LobbyEnterGameChannelCanceledException(int errorCode)
    : LobbyCanceledException("LobbyEnterGameChannelCanceledException", errorCode) {}
LobbyLeaveGameChannelCanceledException::LobbyLeaveGameChannelCanceledException(int errorCode)
    : LobbyCanceledException("LobbyLeaveGameChannelCanceledException", errorCode) {}

// For callers that know only the error. In the long form the error code comes second, after the
// game, and as all five are int the compiler won't notice a swap.
LobbyEnterGameRoomCanceledException::LobbyEnterGameRoomCanceledException(int errorCode)
    : LobbyEnterGameRoomCanceledException(0, errorCode, 0, 0, 0) {}
LobbyEnterGameRoomCanceledException::LobbyEnterGameRoomCanceledException(int gameCode,
                                                                         int errorCode,
                                                                         int channelNo,
                                                                         int roomType, int roomPass)
    : LobbyCanceledException("LobbyEnterGameRoomCanceledException", errorCode),
      GameCode(gameCode),
      ChannelCode(channelNo),
      RoomType(roomType),
      RoomPass(roomPass) {}

// The base is initialized before Result, so errorCode is read before the move empties the handle.
// The result must not be null.
LobbyServerException::LobbyServerException(Held<Kavrin::Lobby::Login_Ans> result)
    : LobbyCanceledException("LobbyServerException", result->errorCode),
      Result(std::move(result)) {}

QuickMenuCanceledException::QuickMenuCanceledException(int gameCode, int errorCode)
    : runtime_error(Format("QuickMenuCanceledException : GameCode = {0}, errorCode = {1}", gameCode,
                           errorCode)),
      GameCode(gameCode),
      ErrorCode(errorCode) {
  DebugLog::SendApplicationInsightLog(
      "QuickMenuCanceledException : ",
      Format("GameCode = {0}, errorCode = {1}", gameCode, errorCode));
}

}  // namespace client
