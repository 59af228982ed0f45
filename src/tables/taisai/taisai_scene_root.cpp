#include "tables/taisai/taisai_scene_root.h"

namespace client {

FIELDS(TaisaiSceneRoot)

}  // namespace client
