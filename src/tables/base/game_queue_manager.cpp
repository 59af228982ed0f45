/*
 * Searches the held messages from the front; removal takes the first match only and ignores a
 * message not queued.
 */
#include "tables/base/game_queue_manager.h"

namespace client {

FIELDS(GameQueueManager)

void GameQueueManager::Remove(const Msg<IRuxMsg>& message) {
  if (auto found = std::ranges::find(_queue, message); found != _queue.end()) _queue.erase(found);
}

bool GameQueueManager::Contains(const Msg<IRuxMsg>& message) const {
  return std::ranges::find(_queue, message) != _queue.end();
}

}  // namespace client
