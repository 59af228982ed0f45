/*
 * Gives promotions their shared helpers and lets one of them hold the popup named Popup_End_New
 * until a press destroys it.
 */
#include "features/events/promotion.h"

#include "app/screen.h"
#include "engine/core/scenes.h"

namespace client {

FIELDS(LocalPromotionList::Data, promotionName, startTime, endTime, desc)
FIELDS(LocalPromotionList, datas)

std::string Promotion::SceneName() { return std::string(Scenes::Current().ActiveName()); }

void Promotion::OnDestroyPromotion() {
  DebugLog::KELog("DestroyPromotion : " + Data.promotionName);
}

void PMembersEvent::OnCreatePopup(Ref<SceneObject> popup) {
  // Popups with other names are passed over, so they do not replace the held one.
  if (popup->name != "Popup_End_New") return;
  PromotionObj = popup;
  DebugLog::KELog("[글로벌 미사용] PMembersEvent OnCreatePopup");
}

void PMembersEvent::OnEndClick() {
  if (PromotionObj) PromotionObj->Destroy();
}

}  // namespace client
