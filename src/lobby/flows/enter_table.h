#pragma once
// How the lobby's screens ask for a seat or a room.
//
//   Kavrin::Lobby::Lobby_QuickStart_Req request;
//   request.gameCode = GAME_CODE_HOLDEM;
//   ...
//   if (!IsBlockedByLossLimit(request)) EnterTable(request);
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

// If so, the player has been told.
inline bool IsBlockedByLossLimit(const Kavrin::Lobby::Lobby_QuickStart_Req& request) {
  return MyInfo::Instance().ActivateLossLimitMoneyPopup(request.gameCode, request.channelNo,
                                                        static_cast<int>(request.roomType));
}

// Request: Lobby_QuickStart_Req or Lobby_CasinoQuickStart_Req. Failures become popups.
template <class Request>
void EnterTable(const Request& request) {
  ShowBusy();
  Forget(LobbyExceptionHandler::TryCatchEnterGameRoomException(
      LobbyTasks::EnterGame(request.gameCode, std::make_shared<Request>(request))));
}
// `rid` is 0 for a quick start. Only Baccarat has a mode.
inline void EnterCasinoTable(int gameCode, int channelCode, int64_t rid,
                             Kavrin::ROOM_REQUEST_TYPE type, int baccaratClassicMode = 0) {
  Kavrin::Lobby::Lobby_CasinoQuickStart_Req request;
  request.gameCode = gameCode;
  request.channelNo = channelCode;
  request.rid = rid;
  request.requestType = type;
  request.baccaratClassicMode = baccaratClassicMode;
  EnterTable(request);
}
template <class Request>
void CreateRoom(const Request& request) {
  ShowBusy();
  Forget(CreateRoomExceptionHandler::TryCatchCreateRoomException(
      LobbyTasks::EnterGame(request.gameCode, std::make_shared<Request>(request))));
}

}  // namespace client
