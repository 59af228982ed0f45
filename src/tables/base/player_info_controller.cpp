/*
 * Sets up the seat component with an empty list of fields.
 */
#include "tables/base/player_info_controller.h"

namespace client {

FIELDS(PlayerInfoController)

}  // namespace client
