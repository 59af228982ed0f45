#include "tables/base/game_room_info.h"

namespace client {

FIELDS(GameRoomInfo)

}  // namespace client
