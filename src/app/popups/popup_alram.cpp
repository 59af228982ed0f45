/*
 * Toasts wait in listAlarmInfo, and a delayed AlarmProc takes the front one off and hands it to
 * the popup queue. The creation of that toast schedules the next call, so the chain goes on until
 * the list is empty, and AddAlarm starts it again. Once open, a toast fills in the parts its
 * template has and closes itself when its time is up. Until then AlarmProc pushes it up whenever
 * another one is due.
 */
#include "app/popups/popup_alram.h"

#include "app/assets/assets.h"
#include "app/data/reward_type.h"
#include "app/hub/managers.h"
#include "app/navigation/locator_helper.h"
#include "app/ui/sprite_setter.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace client {

// --- the queue ----------------------------------------------------------------------------------

void PopupMgr::ShowAlramPopup(std::string Contents, float CloseTime, int iconType, int Priority,
                              int FontSize, bool IsBlocker, std::string PopupName) {
  AddAlarm({.Message = std::move(Contents),
            .CloseTime = CloseTime,
            .IconType = iconType,
            .Priority = Priority,
            .FontSize = FontSize,
            .PopupName = std::move(PopupName),
            .isBlocker = IsBlocker});
}

void PopupMgr::ShowRewardAlramPopup(std::string Contents, Kavrin::REWARDTYPE rewardType,
                                    float CloseTime, int iconType, int Priority, int FontSize,
                                    bool IsBlocker, std::string_view) {
  AddAlarm({.Message = std::move(Contents),
            .CloseTime = CloseTime,
            .IconType = iconType,
            .Priority = Priority,
            .FontSize = FontSize,
            .PopupName = std::string(PopupAlramController::PopupName_Reward),
            .isBlocker = IsBlocker,
            .RewardType = rewardType});
}

void PopupMgr::AddAlarm(AlarmInfo alarm) {
  // upper_bound puts the alarm behind those of equal priority, so equals keep their order of
  // arrival. With 0, 1, 1, 2 waiting, a new 1 goes to index 3, while a -1 goes to the front.
  auto place = std::ranges::upper_bound(listAlarmInfo, alarm.Priority, {}, &AlarmInfo::Priority);
  listAlarmInfo.insert(place, std::move(alarm));
  // The short delay lets alarms raised together be sorted before the first of them is shown.
  CallAlarmProcIn(0.1);
}

void PopupMgr::CallAlarmProcIn(double seconds) {
  // At most one call is pending. Without the cancel, each added alarm would bring a call of its
  // own and the toasts would no longer be spaced out.
  CancelInvoke("AlarmProc");
  Invoke("AlarmProc", seconds);
}

void PopupMgr::AlarmProc() {
  // The chain ends here; the next AddAlarm starts it again.
  if (listAlarmInfo.empty()) return;
  for (const Ref<SceneObject>& shown : World::Current().FindAllWithTag("Popup_Alram"))
    if (auto toast = shown->GetComponent<PopupAlramController>()) toast->MoveUp();

  auto param = std::make_shared<PopupAlramController_Param>();
  param->info = std::move(listAlarmInfo.front());
  listAlarmInfo.erase(listAlarmInfo.begin());
  // The second counts from when this toast is made, not from the request, which may still wait in
  // the popup queue.
  param->OnCreate = [this](PopupBase&) { CallAlarmProcIn(1); };
  std::string name = param->info.PopupName;
  if (name.empty()) name = PopupAlramController::PopupName;
  PopupAlramController::CreatePopup(std::move(name), std::move(param));
}

// --- one toast ----------------------------------------------------------------------------------

FIELDS(PopupAlramController, Text_Contents, Image_Icon, Reward_Icon)
METHODS(PopupAlramController, CloseWindow)

void PopupAlramController::CreatePopup(std::string popupName,
                                       std::shared_ptr<PopupAlramController_Param> param) {
  Managers::Popup().CreatePopup<PopupAlramController>(std::move(popupName), POPUP_DEPTH::NONE,
                                                      std::move(param));
}

void PopupAlramController::OnCreatePopup(std::shared_ptr<Popup_Param> param) {
  auto toast = std::dynamic_pointer_cast<PopupAlramController_Param>(param);
  // In a game it may be the player's turn, which is hardly longer than a toast.
  if (toast) toast->IsShowBlocker = toast->info.isBlocker && !LocatorHelper::IsInGame();
  // Runs OnCreate, which schedules the next toast. The parameter is moved away here, so the code
  // below uses the toast pointer taken before.
  Base::OnCreatePopup(std::move(param));
  object->name = "AlramPopup";
  object->SetLocalScale({1, 1, 1});
  object->SetLocalPosition({});
  if (toast) InitializeAlramPopup(toast->info, true);
}

void PopupAlramController::InitializeAlramPopup(const AlarmInfo& info, bool destroy) {
  if (Text_Contents) {
    Text_Contents->fontSize = info.FontSize;
    Text_Contents->text = info.Message;
  }
  if (Image_Icon) {
    Image_Icon->Set(info.IconType);
    Image_Icon->_targetImage->SetNativeSize();
  }
  // Only currency rewards change the sprite: a type with the value 7 gives "Item_S_7". For others
  // the template's own sprite stays.
  if (Reward_Icon && InventoryHelper::IsCurrencyRewardType(info.RewardType))
    Reward_Icon->sprite = Managers::AssetBundle().GetSprite(
        "VPX_Item_S", "Item_S_" + std::to_string(static_cast<int>(info.RewardType)));
  destroyPop = destroy;
  Invoke("CloseWindow", info.CloseTime);
}

void PopupAlramController::CloseWindow() { OnClickClose(); }

void PopupAlramController::MoveUp() {
  if (!Anim) return;
  SceneObject& panel = *Anim->object;
  // The target is one panel height above the present position: a panel 80 high at y 0 glides to y
  // 80.
  Tween::LocalMoveY(panel, panel.LocalPosition().y + panel.GetRect().height, 0.5)
      .SetEase(Ease::OutQuint);
}

void PopupAlramController::OnDestroyed() {
  Text_Contents = nullptr;
  Image_Icon = nullptr;
  Base::OnDestroyed();
}

}  // namespace client
