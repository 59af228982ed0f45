#pragma once
// The hub with all its components, for source files that reach several of them.
#include "slots/legacy/hub/bonus_controller.h"
#include "slots/legacy/hub/button_controller.h"
#include "slots/legacy/hub/controller.h"
#include "slots/legacy/hub/free_controller.h"
#include "slots/legacy/hub/game_function.h"
#include "slots/legacy/hub/logic.h"
#include "slots/legacy/hub/money.h"
#include "slots/legacy/hub/reel_event.h"
#include "slots/legacy/hub/reel_manager.h"
#include "slots/legacy/hub/sound.h"
#include "slots/legacy/hub/user_interface.h"

namespace client::legacy {

// The hub of the open machine. Throws NoneError if no machine is open.
inline SlotGameController& Hub() { return *SlotGameController::Instance(); }

}  // namespace client::legacy
