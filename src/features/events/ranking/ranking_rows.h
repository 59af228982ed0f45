#pragma once
// The rows of the ranking lists. Ranks count from 0; -1 is none.
#include "engine/ui/describable.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Ntf.h"
#include "protocol/Kavrin/Ranking/CRankingRankerData.h"

namespace client {

class Avatar;
class FrameView;
class TwoColorGradient;

class RankingListUserInfo : public Component, public Describable {
  COMPONENT(RankingListUserInfo, Component)
 public:
  Ref<Avatar> _imgAvatar;
  Ref<Text> _txtNickName, _txtRankNum, _txtSavings, _txtReward;
  Ref<Image> _imgRank, _imgInfo;
  Ref<SceneObject> _objRank;
  Ref<FrameView> _frameView;

  void SetRankerInfo(const Kavrin::Ranking::CRankingRankerData& ranker);
  void SetDefaultRank(int rank, bool isMine);  // a place that nobody holds
  void SetRewardValue(int64_t reward);
  void SetRankImage(int rank);
  void SetInfoImage(int rank);
  void OnClick_UserProfile();
  void Describe(Description& out) override;

  // Gives the rankers to the rows in order; the rows that remain are empty.
  static void Fill(const std::vector<Ref<RankingListUserInfo>>& rows,
                   std::span<const Kavrin::Ranking::CRankingRankerData> rankers);

 private:
  std::string pid_;
};

// The rankers of one group in the period before.
class RankingHistoryItem : public Component {
  COMPONENT(RankingHistoryItem, Component)
 public:
  std::vector<Ref<RankingListUserInfo>> _userList;
  Ref<SceneObject> _objChannel;
  Ref<Text> _txtChannel;
  Ref<Image> _imgChannel;
  Ref<SceneObject> _objEffect;
  Ref<TwoColorGradient> _gradient;
  Ref<SceneObject> _slotObject;
  Ref<Text> _txtSlotName;
  Ref<Image> _imgSlot;

  void SetItemData(int rankingID, const std::string& groupID,
                   const std::vector<Kavrin::Ranking::CRankingRankerData>& rankers);
};

// One of the player's own ranks, in his profile.
class MyRankingListViewItem : public Component {
  COMPONENT(MyRankingListViewItem, Component)
 public:
  Ref<Image> _imgGameIcon;
  Ref<Text> _txtGameName;
  Ref<Image> _imgRanking;
  Ref<Text> _txtRanking;
  std::vector<Ref<Sprite>> _topRankings;  // of the first three ranks
  Ref<Text> _txtScore;
  Ref<Image> _imgReward;
  Ref<Text> _txtReward;

  void Init() {}
  void SetItemData(const Kavrin::Lobby::CRankingMyRank_Ntf& mine, int index = 0);

 private:
  void SetGame(int rankingID, const std::string& group);
  void SetRanking(int rank);
};

// Names and pictures of a ranking's groups: a grade of channels, or a slot machine's id.
namespace RankingGroup {
std::string ChannelName(std::string_view groupID);
Ref<Sprite> ChannelEmblem(std::string_view groupID);
Ref<Sprite> SlotThumbnail(std::string_view groupID);
}  // namespace RankingGroup

}  // namespace client
