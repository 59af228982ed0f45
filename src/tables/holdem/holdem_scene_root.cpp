#include "tables/holdem/holdem_scene_root.h"

namespace client {

FIELDS(HoldemSceneRoot)

}  // namespace client
