#include "features/events/promotion_event_manager.h"

namespace client {

FIELDS(PromotionEventManager)

}  // namespace client
