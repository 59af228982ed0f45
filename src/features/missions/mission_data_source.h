#pragma once
#include "app/base/held.h"
#include "protocol/Kavrin/Lobby/DailyMission_Comm_Data.h"
#include "protocol/Kavrin/Lobby/MISSION_CATEGORY.h"
#include "protocol/Kavrin/Lobby/RecvDailyMissionReward_Ans.h"
#include "protocol/Kavrin/Lobby/RefreshMission_Ans.h"
#include "protocol/Kavrin/Lobby/ViewDailyMission_Ans.h"

namespace client {

// The daily missions of both currency sides, as one load brought them. Edited in place afterwards.
struct MissionDataSource {
  using Category = Kavrin::Lobby::MISSION_CATEGORY;  // all but FYXCOIN is the poker-chip side
  using View = Held<Kavrin::Lobby::ViewDailyMission_Ans>;

  View DailyFyxCoinMissionData, DailyPokerChipMissionData;

  void SetDailyFyxCoinMission(View view) { DailyFyxCoinMissionData = std::move(view); }
  void SetDailyPokerChipMission(View view) { DailyPokerChipMissionData = std::move(view); }
  const View& GetDailyMission(Category category) const;
  // Null: none.
  Kavrin::Lobby::DailyMission_Comm_Data* GetDailyGameMission(Category category, int gameCode) const;

  // Both throw where the side has no mission of the new one's game.
  void SetRefreshMission(Category category, const Kavrin::Lobby::RefreshMission_Ans& answer);
  void SetNewMission(Category category, const Kavrin::Lobby::RecvDailyMissionReward_Ans& answer);

  bool IsRemainRewardDaily(Category category) const;
  bool IsRemainReward(Category category) const;  // of a mission or of the pass
  bool CheckRemainReward() const;                // on either side

 private:
  void Replace(Category category, const Kavrin::Lobby::DailyMission_Comm_Data& mission);
};

// Takes over how many refreshes are left, and the price of a further one if the answer has it.
template <class Answer>
void SetRefreshes(Kavrin::Lobby::ViewDailyMission_Ans& view, const Answer& answer) {
  view.remainRefreshCount = static_cast<int32_t>(answer.remainRefreshCount);
  if constexpr (requires { answer.missionRefreshPurchasePrice; }) {
    // A server that names no price leaves the type at won, for which no refresh is sold.
    if (answer.missionRefreshPurchasePriceType == Kavrin::PRICE_TYPE{}) return;
    view.missionRefreshPurchaseCount = answer.missionRefreshPurchaseCount;
    view.missionRefreshPurchasePriceType = answer.missionRefreshPurchasePriceType;
    view.missionRefreshPurchasePrice = answer.missionRefreshPurchasePrice;
  }
}

// Takes over the dash that was opened or bought. The end of the day stays.
template <class Answer>
void BeginDash(Kavrin::Lobby::ViewDailyMission_Ans& view, const Answer& answer) {
  view.missionList = answer.missionList;
  view.currentDash = answer.currentDash;
  view.maxDash = answer.maxDash;
  view.currentStep = answer.currentStep;
  view.maxStep = answer.maxStep;
  view.missionDashPurchaseCount = answer.missionDashPurchaseCount;
  view.missionDashPurchasePrice = answer.missionDashPurchasePrice;
  view.missionDashPurchasePriceType = answer.missionDashPurchasePriceType;
  SetRefreshes(view, answer);
}

}  // namespace client
