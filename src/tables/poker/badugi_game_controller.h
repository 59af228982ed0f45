#pragma once
#include "tables/base/game_controller.h"

namespace client {

// Root of the Badugi scene. Not built yet.
class BadugiGameController : public GameController {
  COMPONENT(BadugiGameController, GameController)
};

}  // namespace client
