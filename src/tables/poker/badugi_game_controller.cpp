#include "tables/poker/badugi_game_controller.h"

namespace client {

FIELDS(BadugiGameController)

}  // namespace client
