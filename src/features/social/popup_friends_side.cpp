#include "features/social/popup_friends_side.h"

namespace client {

FIELDS(popup_Friends_side)

}  // namespace client
