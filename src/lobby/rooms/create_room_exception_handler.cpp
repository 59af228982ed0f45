/*
 * Turns failures met while asking for a room into something on screen: an error popup for a code,
 * a toast for a text. Both hide the loading indicator first.
 */
#include "lobby/rooms/create_room_exception_handler.h"

#include "app/screen.h"
#include "lobby/flows/lobby_exception_handler.h"

namespace client {

CreateRoomException::CreateRoomException(int errorCode)
    : runtime_error("CreateRoomException : " + std::to_string(errorCode)), ErrorCode(errorCode) {}
// The base is built before ErrorMsg, so it copies the text before the move empties it.
CreateRoomException::CreateRoomException(std::string message)
    : runtime_error(message), ErrorMsg(std::move(message)) {}

namespace CreateRoomExceptionHandler {

Routine TryCatchCreateRoomException(Routine task) {
  try {
    // The inner handler sees a failure first. Exceptions of other types that it lets through go on
    // to the caller.
    co_await LobbyExceptionHandler::TryCatchEnterGameRoomException(std::move(task));
  } catch (const CreateRoomException& e) {
    OnCreateRoomException(e.ErrorCode);
  }
}

void OnCreateRoomException(int errorCode) {
  Managers::Indicator().ShowLoading(false);
  Managers::Popup().CreateErrorPopup(0, Format("OnCreateRoomException {0}", errorCode));
}

void OnCreateRoomAlramException(std::string message) {
  Managers::Indicator().ShowLoading(false);
  if (!Managers::Popup().FindPopup("Popup_Alarm_New"))
    Managers::Popup().ShowAlramPopup(std::move(message), 3);
}

}  // namespace CreateRoomExceptionHandler
}  // namespace client
