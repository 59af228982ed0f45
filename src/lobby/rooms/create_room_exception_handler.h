#pragma once

namespace client {

// A failure that a create-room popup found, or the code of one.
struct CreateRoomException : std::runtime_error {
  const int ErrorCode = 0;
  const std::string ErrorMsg;
  explicit CreateRoomException(int errorCode);
  explicit CreateRoomException(std::string message);
};

namespace CreateRoomExceptionHandler {

// Runs a request for a room; its failure becomes a popup.
Routine TryCatchCreateRoomException(Routine task);
void OnCreateRoomException(int errorCode);
// A toast. While one is on screen, the next is dropped.
void OnCreateRoomAlramException(std::string message);

}  // namespace CreateRoomExceptionHandler
}  // namespace client
