#include "tables/poker/ani_change_card_num.h"

namespace client {

FIELDS(AniChangeCardNum)

}  // namespace client
