/*
 * Registers the seat list of the card tables' base class.
 */
#include "tables/base/game_controller.h"

namespace client {

FIELDS(GameController, PlayerObj)

}  // namespace client
