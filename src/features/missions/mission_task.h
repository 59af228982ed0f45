#pragma once
#include <string>

#include "engine/core/task.h"

namespace Kavrin::Lobby {
struct DailyMission_Comm_Data;
}

namespace client {

namespace MissionTask {
Routine
RemainMissionRewardTask();  // asks whether rewards wait: MissionDatas::IsRemainRewardMission
}

namespace MissionHelper {
std::string GetMissionName(const Kavrin::Lobby::DailyMission_Comm_Data& mission);
}

namespace DailyBonusHelper {
bool IsReceiveReward();  // the reward of today's visit waits
void ReceiveReward();
}  // namespace DailyBonusHelper

}  // namespace client
