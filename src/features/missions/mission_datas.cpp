/*
 * Keeps the mission pass of both currency sides and tells which reward points it has and what can
 * still be claimed. Side::Set stores a pass and derives its sorted list of points, from which the
 * maximum and the capped current point are read. Claims and new points are later written into the
 * stored pass itself, where IsRemainRewardPass finds them.
 */
#include "features/missions/mission_datas.h"

#include "protocol/Kavrin/Lobby/MISSION_CATEGORY.h"
#include "protocol/Kavrin/Lobby/ViewMissionPass_Ans.h"

namespace client {

using Kavrin::Lobby::MissionPass_Comm_Data;

FIELDS(MissionDatas)

auto MissionDatas::Of(Category category) const -> const Side& {
  return category == Category::FYXCOIN ? fyxCoin_ : pokerChip_;
}

void MissionDatas::Side::Set(Pass pass) {
  data = std::move(pass);
  points.clear();
  // Both tracks go into one list, and unique needs it sorted to drop the repeats: normal rewards
  // at 10 and 20 with premium ones at 20 and 30 give 10, 20, 30.
  for (const auto* rewards : {&data->rewardNormalList, &data->rewardPremiumList})
    for (const MissionPass_Comm_Data& reward : *rewards) points.push_back(reward.completePoint);
  std::ranges::sort(points);
  points.erase(std::ranges::unique(points).begin(), points.end());
}

int64_t MissionDatas::GetMissionPassMaxPoint(Category category) const {
  const std::vector<int64_t>& points = GetMissionPassAllPoints(category);
  return points.empty() ? 0 : points.back();
}
int64_t MissionDatas::GetMissionPassCurrentPoint(Category category) const {
  const Pass& pass = GetMissionPassData(category);
  // With the highest reward at 30, a stored 35 reads as 30. A pass without rewards has the maximum
  // 0, which then is the cap.
  return pass ? std::min(pass->currentPoint, GetMissionPassMaxPoint(category)) : 0;
}
void MissionDatas::SetCurrentPassPoint(Category category, int64_t point) {
  if (const Pass& pass = GetMissionPassData(category)) pass->currentPoint = point;
}

namespace {

auto& RewardsOf(const MissionDatas::Pass& pass, bool isPremium) {
  return isPremium ? pass->rewardPremiumList : pass->rewardNormalList;
}

}  // namespace

MissionPass_Comm_Data* MissionDatas::GetPassRewardInfo(Category category, int64_t point,
                                                       bool isPremium) const {
  if (const Pass& pass = GetMissionPassData(category))
    for (MissionPass_Comm_Data& reward : RewardsOf(pass, isPremium))
      if (reward.completePoint == point) return &reward;
  return nullptr;
}

void MissionDatas::SetPassRewardState(Category category, int rewardIdx, bool isPremium) {
  const Pass& pass = GetMissionPassData(category);
  if (!pass) return;
  auto& rewards = RewardsOf(pass, isPremium);
  // Matches by idx, not by point as GetPassRewardInfo does. An unknown idx changes nothing.
  auto found = std::ranges::find(rewards, rewardIdx, &MissionPass_Comm_Data::idx);
  if (found != rewards.end()) found->isRecvReward = true;
}

bool MissionDatas::IsRemainRewardPass(Category category) const {
  const Pass& pass = GetMissionPassData(category);
  if (!pass) return false;
  auto waits = [&](const MissionPass_Comm_Data& reward) {
    // Uses the stored point, not the capped one. A reward exactly at that point is already due.
    return reward.completePoint <= pass->currentPoint && !reward.isRecvReward;
  };
  // Premium rewards count only once the premium pass is owned, even if their points are reached.
  return std::ranges::any_of(pass->rewardNormalList, waits) ||
         (pass->isPremium && std::ranges::any_of(pass->rewardPremiumList, waits));
}

}  // namespace client
