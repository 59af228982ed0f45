/*
 * Places the flying Badugi change counter at a seat and later reports its number.
 * SettingChangeAnimation stores seat, round and count and starts a timer, then RefreshChangeNum
 * passes the stored values to the room and destroys the object.
 */
#include "tables/poker/ani_change_card_num.h"

#include "app/screen.h"
#include "tables/poker/badugi_game_controller.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/poker/views/player_info_controller.h"

namespace client {

FIELDS(AniChangeCardNum, Num, NumAdd)
FIELDS(BDChangeNumAnimationController, RefreshChangeTime, TR_SeatNum, Type, ChangeCount,
       ParentController)
METHODS(BDChangeNumAnimationController, RefreshChangeNum)

void AniChangeCardNum::SetData(int index) {
  Num->Set(index);
  NumAdd->Set(index);
}

void BDChangeNumAnimationController::SettingChangeAnimation(int seat, int type, int count,
                                                            Ref<BadugiGameController> parent) {
  TR_SeatNum = seat;
  Type = type;
  ChangeCount = count;
  if (!parent) return;
  ParentController = parent;
  if (seat < 0 || static_cast<size_t>(seat) >= parent->PlayerObj.size()) return;
  const Ref<SceneObject>& place = parent->PlayerObj[seat];
  // A seat without a player panel leaves the object where it is, but the timer below still runs.
  // With a panel, type must be a valid index of BD_ChangeNum, because at() throws.
  if (auto player = place->GetComponentInChildren<PlayerInfoController>()) {
    object->SetParent(player->BD_ChangeNum.at(type)->object);
    object->SetLocalPosition({});
    object->SetLocalScale({1, 1, 1});
  }
  DebugLog::KELog(Format("RefreshChangeNum RefreshChangeTime = {0}", RefreshChangeTime));
  Invoke("RefreshChangeNum", RefreshChangeTime);
}

void BDChangeNumAnimationController::RefreshChangeNum() {
  GameRoomInfo::Instance().BD_ShowChangeCardNum(TR_SeatNum, Type, ChangeCount);
  // This comes last, as the component belongs to the object that it destroys.
  object->DestroyNow();
}

}  // namespace client
