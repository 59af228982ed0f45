/*
 * Carries out what the equipment tabs share: row clicks, the expiry timer, the remaining-time
 * label and the equip request. Equip asks the lobby and writes the player's record only on
 * success; EquipStandIn wraps it for items that have run out.
 */
#include "features/profile/equipment/equipment.h"

#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "features/profile/equipment/user_periodic_view_item_data.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/ChangeItem_Req.h"

namespace client {

using namespace Kavrin;
using namespace Kavrin::Lobby;

FIELDS(EquipmentRow, _button)

void EquipmentRow::Init(std::function<void(int index)> onClick) {
  // ItemIndex is read at the click, not captured here: a row that showed entry 2 and now shows 7
  // reports 7.
  _button->onClick.Add(this, [this, onClick = std::move(onClick)] { onClick(ItemIndex); });
}

void Equipment::WatchExpiry(Component& owner, const UserPeriodicViewItemData* group) {
  // Dropping the earlier call first keeps a single one pending for each owner, also when the new
  // group never ends.
  owner.CancelInvoke("OnExpiredItem");
  if (group && group->Unlimited()) return;
  // An end 90 seconds ahead waits 90 seconds; one 5 seconds past is raised from -5 to 0.
  owner.Invoke("OnExpiredItem", group ? std::max(group->RemainingSeconds(), 0.) : 0);
}

void Equipment::ShowRemainingTime(const UserPeriodicViewItemData& group, Text& label,
                                  SceneObject& holder) {
  double seconds = group.Unlimited() ? 0 : group.RemainingSeconds();
  holder.SetActive(seconds > 0);
  if (seconds <= 0) return;
  using namespace Utils::Time;
  label.text = GetRemainTimeInColon(static_cast<int64_t>(seconds),
                                    TIME_DAY | TIME_HOUR | TIME_MIN | TIME_SEC) +
               " " + LocalizeWapper::GetString("SHOP_UI_REMAIN");
}

Task<bool> Equipment::Equip(Worn worn, int itemId, bool acceptsAlreadyUsed) {
  ChangeItem_Req request;
  request.itemID = itemId;
  auto answer = co_await AskLobby(request);
  bool isEquipped = answer->errorCode == 0 ||
                    (acceptsAlreadyUsed &&
                     answer->errorCode == static_cast<int>(ErrorCode::ErrorCode_AlreadyUsed));
  // A zero itemID in the answer would read as nothing equipped, so the requested id is noted
  // instead.
  if (isEquipped)
    MyInfo::Instance().userInfo_client.*worn = answer->itemID != 0 ? answer->itemID : itemId;
  else
    co_await Dialogs::TellErrorCode(answer->errorCode);
  co_return isEquipped;
}

Task<bool> Equipment::EquipStandIn(Worn worn, int itemId) {
  try {
    if (itemId != -1) co_return co_await Equip(worn, itemId);
  } catch (const std::exception& error) {
    DebugLog::KELog(error.what());
  }
  // C++ forbids co_await inside a catch handler, so the dialog waits until after it. A refusal
  // never gets here, because Equip has already shown it.
  co_await Dialogs::TellErrorCode(-1);
  co_return false;
}

}  // namespace client
