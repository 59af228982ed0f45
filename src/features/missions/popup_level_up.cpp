#include "features/missions/popup_level_up.h"

namespace client {

FIELDS(PopupLevelUp)

}  // namespace client
