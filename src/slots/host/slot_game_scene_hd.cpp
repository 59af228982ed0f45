#include "slots/host/slot_game_scene_hd.h"

namespace client {

FIELDS(SlotGameScene_HD)

}  // namespace client
