#include "tables/blackjack/blackjack_game_scene_root.h"

namespace client {

FIELDS(BlackjackGameSceneRoot)

}  // namespace client
