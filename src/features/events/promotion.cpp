#include "features/events/promotion.h"

#include "app/base/log.h"

namespace client {

void Promotion::OnDestroyPromotion() {
  DebugLog::KELog("DestroyPromotion : " + Data.promotionName);
}

}  // namespace client
