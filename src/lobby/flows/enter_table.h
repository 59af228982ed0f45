#pragma once
// How the lobby's screens ask for a seat or a room.
//
//   auto request = CardRequest(GAME_CODE_HOLDEM, channel, roomType, requestType);
//   request.rid = room;
//   WithinLossLimit(request, [=] { EnterTable(request); });
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/popups/loading.h"
#include "lobby/flows/lobby_exception_handler.h"
#include "lobby/flows/lobby_tasks.h"
#include "lobby/rooms/create_room_exception_handler.h"
#include "protocol/Kavrin/Lobby/Lobby_CasinoQuickStart_Req.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"

namespace client {

// The busy indicator. Its blocker is clear, but keeps all touches from the screen.
inline void ShowBusy() { Managers::Indicator().ShowLoading(true, false, false, true); }

inline Kavrin::Lobby::Lobby_QuickStart_Req CardRequest(int gameCode, int channelCode,
                                                       Kavrin::GAMEROOM_TYPE roomType,
                                                       Kavrin::ROOM_REQUEST_TYPE type) {
  Kavrin::Lobby::Lobby_QuickStart_Req request;
  request.gameCode = gameCode;
  request.channelNo = channelCode;
  request.roomType = roomType;
  request.requestType = type;
  return request;
}
// Only Baccarat has a mode.
inline Kavrin::Lobby::Lobby_CasinoQuickStart_Req CasinoRequest(int gameCode, int channelCode,
                                                               Kavrin::ROOM_REQUEST_TYPE type,
                                                               int baccaratClassicMode = 0) {
  Kavrin::Lobby::Lobby_CasinoQuickStart_Req request;
  request.gameCode = gameCode;
  request.channelNo = channelCode;
  request.requestType = type;
  request.baccaratClassicMode = baccaratClassicMode;
  return request;
}
// For a seat at any table that suits the player's chips.
Kavrin::Lobby::Lobby_CasinoQuickStart_Req CasinoQuickStart(
    int gameCode, int64_t chips = MyInfo::Instance().Coin());

// In what follows, Request is one of these two.

// Enters, unless the player has reached a loss limit. If he is only near it he is warned, and
// enters if he plays on.
template <class Request>
void WithinLossLimit(const Request& request, std::function<void()> enter) {
  int roomType = 0;
  if constexpr (requires { request.roomType; }) roomType = static_cast<int>(request.roomType);
  if (!MyInfo::Instance().ActivateLossLimitMoneyPopup(request.gameCode, request.channelNo, roomType,
                                                      enter))
    enter();
}

template <class Request>
Routine EnterGame(const Request& request) {
  return LobbyTasks::EnterGame(request.gameCode, std::make_shared<Request>(request));
}
// The same in the background. Failures become popups.
template <class Request>
void EnterTable(const Request& request) {
  ShowBusy();
  Forget(LobbyExceptionHandler::TryCatchEnterGameRoomException(EnterGame(request)));
}
inline void EnterCasinoTable(int gameCode, int channelCode, int64_t rid,
                             Kavrin::ROOM_REQUEST_TYPE type, int baccaratClassicMode = 0) {
  auto request = CasinoRequest(gameCode, channelCode, type, baccaratClassicMode);
  request.rid = rid;
  EnterTable(request);
}
template <class Request>
void CreateRoom(const Request& request) {
  ShowBusy();
  Forget(CreateRoomExceptionHandler::TryCatchCreateRoomException(EnterGame(request)));
}

}  // namespace client
