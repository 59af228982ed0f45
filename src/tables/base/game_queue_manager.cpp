#include "tables/base/game_queue_manager.h"

namespace client {

FIELDS(GameQueueManager)

}  // namespace client
