#include "features/missions/mission_task.h"

#include "app/base/log.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/texts/localize.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "features/missions/mission_datas.h"
#include "net/network_helper.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/RemainMissionReward_Ans.h"
#include "protocol/Kavrin/Lobby/RemainMissionReward_Req.h"

namespace client {

Routine MissionTask::RemainMissionRewardTask() {
  auto answer = co_await NetworkHelper::SendToLobbyServer(Kavrin::Lobby::RemainMissionReward_Req());
  if (answer->errorCode != 0)
    DebugLog::SendApplicationInsightLog("RemainMissionRewardTask Error = ",
                                        EnumName(Kavrin::ErrorCode(answer->errorCode)));
  else
    Managers::Data().Mission().IsRemainRewardMission =
        int64_t{answer->dailyMissionFyxCoinRewardCount} + answer->dailyMissionPokerChipRewardCount +
            answer->missionPassFyxCoinRewardCount + answer->missionPassPokerChipRewardCount >
        0;
}

std::string MissionHelper::GetMissionName(const Kavrin::Lobby::DailyMission_Comm_Data& mission) {
  std::string name = LocalizeWapper::GetString(mission.missionName);
  if (mission.missionName == "MISSION_SLOT_GAME_PLAY" && !mission.extraInfo.empty())
    name = Format(name, LocalizeWapper::GetString("TEXT_SLOT_NAME_" + mission.extraInfo));
  else if (auto number = text::Parse<int64_t>(mission.extraInfo))
    name = Format(name, Format("{0:N0}", *number));
  return name +
         Format(" {0}/<color=#b2adfa>{1}</color>", mission.processCount, mission.completeCount);
}

bool DailyBonusHelper::IsReceiveReward() {
  return MyInfo::Instance().userInfo_client.visitCount > 0;
}
void DailyBonusHelper::ReceiveReward() { MyInfo::Instance().userInfo_client.visitCount = 0; }

}  // namespace client
