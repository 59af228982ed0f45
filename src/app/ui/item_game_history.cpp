#include "app/ui/item_game_history.h"

#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace client {

// Lists the row's two texts and its line image as fields.
FIELDS(ItemGameHistory, txtLeft, txtRight, imgLine)

}  // namespace client
