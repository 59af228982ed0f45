// What the lobby server says of missions and lucky bonuses.
#include "app/base/event.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "features/missions/lucky/lucky_bonus_datas.h"
#include "features/missions/lucky/lucky_bonus_task.h"
#include "features/missions/mission_datas.h"
#include "features/missions/mission_popups.h"
#include "lobby/flows/on_lobby.h"
#include "lobby/scene/lobby_commands.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/DailyMissionComplete_Ntf.h"

namespace client {

using namespace Kavrin::Lobby;
using Kavrin::ErrorCode;

// Also comes for mere progress.
ON_LOBBY(DailyMissionComplete_Ntf) {
  // Sent before the check for completion, so that listeners such as the badge in a game also
  // follow mere progress.
  Managers::Command().InvokeCommand(MissionProgressCommand(m->mission));
  // A mission at 3 of 5 ends here; one at 5 of 5 goes on to the notice.
  if (m->mission.processCount < m->mission.completeCount) return;
  bool isInGame = LocatorHelper::IsInGame();
  // In a game the notice waits one second before it slides in; elsewhere it moves at once.
  PopupMissionNotice::Open(isInGame ? 1 : 0);
  // In a game the flag for a waiting reward and the lobby's command are left alone.
  if (isInGame) return;
  Managers::Data().Mission().IsRemainRewardMission = true;
  Managers::Command().InvokeCommand(LobbyMissionNewCommnad());
}

namespace {

// The server may have paid a bonus whose answer was lost with the connection.
Routine ReloadLuckyBonuses() {
  // The event has to follow the load, or its listeners would draw the old state.
  co_await LuckyBonusTask::LoadAsync();
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_BONUS_GAME);
}

}  // namespace

ON_LOBBY(LuckyBonusCollect_Ans) {
  using LocalizeWapper::GetString;
  // Stands before the switch so that the loading sign also goes away on a refusal.
  Managers::Indicator().ShowLoading(false);
  switch (ErrorCode(m->errorCode)) {
    case ErrorCode::ErrorCode_LuckyBonus_OverCoin:
      Managers::Popup().CreateBasicMsgPopup(
          GetString("INVENTORY_CANNOT_COLLECT_TITLE"),
          LocalizeWapper::Format("INVENTORY_CANNOT_COLLECT",
                                 GetString("INVENTORY_CANNOT_COLLECT_POCKERCHIP")));
      break;
    case ErrorCode::ErrorCode_LuckyBonus_Cannot_Collect_Yet:
      Managers::Popup().CreateBasicMsgPopup(GetString("POPUP_COMMON_ALARM_TITLE"),
                                            GetString("TEXT_BONUS_CANNOT_COLLECT"));
      // A refusal as too early means that the state held here differs from the server's, so it is
      // loaded anew.
      Forget(ReloadLuckyBonuses());
      break;
    case ErrorCode::ErrorCode_Result_OK:
      // Stored before the flow starts, so that the flow already finds the new amount.
      Managers::Data().LuckyBonus().DailyCasinoBettingAmount = m->dailyCasinoBettingAmount;
      Forget(LuckyBonusTask::OpenLuckyBonusAsync(m));
      break;
    default: Forget(Dialogs::TellErrorCode(m->errorCode));
  }
}

}  // namespace client
