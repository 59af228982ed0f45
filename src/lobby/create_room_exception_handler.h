#pragma once
#include "engine/task.h"

namespace client::CreateRoomExceptionHandler {

// Runs the task; its exceptions become popups.
Routine TryCatchCreateRoomException(Routine task);

}  // namespace client::CreateRoomExceptionHandler
