#include "tables/baccarat/baccarrat_game_scene_root.h"

namespace client {

FIELDS(BaccarratGameSceneRoot)

}  // namespace client
