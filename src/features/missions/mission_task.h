#pragma once
// What the mission views ask of the lobby server, and how its refusals are shown.
#include "app/base/held.h"
#include "features/missions/mission_data_source.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/DailyMissionDashPurchase_Ans.h"
#include "protocol/Kavrin/Lobby/DailyMission_Comm_Data.h"
#include "protocol/Kavrin/Lobby/MISSION_CATEGORY.h"
#include "protocol/Kavrin/Lobby/OpenDailyMissionNextDash_Ans.h"
#include "protocol/Kavrin/Lobby/RecvDailyMissionReward_Ans.h"
#include "protocol/Kavrin/Lobby/RefreshMission_Ans.h"
#include "protocol/Kavrin/PRICE_TYPE.h"
#include "protocol/Kavrin/REWARDTYPE.h"
#include "protocol/Kavrin/ShopDisplay.h"
#include "protocol/irux_msg.h"

namespace client {

struct NotEnoughCurrencyException;

// A mission request was refused.
struct MissionErrorException : std::runtime_error {
  const Kavrin::ErrorCode ErrorCode;
  explicit MissionErrorException(int errorCode);
  static void ThrowIfSet(int errorCode);
};

// The flows throw MissionErrorException and NotEnoughCurrencyException. Those that ask the player
// first answer null when he declines.
namespace MissionTask {

using Category = Kavrin::Lobby::MISSION_CATEGORY;

Task<MissionDataSource> MissionDataAsync();   // also stores both passes
Routine MissionPassAsync(Category category);  // stores that side's pass
Routine RemainMissionRewardTask();            // sets MissionDatas::IsRemainRewardMission

// Claims a completed mission and shows what it gave.
Task<Msg<Kavrin::Lobby::RecvDailyMissionReward_Ans>> RewardDailyMissionAsync(
    Category category, Kavrin::Lobby::DailyMission_Comm_Data mission);
Task<Msg<Kavrin::Lobby::RefreshMission_Ans>> RefresDailyMissionAsync(MissionDataSource::View view,
                                                                     int gameCode);
Task<Msg<Kavrin::Lobby::OpenDailyMissionNextDash_Ans>> NextDashOpenAsync(Category category);
Task<Msg<Kavrin::Lobby::DailyMissionDashPurchase_Ans>> NextDashPurchaseAsync(
    Category category, MissionDataSource::View view);
Task<bool> PurchaseMissionPassAsync(Held<Kavrin::ShopDisplay> goods, int64_t rewardIdx = 0);

// --- questions; true: confirmed
Task<bool> ConfirmRefreshMission(std::string count);
Task<bool> ConfirmRefreshMissionPurchase(Kavrin::PRICE_TYPE priceType, std::string price);
Task<bool> ConfirmAddMissionPurchase(Kavrin::PRICE_TYPE priceType, std::string price, int count,
                                     int maxCount);
Task<bool> OpenPopupMissionConfirm(std::string title, std::string message, std::string button);
Task<bool> OpenPopupMissionConfirmPrice(std::string title, std::string message,
                                        Kavrin::PRICE_TYPE priceType, std::string button);

}  // namespace MissionTask

namespace MissionExceptionHandler {
void OnMissionErrorException(const MissionErrorException& error);
void OpenMissionNotEnoughNotice(const NotEnoughCurrencyException& error);
}  // namespace MissionExceptionHandler

// Runs the flows of one view and shows their refusals. A flow outlives its view, so that what was
// paid for still reaches the account; while one runs, further presses start nothing.
class MissionFlows {
 public:
  void Run(Routine flow);

 private:
  RoutineHandle running_;
};

namespace MissionHelper {
std::string GetMissionName(
    const Kavrin::Lobby::DailyMission_Comm_Data& mission);  // with its progress
std::string GetPriceTypeName(Kavrin::PRICE_TYPE type);      // empty: no currency of the game
Kavrin::Lobby::MISSION_CATEGORY GetCurrentCategory();
Ref<Sprite> GetIcon(Kavrin::REWARDTYPE type);
Ref<Sprite> GetIcon(Kavrin::PRICE_TYPE type);
}  // namespace MissionHelper

}  // namespace client
