/*
 * Holds the rankings known to the client and answers questions about their schedule, channels,
 * rewards and the player's own places. Most lookups start at GetRankingInfo, so a ranking missing
 * from AllRankingInfos leads to null, false or empty text instead of an error. The banner answers
 * are a separate store, filled by the Add methods and emptied together by RankingBannerClear. The
 * helpers at the end translate between game codes, ranking ids, channel codes and group names.
 */
#include "features/events/ranking_datas.h"

#include "app/data/game_code.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "protocol/Kavrin/Lobby/MyProfileRanking_Ans.h"
#include "protocol/Kavrin/Lobby/RankingBanner_Ans.h"
#include "protocol/Kavrin/Lobby/RankingID.h"

namespace client {

using Kavrin::Lobby::CRankingInfo_Ntf;
using enum Kavrin::Lobby::RankingID;

FIELDS(RankingDatas)

const CRankingInfo_Ntf* RankingDatas::GetRankingInfo(int rankingID) const {
  // The first match counts if an id occurs twice. The result points into the vector, so do not
  // keep it while AllRankingInfos may be refilled.
  auto found = std::ranges::find(AllRankingInfos, rankingID, &CRankingInfo_Ntf::rankingID);
  return found == AllRankingInfos.end() ? nullptr : &*found;
}

std::string RankingDatas::GetGroupID(int channelCode, int rankingID) const {
  const CRankingInfo_Ntf* ranking = GetRankingInfo(rankingID);
  // The id inside rankingData must agree as well; if it differs, the group is empty as if the
  // channel were not listed.
  if (ranking && ranking->rankingData.rankingID == rankingID)
    for (const auto& channel : ranking->channelData)
      if (channel.channelCode == channelCode) return channel.groupID;
  return {};
}

bool RankingDatas::CheckRankingTime(int rankingID) const {
  const CRankingInfo_Ntf* ranking = GetRankingInfo(rankingID);
  if (!ranking) return false;
  int64_t now = Utils::Time::GetNowTimeFromServer();
  // The start belongs to the period and the end does not: from 100 to 200, the times 100 and 199
  // count and 200 does not. The stored scheduleStatus plays no part here.
  return ranking->scheduleData.startDate <= now && now < ranking->scheduleData.endDate;
}
bool RankingDatas::CheckRankingChannel(int rankingID, int channelCode) const {
  const CRankingInfo_Ntf* ranking = GetRankingInfo(rankingID);
  return ranking && std::ranges::any_of(ranking->channelData, [&](const auto& channel) {
           return channel.channelCode == channelCode;
         });
}
bool RankingDatas::CheckRankingOpenEvent(int rankingID, int channelCode) const {
  // An id of 0 is what GetRankingIDByGameCode gives for a game without a ranking, so it is refused
  // before any lookup.
  return rankingID != 0 && CheckRankingChannel(rankingID, channelCode) &&
         CheckRankingTime(rankingID);
}

// --- rewards ------------------------------------------------------------------------------------

auto RankingDatas::FindReward(std::string_view groupID, int rankID, int rewardType) const
    -> const RewardData* {
  // Reads the Baccarat ranking's rewards only. Group, rank id and type must all match, and the
  // first such entry is taken.
  if (const CRankingInfo_Ntf* baccarat = GetRankingInfo(static_cast<int>(RankingBaccarat)))
    for (const RewardData& reward : baccarat->rewardData)
      if (reward.groupID == groupID && reward.rankID == rankID && reward.rewardType == rewardType)
        return &reward;
  return nullptr;
}
// Works in two steps: rankData turns the place into a band, then the band's rankID leads to the
// reward. The limits are inclusive and count from 1, so rank 3 is place 4 and falls in a band from
// 4 to 10. The first band that fits decides, even if it has no reward and the result is null.
auto RankingDatas::GetRewardData(int rank, int channelCode) const -> const RewardData* {
  if (const CRankingInfo_Ntf* baccarat = GetRankingInfo(static_cast<int>(RankingBaccarat)))
    for (const auto& band : baccarat->rankData)
      if (band.minRank <= rank + 1 && rank + 1 <= band.maxRank)
        return FindReward(RankingHelper::GetGroupIDByChannelCode(channelCode), band.rankID, 100);
  return nullptr;
}
auto RankingDatas::GetBaccaratRewardData(int rank, int channelCode) const -> const RewardData* {
  // Skips the bands: rank is compared with rankID as it stands, so a zero-based rank would find
  // the reward of the place before it.
  return FindReward(RankingHelper::GetGroupIDByChannelCode(channelCode), rank, 2);
}

// --- the player's own ---------------------------------------------------------------------------

void RankingDatas::AddMyRankingData(int rankingID, std::string groupID, RankerData data) {
  // A newer place for the same ranking and group replaces the older one.
  MyRankingData[rankingID].insert_or_assign(std::move(groupID), std::move(data));
}
auto RankingDatas::GetMyRankingInfo(int rankingID, std::string_view groupID) const
    -> const RankerData* {
  // Looks up with find at both levels, so asking for a place that is not there adds no empty
  // entry.
  auto ranking = MyRankingData.find(rankingID);
  if (ranking == MyRankingData.end()) return nullptr;
  auto found = ranking->second.find(groupID);
  return found == ranking->second.end() ? nullptr : &found->second;
}

// --- banners ------------------------------------------------------------------------------------

void RankingDatas::AddRankingBannerData(int rankingID,
                                        Held<Kavrin::Lobby::RankingBanner_Ans> answer) {
  // Keeps one answer for each ranking; a later one takes its place.
  _rankingBannerData[rankingID] = std::move(answer);
}
Held<Kavrin::Lobby::RankingBanner_Ans> RankingDatas::GetRankingBannerData(int rankingID) const {
  auto found = _rankingBannerData.find(rankingID);
  return found == _rankingBannerData.end() ? nullptr : found->second;
}
void RankingDatas::AddMyRankingBannerData(Held<Kavrin::Lobby::MyProfileRanking_Ans> answer) {
  _myRankingBannerData = std::move(answer);
}
// Drops the rankings' answers and the player's own together, so both Exists checks are false until
// new answers are added.
void RankingDatas::RankingBannerClear() {
  _rankingBannerData.clear();
  _myRankingBannerData = {};
}

// ------------------------------------------------------------------------------------------------

namespace RankingHelper {

int GetRankingIDByGameCode(int gameCode) {
  switch (gameCode) {
    case GAME_CODE_BACCARAT: return static_cast<int>(RankingBaccarat);
    case GAME_CODE_BLACKJACK: return static_cast<int>(RankingBlackJack);
    case GAME_CODE_SLOT: return static_cast<int>(RankingSlot);
    // The 0 is relied on by CheckRankingOpenEvent, which treats it as no ranking.
    default: return 0;
  }
}

int GetDefaultChannelCode(int rankingID) {
  const CRankingInfo_Ntf* ranking = Managers::Data().Ranking().GetRankingInfo(rankingID);
  // The first listed channel is the default. An unknown ranking and one without channels both give
  // 0.
  return ranking && !ranking->channelData.empty() ? ranking->channelData[0].channelCode : 0;
}

// Covers the table channels only; slot groups are named by their machine's id elsewhere. For any
// other code the group is empty. The views refer to string literals, so they stay valid for the
// whole run.
std::string_view GetGroupIDByChannelCode(int channelCode) {
  switch (channelCode) {
    case 3: return "MASTER";
    case 4: return "GRAND";
    case 5: return "LEGEND";
    default: return "";
  }
}

std::string GetRankerNickName(std::string_view pid, std::string_view nickname) {
  // Only the player's own PID gets the name unchanged; any other goes through GetNameChange first.
  return pid == MyInfo::Instance().PID() ? std::string(nickname)
                                         : Utils::String::GetNameChange(nickname);
}

std::string GetRankingGameName(int rankingID) {
  // Reverses GetRankingIDByGameCode by trying its games in turn. A game added there must be added
  // to this list too, or its ranking gets an empty name.
  for (int gameCode : {GAME_CODE_BACCARAT, GAME_CODE_BLACKJACK, GAME_CODE_SLOT})
    if (GetRankingIDByGameCode(gameCode) == rankingID) return Utils::Localize::GameCodeTo(gameCode);
  return {};
}

}  // namespace RankingHelper
}  // namespace client
