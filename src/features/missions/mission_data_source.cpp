/*
 * Looks up, replaces and checks the daily missions of both currency sides. The setters for a
 * refreshed or new mission go through Replace first, which throws before the counters of the day
 * are touched, and then copy the rest of the answer. The reward checks join these missions with
 * the mission pass, which lives in Managers::Data().Mission() and not here.
 */
#include "features/missions/mission_data_source.h"

#include "app/screen.h"
#include "features/missions/mission_datas.h"

namespace client {

using namespace Kavrin::Lobby;

auto MissionDataSource::GetDailyMission(Category category) const -> const View& {
  return category == Category::FYXCOIN ? DailyFyxCoinMissionData : DailyPokerChipMissionData;
}

DailyMission_Comm_Data* MissionDataSource::GetDailyGameMission(Category category,
                                                               int gameCode) const {
  // A side that was not loaded gives null, just like a game without a mission. The pointer leads
  // into the view's own list, so it must not be kept once missionList is replaced.
  if (const View& view = GetDailyMission(category))
    for (DailyMission_Comm_Data& mission : view->missionList)
      if (mission.gameCode == gameCode) return &mission;
  return nullptr;
}

void MissionDataSource::Replace(Category category, const DailyMission_Comm_Data& mission) {
  DailyMission_Comm_Data* place = GetDailyGameMission(category, mission.gameCode);
  if (!place)
    throw std::runtime_error(Format("no daily mission of the game {0}", mission.gameCode));
  *place = mission;
}

void MissionDataSource::SetRefreshMission(Category category, const RefreshMission_Ans& answer) {
  Replace(category, answer.refreshMission);
  // The view can be dereferenced here because Replace has already thrown if the side is empty.
  SetRefreshes(*GetDailyMission(category), answer);
}

void MissionDataSource::SetNewMission(Category category, const RecvDailyMissionReward_Ans& answer) {
  Replace(category, answer.newMission);
  GetDailyMission(category)->currentStep = answer.currentStep;
  Managers::Data().Mission().SetCurrentPassPoint(category, answer.currentMissionPassPoint);
}

bool MissionDataSource::IsRemainRewardDaily(Category category) const {
  const View& view = GetDailyMission(category);
  return view && std::ranges::any_of(view->missionList, [](const DailyMission_Comm_Data& mission) {
           return mission.isComplete && !mission.isReceivedReward;
         });
}

bool MissionDataSource::IsRemainReward(Category category) const {
  return IsRemainRewardDaily(category) || Managers::Data().Mission().IsRemainRewardPass(category);
}

bool MissionDataSource::CheckRemainReward() const {
  return IsRemainReward(Category::FYXCOIN) || IsRemainReward(Category::POKERCHIP);
}

}  // namespace client
