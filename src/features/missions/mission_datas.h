#pragma once

#include "app/base/command.h"
#include "app/base/held.h"
#include "protocol/Kavrin/Lobby/DailyMission_Comm_Data.h"

namespace Kavrin::Lobby {
struct MissionPass_Comm_Data;
struct ViewMissionPass_Ans;
enum class MISSION_CATEGORY : int32_t;
}  // namespace Kavrin::Lobby

namespace client {

// The two mission passes, one per currency side, and whether a reward waits.
class MissionDatas : public Component {
  COMPONENT(MissionDatas, Component)
 public:
  using Category = Kavrin::Lobby::MISSION_CATEGORY;  // all but FYXCOIN is the poker-chip side
  using Pass = Held<Kavrin::Lobby::ViewMissionPass_Ans>;

  bool IsRemainRewardMission = false;

  void SetFyxCoinPassData(Pass pass) { fyxCoin_.Set(std::move(pass)); }
  void SetPokerChipPassData(Pass pass) { pokerChip_.Set(std::move(pass)); }
  const Pass& GetMissionPassData(Category category) const { return Of(category).data; }
  // The points at which the track has rewards, ascending.
  const std::vector<int64_t>& GetMissionPassAllPoints(Category category) const {
    return Of(category).points;
  }
  int64_t GetMissionPassCurrentPoint(Category category) const;  // no more than the highest reward's
  int64_t GetMissionPassMaxPoint(Category category) const;

  // Null: none.
  Kavrin::Lobby::MissionPass_Comm_Data* GetPassRewardInfo(Category category, int64_t point,
                                                          bool isPremium) const;
  void SetPassRewardState(Category category, int rewardIdx, bool isPremium);  // it was claimed
  void SetCurrentPassPoint(Category category, int64_t point);
  bool IsRemainRewardPass(Category category) const;

 private:
  struct Side {
    Pass data;
    std::vector<int64_t> points;
    void Set(Pass pass);
  };
  const Side& Of(Category category) const;

  Side fyxCoin_, pokerChip_;
};

// A daily mission has progressed; one was refreshed or is new.
struct MissionProgressCommand : Command {
  Kavrin::Lobby::DailyMission_Comm_Data Data;
  explicit MissionProgressCommand(Kavrin::Lobby::DailyMission_Comm_Data data)
      : Data(std::move(data)) {}
};
struct MissionRefreshCommand : Command {
  Kavrin::Lobby::DailyMission_Comm_Data Data;
  explicit MissionRefreshCommand(Kavrin::Lobby::DailyMission_Comm_Data data)
      : Data(std::move(data)) {}
};
struct MissionNextDashCommand : Command {};
struct MissionPassRewardCompleteCommand : Command {};  // after a claim or a purchase
struct DailyUserDataUpdateCommand : Command {};        // at the change of the day

}  // namespace client
