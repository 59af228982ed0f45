#pragma once

#include "app/base/command.h"
#include "app/base/held.h"
#include "app/base/multi_key_dictionary.h"
#include "protocol/Kavrin/Lobby/CRankingInfo_Ntf.h"
#include "protocol/Kavrin/Lobby/ScheduleStatus.h"
#include "protocol/Kavrin/Ranking/CRankingRankerData.h"

namespace Kavrin::Lobby {
struct MyProfileRanking_Ans;
struct RankingBanner_Ans;
}  // namespace Kavrin::Lobby

namespace client {

// The running rankings with their schedules, and the player's places in them.
class RankingDatas : public Component {
  COMPONENT(RankingDatas, Component)
 public:
  using RankerData = Kavrin::Ranking::CRankingRankerData;
  using RewardData = Kavrin::Ranking::CRankingRewardData;

  std::vector<Kavrin::Lobby::CRankingInfo_Ntf> AllRankingInfos;
  MultiKeyDictionary<int, std::string, RankerData> MyRankingData;  // by ranking and group

  // Null and empty: none.
  const Kavrin::Lobby::CRankingInfo_Ntf* GetRankingInfo(int rankingID) const;
  std::string GetGroupID(int channelCode, int rankingID) const;
  bool CheckRankingTime(int rankingID) const;  // whether it runs now, by the server's clock
  bool CheckRankingChannel(int rankingID, int channelCode) const;
  bool CheckRankingOpenEvent(int rankingID, int channelCode) const;  // runs now in that channel

  // Rewards of the Baccarat ranking: that of the band of a rank, counted from 0, and that of a
  // single rank, counted from 1.
  const RewardData* GetRewardData(int rank, int channelCode) const;
  const RewardData* GetBaccaratRewardData(int rank, int channelCode) const;

  void AddMyRankingData(int rankingID, std::string groupID, RankerData data);
  const RankerData* GetMyRankingInfo(int rankingID, std::string_view groupID) const;

  // --- what the lobby's banners have asked for
  void AddRankingBannerData(int rankingID, Held<Kavrin::Lobby::RankingBanner_Ans> answer);
  Held<Kavrin::Lobby::RankingBanner_Ans> GetRankingBannerData(int rankingID) const;
  bool IsRankingBannerExists(int rankingID) const { return _rankingBannerData.contains(rankingID); }
  void AddMyRankingBannerData(Held<Kavrin::Lobby::MyProfileRanking_Ans> answer);
  Held<Kavrin::Lobby::MyProfileRanking_Ans> GetMyRankingBannerData() const {
    return _myRankingBannerData;
  }
  bool IsMyRankingBannerExists() const { return static_cast<bool>(_myRankingBannerData); }
  void RankingBannerClear();

 private:
  const RewardData* FindReward(std::string_view groupID, int rankID, int rewardType) const;

  std::map<int, Held<Kavrin::Lobby::RankingBanner_Ans>> _rankingBannerData;
  Held<Kavrin::Lobby::MyProfileRanking_Ans> _myRankingBannerData;
};

namespace RankingHelper {

int GetRankingIDByGameCode(int gameCode);  // 0: none is shown for it
int GetDefaultChannelCode(int rankingID);  // 0: none
std::string_view GetGroupIDByChannelCode(int channelCode);
std::string GetRankerNickName(std::string_view pid, std::string_view nickname);  // others' masked
std::string GetRankingGameName(int rankingID);

}  // namespace RankingHelper

// The player's place in a ranking was updated.
struct RankingMyRankCommand : Command {
  int RankingID;
  bool IsChange;  // by the server's own notice
  RankingMyRankCommand(int rankingID, bool isChange) : RankingID(rankingID), IsChange(isChange) {}
};
struct RankingScheduleStateCommand : Command {
  int RankingID;  // 0: all
  Kavrin::Lobby::ScheduleStatus Status;
  RankingScheduleStateCommand(int rankingID, Kavrin::Lobby::ScheduleStatus status)
      : RankingID(rankingID), Status(status) {}
};

}  // namespace client
