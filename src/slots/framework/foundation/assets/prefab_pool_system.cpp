/*
 * Registers the common parent of the bundle pools, without any fields.
 */
#include "slots/framework/foundation/assets/prefab_pool_system.h"

namespace slots {

FIELDS(AssetBundlePrefabPoolRoot)

}  // namespace slots
