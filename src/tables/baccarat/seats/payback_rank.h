#pragma once
// The payback ranking: the best players of each Baccarat channel get a share of their gold back.
#include "features/events/promotion.h"
#include "protocol/Kavrin/Lobby/CRankingRankerInfoOfGroup_Ans.h"
#include "protocol/Kavrin/Ranking/CRankingScheduleData.h"

namespace client {

class Avatar;
class ShowHideScript;
class SpriteSetter;

// One row of the board. Ranks count from 0.
class Item_PaybackRank : public Component {
  COMPONENT(Item_PaybackRank, Component)
 public:
  Ref<Avatar> Image_Avatar;
  Ref<SceneObject> img_none;
  Ref<Text> nick_name, save_gold_Num, award_gold_Num;
  Ref<SpriteSetter> Bg, rank_top4;
  Ref<SceneObject> rank_my_bottom;
  Ref<Text> rank_my_bottom_Num;
  Ref<SceneObject> percentage;
  std::vector<Ref<SceneObject>> rankObj;  // by rank: the reward of the first three
  std::vector<Ref<Text>> t_rank;

  void SetUI(const Kavrin::Ranking::CRankingRankerData& ranker);
  void SetRank(int rank, int channelCode);
  void SetMyRank(int rank);  // -1: not ranked

 private:
  void Reset(bool isMine);
};

class Bct_PaybackRankBoard : public Component {
  COMPONENT(Bct_PaybackRankBoard, Component)
 public:
  std::vector<Ref<SceneObject>> tab, tabSelect;
  std::vector<Ref<Item_PaybackRank>> item_PaybackRank;  // the fifth is the player's own
  Ref<SceneObject> text_calculate, text_count;
  Ref<Text> time_number;
  Ref<ShowHideScript> showHideScript;
  int curTab = 0;  // a channel's code

  static int GetTabIndex(int channelCode);
  void OnButtonTab(int channelCode);
  void OnButtonClose();

 protected:
  void OnEnabled() override;

 private:
  void ShowRanker(int row, const Kavrin::Ranking::CRankingRankerData& ranker);
  void OnRankers(Msg<Kavrin::Lobby::CRankingRankerInfoOfGroup_Ans> answer);
  Routine ShowTimes(Kavrin::Ranking::CRankingScheduleData schedule);
  Routine CountDownTo(int64_t time);
};

// Puts the ranking's panel on a table whose channel takes part.
class BaccarratRank : public Promotion {
 public:
  void OnSceneReady() override;
  void OnSceneGameReady() override;
};

}  // namespace client
