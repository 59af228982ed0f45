#include "features/social/sns_mgr.h"

namespace client {

FIELDS(SnsMGR)

}  // namespace client
